/*
 * Checks the text that describes a skill: one test looks for markup or line breaks left at the
 * edges of a line, the other uses a line's color to tell whether a next level is announced. Both
 * enter the sample world before they call describeSkill().
 */
#include "older/world/skills/SkillLines.h"

#include "older/world/SampleWorld.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KSkillManager.h"
#include "older/world/skills/SkillTest.h"

namespace {

TEST_F(SampleWorldTest, ASkillsDescriptionHasNoEmptyLinesAndNoRawMarks) {
  enter();
  for (const int skill : {11, 20, 101}) {
    const std::vector<ItemLine> lines = describeSkill({.id = skill, .level = 3});
    EXPECT_GT(lines.size(), 4u) << skill;
    for (const ItemLine& line : lines) {
      EXPECT_FALSE(line.text.starts_with('\n') || line.text.ends_with('\n')) << line.text;
      EXPECT_EQ(line.text.find("<color"), std::string::npos) << line.text;
    }
  }
}

TEST_F(SampleWorldTest, OnlyASkillThatCanGrowAnnouncesItsNextLevel) {
  enter();
  constexpr int kSkill = 20;
  const int highest = g_SkillManager->maxLevel(kSkill);
  // The level includes the added points, so what remains without them decides: highest with 2
  // added leaves highest - 2 and can grow, while highest + 2 with 2 added is already at the top.
  const struct {
    int level, added;
    bool announces;
  } cases[] = {{highest - 1, 0, true}, {highest, 0, false}, {highest, 2, true}, {highest + 2, 2, false}};
  for (const auto& c : cases) {
    const auto lines = describeSkill({.id = kSkill, .level = c.level, .added = c.added});
    constexpr engine::Color3B kNextLevel{255, 0, 0};
    EXPECT_EQ(std::ranges::count(lines, kNextLevel, &ItemLine::color) > 0, c.announces)
        << c.level << " with " << c.added;
  }
}

TEST_F(SkillTest, BothEditionsDescribeRobbing) {
  skills("SkillStyle", {std::to_string(SkillStyle::kThief)});
  for (const auto describe : {describeSkill, describeSkillVN})
    EXPECT_EQ(describe({.id = 1}).size(), 2u) << "its name and what it does";
}

}  // namespace
