/*
 * Checks the way of a typed line from the chat's input to what is sent. First the line is split
 * into whom it is for and what it says; then its text is stripped of marks, given a link to an
 * item and a suffix, and refused if it grows too long. The cutting of a message at a mark is
 * checked on its own.
 */
#include "older/windows/game/TypedLine.h"

#include <gtest/gtest.h>

#include "older/world/shell/ClientValues.h"

namespace {

// A leading / names a player and a leading & a channel, up to the first colon; later colons stay
// in the text. Without a colon the whole line is the name, and an empty name falls back to the
// current channel.
TEST(TypedLine, SaysToWhomItGoes) {
  const struct {
    const char* typed;
    TypedLine::To to;
    const char *name, *text;
  } cases[] = {{"xin chào", TypedLine::Current, "", "xin chào"},
               {"/Lan: xin chào", TypedLine::Player, "Lan", "xin chào"},
               {"/Lan", TypedLine::Player, "Lan", ""},
               {"/: hỏi", TypedLine::Current, "", "hỏi"},
               {"&doi: đi: nào", TypedLine::Channel, "doi", "đi: nào"},
               {"a/b: c", TypedLine::Current, "", "a/b: c"},
               {"", TypedLine::Current, "", ""}};
  for (const auto& c : cases) {
    const TypedLine line = readTypedLine(c.typed);
    EXPECT_EQ(line.to, c.to) << c.typed;
    EXPECT_EQ(line.name, c.name) << c.typed;
    EXPECT_EQ(line.text, c.text) << c.typed;
  }
}

TEST(TypedLine, IsSentAsTyped) {
  // Control characters and colour tags are dropped. One mark becomes the link, the first in
  // "a<b>c<d>", while the < of a face stays.
  const std::pair<const char*, const char*> cases[] = {{"NỀN nhà được", "NỀN nhà được[U]"},
                                                       {"a\x01\nb", "ab[U]"},
                                                       {"<color=red>đỏ<color>", "đỏ[U]"},
                                                       {"a<b>c<d>", "a<c=5><Kiếm><c>c<d>[U]"},
                                                       {"a<b", "a<c=5><Kiếm><c>b[U]"},
                                                       {">_< <Kiếm>", ">_< <c=5><Kiếm><c>[U]"},
                                                       {"hi >_<", "hi >_<[U]"}};
  // The value 5 comes back as the colour in <c=5>.
  const KItemLink_Bak item{.id = 7, .name = "Kiếm", .value = 5};
  for (const auto& [typed, sent] : cases) EXPECT_EQ(textToSend(typed, item, "[U]"), sent);
  EXPECT_EQ(textToSend(">_< hi", {}, "[U]"), ">_< hi[U]") << "without an item there is no link";
}

// Everything from the first mark on gives way to the new text. An empty mark is found at the
// start, so nothing is kept; a missing one changes nothing.
TEST(TypedLine, IsReplacedFromAMarkOn) {
  EXPECT_EQ(replaceMessage("ab-cd-ef", "-", "+"), "ab+");
  EXPECT_EQ(replaceMessage("ab", "", "+"), "+");
  EXPECT_EQ(replaceMessage("ab", "x", "+"), "ab");
}

TEST(TypedLine, IsNotSentIfItsLengthDoesNotFitInAByte) {
  // With the three characters of the suffix this makes 255, the most a byte can hold. One more
  // gives 256, and the result is empty.
  const std::string most(252, 'x');
  EXPECT_EQ(textToSend(most, {}, "[U]"), most + "[U]");
  EXPECT_EQ(textToSend(most + "x", {}, "[U]"), "");
}

}  // namespace
