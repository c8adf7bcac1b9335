/*
 * Drives the storage box with taps, double clicks and drags and counts the move, throw and arrange
 * requests that come out. The first three tests show a box alone and give it prepared data, while
 * the later ones open it in a whole game world, where the bag opens with it. Each test registers
 * the sprites it needs before it opens a window, since the places it taps depend on their sizes.
 */
#include "older/windows/OlderGame.h"
#include "older/windows/OlderWindowTest.h"
#include "older/windows/items/ItemPopups.h"
#include "older/windows/items/KuiItem.h"
#include "older/windows/items/KuistoreBox.h"
#include "older/windows/vn/items/KuistoreBoxVN.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemSet.h"
#include "older/world/items/Places.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/Globals.h"

namespace {

constexpr char kPanel[] = "\\spr\\ui3\\older\\store.spr", kTidy[] = "\\spr\\ui3\\older\\store_tidy.spr",
               kTake[] = "\\spr\\ui3\\older\\store_take.spr", kBag[] = "\\spr\\Ui3\\道具\\道具面板3.spr",
               kCloseBag[] = "\\spr\\Ui3\\道具\\道具－关闭.spr", kUnknownItem[] = "\\spr\\others\\问号.spr";

// The cells are aimed at by counting down from the panel's height of 370, so this size and the
// taps in the tests belong together.
void fakePictures() {
  fakeSprite(kPanel, {210, 370});
  fakeSprite(kBag, {210, 400});
  fakeSprite(kUnknownItem, {26, 26});
  for (const char* key : {kTidy, kTake, kCloseBag}) fakeSprite(key, {36, 30});
}

// The item stays chosen.
TEST_F(OlderWindowTest, ADoubleClickMovesAnItemOnceAndTheNextItemNeedsNoPause) {
  fakePictures();
  shell.answer<query::WorldSeconds>(100);
  // Two items of one cell each, 7 in column 0 and 9 in column 1 of the same row.
  shell.answer<query::Items>(std::vector{KUiObjAtPlace{UiObject::kItem, 7, 0, 0, 1, 1},
                                         KUiObjAtPlace{UiObject::kItem, 9, 1, 0, 1, 1}});
  KuistoreBox* const storage = KuistoreBox::create();
  show(storage);
  // No time is run between the rounds. The count of column + 1 shows both that a double click
  // sends one request and that the next item isn't held up by the click before it.
  for (const int column : {0, 1}) {
    // Cells are 28 wide from x = 24 on, and 14 is half a cell: column 0 is hit at x = 38, column 1
    // at x = 66, both at y = 370 - 72 - 14 = 284.
    test.tap(storage->panel().toWorld({24.f + 28 * static_cast<float>(column) + 14, 370 - 72 - 14}));
    test.doubleClick(engine::centerOf(*find(kTidy)));
    EXPECT_EQ(shell.count<request::MoveItem>(), static_cast<size_t>(column + 1));
  }
  EXPECT_EQ(shell.last<request::MoveItem>().item.index, 9);
}

// Taking it out ends the choice, so the second half finds nothing chosen.
TEST_F(OlderWindowTest, ADoubleClickTakesAnItemOutWithoutAComplaint) {
  fakePictures();
  shell.answer<query::Items>(std::vector{KUiObjAtPlace{UiObject::kItem, 7, 0, 0, 1, 1}});
  KuistoreBox* const storage = KuistoreBox::create();
  show(storage);
  const RecordingLayer layer;
  test.tap(storage->panel().toWorld({24.f + 14, 370 - 72 - 14}));
  test.doubleClick(engine::centerOf(*find(kTake)));
  EXPECT_EQ(shell.count<request::MoveItem>(), 1u);
  EXPECT_TRUE(layer.boxes.empty());
  // A later tap with nothing chosen does bring the complaint, so the silence above is due to the
  // double click and not to a message that never comes.
  test.tap(*find(kTake));
  EXPECT_EQ(layer.boxes.size(), 1u);
}

// Else the server would refuse each item of its own.
TEST_F(OlderWindowTest, ALockedStorageIsNotSortedOnTheServer) {
  fakeSprite("\\ui\\store\\storebox.spr", {370, 500});
  // The locked round has to come first: its count of 0 would fail if the request of the unlocked
  // round were already recorded.
  for (const bool isLocked : {true, false}) {
    Player[1].m_nChestPwState = isLocked;
    KuistoreBoxVN* const storage = KuistoreBoxVN::create();
    show(storage);
    storage->zenliCallBackFunc();
    EXPECT_EQ(shell.count<request::ArrangeStorage>(), isLocked ? 0u : 1u);
  }
}

struct OpenStorageTest : testing::Test, OlderGame {};

// It covers the key that would open the bag again.
TEST_F(OpenStorageTest, ClosesWithTheBag) {
  fakePictures();
  world().openStorebox();
  test.frame();
  ASSERT_TRUE(world().isOpen(slot::kBag));
  ASSERT_TRUE(world().isOpen(slot::kStorage));
  test.tap(*engine::findOnScreen(kCloseBag));
  EXPECT_FALSE(world().isOpen(slot::kStorage));
}

// Only over the free world an item that is dragged is thrown away.
TEST_F(OpenStorageTest, AnItemDroppedOnTheBagIsTakenOut) {
  fakePictures();
  KItem stored;
  stored.Width = stored.Height = 1;
  stored.ServerId = 700;
  // Add returns the index in Item, by which the test turns the same item into gold gear below.
  const int item = ItemSet->Add(&stored);
  Player[1].m_ItemList.Init(1);
  // With zeros for its cell the item lies in the first one, where dropAt presses.
  Player[1].m_ItemList.Add(item, static_cast<int>(Place::Storage), 0, 0, 0, 0, 0, 1);
  world().openStorebox();
  test.frame();
  const Node* const bag = &world().dialog<KuiItem>(slot::kBag)->panel();
  const Node* const storage = &world().dialog<KuistoreBox>(slot::kStorage)->panel();
  // Created after the windows have opened, so it counts only what the drops send.
  const RecordingShell recorder(true);
  // Drags from the first storage cell by way of a point 10 units off the target, so that the item
  // arrives by a movement before it is let go.
  const auto dropAt = [&](Vec2 at) {
    test.press(storage->toWorld({24.f + 14, 370 - 72 - 14}));
    test.drag(at + Vec2{10, 10});
    test.drag(at);
    test.lift();
  };
  const Vec2 world{app().screen.visibleSize().width - 5, 5};
  // One drop on the bag and one on the free world give one move and one throw. Were a drop on the
  // bag taken for a throw as well, the second count would be 2.
  dropAt(engine::centerOf(*bag));
  dropAt(world);
  ASSERT_EQ(recorder.count<request::MoveItem>(), 1u);
  EXPECT_EQ(recorder.count<request::ThrowItem>(), 1u);
  Item[item].GoldId = 3;
  dropAt(world);
  EXPECT_EQ(recorder.count<request::ThrowItem>(), 1u) << "gold gear goes only after a question";
}

TEST_F(OpenStorageTest, AsksForMoneyBesideTheBag) {
  fakePictures();
  fakeSprite("\\Spr\\Ui3\\储物箱\\取钱2.spr", {140, 90});
  constexpr char kMoney[] = "\\spr\\ui3\\older\\store_money.spr";
  fakeSprite(kMoney, {36, 30});
  world().openStorebox();
  test.frame();
  auto* const storage = dynamic_cast<KuistoreBox*>(world().child(slot::kStorage.tag));
  ASSERT_NE(storage, nullptr);
  KItem potion;
  KUiItemdObject described;
  described.index = ItemSet->Add(&potion);
  described.container = Container::kBag;
  showItemPopup(*world().dialog<KuiItem>(slot::kBag), described, ItemView::Own);
  test.frame();
  // The tap has to close the description and still reach the key, or no amount field would appear
  // below.
  EXPECT_TRUE(test.tap(*engine::findOnScreen(kMoney))) << "the first tap only closes the description";
  test.frame();
  const Node* const amount = engine::findOnScreen("amount");
  ASSERT_NE(amount, nullptr);
  // The right end of the field is checked, as that is the part that would leave the storage panel
  // if the box were too far over.
  EXPECT_TRUE(storage->panel().covers(amount->toWorld({amount->size().width, 0})));
}

}  // namespace
