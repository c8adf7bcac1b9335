/*
 * Checks NPC shops, the portable shop and the storage chests by feeding scripts and messages,
 * tapping labels and comparing the last packet sent. Shops are filled from parameter strings or a
 * fed script, while chests need a chest count and stored items first.
 */
#include "protocol/Shops.h"

#include "gui/windows/shops/ZELGuiNpcTrade.h"
#include "gui/windows/shops/ZELGuiSavingBoxDialog.h"
#include "protocol/NpcDialog.h"
#include "tests/gui/windows/trade/ExchangeTest.h"

namespace {

using ShopsTest = ExchangeTest;

TEST_F(ShopsTest, TheBuyCardOpensAboveItsShopAndBuysTheGood) {
  // Uses up 800 stacking numbers first, so a card with a fixed height would end up below the shop.
  for (int touch = 0; touch < 800; ++touch) zorder::next();
  gui().AddNpcTrade(0)->SetParam({"Một{id[1]}|Hai{id[3*5*2]}", "", "Tiệm"});
  ASSERT_TRUE(tap("Hai") && tap("Nón lá") && tap("Mua")) << screenTexts();
  EXPECT_EQ(lastSentHex(), hex("110b 00000000 03000000 05000000 02"));
  EXPECT_FALSE(sees("Không mua"));
}

TEST_F(ShopsTest, ARepairShopHasARepairListBeforeItsTitle) {
  ZELGuiNpcTrade& shop = *gui().AddNpcTrade(1);
  shop.SetParam({"", "id[1]", "id[3]", "Lò rèn"});
  EXPECT_TRUE(sees("Lò rèn"));
  EXPECT_TRUE(shop.IsSellObject(kSword) && shop.IsRepairObject(kHat));
  EXPECT_FALSE(shop.IsRepairObject(kSword));
  // Only 689 and 695 are accepted; the last packet therefore names item 7 from the call with 695.
  for (const uint32_t baseId : {689u, 690u, 694u, 695u})
    EXPECT_EQ(shop.RepairItem(7, baseId), baseId == 689 || baseId == 695) << baseId;
  EXPECT_EQ(lastSentHex(), hex("110d 00000000 07000000 00000000"));
  ASSERT_TRUE(tap("Sửa tất cả"));
  EXPECT_EQ(lastSentHex(), hex("110d 00000000 00000000 00000000"));
}

TEST_F(ShopsTest, OnlyAnAskedForDialogueBecomesThePortableShop) {
  const auto script = MessageBuilder(NpcScript{.npcId = 100'000'000, .show = 1})
                          .addText("function MainDialog() AddTradeItem(\"Mũ (mới)\", \"{id[3]}\") end");
  feed(script);
  EXPECT_FALSE(sees("Tạp hóa"));
  gui().OpenPortableShop();
  EXPECT_EQ(lastSentHex(), hex("110a 00000000 00e1f505 0000"));
  feed(script);
  ASSERT_TRUE(tap("Hàng hoá") && tap("Nón lá")) << screenTexts();
  sent.clear();
  // With the shop open, the same call closes it and asks the server for nothing.
  gui().OpenPortableShop();
  EXPECT_FALSE(sees("Tạp hóa") || sees("Không mua"));
  EXPECT_TRUE(sent.empty());
}

TEST_F(ShopsTest, EachChestHasSixRowsAndMustBeOwned) {
  feed(StorageChestCount{.value = 1});
  // Row 6 is the first row of the second chest, as rows 0 to 5 belong to the first.
  own(itemOf(1, kHat, 1, {LocationType::Storage, 0, 0, 6}));
  ZELGuiSavingBoxDialog& storage = *gui().AddSavingBoxDlg();
  ASSERT_TRUE(tap("chest2"));
  sent.clear();
  storage.StoreItemFromBag(9);
  EXPECT_TRUE(sent.empty());
  EXPECT_FALSE(sees("Nón lá"));

  feed(StorageChestCount{.value = 2});
  ASSERT_TRUE(tap("chest2"));
  storage.StoreItemFromBag(9);
  EXPECT_EQ(lastSentHex(), hex("0403 00000000 09000000 08000000 00000000 0100 0600"));
  ASSERT_TRUE(tap("Nón lá") && tap("Lấy ra"));
  EXPECT_EQ(lastSentHex(), hex("0403 00000000 01000000 01000000 00000000 0000 0000"));

  // Fills the 41 cells beside the hat: cell 41 gives column 6, row 11, the chest's last of 7 × 6.
  for (uint16_t cell = 1; cell < 42; ++cell)
    own(itemOf(100 + cell, kSword, 1, bagLocation(LocationType::Storage, 0, {cell % 7, 6 + cell / 7})));
  storage.StoreItemFromBag(9);
  EXPECT_TRUE(sees("Rương đã đầy!"));
}

}  // namespace
