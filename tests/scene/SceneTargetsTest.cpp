#include "protocol/Combat.h"
#include "protocol/Properties.h"
#include "render/map/ZELMapLayer.h"
#include "scene/SceneFixture.h"

namespace {

struct SceneTargets : SceneFixture {
  ~SceneTargets() override { ZELMapLayer::s_smoothMode = false; }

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
  tapEntity(behind);
  EXPECT_EQ(scene().getSelectedTarget(), &behind);
  EXPECT_EQ(player().m_talkTargetId, 1u);
}

TEST_F(SceneTargets, ATapOnAnItemAsksForItAndWalksThere) {
  feed(GroundItemAppears{.wasLying = 1, .item = {.tempId = 5, .baseId = kOre, .x = 12, .y = 11}});
  test.frame();
  test.press(scene().m_entityLayer->toWorld(pointOfCell(12, 11)));
  EXPECT_EQ(lastSentHex(), toHex(fromHex("0408 00000000 0c000000 0b000000")));
  test.lift();
  EXPECT_EQ(scene().m_goalCellX, 12);
}

TEST_F(SceneTargets, ARiderNeitherGathersNorWalksToAHerb) {
  ownLook.sculpt.mount = kHorse;
  ownLook.states.set(State::Riding);
  feedOwnData();
  player().setWorldPosition(pointOfCell(10, 10));
  tapEntity(addNpc(1, kHerb, 13, 10));
  EXPECT_EQ(scene().m_goalCellX, 0);
  EXPECT_TRUE(allSent<SkillCast>().empty());
  EXPECT_TRUE(sees("Không thể hái/nhặt khi đang cưỡi ngựa!"));
}

TEST_F(SceneTargets, AutomaticTargetsAreTheMonstersOnScreenNearestFirst) {
  addNpc(4, kBoar, 12, 10);
  addNpc(3, kBoar, 8, 10);
  addNpc(2, kBoar, 15, 10);
  addNpc(5, kBoar, 19, 10);
  addNpc(6, kElder, 11, 10);
  addNpc(7, 202, 11, 11);  // an ore vein
  EXPECT_EQ(autoTargets(AutoTargetMode::MonstersOnly), (Ids{3, 4, 2}));
  EXPECT_EQ(autoTargets(AutoTargetMode::Monsters), (Ids{7, 3, 4, 2}));
  EXPECT_EQ(autoTargets(AutoTargetMode::Current), Ids{});
  scene().selectEntityAsTarget(scene().FindNpcByID(2));
  EXPECT_EQ(scene().pickNextAutoTarget(AutoTargetMode::MonstersOnly), scene().FindNpcByID(3));
}

TEST_F(SceneTargets, AnEnemyPlayerDisplacesTheNeutralOnes) {
  addCharacter(1, "An", 11, 10);
  addCharacter(2, "Bình", 14, 10);
  EXPECT_EQ(autoTargets(AutoTargetMode::Players), (Ids{1, 2}));
  EXPECT_FALSE(scene().findBestEnemyPlayer());
  feed(CharacterGoodness{.tempId = 2, .goodness = 181});
  EXPECT_EQ(autoTargets(AutoTargetMode::Players), Ids{2});
}

TEST_F(SceneTargets, ATargetThatLeavesTheScreenIsUnselected) {
  scene().selectEntityAsTarget(&addCharacter(1, "An", 18, 10));
  test.frame();
  EXPECT_TRUE(scene().getSelectedTarget());
  feed(CharacterPlaced{.tempId = 1, .x = 19, .y = 10});
  EXPECT_FALSE(scene().getSelectedTarget());
}

TEST_F(SceneTargets, SmoothModeShowsTheTargetAndTheNineteenNearestPlayers) {
  for (uint16_t id = 1; id <= 25; ++id) addCharacter(id, "An", 10 + id / 4, 10 + id % 4);
  ZELEntity& farthest = addCharacter(26, "Xa", 18, 10);
  scene().selectEntityAsTarget(&farthest);
  const auto hidden = [&] {
    return std::ranges::count_if(scene().m_entities, [](auto& entry) { return entry.second->m_crowdHidden; });
  };
  ZELMapLayer::s_smoothMode = true;
  test.frame();
  EXPECT_EQ(hidden(), 6);
  EXPECT_FALSE(farthest.m_crowdHidden);
  EXPECT_TRUE(scene().FindCharacterByID(25)->m_crowdHidden);
  EXPECT_TRUE(addCharacter(27, "Mới", 11, 11).m_crowdHidden);
  ZELMapLayer::s_smoothMode = false;
  test.frame();
  EXPECT_EQ(hidden(), 0);
}

TEST_F(SceneTargets, FiguresAreOrderedByCellAndCulledFarOffScreen) {
  ZELEntity& near = addCharacter(1, "An", 15, 100);
  EXPECT_TRUE(near.m_culled);
  player().setWorldPosition(pointOfCell(15, 99));
  near.setWorldPosition({1000, -3200});
  test.frame();
  EXPECT_FALSE(near.m_culled);
  EXPECT_EQ(near.globalZ(), -1'993'729.5f);
}

}  // namespace
