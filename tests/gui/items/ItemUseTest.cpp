/*
 * Checks which requests leave the client when an item is used, either directly or through a hot
 * key slot. use() registers a type, empties the recorded requests and hands a loose item to
 * ZELItemUseLogic, so that item is not in the bag. The hot key tests work on items delivered with
 * give(), and setSlot() refuses to bind anything until a ShortcutList has been fed.
 */
#include "ItemGameTest.h"
#include "gui/items/ZELItemShortcut.h"
#include "gui/items/ZELItemUseLogic.h"
#include "gui/kit/Widgets.h"
#include "model/character/ZELAccelKeyManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

class ItemUse : public ItemGameTest {
 protected:
  bool use(uint32_t baseId, uint32_t kind) {
    addItemRow(baseId, kind);
    sent.clear();
    return ZELItemUseLogic::useItem(sampleItem(0x11223344, baseId));
  }
};

TEST_F(ItemUse, EachItemSendsItsRequest) {
  // Numbers in the hex are little-endian: the instance id 0x11223344 reads 44332211 and type 963
  // (0x3c3) reads c3030000. Type 500 appears with two kinds and gets two different requests, so
  // there the kind decides.
  const struct {
    uint32_t baseId, kind;
    std::string hex;
  } cases[] = {
      {500, ItemKind::Potion, "0407 00000000 44332211 01000000"},
      {500, ItemKind::WristCharm, "0403 00000000 44332211 02000000 00000000 0000 0600"},
      {689, ItemKind::MakeToBox, "0403 00000000 44332211 02000000 00000000 0000 0c00"},
      {963, 25, "3301 00000000 c3030000 44332211 00"},
      {963, 35, "0407 00000000 44332211 01000000"},  // this kind is checked before the id
      {1234, ItemKind::Fireworks, "1218 00000000 44332211 00000000 01 64000000 ea000000"},
      {45678, 25, "3e04 00000000 63000000" + std::string(80, '0') + "44332211"},
  };
  for (const auto& c : cases) {
    EXPECT_TRUE(use(c.baseId, c.kind)) << c.hex;
    EXPECT_TRUE(sentOnly(c.hex)) << c.hex;
  }
  EXPECT_TRUE(use(1700, 25));
  // Type 1700 sends two requests, so sentOnly() cannot match; comparing the whole vector also pins
  // their order.
  EXPECT_EQ(sent, (std::vector{fromHex("0520 00000000 64000000 ffab0000"),
                               fromHex("0403 00000000 44332211 00000000 00000000 0000 0000")}));
}

TEST_F(ItemUse, PointsAreRefundedOnlyIfTheResetWasSent) {
  ownData.strength = 30;
  ownData.spirit = 2;
  ownData.addedPoints[1] = 10;
  ownData.addedPoints[4] = 5;
  ownData.unspentPoints = 1;
  feedOwnData();
  const t_MainUserData& data = player().m_mainUserData;
  EXPECT_FALSE(use(752, 35)) << "for characters below level 40";

  // use() returns true once the question is on the screen, before it is answered, so the answer
  // has to be judged by the requests and the points.
  ASSERT_TRUE(use(756, 35));
  ASSERT_TRUE(tap("Hủy bỏ"));
  EXPECT_TRUE(sent.empty());

  // Confirming without a connection must leave the points alone, or the client would show a refund
  // the server knows nothing about.
  setConnected(false);
  ASSERT_TRUE(use(756, 35));
  ASSERT_TRUE(tap("Xác nhận"));
  EXPECT_EQ(+data.unspentPoints, 1);

  setConnected(true);
  ASSERT_TRUE(use(756, 35));
  ASSERT_TRUE(tap("Xác nhận"));
  EXPECT_TRUE(sentOnly("0413 00000000 f4020000"));
  // 1 unspent + 10 + 5 added points give 16. Strength drops by its 10 to 20, while spirit, 2 - 5,
  // stops at 0 and still pays back all 5.
  EXPECT_EQ(+data.unspentPoints, 16);
  EXPECT_EQ(+data.strength, 20);
  EXPECT_EQ(+data.spirit, 0);
}

// In these cases own schools 0 and 10 count as not chosen, a book of school 9 suits a character of
// school 2, and a character of school 9 can read a book of school 3.
TEST_F(ItemUse, ASkillBookNeedsTheRightSchool) {
  const struct {
    uint32_t ownSchool, bookSchool;
    const char* refusal;
  } cases[] = {{0, 9, "Chưa chọn Hệ phái"},
               {10, 9, "Chưa chọn Hệ phái"},
               {8, 1, "Hệ phái là Thương Hệ,"},
               {2, 2, nullptr},
               {2, 9, nullptr},
               {9, 3, nullptr}};
  for (const auto& c : cases) {
    _SkillBase level{};
    level.bookItem = 9100;
    level.school = c.bookSchool;
    ZELTableManager::getInstance()->skillLevels = {level};
    player().m_mainUserData.profession = c.ownSchool;
    EXPECT_EQ(use(9100, ItemKind::SkillBook), !c.refusal) << c.ownSchool;
    EXPECT_EQ(sent.size(), c.refusal ? 0u : 1u);
    // The short circuit keeps the null refusal of the accepted cases away from sees().
    EXPECT_TRUE(!c.refusal || sees(c.refusal)) << screenTexts();
  }
}

TEST_F(ItemUse, HotKeysWaitForTheServersList) {
  EXPECT_FALSE(ZELItemShortcut::setSlot(0, Potion));
  feed(ShortcutList{});
  sent.clear();
  EXPECT_TRUE(ZELItemShortcut::setSlot(4, Potion));
  EXPECT_TRUE(sentOnly("040c 00000000 0100 00 35000000 01000000 2b230000 ff"));
  // A potion can be bound while none is owned, because the slot keeps the type: 2b230000 in the
  // request is 9003. Using it fails until give() brings an instance, and the use request then
  // names that instance, 3.
  EXPECT_FALSE(ZELItemShortcut::useSlot(4));
  EXPECT_TRUE(toastSays("Hành trang đã hết Thuốc!"));
  give(3, Potion);
  EXPECT_TRUE(ZELItemShortcut::useSlot(4));
  EXPECT_TRUE(sentOnly("0407 00000000 03000000 01000000"));
  EXPECT_TRUE(ZELItemShortcut::setSlot(4, 0));
  EXPECT_EQ(ZELItemShortcut::getSlot(4), 0u);
}

TEST_F(ItemUse, ADoubleClickOnAHotKeyUsesOneItemExceptForWhatAFightNeeds) {
  feed(ShortcutList{});
  ASSERT_TRUE(tap("ShowHideGroup"));
  for (const auto& [baseId, used] : {std::pair{Potion, 4u}, {Letter, 3u}, {Reserve, 4u}}) {
    give(1, baseId, mainBagLocation({0, 0}), 5);
    ASSERT_TRUE(ZELItemShortcut::setSlot(0, baseId));
    const Node* const key = find("ItemShortcut1");
    // Four presses in quick succession land on the same point. For the letter one of them is
    // dropped, while the potion and the reserve count all four. Counting UseItemRequest alone
    // leaves out the request that setSlot() sends.
    ASSERT_TRUE(key) << screenTexts();
    test.pressQuickly(std::vector(4, key->toWorld(kit::centerOf(*key))));
    EXPECT_EQ(allSent<UseItemRequest>().size(), used) << baseId;
  }
}

TEST_F(ItemUse, HotKeysStayUnfoldedOverAReconnect) {
  ASSERT_TRUE(tap("ShowHideGroup"));
  // The button swaps the hot keys with the group that holds Character. The tap at the end of the
  // first pass folds the keys, so the second pass checks that the folded state survives as well.
  for (const bool shown : {true, false}) {
    enterAgain(true);
    EXPECT_EQ(find("ItemShortcut1") != nullptr, shown);
    EXPECT_EQ(find("Character") != nullptr, !shown);
    ASSERT_TRUE(tap("ShowHideGroup"));
  }
}

TEST_F(ItemUse, AHotKeyShowsTheBoundInstanceAlsoIfItsIdIsAnItemType) {
  feed(ShortcutList{});
  EXPECT_FALSE(ZELItemShortcut::setSlot(0, Reserve));
  // The instance id 9001 equals the type id of Sword, so a slot that mistook its bound instance
  // for a type would look for a sword. The second reserve, instance 1, must not take over the slot
  // either.
  give(Sword, Reserve);
  ASSERT_TRUE(ZELItemShortcut::setSlot(0, Reserve));
  give(1, Reserve, mainBagLocation({1, 0}));
  EXPECT_EQ(ZELItemShortcut::getSlot(0), Reserve);
  EXPECT_EQ(+ZELItemShortcut::resolveSlotItem(0)->thisId, Sword);
}

TEST_F(ItemUse, AHotKeyPutsOnThePieceWithTheMostStars) {
  feed(ShortcutList{});
  give(1, Sword);
  _Object better = sampleItem(2, Sword, mainBagLocation({1, 0}));
  better.upgradeLevel = 3;
  give(better);
  ASSERT_TRUE(ZELItemShortcut::setSlot(0, Sword));
  // The better sword arrives later and lies in a later cell, so taking the first match would give
  // 1.
  EXPECT_EQ(+ZELItemShortcut::resolveSlotItem(0)->thisId, 2u);
}

TEST_F(ItemUse, ThePickerSearchesWithoutAccents) {
  give(1, Sword);
  give(2, Potion, mainBagLocation({1, 0}), 4);
  std::optional<uint32_t> picked;
  ZELItemShortcut::showItemPicker("Chọn", [&](uint32_t baseId) { picked = baseId; });
  EXPECT_TRUE(sees("— Bỏ trống ô này —"));
  ASSERT_TRUE(fill("search", "zz"));
  EXPECT_TRUE(sees("Không tìm thấy vật phẩm nào"));
  ASSERT_TRUE(fill("search", "thuoc"));
  EXPECT_FALSE(sees("Gươm"));
  EXPECT_FALSE(sees("— Bỏ trống ô này —"));
  ASSERT_TRUE(tap("Thuốc x4"));
  // The callback receives the type, 9003, which is what setSlot() takes, and not the instance id
  // 2.
  EXPECT_EQ(picked, Potion);
  EXPECT_FALSE(scene().child("__item_shortcut_picker__"));
}

}  // namespace
