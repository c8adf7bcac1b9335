// Descriptions of generated items, from plain to platinum.
#include "OlderGameArea.h"
#include "older/windows/items/KuiItem.h"
#include "older/windows/kit/LineStack.h"
#include "older/windows/vn/items/KuiItemdescVN.h"
#include "older/world/items/AttributeTables.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemSet.h"
#include "older/world/items/MagicDesc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"

namespace {

// Shows generated items as description panels in rows, as popups beside brown cells, and in the
// plain edition's bag. An ItemSource goes through ItemSet->Create into a slot of the global Item
// table, and the drawing code works from that slot. Magic attributes are given as rows of
// magicAttribTable, which lineOf looks up by name and level. The tables must therefore be open
// before a source with such rows is written down, which is why the page functions begin by opening
// the data, the world or the game.
int lineOf(const char* attribute, int level) {
  const int type = g_String2MagicID(attribute);
  // Row 1 is skipped and the first row of the right type counts as level 1. If an attribute starts
  // at row 100, level 8 gives 107. This relies on the levels of an attribute standing in
  // consecutive rows.
  for (int line = 2; line <= magicAttribTable->height(); ++line)
    if (magicAttribTable->rangeAt(line).type == type) return line + level - 1;
  // An unknown attribute gives 0, which no match can return for a level of 1 or more.
  return 0;
}

// Creates the item and returns its description on a dark panel that has no parent yet; arrange
// adds it to the area.
Node* panelOf(const ItemSource& source, ItemView view = {}) {
  const int slot = ItemSet->Create(source);
  Node* const text = makeLineStack(describeVN(Item[slot], view), {.width = 230, .titleSize = 16});
  Node* const panel = make<Node>();
  // The extra 10 and 6 leave a margin of 5 at the sides and 3 above and below, matching the text's
  // position {5, 3}. The size must be set before the backdrop, which takes it from the panel.
  panel->setSize({text->size().width + 10, text->size().height + 6});
  panel->add(LayerColor::create({0, 30, 19, 200}, panel->size()), {});
  panel->add(text, {5, 3});
  return panel;
}

// Panels in rows, from the upper left.
void arrange(Node& area, const std::vector<Node*>& panels) {
  // y grows upwards, so the rows start near the full height and go down. lowest keeps the lowest
  // bottom edge so far: after panels 100 and 150 high in a row from y 596 it is 446, and the next
  // row starts at 438.
  float x = 12, y = area.size().height - 4, lowest = y;
  for (Node* panel : panels) {
    // Starts a new row when the panel would come closer than 8 to the right edge. A panel wider
    // than the area is still placed, at x 12.
    if (x + panel->size().width > area.size().width - 8) x = 12, y = lowest - 8;
    // With the upper left corner as anchor, the position is the panel's top, and panels of
    // different heights line up along it.
    panel->setAnchor({0, 1});
    area.add(panel, {x, y});
    x += panel->size().width + 8;
    lowest = std::min(lowest, y - panel->size().height);
  }
}

void buildEquipment(Node& area) {
  // Must come before the call of arrange, because panelOf and lineOf run while its argument list
  // is being built.
  openOlderData();
  area.add(LayerColor::create({110, 135, 80}, area.size()), {});
  // A braced list is evaluated from left to right, so the items are created in the order in which
  // they appear.
  arrange(area,
          {panelOf({.level = 3}),
           panelOf({.series = 1, .level = 5, .magic = {3, 3, 2}, .seed = 20, .enhance = 3}),
           panelOf({.detail = 2,
                    .particular = 1,
                    .series = 3,
                    .level = 8,
                    .magic = {lineOf("lifemax_v", 8), lineOf("physicsres_p", 6), lineOf("adddefense_v", 7)},
                    .seed = 7,
                    .mode = 5},
                   {.place = ItemView::Worn, .active = 1}),
           panelOf({.series = 2, .level = 10, .seed = 5, .goldId = 1, .mode = 1}, {.active = 3}),
           panelOf({.series = 4, .level = 10, .magic = {10, 5}, .seed = 5, .goldId = 1, .platina = 1})});
}

// Built like the equipment page, but mostly from other genres. Two of the items are described as
// they appear in a shop, through ItemView::InShop.
void buildGoods(Node& area) {
  openOlderData();
  area.add(LayerColor::create({110, 135, 80}, area.size()), {});
  arrange(area,
          {panelOf({.genre = 1, .detail = 0, .level = 2, .stack = 20}, {.place = ItemView::InShop}),
           panelOf({.genre = 2, .particular = 1, .level = 4}), panelOf({.genre = 4, .detail = 0}),
           panelOf({.genre = 5}), panelOf({.genre = 6, .particular = 0}),
           panelOf({.detail = 11, .level = 1}, {.place = ItemView::InShop}),
           panelOf({.detail = 10, .series = 1, .level = 4}), panelOf({.detail = 3, .series = 2, .level = 9}),
           panelOf({.detail = 7,
                    .particular = 1,
                    .series = 1,
                    .level = 4,
                    .magic = {lineOf("lifemax_v", 4)},
                    .mode = 7,
                    .year = 2027,
                    .month = 3,
                    .day = 5,
                    .hour = 12})});
}

// The plain edition's bag, with its keys for the item that was tapped.
void buildPlainBag(Node& area) {
  // Entering the game comes first: the items go into the list of its player, and the bag opens in
  // the world it returns.
  KgameWorld& world = enterOlderGame<KgameWorld>(area);
  // y counts the rows, so the four items stand below each other in column 0. first holds the slot
  // of the item to be tapped, with 0 for none yet.
  int y = 0, first = 0;
  for (const ItemSource& source :
       {ItemSource{.series = 1, .level = 5, .magic = {3, 3, 2}, .seed = 20},
        ItemSource{.detail = 2, .series = 1, .level = 4}, ItemSource{.genre = 1, .stack = 9},
        ItemSource{.genre = 2, .particular = 1, .level = 4, .stack = 3}}) {
    const int slot = ItemSet->Create(source);
    // No server gives out ids here. The slot serves as one, which keeps the ids different from
    // each other.
    Item[slot].ServerId = static_cast<uint32_t>(slot);
    Player[1].m_ItemList.Add(slot, static_cast<int>(Place::Bag), 0, y++, 0, 0, 1, 1);
    if (!first) first = slot;
  }
  KuiItem* const bag = KuiItem::create();
  world.open(slot::kBag, bag);
  // Acts as if the first item had been tapped. If the grid has no cell for it, the bag just stays
  // open.
  if (OlderCell* const cell = bag->grid().cellOf(first)) bag->onTouchItem(*cell);
}

// The whole screen, for popups beside cells, which are brown.
Node& openScreen(Node& area) {
  // Returns a node at the screen's corner, so that the positions of cells and popups count from
  // there and not from the area. The area holds the node.
  openOlderWorld();
  area.add(LayerColor::create({110, 135, 80}, area.size()), {});
  return *area.add(make<Node>(), area.toOwn({0, 0}));
}

enum class Edition { Plain, Vietnamese };

// Draws a cell and opens the item's popup for it, in the class of the chosen edition. slot must be
// that of an item already created.
void showPopup(Node& screen, int slot, Vec2 cell, Edition edition, ItemView::Mode mode = ItemView::Own) {
  KUiItemdObject object;
  object.kind = UiObject::kItem;
  object.index = slot;
  object.container = Container::kBag;
  // The same place and size as the brown square below. The two must stay equal, or the popup would
  // refer to a cell other than the one drawn.
  object.rect = {cell.x, cell.y, 52, 52};
  screen.add(LayerColor::create({90, 60, 30}, {52, 52}), cell);
  screen.addChild(edition == Edition::Plain ? KuiItemdesc::create(object, {}, mode)
                                            : KuiItemdescVN::create(object, {}, mode));
}

// The same source as the worn item on the equipment page. lineOf reads the attribute table, so
// callers open the screen first.
int purpleArmor() {
  return ItemSet->Create(
      {.detail = 2,
       .particular = 1,
       .series = 3,
       .level = 8,
       .magic = {lineOf("lifemax_v", 8), lineOf("physicsres_p", 6), lineOf("adddefense_v", 7)},
       .seed = 7,
       .mode = 5});
}

// At the screen's edges.
void buildPopups(Node& area) {
  using enum Edition;
  Node& screen = openScreen(area);
  // Hides the function template make inside this function and returns the slot of a new item.
  const auto make = [](const ItemSource& source) { return ItemSet->Create(source); };
  showPopup(screen, purpleArmor(), {10, 8}, Vietnamese);
  showPopup(screen, make({.series = 4, .level = 10, .magic = {10, 5}, .seed = 5, .goldId = 1, .platina = 1}),
            {1010, 470}, Vietnamese);
  showPopup(screen, make({.detail = 11, .level = 1}), {1010, 8}, Plain);
  showPopup(screen, make({.series = 2, .level = 10, .seed = 5, .goldId = 1, .mode = 1}), {10, 480}, Plain);
  // The empty braces put the cell at 0, 0. This is the only popup here in Linked mode.
  showPopup(screen, make({.detail = 10, .series = 1, .level = 4}), {}, Plain, ItemView::Linked);
  showPopup(screen, make({.genre = 6}), {560, 8}, Plain);
}

// With all that can be said of one item.
void buildLongPopups(Node& area) {
  Node& screen = openScreen(area);
  const int slot = purpleArmor();
  // A reference into the global table: the changes below are made to the stored item, before the
  // two popups that share its slot are created.
  KItem& item = Item[slot];
  for (int i = 0; i < 6; ++i) item.Intro += "Da trâu thuộc kỹ, bền mà nhẹ, mặc qua mấy mùa mưa nắng. ";
  item.Bound = 2;
  item.LockState = 1;
  // Year, month, day and hour written as one decimal number. 2099123120 still fits a signed 32-bit
  // integer, whose limit is 2147483647.
  item.LockTime = 2099'12'31'20;
  item.Restriction = 50;
  item.RestrictionIsLevel = 1;
  item.StallPrice = 12'345'678;
  item.SetTime(2099, 12, 31, 20, 30);
  showPopup(screen, slot, {520, 100}, Edition::Plain);
  showPopup(screen, slot, {960, 100}, Edition::Vietnamese);
}

const gallery::Page kPages[] = {{"Older items, popups", buildPopups},
                                {"Older items, long popups", buildLongPopups},
                                {"Older items, equipment", buildEquipment},
                                {"Older items, goods", buildGoods},
                                {"Older items, plain bag", buildPlainBag}};

}  // namespace
