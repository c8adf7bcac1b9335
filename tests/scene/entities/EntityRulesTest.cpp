/*
 * Checks the entity rules that are plain functions of their arguments, without a scene:
 * directions, interrupting actions, poses, name colours, titles, skill pace, weapons and approach
 * cells. The tables of cases hold rows on both sides of a limit, so a changed threshold shows up
 * as a failing row.
 */
#include <gtest/gtest.h>

#include "res/tables/GameTables.h"
#include "res/tables/MagicProperties.h"
#include "scene/entities/Facing.h"
#include "scene/entities/FigurePose.h"
#include "scene/entities/SkillRules.h"
#include "scene/entities/Titles.h"
#include "scene/entities/ZELEntity.h"

namespace {

using enum ZELEntityAction;
constexpr ZELEntityAction kRun = Run;  // inside a test, `Run` is the framework's

// On the ground y counts twice: (100, 30) becomes (100, 60), which is nearest to the diagonal 1,
// while on the screen it stays nearest to the horizontal 2. Directions go clockwise from 0 for up.
TEST(Facing, TurningCountsYTwiceAndWalkingDoesNot) {
  const struct {
    Vec2 way;
    int onGround, onScreen;
  } cases[] = {{{0, 32}, 0, 0},   {{64, 32}, 1, 1},    {{64, 0}, 2, 2},   {{64, -32}, 3, 3},
               {{0, -32}, 4, 4},  {{-64, -32}, 5, 5},  {{-64, 0}, 6, 6},  {{-64, 32}, 7, 7},
               {{100, 30}, 1, 2}, {{-100, -30}, 5, 6}, {{50, 100}, 0, 1}, {{-50, 100}, 0, 7}};
  for (const auto& c : cases) {
    EXPECT_EQ(directionOnGround(c.way), c.onGround) << c.way.x << ", " << c.way.y;
    EXPECT_EQ(directionOnScreen(c.way), c.onScreen) << c.way.x << ", " << c.way.y;
  }
}

TEST(EntityAction, PrioritiesDecideWhatInterrupts) {
  CharacterDataProperty model{};
  model.usable = 13;  // up to Hurt
  for (const auto& [action, priority] : {std::pair{kRun, 2}, {Strike, 3}, {Spell, 4}, {Hurt, 1}})
    model.actions[animationIndexOf(action)].priority = priority;
  // A run yields even to Hurt with its lower priority, but a strike yields neither to a second
  // strike nor to the spell, though 4 is above 3. Death gets through although it was given no
  // priority.
  const struct {
    ZELEntityAction current, next;
    bool allowed;
  } cases[] = {{kRun, Strike, true}, {Strike, kRun, false}, {Strike, Strike, false}, {Strike, Spell, false},
               {kRun, Hurt, true},   {Strike, Hurt, false}, {Hurt, Strike, true},    {Strike, Death, true}};
  for (const auto& c : cases)
    EXPECT_EQ(mayInterrupt(model, c.current, c.next), c.allowed) << int(c.current) << " to " << int(c.next);
}

TEST(FigurePose, RidersChangeTheirAnimationButNotThatOfTheHair) {
  const struct {
    ZELEntityAction action;
    int param;
    Stance stance;
    int state, hair;
    float delay;
  } cases[] = {
      {Stand, 0, Stance::OnFoot, 0, 0, 0.18f},        {Strike, 5, Stance::OnFoot, 4, 4, 0.09f},
      {Gather, 0, Stance::OnFoot, 24, 24, 0.2f},      {kRun, 0, Stance::Rider, 16, 16, 0.09f},
      {kRun, 0, Stance::UnarmedRider, 27, 16, 0.09f}, {Hurt, 0, Stance::UnarmedRider, 25, 14, 0.12f},
      {Strike, 19, Stance::Rider, 18, 18, 0.09f},     {Strike, 35, Stance::UnarmedRider, 22, 14, 0.09f},
      {Shot, 0, Stance::UnarmedRider, 22, 14, 0.12f}, {Sit, 0, Stance::Rider, 14, 14, 0.18f},
      {Death, 0, Stance::Rider, 20, 20, 0.15f},       {Stand, 0, Stance::HorsePet, 14, 14, 0.12f}};
  for (const auto& c : cases) {
    const FigurePose pose = figurePose(c.action, c.param, c.stance, {});
    SCOPED_TRACE(&c - cases);
    EXPECT_EQ(pose.state, c.state);
    EXPECT_EQ(pose.hairState, c.hair);
    EXPECT_FLOAT_EQ(pose.frameDelay, c.delay);
  }
}

TEST(FigurePose, TheModelSetsThePaceOfStandingWithinLimits) {
  CharacterDataProperty model{};
  model.usable = 2;
  // 49 and 501 ms lie just outside the limits and fall back to 0.18 s; 0 is an exception and gives
  // 0.1 s.
  for (const auto& [frameMs, delay] : {std::pair{120, 0.12f}, {49, 0.18f}, {501, 0.18f}, {0, 0.1f}}) {
    model.actions[1].frameMs = frameMs;
    EXPECT_FLOAT_EQ(figurePose(Stand, 0, Stance::OnFoot, model).frameDelay, delay) << frameMs;
  }
}

TEST(FigurePose, RunsThereAndBackExceptWhileWalking) {
  CharacterDataProperty model{};
  model.usable = 30;
  for (CharacterAction& action : model.actions) action.playMode = 7;
  for (const auto& [action, pingPong] :
       {std::pair{Strike, true}, {Stand, true}, {Walk, false}, {kRun, false}})
    EXPECT_EQ(figurePose(action, 5, Stance::OnFoot, model).pingPong, pingPong) << int(action);
}

TEST(NameColor, FollowsTheSignedGoodnessUnlessTheKillerBitIsSet) {
  // The low 16 bits are a signed number: 0xFFC3 is -61 and 0xFFC4 is -60, on either side of a
  // limit. Bit 16, as in 0x10000, gives the killer's colour even at a goodness of 0.
  const std::pair<uint32_t, Color3B> cases[] = {
      {0, kWhite},          {0x10000, {63, 43, 0}}, {0xFFC3, {3, 106, 32}}, {0xFFC4, {36, 203, 173}},
      {60, {255, 155, 21}}, {61, {225, 97, 21}},    {180, {200, 33, 58}},   {181, {225, 18, 24}}};
  for (const auto& [goodness, color] : cases)
    EXPECT_EQ(ZELEntity::GetNameColorByGoodness(goodness), color) << goodness;
}

TEST(Titles, AnImperialTitleMustMatchTheSex) {
  // Blanks and a line break around the title and a leading "Đại" do no harm, but a word after it
  // does, so "Quốc vương cũ" counts as neither.
  const struct {
    const char* title;
    uint16_t sex;
    bool imperial, royal;
  } cases[] = {{"  Quốc vương\n", 2, false, true},
               {"Đại Hoàng đế", 1, true, true},
               {"Hoàng đế", 2, false, false},
               {"Nữ hoàng", 2, true, true},
               {"Quốc vương cũ", 1, false, false}};
  for (const auto& c : cases) {
    const MapUserInfo user{.charType = c.sex, .title = fixedText<36>(c.title)};
    EXPECT_EQ(hasImperialTitle(user), c.imperial) << c.title;
    EXPECT_EQ(hasRoyalTitle(user), c.royal) << c.title;
  }
}

TEST(SkillRules, ThePaceDependsOnSchoolAndAttackSpeed) {
  // The third row shows the lower end: an attack speed of 300 still leaves 100 ms.
  const struct {
    uint32_t skill, school, attackSpeed, paceMs;
  } cases[] = {{50, 8, 0, 1920}, {377, 9, 75, 1020}, {364, 9, 300, 100}, {50, 2, 0, 1360}, {50, 3, 0, 1600}};
  for (const auto& c : cases) {
    const _SkillBase row{.school = c.school};
    EXPECT_EQ(skillPaceMs(c.skill, &row, c.attackSpeed), c.paceMs) << c.skill << " of school " << c.school;
  }
}

TEST(SkillRules, AListedWeaponMustBeInHand) {
  // An empty list, "none" or a listed 0 lets bare hands pass. In school 2 the weapon in the left
  // hand does not count. "56" must not match 5 or 6, and a number too large for 32 bits must match
  // nothing.
  const struct {
    const char* list;
    uint32_t school, left, right;
    bool fits;
  } cases[] = {{"", 1, 0, 0, true},     {"none", 1, 0, 0, true}, {"5,0", 1, 0, 0, true},
               {"5,6", 1, 0, 0, false}, {"5, 6", 1, 0, 6, true}, {"5,6", 1, 5, 0, true},
               {"5,6", 2, 5, 0, false}, {"56", 1, 5, 6, false},  {"99999999999", 1, 0, 5, false}};
  for (const auto& c : cases) {
    _SkillBase row{.school = c.school};
    row.weaponKinds = fixedText<32>(c.list);
    EXPECT_EQ(fitsWeapons(row, c.left, c.right), c.fits) << c.list;
  }
}

TEST(SkillRules, TheApproachEndsOnTheNearestFreeCellInRange) {
  const auto approach = [](const std::function<bool(int, int)>& blocked) {
    return approachCell({0, 5}, {7, 5}, 3, blocked);
  };
  // Cell (4, 5) is exactly 3 from the target. If it is blocked, (4, 4) serves, also 3 away as a
  // diagonal step counts as one; if all are blocked, the target itself comes back.
  EXPECT_EQ(approach([](int, int) { return false; }), (Vec2{4, 5}));
  EXPECT_EQ(approach([](int x, int y) { return x == 4 && y == 5; }), (Vec2{4, 4}));
  EXPECT_EQ(approach([](int, int) { return true; }), (Vec2{7, 5}));
}

}  // namespace
