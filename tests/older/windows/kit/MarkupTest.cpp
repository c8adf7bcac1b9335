/*
 * Checks how text with color tags and picture codes is cut into pieces, how color names and
 * numbers are resolved, and that an empty line keeps its height. Whole lists of pieces are
 * compared, so a missing or extra run fails just like a wrong color.
 */
#include "older/windows/kit/Markup.h"

#include <gtest/gtest.h>

#include "engine/test/TestApp.h"

namespace {

using engine::Color3B;

// kOwn is the color handed to the parser, so runs that no tag has colored can be told from the
// others.
constexpr Color3B kOwn{9, 9, 9}, kRedRow{255, 0, 0}, kCyan{0, 255, 255};

MarkupPiece run(const char* text, Color3B color = kOwn, bool marked = false) {
  return {text, "", color, marked};
}
MarkupPiece picture(const char* name) { return {"", name, kOwn}; }

TEST(Markup, BecomesRunsAndPictures) {
  // A run is marked only where its tag is closed again. A picture ends the color, so c<c> after it
  // is plain text. A tag without its > loses <c= and one more letter: ab<c=red leaves ab and ed.
  const struct {
    std::string text;
    std::vector<MarkupPiece> pieces;
  } cases[] = {
      {"", {}},
      {"abc", {run("abc")}},
      {"x<c=RED>y<c>z", {run("x"), run("y", kRedRow, true), run("z")}},
      {"a<c=red>b(:07)c<c>", {run("a"), run("b", kRedRow), picture("07"), run("c<c>")}},
      {"<c=red>rest", {run("rest", kRedRow)}},
      {"a<c=red><c=blue>b<c>", {run("a"), run("<c=blue>b", kRedRow, true)}},
      {"ab<c=red", {run("ab"), run("ed")}},
      {"ab<c=", {run("ab")}},
      {"hi (:07", {run("hi "), run("(:07")}},
      {"(:a)(:b)", {picture("a"), picture("b")}},
      {"lost it :(:( who has seen it? :)", {run("lost it :(:( who has seen it? :)")}},
      {":(:(:07) (8/10)", {run(":(:"), picture("07"), run(" (8/10)")}},
      {"(:../07)", {run("(:../07)")}},
  };
  for (const auto& c : cases) EXPECT_EQ(parseMarkup(c.text, kOwn), c.pieces) << c.text;
  EXPECT_EQ(parseMarkup("hi (:07", kOwn, {.hidesOpenPicture = true}), std::vector{run("hi ")});
}

TEST(Markup, AnEmptyLineIsAsHighAsOthers) {
  const TestApp app;
  const auto heightOf = [](const char* text) {
    // The RefPtr holds the label while its height is read and lets go of it afterwards.
    return RefPtr<RichText>(CustomRichLabel(text, "", 14, {200, 0}, kOwn))->size().height;
  };
  EXPECT_EQ(heightOf(""), heightOf("abc"));
}

TEST(Markup, KnowsColorsByNameAndNumber) {
  const std::pair<const char*, Color3B> cases[] = {
      {"Red", kRedRow}, {"2", kRedRow}, {"24", kRedRow},     {"25", {100, 100, 255}}, {"43", {0, 255, 0}},
      {"", kCyan},      {"99", kCyan},  {"nonsense", kCyan}, {"A", {170, 30, 255}},   {"42", {255, 255, 0}}};
  for (const auto& [name, color] : cases) EXPECT_EQ(namedColor(name), color) << name;
}

}  // namespace
