/*
 * Drives the bag window alone, with a shell that answers its queries and records its requests. The
 * fixture opens the bag, lays a medicine with index 7 into it, chooses it and then clears the
 * record, so each test counts only its own requests. Moves are made either by real drags or by
 * calling the grid's moved handler, which is where the bag decides whether to ask the server.
 */
#include "older/windows/OlderWindowTest.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/items/KuiItem.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemSet.h"
#include "older/world/items/Places.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"

namespace {

constexpr char kArrange[] = "\\spr\\Ui3\\主界面\\图标\\zenglibtn.spr";

struct BagTest : OlderWindowTest {
  BagTest() {
    fakeSprite("\\spr\\Ui3\\道具\\道具面板3.spr", {208, 400});
    fakeSprite("\\spr\\others\\问号.spr", {26, 26});
    fakeSprite(kArrange, {40, 20});
    show(bag = KuiItem::create());
    KUiItemdObject potion;
    potion.kind = UiObject::kItem;
    potion.index = 7;
    potion.x = 2;
    Item[7].Genre = ItemGenre::kMedicine;
    bag->grid().choose(bag->grid().place(potion));
    shell.asked.clear();
  }
  // Enters the item in the item set, the player's list and the grid, which have to agree about its
  // place. The server id comes from the column alone, so two items added in the same column would
  // share one.
  OlderCell* add(int width, int height, int x, int y) {
    KItem item;
    item.Width = width;
    item.Height = height;
    item.ServerId = static_cast<uint32_t>(500 + x);
    const int slot = ItemSet->Add(&item);
    Player[1].m_ItemList.Add(slot, static_cast<int>(Place::Bag), x, y, 0, 0, 0, 1);
    KUiItemdObject object;
    object.kind = UiObject::kItem;
    object.index = slot;
    object.x = x;
    object.y = y;
    return bag->grid().place(object);
  }
  KuiItem* bag = nullptr;
};

TEST_F(BagTest, UsesTheChosenItemOnce) {
  bag->chuanCallBackFunc();
  bag->chuanCallBackFunc();
  EXPECT_EQ(shell.asked.size(), 1u);
  EXPECT_EQ(shell.last<request::UseItem>().item.container, Container::kBag);
}

TEST_F(BagTest, ADoubleClickArrangesItWithoutAComplaint) {
  const RecordingLayer layer;
  shell.answer<query::WorldSeconds>([](const query::WorldSeconds&) { return 100; });
  const Node* const key = find(sprFrame(kArrange, 0));
  ASSERT_TRUE(key);
  const Vec2 at = engine::centerOf(*key);
  // Both clicks fall into the same second of the clock, so the second sends no request, and it
  // must not open a message box either.
  test.pressQuickly({at, at});
  EXPECT_EQ(shell.count<request::ArrangeBag>(), 1u);
  EXPECT_TRUE(layer.boxes.empty());
}

TEST_F(BagTest, ItsItemsAreDraggedOnlyWhileNothingIsOpenBesideIt) {
  nOpenUiState = OpenUi::kShop;
  int drags = 0;
  // Replaces the window's own handlers, so a drag is only counted and asks for nothing.
  bag->grid().tapped = {};
  bag->grid().moved = [&](OlderCell&, int, int) { ++drags; };
  const auto drag = [&] {
    test.frame();
    // The place is looked up for each drag, because the first one shifts the bag and its cells by
    // 40.
    const Vec2 at = engine::centerOf(*bag->grid().cellOf(7));
    test.press(at);
    test.drag(at + Vec2{40, 0});
    test.lift();
  };
  const float before = bag->panel().position().x;
  drag();
  EXPECT_EQ(drags, 0);
  EXPECT_EQ(bag->panel().position().x, before + 40) << "the bag itself moves";
  nOpenUiState = 0;  // the shop has closed
  drag();
  EXPECT_EQ(drags, 1);
}

TEST_F(BagTest, GearIsNoLongerRedOnceThePlayerCanWearIt) {
  int& strength = Player[1].m_nCurStrength;
  // The answer reads the strength at the time of the query, so raising it below changes what the
  // bag learns.
  shell.answer<query::IsUnwearable>([&](const query::IsUnwearable&) { return strength < 10; });
  bag->grid().refresh(7);
  const auto isRed = [&] {
    test.frame();
    return bag->grid().cellOf(7)->color() == itemLook::colorOf(itemLook::State::Unusable).rgb();
  };
  EXPECT_TRUE(isRed());
  strength = 10;
  // No refresh() comes before this: the colour has to follow within the frame that isRed() runs.
  EXPECT_FALSE(isRed());
  // The reference leads into the global player, so the value is put back.
  strength = 0;
}

TEST_F(BagTest, LargeItemsAreLaidDownOnlyWhereTheyFit) {
  Player[1].m_ItemList.Init(1);
  OlderCell* const armor = add(2, 3, 0, 0);
  add(1, 1, 4, 0);
  // The armor is two wide and three high. At 4,5 it would stick out and is pushed back to 3,3,
  // where it ends at column 4 and row 5. 1,1 overlaps only its own old squares, which is allowed.
  // At 3,0 it would cover the ring at 4,0, and 0,0 is where it already lies, so neither is asked
  // for.
  const struct {
    int column, row, toColumn, toRow;  // -1: it stays
  } cases[] = {{4, 5, 3, 3}, {1, 1, 1, 1}, {3, 0, -1, -1}, {0, 0, -1, -1}};
  for (const auto& c : cases) {
    shell.asked.clear();
    shell.answer<query::WorldSeconds>([&](const query::WorldSeconds&) { return 100; });
    bag->grid().moved(*armor, c.column, c.row);
    ASSERT_EQ(shell.count<request::PutItem>(), c.toColumn < 0 ? 0u : 1u) << &c - cases;
    if (c.toColumn < 0) continue;
    EXPECT_EQ(shell.last<request::PutItem>().column, c.toColumn);
    EXPECT_EQ(shell.last<request::PutItem>().row, c.toRow);
  }
}

// On a slow line, the second item would stay in the hand, where no window shows it.
TEST_F(BagTest, NothingIsLaidDownWhereAnotherItemIsOnItsWay) {
  Player[1].m_ItemList.Init(1);
  OlderCell *const armor = add(2, 2, 0, 0), *const ring = add(1, 1, 4, 0);
  int now = 100;
  shell.answer<query::WorldSeconds>([&](const query::WorldSeconds&) { return now; });
  const auto isSent = [&](OlderCell& cell, int column, int row) {
    shell.asked.clear();
    bag->grid().moved(cell, column, row);
    return shell.count<request::PutItem>() > 0;
  };
  EXPECT_TRUE(isSent(*armor, 2, 2));
  // The armor is on its way to columns 2 and 3 of rows 2 and 3, so 3,3 is reserved although
  // nothing lies there yet; 4,4 is free.
  EXPECT_FALSE(isSent(*ring, 3, 3));
  EXPECT_TRUE(isSent(*ring, 4, 4));
  // The answer puts the armor into row 3, which must end the reservation of 2,2.
  KUiObjAtRegion answered = armor->object.in(Container::kBag);
  answered.y = 3;
  bag->UpdateItem(&answered, 1);
  EXPECT_TRUE(isSent(*ring, 2, 2)) << "the server chose another place for the armor";
  EXPECT_FALSE(isSent(*ring, 2, 2));
  // A request without an answer blocks its squares only for a time: the move refused at 100 goes
  // out at 103.
  now += 3;  // the server has refused, or was never asked
  EXPECT_TRUE(isSent(*ring, 2, 2));
}

TEST_F(BagTest, ATouchBesideTheItemsChoosesNone) {
  // The point is on the panel but left of the squares. The fixture has chosen the medicine, so the
  // tap really has a choice to drop.
  test.tap(bag->panel().toWorld({8, 200}));
  EXPECT_FALSE(bag->grid().chosen());
}

}  // namespace
