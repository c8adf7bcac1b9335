/*
 * Runs the player's fighting against a simulated scene and judges it by the requests that go out.
 * A test places monsters or characters, teaches skills, presses a skill or starts training, lets
 * time pass and then compares the casts in sent with the expected order. Messages fed in play the
 * server's part. Because cooldowns and waiting presses carry over from one step to the next, the
 * lengths of the runs are part of each expectation.
 */
#include "gui/ZELGameGuiManager.h"
#include "gui/hud/autoplay/ZELGuiAutoAttack.h"
#include "gui/windows/team/ZELGuiTeam.h"
#include "model/items/ItemRequests.h"
#include "protocol/Combat.h"
#include "protocol/ItemKinds.h"
#include "protocol/Movement.h"
#include "protocol/NpcDialog.h"
#include "protocol/Send.h"
#include "protocol/Shortcuts.h"
#include "protocol/Skills.h"
#include "protocol/Team.h"
#include "protocol/Trade.h"
#include "render/effects/SpawnPatterns.h"
#include "res/tables/ZELPropertyManager.h"
#include "scene/entities/EntityFixture.h"

namespace {

// The player starts at cell 10, 10, so a monster at 11, 10 stands beside him. The constants are
// the ids that castSkills returns; the plain attack shows up there as 377.
class PlayerSkill : public EntityFixture {
 protected:
  static constexpr uint32_t kFirePalm = 2, kThunder = 4, kSpring = 5, kGoldenBell = 6, kWindCut = 7,
                            kToughness = 9;

  // Clears the weapon kinds in the table row, so a test that wants a skill to need a weapon must
  // set them after this call.
  void learn(uint32_t skill) {
    ZELTableManager::getInstance()->skills.at(skill).weaponKinds = {};  // he holds none
    feed(stAddUserSkillPropertyUserCmd{.skillId = skill, .level = 1});
  }
  // Lists the casts in the order they were sent, from the start of the test or from the last
  // sent.clear().
  std::vector<int> castSkills() {
    std::vector<int> skills;
    for (const SkillCast& cast : allSent<SkillCast>()) skills.push_back(cast.skillId);
    return skills;
  }
};

TEST_F(PlayerSkill, ThePlainAttackNamesItsTargetTwice) {
  npc(9, kBoar, 12, 34);
  player().setWorldPosition(pointOfCell(11, 34));
  player().m_attackTargetId = 9;
  // Puts the start of the message clock one second back, so that the request carries the time
  // 1000, which is e8030000 with the low byte first.
  setMessageClockBase(static_cast<uint64_t>(app().clock.wallMs()) - 1000);
  EXPECT_TRUE(player().useSkill(kSkillAttackButton));
  // The target 9 appears before the skill 377 (7901) and again at the end, after its cell 12, 34
  // (0c00 2200).
  EXPECT_EQ(lastSentHex(),
            toHex(fromHex("1205 e8030000 64000000 09000000 7901 0c00 2200 02 01 04 09000000")));
  EXPECT_EQ(player().m_action, Strike);
}

TEST_F(PlayerSkill, AnotherTargetEndsTheWayToTheFormerOne) {
  enterMap("fenghuangcheng-main", 45, 54);
  npc(8, kBoar, 36, 52);
  npc(9, kBoar, 50, 54);
  scene().selectEntityAsTarget(scene().FindNpcByID(8));
  player().OnSelectSkill(kSkillAttackButton, false);
  // The way is only laid in the frame after the press, so it can't be checked earlier.
  test.frame();
  ASSERT_FALSE(player().m_pathQueue.empty());
  scene().selectEntityAsTarget(scene().FindNpcByID(9));
  EXPECT_TRUE(player().m_pathQueue.empty());
}

TEST_F(PlayerSkill, ABowShootsAndWithoutATargetTheRequestIsShort) {
  hold(kBow);
  setMessageClockBase(static_cast<uint64_t>(app().clock.wallMs()));
  ZELTableManager::getInstance()->skills.at(kSkillBowAttack).magicId = 9999;  // no record to name a kind
  // With a bow in hand the same button sends skill 378 (7a01) instead of 377. The target and its
  // cell are zero, and the second target id at the end is left out.
  EXPECT_TRUE(player().useSkill(kSkillAttackButton));
  EXPECT_EQ(lastSentHex(), toHex(fromHex("1205 00000000 64000000 00000000 7a01 0000 0000 04 01 0a")));
}

TEST_F(PlayerSkill, AnAttackFindsATargetAndRepeatsUntilThatDies) {
  npc(9, kBoar, 11, 10);
  EXPECT_TRUE(player().OnSelectSkill(kSkillAttackButton, true));
  // The blows follow each other after more than 1.3 and at most 1.4 seconds, so the two runs stand
  // on either side of the second one.
  test.run(1.3f);
  EXPECT_EQ(castSkills().size(), 1u);
  test.run(0.1f);
  EXPECT_EQ(castSkills().size(), 2u);
  feed(NpcDied{.tempId = 9});
  test.run(2);
  EXPECT_EQ(castSkills().size(), 2u);
  EXPECT_FALSE(player().m_repeatAttack);
}

TEST_F(PlayerSkill, ARequestThatCameTooEarlyIsKeptForTwoSeconds) {
  learn(kGoldenBell);
  player().useSkill(kSkillPlainAttack);
  test.run(0.3f);
  // The plain attack still holds the player up, so the press returns false. It is kept all the
  // same and goes out by itself during the next run.
  EXPECT_FALSE(player().OnSelectSkill(kGoldenBell, false));
  test.run(1.1f);
  EXPECT_EQ(castSkills(), (std::vector{377, 6}));

  // The bell has only just been cast, so its new cooldown outlasts the two seconds that a press is
  // kept. The run of three seconds covers the end of both and shows that the press was dropped.
  ZELTableManager::getInstance()->skills.at(kGoldenBell).cooldownMs = 2500;
  EXPECT_FALSE(player().OnSelectSkill(kGoldenBell, false));
  test.run(3);
  EXPECT_EQ(castSkills(), (std::vector{377, 6}));
}

TEST_F(PlayerSkill, NothingIsSentUnlearnedOrOutOfRangeOrWithoutWeaponOrFromAPackHorse) {
  auto* tables = ZELTableManager::getInstance();
  npc(8, kBoar, 16, 10);
  npc(9, kBoar, 11, 10);
  EXPECT_FALSE(player().castSkillOnTarget(kFirePalm, 9));

  learn(kFirePalm);  // reaches five cells
  // The boar is six cells away, one more than the skill reaches.
  EXPECT_FALSE(player().castSkillOnTarget(kFirePalm, 8));

  tables->skills.at(kFirePalm).weaponKinds.set("105");
  EXPECT_FALSE(player().castSkillOnTarget(kFirePalm, 9));
  EXPECT_TRUE(sees("Không có vũ khí tương ứng")) << screenTexts();

  ownLook.sculpt.mount = kOre;  // has an item row, which is not that of a war horse
  // The sword answers the demand for a weapon, so that only the horse can be the reason for the
  // next refusal.
  hold(kSword);
  player().setRiding(true);
  EXPECT_FALSE(player().castSkillOnTarget(kFirePalm, 9));
  EXPECT_TRUE(castSkills().empty());

  // With this kind the same mount counts as a war horse, and the blow goes out as a riding strike.
  tables->objects.at(kOre).kind = 22;
  EXPECT_TRUE(player().castSkillOnTarget(kSkillPlainAttack, 9));
  EXPECT_EQ(allSent<SkillCast>().back().attackKind, AttackKind::RidingStrike);
  // castSkillOnTarget casts once; only a press through OnSelectSkill starts the repeating.
  EXPECT_FALSE(player().m_repeatAttack);
}

TEST_F(PlayerSkill, ASkillForAWeaponThatIsOnItsWayIntoTheHandWaitsForIt) {
  learn(kFirePalm);
  ZELTableManager::getInstance()->skills.at(kFirePalm).weaponKinds.set("105");
  npc(9, kBoar, 11, 10);
  // The request to equip is on its way but unanswered. The press is therefore kept without the
  // warning, and hold then plays the server's answer.
  sendMoveItem(1, {.type = LocationType::Worn, .y = EquipCell::RightHand});
  EXPECT_FALSE(player().OnSelectSkill(kFirePalm, false));
  test.run(0.5f);
  EXPECT_FALSE(sees("Không có vũ khí tương ứng")) << screenTexts();
  hold(kSword);
  test.run(0.1f);
  EXPECT_EQ(castSkills(), (std::vector{2}));
}

TEST_F(PlayerSkill, GatheringIsSentAsAPlainAttackOfItsOwnKind) {
  npc(9, kHerb, 11, 10);
  EXPECT_TRUE(player().castSkillOnTarget(kSkillGather, 9));
  // The request names the plain attack; only its attack kind tells gathering from a blow.
  EXPECT_EQ(castSkills(), (std::vector{377}));
  EXPECT_EQ(allSent<SkillCast>().back().attackKind, AttackKind::Gather);
  EXPECT_EQ(player().m_action, Gather);
}

TEST_F(PlayerSkill, OnlyTheRemovalOfASkillOnAHotKeySavesTheKeys) {
  // Puts the wind cut on the fourth key, which is index 3 of m_hotkeySkillIds.
  feed(MessageBuilder(ShortcutList{.count = 1})
           .add(ShortcutEntry{kFirstSkillKey + 3, kShortcutSkill, kWindCut, 0}));
  learn(kWindCut);
  learn(kFirePalm);
  sent.clear();
  feed(SkillRemoved{.skillId = kFirePalm});
  EXPECT_TRUE(allSent<ShortcutList>().empty());
  feed(SkillRemoved{.skillId = kWindCut});
  EXPECT_TRUE(player().skills().empty());
  EXPECT_EQ(player().m_hotkeySkillIds[3], 0u);
  // The keys are sent as one whole list, which is empty now that its single entry is gone.
  ASSERT_EQ(allSent<ShortcutList>().size(), 1u);
  EXPECT_EQ(+allSent<ShortcutList>()[0].count, 0);
}

TEST_F(PlayerSkill, TrainingUsesTheFirstAttackKeyOnOneMonsterAfterAnother) {
  for (const uint32_t skill : {kToughness, kGoldenBell, kFirePalm}) learn(skill);
  // The first two keys hold skills that don't attack and the third one was never learned, so the
  // fourth is the first that training can use.
  player().m_hotkeySkillIds = {kToughness, kGoldenBell, kWindCut, kFirePalm};
  npc(8, kBoar, 13, 10);
  npc(9, kBoar, 11, 10);
  scene().m_autoTargetMode = AutoTargetMode::Monsters;
  player().setAutoTrainMode(true);
  test.frame();
  // Boar 9 is nearer and is struck first. Its death makes training go on to boar 8, three cells
  // away, with the same skill.
  feed(NpcDied{.tempId = 9});
  test.run(2.1f);
  EXPECT_EQ(castSkills(), (std::vector{2, 2}));
  EXPECT_EQ(+allSent<SkillCast>().front().targetId, 9u);
  EXPECT_EQ(+allSent<SkillCast>().back().targetId, 8u);
}

TEST_F(PlayerSkill, WithoutManaThePlainAttackStandsIn) {
  learn(kFirePalm);
  feed(stAddUserSkillPropertyUserCmd{.skillId = kFirePalm, .level = 3});
  npc(9, kBoar, 11, 10);
  player().m_mp = 15;  // enough for the first level only
  // The press itself is sent although the mana is too low. Only the repeats are checked: two plain
  // blows until the mana is back, then the palm again.
  player().OnSelectSkill(kFirePalm, false);
  EXPECT_TRUE(sees("Không đủ nội lực."));
  test.run(4);
  player().m_mp = 500;
  test.run(2);
  EXPECT_EQ(castSkills(), (std::vector{2, 377, 377, 2})) << "the server decides on what is pressed";

  // A maximum of 15 is a real shortage, so no palm is cast. A maximum of 0 or 1 is taken to mean
  // that there is no mana to count, and the palm goes on.
  for (const auto& [maximum, palms] : {std::pair{15, 0}, {0, 2}, {1, 2}}) {  // the last two: without mana
    sent.clear();
    player().m_mp = player().m_maxMp = maximum;
    test.run(4);
    EXPECT_EQ(std::ranges::count(castSkills(), 2), palms) << maximum;
  }

  sent.clear();
  player().m_mp = 0;
  player().m_maxMp = 500;
  player().setAttackTarget(0);
  // Four cells away the palm still reaches but a plain blow doesn't. Standing in with plain blows
  // would make the player run, so the palm is repeated from where he stands.
  scene().selectEntityAsTarget(&npc(10, kBoar, 14, 10));
  player().OnSelectSkill(kFirePalm, false);
  test.run(4);
  EXPECT_EQ(castSkills(), (std::vector{2, 2})) << "it doesn't run up to the enemy";
  const std::string texts = screenTexts(), warning = "Không đủ nội lực.";
  // The first and the last place of the warning agree as long as it isn't shown twice.
  EXPECT_EQ(texts.find(warning), texts.rfind(warning)) << "said once, when the player presses the key";
  EXPECT_EQ(player().getMapGrid(), (Vec2{10, 10}));
}

TEST_F(PlayerSkill, AHealPressedDuringPlainBlowsComesBeforeTheNextOne) {
  learn(kSpring);
  npc(9, kBoar, 11, 10);
  player().OnSelectSkill(kSkillAttackButton, false);
  test.run(0.3f);
  player().OnSelectSkill(kSpring, true);
  // The run has room for one more action after the first blow. That it is the heal shows that the
  // waiting press goes before the repeated attack.
  test.run(1.5f);
  EXPECT_EQ(castSkills(), (std::vector{377, 5}));
}

TEST_F(PlayerSkill, OfTwoSupportSkillsThatWaitBothAreCast) {
  learn(kSpring);
  learn(kGoldenBell);
  npc(9, kBoar, 11, 10);
  player().OnSelectSkill(kSkillAttackButton, false);
  test.run(0.3f);
  player().OnSelectSkill(kGoldenBell, true);
  test.run(0.3f);
  // The later press is cast first, but the bell is kept and follows once the spring is out.
  player().OnSelectSkill(kSpring, true);
  test.run(3);
  EXPECT_EQ(castSkills(), (std::vector{377, 5, 6}));
}

TEST_F(PlayerSkill, FurtherAttacksDoNotReplaceAHealThatWaitsNorItsReceiver) {
  constexpr uint32_t kFriend = 1, kMonster = 9;
  learn(kSpring);
  learn(kThunder);
  npc(kMonster, kBoar, 11, 10);
  ZELEntity& friendly = addCharacter(kFriend, "An", 10, 11);
  feed(stAddTeamMemberUserCmd{.teamId = 9, .member = {fixedText<32>("An"), false, 1, 100, 100, 50, 50, 1}});
  player().m_mp = 25;  // too little for the thunder
  for (const uint32_t attack : {kSkillAttackButton, kThunder}) {
    sent.clear();
    player().OnSelectSkill(kSkillAttackButton, false);
    test.run(0.3f);
    scene().selectEntityAsTarget(&friendly);
    player().OnSelectSkill(kSpring, true);
    test.run(0.3f);
    // The heal is still waiting here. The new press turns the selection back to the monster at
    // once, yet the heal must keep the friend who was selected when it was pressed.
    player().OnSelectSkill(attack, true);
    EXPECT_EQ(scene().getSelectedTarget(), scene().FindNpcByID(kMonster));
    test.run(2.5f);
    const auto casts = allSent<SkillCast>();
    ASSERT_EQ(castSkills(), (std::vector{377, 5, 377})) << attack;
    EXPECT_EQ(+casts[1].targetId, kFriend);
    EXPECT_EQ(+casts[2].targetId, kMonster);
    // Without this pause the heal of the second round would still be cooling down and the order of
    // the casts would differ.
    test.run(8);  // until the heal has cooled down
  }
}

TEST_F(PlayerSkill, ATeammateIsStruckOnlyAfterATapOnHimNotWhenChosenToBeHealed) {
  constexpr uint32_t kFriend = 1, kMonster = 9;
  learn(kSpring);
  npc(kMonster, kBoar, 11, 10);
  ZELEntity& friendly = addCharacter(kFriend, "An", 10, 11);
  feed(stAddTeamMemberUserCmd{.teamId = 9, .member = {fixedText<32>("An"), false, 1, 100, 100, 50, 50, 1}});
  // In this mode teammates can be struck too, so only the way he was chosen decides whether he is.
  player().SetPKMode(static_cast<int>(PkAttackMode::All));
  ZELGuiTeam::ShowMemberMenu(kFriend);
  ASSERT_TRUE(tap("Chọn mục tiêu")) << screenTexts();
  // Presses a skill and returns the target of the first cast that follows, or 0 if there was none.
  const auto receiverOf = [&](uint32_t skill) {
    sent.clear();
    player().OnSelectSkill(skill, true);
    test.run(1.5f);
    return allSent<SkillCast>().empty() ? 0 : +allSent<SkillCast>()[0].targetId;
  };
  EXPECT_EQ(receiverOf(kSpring), kFriend);
  EXPECT_EQ(receiverOf(kSkillAttackButton), kMonster);
  // Selecting him directly stands for the tap on him. The choice from the team menu above served
  // only the heal.
  scene().selectEntityAsTarget(&friendly);
  EXPECT_EQ(receiverOf(kSkillAttackButton), kFriend);
}

TEST_F(PlayerSkill, ABlowReachesTheChosenPlayerNotAnNpcOfTheSameNumber) {
  constexpr uint32_t kNumber = 9;
  // Npcs and characters are numbered separately, so the id alone doesn't name a target. The two
  // stand far apart, and the cell in the request tells which one was looked up: 10 for the player,
  // 30 for the npc.
  npc(kNumber, kElder, 30, 10);
  ZELEntity& enemy = addCharacter(kNumber, "An", 10, 11);
  player().SetPKMode(static_cast<int>(PkAttackMode::All));
  scene().selectEntityAsTarget(&enemy);
  player().OnSelectSkill(kSkillAttackButton, true);
  ASSERT_EQ(allSent<SkillCast>().size(), 1u);
  EXPECT_EQ(allSent<SkillCast>()[0].parties, CastParties::PlayerAtPlayer);
  EXPECT_EQ(+allSent<SkillCast>()[0].targetX, 10);
}

TEST_F(PlayerSkill, AHealReachesThePlayerNotTheChosenMonsterOfHisNumber) {
  learn(kSpring);
  // The monster gets the player's own id. A heal that took the id from the selection would look
  // right by its number, so the parties are checked.
  npc(kOwnId, kBoar, 11, 10);
  scene().selectEntityAsTarget(scene().FindNpcByID(kOwnId));
  player().OnSelectSkill(kSpring, true);
  ASSERT_EQ(castSkills(), std::vector{5});
  EXPECT_EQ(allSent<SkillCast>()[0].parties, CastParties::PlayerAtPlayer);
}

TEST_F(PlayerSkill, ADeadTeammateCanBeChosenAndRevived) {
  constexpr uint32_t kFriend = 1;
  learn(kSpring);  // any skill for teammates
  ZELEntity& friendly = addCharacter(kFriend, "An", 10, 11);
  feed(stAddTeamMemberUserCmd{.teamId = 9, .member = {fixedText<32>("An"), false, 1, 100, 100, 50, 50, 1}});
  scene().selectEntityAsTarget(&friendly);
  feed(StateStarts{.type = MapEntityType::Character, .tempId = kFriend, .state = State::Dead});
  test.frame();
  EXPECT_FALSE(scene().getSelectedTarget()) << "heals go on to others";
  // The death of a selected teammate clears the selection, but choosing him again once he is dead
  // holds through the next frame, and the skill goes to him.
  scene().selectEntityAsTarget(&friendly);
  test.frame();
  player().OnSelectSkill(kSpring, false);
  ASSERT_EQ(castSkills(), (std::vector{5}));
  EXPECT_EQ(+allSent<SkillCast>()[0].targetId, kFriend);
}

TEST_F(PlayerSkill, ASkillWithoutATargetTurnsNobodyAgainstWhoIsOnlySelected) {
  learn(kFirePalm);
  // Without its flags the skill needs no target. It is then cast with target 0, even though
  // somebody is selected within its reach.
  ZELTableManager::getInstance()->skills.at(kFirePalm).flags = 0;
  // Both are added before the first round, so each of them is present while the other one is
  // selected.
  for (ZELEntity* selected : {&addNpc(1, kElder, 14, 10), &addCharacter(2, "An", 14, 11)}) {
    scene().selectEntityAsTarget(selected);
    sent.clear();
    player().OnSelectSkill(kFirePalm, false);
    test.run(3);
    EXPECT_EQ(castSkills(), (std::vector{2}));
    EXPECT_EQ(+allSent<SkillCast>()[0].targetId, 0u);
  }
}

TEST_F(PlayerSkill, ASelectedStrangerGetsABlessingThatIsNotOnlyForFriends) {
  constexpr uint32_t kStranger = 1, kMonster = 9;
  enterMap("fenghuangcheng-main", 45, 54);
  learn(kSpring);
  _SkillBase& row = ZELTableManager::getInstance()->skills.at(kSpring);
  row.flags = 0;
  // The stranger stands three cells away, so a range of two makes the player leave the monster and
  // walk before he can cast.
  row.range = 2;
  npc(kMonster, kBoar, 46, 54);
  ZELEntity& stranger = addCharacter(kStranger, "An", 45, 57);
  player().setAutoTrainMode(true);
  test.run(0.3f);
  scene().selectEntityAsTarget(&stranger);
  sent.clear();
  player().OnSelectSkill(kSpring, true);
  test.run(12);
  const std::vector<SkillCast> casts = allSent<SkillCast>();
  // The projection returns the id by value, and the search stops at the first cast of the
  // blessing.
  const auto blessing = std::ranges::find(casts, kSpring, [](auto& cast) { return +cast.skillId; });
  ASSERT_NE(blessing, casts.end()) << "he walks there first";
  EXPECT_EQ(+blessing->targetId, kStranger);
  EXPECT_EQ(blessing->parties, CastParties::PlayerAtPlayer);
  // Training goes on with the monster afterwards and must not take over the pressed skill for it.
  EXPECT_EQ(std::ranges::count(castSkills(), 5), 1) << "nor is it kept for the monsters";
  EXPECT_EQ(+casts.back().targetId, kMonster);
}

// Range 0 is no limit, but an effect all around the player reaches only what is beside him.
TEST_F(PlayerSkill, OnlyASkillThatStrikesFromAfarIsRepeatedWithoutWalkingToTheMonster) {
  constexpr uint32_t kAroundThePlayer = 17;
  auto* tables = ZELTableManager::getInstance();
  enterMap("fenghuangcheng-main", 45, 54);
  learn(kFirePalm);
  npc(9, kBoar, 49, 54);
  // The boar is four cells away. Without a limit the palm is repeated from the starting cell,
  // three times in five seconds.
  tables->skills.at(kFirePalm).range = 0;
  for (_SkillBase& row : tables->skillLevels)
    if (row.id == kFirePalm) row.neededItem = row.neededItemCount = kOre;  // the server looks after it
  player().OnSelectSkill(kFirePalm, false);
  test.run(5);
  EXPECT_EQ(player().getMapGrid(), (Vec2{45, 54}));
  EXPECT_EQ(castSkills(), (std::vector{2, 2, 2}));

  tables->skills.at(kFirePalm).magicId = kAroundThePlayer;
  // The manager only gives read access, and the test has to change the effect itself. The change
  // stays until it is written back.
  auto& effect = const_cast<MagicDataPropertyLayout&>(
      *ZELPropertyManager::getInstance()->getMagicProperty(kAroundThePlayer));
  // Gives the effect a missile as its first spawner and keeps the former entry for putting it back
  // below.
  const auto nothing = std::exchange(effect.spawners[0], {.magic = fixedText<16>("fire_palm"), .kind = 4});
  test.run(5);
  EXPECT_EQ(player().getMapGrid(), (Vec2{45, 54})) << "it glows around him, and then its missile flies";

  // Takes the missile out again and keeps it for the later rounds.
  const auto spawner = std::exchange(effect.spawners[0], nothing);
  for (const SpawnPattern pattern : {SpawnPattern::Direct, SpawnPattern::OrbitSparks,
                                     SpawnPattern::CellsAround, SpawnPattern::ThreeWays}) {
    player().setWorldPosition(pointOfCell(45, 54));
    // The first round runs on the effect without the missile. The others give it the missile with
    // a pattern that must not count as striking from afar.
    if (pattern != SpawnPattern::Direct) {
      effect.spawners[0] = spawner;
      effect.spawners[0].pattern = static_cast<int32_t>(pattern);
    }
    test.run(5);
    // The player has walked to the cell beside the boar. He is put back at the start of each
    // round, as he would otherwise already be there.
    EXPECT_EQ(player().getMapGrid(), (Vec2{48, 54})) << static_cast<int>(pattern);
    EXPECT_EQ(castSkills().back(), 2);
  }
  player().setWorldPosition(pointOfCell(45, 54));
  player().m_mp = 0;
  test.run(5);
  EXPECT_EQ(player().getMapGrid(), (Vec2{48, 54})) << "without mana it strikes plainly";
  EXPECT_EQ(castSkills().back(), +kSkillPlainAttack);
}

TEST_F(PlayerSkill, ASkillAllAroundKeepsThePlayerAmongTheEnemyPlayersBesideHim) {
  constexpr uint32_t kAroundThePlayer = 17, kBeside = 8;
  enterMap("fenghuangcheng-main", 45, 54);
  learn(kFirePalm);
  _SkillBase& row = ZELTableManager::getInstance()->skills.at(kFirePalm);
  row.range = 0;
  row.magicId = kAroundThePlayer;
  player().SetPKMode(static_cast<int>(PkAttackMode::All));
  // The monster beside the player is there to show that it doesn't keep him; only the enemy player
  // does.
  npc(9, kBoar, 45, 55);
  addCharacter(kBeside, "Mai", 44, 54);
  scene().selectEntityAsTarget(&addCharacter(7, "An", 49, 54));
  player().OnSelectSkill(kFirePalm, true);
  test.run(5);
  // The selected enemy is four cells away, but as long as another enemy player stands beside him
  // the effect strikes somebody, so he stays and casts.
  EXPECT_EQ(player().getMapGrid(), (Vec2{45, 54}));
  EXPECT_EQ(castSkills(), (std::vector{2, 2, 2}));
  // With the enemy beside him dead, the player walks up to the selected one and stops a cell
  // before him.
  feed(StateStarts{.type = MapEntityType::Character, .tempId = kBeside, .state = State::Dead});
  test.run(5);
  EXPECT_EQ(player().getMapGrid(), (Vec2{48, 54})) << "a monster doesn't hold him";
}

TEST_F(PlayerSkill, TheReportOfAPressedCastDoesNotShowItAgain) {
  npc(9, kBoar, 11, 10);
  npc(8, kHerb, 10, 11);
  learn(kFirePalm);
  const std::pair<uint32_t, uint32_t> presses[] = {{kSkillPlainAttack, 9}, {kFirePalm, 9}, {kSkillGather, 8}};
  for (const auto& [skill, target] : presses) {
    // Lets the cooldown and the movement of the round before run out, so that each press is really
    // sent.
    test.run(3);
    player().castSkillOnTarget(skill, target);
    const SkillCast report = allSent<SkillCast>().back();
    // Ends the movement that the press has shown. If the report showed it once more, the action
    // would no longer be Stand.
    player().setAction(Stand);
    feed(report);
    EXPECT_EQ(player().m_action, Stand) << skill;
    test.run(3);
    // Later the same report can't belong to the press any more, so it is shown like a cast that
    // the server made by itself.
    feed(report);
    EXPECT_NE(player().m_action, Stand) << "the server has cast " << skill;
  }
}

TEST_F(PlayerSkill, PlainBlowsFillTheCooldownOfAStrongSkill) {
  learn(kThunder);
  npc(9, kBoar, 11, 10);
  player().OnSelectSkill(kThunder, false);
  // The thunder is still cooling down after the first cast, and three plain blows fit in before it
  // is ready again.
  test.run(6.1f);
  EXPECT_EQ(castSkills(), (std::vector{4, 377, 377, 377, 4}));
}

TEST_F(PlayerSkill, WhoSitsDownInAFightStrikesNoMore) {
  npc(9, kBoar, 11, 10);
  player().OnSelectSkill(kSkillAttackButton, false);
  test.run(1);
  ASSERT_TRUE(tap("ChucNangNgoi"));
  EXPECT_EQ(allSent<SitRequest>().size(), 1u);
  test.run(3);
  // The repeating would have brought a second blow within 1.4 seconds, so a single cast after four
  // seconds shows that sitting down ended it.
  EXPECT_EQ(castSkills().size(), 1u);
}

TEST_F(PlayerSkill, APressThatWaitedForADeadMonsterIsDropped) {
  learn(kFirePalm);
  npc(9, kBoar, 11, 10);
  player().OnSelectSkill(kSkillAttackButton, false);
  test.run(0.3f);
  player().OnSelectSkill(kFirePalm, false);
  // The palm was pressed for this monster and is still waiting. Its death must end both the press
  // and the repeated blows.
  feed(NpcDied{.tempId = 9});
  test.run(2);
  EXPECT_EQ(castSkills(), (std::vector{377}));
}

TEST_F(PlayerSkill, TrainingRoamsAllAroundButNotToAnExit) {
  enterMap("fenghuangcheng-main", 45, 60);
  scene().m_mapWidthCells = scene().m_mapHeightCells = 100;
  // The exit lies 20 cells above the player, on the same column.
  scene().m_exits = {{1, {"", 45, 40}}};
  player().setAutoTrainMode(true);
  int left = 0, right = 0, down = 0;
  for (int i = 0; i < 200; ++i) {
    // Each round starts from the same cell, so the goals of all 200 can be compared.
    player().setWorldPosition(pointOfCell(45, 60));
    test.frame(0.8f);
    player().roamToFindMonster();
    const Vec2 goal = player().getMoveSourceGrid();
    // No goal may come within five steps of the exit, since going there could lead off the map.
    EXPECT_GT(stepsBetween(goal, {45, 40}), 5);
    left += goal.x < 45;
    right += goal.x > 45;
    down += goal.y > 60;
  }
  // The counts only show that the goals spread. Upwards isn't counted, as the exit lies that way.
  EXPECT_GT(left, 20);
  EXPECT_GT(right, 20);
  EXPECT_GT(down, 20);
}

TEST_F(PlayerSkill, TrainingSparesASelectedFriendAndWaitsForTheWalkOfThePlayer) {
  enterMap("fenghuangcheng-main", 45, 54);
  npc(9, kBoar, 46, 54);
  scene().m_autoTargetMode = AutoTargetMode::MonstersOnly;
  player().setAutoTrainMode(true);
  ZELEntity& friendly = addCharacter(1, "An", 44, 54);
  scene().selectEntityAsTarget(&friendly);
  test.run(3);
  // Training attacks the boar although the friend is selected, and it leaves the selection as it
  // is.
  for (const SkillCast& cast : allSent<SkillCast>()) EXPECT_EQ(+cast.targetId, 9u);
  EXPECT_FALSE(allSent<SkillCast>().empty());
  EXPECT_EQ(scene().getSelectedTarget(), &friendly);

  sent.clear();
  // A walk that the player asked for goes before training, so nothing is sent while he is on his
  // way.
  ASSERT_TRUE(scene().gotoGrid(45, 57, true));
  test.run(0.6f);
  EXPECT_TRUE(allSent<SkillCast>().empty());
}

TEST_F(PlayerSkill, TrainingSaysThatTheHorseDoesNotFight) {
  npc(9, kBoar, 11, 10);
  ownLook.sculpt.mount = kOre;  // has an item row, which is not that of a war horse
  hold(kSword);
  player().setRiding(true);
  player().setAutoTrainMode(true);
  test.run(5);
  EXPECT_TRUE(sees("không phải chiến mã")) << screenTexts();
  EXPECT_TRUE(castSkills().empty());
  player().setRiding(false);
  // Training was never switched off, so it strikes again by itself once he has dismounted.
  test.run(3);
  EXPECT_FALSE(castSkills().empty());
}

TEST_F(PlayerSkill, TrainingUsesOnlySkillsForTheWeaponInHand) {
  for (const uint32_t skill : {kFirePalm, kThunder}) learn(skill);
  player().m_hotkeySkillIds = {kFirePalm, kThunder};
  ZELTableManager::getInstance()->skills.at(kFirePalm).weaponKinds.set("105");
  npc(9, kBoar, 11, 10);
  // The palm needs a weapon that he doesn't hold. Whether no skill is chosen or the palm itself,
  // training must take the thunder from the second key.
  for (const uint32_t chosen : {0u, kFirePalm}) {
    sent.clear();
    ZELGuiAutoAttack::getInstance()->m_autoTrainSkill = chosen;
    player().setAutoTrainMode(true);
    test.run(1);
    EXPECT_EQ(castSkills(), (std::vector{4})) << chosen;
    player().setAutoTrainMode(false);
    player().setAttackTarget(0);
    // The thunder has to cool down, or the second round would have nothing to cast.
    test.run(8);
  }
}

TEST_F(PlayerSkill, TrainingKeepsTheChosenSkillOverAReconnectWhileItIsKnown) {
  learn(kThunder);
  ZELGuiAutoAttack::getInstance()->OnOffAutoAttackSummon();
  npc(9, kBoar, 11, 10);
  // A press during training makes the thunder the chosen skill, which the reconnects below must
  // keep.
  player().OnSelectSkill(kThunder, true);
  const auto skillsAfterReconnect = [&](std::initializer_list<uint32_t> known) {
    enterAgain(true);
    for (const uint32_t skill : known) learn(skill);
    // The palm lies on the first key, so casting the thunder can only come from the kept choice.
    player().m_hotkeySkillIds = {kFirePalm, kThunder};
    player().m_mp = player().m_maxMp = 100;
    npc(9, kBoar, 46, 54);
    sent.clear();
    test.run(1);
    return castSkills();
  };
  EXPECT_EQ(skillsAfterReconnect({kFirePalm, kThunder}), (std::vector{4}));
  // The thunder isn't learned again this time, so the choice can't be used and the keys decide.
  EXPECT_EQ(skillsAfterReconnect({kFirePalm}), (std::vector{2}));
}

TEST_F(PlayerSkill, TrainingInPlaceFightsWhatComesNearAndLetsGoWhatLeaves) {
  ZELGuiAutoAttack::getInstance()->auto_begin_origin = true;
  ZELNpc& boar = npc(8, kBoar, 11, 10);
  scene().m_autoTargetMode = AutoTargetMode::MonstersOnly;
  player().setAutoTrainMode(true);
  // Returns the ids of all targets struck in the next 1.5 seconds; an empty set means that nothing
  // was cast.
  const auto attacked = [&] {
    sent.clear();
    test.run(1.5f);
    std::set<uint32_t> ids;
    for (const SkillCast& cast : allSent<SkillCast>()) ids.insert(+cast.targetId);
    return ids;
  };
  EXPECT_EQ(attacked(), std::set{8u});
  // The boar goes from one cell away to four. Training in place lets it go instead of following
  // it.
  boar.setWorldPosition(pointOfCell(14, 10));
  EXPECT_EQ(attacked(), std::set<uint32_t>{});
  npc(9, kBoar, 10, 11);
  EXPECT_EQ(attacked(), std::set{9u});
  EXPECT_EQ(player().getMapGrid(), (Vec2{10, 10}));
}

TEST_F(PlayerSkill, TrainingInPlaceFollowsTheLeaderAllTheWayButNotOutOfItsArea) {
  constexpr uint32_t kLeader = 7;
  ZELGuiAutoAttack& autoPlay = *ZELGuiAutoAttack::getInstance();
  enterMap("fenghuangcheng-main", 45, 54);
  autoPlay.auto_begin_origin = true;
  autoPlay.OnOffAutoAttackSummon();
  const ZELEntity& leader = addCharacter(kLeader, "Lan", 45, 20);
  for (const uint32_t id : {kLeader, kOwnId})
    feed(stAddTeamMemberUserCmd{
        .teamId = 9, .member = {fixedText<32>(std::to_string(id)), id == kLeader, id, 100, 100, 50, 50, 1}});
  // The area is centred on where the player stands now. With a radius of 10 the leader, 34 cells
  // away, is outside it, so the player stays.
  autoPlay.auto_begin_range = autoPlay.centerAreaHere();
  autoPlay.auto_range_r = 10;
  test.run(40);
  EXPECT_EQ(player().getMapGrid(), (Vec2{45, 54}));
  autoPlay.auto_begin_range = false;
  // Without the area he follows, and stops within two steps of the leader.
  test.run(40);
  EXPECT_LE(stepsBetween(player().getMapGrid(), leader.getMapGrid()), 2);
}

TEST_F(PlayerSkill, TrainingTurnsToAnotherMonsterAfterTenBlowsInARowThatTakeNoLife) {
  ZELNpc& boar = npc(8, kBoar, 11, 10);
  npc(9, kBoar, 9, 10);
  boar.m_hp = 100;
  player().setAutoTrainMode(true);
  scene().selectEntityAsTarget(&boar);
  ZELEntity& friendly = addCharacter(1, "An", 10, 11);
  scene().selectEntityAsTarget(&friendly);
  // The friend is selected while the boar is under attack, so selecting the boar again further
  // down is a new choice of the player.
  player().setAttackTarget(8);
  for (const HitKind kind : {HitKind::Miss, HitKind::Hit}) {
    // Reports blows that leave the life of the boar as it is, whether they missed or hit.
    const auto strike = [&](int times) {
      for (int i = 0; i < times; ++i)
        feed(HitReport{.defenderId = 8,
                       .kind = kind,
                       .attackerKind = FighterKind::Character,
                       .attackerId = kOwnId,
                       .hp = static_cast<uint32_t>(boar.m_hp)});
      test.run(3);
    };
    strike(9);
    boar.m_hp -= 10;
    // 9 + 9 blows would be more than ten, but the loss of life between them starts the count
    // again. The tenth after it makes training turn away.
    strike(9);
    EXPECT_EQ(player().m_attackTargetId, 8u) << "a blow hit it in between";
    strike(1);
    EXPECT_EQ(player().m_attackTargetId, 9u) << static_cast<int>(kind);
    // The player's own choice overrides that training has given this monster up.
    scene().selectEntityAsTarget(&boar);
    test.frame();
    EXPECT_EQ(player().m_attackTargetId, 8u) << "the player insists";
  }
}

TEST_F(PlayerSkill, TrainingGivesUpAMonsterThatItCantGetTo) {
  enterMap("fenghuangcheng-main", 45, 54);
  player().setWorldPosition(pointOfCell(38, 51));
  // This boar is five cells away and the other one six, so training tries this one first and has
  // to notice that no way leads to it.
  npc(8, kBoar, 38, 46);  // inside a house
  npc(9, kBoar, 44, 52);
  scene().m_autoTargetMode = AutoTargetMode::MonstersOnly;
  player().setAutoTrainMode(true);
  test.frame();
  EXPECT_EQ(player().m_attackTargetId, 8u);
  test.run(15);
  ASSERT_FALSE(allSent<SkillCast>().empty());
  for (const SkillCast& cast : allSent<SkillCast>()) EXPECT_EQ(+cast.targetId, 9u);
}

TEST_F(PlayerSkill, TalksOnceWhenItStandsNearTheNpc) {
  npc(9, kElder, 13, 10);
  player().moveTo({11, 10}, Run);
  player().m_talkTargetId = 9;
  // The player is still too far away here. Later he stands two cells from the npc, and the talk is
  // asked for once, not again in each frame.
  test.run(0.1f);
  EXPECT_TRUE(allSent<NpcTalkRequest>().empty());
  test.run(1);
  EXPECT_EQ(allSent<NpcTalkRequest>().size(), 1u);
  EXPECT_EQ(lastSentHex(), toHex(fromHex("110a 00000000 09000000 0000")));
}

}  // namespace
