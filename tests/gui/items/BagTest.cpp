/*
 * Checks the main bag window, the item menus, the sub bag windows and the requests that moving,
 * using, splitting, selling or arranging items sends. The fixture opens the bag, the tests give
 * items as the server would, and then choose an item and an action by their shown names. A move
 * stays pending after its request until the server's answer, a new record, a refusal or a time
 * limit ends it, and many tests turn on what is allowed meanwhile. Requests are compared as hex in
 * the byte order in which they are sent.
 */
#include "ItemGameTest.h"
#include "engine/widget/Finder.h"
#include "gui/items/ItemCell.h"
#include "gui/items/ItemPopup.h"
#include "gui/items/PlayerItems.h"
#include "gui/kit/Widgets.h"
#include "gui/windows/bag/BagActions.h"
#include "gui/windows/bag/BagMenu.h"
#include "gui/windows/bag/ZELGuiItem.h"
#include "gui/windows/bag/ZELGuiPackage.h"
#include "gui/windows/shops/ZELGuiNpcTrade.h"
#include "gui/windows/trade/ZELGuiShopDialog.h"
#include "protocol/Chat.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

using Titles = std::vector<std::string>;
// Appears in the requests as 70000000, since numbers are sent with the lowest byte first.
constexpr uint32_t kPouchId = 0x70;

// Opens the bag before each test: the window member is set up before the constructor body runs, so
// attach gets an existing window.
class Bag : public ItemGameTest {
 protected:
  Bag() { ZELGameGuiManager::attach(window); }

  ItemCell& cell(int index) { return *window->find<ItemCell>(index); }
  Node* menu() { return scene().child(bag::kMenuName); }
  Titles menuTitles() {
    Titles titles;
    // Without a menu an empty list is walked, so the result is empty too and a test can compare
    // with {} to say that no menu is open.
    for (Node* child : menu() ? menu()->children() : engine::Children{})
      if (auto* button = dynamic_cast<Button*>(child)) titles.push_back(button->title()->text());
    return titles;
  }
  // A failed ASSERT leaves only this helper, and the calling test goes on.
  void choose(const std::string& item, const std::string& action) {
    ASSERT_TRUE(tap(item)) << screenTexts();
    ASSERT_TRUE(tap(action)) << screenTexts();
  }
  // The pouch is worn in its equipment cell and opened through its menu, as a player would do it.
  // A dur of 0 makes it worn out.
  void openPouch(uint16_t dur = 10) {
    _Object pouch = sampleItem(kPouchId, Pouch, wornLocation(EquipCell::SubBag));
    pouch.dur = dur;
    pouch.maxDur = 10;
    give(pouch);
    choose("Bị cói", "Mở");
  }

  // A weak pointer, so that it turns null when the window is closed and doesn't keep it alive.
  WeakPtr<ZELGuiItem> window = ZELGameGuiManager::getInstance()->AddItem();
};

// A cell's index is row * 7 + column: 2 * 7 + 3 = 17 for the potion. The sword has 9363 * 7 =
// 65,541, which wraps to 5. The ring's index 42 is one past the last cell, and the letter lies in
// a bag with id 9, so neither is drawn.
TEST_F(Bag, DrawsItemsWhereTheyLieAndFollowsChanges) {
  give(1, Potion, {LocationType::SubBag, 0, 3, 2}, 7);
  give(2, Sword, mainBagLocation({0, 9363}));  // the index wraps at 65,536
  give(3, Ring, mainBagLocation({0, 6}));
  give(4, Letter, {LocationType::Bag, 9, 0, 0});
  EXPECT_EQ(cell(17).name(), "Thuốc");
  EXPECT_EQ(cell(17).child<Label>(ItemCell::kCountTag)->text(), "7");
  EXPECT_EQ(cell(5).name(), "Gươm");
  // A single piece gets no count label.
  EXPECT_FALSE(cell(5).child(ItemCell::kCountTag));
  EXPECT_FALSE(sees("Khuyên"));
  EXPECT_FALSE(sees("Mật chỉ"));

  feed(stRemoveObjectPropertyUserCmd{.thisId = 1});
  EXPECT_FALSE(sees("Thuốc"));
  // 100 of a unit make one of the next: 10203 is 1, 2 and 3, while 120 is 1 and 20 with no part
  // for the empty highest unit.
  ownData.money20 = 10203;
  ownData.money30 = 120;
  feedOwnData();
  test.frame();
  const auto amount = [&](int tag) {
    return dynamic_cast<RichText&>(*window->find<Label>(tag)->children().at(0)).text();
  };
  EXPECT_EQ(amount(20), "1 Đĩnh 2 Lượng 3 Đồng");
  EXPECT_EQ(amount(30), "1 Lượng 20 Đồng");
}

TEST_F(Bag, ClosingForgetsTheWindow) {
  test.frame();
  ASSERT_TRUE(test.tap(*window->find("close")));
  test.frame();
  EXPECT_FALSE(window);
  EXPECT_FALSE(ZELGameGuiManager::getInstance()->window<ZELGuiItem>());
}

TEST_F(Bag, DocksAfterItWasDragged) {
  test.frame();
  const float before = window->ArtLeftEdgeX();
  const Vec2 title{before + 200, 560};
  test.press(title);
  test.drag(title + Vec2{40, 0});
  test.lift();
  EXPECT_NEAR(window->ArtLeftEdgeX(), before + 40, 0.01);
  // The target is an absolute place for the edge, so the 40 units of the drag before it must not
  // be added.
  window->ShiftArtLeftEdgeTo(500);
  EXPECT_NEAR(window->ArtLeftEdgeX(), 500, 0.01);
}

TEST_F(Bag, OpensAgainBesideTheShop) {
  const ZELGuiNpcTrade* const shop = ZELGameGuiManager::getInstance()->AddNpcTrade(0);
  window->onClose();
  scene().openInventory();
  const ZELGuiItem* const again = ZELGameGuiManager::getInstance()->window<ZELGuiItem>();
  ASSERT_TRUE(again);
  EXPECT_GT(again->ArtLeftEdgeX(), shop->ArtRightEdgeX());
}

TEST_F(Bag, StaysOnTheScreenBesideAStallThatWasDraggedToTheRight) {
  Node& stall = *ZELGameGuiManager::getInstance()->AddShop(true)->layout();
  const float before = window->ArtLeftEdgeX();
  EXPECT_GE(before, stall.toWorld({stall.size().width, 0}).x);
  stall.setPosition(stall.position() + Vec2{400, 0});
  // A second call docks the bag anew. Beside the stall's new place it would leave the screen, so
  // it stays where it was.
  ZELGameGuiManager::getInstance()->AddShop(true);
  EXPECT_EQ(window->ArtLeftEdgeX(), before);
}

TEST_F(Bag, CantBeDraggedOutOfTheWindow) {
  test.frame();
  const float before = window->ArtLeftEdgeX();
  const Vec2 title{before + 200, 560}, edge{title.x, 1};
  test.press(title);
  test.drag({title.x, -700});
  test.lift();
  // After being pulled far down the title can still be pressed at y = 1. The following drag moves
  // it 40 to the right, which proves that the window was held and not lost.
  test.press(edge);  // the held point is still in sight
  test.drag(edge + Vec2{40, 300});
  test.lift();
  EXPECT_NEAR(window->ArtLeftEdgeX(), before + 40, 0.01);
}

// The offers depend on the item and on the windows that are open. Merging shows for the potions
// because a second stack lies in the pouch, splitting needs more than one piece, and beside a shop
// discarding isn't offered.
TEST_F(Bag, MenusOfferWhatFitsTheItemAndTheOpenWindows) {
  const _Object sword = give(1, Sword), potions = give(2, Potion, mainBagLocation({1, 0}), 5);
  const _Object inside = give(3, Potion, {LocationType::SubBag, kPouchId, 0, 0});
  const _Object pouch = sampleItem(kPouchId, Pouch, wornLocation(EquipCell::SubBag));
  const bag::OpenWindows shop{.shop = true, .shopRepairsItem = true, .trade = true, .subBag = true};
  const bag::OpenWindows others{
      .makeTo = true, .trade = true, .stall = true, .storage = true, .subBag = true};
  const struct {
    // Both menu functions have the same signature, so one pointer type serves for the table.
    decltype(bag::showMainBagMenu)* show;
    _Object item;
    bag::OpenWindows open;
    Titles titles;
  } cases[] = {
      {bag::showMainBagMenu, sword, {}, {"Mặc", "Vứt bỏ"}},
      {bag::showMainBagMenu, potions, {}, {"Sử dụng", "Tách", "Gộp", "Vứt bỏ"}},
      {bag::showMainBagMenu, sampleItem(9, Reserve), {}, {"Sử dụng", "Mang", "Vứt bỏ"}},
      {bag::showMainBagMenu,
       sword,
       others,
       {"Mặc", "Chuyển", "Đưa vào chế tạo", "Giao dịch", "Bày bán", "Cất vào rương", "Vứt bỏ"}},
      {bag::showMainBagMenu, pouch, others, {"Tháo", "Mở"}},
      {bag::showMainBagMenu, sword, shop, {"Bán", "Sửa", "Chuyển"}},
      {bag::showMainBagMenu, pouch, shop, {"Mở", "Tháo", "Sửa"}},
      {bag::showSubBagMenu, inside, others, {"S.dụng", "Chuyển", "Đưa vào chế tạo", "Gộp", "Vứt bỏ"}},
      {bag::showSubBagMenu, inside, shop, {"Bán", "Chuyển"}},
  };
  for (const auto& c : cases) {
    // The point lies close to the lower right corner on purpose: the menu has to be pushed back
    // until it keeps 10 units from the right and lower edges.
    c.show(c.item, {1060, 20}, c.open);
    EXPECT_EQ(menuTitles(), c.titles);
    const Rect box = menu()->box();
    EXPECT_NEAR(box.x + box.width, kDefaultScreen.width - 10, 0.01);
    EXPECT_EQ(box.y, 10);
  }
}

// The second click on the sword is taken but sends nothing, as its move is still pending. A click
// on the potion sends one use, and with a menu open a click on the cell beneath does nothing, so
// it stays at two requests.
TEST_F(Bag, ARightClickWearsOrUsesTheItemOnce) {
  give(1, Sword);
  give(2, Potion, mainBagLocation({1, 0}), 5);
  const auto rightClick = [&](int index) {
    test.frame();
    return app().touches.rightClick(cell(index).toWorld(kit::centerOf(cell(index))));
  };
  EXPECT_TRUE(rightClick(0));
  EXPECT_TRUE(rightClick(0));
  EXPECT_TRUE(sentOnly("0403 00000000 01000000 02000000 00000000 0000 0300"));
  EXPECT_TRUE(rightClick(1));
  EXPECT_EQ(allSent<UseItemRequest>().size(), 1u);
  ASSERT_TRUE(tap("Thuốc"));
  rightClick(0);
  EXPECT_EQ(sent.size(), 2u) << "not under the open menu";
}

// Using the last piece lets another item move into the cell under a pointer that keeps clicking.
// The first click after that change is therefore ignored, and the next one counts.
TEST_F(Bag, RightClicksThatUseUpAStackSpareWhatTakesItsPlace) {
  const auto rightClick = [&] {
    test.run(0.5f);  // no double click
    sent.clear();
    app().touches.rightClick(engine::centerOf(cell(0)));
    return allSent<UseItemRequest>().size();
  };
  for (const uint32_t count : {2, 1}) {
    give(1, Potion, mainBagLocation({0, 0}), count);
    EXPECT_EQ(rightClick(), 1u) << count;
  }
  feed(stRemoveObjectPropertyUserCmd{.thisId = 1});
  give(2, Potion);
  EXPECT_EQ(rightClick(), 0u);
  EXPECT_EQ(rightClick(), 1u);
}

// With a stall, a sub bag or a shop open, a right click shows the menu with the fitting offer and
// sends nothing by itself; otherwise an item meant for sale would be worn or used.
TEST_F(Bag, ARightClickBesideAWindowThatTakesItemsOffersThem) {
  give(1, Sword);
  give(2, Potion, {LocationType::SubBag, kPouchId, 0, 0});
  const auto expectOffer = [&](const std::string& offer, const ItemCell& at) {
    test.frame();
    app().touches.rightClick(engine::centerOf(at));
    EXPECT_TRUE(sees(offer));
    EXPECT_TRUE(sent.empty());
    if (menu()) menu()->removeFromParent();
  };
  ZELGameGuiManager::getInstance()->AddShop(true);
  expectOffer("Bày bán", cell(0));
  openPouch();
  Node* const pouch = scene().child("subBag");
  expectOffer("Chuyển", *pouch->find<ItemCell>(0));
  pouch->removeFromParent();
  ZELGameGuiManager::getInstance()->AddNpcTrade(0)->SetParam({"Một{id[1]}", "", "Tiệm"});
  expectOffer("Bán", cell(0));
}

// Cell 0 holds the potion, so the touch closes the sword's menu and opens the potion's. Cell 7 is
// empty, and there the touch only closes.
TEST_F(Bag, ATouchBesideTheMenuReachesOnlyAnotherItem) {
  give(1, Sword, mainBagLocation({3, 0}));
  give(2, Potion);
  const std::pair<int, Titles> cases[] = {{0, {"Sử dụng", "Vứt bỏ"}}, {7, {}}};
  for (const auto& [touched, titles] : cases) {
    ASSERT_TRUE(tap("Gươm")) << screenTexts();
    test.frame();
    test.tap(cell(touched));
    EXPECT_EQ(menuTitles(), titles) << touched;
    closeItemPopup(bag::kMenuName);
    test.frame(1);
  }
}

// Presses that follow each other too fast for a frame between them must not get lost or be taken
// as a double click: the last pressed item has its menu open. The number in a failure is the index
// of the case.
TEST_F(Bag, QuickPressesOpenOneMenuAfterAnother) {
  give(1, Sword, mainBagLocation({3, 0}));
  give(2, Potion, mainBagLocation({0, 0}), 5);
  test.frame();
  const Vec2 sword = engine::centerOf(cell(3)), potions = engine::centerOf(cell(0));
  const Titles ofSword{"Mặc", "Vứt bỏ"}, ofPotions{"Sử dụng", "Tách", "Vứt bỏ"};
  const struct {
    std::vector<Vec2> presses;
    Titles titles;
  } cases[] = {
      {{sword, sword}, ofSword},
      {{sword, potions}, ofPotions},
      {{sword, potions, potions}, ofPotions},
      {{sword, potions, sword}, ofSword},
  };
  for (const auto& c : cases) {
    closeItemPopup(bag::kMenuName);
    test.pressQuickly(c.presses);
    EXPECT_EQ(menuTitles(), c.titles) << &c - cases;
  }
}

TEST_F(Bag, AMenuClosesWhenItsItemIsGoneOrWorn) {
  const _Object sword = give(7, Sword);
  bag::showMainBagMenu(sword, {300, 400}, {});
  // A new item elsewhere leaves the menu open; only changes to the menu's own item close it.
  give(8, Potion, mainBagLocation({1, 0}));
  test.frame();
  EXPECT_TRUE(menu());
  feed(stSwapObjectPropertyUserCmd{.thisId = 7, .to = wornLocation(EquipCell::RightHand)});
  test.frame();
  EXPECT_FALSE(menu()) << "it still offers to wear it";

  bag::showMainBagMenu(*player().findItem(7), {300, 400}, {});
  feed(stRemoveObjectPropertyUserCmd{.thisId = 7});
  test.frame();
  EXPECT_FALSE(menu());
}

// With both fingers taken by rings of equal worth the first finger, column 0, is chosen. The id
// 0x11223344 shows the byte order, as it is sent as 44332211.
TEST_F(Bag, ARingReplacesTheFirstOfTwoEqualOnes) {
  give(1, Ring, wornLocation(EquipCell::Finger, 0));
  give(2, Ring, wornLocation(EquipCell::Finger, 1));
  give(0x11223344, Ring);
  choose("Khuyên", "Mặc");
  EXPECT_TRUE(sentOnly("0403 00000000 44332211 02000000 00000000 0000 0700"));
  EXPECT_FALSE(menu());
}

TEST_F(Bag, FireworksFromTheMenuNameNoEffect) {
  addItemRow(1234, ItemKind::Fireworks, "Pháo");
  give(0x11223344, 1234);
  choose("Pháo", "Sử dụng");
  EXPECT_TRUE(sentOnly("1218 00000000 44332211 00000000 01 64000000 00000000"));
  EXPECT_TRUE(scene().child<engine::Sparks>(-1)) << "they are seen all the same";
}

// The pad takes its maximum from the count when it was opened: 8 pieces allow 7, since one has to
// stay. When only 7 are left in the meantime, 7 would be the whole stack, so nothing more is sent.
TEST_F(Bag, SplittingChecksTheStackAgainAfterTheNumberPad) {
  give(5, Potion, mainBagLocation({0, 0}), 8);
  const auto splitOffAllButOne = [&](uint32_t countMeanwhile) {
    choose("Thuốc", "Tách");
    EXPECT_NE(screenTexts().find("Tách Thuốc"), std::string::npos);
    feed(stRefCountObjectPropertyUserCmd{.thisId = 5, .count = countMeanwhile});
    ASSERT_TRUE(tap("Tối đa")) << screenTexts();
  };
  splitOffAllButOne(8);
  EXPECT_TRUE(sentOnly("0404 00000000 05000000 00000000 07000000 01000000 00000000 0100 0000"));
  splitOffAllButOne(7);
  EXPECT_EQ(sent.size(), 1u);
  EXPECT_TRUE(toastSays("Không tách được nhiều hơn số đang có!"));
}

// The stack of 8 is filled up to 10, so 2 of the 3 pieces move. Without a connection no request
// goes out, and then the player gets the same text as when no stack fits.
TEST_F(Bag, MergingReportsWhenNothingWasSent) {
  give(5, Potion, mainBagLocation({0, 0}), 8);
  give(6, Potion, mainBagLocation({1, 0}), 3);
  choose("Thuốc", "Gộp");
  EXPECT_TRUE(sentOnly("0404 00000000 06000000 00000000 02000000 01000000 00000000 0000 0000"));
  setConnected(false);
  choose("Thuốc", "Gộp");
  EXPECT_TRUE(toastSays("Không có chồng nào gộp được!"));
}

TEST_F(Bag, AnObtainedItemMergesIntoAPartialStackByItself) {
  give(5, Potion, mainBagLocation({0, 0}), 8);
  // Only the action Obtained marks this as a fresh item; the merge then goes out without a press
  // from the player.
  feed(stAddObjectPropertyUserCmd{.action = ItemAction::Obtained,
                                  .object = sampleItem(6, Potion, mainBagLocation({1, 0}), 1)});
  test.frame();
  EXPECT_TRUE(sentOnly("0404 00000000 06000000 00000000 01000000 01000000 00000000 0000 0000"));
}

TEST_F(Bag, DiscardingAsksFirstAndRefusesLockedItems) {
  _Object letter = give(7, Letter);
  choose("Mật chỉ", "Vứt bỏ");
  EXPECT_TRUE(sees("Mật chỉ\nHủy vật phẩm nhiệm vụ"));
  EXPECT_TRUE(sent.empty());
  ASSERT_TRUE(tap("Vứt bỏ"));
  EXPECT_TRUE(sentOnly("0403 00000000 07000000 00000000 00000000 0000 0000"));

  letter.locked = 1;
  // The same item is given again with its lock set. Now the question isn't even asked: the menu
  // closes and a text tells why.
  give(letter);
  choose("Mật chỉ", "Vứt bỏ");
  EXPECT_FALSE(menu());
  EXPECT_TRUE(toastSays("linh hồn ràng buộc"));
}

// The question names 5 pieces. If there are 6 when it is answered, nothing is sent, as the player
// agreed to fewer; 5 or 4 are covered. The comparison with a bool means one message or none.
TEST_F(Bag, AnAnswerHoldsForAsManyPiecesAsTheQuestionNames) {
  for (const uint32_t count : {6u, 5u, 4u}) {
    give(2, Potion, mainBagLocation({0, 0}), 5);
    choose("Thuốc", "Vứt bỏ");
    ASSERT_TRUE(sees("Thuốc (5)")) << screenTexts();
    feed(stRefCountObjectPropertyUserCmd{.thisId = 2, .count = count});
    sent.clear();
    ASSERT_TRUE(tap("Vứt bỏ"));
    EXPECT_EQ(sent.size(), count <= 5) << count;
    test.frame(4);
  }
  give(2, Potion, mainBagLocation({0, 0}), 5);
  ASSERT_TRUE(tap("Thuốc"));
  // The count changes before the question is asked, so the question must read it afresh and name
  // 8, not the 5 of when the menu was opened.
  feed(stRefCountObjectPropertyUserCmd{.thisId = 2, .count = 8});  // while its menu is open
  ASSERT_TRUE(tap("Vứt bỏ"));
  EXPECT_TRUE(sees("Thuốc (8)")) << screenTexts();
}

// The main bag sells a sword of level 8 at once and asks from 9 on, while the sub bag already asks
// at 8. A stack of 50 potions leads to a question as well, and a refusal sends nothing.
TEST_F(Bag, SellingAsksOnlyForValuableItems) {
  _Object sword = give(7, Sword);
  sword.upgradeLevel = 8;
  bag::showMainBagMenu(sword, {300, 400}, {.shop = true});
  EXPECT_TRUE(sees("Giá bán"));
  ASSERT_TRUE(tap("Bán"));
  EXPECT_TRUE(sentOnly("110c 00000000 07000000"));

  sent.clear();
  bag::showSubBagMenu(sword, {300, 400}, {.shop = true});  // asks from five stars on
  ASSERT_TRUE(tap("Bán"));
  EXPECT_TRUE(sees("Vật phẩm đáng giá"));
  ASSERT_TRUE(tap("Đồng ý"));
  EXPECT_TRUE(sentOnly("110c 00000000 07000000"));

  bag::showMainBagMenu(give(8, Potion, mainBagLocation({1, 0}), 50), {300, 400}, {.shop = true});
  ASSERT_TRUE(tap("Bán"));
  EXPECT_TRUE(sees("Thuốc (50)")) << "all of them go";
  ASSERT_TRUE(tap("Hủy"));

  sent.clear();
  sword.upgradeLevel = 9;
  bag::showMainBagMenu(sword, {300, 400}, {.shop = true});
  ASSERT_TRUE(tap("Bán"));
  ASSERT_TRUE(tap("Hủy"));
  EXPECT_TRUE(sent.empty());
  EXPECT_FALSE(menu());
}

TEST_F(Bag, ArrangeSendsThePlaces) {
  give(1, Potion);
  give(2, Sword, mainBagLocation({4, 4}));
  give(3, Ring, wornLocation(EquipCell::Finger));
  ASSERT_TRUE(tap("arrange"));
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0].size(), 1594u);
  // The count of 2 leaves out the worn ring. The ids follow, the sword first and then the potion.
  EXPECT_EQ(sent[0].substr(0, 18), fromHex("0431 00000000 02000000 02000000 01000000"));
  // There is room for 99 ids from byte 10 and for 99 places of 12 bytes from byte 406, which makes
  // 1594. Byte 418 is thus the second place, the potion's, in column 1.
  EXPECT_EQ(sent[0].substr(418, 12), fromHex("01000000 00000000 0100 0000"));
  // The arrangement isn't answered yet, but its places count as taken: cells 0 and 1 are promised,
  // so the ring goes to column 2.
  moveToMainBag(3);
  EXPECT_EQ(allSent<stSwapObjectPropertyUserCmd>().at(0).to, mainBagLocation({2, 0}))
      << "the first cell that stays free";
}

TEST_F(Bag, AMoveIntoASubBagThatTheServerIgnoresIsReported) {
  openPouch();
  give(2, Potion, {LocationType::SubBag, kPouchId, 0, 0});
  give(1, Sword);
  choose("Gươm", "Chuyển");
  EXPECT_TRUE(sentOnly("0403 00000000 01000000 0a000000 70000000 0100 0000"));
  feed(stSwapObjectPropertyUserCmd{.thisId = 1, .to = {LocationType::SubBag, kPouchId, 1, 0}});
  // The server put the sword into the pouch and back out. That it lies in the main bag again
  // mustn't be mistaken for a move that was ignored.
  feed(stSwapObjectPropertyUserCmd{.thisId = 1, .to = mainBagLocation({1, 0})});
  test.run(3.1f);
  EXPECT_FALSE(toastSays("Máy chủ không nhận")) << "the player has taken it out again";

  give(3, Ring);
  choose("Khuyên", "Chuyển");
  // While pings go unanswered the time doesn't count against the move, so even 5 seconds bring no
  // report. Once they are answered again, 2.1 seconds are enough for it.
  serverAnswersPings = false;
  test.run(5);
  EXPECT_FALSE(toastSays("Máy chủ không nhận")) << "the line pauses";
  serverAnswersPings = true;
  test.run(2.1f);
  EXPECT_TRUE(toastSays("Máy chủ không nhận"));
}

// The first choice starts a move. A record with the same place and only another count leaves it
// pending, so the second choice sends nothing; a record with another place ends it and the item
// can be moved again.
TEST_F(Bag, ANewRecordAnswersAMoveOnlyIfItNamesAnotherPlace) {
  openPouch();
  const stObjectLocation inPouch{LocationType::SubBag, kPouchId, 3, 2};
  const struct {
    stObjectLocation place;
    uint32_t count;
    bool isAnswer;
  } records[] = {
      {inPouch, 5, true}, {inPouch, 6, false}, {mainBagLocation({0, 0}), 6, true}, {inPouch, 6, true}};
  for (const auto& [place, count, isAnswer] : records) {
    give(2, Potion, place, count);
    choose("Thuốc", "Chuyển");
    EXPECT_EQ(allSent<stSwapObjectPropertyUserCmd>().size(), isAnswer) << "it may be moved again";
  }
  // Answers the last move of the loop, which is why no report may follow when the time has passed.
  give(2, Potion, mainBagLocation({0, 0}), 6);
  test.run(3.1f);
  EXPECT_FALSE(toastSays("Máy chủ không nhận"));
}

TEST_F(Bag, NothingIsMovedTwiceWhileTheLinePauses) {
  openPouch();
  give(2, Potion, {LocationType::SubBag, kPouchId, 3, 2});
  choose("Thuốc", "Chuyển");
  const auto moves = [&] { return allSent<stSwapObjectPropertyUserCmd>().size(); };
  // As long as the line pauses the first request may still be carried out, so a second one is held
  // back. When pings are answered and the time has run out, the move counts as lost and may be
  // sent again.
  serverAnswersPings = false;
  test.run(5);
  choose("Thuốc", "Chuyển");
  EXPECT_EQ(moves(), 1u);
  serverAnswersPings = true;  // it has ignored the request
  test.run(5);
  choose("Thuốc", "Chuyển");
  EXPECT_EQ(moves(), 2u);
}

TEST_F(Bag, ASubBagOpensOnceAndBesideTheBag) {
  openPouch(10);
  // Opening it a second time must not add a second window. Its right edge may pass the bag's left
  // edge by 1 unit at most.
  choose("Bị cói", "Mở");
  const auto windows = bag::collectOpenSubBagWindows();
  ASSERT_EQ(windows.size(), 1u);
  const Node& panel = *windows[0]->layout();
  EXPECT_LE(panel.toWorld({panel.size().width, 0}).x, window->ArtLeftEdgeX() + 1);
}

TEST_F(Bag, AWornOutSubBagTakesNothing) {
  openPouch(0);
  give(1, Sword);
  choose("Gươm", "Chuyển");
  EXPECT_TRUE(sent.empty());
  EXPECT_TRUE(toastSays("Độ bền túi hiện tại bằng 0"));
}

// With a potion inside, taking the pouch off sends nothing. After the potion is back in the main
// bag the request goes out, to column 1, as the potion lies in column 0.
TEST_F(Bag, ASubBagComesOffOnlyWhenEmpty) {
  openPouch();
  give(2, Potion, {LocationType::SubBag, kPouchId, 3, 2});
  choose("Bị cói", "Tháo");
  EXPECT_TRUE(sent.empty());
  choose("Thuốc", "Chuyển");
  EXPECT_TRUE(sentOnly("0403 00000000 02000000 01000000 00000000 0000 0000"));

  give(2, Potion);
  choose("Bị cói", "Tháo");
  EXPECT_TRUE(sentOnly("0403 00000000 70000000 01000000 00000000 0100 0000"));
  // The request alone doesn't close the window; it closes when the server's record shows the pouch
  // in the main bag.
  EXPECT_TRUE(sees("subBag"));
  give(kPouchId, Pouch, mainBagLocation({1, 0}));
  EXPECT_FALSE(sees("subBag"));
}

// The first move isn't answered when the second ring is put on, so the second has to count the
// first finger as taken already.
TEST_F(Bag, TwoRingsPutOnQuicklyAreBothWorn) {
  const _Object rings[] = {give(1, Ring), give(2, Ring, mainBagLocation({1, 0}))};
  for (const _Object& ring : rings) bag::useAtOnce(&ring, bag::wearTakeOffOrUse);
  const auto moves = allSent<stSwapObjectPropertyUserCmd>();
  ASSERT_EQ(moves.size(), 2u);
  EXPECT_EQ(moves[0].to, wornLocation(EquipCell::Finger, 0));
  EXPECT_EQ(moves[1].to, wornLocation(EquipCell::Finger, 1));
}

// Ring 5 takes the free finger 0 and ring 4 finger 1. Ring 3 then replaces ring 5, the weakest
// worn, and ring 2 replaces ring 4.
TEST_F(Bag, ARingTakesTheFreeFingerOrThatOfTheWeakerRing) {
  constexpr uint32_t kWeakest = 5;  // the lower the number, the stronger
  for (uint8_t id = 1; id <= kWeakest; ++id) {
    _Object ring = sampleItem(id, Ring, mainBagLocation({id, 0}));
    ring.upgradeLevel = kWeakest - id;
    give(ring);
  }
  const auto fingerFor = [&](uint32_t id) {
    bag::useAtOnce(player().findItem(id), bag::wearTakeOffOrUse);
    return +allSent<stSwapObjectPropertyUserCmd>().back().to.x;
  };
  for (const auto& [id, finger] : {std::pair{5u, 0}, {4u, 1}, {3u, 0}, {2u, 1}}) {
    EXPECT_EQ(fingerFor(id), finger) << id;
    // Feeds the client's own request back to it, which is how the server confirms a move.
    feed(allSent<stSwapObjectPropertyUserCmd>().back());
  }
  feed(stRemoveObjectPropertyUserCmd{.thisId = 2});
  EXPECT_EQ(fingerFor(1), 1);
  // The server's refusal ends the pending move of ring 1. Otherwise finger 1 would still count as
  // promised, and ring 4 would be sent to the other hand's place.
  feed(buildChatLine({.type = ChatType::System, .code = 11}, "", "Bạn chưa đủ cấp để dùng vật phẩm này."));
  EXPECT_EQ(fingerFor(4), 1) << "that finger is still free";
}

TEST_F(Bag, ASubBagWithoutAPictureGetsAPlainBoard) {
  // The row is filled in before the window is created, and no picture is named in it, so the
  // window has to draw a board of its own with a size to match.
  _ObjectBase& row = addItemRow(Pouch, ItemKind::SubBag);
  row.physAttackMax = 5;
  row.magicAttackMax = 2;
  give(kPouchId, Pouch);
  const RefPtr<ZELGuiPackage> subBag = ZELGuiPackage::create(kPouchId);
  EXPECT_EQ(subBag->layout()->size(), (Size{230, 156}));
  EXPECT_EQ(subBag->find<ItemCell>(0)->parent()->position(), (Vec2{24, 94}));
}

}  // namespace
