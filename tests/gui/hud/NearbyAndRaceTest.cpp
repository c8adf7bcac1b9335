/*
 * Checks the panel of nearby players and townspeople and the race panel with its cards. The shared
 * fixture puts the player at cell 45,54, and the tests place others around that point. Choices are
 * made by tapping shown texts or calling the panel, and the sent requests show who was really
 * meant.
 */
#include "engine/widget/Finder.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/hud/race/ZELGuiBikeDlg.h"
#include "gui/windows/nearby/ZELGuiNearby.h"
#include "protocol/NpcDialog.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/Cells.h"
#include "scene/entities/ZELMainPlayer.h"
#include "support/GameTest.h"

namespace {

class InTownTest : public GameTest {
 protected:
  InTownTest() { enterMap("fenghuangcheng-main", 45, 54); }
};
using NearbyTest = InTownTest;
using RaceTest = InTownTest;

TEST_F(NearbyTest, TheSelectionStaysWithItsPlayerWhenTheListChanges) {
  addCharacter(8, "Minh", 65, 54);
  ZELGuiNearby::toggle();
  ZELGuiNearby& panel = *ZELGameGuiManager::getInstance()->AddNearbyPanel();
  sent.clear();
  panel.onTrade();
  EXPECT_TRUE(sent.empty());

  test.run(0.5f);
  // The list is renewed between press and lift, so the row under the finger may be a new one by
  // then. The choice must still be made, and it must stay with Minh (8) when An (7) joins the list
  // afterwards.
  test.press(engine::centerOf(*find("Minh")));
  panel.refreshCurrentTab();  // as every five seconds
  test.frame();
  test.lift();
  addCharacter(7, "An", 66, 54);
  panel.refreshPlayerList();
  sent.clear();
  panel.onGiveGift();
  EXPECT_TRUE(sent.empty()) << "no flowers in the bag";
  panel.onTrade();
  EXPECT_EQ(lastSentHex(), toHex(fromHex("1100 00000000 64000000 08000000")));
  EXPECT_FALSE(panel.isVisible());
}

TEST_F(NearbyTest, TheListStaysWhereItWasScrolledTo) {
  for (uint32_t id = 10; id < 40; ++id) addCharacter(id, "Bạn" + std::to_string(id), 65, 54);
  ZELGuiNearby::toggle();
  Node* node = find("Bạn10");
  while (!dynamic_cast<ListView*>(node)) node = node->parent();
  ListView& list = static_cast<ListView&>(*node);
  list.setOffset(list.offset() + 100);
  const float before = list.offset();
  // Long enough for the renewal that comes every five seconds, which must not scroll back to the
  // top.
  test.run(6);
  EXPECT_EQ(list.offset(), before);
}

TEST_F(NearbyTest, TheListOfTownspeopleFollowsAChangeOfMap) {
  constexpr uint32_t kElder = 5001;
  const auto enter = [&](const char* map, uint16_t elderColumn) {
    feed(MessageBuilder(MapEntry{.fileName = fixedText<32>(map), .npcCount = 1})
             .add(MapEntryNpc{kElder, elderColumn, 50}));
  };
  enter("fenghuangcheng-main", 43);
  ZELGuiNearby::toggle();
  ASSERT_TRUE(tap("NPC"));
  EXPECT_TRUE(sees("(43,50)")) << screenTexts();
  // The same townsperson id stands in another column here, so a list kept from the former map
  // would still show 43.
  enter("dongjiao", 29);
  test.run(30);
  EXPECT_TRUE(sees("(29,50)")) << screenTexts();
}

// Both carry the same kind id, so only the cell tells them apart. The chosen cell has to survive
// the renewal of the list, and the talk request has to name entity 2, not the first match.
TEST_F(NearbyTest, OfTownspeopleWithOneNameTheChosenOneIsSpokenTo) {
  constexpr uint32_t kElder = 5001;
  feed(MessageBuilder(MapEntry{.fileName = fixedText<32>("fenghuangcheng-main"), .npcCount = 2})
           .add(MapEntryNpc{kElder, 43, 50})
           .add(MapEntryNpc{kElder, 47, 58}));
  player().setWorldPosition(pointOfCell(45, 54));
  addNpc(1, kElder, 43, 50);
  addNpc(2, kElder, 47, 58);
  ZELGuiNearby::toggle();
  ASSERT_TRUE(tap("NPC"));
  ASSERT_TRUE(tap("(47,58)")) << screenTexts();
  test.run(6);  // until the list is renewed
  ASSERT_TRUE(tap("Di chuyển"));
  EXPECT_TRUE(scene().isGoingTo(47, 58));
  test.run(5);
  ASSERT_EQ(allSent<NpcTalkRequest>().size(), 1u);
  EXPECT_EQ(+allSent<NpcTalkRequest>()[0].npcId, 2u);
}

// The selected player goes first although it is the farthest. Then come those with m_state333On by
// distance, 3 cells before 5, and the walker last though only 1 cell away. Ten places are sent,
// unused ones as 0, and then the card's 77 (0x4d).
TEST_F(RaceTest, ACardAimsAtTheSelectedPlayerThenRidersThenOthers) {
  addCharacter(0x32, "Far", 50, 54).m_state333On = true;
  addCharacter(0x31, "Near", 48, 54).m_state333On = true;
  addCharacter(0x20, "Walker", 46, 54);
  scene().selectEntityAsTarget(&addCharacter(0x50, "Chosen", 52, 54));
  EXPECT_FALSE(ZELGuiBikeDlg::SendBikeSkill(77, 950));
  ASSERT_TRUE(ZELGuiBikeDlg::SendBikeSkill(77, 948));
  EXPECT_EQ(lastSentHex(), toHex(fromHex("3e04 00000000 05000000 50000000 31000000 32000000 20000000" +
                                         std::string(6 * 8, '0') + "4d000000")));
}

// Of three cards added only two show. Without a bicycle the panel stays for 4.5 seconds but is
// gone after 5.1.
TEST_F(RaceTest, ThePanelHoldsTwoCardsAndHidesWithoutABicycle) {
  ZELGuiBikeDlg& panel = *ZELGameGuiManager::getInstance()->AddBike();
  panel.SetRaceActive(true);
  for (const int card : {946, 948, 949}) panel.Additem(card);
  const std::string texts = screenTexts();
  EXPECT_NE(texts.find("Mù lòa"), std::string::npos);
  EXPECT_NE(texts.find("Tăng tốc"), std::string::npos);
  EXPECT_EQ(texts.find("Đứng hình"), std::string::npos);
  panel.update(4.5f);
  EXPECT_TRUE(panel.isVisible());
  panel.update(0.6f);
  EXPECT_FALSE(panel.isVisible());
}

}  // namespace
