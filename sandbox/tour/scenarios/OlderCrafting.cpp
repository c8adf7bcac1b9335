// Each page of the older game's crafting windows, from the materials to what becomes of them, and taking gear
// apart. In both editions.
#include "older/windows/game/KgameWorld.h"
#include "older/windows/items/KuiItem.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemList.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "sandbox/tour/OlderSteps.h"

namespace tour {
namespace {

// Plays the crafting pages as one chain: what a page makes is found again in the bag and used by a
// later one, so the pages can't change places. Items are looked up by their picture in the
// client's own item list, tapped in the bag's grid and laid out, and the list is then watched
// until the result is there. `play` and `playPlain` differ in how they enter the game and open the
// bag, share `craft` and `describe`, and the plain edition also takes a saber apart.
constexpr char kHero[] = "PhongVân";

KItemList& list() { return ::Player[1].m_ItemList; }

// The first one in the bag that isn't laid out; null: there is none. `picture`: below \spr\item\.
template <class Fits>
const KItem* owned(const std::string& picture, Fits fits) {
  const std::string path = "\\spr\\item\\" + picture + ".spr";
  for (const ItemListEntry* entry = list().GetFirstItem(); entry && entry->nIdx;
       entry = list().GetNextItem()) {
    const KItem& item = Item[entry->nIdx];
    if (Place{entry->nPlace} == Place::Bag && !entry->nLock && item.ImageFile.text() == path && fits(item))
      return &item;
  }
  return nullptr;
}
const KItem* owned(const std::string& picture) {
  return owned(picture, [](const KItem&) { return true; });
}

// Needs an open bag, since the place to tap is the middle of the item's cell in the bag's grid. A
// null item, as `owned` returns when nothing fits, ends the scenario with a clear error instead of
// a crash.
const KItem* tapItem(Player& player, const KItem* item) {
  if (!item) throw std::runtime_error("there is no such item in the bag");
  const CellGrid& grid = g_GameWorld->dialog<KuiItem>(slot::kBag)->grid();
  const Rect cell = grid.cellOf(item->Index)->tapped().rect;
  player.tapAt({cell.x + cell.width / 2, cell.y + cell.height / 2});
  return item;
}

// A tap near the corner, away from the windows, closes the description.
void closePopup(Player& player) { player.tapAt({10, 10}); }

// Lays one into the crafting window.
void lay(Player& player, const std::string& picture, int level = 0) {
  const KItem* const item =
      tapItem(player, owned(picture, [&](const KItem& i) { return !level || i.Level == level; }));
  const std::string key = player.sees("Btn_PutInto") ? "Btn_PutInto" : "add_in";
  // The plain edition doesn't take the same item twice within some seconds.
  while (!list().getLock(item->Index)) {
    player.tap(key);
    player.input.wait(0.5f);
  }
}

// Returns right after the confirmation, without waiting for the result; each caller has to check
// for that itself.
void make(Player& player, const char* page, const std::vector<const char*>& materials) {
  player.tap(page);
  for (const char* material : materials) lay(player, material);
  player.picture(std::string(page) + ", laid out");
  player.tap("confirm");
}

void craft(Player& player) {
  for (const char* item : {"atlas", "ore", "herb", "box", "letter"})
    player.tell(textf("older-give %s %s", kHero, item));
  player.tell(textf("older-craft %s compound", kHero));
  player.see("Distill");

  // Gives 0 while the stones are laid out, because `owned` skips locked items. It therefore equals
  // the first count again only when the stones are back in the bag and none was used.
  const auto luck = [] {
    const KItem* const stones = owned("goods\\blessing");
    return stones ? stones->StackCount : 0;
  };
  const int luckBefore = luck();
  make(player, "Distill", {"equip\\ring1", "goods\\bluestone", "goods\\crystal", "goods\\blessing"});
  // The ring is already missing from `owned` while it is laid out, so its absence alone would
  // prove nothing. The new ore shows that the work is done.
  player.checkSoon("the ring's attribute is in an ore", [] {
    return !owned("equip\\ring1") &&
           owned("goods\\attribute_ore", [](const KItem& ore) { return ore.Level == 2; });
  });

  make(player, "Forge", {"equip\\amulet1", "goods\\bluestone"});
  const auto purple = [](int attributes) {
    // Copies the number into the returned function, which is called after `purple` has ended.
    return [=](const KItem& item) { return item.IsPurple() && item.GetMagicCount() == attributes; };
  };
  player.checkSoon("the necklace is purple", [&] { return owned("equip\\amulet1", purple(2)); });

  // Needs the results of both pages before: the ore from Distill and the purple necklace from
  // Forge, whose attributes go from 2 to 3.
  make(player, "Enchase", {"equip\\amulet1", "goods\\bluestone", "goods\\attribute_ore", "goods\\blessing"});
  player.checkSoon("the necklace has an attribute more", [&] { return owned("equip\\amulet1", purple(3)); });
  player.checkSoon("what is there for luck is still there", [&] { return luck() == luckBefore; });

  make(player, "Atlas",
       {"goods\\crystal", "goods\\ore", "goods\\herb", "goods\\box", "goods\\letter", "equip\\brokenequip",
        "goods\\atlas", "goods\\bluestone", "goods\\blessing"});
  player.checkSoon("gold armor is made", [] { return owned("equip\\armor3"); });

  for (const int level : {2, 3}) player.tell(textf("older-give %s bluestone 1 %d", kHero, level));
  player.tap("Compound");
  player.picture("ways to compound");
  player.tap("UpCryolite");
  closePopup(player);  // the notice
  // The stone of level 3 is given last, so once it has arrived the one of level 2 is there as
  // well.
  player.waitUntil("three kinds of stones", [] {
    return owned("goods\\bluestone", [](const KItem& stone) { return stone.Level == 3; });
  });
  for (const int level : {1, 2, 3}) lay(player, "goods\\bluestone", level);
  player.tap("confirm");
  player.checkpoint("stones of different levels", "Vật liệu không hợp");
  // Stones that are still laid out don't count here, so this waits until there is a free stone of
  // each level again.
  player.checkSoon("none is lost", [] {
    const auto has = [](int level) {
      return owned("goods\\bluestone", [=](const KItem& stone) { return stone.Level == level; });
    };
    return has(1) && has(2) && has(3);
  });
  player.tap("close");
}

// What they say about the things that crafting makes and needs.
void describe(Player& player) {
  tapItem(player, owned("goods\\attribute_ore"));
  player.checkpoint("an ore's attribute", "Sinh lực");
  closePopup(player);
  tapItem(player, owned("equip\\amulet1"));
  player.checkpoint("what the necklace became", "Dây chuyền");
  closePopup(player);
  player.tell(textf("older-give %s fused_stone", kHero));
  player.waitUntil("a stone to fuse", [] { return owned("goods\\fused"); });
  tapItem(player, owned("goods\\fused"));
  player.checkpoint("what a stone adds", "Dung hợp");
  closePopup(player);
  tapItem(player, owned("equip\\armor3"));
  player.checkpoint("gold armor", "Hoàng Long giáp");
  closePopup(player);
}

void dismantle(Player& player) {
  tapItem(player, owned("equip\\saber"));
  player.checkpoint("a saber and its keys", "Btn_Decay");
  player.tap("Btn_Decay");
  player.checkpoint("a question before it is gone", "agree");
  player.tap("agree");
  player.checkSoon("the saber is taken apart", [] { return !owned("equip\\saber"); });
  player.check("a stone is left of it", owned("goods\\bluestone", [](const KItem& stone) {
                 return stone.StackCount > 1 || stone.Level == 3;
               }));
}

void play(Player& player) {
  older::enterWorld(player);
  craft(player);
  // The bag may already be open beside the crafting window, and then the key isn't pressed.
  if (!g_GameWorld->isOpen(slot::kBag)) player.tap("hanhtrang");
  describe(player);
}

void playPlain(Player& player) {
  player.tap(older::kStart);
  player.tap("Miền Bắc");
  player.tap("Trúc Xanh");
  player.see(older::kLogIn);
  older::fillForm(player, "veteran", "demo");
  player.tap(older::kLogIn);
  player.tap(older::kConfirm);
  // The world can be there before the items are. `craft` counts the stones for luck at once, so it
  // has to start with a filled bag.
  player.waitUntil("the world is shown", [] { return g_GameWorld && owned("equip\\ring1"); });
  craft(player);
  if (g_GameWorld->isOpen(slot::kBag))
    g_GameWorld->close(slot::kBag);  // its keys are those beside the other window
  while (!player.sees("bag")) player.tap("channel");
  player.tap("bag");
  describe(player);
  dismantle(player);
}

const Scenario kCrafting{641, "older-crafting", {{.play = play, .game = Game::Older}}};
const Scenario kPlainCrafting{642, "older-plain-crafting", {{.play = playPlain, .game = Game::OlderPlain}}};

}  // namespace
}  // namespace tour
