// Windows with items of the older client, in both editions, full and empty.
#include "OlderGameArea.h"
#include "older/windows/items/KuistoreBox.h"
#include "older/windows/trade/GiftWithBag.h"
#include "older/windows/trade/KuiLockscree.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemList.h"
#include "older/world/items/KItemSet.h"
#include "older/world/items/KViewItem.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "protocol/older/Trades.h"

namespace {

// Opens the older client's windows with items, in both editions, with the places for items full or
// empty. The Pages constructor turns the rows of kWindows into pages, and a page calls show, which
// resets the shared state, enters the game, fills it if asked and opens the window a moment later.
// The seven samples here are repeated over the cells of a place by fill. Everything goes through
// globals such as Player, Item and ItemSet, so the order within show matters.
constexpr ItemSource kSamples[] = {{.series = 1, .level = 5, .magic = {3, 3, 2}, .seed = 20},
                                   {.detail = 2, .series = 1, .level = 4},
                                   {.genre = 1, .stack = 9},
                                   {.genre = 2, .particular = 1, .level = 4, .stack = 3},
                                   {.series = 2, .level = 10, .seed = 5, .goldId = 1, .mode = 1},
                                   {.detail = 3, .series = 2, .level = 9},
                                   {.genre = 4, .detail = 0, .stack = 20}};

// Puts one item into each cell, row by row. In a place 6 wide, item 8 lands in column 2 of row 1
// and uses sample 8 % 7 = 1. The place must be one that infoOf knows, as the result is used
// unchecked.
void fill(Place place) {
  const PlaceInfo& info = *infoOf(place);
  for (int i = 0; i < info.width * info.height; ++i) {
    const int slot = ItemSet->Create(kSamples[i % std::size(kSamples)]);
    Item[slot].ServerId = static_cast<uint32_t>(slot);
    Player[1].m_ItemList.Add(slot, static_cast<int>(place), i % info.width, i / info.width, 0, 0, 1, 1);
  }
}

using Open = void (*)(KgameWorld&);
using Enter = KgameWorld& (*)(Node& area, const OlderEntry&);
// Both instances fit one pointer type that returns a KgameWorld&, so show needs no template and
// treats the editions alike.
constexpr Enter plain = enterOlderGame<KgameWorld>, edition = enterOlderGame<KgameWorldVN>;

// The game layer with the bag and the storage full, or with nothing at all.
void show(Node& area, Enter enter, bool full, Open open, bool asLists = false) {
  // Comes before all else, so that the page builds on fresh state and not on what an earlier page
  // left behind.
  resetSingletons();
  // Written on each call, also when false, or the page with lists would change the pages shown
  // after it.
  _ui_store_model = asLists;
  KgameWorld& world = enter(area, {.x = 54080, .y = 105500, .peaceful = true});
  // Set whether full or not, and only after entering the game, which provides the player's figure.
  Player[1].npc().m_ExBoxId = 3;
  Player[1].npc().m_ExItemId = 1;
  if (full) {
    for (const Place place : {Place::Bag, Place::Storage, Place::Box1, Place::Companion, Place::QuickItems})
      fill(place);
    Player[1].m_ItemList.SetClient(123456789, 1234567, 0);
    Player[1].m_ItemList.SetServer(4000);
  }
  // open is captured by value because this function has returned when the task runs, 0.1 seconds
  // later. The world is captured by reference, and the task sits in its own list.
  world.tasks().after(0.1f, "open", [&world, open] { open(world); });  // above the map
}

// The object is static, so the pointer stays valid after the return. The trade and the gear window
// share it.
KUiPlayerItem* neighbor() {
  static KUiPlayerItem other{.name = "Bạch Liên Hoa", .id = 100, .index = 1};
  return &other;
}

void showOthersGear(KgameWorld& world) {
  // Details without a place on the body give a negative number and are skipped; cast to size_t, it
  // would be an index far out of range. The gear is set before the dialog opens, on the empty
  // pages too.
  for (const int detail : {0, 2, 3, 4, 5, 7, 9, 10})
    if (const int place = KItemList::GetEquipPlace(detail); place >= 0)
      g_cViewItem->ItemIndex[static_cast<size_t>(place)] =
          ItemSet->Create({.detail = detail, .series = 1, .level = 3});
  world.OpenViewStateDialog(neighbor());
}

constexpr char kText[] =
    "<c=green>Dược sư<c> cần thuốc cho người bệnh. Đặt vào đây những gì ngươi có thể cho.";

// plainOnly is false unless a row sets it, so a row with just a name and a function gets four
// pages.
struct Window {
  const char* name;
  Open open;
  bool plainOnly = false;
};
const Window kWindows[] = {
    {"bag", [](KgameWorld& world) { world.mItemsCallback(nullptr); }},
    {"storage", [](KgameWorld& world) { world.openStorebox(); }},
    {"shop", [](KgameWorld& world) { world.openNpcshop(0); }},
    {"market", [](KgameWorld& world) { world.mQizCallback(nullptr); }},
    {"trade", [](KgameWorld& world) { world.OpenPlayerTradeDialog(neighbor()); }},
    {"gift", [](KgameWorld& world) { world.openGive(kText, "Tặng thuốc", 1, "", ""); }},
    {"another's gear", showOthersGear},
    {"companion", [](KgameWorld& world) { world.mItemExCallback(nullptr); }, true},
    {"more boxes",
     [](KgameWorld& world) {
       world.openStorebox();
       // The storage must be open before its dialog can be looked up, and the further boxes are
       // opened from it.
       if (auto* const storage = world.dialog<KuistoreBox>(slot::kStorage)) storage->openboxCallBackFunc();
     },
     true},
    {"own stall", [](KgameWorld& world) { world.playerSellCallback(nullptr); }, true},
    {"locked", [](KgameWorld& world) { world.addChild(KuiLockscree::create(), 9); }, true},
    {"gift with bag",
     [](KgameWorld& world) {
       world.open(slot::kGive, Kuigive::create({.title = "Tặng thuốc", .text = kText}, 1));
     },
     true},
};

// Registration happens in the constructor of gallery::Page, so temporaries are enough. The one
// static object at the end runs this during start-up and has to stand below kWindows. Seven
// windows with four pages, five with one and the page with lists make 34.
struct Pages {
  Pages() {
    gallery::Page("Older shops, storage, plain as lists", [](Node& area) {
      show(area, plain, true, [](KgameWorld& world) { world.openStorebox(); }, true);
    });
    for (const Window& window : kWindows) {
      add("plain", window, true, plain);
      if (window.plainOnly) continue;
      add("plain empty", window, false, plain);
      add("edition", window, true, edition);
      add("edition empty", window, false, edition);
    }
  }
  // The page function runs much later, so it keeps copies of the function pointer, the flag and
  // the entry function. The window's name is used up in the title.
  static void add(const std::string& kind, const Window& window, bool full, Enter enter) {
    gallery::Page(std::string("Older shops, ") + window.name + ", " + kind,
                  [=, open = window.open](Node& area) { show(area, enter, full, open); });
  }
} const kPages;

}  // namespace
