/*
 * Runs shops, repairs, the portable shop and the storage chests by opening their windows, tapping
 * goods and comparing the requests in hex. No server answers unless a test feeds a message, so an
 * item stays in its place after a move has been requested. The tests use this to check how the
 * windows choose free cells while moves are still open. The last ones check how windows catch taps
 * and close one another.
 */
#include "protocol/Shops.h"

#include "engine/widget/Finder.h"
#include "gui/items/PlayerItems.h"
#include "gui/kit/Widgets.h"
#include "gui/windows/character/ZELGuiCharacterProperty.h"
#include "gui/windows/shops/ZELGuiNpcTrade.h"
#include "gui/windows/shops/ZELGuiSavingBoxDialog.h"
#include "model/items/ItemRequests.h"
#include "protocol/Movement.h"
#include "protocol/NpcDialog.h"
#include "scene/ZELGameScene.h"
#include "support/EveryWindow.h"
#include "support/TownGame.h"
#include "tests/gui/windows/trade/ExchangeTest.h"

namespace {

using ShopsTest = ExchangeTest;

TEST_F(ShopsTest, TheBuyCardOpensAboveItsShopAndBuysTheGood) {
  // Uses up 800 places in the drawing order first, so that the shop opens high up and its card
  // must still come out above it.
  for (int touch = 0; touch < 800; ++touch) zorder::next();
  // The three numbers in the brackets reach the request in the same order: 3, 5 and 2.
  gui().AddNpcTrade(0)->SetParam({"Một{id[1]}|Hai{id[3*5*2]}", "", "Tiệm"});
  ASSERT_TRUE(tap("Hai") && tap("Nón lá") && tap("Mua")) << screenTexts();
  EXPECT_EQ(lastSentHex(), hex("110b 00000000 03000000 05000000 02"));
  EXPECT_FALSE(sees("Không mua"));
}

TEST_F(ShopsTest, EachPageOfAShopHasItsTabInTheWindow) {
  ZELGuiNpcTrade& shop = *gui().AddNpcTrade(0);
  // Seven pages, of which only the last sells the hat, so seeing the hat proves that the seventh
  // tab was reached.
  shop.SetParam({"A{id[1]}|B{id[1]}|C{id[1]}|D{id[1]}|E{id[1]}|F{id[1]}|G{id[3]}", "", ""});
  EXPECT_TRUE(sees("Mua bán")) << "without a title of its own";
  ASSERT_TRUE(tap("G"));
  EXPECT_TRUE(sees("Nón lá"));
  // The tab must lie within the window's picture, not beyond its right edge.
  EXPECT_LT(engine::centerOf(*find("G")).x, shop.ArtRightEdgeX());
}

TEST_F(ShopsTest, QuickPressesOpenOneBuyCardAfterAnother) {
  gui().AddNpcTrade(0)->SetParam({"Một{id[1,3]}", "", "Tiệm"});
  Node *const sword = find("Kiếm sắt"), *const hat = find("Nón lá");
  ASSERT_TRUE(sword && hat) << screenTexts();
  // Measured before any card opens, so that the quick presses aim at the goods themselves.
  const Vec2 first = engine::centerOf(*sword), next = engine::centerOf(*hat);
  // Whether the hat is pressed once or twice after the sword, its card must be the one left open.
  for (const std::vector<Vec2>& presses : {std::vector{first, next}, {first, next, next}}) {
    sent.clear();
    test.pressQuickly(presses);
    ASSERT_TRUE(tap("Mua")) << screenTexts();
    EXPECT_EQ(+allSent<BuyObjectRequest>().at(0).objectId, kHat);
  }
}

TEST_F(ShopsTest, ARepairShopHasARepairListBeforeItsTitle) {
  ZELGuiNpcTrade& shop = *gui().AddNpcTrade(1);
  // In this mode the third text lists what can be repaired, and the title moves to fourth place.
  // Item 1 is sold but not repaired, item 3 is repaired.
  shop.SetParam({"", "id[1]", "id[3]", "Lò rèn"});
  EXPECT_TRUE(sees("Lò rèn"));
  EXPECT_TRUE(shop.IsSellObject(kSword) && shop.IsRepairObject(kHat));
  EXPECT_FALSE(shop.IsRepairObject(kSword));
  // Only 689 and 695 are accepted; the two ids between them that are tried here are refused.
  for (const uint32_t baseId : {689u, 690u, 694u, 695u})
    EXPECT_EQ(shop.RepairItem(7, baseId), baseId == 689 || baseId == 695) << baseId;
  EXPECT_EQ(lastSentHex(), hex("110d 00000000 07000000 00000000"));
  ASSERT_TRUE(tap("Sửa tất cả"));
  // An item id of zero asks for the repair of everything.
  EXPECT_EQ(lastSentHex(), hex("110d 00000000 00000000 00000000"));
}

TEST_F(ShopsTest, OnlyTheLastModeSendsTheGoldRepairRequest) {
  const std::pair<unsigned, const char*> cases[] = {{2, "110d 00000000 07000000 00000000"},
                                                    {3, "1119 00000000 07000000"}};
  for (const auto& [mode, request] : cases) {
    gui().AddNpcTrade(mode)->RepairItem(7, kSword);
    EXPECT_EQ(lastSentHex(), hex(request));
    EXPECT_TRUE(sees("Mua bán & sửa chữa"));
  }
}

TEST_F(ShopsTest, TheCharacterWindowOpensBesideTheShop) {
  const ZELGuiNpcTrade& shop = *gui().AddNpcTrade(1);
  scene().openRoleState();
  // The character window has to start to the right of the shop's close key, which would otherwise
  // be covered.
  const Node& closeKey = *shop.layout()->child("close");
  EXPECT_GE(gui().window<ZELGuiCharacterProperty>()->layout()->toWorld({}).x,
            closeKey.toWorld({closeKey.size().width, 0}).x);
}

TEST_F(ShopsTest, OnlyAnAskedForDialogueBecomesThePortableShop) {
  const auto script = MessageBuilder(NpcScript{.npcId = 100'000'000, .show = 1})
                          .addText("function MainDialog() AddTradeItem(\"Mũ (mới)\", \"{id[3]}\") end");
  // Fed before the player asked for it, the script must not open a shop. The same script does so
  // after the request.
  feed(script);
  EXPECT_FALSE(sees("Tạp hóa"));
  gui().OpenPortableShop();
  // The NPC's id 100,000,000 is 0x05f5e100, sent as 00e1f505.
  EXPECT_EQ(lastSentHex(), hex("110a 00000000 00e1f505 0000"));
  sent.clear();
  gui().OpenPortableShop();
  EXPECT_TRUE(sent.empty()) << "a second answer would open the dialogue, too";
  feed(script);
  ASSERT_TRUE(tap("Hàng hoá") && tap("Nón lá")) << screenTexts();
  sent.clear();
  // With the shop already open, the call closes it together with its buy card and asks for
  // nothing.
  gui().OpenPortableShop();
  EXPECT_FALSE(sees("Tạp hóa") || sees("Không mua"));
  EXPECT_TRUE(sent.empty());
}

TEST_F(ShopsTest, EachChestHasSixRowsAndMustBeOwned) {
  feed(StorageChestCount{.value = 1});
  // Each chest has six rows, so row 6 is the first row of the second chest.
  own(itemOf(1, kHat, 1, {LocationType::Storage, 0, 0, 6}));
  ZELGuiSavingBoxDialog& storage = *gui().AddSavingBoxDlg();
  // The player owns one chest, so the second one neither shows its contents nor takes an item.
  ASSERT_TRUE(tap("chest2"));
  sent.clear();
  storage.StoreItemFromBag(9);
  EXPECT_TRUE(sent.empty());
  EXPECT_FALSE(sees("Nón lá"));

  feed(StorageChestCount{.value = 2});
  ASSERT_TRUE(tap("chest2"));
  storage.StoreItemFromBag(9);
  // The hat occupies column 0 of row 6, so the next free cell is column 1 of that row: 0100 0600.
  EXPECT_EQ(lastSentHex(), hex("0403 00000000 09000000 08000000 00000000 0100 0600"));
  ASSERT_TRUE(tap("Nón lá") && tap("Lấy ra"));
  EXPECT_EQ(lastSentHex(), hex("0403 00000000 01000000 01000000 00000000 0000 0000"));

  // Fills the remaining 41 of the 7 * 6 = 42 cells. Cell 41, for example, lies in column 6 and row
  // 6 + 5 = 11.
  for (uint16_t cell = 1; cell < 42; ++cell)
    own(itemOf(100 + cell, kSword, 1, bagLocation(LocationType::Storage, 0, {cell % 7, 6 + cell / 7})));
  storage.StoreItemFromBag(9);
  EXPECT_TRUE(sees("Rương đã đầy!"));
}

TEST_F(ShopsTest, OneStoredItemAfterAnotherIsLookedAt) {
  feed(StorageChestCount{.value = 1});
  own(itemOf(1, kHat, 1, {LocationType::Storage, 0, 0, 0}));
  own(itemOf(2, kSword, 1, {LocationType::Storage, 0, 0, 2}));
  gui().AddSavingBoxDlg();
  // The card of the second item replaces that of the first, and the request names item 2.
  ASSERT_TRUE(tap("Nón lá") && tap("Kiếm sắt") && tap("Lấy ra")) << screenTexts();
  EXPECT_EQ(lastSentHex(), hex("0403 00000000 02000000 01000000 00000000 0000 0000"));
}

TEST_F(ShopsTest, WhatMovesBeforeTheServerAnswersGetsItsOwnPlace) {
  feed(StorageChestCount{.value = 1});
  // Columns 1 and 2 are taken in both the bag and the storage, which leaves 0 and 3 as the first
  // free ones.
  for (const uint32_t id : {1, 2}) {
    own(itemOf(id, kHat, 1, mainBagLocation({static_cast<int>(id), 0})));
    own(itemOf(10 + id, kSword, 1, {LocationType::Storage, 0, static_cast<uint16_t>(id), 0}));
  }
  ZELGuiSavingBoxDialog& storage = *gui().AddSavingBoxDlg();
  const auto placesOf = [&](uint32_t firstId, const std::function<void(uint32_t)>& move) {
    sent.clear();
    for (const uint32_t id : {firstId, firstId + 1}) move(id);
    const auto moves = allSent<stSwapObjectPropertyUserCmd>();
    // Adding 0 turns the coordinates into int values, the type of the pairs they are compared
    // with.
    return std::pair{moves.at(0).to.x + 0, moves.at(1).to.x + 0};
  };
  const auto store = [&](uint32_t id) { storage.StoreItemFromBag(id); };
  // The second item goes to 3 because 0 is promised to the first, although the server hasn't
  // confirmed it.
  EXPECT_EQ(placesOf(1, store), (std::pair{0, 3}));
  EXPECT_EQ(placesOf(11, moveToMainBag), (std::pair{0, 3}));
  // After four seconds without an answer the promised cells count as free again.
  test.run(4);
  EXPECT_EQ(placesOf(1, store), (std::pair{0, 3})) << "the first moves were refused";

  for (int cell = 3; cell < kMainBagGrid.cells(); ++cell)
    own(itemOf(100 + cell, kSword, 1,
               mainBagLocation({cell % kMainBagGrid.columns, cell / kMainBagGrid.columns})));
  // The second press concerns the same item, so it must not find the bag full because of its own
  // reserved cell.
  for (int press = 0; press < 2; ++press) moveToMainBag(11);
  EXPECT_FALSE(sees("đã đầy")) << "it is on its way to the last free cell";
}

// Some servers join stacks only within the bags.
TEST_F(ShopsTest, StacksJoinInTheStorageAndInTheBagIfNoCellIsFree) {
  constexpr uint32_t kOre = 501;
  feed(StorageChestCount{.value = 1});
  own(itemOf(1, kOre, 20, {LocationType::Storage, 0, 3, 0}));
  own(itemOf(2, kOre, 2, mainBagLocation({4, 0})));
  ZELGuiSavingBoxDialog& storage = *gui().AddSavingBoxDlg();
  // As long as a cell is free, the ore goes there and not onto the stack of 20 in column 3.
  storage.StoreItemFromBag(2);
  EXPECT_EQ(lastSentHex(), hex("0403 00000000 02000000 08000000 00000000 0000 0000"));
  ASSERT_TRUE(tap("20") && tap("Lấy ra")) << screenTexts();
  EXPECT_EQ(lastSentHex(), hex("0403 00000000 01000000 01000000 00000000 0000 0000"));

  // The cells promised to the two moves above would otherwise still count as taken.
  forgetMoves();
  // Fills everything except the cells of the two ore stacks, column 3 in the storage and column 4
  // in the bag.
  for (int cell = 0; cell < 42; ++cell) {
    const BagCell at{cell % 7, cell / 7};
    if (cell != 3) own(itemOf(100 + cell, kSword, 1, bagLocation(LocationType::Storage, 0, at)));
    if (cell != 4) own(itemOf(200 + cell, kSword, 1, mainBagLocation(at)));
  }
  storage.StoreItemFromBag(2);
  // Now a different request joins the stacks. It carries the amount, 2 here and 20 (14 in hex)
  // below, and the cell of the stack that receives it.
  EXPECT_EQ(lastSentHex(), hex("0404 00000000 02000000 00000000 02000000 08000000 00000000 0300 0000"));
  ASSERT_TRUE(tap("20") && tap("Lấy ra")) << screenTexts();
  EXPECT_EQ(lastSentHex(), hex("0404 00000000 01000000 00000000 14000000 01000000 00000000 0400 0000"));
}

class ExchangeWindows : public testing::Test, public TownGame {
 protected:
  // Taps all over the middle of the screen.
  bool tapsStartAWalk() {
    // Five columns by three rows give up to 15 taps; the first one that starts a walk ends the
    // search.
    for (float x = -140; x <= 140; x += 70)
      for (float y = -100; y <= 100; y += 100) {
        test.frame();
        test.tap(kit::screenCenter() + Vec2{x, y});
        if (scene().m_goalActive || !allSent<MoveRequest>().empty()) return true;
      }
    return false;
  }
};

TEST_F(ExchangeWindows, TapsOnAWindowDoNotWalkTheCharacter) {
  const std::set<std::string> names = {"trade",   "own stall", "another's stall", "shop",    "portable shop",
                                       "storage", "crafting",  "inbox",           "new mail"};
  // Counted so that a window which is renamed or dropped from the list can't silently escape the
  // test.
  size_t opened = 0;
  for (const WindowCase& window : everyWindow()) {
    if (!names.contains(window.name)) continue;
    ++opened;
    window.open();
    // The bag is hidden so that the window under test has to catch the taps by itself.
    if (Node* const bag = scene().child("bag")) bag->setVisible(false);
    for (Node* child : scene().children())
      if (auto* const dialog = dynamic_cast<ZELGuiDialog*>(child); dialog && dialog->layout()) {
        // Centres the window beneath the taps, wherever it would normally stand.
        dialog->layout()->setAnchor({0.5f, 0.5f});
        dialog->layout()->setPosition(kit::screenCenter());
      }
    EXPECT_FALSE(tapsStartAWalk()) << window.name;
    startNextGame();
  }
  EXPECT_EQ(opened, names.size());
  // The counterpart: on open ground the same taps do start a walk, so the checks above mean
  // something.
  EXPECT_TRUE(tapsStartAWalk()) << "without a window";
}

// With a shop open, the bag's menu would sell what is meant for the other window.
TEST_F(ShopsTest, AShopClosesBesideOtherDeals) {
  // The manager may still hold a window that has left the scene, so having a parent is what
  // counts.
  const auto isOpen = [&](auto* window) { return window && window->parent(); };
  gui().AddNpcTrade(0);
  gui().AddSavingBoxDlg();
  EXPECT_FALSE(isOpen(gui().window<ZELGuiNpcTrade>()));
  EXPECT_TRUE(isOpen(gui().window<ZELGuiSavingBoxDialog>()));
  gui().AddNpcTrade(0);
  EXPECT_FALSE(isOpen(gui().window<ZELGuiSavingBoxDialog>()));
  gui().AddTrade();
  EXPECT_FALSE(isOpen(gui().window<ZELGuiNpcTrade>()));
  // The shop before this one was opened without repairs, and its window must not be used again for
  // this mode.
  EXPECT_TRUE(gui().AddNpcTrade(1)->repairs()) << "not the window of the former shop";
}

}  // namespace
