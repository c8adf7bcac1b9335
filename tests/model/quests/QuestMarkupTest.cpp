/*
 * Checks how quest markup becomes paragraphs of runs, how a run gets its color, and how a map name
 * is found for a link. A helper flattens the parsed paragraphs into one string, so that each case
 * can state its runs and their borders in a line. The last test adds the line of a daily NPC to a
 * guide.
 */
#include "model/quests/QuestMarkup.h"

#include <gtest/gtest.h>

#include "model/quests/DailyQuests.h"

namespace {

// Runs are separated by "|", paragraphs end with ";".
std::string shown(std::string_view text) {
  std::string all;
  for (const QuestParagraph& paragraph : markup::paragraphs(text, nullptr))
    for (const BodyRun& run : paragraph) all += run.text + (&run == &paragraph.back() ? ";" : "|");
  return all;
}

// An n run that is not closed loses its own text, while a closed link inside it is kept. A message
// that is not closed takes the rest of the text with it.
TEST(QuestMarkup, OnlyClosedRunsInClosedParagraphsAreShown) {
  const std::pair<const char*, const char*> cases[] = {
      {"<p><n>A</n>B<n>C</n></p><n>D</n>", "A|C;"},
      {"<pre><n>A</n></p><p x><a>B</a></p><p><n>C</n>", "B;"},
      {"<p><n>A<a>B</a></p><p></p>", "B;"},
      {"<p><n>A <a>B</a> C &lt; 3</n>D</p>", "A |B| C < 3;"},
      {"<p><a>A <b>B</b><br/>C</a></p>", "A B C;"},
      {"<p><n>Hãy tìm <Lan> ở chợ</n></p>", "Hãy tìm <Lan> ở chợ;"},
      {"<message><p><n>A</n></p></message><p><n>B</n></p>", "B;"},
      {"<p><n>A</n></p><message><p><n>B</n></p>", "A;"},
  };
  for (const auto& [text, expected] : cases) EXPECT_EQ(shown(text), expected) << text;
}

TEST(QuestMarkup, AColorNeedsFourNumbers) {
  const QuestParagraph runs =
      markup::paragraphs(R"(<p><n color="255,1,258,3">x</n><n color="0,255,0">y</n></p>)", nullptr).at(0);
  // The first of the four numbers is not part of the color, and 258 becomes 2 because only its low
  // byte is kept.
  EXPECT_TRUE(runs.at(0).color == (engine::Color3B{1, 2, 3}));
  EXPECT_FALSE(runs.at(1).color);
}

TEST(QuestMarkup, AMapNameStandsInTheLinkOrDirectlyBeforeIt) {
  const std::pair<std::string, std::string> cases[] = {
      {" Thanh Khê - Tây Thi (123,142)", "Thanh Khê"},
      {"NPC nhận: Vương Thành - A (1,2)", "Vương Thành"},
      {"Vương Thành - Huấn Luyện", ""},
      {"Tầng 1 - A (1,2)", ""},
      {"- A (1,2)", ""},
      {std::string(48, 'a') + "-(,)", std::string(48, 'a')},
      {std::string(49, 'a') + "-(,)", ""},
  };
  for (const auto& [text, name] : cases) {
    const QuestParagraph paragraph{{.text = text}};
    EXPECT_EQ(markup::mapNameOf(paragraph[0], paragraph), name) << text;
  }
  // The name may end the run before the link. "Sói - 10 con, ở " has more text after its dash and
  // gives no name.
  for (const auto& [before, name] : {std::pair("Thanh Khê - ", "Thanh Khê"), {"Sói - 10 con, ở ", ""}}) {
    const QuestParagraph paragraph{{.text = before}, {.text = "bãi cỏ (40,52)"}};
    EXPECT_EQ(markup::mapNameOf(paragraph[1], paragraph), name) << before;
  }
}

TEST(DailyQuests, AGuideWithoutALinkGetsItsNpc) {
  EXPECT_TRUE(withDailyNpcLine("<body></body>", 21005).ends_with("Trịnh Tiêu Đầu (828,528)</a></p></body>"));
  // A guide comes back unchanged if it has no closing body tag to insert before, or if it holds a
  // goto link already.
  for (const char* guide : {"<body>", "<body>goto 1,2</body>"})
    EXPECT_EQ(withDailyNpcLine(guide, 21005), guide);
}

}  // namespace
