/*
 * Checks the rules for learning skills and the texts that describe them against the sample tables,
 * without opening a window. Two plain tests cover icon places and cooldown texts; the others share
 * a fixture that owns an item store and builds SkillLearner values from it. Each learner has a
 * school, a level, free points and learned skills, and is either asked directly or passed to
 * describeSkill, whose lines are then looked up by their whole text. Rows come from the table
 * manager by id, so the expected numbers and names hold only for the sample data.
 */
#include "model/skills/SkillDescription.h"
#include "model/skills/SkillTrees.h"
#include "res/tables/ZELTableManager.h"
#include "support/GameTest.h"

namespace {

using Tone = SkillLine::Tone;
using Place = SkillIconPlaces::Place;

// Rows of the sample tables
constexpr uint32_t kWindCut = 7, kLightStep = 8, kWhirlwind = 10, kSwordWave = 12, kThousandSwords = 13,
                   kPlainAttack = 377, kSwordBook = 701, kIronSword = 1;

class SkillRulesTest : public GameTest {
 protected:
  // Dereferences the result at once, so the id has to exist in the sample tables.
  static const _SkillBase& row(uint32_t id) { return *ZELTableManager::getInstance()->getSkillBase(id); }
  // School 1, level 80 and 5 free points meet the plain conditions, so a refusal comes from the
  // learned skills or the bag. Each skill is given as its own level, then the bonus levels from
  // gear.
  SkillLearner swordsman(std::map<uint32_t, SkillLearner::Skill> skills = {}) {
    return {items, 1, 80, 5, std::move(skills)};
  }
  // The item's key is its base id, so a test can reach it again as items[baseId], and a second
  // call with the same id would overwrite the first item.
  void putInBag(uint32_t baseId) {
    _Object& item = items[baseId];
    item.baseId = baseId;
    item.count = 1;
    item.location = mainBagLocation({0, 0});
  }
  // An empty result means that no line has exactly this text. That differs from a line that is
  // there with another tone, so one lookup checks presence and colour.
  static std::optional<Tone> toneOf(const std::vector<SkillLine>& lines, const std::string& text) {
    const auto found = std::ranges::find(lines, text, &SkillLine::text);
    return found == lines.end() ? std::nullopt : std::optional(found->tone);
  }

  ItemStore items;
};

TEST(SkillIconPlaces, MatchesWholeKeysInTheFirstSectionOfTheSkill) {
  // School 3 with branch 2 reads section [9]. Skill 1 gets 7,8: the key 11 is no match for it, and
  // the later 1=2,2 loses to the earlier row. Blanks, "px" and a carriage return do no harm. Skill
  // 2 stands only in [8], 3 has the place 0,0, 4 lacks its second number and 5 stands in the
  // repeated [9], so none of them gets a place.
  const auto places = SkillIconPlaces::parse(
      "[8]\n2=9,9\n[9]\r\n11=5,6\r\n1= 7, 8px \r\n3=0,0\n4=12\n1=2,2\n15=1,1\n[9]\n5=3,3");
  const struct {
    uint32_t skill;
    std::optional<Place> place;
  } cases[] = {{11, Place{5, 6}}, {1, Place{7, 8}}, {15, Place{1, 1}}, {2, {}}, {3, {}}, {4, {}}, {5, {}}};
  for (const auto& c : cases) {
    _SkillBase skill{};
    skill.id = c.skill;
    skill.school = 3;
    skill.branch = 2;
    EXPECT_EQ(places.find(skill), c.place) << c.skill;
  }
}

// Both limits belong to the shorter form: 60'000 ms is still written in seconds, and 3'600'999 ms,
// which is 3600 whole seconds, still as 60 minutes. One second more changes the form.
TEST(SkillDescription, CooldownChangesItsFormAfterAMinuteAndAnHour) {
  const std::pair<uint32_t, std::string> cases[] = {{0, ""},
                                                    {750, "Thời gian hồi: 0.75 giây"},
                                                    {5750, "Thời gian hồi: 5.75 giây"},
                                                    {60'000, "Thời gian hồi: 60.00 giây"},
                                                    {61'000, "Thời gian hồi: 1 phút01 giây"},
                                                    {3'600'999, "Thời gian hồi: 60 phút00 giây"},
                                                    {3'601'000, "Thời gian hồi: 1 giờ00 phút01 giây"}};
  for (const auto& [ms, text] : cases) EXPECT_EQ(cooldownText(ms), text);
}

// The order of the checks matters, since only the first failure is told. Light step at level 1
// with no points reports the points, and at level 4 without Wind cut it reports the level. An
// empty text is still a refusal, only without a message, as for school -1; an empty optional means
// that the skill can be learned.
TEST_F(SkillRulesTest, NamesTheFirstRequirementThatIsNotMet) {
  const SkillLearner learned = swordsman({{kWindCut, {2}}, {kSwordWave, {3}}, {kWhirlwind, {2}}});
  const struct {
    uint32_t skill;
    SkillLearner learner;
    std::optional<std::string> refusal;
  } cases[] = {
      {kPlainAttack, {items, 9, 80, 5}, "Kỹ năng đặc biệt không thể học qua cây kỹ năng!"},
      {kWindCut, {items, 0, 80, 5}, "Chưa chọn Hệ phái, không thể học kỹ năng!"},
      {kWindCut, {items, 8, 80, 5}, "Hệ phái là Thương Hệ, không thể học hệ khác!"},
      {kWindCut, {items, -1, 80, 5}, ""},
      {kWindCut, {items, 9, 80, 5}, {}},
      {kWindCut, swordsman({{kWindCut, {7}}}), "Kỹ năng đã đạt cấp tối đa"},
      {kLightStep, {items, 1, 1, 0}, "Không đủ điểm kỹ năng!"},
      {kLightStep, {items, 1, 4, 1}, "Cần đạt cấp 5 mới có thể học!"},
      {kLightStep, swordsman({{kWindCut, {0, 3}}}), "Cần Phong trảm đạt cấp 1!"},  // bonus levels don't count
      {kWhirlwind, swordsman({{kWindCut, {1}}, {kSwordWave, {5}}}), "Cần đầu tư ít nhất 2 điểm vào hệ này!"},
      {kWhirlwind, swordsman({{kWindCut, {2}}}), {}},
      {kThousandSwords, swordsman({{kSwordWave, {3}}, {kWhirlwind, {1}}}), "Cần Toàn phong trảm đạt cấp 2!"},
      {kThousandSwords, learned, "Cần bí kíp Bí kíp Vạn Kiếm!"},
  };
  for (const auto& c : cases) EXPECT_EQ(c.learner.refusalToLearn(row(c.skill)), c.refusal);

  // The learner was built before the book came into the bag, yet the refusal ends, so it must look
  // into the item store at the time of the question.
  putInBag(kSwordBook);
  EXPECT_FALSE(learned.refusalToLearn(row(kThousandSwords)));
}

// Each line fails for one reason: the missing Wind cut, level 4 instead of 5, too few points in
// the branch, no free points, another school.
TEST_F(SkillRulesTest, AnIconIsLitOnlyIfTheSkillCanBeLearned) {
  EXPECT_TRUE(swordsman().isSkillLearnable(&row(kWindCut)));
  EXPECT_FALSE(swordsman().isSkillLearnable(&row(kLightStep)));
  EXPECT_FALSE((SkillLearner{items, 1, 4, 5, {{kWindCut, {1}}}}.isSkillLearnable(&row(kLightStep))));
  EXPECT_FALSE(swordsman().isSkillLearnable(&row(kWhirlwind)));
  EXPECT_FALSE((SkillLearner{items, 1, 80, 0}.isSkillLearnable(&row(kWindCut))));
  EXPECT_FALSE((SkillLearner{items, 3, 80, 5}.isSkillLearnable(&row(kWindCut))));
}

// The hidden skill copies school and branch from Wind cut, so its 5 levels would make the sum 7 if
// the lack of an icon were overlooked.
TEST_F(SkillRulesTest, ASkillWithoutAnIconAddsNoPoints) {
  _SkillBase hidden = row(kWindCut);
  hidden.id = 999;
  ZELTableManager::getInstance()->skills[hidden.id] = hidden;
  EXPECT_EQ(swordsman({{kWindCut, {2}}, {hidden.id, {5}}}).GetSerialSkillPoints(1, 1), 2);
}

// The learner has put 3 levels into one skill. That meets the demand for that skill but not the 4
// points for the branches, so one description holds both tones.
TEST_F(SkillRulesTest, DescribesTheNextLevelUntilTheLast) {
  const auto lines = describeSkill(row(kThousandSwords), swordsman({{kSwordWave, {3}}}));
  EXPECT_EQ(toneOf(lines, "Yêu cầu cấp độ: 30"), Tone::Met);
  EXPECT_EQ(toneOf(lines, "Yêu cầu Kiếm khí:3 điểm"), Tone::Met);
  EXPECT_EQ(toneOf(lines, "Yêu cầu điểm Võ Học Cơ Bản + Hệ Ma Chiến:4 điểm"), Tone::Unmet);
  EXPECT_TRUE(toneOf(lines, "Cấp tiếp theo"));
  EXPECT_FALSE(toneOf(describeSkill(row(kWindCut), swordsman({{kWindCut, {7}}})), "Cấp tiếp theo"));
}

// Level 7 is the last that can be learned, though the table goes on to 9. With 6 own levels and 1
// bonus level the next one must still be offered; with 7 own levels it must not, although row 8
// exists.
TEST_F(SkillRulesTest, RowsAboveTheHighestLevelAreOnlyForGearThatAddsLevels) {
  std::vector<_SkillBase>& levels = ZELTableManager::getInstance()->skillLevels;
  levels.clear();
  for (const uint32_t level : {7, 8, 9}) levels.emplace_back(row(kWindCut)).level = level;
  const struct {
    SkillLearner::Skill own;
    bool isLast;
  } cases[] = {{{6}, false}, {{6, 1}, false}, {{7}, true}, {{7, 1}, true}};
  for (const auto& c : cases) {
    const SkillLearner learner = swordsman({{kWindCut, c.own}});
    // The loop variable is a reference into the array, so this difference is the index of the
    // case; a copy would make it meaningless.
    SCOPED_TRACE(&c - cases);
    EXPECT_EQ(toneOf(describeSkill(row(kWindCut), learner), "Cấp tiếp theo").has_value(), !c.isLast);
    EXPECT_EQ(learner.refusalToLearn(row(kWindCut)) == "Kỹ năng đã đạt cấp tối đa", c.isLast);
  }
}

TEST_F(SkillRulesTest, SaysWhetherASkillWorksOnHorseback) {
  // Changes are made to a copy, so the row in the shared table keeps its value.
  _SkillBase skill = row(kWindCut);
  for (const uint32_t usable : {0, 1}) {
    skill.usableRiding = usable;
    const auto lines = describeSkill(skill, swordsman());
    EXPECT_EQ(toneOf(lines, "Cho phép sử dụng khi cưỡi ngựa").has_value(), usable == 1);
    EXPECT_EQ(toneOf(lines, "Không thể sử dụng khi cưỡi ngựa").has_value(), usable == 0);
  }
}

TEST_F(SkillRulesTest, ListsOnlyRealWeaponKinds) {
  _SkillBase skill = row(kWindCut);
  // Semicolon and blank both separate the ids. 999 has no name and drops out of the line, which
  // lists just 105 and 109.
  skill.weaponKinds.set("105;999 109");
  const std::string line = "Cần một trong các vũ khí sau: Kiếm, Cung";
  EXPECT_EQ(toneOf(describeSkill(skill, swordsman()), line), Tone::Unmet);
  putInBag(kIronSword);
  EXPECT_EQ(toneOf(describeSkill(skill, swordsman()), line), Tone::Unmet) << "it has to be in his hand";
  items[kIronSword].location.type = LocationType::Worn;
  EXPECT_EQ(toneOf(describeSkill(skill, swordsman()), line), Tone::Met);
}

}  // namespace
