#include "older/world/skills/SkillLines.h"

#include "older/world/SampleWorld.h"

namespace {

TEST_F(SampleWorldTest, ASkillsDescriptionHasNoEmptyLines) {
  enter();
  for (const int skill : {11, 20}) {
    const std::vector<ItemLine> lines = describeSkill({.id = skill, .level = 3});
    EXPECT_GT(lines.size(), 4u) << skill;
    for (const ItemLine& line : lines)
      EXPECT_FALSE(line.text.starts_with('\n') || line.text.ends_with('\n')) << line.text;
  }
}

}  // namespace
