/*
 * Moves the player's character through a live scene by taps, direct calls and fed server messages,
 * lets simulated time pass with play(), and then checks the cell reached, the pending goal and the
 * messages sent. Later tests use the same setup for map changes, sounds, effects, the animation
 * cache and damaged data packs. State carries over between the steps of a test: a goal, a followed
 * entity and the collected `sent` messages last until something ends or clears them, so the order
 * of feeding, tapping and waiting is part of what is tested.
 */
#include <filesystem>

#include "gui/ZELGameGuiManager.h"
#include "gui/hud/HudAction.h"
#include "gui/hud/ZELGuiMain.h"
#include "model/States.h"
#include "protocol/NpcDialog.h"
#include "protocol/Relive.h"
#include "protocol/Skills.h"
#include "protocol/Trade.h"
#include "render/effects/ZELMagicEffect.h"
#include "render/sound/ZELSoundManager.h"
#include "res/ResFile.h"
#include "res/sprites/ZELPakManager.h"
#include "scene/SceneFixture.h"
#include "scene/paths/GridPoint.h"

namespace {

// The start cell (45, 50) is what the distances in the tests are measured from. It stands three
// cells from the blocked cell (45, 47).
struct SceneWalking : SceneFixture {
  SceneWalking() { enterMap(kTown, 45, 50); }
};

// Start and goal share column 45, so the straight way would cross (45, 47). The character must
// arrive without a single move request naming that cell.
TEST_F(SceneWalking, ATapLeadsRoundTheWell) {
  tapPoint(pointOfCell(45, 45));
  EXPECT_FALSE(scene().m_goalPreviewPath.empty());
  play(4);
  EXPECT_EQ(player().getMapGrid(), (Vec2{45, 45}));
  EXPECT_FALSE(scene().m_goalActive);
  for (const MoveRequest& move : allSent<MoveRequest>()) EXPECT_FALSE(move.x == 45 && move.y == 47);
}

// The goal is the blocked cell itself. The character ends one step beside it and the goal is
// cleared; a goal left active would be pursued again and again.
TEST_F(SceneWalking, AGoalThatCannotBeReachedIsDropped) {
  tapPoint(pointOfCell(45, 47));
  play(5);
  EXPECT_EQ(stepsBetween(player().getMapGrid(), {45, 47}), 1);
  EXPECT_FALSE(scene().m_goalActive);
}

// Every round puts the character back at (52, 51), so a walk left over from the former goal can't
// decide the result. Both flags must be down: a cleared goal with the character still walking
// fails too.
TEST_F(SceneWalking, AGoalInsideAHouseDoesNotKeepTheCharacterWalking) {
  addNpc(1, kElder, 51, 50);
  for (const Vec2 goal : {Vec2{51, 46}, Vec2{53, 46}, Vec2{51, 47}}) {
    feed(OwnPosition{.x = 52, .y = 51});
    ASSERT_TRUE(scene().gotoGrid(static_cast<int>(goal.x), static_cast<int>(goal.y), true));
    play(10);
    EXPECT_FALSE(scene().m_goalActive || player().m_walking) << goal.x << ", " << goal.y;
  }
}

TEST_F(SceneWalking, ATapOnATownspersonLeadsBesideIt) {
  const ZELEntity& elder = addNpc(1, kElder, 49, 52);
  // The elder stands at x 49. Coming from 44 the character halts at 48, from 48 it is already
  // beside him and stays, and from 52 it halts at 50, on its own side of him.
  const struct {
    uint16_t from;
    float to;
  } ways[] = {{44, 48}, {48, 48}, {52, 50}};
  for (const auto& way : ways) {
    feed(OwnPosition{.x = way.from, .y = 52});
    sent.clear();
    tapEntity(elder);
    play(3);
    EXPECT_EQ(player().getMapGrid(), (Vec2{way.to, 52}));
    // One message per tap is wanted in all three cases, also when no step is needed. `sent` is
    // cleared before the tap so that the former round's message isn't counted.
    EXPECT_EQ(std::ranges::count_if(sent, [](const auto& bytes) { return bytes.starts_with("\x11\x0a"); }),
              1);
  }
}

// The elder is named just in the map's list of townspeople and is never added as an entity, so his
// cell has to be kept free by what the table says of his type. With his own type the walk ends one
// step away, with type 30 on his very cell.
TEST_F(SceneWalking, AWayToATownspersonWhoIsNotYetInSightLeadsBesideHimUnlessHeBlocksNone) {
  const MapEntry entry{
      .width = 100, .height = 100, .fileName = fixedText<32>(kTown), .x = 45, .y = 50, .npcCount = 1};
  // A reference, so that changing the type below changes the table itself. Both pairs of the loop
  // are built before the first assignment, which keeps the original type for the first round.
  _NpcBase& row = ZELTableManager::getInstance()->npcs.at(kElder);
  constexpr uint32_t kBlocksNoPath = 30;
  for (const auto& [type, steps] : {std::pair{+row.type, 1}, {kBlocksNoPath, 0}}) {
    row.type = type;
    // Entering the map anew puts the character back at (45, 50) for the second round.
    feed(MessageBuilder(entry).add(MapEntryNpc{kElder, 45, 78}));
    ASSERT_TRUE(scene().gotoGrid(45, 78, true));
    play(20);
    EXPECT_EQ(stepsBetween(player().getMapGrid(), {45, 78}), steps) << type;
  }
}

// The jump from the first steps of the walk to (45, 80) is far more than a correction, so the old
// goal must go. The next walk is two cells long and has two seconds; waiting for an answer to the
// former move would use them up.
TEST_F(SceneWalking, AJumpByTheServerEndsTheGoalAndDoesNotHoldUpTheNextMove) {
  ASSERT_TRUE(scene().gotoGrid(50, 54, true));
  play(0.3f);
  feed(OwnPosition{.x = 45, .y = 80});
  EXPECT_FALSE(scene().m_goalActive);
  ASSERT_TRUE(scene().gotoGrid(45, 78, true));
  play(2);
  EXPECT_EQ(scene().m_serverCellY, 78u);
}

TEST_F(SceneWalking, SmallCorrectionsAndNewDataDoNotEndAWalk) {
  ASSERT_TRUE(scene().gotoGrid(50, 54, true));
  play(0.3f);
  const Vec2 cell = player().getMapGrid();
  // One cell back along x is small enough to leave the goal standing, unlike the long jump in the
  // test before.
  feed(OwnPosition{.x = static_cast<uint16_t>(cell.x - 1), .y = static_cast<uint16_t>(cell.y)});
  play(0.3f);
  const Vec2 place = player().position();
  feedOwnData();
  // The walk leads from x 45 to x 50, so a smaller x would mean that the new data had thrown the
  // character back.
  EXPECT_GE(player().position().x, place.x);
  play(4);
  EXPECT_EQ(player().getMapGrid(), (Vec2{50, 54}));
}

TEST_F(SceneWalking, AFollowerStaysWithWhoeverHeDealsWith) {
  scene().startFollowEntity(&addCharacter(1, "An", 45, 60));
  ZELGameGuiManager::getInstance()->AddNpcDialog();
  play(0.1f);
  ASSERT_FALSE(player().m_pathQueue.empty()) << "an open page holds up nothing";
  // The trade is between the player and the very one he follows. It must halt the following
  // without ending it, since after the cancellation he walks on to the leader with no new call.
  feed(stBeginTradeUserCmd{.firstId = kOwnId, .secondId = 1});
  play(3);
  EXPECT_LE(player().getMapGrid().y, 52) << "only the step that was under way is finished";
  feed(TradeCancelled{});
  play(5);
  EXPECT_EQ(stepsBetween(player().getMapGrid(), {45, 60}), 1);
}

TEST_F(SceneWalking, AFollowerDoesNotFinishHisFormerWayFirst) {
  ZELEntity& leader = addCharacter(7, "Mai", 45, 52);
  // Both kinds of walk are tried, with and without a goal. The leader is two cells up at y 52
  // while the old way leads down to y 78, so finishing that way first would end far from him.
  for (const bool hasGoal : {true, false}) {
    // Without this the following begun in the first round would still be in force when the second
    // one sets up its walk.
    scene().stopFollow();
    feed(OwnPosition{.x = 45, .y = 54});
    ASSERT_TRUE(scene().gotoGrid(45, 78, hasGoal));
    play(0.5f);
    scene().startFollowEntity(&leader);
    play(2);
    EXPECT_LE(stepsBetween(player().getMapGrid(), {45, 52}), 1) << hasGoal;
  }
}

TEST_F(SceneWalking, AFollowerMeetsALeaderWhoComesBack) {
  ZELEntity& leader = addCharacter(7, "Mai", 45, 70);
  scene().startFollowEntity(&leader);
  play(1);
  leader.setWorldPosition(pointOfCell(45, 58));
  float farthest = 0;
  // Looks at the character every tenth of a second for four seconds, because an overshoot that is
  // walked back would not show at the end. The greatest y must be 57, one short of the leader's
  // new cell at 58.
  for (int tenth = 0; tenth < 40; ++tenth) {
    play(0.1f);
    farthest = std::max(farthest, player().getMapGrid().y);
  }
  EXPECT_EQ(farthest, 57);
}

TEST_F(SceneWalking, FollowsAPlayerUntilHeLeaves) {
  constexpr uint32_t kGoldenBell = 6;
  feed(stAddUserSkillPropertyUserCmd{.skillId = kGoldenBell, .level = 1});
  ZELEntity& leader = addCharacter(7, "Mai", 50, 53);
  scene().selectEntityAsTarget(&leader);
  scene().startFollowEntity(&leader);
  EXPECT_TRUE(player().castSkillOnce(kGoldenBell));
  // Neither the cast nor the loss of the selection may end the following, which is kept under its
  // own id, m_followTargetId.
  scene().unselectTarget();
  play(4);
  EXPECT_EQ(stepsBetween(player().getMapGrid(), {50, 53}), 1);
  feed(CharacterLeaves{.tempId = 7});
  test.run(0.1f);
  EXPECT_EQ(scene().m_followTargetId, 0u);
  EXPECT_TRUE(sees("Đã mất dấu, dừng theo sau.")) << screenTexts();
}

TEST_F(SceneWalking, WhoDiesOnTheWayToATownspersonIsNotSpokenToLater) {
  const ZELEntity& elder = addNpc(1, kElder, 49, 52);
  tapEntity(elder);
  play(0.1f);
  feed(CharacterDied{.tempId = kOwnId});
  // Revives him at (48, 52), right beside the elder at (49, 52). A talk still pending from the tap
  // would be sent from there at once.
  feed(CharacterRelived{.tempId = kOwnId, .x = 48, .y = 52});
  play(1);
  EXPECT_TRUE(allSent<NpcTalkRequest>().empty());
}

TEST_F(SceneWalking, ATownspersonWhoWasNotReachedIsNotSpokenToInPassing) {
  tapEntity(addNpc(1, kElder, 49, 52));
  play(0.1f);
  // The jump breaks off the way to the elder. The later walk without a goal ends at (48, 52),
  // beside him, and must not bring the old talk back.
  feed(OwnPosition{.x = 45, .y = 60});
  play(0.1f);
  ASSERT_TRUE(scene().gotoGrid(48, 52, false));  // as automatic play does
  play(4);
  EXPECT_EQ(player().getMapGrid(), (Vec2{48, 52}));
  EXPECT_TRUE(allSent<NpcTalkRequest>().empty());
}

TEST_F(SceneWalking, AFollowerStopsAtTheTownspersonWhomHeTapsInPassing) {
  const ZELEntity& elder = addNpc(1, kElder, 47, 55);
  feed(OwnPosition{.x = 43, .y = 56});
  scene().startFollowEntity(&addCharacter(7, "Mai", 55, 56));
  // Waits at most 50 times 0.05, or 2.5 seconds, until the follower is level with the elder at x
  // 47. The tap then comes in the middle of the walk to x 55 and has to replace the following, or
  // he would walk on after the talk.
  for (int i = 0; i < 50 && player().getMapGrid().x < 47; ++i) play(0.05f);
  tapEntity(elder);
  play(3);
  EXPECT_EQ(allSent<NpcTalkRequest>().size(), 1u);
  EXPECT_EQ(stepsBetween(player().getMapGrid(), elder.getMapGrid()), 1);
}

TEST_F(SceneWalking, AStallStaysWhereItIs) {
  ZELEntity& friendly = addCharacter(7, "Mai", 50, 53);
  ZELEntity& boar = addNpc(9, kBoar, 46, 51);
  ZELEntity& farBoar = addNpc(8, kBoar, 45, 58);
  ASSERT_TRUE(scene().gotoGrid(50, 54, true));
  play(0.2f);
  player().applyStateChange(State::Stall, true);
  // Lets the step under way come to its end before the place is noted; otherwise finishing it
  // would look like a forbidden move.
  play(1);
  const Vec2 place = player().getMapGrid();
  sent.clear();
  const std::pair<const char*, std::function<void()>> ways[] = {
      {"goal", [&] { EXPECT_FALSE(scene().gotoGrid(50, 54, true)); }},
      {"following", [&] { scene().startFollowEntity(&friendly); }},
      {"tap on the ground",
       [&] {
         tapPoint(pointOfCell(50, 48));
         play(0.1f);
         EXPECT_TRUE(sees("Không thể di chuyển khi đang bày bán")) << screenTexts();
       }},
      {"tap on a monster",
       [&] {
         tapEntity(boar);
         play(0.1f);
         EXPECT_TRUE(sees("Không thể công kích khi đang bày bán")) << screenTexts();
       }},
      {"attack key",
       [&] {
         scene().selectEntityAsTarget(&farBoar);
         scene().m_hud->onButtonClicked(HudAction::Attack);
       }},
      {"automatic fight", [&] { player().setAutoTrainMode(true); }},
  };
  // `sent` isn't cleared between the rounds, so a forbidden message also fails the rounds after
  // it. The first name reported is the one to look at.
  for (const auto& [name, go] : ways) {
    go();
    play(1.5f);
    EXPECT_EQ(player().getMapGrid(), place) << name;
    EXPECT_TRUE(allSent<MoveRequest>().empty() && allSent<SkillCast>().empty()) << name;
  }
}

// The herb seller at (45, 57) and the elder turned into the player's pet at (46, 57) are nearer
// but must be passed over. Elders 2 and 3 are both three columns from x 45, and the tie goes to 2.
TEST_F(SceneWalking, WalksToTheFunctionNpcNearestToTheCellAndTalks) {
  addNpc(1, kHerb, 45, 57);
  addNpc(2, kElder, 48, 57);
  addNpc(3, kElder, 42, 57);
  addNpc(4, kElder, 46, 57);
  feed(NpcPetData{.pet = {.tempId = 4, .ownerId = kOwnId, .kind = 3}});
  ASSERT_TRUE(scene().gotoGridAndCallNpc(45, 56));
  play(6);
  std::erase_if(sent, [](const std::string& bytes) { return !bytes.starts_with("\x11\x0a"); });
  ASSERT_EQ(sent.size(), 1u);
  // Characters 12 to 19 of the hex text are bytes 6 to 9 of the message. They hold the id with its
  // low byte first, so 02000000 is 2.
  EXPECT_EQ(lastSentHex().substr(12, 8), "02000000");
}

TEST_F(SceneWalking, AWayEndsBesideATownspersonWhomThePresentStepReaches) {
  ASSERT_TRUE(scene().gotoGrid(45, 78, true));
  // Takes the third point of the planned way and puts the elder one cell to its right. The loop
  // then waits until the character is stepping to that very point, so the new goal needs no step
  // beyond the present one.
  const GridPoint place = GridPoint::nearestTo(player().m_pathQueue.at(2));
  addNpc(1, kElder, static_cast<uint16_t>(place.x + 1), static_cast<uint16_t>(place.y));
  for (int i = 0; i < 50 && GridPoint::nearestTo(player().m_stepTarget) != place; ++i) play(0.05f);
  EXPECT_TRUE(scene().gotoGrid(place.x + 1, place.y, true));
  play(3);
  EXPECT_EQ(player().getMapGrid(), place.toVec2());
}

TEST_F(SceneWalking, AChangeOfMapKeepsOnlyThePlayer) {
  scene().selectEntityAsTarget(&addNpc(1, kBoar, 46, 52));
  scene().gotoGrid(50, 54, true);
  const MapEntry entry{
      .width = 200, .height = 200, .fileName = fixedText<32>(kTown), .x = 40, .y = 55, .npcCount = 9};
  // The entry announces nine townspeople but two follow, and exactly two must be kept. The second
  // one's coordinates don't fit the stored range and end up as 65535.
  feed(
      MessageBuilder(entry).add(MapEntryNpc{kElder, 43, 50}).add(MapEntryNpc{kHerb, UINT32_MAX, UINT32_MAX}));
  EXPECT_EQ(scene().m_entities.size(), 1u);
  EXPECT_FALSE(scene().getSelectedTarget());
  EXPECT_FALSE(scene().m_goalActive);
  EXPECT_EQ(player().getMapGrid(), (Vec2{40, 55}));
  EXPECT_TRUE(scene().isMapShown()) << "only the first map has the overlay";
  EXPECT_EQ(std::ranges::count(sent, "\x03\x1d"), 2);
  ASSERT_EQ(scene().m_functionNpcs.size(), 2u);
  EXPECT_EQ(scene().m_functionNpcs[1].x, 65535) << "no map is larger";
  EXPECT_EQ(scene().m_functionNpcs[0].name, "Trưởng làng");

  const auto square =
      std::ranges::find(scene().m_zones, "Quảng trường", [](auto& zone) { return zone.second.name; });
  ASSERT_NE(square, scene().m_zones.end());
  const auto& zone = square->second;
  EXPECT_EQ((std::array{zone.minX, zone.minY, zone.maxX, zone.maxY}), (std::array{33, 50, 57, 66}));
}

TEST_F(SceneWalking, TheRiverIsHeardOnlyFromNearby) {
  const auto riverSounds = [&] {
    return std::ranges::count_if(test.sounds,
                                 [](auto& sound) { return sound.path.find("scene") != std::string::npos; });
  };
  feed(OwnPosition{.x = 70, .y = 30});
  test.sounds.clear();
  play(1);
  EXPECT_EQ(riverSounds(), 0);
  // One sound in a whole second near the river, so it is not started anew in each frame.
  feed(OwnPosition{.x = 64, .y = 56});
  play(1);
  EXPECT_EQ(riverSounds(), 1);
}

TEST_F(SceneWalking, AZonesMusicBeginsAfterTwoSecondsInIt) {
  // The search for a tune has to be finished before the extra tenth of a second, in which the
  // found tune can start. The last mp3 played is then the current one.
  const auto tuneAfter = [&](float seconds) {
    play(seconds);
    ZELSoundManager::getInstance()->waitForMusicSearch();
    test.run(0.1f);
    std::string last;
    for (const engine::Sound& sound : test.sounds)
      if (sound.path.ends_with(".mp3")) last = sound.path;
    return std::filesystem::path(last).stem().string();
  };
  const OwnPosition atThePond{.x = 31, .y = 75}, onTheSquare{.x = 45, .y = 52};
  EXPECT_EQ(tuneAfter(2.2f), "town");
  feed(atThePond);
  EXPECT_EQ(tuneAfter(1.5f), "town");
  // Leaves and re-enters the pond at the same moment. Counted from the first entry more than three
  // seconds have passed at the next check, from the last one about 1.6, so the town's tune must
  // still play.
  feed(onTheSquare);
  feed(atThePond);
  EXPECT_EQ(tuneAfter(1.5f), "town") << "the time counts from the last entry";
  EXPECT_EQ(tuneAfter(0.7f), "field");
}

TEST_F(SceneWalking, ThunderShakesTheSceneAndLeavesItInPlace) {
  constexpr int kThunder = 5;
  scene().m_entityLayer->addChild(ZELMagicEffect::create(kThunder, player().position(), player().position()));
  float farthest = 0;
  // The shake has to be caught while it runs, hence the greatest offset over 60 frames. The last
  // check makes sure that no offset is left behind.
  for (int frame = 0; frame < 60; ++frame) {
    test.frame();
    farthest = std::max(farthest, std::abs(scene().position().x));
  }
  EXPECT_GT(farthest, 3);
  EXPECT_LT(scene().position().length(), 0.01f);
}

TEST_F(SceneFixture, TheAnimationCacheIsTrimmedOnceAMinute) {
  ZELPakManager& sprites = *ZELPakManager::getInstance();
  // Asks for 5 groups times 8 actions times 8 directions, or 320 animations, which together exceed
  // 1500 frames.
  for (int group = 1; group <= 5; ++group)
    for (const int action : {0, 1, 2, 3, 6, 9, 11, 12})
      for (int direction = 0; direction < 8; ++direction)
        sprites.createCharAnimationSprite({"body", group, action}, 0.1f, direction, 0, false);
  for (int second = 0; second < 58; ++second) test.frame(1);
  EXPECT_GT(sprites.animFramesTotal, 1500u);
  // These seconds lead past the full minute. The total must fall to 1500 but stay above 1400, so
  // the trimming takes away little more than it has to and doesn't empty the cache.
  for (int second = 0; second < 3; ++second) test.frame(1);
  EXPECT_LE(sprites.animFramesTotal, 1500u);
  EXPECT_GT(sprites.animFramesTotal, 1400u);
}

// A new game after some of the packs were damaged.
struct DamagedPacks : SceneFixture {
  // Returns the log.
  std::string playWith(std::initializer_list<const char*> packs, bool cutInHalf) {
    testing::internal::CaptureStderr();
    for (const char* name : packs) {
      const std::string pack = textf("data/%s.pak", name), path = app().files.writableFolder() + pack;
      // Read before the removal, since the file is gone afterwards. Removing the link first also
      // means that write() makes a new file and leaves the sample data as it is.
      const std::string bytes = app().files.readText(path);
      std::filesystem::remove(path);  // a link to the sample data
      if (cutInHalf) app().files.write(pack, engine::bytesOf(bytes.substr(0, bytes.size() / 2)));
    }
    // An empty scene takes the game scene's place before the managers are destroyed, so that no
    // scene still uses their sprites and tables. The new game scene then has to read the packs
    // again.
    app().scenes.replace(make<Scene>());
    test.run(0.05f);
    ZELPakManager::destroyInstance();
    ZELTableManager::destroyInstance();
    ForgetAllPacks();
    app().scenes.replace(ZELGameScene::createScene(kOwnName));
    test.frame();
    feedOwnData();

    enterMap(kTown, 45, 54);
    addNpc(1, kBoar, 47, 54);
    constexpr int kWindCut = 1;
    scene().m_entityLayer->addChild(
        ZELMagicEffect::create(kWindCut, player().position(), player().position()));
    tapPoint(pointOfCell(43, 54));
    play(2);
    std::string log = testing::internal::GetCapturedStderr();
    EXPECT_TRUE(scene().isMapShown());
    EXPECT_EQ(player().getMapGrid(), (Vec2{43, 54}));
    return log;
  }
};

TEST_F(DamagedPacks, MissingPicturesAreLoggedOnceAndTheGameGoesOn) {
  const std::string log = playWith({"terrain", "mapobject", "body", "npc", "magic", "minimap"}, false);
  for (const char* line :
       {"no picture for a map tile: terrain 200\n", "no picture for a map tile: mapobject 24\n",
        "no picture for an effect: magic|1|0\n"}) {
    EXPECT_NE(log.find(line), std::string::npos) << line;
    // The first and the last place of the line being equal means it was logged once, however many
    // tiles lack the picture. The check above rules out that both are npos.
    EXPECT_EQ(log.find(line), log.rfind(line)) << line;
  }
  EXPECT_NE(log.find("no such file: data\\npc\\00012.grp"), std::string::npos) << "the boar";
}

TEST_F(DamagedPacks, BrokenTablesAreLoggedAndTheGameGoesOn) {
  // Half a pack is there to be opened but breaks off, which is another case than the missing files
  // of the test before.
  const std::string log = playWith({"datas", "terrain", "body"}, true);
  for (const char* line :
       {"error tables: objectbase.tbl", "error tables: HairColour.tbl", "damaged: datas/graphics.xml"})
    EXPECT_NE(log.find(line), std::string::npos) << line;
}

TEST_F(SceneFixture, AMissingMapAsksForAnUpdate) {
  // The map counts as shown although there is none by that name, so the player sees the notice and
  // isn't left waiting.
  feed(MapEntry{.fileName = fixedText<32>("nowhere")});
  test.run(2);
  EXPECT_TRUE(scene().isMapShown());
  EXPECT_TRUE(sees("Bản đồ này cần bản cập nhật mới")) << screenTexts();
}

}  // namespace
