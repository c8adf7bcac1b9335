#include "scene/SceneFixture.h"

namespace {

struct SceneWalking : SceneFixture {
  SceneWalking() { enterMap(kTown, 45, 50); }
};

TEST_F(SceneWalking, ATapLeadsRoundTheWell) {
  tapPoint(pointOfCell(45, 45));
  EXPECT_FALSE(scene().m_goalPreviewPath.empty());
  play(4);
  EXPECT_EQ(player().getMapGrid(), (Vec2{45, 45}));
  EXPECT_FALSE(scene().m_goalActive);
  for (const MoveRequest& move : allSent<MoveRequest>()) EXPECT_FALSE(move.x == 45 && move.y == 47);
}

TEST_F(SceneWalking, AGoalThatCannotBeReachedIsDropped) {
  tapPoint(pointOfCell(45, 47));
  play(5);
  EXPECT_EQ(stepsBetween(player().getMapGrid(), {45, 47}), 1);
  EXPECT_FALSE(scene().m_goalActive);
}

TEST_F(SceneWalking, AJumpByTheServerEndsTheGoalAndDoesNotHoldUpTheNextMove) {
  ASSERT_TRUE(scene().gotoGrid(50, 54, true));
  play(0.3f);
  feed(OwnPosition{.x = 45, .y = 80});
  EXPECT_FALSE(scene().m_goalActive);
  ASSERT_TRUE(scene().gotoGrid(45, 78, true));
  play(2);
  EXPECT_EQ(scene().m_serverCellY, 78u);
}

TEST_F(SceneWalking, FollowsAPlayerUntilHeLeaves) {
  scene().startFollowEntity(&addCharacter(7, "Mai", 50, 53));
  play(4);
  EXPECT_EQ(stepsBetween(player().getMapGrid(), {50, 53}), 1);
  feed(CharacterLeaves{.tempId = 7});
  test.run(0.1f);
  EXPECT_EQ(scene().m_followTargetId, 0u);
  EXPECT_TRUE(sees("Đã mất dấu, dừng theo sau.")) << screenTexts();
}

TEST_F(SceneWalking, WalksToTheFunctionNpcNearestToTheCellAndTalks) {
  addNpc(1, kHerb, 45, 57);
  addNpc(2, kElder, 48, 57);
  addNpc(3, kElder, 42, 57);
  ASSERT_TRUE(scene().gotoGridAndCallNpc(45, 56));
  play(6);
  std::erase_if(sent, [](const std::string& bytes) { return !bytes.starts_with("\x11\x0a"); });
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(lastSentHex().substr(12, 8), "02000000");
}

TEST_F(SceneWalking, AChangeOfMapKeepsOnlyThePlayer) {
  scene().selectEntityAsTarget(&addNpc(1, kBoar, 46, 52));
  scene().gotoGrid(50, 54, true);
  const MapEntry entry{
      .width = 200, .height = 200, .fileName = fixedText<32>(kTown), .x = 40, .y = 55, .npcCount = 9};
  feed(MessageBuilder(entry).add(MapEntryNpc{kElder, 43, 50}));
  EXPECT_EQ(scene().m_entities.size(), 1u);
  EXPECT_FALSE(scene().getSelectedTarget());
  EXPECT_FALSE(scene().m_goalActive);
  EXPECT_EQ(player().getMapGrid(), (Vec2{40, 55}));
  EXPECT_TRUE(scene().isMapShown()) << "only the first map has the overlay";
  EXPECT_EQ(std::ranges::count(sent, "\x03\x1d"), 2);
  ASSERT_EQ(scene().m_functionNpcs.size(), 1u);
  EXPECT_EQ(scene().m_functionNpcs[0].name, "Trưởng làng");

  const auto square =
      std::ranges::find(scene().m_zones, "Quảng trường", [](auto& zone) { return zone.second.name; });
  ASSERT_NE(square, scene().m_zones.end());
  const auto& zone = square->second;
  EXPECT_EQ((std::array{zone.minX, zone.minY, zone.maxX, zone.maxY}), (std::array{33, 42, 57, 64}));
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
  feed(OwnPosition{.x = 64, .y = 56});
  play(1);
  EXPECT_EQ(riverSounds(), 1);
}

TEST_F(SceneFixture, TheOverlayOfAMissingMapClosesAfterThirtySeconds) {
  feed(MapEntry{.fileName = fixedText<32>("nowhere")});
  for (int second = 0; second < 29; ++second) test.frame(1);
  EXPECT_FALSE(scene().isMapShown());
  for (int second = 0; second < 3; ++second) test.frame(1);
  EXPECT_TRUE(scene().isMapShown());
}

}  // namespace
