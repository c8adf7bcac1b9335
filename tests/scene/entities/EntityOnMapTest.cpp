/*
 * Checks rules of figures that need a real map: which cells they block, how far the player walks
 * before an attack, what smooth mode leaves out, and who may be attacked in which country. Each
 * test starts on the same road, so cells are told by x alone in row 63.
 */
#include "model/countries/CCountry.h"
#include "protocol/Skills.h"
#include "render/effects/ZELMagicEffect.h"
#include "render/map/ZELMapLayer.h"
#include "scene/entities/EntityFixture.h"

namespace {

// On the road of the east field.
class EntityOnMap : public EntityFixture {
 protected:
  EntityOnMap() { enterMap("dongjiao", 26, 63); }

  bool isBlocked(int x) { return scene().m_mapLayer->isMoveObstacle(x, 63); }
  static long effectsIn(const Node& layer) {
    return std::ranges::count_if(layer.children(),
                                 [](Node* node) { return dynamic_cast<ZELMagicEffect*>(node) != nullptr; });
  }
};

TEST_F(EntityOnMap, AFigureBlocksTheCellItIsHeadedForUntilItDiesOrLeaves) {
  ZELNpc& boar = npc(9, kBoar, 28, 63);
  npc(10, kBoar, 31, 63);
  test.frame();
  EXPECT_TRUE(isBlocked(28));
  EXPECT_FALSE(isBlocked(26));  // the player's own
  // The target cell is taken and the old one freed when the step begins, before any frame runs.
  boar.moveTo({29, 63}, Walk);
  EXPECT_FALSE(isBlocked(28));
  EXPECT_TRUE(isBlocked(29));

  feed(NpcDied{.tempId = 9});
  scene().RemoveNpc(10);
  EXPECT_FALSE(isBlocked(29));
  EXPECT_FALSE(isBlocked(31));
}

TEST_F(EntityOnMap, TheCharacterWalksIntoRangeBeforeItAttacks) {
  npc(9, kBoar, 31, 63);
  // The boar is five cells away, so nothing is cast yet. The player walks from 26 to 30, next to
  // it, and casts once.
  EXPECT_FALSE(player().OnSelectSkill(kSkillPlainAttack, false));
  test.run(2.5f);
  EXPECT_EQ(player().getMapGrid(), (Vec2{30, 63}));
  EXPECT_EQ(allSent<SkillCast>().size(), 1u);
}

TEST_F(EntityOnMap, TrainingRoamsWhileNoMonsterIsInSight) {
  scene().m_mapWidthCells = scene().m_mapLayer->mapWidth();
  scene().m_mapHeightCells = scene().m_mapLayer->mapHeight();
  scene().m_autoTargetMode = AutoTargetMode::Monsters;
  player().setAutoTrainMode(true);
  // Waits at most 300 frames of 0.1 s, which is 30 s, for the first step.
  for (int i = 0; i < 300 && !player().m_walking; ++i) test.frame(0.1f);
  EXPECT_TRUE(player().m_walking);
}

TEST_F(EntityOnMap, SmoothModeHidesTheEffectsOfOtherPlayersButStillTimesTheirHits) {
  constexpr uint16_t kFirePalm = 2;
  addCharacter(7, "Mai", 30, 63);
  const SkillCast cast{
      .casterId = 7, .targetId = kOwnId, .skillId = kFirePalm, .attackKind = AttackKind::Spell};
  ZELMapLayer::s_smoothMode = true;
  feed(cast);
  // The flag is static, so it would stay on for later tests.
  ZELMapLayer::s_smoothMode = false;
  EXPECT_EQ(effectsIn(*scene().m_entityLayer), 0);
  EXPECT_TRUE(scene().m_skillImpactTimes.contains(7));

  test.run(1.1f);
  feed(cast);
  EXPECT_EQ(effectsIn(*scene().m_entityLayer), 1);
}

TEST_F(EntityOnMap, TheGhostCopiesEveryLayerAtHalfOpacity) {
  hold(kSword);
  player().setCoverGhostEnabled(true);
  const Node* ghost = player().child(ZELEntity::kCoverGhostName);
  ASSERT_TRUE(ghost);
  // Body, hair and sword.
  EXPECT_EQ(ghost->children().size(), 3u);
  for (const Node* layer : ghost->children()) EXPECT_EQ(layer->opacity(), 128);
  player().setCulled(true);
  EXPECT_FALSE(player().child(ZELEntity::kCoverGhostName));
}

TEST_F(EntityOnMap, TownspeopleCanBeAttackedOnlyAbroadAndUnlessProtected) {
  constexpr uint32_t kHunter = 436;
  auto& countries = CCountry::Singleton->m_countries;
  countries = {CCountry::Country{.id = 1}, CCountry::Country{.id = 2},
               CCountry::Country{.id = CCountry::kUnknownCountry}};
  countries[0].name.set("Xích Hà");
  countries[1].name.set("Thanh Sơn");
  countries[2].name.set("Khu Trung Lập");
  ZELNpc &hunter = npc(8, kHunter, 28, 63), &elder = npc(9, kElder, 29, 63);
  // The map's country name is looked up in the list. The hunter is spared at home and where the
  // name is not listed, as with "Biên giới", yet can be attacked where the entry has
  // kUnknownCountry.
  for (const auto& [country, attackable] :
       {std::pair{"Xích Hà", false}, {"Thanh Sơn", true}, {"Biên giới", false}, {"Khu Trung Lập", true}}) {
    scene().m_mapCountryNames = country;
    EXPECT_EQ(hunter.isAttackable(), attackable) << country;
    EXPECT_FALSE(elder.isAttackable()) << country;
  }
}

}  // namespace
