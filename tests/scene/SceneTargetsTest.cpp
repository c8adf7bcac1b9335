/*
 * Drives a whole scene the way a player does and checks whom he selects, strikes, talks to or
 * walks to. Server messages given to feed() put figures and items on the map; taps, presses and
 * HUD buttons then act on them, and the outcome is read from the messages in sent or from the
 * state of scene and player. Where he has to walk, tests use play(), which confirms his moves,
 * while test.run() merely lets time pass. Since sent keeps growing, a test clears it before
 * counting what follows a certain step.
 */
#include "engine/system/Pointer.h"
#include "gui/hud/HudAction.h"
#include "gui/hud/ZELGuiMain.h"
#include "gui/hud/autoplay/ZELGuiAutoAttack.h"
#include "protocol/Combat.h"
#include "protocol/NpcDialog.h"
#include "protocol/Properties.h"
#include "protocol/Skills.h"
#include "protocol/Team.h"
#include "render/map/ZELMapLayer.h"
#include "scene/SceneFixture.h"

namespace {

struct SceneTargets : SceneFixture {
  // The flag is static and outlives the scene, so it is reset here even if a test stops at a
  // failed assertion.
  ~SceneTargets() override { ZELMapLayer::s_smoothMode = false; }

  // Keeps the order of collectAutoTargets, so comparing the ids also checks the sorting.
  std::vector<uint32_t> autoTargets(AutoTargetMode mode) {
    std::vector<uint32_t> ids;
    for (const ZELEntity* entity : scene().collectAutoTargets(mode)) ids.push_back(entity->m_tempId);
    return ids;
  }
};
using Ids = std::vector<uint32_t>;

TEST_F(SceneTargets, ATapSelectsAndAttacksAMonster) {
  ZELEntity& boar = addNpc(9, kBoar, 11, 10);
  tapEntity(boar);
  ASSERT_FALSE(sent.empty());
  // The selection carries the new target first and the previous one last, both little-endian, with
  // ffffffff for nobody. Unselecting below sends the same two swapped.
  EXPECT_EQ(toHex(sent[0]), toHex(fromHex("041b 00000000 00 09000000 00 ffffffff")));
  EXPECT_EQ(allSent<SkillCast>().size(), 1u);
  EXPECT_FALSE(scene().m_goalActive);
  EXPECT_TRUE(boar.child("target_ring"));

  scene().unselectTarget();
  EXPECT_EQ(lastSentHex(), toHex(fromHex("041b 00000000 00 ffffffff 00 09000000")));
  EXPECT_FALSE(boar.child("target_ring"));
}

TEST_F(SceneTargets, OfOverlappingFiguresTheOneHitNearerToItsMiddleWins) {
  ZELEntity& behind = addNpc(1, kElder, 13, 10);
  addNpc(2, kElder, 13, 11);
  // The tap is in the exact middle of the first figure, so it must win although the other stands
  // one row further down and was added later.
  tapEntity(behind);
  EXPECT_EQ(scene().getSelectedTarget(), &behind);
  EXPECT_EQ(player().m_talkTargetId, 1u);
}

TEST_F(SceneTargets, ATapOnAnItemAsksForItAndWalksThere) {
  feed(GroundItemAppears{.item = {.tempId = 5, .baseId = kOre, .x = 12, .y = 11}});
  test.run(0.1f);  // it still falls, so it is touched far above its cell
  const Rect box = scene().FindCharacterByID(5)->getTouchBoundingBox();
  // World y grows upwards while rows count downwards. Being above row 10 proves that the touched
  // point is outside the item's own row 11, so the goal (12, 11) can only come from the item.
  ASSERT_GT(box.y, pointOfCell(12, 10).y);
  test.press(scene().m_entityLayer->toWorld({box.x + box.width / 2, box.y + box.height / 2}));
  // The request, with 12 and 11 as 0c and 0b, goes out on the press; the finger is lifted
  // afterwards.
  EXPECT_EQ(lastSentHex(), toHex(fromHex("0408 00000000 0c000000 0b000000")));
  test.lift();
  EXPECT_EQ(scene().m_goalCellX, 12);
  EXPECT_EQ(scene().m_goalCellY, 11);
}

TEST_F(SceneTargets, BetweenTheSkillKeysOnlyAMouseReachesTheGround) {
  enterMap(kTown, 45, 54);
  // Touch comes first, so that its check for no goal can't meet one set by the mouse.
  for (const bool isMouse : {false, true}) {
    engine::isMouseInUse = isMouse;
    test.tap({app().screen.visibleSize().width - 240, 250});
    EXPECT_EQ(scene().m_goalActive, isMouse);
  }
}

TEST_F(SceneTargets, ARiderNeitherGathersNorWalksToAHerb) {
  ownLook.sculpt.mount = kHorse;
  ownLook.states.set(State::Riding);
  feedOwnData();
  player().setWorldPosition(pointOfCell(10, 10));
  tapEntity(addNpc(1, kHerb, 13, 10));
  // Column 0 means that no goal was set. The text expected below says that one can't gather or
  // pick up while riding.
  EXPECT_EQ(scene().m_goalCellX, 0);
  EXPECT_TRUE(allSent<SkillCast>().empty());
  EXPECT_TRUE(sees("Không thể hái/nhặt khi đang cưỡi ngựa!"));

  constexpr uint32_t kWarHorseKind = 22;
  // With this kind of horse the rider may fight. He taps the boar and then the herb, and every
  // cast must still go to the boar.
  ZELTableManager::getInstance()->objects.at(kHorse).kind = kWarHorseKind;
  tapEntity(addNpc(2, kBoar, 11, 10));
  tapEntity(*scene().FindNpcByID(1));
  test.run(3);
  // The unary plus makes a temporary copy of the field, which the macro can bind to. The check
  // after the loop keeps it from passing with no casts at all.
  for (const SkillCast& cast : allSent<SkillCast>()) EXPECT_EQ(+cast.targetId, 2u);
  EXPECT_FALSE(allSent<SkillCast>().empty());
}

TEST_F(SceneTargets, AutomaticPlayNeverStrikesATownsperson) {
  constexpr uint32_t kGoldenBell = 6;
  feed(stAddUserSkillPropertyUserCmd{.skillId = kGoldenBell, .level = 1});
  player().m_mp = player().m_maxMp = 100;
  player().setAutoTrainMode(true);
  tapEntity(addNpc(1, kElder, 11, 10));
  // The skill needs no enemy, so automatic play may cast it with the townsperson selected. Exactly
  // one cast in three seconds shows that no blow at him followed.
  player().OnSelectSkill(kGoldenBell, true);
  test.run(3);
  ASSERT_EQ(allSent<SkillCast>().size(), 1u);
  EXPECT_EQ(+allSent<SkillCast>()[0].skillId, kGoldenBell);
}

TEST_F(SceneTargets, TheKeysForTheNextTargetChooseWhomAutomaticPlayHunts) {
  enterMap(kTown, 45, 54);
  addNpc(9, kBoar, 46, 54);
  addCharacter(1, "An", 45, 55);
  addCharacter(2, "Mai", 44, 55);
  ZELGuiAutoAttack::getInstance()->OnOffAutoAttackSummon();
  // Clears sent first, so the result holds just the targets struck during these three seconds.
  const auto struck = [&] {
    sent.clear();
    play(3);
    std::set<uint32_t> ids;
    for (const SkillCast& cast : allSent<SkillCast>()) ids.insert(+cast.targetId);
    return ids;
  };
  scene().m_hud->onButtonClicked(HudAction::NextPlayerTarget);
  // The key for players was pressed, but peace mode lets none be struck, so the boar is hunted.
  // Once the mode is All, the same choice leads to player 1 although a new boar stands near.
  EXPECT_EQ(struck(), std::set{9u}) << "in peace";
  feed(PkModeChange{.mode = PkAttackMode::All});
  feed(NpcDied{.tempId = 9});
  addNpc(8, kBoar, 46, 54);
  EXPECT_EQ(struck(), std::set{1u});
  scene().m_hud->onButtonClicked(HudAction::NextMonsterTarget);
  EXPECT_EQ(struck(), std::set{8u});
  feed(NpcDied{.tempId = 8});
  // With the last boar dead nobody is struck: the key for monsters keeps automatic play off the
  // players, even in mode All.
  EXPECT_EQ(struck(), std::set<uint32_t>{});
}

// A mouse can't do both at once.
TEST_F(SceneTargets, AttacksThatArePressedWhileSteeringComeInTheirTurn) {
  enterMap(kTown, 45, 54);
  hold(kBow);
  addNpc(9, kBoar, 42, 54);
  const Vec2 stick = scene().m_hud->child("JoystickBg")->position();
  test.press(stick);
  // The stick stays held to the left for the rest of the test. The buttons are called directly,
  // because the one pointer is busy with the stick.
  test.drag(stick + Vec2{-60, 0});
  // sent is not cleared, so the total must grow by exactly one cast per press.
  for (const size_t casts : {1, 2}) {
    scene().m_hud->onButtonClicked(HudAction::Attack);
    play(1);
    EXPECT_EQ(allSent<SkillCast>().size(), casts);
  }
}

// Automatic play turns back to the monsters if the server refuses the blows.
TEST_F(SceneTargets, AnEnemyWhomThePkModeSparesIsFollowedAndStruckAfterOnePress) {
  constexpr uint32_t kOutlaw = 1, kMonster = 9;
  constexpr int kVainBlows = 9;  // after the way to him
  enterMap(kTown, 45, 54);
  addNpc(kMonster, kBoar, 44, 54);
  ZELEntity& outlaw = addCharacter(kOutlaw, "An", 48, 54);
  // 181 is the first value that makes him an enemy; the mode still protects him, so the blows
  // bring no damage.
  feed(CharacterGoodness{.tempId = kOutlaw, .goodness = 181});
  const auto blowsAtOutlaw = [&] {
    return std::ranges::count(allSent<SkillCast>(), kOutlaw, [](auto& cast) { return +cast.targetId; });
  };
  // Manual play comes first because automatic play, once switched on, stays on for the part after
  // the loop.
  for (const bool automatic : {false, true}) {
    // Starting from the same cell makes the way to him equally long in both rounds, which the
    // exact count of blows depends on.
    feed(OwnPosition{.x = 45, .y = 54});
    if (automatic) ZELGuiAutoAttack::getInstance()->OnOffAutoAttackSummon();
    scene().selectEntityAsTarget(&outlaw);
    play(2);
    EXPECT_EQ(blowsAtOutlaw(), 0) << "he is only looked at";
    sent.clear();
    scene().m_hud->onButtonClicked(HudAction::Attack);
    play(20);
    if (automatic) {
      // No HitReport arrives in this loop. Automatic play therefore gives up after 9 blows and
      // returns to the monster, while a player who pressed the key himself goes on past 9.
      EXPECT_EQ(blowsAtOutlaw(), kVainBlows);
    } else {
      EXPECT_GT(blowsAtOutlaw(), kVainBlows);
    }
    EXPECT_EQ(+allSent<SkillCast>().back().targetId, automatic ? kMonster : kOutlaw);
    sent.clear();
  }

  scene().selectEntityAsTarget(&outlaw);
  scene().m_hud->onButtonClicked(HudAction::Attack);
  // Ten reports, from 900 down to 810 hp, come 1.4 s apart. That is more than the 9 vain blows
  // allowed, so staying with him shows that reported damage keeps the attack going.
  for (int hp = 900; hp > 800; hp -= 10) {
    feed(HitReport{.defenderId = kOutlaw,
                   .defenderKind = FighterKind::Character,
                   .kind = HitKind::Hit,
                   .attackerId = kOwnId,
                   .hp = static_cast<uint32_t>(hp),
                   .damage = 10});
    play(1.4f);
  }
  EXPECT_EQ(+allSent<SkillCast>().back().targetId, kOutlaw) << "these blows hurt";
}

TEST_F(SceneTargets, TheNameOfAThingIsPressedBeforeWhoeverStandsThereButNotBeforeAMonster) {
  // The number serves both as the id of the figure and as its kind. A townsperson yields one
  // pick-up request and a boar none, which is what the comparison with kElder evaluates to.
  for (const uint32_t figure : {kElder, kBoar}) {
    feed(GroundItemAppears{
        .wasLying = 1,
        .item = {.tempId = 5, .baseId = kOre, .name = fixedText<32>("Quặng sắt"), .x = 12, .y = 10}});
    addNpc(figure, figure, 12, 10);
    sent.clear();
    // 30 above the item's position is where its name is drawn, and the figure on the same cell
    // covers that point too.
    tapPoint(scene().FindCharacterByID(5)->position() + Vec2{0, 30});
    EXPECT_EQ(allSent<PickUpRequest>().size(), figure == kElder) << figure;
    scene().RemoveNpc(figure);
  }
}

TEST_F(SceneTargets, WhoGivesQuestsIsSpokenToWhateverHisType) {
  _NpcBase& row = ZELTableManager::getInstance()->npcs.at(kElder);
  // By its type alone this row would be attacked. The record is built by hand because the quest
  // mark has to be among its states when the figure appears.
  row.type = 0;  // that of monsters
  t_MapNpcDataPos record{};
  record.tempId = 7;
  record.npcId = kElder;
  record.x = 11;
  record.y = 10;
  record.states.set(State::QuestMarkFirst);
  feed(NpcAppears{.npc = record});
  test.frame();
  tapEntity(*scene().FindNpcByID(7));
  test.run(0.1f);
  EXPECT_TRUE(allSent<SkillCast>().empty());
  EXPECT_EQ(allSent<NpcTalkRequest>().size(), 1u);
}

// What the player chooses in a fight ends it, and nothing of the fight ends what was chosen.
TEST_F(SceneTargets, AGoalAFriendOrAFollowedPlayerEndsTheFight) {
  enterMap(kTown, 45, 54);
  ZELEntity& boar = addNpc(9, kBoar, 46, 54);
  ZELEntity& friendly = addCharacter(1, "An", 44, 54);
  ZELEntity& pet = addNpc(8, kBoar, 43, 56);
  // The pet is a boar by kind, but it belongs to the player, so a tap on it must not start a
  // fight.
  feed(NpcPetData{.pet = {.tempId = 8, .ownerId = kOwnId, .kind = 3}});
  const std::pair<const char*, std::function<void()>> choices[] = {
      {"ground", [&] { tapPoint(pointOfCell(45, 58)); }},
      {"townsperson", [&] { tapEntity(addNpc(7, kElder, 48, 57)); }},
      {"friend", [&] { tapEntity(friendly); }},
      {"own pet", [&] { tapEntity(pet); }},
      {"next player", [&] { scene().m_hud->onButtonClicked(HudAction::NextPlayerTarget); }},
      {"following", [&] { scene().startFollowEntity(&friendly); }},
  };
  for (const auto& [name, choose] : choices) {
    // Each round starts from the same cell with no target and nobody followed. The two seconds let
    // the previous choice run out before the boar is tapped.
    feed(OwnPosition{.x = 45, .y = 54});
    scene().unselectTarget();
    scene().stopFollow();
    play(2);
    tapEntity(boar);
    // Without a running fight the missing casts below would prove nothing. The boar is on the
    // neighbouring cell, so distance can't explain them either.
    ASSERT_TRUE(player().m_repeatAttack) << name;
    play(0.1f);
    sent.clear();
    choose();
    play(4);
    EXPECT_TRUE(allSent<SkillCast>().empty()) << name;
    // Comparing through std::string is needed, since two const char* would be compared by address.
    if (name == std::string("ground")) EXPECT_EQ(player().getMapGrid(), (Vec2{45, 58}));
    if (name == std::string("townsperson")) EXPECT_EQ(allSent<NpcTalkRequest>().size(), 1u);
  }
  // Following was the last choice and no stopFollow came after it, so it must have survived the
  // four seconds.
  EXPECT_EQ(scene().m_followTargetId, 1u);
}

TEST_F(SceneTargets, WhoPicksUpLootInAFightGoesOnFighting) {
  constexpr uint32_t kForeigner = 1, kMonster = 9;
  enterMap(kTown, 45, 54);
  ZELEntity& boar = addNpc(kMonster, kBoar, 46, 54);
  ZELEntity& foreigner = addCharacter(kForeigner, "An", 43, 54);
  // He becomes an enemy to look at, but the mode isn't changed, so he can't be struck.
  feed(CharacterGoodness{.tempId = kForeigner, .goodness = 181});
  // The row doubles as the item's id, so tapEntity can find both items by it.
  const uint16_t cells[] = {57, 59};
  for (const uint16_t y : cells)
    feed(GroundItemAppears{.wasLying = 1, .item = {.tempId = y, .baseId = kOre, .x = 45, .y = y}});
  const auto pickUpBoth = [&] {
    for (const uint16_t y : cells) {
      tapEntity(*scene().FindCharacterByID(y));
      // 8 frames are short enough for the second item to be tapped while the first errand is
      // fresh.
      play(0.4f);
    }
    sent.clear();
  };
  tapEntity(boar);
  play(0.2f);
  pickUpBoth();
  // Casts were cleared after the second tap, so those found now belong to the fight resumed after
  // the loot.
  play(6);
  ASSERT_FALSE(allSent<SkillCast>().empty());
  EXPECT_EQ(+allSent<SkillCast>().back().targetId, kMonster);

  pickUpBoth();
  // Tapping somebody else on the way to the loot replaces the boar as target, so the fight must
  // not resume.
  tapEntity(foreigner);
  play(6);
  EXPECT_TRUE(allSent<SkillCast>().empty()) << "he was only looked at on the way";
}

TEST_F(SceneTargets, ATownspersonNearbyIsAskedAtOnceAndThenWalkedUpTo) {
  enterMap(kTown, 45, 54);
  const Rect box = addNpc(7, kElder, 47, 54).getTouchBoundingBox();
  for (const size_t presses : {1, 2}) {
    test.frame();
    // The point is converted anew in each round, because the view follows the player, who has
    // moved one cell by the second press.
    test.press(scene().m_entityLayer->toWorld({box.x + box.width / 2, box.y + box.height / 2}));
    test.frame();
    // Two cells away the request already leaves on the press. Walking up to (46, 54) must not send
    // another, so the total stays equal to the number of presses.
    EXPECT_EQ(allSent<NpcTalkRequest>().size(), presses);
    test.lift();
    play(3);
    EXPECT_EQ(allSent<NpcTalkRequest>().size(), presses);
    EXPECT_EQ(player().getMapGrid(), (Vec2{46, 54}));
  }
}

TEST_F(SceneTargets, ATapPassesOverAFallenFriend) {
  ZELEntity& boar = addNpc(9, kBoar, 12, 11);
  ZELEntity& friendly = addCharacter(1, "An", 12, 10);
  // Sharing a team makes him a friend, whom a tap would otherwise select.
  feed(stAddTeamMemberUserCmd{.teamId = 9, .member = {fixedText<32>("An"), false, 1, 100, 100, 50, 50, 1}});
  feed(StateStarts{.type = MapEntityType::Character, .tempId = 1, .state = State::Dead});
  test.run(1);
  const Rect body = friendly.getTouchBoundingBox(), box = boar.getTouchBoundingBox();
  const Vec2 middle{body.x + body.width / 2, body.y + body.height / 2};
  // Makes sure that the point lies on the boar as well as on the body; otherwise choosing the boar
  // would prove nothing.
  ASSERT_TRUE(box.contains(middle));
  tapPoint(middle);
  EXPECT_EQ(scene().getSelectedTarget(), &boar);

  scene().RemoveNpc(9);
  tapPoint(middle);
  // With the boar gone the same tap meets just the fallen friend, so it counts as a tap on the
  // ground and starts a walk.
  EXPECT_FALSE(scene().getSelectedTarget());
  EXPECT_TRUE(scene().m_goalActive);
}

TEST_F(SceneTargets, ATalkThatWasGivenUpDoesNotOpenLater) {
  enterMap(kTown, 45, 54);
  // He is too far away to be asked at once, unlike one two cells off, so the tap starts a walk
  // that can be given up.
  ZELEntity& elder = addNpc(7, kElder, 49, 58);
  addNpc(9, kBoar, 47, 57);
  // Three of the choices lead to (48, 59), diagonally beside the elder. Arriving there must not
  // open the talk, which tells a dropped talk from one that is merely out of reach. The boar gives
  // the attack key something to strike.
  const std::pair<const char*, std::function<void()>> choices[] = {
      {"tap", [&] { tapPoint(pointOfCell(48, 59)); }},
      {"world map or quest link", [&] { scene().gotoGrid(48, 59, true); }},
      {"attack key", [&] { scene().m_hud->onButtonClicked(HudAction::Attack); }},
      {"following", [&] { scene().startFollowEntity(&addCharacter(1, "An", 48, 59)); }},
  };
  for (const auto& [name, choose] : choices) {
    feed(OwnPosition{.x = 45, .y = 54});
    tapEntity(elder);
    play(0.2f);
    choose();
    play(4);
    EXPECT_TRUE(allSent<NpcTalkRequest>().empty()) << name;
  }
}

// The view has moved by the second press, so the later ones hit the ground beside him.
TEST_F(SceneTargets, QuickPressesOnADistantTownspersonOpenTheTalk) {
  enterMap(kTown, 45, 54);
  const Rect box = addNpc(7, kElder, 49, 58).getTouchBoundingBox();
  test.frame();
  // Taken once and kept, as a cursor resting on one spot of the screen would be.
  const Vec2 at = scene().m_entityLayer->toWorld({box.x + box.width / 2, box.y + box.height / 2});
  test.tap(at);
  play(0.2f);
  // Moves the world by three heights of the figure, so the later presses at the same spot miss
  // him.
  scene().m_worldLayer->setPosition(scene().m_worldLayer->position() + Vec2{0, 3 * box.height});
  for (int press = 2; press <= 3; ++press) {
    test.press(at);
    test.lift();
    play(0.2f);
  }
  play(4);
  // Exactly one request: the presses on the ground neither cancel the talk nor repeat it.
  EXPECT_EQ(allSent<NpcTalkRequest>().size(), 1u);
}

// Monsters pass under the cursor of somebody who clicks quickly on one spot.
TEST_F(SceneTargets, QuickPressesStayWithAMonsterOnlyIfTheyBeganOnOne) {
  enterMap(kTown, 45, 54);
  const Vec2 at = scene().m_entityLayer->toWorld(pointOfCell(47, 57));
  const auto press = [&] {
    test.press(at);
    test.lift();
    play(0.2f);
  };
  // A figure's position is not the middle of its touch box, so it is shifted by the distance
  // between that middle and the cursor. The cursor is converted on each call because the view may
  // have moved.
  const auto bringUnderTheCursor = [&](ZELEntity& boar) {
    const Rect box = boar.getTouchBoundingBox();
    const Vec2 middle{box.x + box.width / 2, box.y + box.height / 2};
    boar.setWorldPosition(boar.position() + scene().m_entityLayer->toOwn(at) - middle);
  };
  ZELEntity& first = addNpc(8, kBoar, 47, 57);
  ZELEntity& second = addNpc(9, kBoar, 60, 54);
  // The round that begins on a monster comes last because it leaves the first boar dead.
  for (const bool beganOnOne : {false, true}) {
    first.setWorldPosition(pointOfCell(60, 57));
    if (beganOnOne) bringUnderTheCursor(first);
    press();
    // Marked dead so that the second press takes the other boar instead of staying with this one.
    if (beganOnOne) first.m_dead = true;
    bringUnderTheCursor(second);
    press();
    // In both rounds the second press hits a boar and starts an attack. They differ at the third,
    // on empty ground: it ends the attack if the series began on the ground and keeps it if it
    // began on a monster.
    ASSERT_TRUE(player().m_repeatAttack);
    second.setWorldPosition(pointOfCell(60, 54));
    press();
    EXPECT_EQ(player().m_repeatAttack, beganOnOne);
    // A second's pause keeps the next round's first press from counting as part of this quick
    // series.
    play(1);
  }
}

TEST_F(SceneTargets, TheAttackKeySaysWhyAPlayerIsProtectedAndTurnsToAMonster) {
  ZELEntity& passerBy = addCharacter(1, "An", 11, 10);
  scene().selectEntityAsTarget(&passerBy);
  scene().m_hud->onButtonClicked(HudAction::Attack);
  // The player is told that he is in peace mode, and not the general text that there is no valid
  // target.
  EXPECT_TRUE(sees("Bạn đang ở chế độ Hòa bình")) << screenTexts();
  EXPECT_FALSE(sees("Không có mục tiêu công kích hợp lệ!"));
  addNpc(9, kBoar, 10, 11);
  scene().m_hud->onButtonClicked(HudAction::Attack);
  // The same press on the same protected player now turns to the boar, since there is one to
  // strike.
  EXPECT_EQ(scene().getSelectedTarget(), scene().FindNpcByID(9));
  ASSERT_EQ(allSent<SkillCast>().size(), 1u);
  EXPECT_EQ(+allSent<SkillCast>()[0].targetId, 9u);

  scene().selectEntityAsTarget(&passerBy);
  feed(stAddTeamMemberUserCmd{.teamId = 9, .member = {fixedText<32>("An"), false, 1, 100, 100, 50, 50, 1}});
  scene().m_hud->onButtonClicked(HudAction::Attack);
  EXPECT_EQ(scene().getSelectedTarget(), scene().FindNpcByID(9)) << "teammates are selected to be helped";
}

TEST_F(SceneTargets, InPeaceTheAttackKeyStaysWithTheMonsterUntilAForeignerStrikes) {
  ownLook.countryId = 1;
  feedOwnData();
  ZELEntity& boar = addNpc(9, kBoar, 11, 10);
  addCharacter(1, "An", 10, 11);
  t_MapUserData foreigner{};
  foreigner.tempId = 1;
  foreigner.countryId = 2;
  // The countries 1 and 2 differ, which makes him a foreigner; peace mode still keeps him from
  // being the first choice.
  feed(CharacterData{.data = foreigner});
  scene().selectEntityAsTarget(&boar);
  scene().m_hud->onButtonClicked(HudAction::Attack);
  ASSERT_EQ(allSent<SkillCast>().size(), 1u);
  EXPECT_EQ(+allSent<SkillCast>()[0].targetId, 9u);

  // The order matters: the monster strikes last, so simply answering the latest blow would pick 9
  // instead of 1.
  for (const uint32_t attacker : {1, 9})
    feed(HitReport{.defenderId = kOwnId, .defenderKind = FighterKind::Character, .attackerId = attacker});
  scene().m_hud->onButtonClicked(HudAction::Attack);
  test.run(2);
  EXPECT_EQ(+allSent<SkillCast>().back().targetId, 1u)
      << "he has begun it, though the monster has bitten since";
}

TEST_F(SceneTargets, InTheAllyModeForeignersAreStruckButNotWhileTheirCountryIsAnAlly) {
  ownLook.countryId = 1;
  feedOwnData();
  ZELEntity& foreigner = addCharacter(1, "An", 11, 10);
  t_MapUserData look{};
  look.tempId = 1;
  look.countryId = 2;
  feed(CharacterData{.data = look});
  feed(PkModeChange{.mode = PkAttackMode::Ally});
  const auto isStruck = [&] {
    scene().selectEntityAsTarget(&foreigner);
    scene().m_hud->onButtonClicked(HudAction::Attack);
    return !allSent<SkillCast>().empty();
  };
  // The message names country 2 as the ally, and the one below names 0, for none. The refusal must
  // be tested first, because isStruck looks at all casts sent so far.
  feedBytes(fromHex("2d02 00000000 02000000"));
  EXPECT_FALSE(isStruck());
  feedBytes(fromHex("2d02 00000000 00000000"));
  EXPECT_TRUE(isStruck());
}

TEST_F(SceneTargets, AutomaticTargetsAreTheMonstersOnScreenNearestFirst) {
  addNpc(4, kBoar, 12, 10);
  addNpc(3, kBoar, 8, 10);
  addNpc(2, kBoar, 15, 10);
  addNpc(5, kBoar, 19, 10);
  addNpc(6, kElder, 11, 10);
  addNpc(7, 202, 11, 11);  // an ore vein
  // Boar 8 is somebody's pet and is left out, as are the townsperson and boar 5, which is beyond
  // the edge of the screen.
  addNpc(8, kBoar, 9, 10);
  feed(NpcPetData{.pet = {.tempId = 8, .ownerId = 1, .kind = 3}});
  // Boars 3 and 4 are equally far from (10, 10) and 3 comes first although it was added later. The
  // other mode adds the ore vein, which is nearest.
  EXPECT_EQ(autoTargets(AutoTargetMode::MonstersOnly), (Ids{3, 4, 2}));
  EXPECT_EQ(autoTargets(AutoTargetMode::Monsters), (Ids{7, 3, 4, 2}));
  EXPECT_EQ(autoTargets(AutoTargetMode::Current), Ids{});
  scene().selectEntityAsTarget(scene().FindNpcByID(2));
  // Boar 2 is the last of the list, so the next target is the first one again.
  EXPECT_EQ(scene().pickNextAutoTarget(AutoTargetMode::MonstersOnly), scene().FindNpcByID(3));
}

TEST_F(SceneTargets, AnEnemyPlayerDisplacesTheNeutralOnes) {
  addCharacter(1, "An", 11, 10);
  addCharacter(2, "Bình", 14, 10);
  EXPECT_EQ(autoTargets(AutoTargetMode::Players), (Ids{1, 2}));
  EXPECT_FALSE(scene().findBestEnemyPlayer());
  feed(CharacterGoodness{.tempId = 2, .goodness = 181});
  // Player 1 is nearer, but one enemy is enough to drop the neutral players from the list.
  EXPECT_EQ(autoTargets(AutoTargetMode::Players), Ids{2});
}

TEST_F(SceneTargets, ATargetThatLeavesTheScreenIsUnselected) {
  scene().selectEntityAsTarget(&addCharacter(1, "An", 18, 10));
  test.frame();
  EXPECT_TRUE(scene().getSelectedTarget());
  // Column 18 is still on the screen and 19 is not, the same edge that excludes a boar from the
  // automatic targets.
  feed(CharacterPlaced{.tempId = 1, .x = 19, .y = 10});
  EXPECT_FALSE(scene().getSelectedTarget());
}

TEST_F(SceneTargets, SmoothModeShowsTheTargetAndTheNineteenNearestPlayers) {
  // Id 1 lands on (10, 11) and id 25 on (16, 11), so higher ids are roughly farther away.
  for (uint16_t id = 1; id <= 25; ++id) addCharacter(id, "An", 10 + id / 4, 10 + id % 4);
  ZELEntity& farthest = addCharacter(26, "Xa", 18, 10);
  scene().selectEntityAsTarget(&farthest);
  const auto hidden = [&] {
    return std::ranges::count_if(scene().m_entities, [](auto& entry) { return entry.second->m_crowdHidden; });
  };
  ZELMapLayer::s_smoothMode = true;
  test.frame();
  // Of 26 players the target and the 19 nearest are shown, which leaves 6 hidden. The target is
  // the farthest, so without its exemption it would be among them.
  EXPECT_EQ(hidden(), 6);
  EXPECT_FALSE(farthest.m_crowdHidden);
  EXPECT_TRUE(scene().FindCharacterByID(25)->m_crowdHidden);
  // A newcomer is hidden on arrival, however near he stands, until a frame ranks the crowd again.
  EXPECT_TRUE(addCharacter(27, "Mới", 11, 11).m_crowdHidden);
  ZELMapLayer::s_smoothMode = false;
  test.frame();
  EXPECT_EQ(hidden(), 0);
}

TEST_F(SceneTargets, FiguresAreOrderedByCellAndCulledFarOffScreen) {
  ZELEntity& near = addCharacter(1, "An", 15, 100);
  EXPECT_TRUE(near.m_culled);
  // The view follows the player, so moving him next to the figure brings it back on the screen at
  // the next frame.
  player().setWorldPosition(pointOfCell(15, 99));
  near.setWorldPosition({1000, -3200});
  test.frame();
  EXPECT_FALSE(near.m_culled);
  // A float holds this value exactly, since its steps are 0.125 at this size, so comparing without
  // a tolerance is sound.
  EXPECT_EQ(near.globalZ(), -1'993'729.5f);
}

}  // namespace
