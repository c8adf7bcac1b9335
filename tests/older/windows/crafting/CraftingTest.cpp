/*
 * Checks crafting from its rules up to its windows. The rule tests ask which slot an item gets,
 * what is sent and where a slot is drawn, without opening a window. The window tests lay items
 * from the bag, follow their lock to see whether the window kept them, and read the recorded
 * request after confirm. The last tests run a whole sample game, for closing crafting with the bag
 * and for the smith's prices.
 */
#include "older/windows/OlderGame.h"
#include "older/windows/OlderWindowTest.h"
#include "older/windows/crafting/CraftingFiles.h"
#include "older/windows/crafting/CraftingLayout.h"
#include "older/windows/crafting/CraftingWindow.h"
#include "older/windows/crafting/Kuiduan.h"
#include "older/windows/items/KuiItem.h"
#include "older/windows/items/KuiItemdesc.h"
#include "older/windows/vn/items/KuiItemdescVN.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/NoticeRecords.h"
#include "older/world/shell/Records.h"

namespace {

// Grade 0 passes as blue in these tests and grade 3 as purple. The genre stays at its default,
// which the pages treat as equipment.
KItem equipment(int kind, int grade) {
  KItem item;
  item.DetailType = kind;
  item.Grade = grade;
  item.MagicAttrib[0].Type = 85;
  return item;
}
// The rules tell goods apart by name, compared with the labels in strCoreInfo. The particular type
// matters for ores and for the materials of a plan.
KItem goods(const std::string& name, int particular = 0, int genre = ItemGenre::kMine) {
  KItem item;
  item.Genre = genre;
  item.Name = name;
  item.ParticularType = particular;
  return item;
}

class CraftingRulesTest : public OlderWindowTest {
 public:
  CraftingRulesTest() {
    // The labels that the rules look for in item names. They have to be set before a placement is
    // asked for.
    strCoreInfo = {
        {"Label_Blue_GemStone", "blue"}, {"Label_Stone", "stone"},     {"Label_Ore", "ore"},
        {"Label_DoPho", "plan"},         {"Label_PhucDuyen", "lucky"}, {"Label_Glass_Gem", "glass"}};
  }
};

// The order of the checks shows in the refusals. "letter" is no material, yet with full slots the
// answer is that there is enough material, so room is checked before the name. "blue stone" fits
// two labels and goes to slot 1 for the first. An ore of type 205 is still taken for Enchase, one
// of 206 isn't.
TEST_F(CraftingRulesTest, GivesEachItemItsSlot) {
  using enum CraftingPage;
  const KItem blueRing = equipment(EquipKind::kRing, 0), blueBoots = equipment(EquipKind::kBoots, 0),
              purple = equipment(EquipKind::kRing, 3);
  // ringLaid has only slot 0 taken. materialsFull has the eight slots 3 to 10 taken, which leaves
  // a distilling page no room for "lucky".
  CraftingSlots ringLaid{1}, materialsFull{};
  for (size_t i = 3; i <= 10; ++i) materialsFull[i] = 1;
  struct Case {
    CraftingPage page;
    KItem item;
    CraftingSlots slots;
    int slot;
    const char* refusal;
  } const cases[] = {
      {Compound, blueRing, {}, 0, nullptr},
      {Compound, blueRing, ringLaid, -1, "Compount_ItemRingError"},
      {Compound, blueBoots, {}, -1, "Compount_ItemError"},
      {Compound, purple, {}, -1, "Compount_ItemBlueError"},
      {Distill, goods("blue stone"), {}, 1, nullptr},  // the first class that fits decides
      {Distill, goods("stone"), {}, 2, nullptr},
      {Distill, goods("lucky"), {}, 3, nullptr},
      {Distill, goods("lucky"), materialsFull, -1, "Compount_EnoughMaterial"},
      {Distill, goods("letter"), {}, -1, "Compount_ItemMissStoneError"},
      {Distill, goods("letter"), materialsFull, -1, "Compount_EnoughMaterial"},
      {Distill, goods("x", 0, 3), {}, -1, "Compount_ItemUpgradeBlueError"},
      {Enchase, purple, {}, 0, nullptr},
      {Enchase, goods("ore", 203), {}, 2, nullptr},
      {Enchase, goods("blue ore", 203), {}, 1, nullptr},
      {Enchase, goods("ore", 205), {}, 2, nullptr},
      {Enchase, goods("ore", 206), {}, -1, "Compount_ItemMissStoneError"},
      {Atlas, goods("plan"), {}, 6, nullptr},
      {Atlas, goods("wood"), ringLaid, 1, nullptr},
      {Atlas, purple, {}, -1, "Compount_ItemDoPhoOrGemStoneError"},
  };
  for (const Case& c : cases) {
    const Placement placement = placementOf(c.item, {.page = c.page, .slots = c.slots});
    // The difference of the pointers is the row's index, which names the failing case.
    EXPECT_EQ(placement.slot, c.slot) << &c - cases;
    EXPECT_STREQ(placement.refusal, c.refusal) << &c - cases;
  }
}

// Slots 0 to 2 are needed and keep their places, while those from 3 on move together: 0, 5, 0, 7
// becomes 5, 7. With slot 2 empty there is no result at all, rather than a shorter list.
TEST(CraftingRules, ClosesGapsAmongTheMaterials) {
  CraftingState state{.page = CraftingPage::Distill, .slots = {1, 2, 3, 0, 5, 0, 7}};
  EXPECT_EQ(materialsToSend(state), (CraftingSlots{1, 2, 3, 5, 7}));
  state.slots[2] = 0;
  EXPECT_FALSE(materialsToSend(state)) << "a needed slot is empty";
}

// An item's column and row matter for the small material cells of 26 by 26. Equipment gets a
// larger box, 54 wide, and on the distilling page 110 high.
TEST(CraftingRules, PlacesSlotsOnThePage) {
  constexpr CraftingSizes kSizes{.panel = {440, 400}, .compoundPage = 300};
  struct Case {
    CraftingPage page;
    int slot, x, y;
    Rect box;
  } const cases[] = {
      {CraftingPage::Compound, 0, 0, 0, {85, 280, 54, 54}},
      {CraftingPage::Compound, 1, 0, 0, {123, 70, 54, 54}},
      {CraftingPage::Distill, 0, 0, 0, {50, 204, 54, 110}},
      {CraftingPage::Distill, 5, 1, 2, {196, 230, 26, 26}},
      {CraftingPage::Enchase, 1, 0, 0, {124, 265, 26, 26}},
      {CraftingPage::Atlas, 9, 1, 3, {132, 192, 26, 26}},
  };
  for (const Case& c : cases) EXPECT_EQ(boxOfSlot(kSizes, c.page, c.slot, c.x, c.y), c.box) << &c - cases;
}

class CraftingWindowTest : public CraftingRulesTest {
 public:
  CraftingWindowTest() {
    using namespace craftingFile;
    fakeSprite(kPanel, {440, 300}, 1);
    for (const char* page : {kCompoundPage, kDistillPage, kForgePage, kAtlasPage})
      fakeSprite(page, {398, 238}, 1);
    for (const char* sprite : {kClose, kCompoundTab, kDistillTab, kForgeTab, kEnchaseTab, kAtlasTab})
      fakeSprite(sprite, {60, 22});
    // The list belongs to the global Player[1] and outlives the fixture, so each test sets it up
    // again.
    items().Init(1);
  }
  static KItemList& items() { return Player[1].m_ItemList; }

  // An item of the bag, as it is when a crafting window takes it.
  int lay(const KItem& item, int x, int y) {
    // The copy takes one cell whatever the item's own size, and gets a server number of its own,
    // starting at 101, so that two equal goods remain two items.
    KItem copy = item;
    copy.Width = copy.Height = 1;
    copy.ServerId = static_cast<uint32_t>(100 + ++m_count);
    const int slot = ItemSet->Add(&copy);
    items().Add(slot, static_cast<int>(Place::Bag), x, y, 0, 0, 0, 1);
    // The item is already locked when the window gets it. A window that takes it leaves the 13,
    // and one that refuses sets it back to 0, so the tests read the lock to learn the outcome.
    items().setLock(slot, 13);
    KUiObjAtRegion object = itemObject(slot, {static_cast<int>(Place::Bag), x, y});
    window->UpdateCurComItem(&object, 1);
    return slot;
  }

  // Each test has to set this before it calls lay, which uses it unchecked. It isn't used again
  // after removeFromParent until another window is assigned.
  CraftingWindow* window = nullptr;
  int m_count = 0;
};

TEST_F(CraftingWindowTest, GivesBackWhatItDoesNotUse) {
  show(window = KuiWenGamgItem::create());
  window->showPage(CraftingPage::Distill);
  const int gear = lay(equipment(EquipKind::kBoots, 0), 0, 0), lucky = lay(goods("lucky"), 1, 0),
            wrong = lay(goods("letter"), 2, 0);
  EXPECT_EQ(items().getLock(gear), 13);
  EXPECT_EQ(items().getLock(wrong), 0) << "the page doesn't take it";
  // Room 13 holds the laid materials. "lucky" is the first of them and so lies in its first cell,
  // which must be empty again once the window is gone.
  EXPECT_EQ(items().m_Room[13].FindItem(0, 0), lucky);
  const int moved = lay(goods("blue stone"), 3, 0);
  // Tells the window that the item is no longer its own, which must free the lock without closing
  // anything.
  window->forget(moved);
  EXPECT_EQ(items().getLock(moved), 0) << "the server has moved it";
  window->removeFromParent();  // however it closes
  test.frame();
  EXPECT_EQ(items().getLock(gear), 0);
  EXPECT_EQ(items().getLock(lucky), 0);
  EXPECT_EQ(items().m_Room[13].FindItem(0, 0), 0);
}

// Both pieces of wood have particular type 0, so the second is the same material and is refused
// although slots are free. Pieces of different types are all taken, as the melting test needs.
TEST_F(CraftingWindowTest, TakesEachMaterialOfAPlanOnce) {
  show(window = KuiCompoundItem::create());
  window->showPage(CraftingPage::Atlas);
  const int first = lay(goods("wood"), 0, 0), second = lay(goods("wood"), 1, 0);
  EXPECT_EQ(items().getLock(first), 13);
  EXPECT_EQ(items().getLock(second), 0);
}

TEST_F(CraftingWindowTest, NamesTheEmptySlots) {
  // Set before the window is created, since it shows these labels in its empty slots. A single
  // material is enough to hide the second one, and changePage empties the slots and brings both
  // back.
  strCoreInfo["Label_Blue_Item"] = "equipment";
  strCoreInfo["Label_Material"] = "material";
  show(window = KuiWenGamgItem::create());
  window->showPage(CraftingPage::Distill);
  EXPECT_TRUE(find("equipment") && find("material"));
  lay(equipment(EquipKind::kBoots, 0), 0, 0);
  lay(goods("lucky"), 1, 0);
  EXPECT_FALSE(find("equipment") || find("material")) << "the items lie there";
  window->changePage();
  EXPECT_TRUE(find("equipment") && find("material"));
}

TEST_F(CraftingWindowTest, MarksTheTouchedItem) {
  show(window = KuiWenGamgItem::create());
  window->showPage(CraftingPage::Distill);
  KItem boots = equipment(EquipKind::kBoots, 0), stone = goods("blue");
  boots.ImageFile = "boots.spr";
  stone.ImageFile = "stone.spr";
  lay(boots, 0, 0);
  lay(stone, 1, 0);
  // Finds a cell by the image file of its item and reads the tint of its picture. Only the item
  // touched last is red, so the second tap has to turn the first one white again.
  const auto colorOf = [this](const char* item) { return window->find<OlderCell>(item)->picture()->color(); };
  ASSERT_TRUE(tap("boots.spr"));
  EXPECT_EQ(colorOf("boots.spr"), kRed);
  EXPECT_TRUE(window->child<KuiItemdescVN>(1001)) << "the edition's own description, as beside the bag";
  ASSERT_TRUE(tap("stone.spr"));
  EXPECT_EQ(colorOf("stone.spr"), kRed);
  EXPECT_EQ(colorOf("boots.spr"), engine::kWhite);
}

TEST_F(CraftingWindowTest, ADoubleClickTakesAnItemOut) {
  show(window = KuiWenGamgItem::create());
  window->showPage(CraftingPage::Distill);
  KItem boots = equipment(EquipKind::kBoots, 0);
  boots.ImageFile = "boots.spr";
  const int laid = lay(boots, 0, 0);
  const Node* const cell = find("boots.spr");
  ASSERT_TRUE(cell);
  // Kept as a point, because the cell may be gone once its item is taken out.
  const Vec2 at = engine::centerOf(*cell);
  // One press alone must leave the item where it is. Only two quick ones at the same point give it
  // back.
  test.pressQuickly({at});
  EXPECT_EQ(items().getLock(laid), 13);
  test.pressQuickly({at, at});
  EXPECT_EQ(items().getLock(laid), 0);
}

TEST_F(CraftingWindowTest, ADoubleClickOnADescriptionOnlyClosesIt) {
  show(window = KuiWenGamgItem::create());
  window->showPage(CraftingPage::Distill);
  KItem boots = equipment(EquipKind::kBoots, 0);
  boots.ImageFile = "boots.spr";
  const int laid = lay(boots, 0, 0);
  ASSERT_TRUE(tap("boots.spr"));
  constexpr int kDescription = 1001;
  const Vec2 tab = engine::centerOf(*window->find<Button>("Forge"));
  auto* const description = window->child<KuiItemdesc>(kDescription);
  const Size shown = description->getLayerSize();
  // Puts the middle of the description exactly over the Forge tab. If the second press fell
  // through, the page would change and the boots would be given back, so a lock of 13 shows that
  // it didn't.
  description->setLayerPos(tab - Vec2{shown.width / 2, shown.height / 2});
  test.frame();
  test.doubleClick(tab);
  EXPECT_FALSE(window->child(kDescription));
  EXPECT_EQ(items().getLock(laid), 13) << "it lies on the page that was open";
}

TEST_F(CraftingWindowTest, AsksForWhatIsLaidOut) {
  show(window = KuiWenGamgItem::create());
  window->showPage(CraftingPage::Forge);
  lay(equipment(EquipKind::kBoots, 0), 0, 0);
  // Counts the message boxes from here on. The confirm without a stone makes the only one, and the
  // double click on the button must add none.
  const RecordingLayer layer;
  window->confirm();
  EXPECT_TRUE(shell.asked.empty()) << "the stone is missing";
  lay(goods("blue"), 1, 0);
  test.frame();
  test.doubleClick(engine::centerOf(*window->find<Button>("confirm")));
  EXPECT_EQ(shell.last<request::CraftItem>().kind, request::CraftItem::Forge);
  // The boots and the stone.
  EXPECT_EQ(shell.last<request::CraftItem>().count, 2);
  EXPECT_EQ(layer.boxes.size(), 1u) << "the second half of the double click needs no refusal";
}

TEST_F(CraftingWindowTest, TellsTheKindOfCompound) {
  show(window = KuiWenGamgItem::create());
  const std::pair<CompoundMode, int> cases[] = {
      {CompoundMode::Refine, 1}, {CompoundMode::GemStones, 2}, {CompoundMode::Ores, 3}};
  for (const auto& [mode, value] : cases) {
    window->showPage(CraftingPage::Compound);
    window->chooseMode(mode);
    // Refining wants a ring, an amulet and a pendant, the other kinds three equal goods. The mode
    // serves as the row in the bag, so the items of one round don't lie on those of another.
    for (int x = 0; x < 3; ++x)
      lay(mode == CompoundMode::Refine      ? equipment(std::array{EquipKind::kRing, EquipKind::kAmulet,
                                                              EquipKind::kPendant}[static_cast<size_t>(x)],
                                                        0)
          : mode == CompoundMode::GemStones ? goods("blue")
                                            : goods("ore", 200),
          x, static_cast<int>(mode));
    window->confirm();
    EXPECT_EQ(shell.last<request::CraftItem>().kind, value);
  }
}

// Both windows have the same page for plans and differ in the value they send: 0 from
// KuiCompoundItem and 1 from KuiWenGamgItem.
TEST_F(CraftingWindowTest, TellsWhichWindowMeltsAPlan) {
  const auto melt = [this](CraftingWindow* shown) {
    show(window = shown);
    window->showPage(CraftingPage::Atlas);
    lay(goods("plan"), 0, 3);
    lay(goods("blue"), 1, 3);
    // Six materials of types 1 to 6, as a type is taken only once. The bag's row 4 gets the first
    // five and the sixth goes to column 0 of row 5.
    for (int i = 0; i < 6; ++i) lay(goods("wood", i + 1), i % 5, 4 + i / 5);
    window->confirm();
    // Closing frees the locks, and the frame after it lets that finish before the next window is
    // shown.
    window->removeFromParent();
    test.frame();
    return shell.last<request::CraftItem>().value;
  };
  EXPECT_EQ(melt(KuiCompoundItem::create()), 0);
  EXPECT_EQ(melt(KuiWenGamgItem::create()), 1);
}

TEST(CraftingWindows, CloseWithTheBag) {
  // An ASSERT leaves only this lambda, so the second world is checked even if the first one fails.
  const auto check = [](KgameWorld* (*createLayer)()) {
    OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, createLayer);
    game.enter();
    game.world().OpenWenItemDialog();
    game.test.frame();
    ASSERT_TRUE(game.world().isOpen(slot::kCrafting));
    // Presses the bag's own close button. That one press has to close the crafting window too.
    game.world().dialog<KuiItem>(slot::kBag)->buttonCallBackFunc();
    game.test.frame();
    EXPECT_FALSE(game.world().isOpen(slot::kCrafting));
    EXPECT_FALSE(game.world().isOpen(slot::kBag));
  };
  check([] { return make<KgameWorld>(); });
  check([]() -> KgameWorld* { return make<KgameWorldVN>(); });
}

// The smith
struct KuiduanTest : testing::Test {
  KuiduanTest() { game.enter(); }
  OlderSampleGame game;
};

// The price is 1000 for each level, so level 3 costs 3000. Typing 11 ends as level 1, and both the
// shown price of 1000 and the request have to follow that rather than the typed text.
TEST_F(KuiduanTest, ForgesAtTheShownPrice) {
  struct Case {
    const char *series, *level, *price;
    int sentSeries, sentLevel;
  } const cases[] = {{"5", "10", "10000", 5, 10}, {"1", "3", "3000", 1, 3}, {"2", "11", "1000", 2, 1}};
  for (const Case& c : cases) {
    OlderLayer::world().OpenWindow_DuanZhao(0);
    ASSERT_TRUE(game.fill("series", c.series) && game.fill("level", c.level)) << game.screenTexts();
    // The leading blank keeps the price from matching the tail of a longer number.
    EXPECT_TRUE(game.sees(std::string(" ") + c.price)) << game.screenTexts();
    {
      // Takes the place of the game's shell for this one request, so that last reads what the
      // forge button has just sent.
      const RecordingShell smith;
      game.tap("forge");
      EXPECT_EQ(smith.last<request::ForgeGear>().series, c.sentSeries);
      EXPECT_EQ(smith.last<request::ForgeGear>().level, c.sentLevel);
    }
    // Back to the game's shell before the next round opens the window again, as the recording one
    // is gone by now.
    g_pCoreShell = &game.shell;
  }
}

TEST_F(KuiduanTest, TakesOnlyDigits) {
  OlderLayer::world().OpenWindow_DuanZhao(0);
  for (const char* field : {"series", "level"}) {
    ASSERT_TRUE(game.tap(field));
    for (const char* key : {"x", "3"}) game.test.type(key);
    // The cast to a reference throws if the field found isn't a TextField, which fails the test
    // instead of reading a null pointer.
    EXPECT_EQ(dynamic_cast<TextField&>(*engine::findOnScreen(field)).text(), "3") << field;
  }
}

}  // namespace
