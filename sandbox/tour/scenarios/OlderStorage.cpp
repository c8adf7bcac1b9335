// The storage of the older game, with its password.
#include "older/windows/game/KgameWorld.h"
#include "older/windows/vn/items/KuistoreBoxVN.h"
#include "older/world/items/KItem.h"
#include "older/world/items/Places.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "sandbox/tour/OlderSteps.h"

namespace tour {
namespace {

// Carries potions and money into the storage and back, sets a password, and tries the storage
// locked and open. The potions then go through the first extra box and the companion's bag and
// return to the own bag after each, which the next round needs. A second play logs in again to see
// that the password has outlasted the first. Where the potions are is read from the client's item
// list; the money is compared with the server as well.
constexpr char kPotion[] = "\\spr\\item\\goods\\potion_life.spr";

// Searches the table of items from index 1 up to 1023 and passes over potions that have no entry
// in the own list. Without a potion in the own list the result is 0.
int placeOfPotion() {
  const KItemList& list = ::Player[1].m_ItemList;
  for (int slot = 1; slot < 1024; ++slot)
    if (Item[slot].Name == "Kim Sang dược")
      if (const ItemListEntry* entry = list.entryOf(slot)) return entry->nPlace;
  return 0;
}
bool isIn(Place place) { return placeOfPotion() == static_cast<int>(place); }
bool isStored() { return isIn(Place::Storage); }

void play(Player& player) {
  older::enterWorld(player);
  player.tell("older-visit PhongVân banker");
  older::tapFigure(player, "Thủ kho");
  player.tap("Mở rương đồ");
  player.checkpoint("storage", "password");
  player.tap(kPotion);
  player.tap("store");
  player.checkSoon("the potions are stored", isStored);
  player.picture("stored");

  // Makes a condition for checkSoon. The two sums are copied into the inner lambda because it runs
  // after this call has returned. The space at the end of the format keeps a stored 7 from
  // matching an answer with 70.
  const auto moneyIs = [&](int carried, int stored) {
    return [=, &player] {
      const KItemList& list = ::Player[1].m_ItemList;
      return player.tell("older-money PhongVân").starts_with(textf("%d %d ", carried, stored)) &&
             list.GetEquipmentMoney() == carried && list.m_Room[1].m_nMoney == stored;
    };
  };
  const int carried = ::Player[1].m_ItemList.GetEquipmentMoney(),
            stored = ::Player[1].m_ItemList.m_Room[1].m_nMoney;
  constexpr char kOk[] = "\\ui\\task\\btn_confirm_small.spr";
  player.tap("save_money");
  player.fill("amount", "70000");
  player.picture("storing money");
  player.tap(kOk);
  player.checkSoon("money is stored", moneyIs(carried - 70000, stored + 70000));
  player.tap("get_money");
  // Asks for more than is stored, and the storage gives out what it has. From 100000 carried and 0
  // stored, the first step leads to 30000 and 70000, and this one back to 100000 and 0.
  player.fill("amount", "999999999");
  player.tap(kOk);
  player.checkSoon("all of it comes out", moneyIs(carried + stored, 0));

  player.tap("password");
  player.fill("password_1", "0042");
  player.fill("password_2", "0042");
  player.picture("a password");
  player.tap("confirm");
  player.checkSoon("the storage has a password", [] { return ::Player[1].m_nChestPwState != 0; });
  player.tap("password");
  // The flag is 0 while the storage is locked and nonzero while it is open. The same key locks an
  // open storage here and asks for the password further down.
  player.checkSoon("it is locked", [] { return ::Player[1].m_cChestPwLock == 0; });
  player.tap(kPotion);
  player.tap("get");
  player.see("Rương đang khóa");
  // Checked once, without waiting, so the refusal has to be on the screen first.
  player.check("locked things stay", isStored());
  player.picture("a locked storage");
  player.tap("password");
  // Set as 0042 and entered as 42: leading zeros make no difference.
  player.fill("password_1", "42");
  player.tap("confirm");
  player.checkSoon("it is open again", [] { return ::Player[1].m_cChestPwLock != 0; });
  player.tap(kPotion);
  player.tap("get");
  player.checkSoon("the potions are back", [] { return placeOfPotion() == static_cast<int>(Place::Bag); });

  player.tap("2");  // the first box that extends the storage
  player.tap(kPotion);
  player.tap("store");
  player.checkSoon("the potions are on the page that is shown", [] { return isIn(Place::Box1); });
  player.picture("second page");
  player.tap(kPotion);
  player.tap("get");
  player.checkSoon("they are in the bag again", [] { return isIn(Place::Bag); });

  constexpr int kCompanionPage = 4;
  // This page is chosen by a direct call to the storage's dialog instead of a tap, so the window
  // must still be there at this point.
  g_GameWorld->dialog<KuistoreBoxVN>(slot::kStorage)->changeStoreCallBackFunc(kCompanionPage);
  player.tap(kPotion);
  player.tap("store");
  player.checkSoon("the potions are in the companion's bag", [] { return isIn(Place::Companion); });
  player.picture("companion's bag");
  player.tap(kPotion);
  player.tap("get");
  player.checkSoon("they are back from there", [] { return isIn(Place::Bag); });
}

// Depends on the play before it, which leaves the password set and the storage open. After a new
// login the password is still there but the storage is locked again.
void comesBack(Player& player) {
  older::enterWorld(player);
  player.checkSoon("the storage still has its password, and is locked",
                   [] { return ::Player[1].m_nChestPwState != 0 && ::Player[1].m_cChestPwLock == 0; });
}

const Scenario kStorage{
    632, "older-storage", {{.play = play, .game = Game::Older}, {.play = comesBack, .game = Game::Older}}};

}  // namespace
}  // namespace tour
