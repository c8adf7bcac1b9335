/*
 * Tests the item grid, and the list built on it, without a window around them. The fixture puts a
 * grid of 50-wide squares at 200, 500 and joins the reports of its three callbacks into one
 * string, so a test checks what was reported and in which order. Columns run to the right from
 * that point and rows run downwards, against the y axis: column 1, row 0 spans 250 to 300 and 450
 * to 500.
 */
#include "older/windows/items/CellGrid.h"

#include "core/Singleton.h"
#include "older/windows/OlderWindowTest.h"
#include "older/world/items/KItem.h"
#include "older/world/items/Places.h"
#include "older/world/shell/Globals.h"

namespace {

struct CellGridTest : OlderWindowTest {
  CellGridTest() {
    fakeSprite("\\spr\\others\\问号.spr", {38, 38});
    grid = CellGrid::create({.cell = 50, .container = Container::kBag, .draggable = true});
    app().scenes.running()->add(grid.get(), {200, 500});
    grid->tapped = [this](OlderCell& cell) { events += "tap " + std::to_string(cell.object.index) + ";"; };
    grid->moved = [this](OlderCell& cell, int x, int y) {
      events += textf("%d to %d,%d;", cell.object.index, x, y);
    };
    grid->droppedOutside = [this](OlderCell& cell, Vec2, int, int) {
      events += textf("%d out;", cell.object.index);
    };
    // Item 7 covers rows 0 and 1 of column 1, so its middle is kSeven. The money and the number
    // beyond the item table are there to be passed over.
    const KUiObjAtPlace objects[] = {{UiObject::kMoney, 500},
                                     {UiObject::kItem, 7, 1, 0, 1, 2},
                                     {UiObject::kItem, 9, 0, 3, 1, 1},
                                     {UiObject::kItem, 5000, 2, 2, 1, 1}};
    grid->show(objects);
    test.frame();
  }
  ~CellGridTest() override {
    // The grid leaves the screen, and a frame passes, before the singletons are reset, so no node
    // is drawn in between.
    app().scenes.replace(make<Scene>());
    test.frame();
    resetSingletons();
  }
  void dragTo(Vec2 from, Vec2 to) {
    test.press(from);
    test.drag(to);
    test.lift();
    test.frame();
  }
  static constexpr Vec2 kSeven{275, 450};  // in the middle of two cells

  WeakPtr<CellGrid> grid;
  std::string events;
};

TEST_F(CellGridTest, ShowsItemsWhereTheyLieAndNothingElse) {
  ASSERT_TRUE(grid->cellAt(kSeven));
  EXPECT_EQ(grid->cellAt(kSeven)->object.index, 7);
  EXPECT_EQ(grid->cellAt(kSeven)->size(), (Size{48, 98}));
  EXPECT_FALSE(grid->cellAt({325, 375})) << "no item has the number 5000";
  const CellGrid::Look withGaps{.cell = 52, .gap = 6};
  // A step is 52 + 6 = 58 and the box keeps 1 free on each side: x is 58 + 1 = 59, the width 2 *
  // 52 + 6 - 2 = 108, the height 3 * 52 + 2 * 6 - 2 = 166. Below two steps, y is -116 - 168 + 1 =
  // -283.
  EXPECT_EQ(withGaps.boxAt(1, 2, 2, 3), (Rect{59, -283, 108, 166})) << "also the gaps between its squares";
}

TEST_F(CellGridTest, CountsFollowTheirStacks) {
  KItem& potions = Item[7];
  potions.Genre = ItemGenre::kMedicine;
  potions.Stackable = 1;
  potions.StackCount = 3;
  grid->refresh(7);
  // No refresh() follows, so the shown number must be taken from the item again in the next frame.
  potions.StackCount = 8;  // another stack was laid onto it
  test.frame();
  EXPECT_TRUE(engine::findOnScreen("8"));
}

TEST_F(CellGridTest, TellsTapsFromDrags) {
  test.tap(kSeven);
  dragTo(kSeven, {425, 225});
  // 600 would be column 8, beyond the grid, so this drag reports droppedOutside instead of moved.
  dragTo(kSeven, {600, 225});
  EXPECT_EQ(events, "tap 7;7 to 4,4;7 out;");
}

TEST_F(CellGridTest, AnItemMovesLikeTheFingerWhicheverOfItsSquaresItHolds) {
  // Grabs the lower and then the upper square. Both drags go two columns right and two rows down,
  // so the item at 1,0 lands at 3,2 each time.
  for (const Vec2 from : {Vec2{275, 475}, Vec2{275, 425}}) dragTo(from, from + Vec2{100, -100});
  EXPECT_EQ(events, "7 to 3,2;7 to 3,2;");
}

TEST_F(CellGridTest, AListFillsItsGaps) {
  CellList* const list = app().scenes.running()->add(
      CellList::create({.columns = 3, .rows = 20, .cell = 50, .gap = 6, .margin = 0}, {168, 173}),
      {700, 200});
  // The object names no place; the list picks one, and the result is read back as row, then
  // column.
  const auto place = [&](int item) {
    KUiItemdObject object;
    object.kind = UiObject::kItem;
    object.index = item;
    const OlderCell* const cell = list->grid().place(object);
    return std::pair(cell->object.row, cell->object.column);
  };
  for (const int item : {21, 22, 23}) EXPECT_EQ(place(item), std::pair(0, item - 21));
  EXPECT_EQ(place(24), std::pair(1, 0));
  // Leaves row 0, column 1 empty. The next new item goes there, while 24, placed again, keeps its
  // square.
  list->grid().remove(22);
  EXPECT_EQ(place(25), std::pair(0, 1));
  EXPECT_EQ(place(24), std::pair(1, 0)) << "what has changed stays where it is";

  int tapped = 0;
  list->grid().tapped = [&](OlderCell& cell) { tapped = cell.object.index; };
  test.frame();
  test.tap(*list->grid().cellOf(25));
  EXPECT_EQ(tapped, 25);
}

TEST_F(CellGridTest, FramesOneSquare) {
  const size_t before = grid->children().size();
  grid->upItemToOnePosition(1, 2, true);
  // Framing the same square twice must not add a second frame, or the one removal below would
  // leave one behind.
  grid->upItemToOnePosition(1, 2, true);
  ASSERT_EQ(grid->children().size(), before + 1);
  // Column 1 gives 50 + 1, and the lower edge of row 2 gives -150 + 1.
  EXPECT_EQ(grid->children().back()->position(), (Vec2{51, -149}));
  grid->upItemToOnePosition(1, 2, false);
  EXPECT_EQ(grid->children().size(), before);
}

TEST_F(CellGridTest, APotionThatIsDrunkStaysUnderTheFingerAndChosen) {
  // A copy, because place() lays the same item again while the finger holds its cell.
  const KUiItemdObject seven = grid->cellOf(7)->object;
  grid->choose(grid->cellOf(7));
  test.press(kSeven);
  test.drag({425, 225});
  grid->place(seven);
  test.lift();
  test.frame();
  EXPECT_EQ(events, "7 to 4,4;");
  EXPECT_TRUE(grid->chosen());
}

TEST_F(CellGridTest, AnItemThatLeavesWhileItIsDraggedIsForgotten) {
  const size_t cells = grid->children().size();
  test.press(kSeven);
  test.drag({425, 225});
  grid->remove(7);
  // The held cell is gone by now, so the lift must report nothing.
  test.lift();
  test.frame();
  EXPECT_EQ(events, "");
  EXPECT_EQ(grid->children().size(), cells - 1) << "its picture doesn't stay where it was dropped";
}

}  // namespace
