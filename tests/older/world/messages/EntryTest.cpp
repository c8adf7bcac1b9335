/*
 * Checks what the player's figure looks like once he has entered the world, and how later messages
 * change it. The tests call enter() first, since it fills Player[1] and its figure; they then feed
 * server messages, let ticks pass and read the figure back. Blows and masks may change what the
 * figure does or looks like, but not what the server or the player has set besides.
 */
#include "older/world/SampleWorld.h"
#include "older/world/figures/KNpc.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/KPlayerMenuState.h"
#include "protocol/older/Figures.h"
#include "sandbox/realm/older/OlderTemplates.h"

namespace {

TEST_F(SampleWorldTest, EnteringFillsTheWorld) {
  enter();
  const KPlayer& player = Player[1];
  ASSERT_TRUE(player.hasNpc());
  const KNpc& own = player.npc();
  int x = 0, y = 0;
  own.GetMpsPos(&x, &y);
  EXPECT_EQ(std::pair(x, y), std::pair(+OlderEntry::kX, +OlderEntry::kY));
  EXPECT_EQ(SubWorld->m_SubWorldID, OlderEntry::kMap);
  EXPECT_EQ(own.m_Name, "LạcHà");
  EXPECT_EQ(own.m_Level, 20);
  EXPECT_EQ(own.m_CurrentLife, 400);
  EXPECT_EQ(own.m_CurrentLifeMax, 500);
  EXPECT_EQ(own.m_FightMode, 1);
  EXPECT_EQ(player.m_nStrength, 35);
  EXPECT_EQ(player.m_ItemList.GetEquipmentMoney(), 1000);
  EXPECT_EQ(own.m_SkillList.GetLevel(1), 1);
  EXPECT_EQ(client.all<notice::Entered>().size(), 1u);
  ASSERT_GE(sent.size(), 2u);
  // The length is given because the text holds zero bytes, at which a plain literal would end.
  EXPECT_EQ(sent.back(), std::string("\x7C\1\0\0\0", 5));
}

TEST_F(SampleWorldTest, ABlowDoesNotPushBackWhoIsMovedElsewhere) {
  enter();
  KNpc& own = Player[1].npc();
  Player[1].setOff(true, OlderEntry::kX - 200, OlderEntry::kY);  // he would go on after the blow
  tick(1);
  ASSERT_EQ(own.m_Doing, Doing::kRun);
  feed(FigureHurt{.npc = own.m_ID, .frames = 8, .x = OlderEntry::kX, .y = OlderEntry::kY});
  tick(1);
  ASSERT_EQ(own.m_Doing, Doing::kHurt);
  constexpr int kGoal = OlderEntry::kX + 320;
  // This arrives during the 8 frames of the blow. The 20 ticks outlast them, so the figure must
  // end at the new goal, neither where the blow put it nor 200 to the left, where it was running.
  feed(FigureMovedTo{.npc = own.m_ID, .x = kGoal, .y = OlderEntry::kY});
  tick(20);
  int x = 0, y = 0;
  own.GetMpsPos(&x, &y);
  EXPECT_EQ(std::pair(x, y), std::pair(+kGoal, +OlderEntry::kY));
}

TEST_F(SampleWorldTest, ABlowLeavesTheMostLifeThatTheServerHasTold) {
  enter();
  const KNpc& own = Player[1].npc();
  feed(OwnVitals{.life = 500, .mana = 200, .lifeMax = 777, .manaMax = 333});  // more than his gear explains
  feed(FigureHurt{.npc = own.m_ID, .frames = 8, .x = OlderEntry::kX, .y = OlderEntry::kY});
  tick(20);
  ASSERT_EQ(own.m_Doing, Doing::kStand);
  EXPECT_EQ(own.m_CurrentLifeMax, 777);
  EXPECT_EQ(own.m_CurrentManaMax, 333);
}

TEST_F(SampleWorldTest, AMaskLeavesTheSignOfAnOpenTeam) {
  enter();
  KNpc& own = Player[1].npc();
  own.SetMenuState(MenuState::kTeamOpen);
  // The second round takes the mask off again, which must leave the sign alone as well.
  for (const int mask : {int{realm::olderTemplate::kWolf}, 0}) {
    own.m_BianShen = mask;
    EXPECT_EQ(own.GetNpcPate() < 90, mask != 0) << "a wolf is smaller than a man";
    own.updateTransformation();
    EXPECT_EQ(own.GetMenuState(), MenuState::kTeamOpen) << mask;
  }
}

}  // namespace
