// The plain older client: its storage with the boxes that extend it, the companion's bag, the quick items,
// the own stall, a gift and a merchant.
#include "older/world/figures/KNpc.h"
#include "older/world/items/KItem.h"
#include "older/world/items/Places.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "sandbox/tour/OlderSteps.h"

namespace tour {
namespace {

// Moves a potion and a mana medicine between the bag, the storage, a box and the companion's bag,
// then goes on to a stall, a gift and a merchant. All parts share one login and one set of items,
// so each part must leave behind what a later one taps. After a move, waitFor polls the client's
// item list through placeOf until the item has the expected place; some steps also ask the server.
constexpr char kPotion[] = "\\spr\\item\\goods\\potion_life.spr",
               kMana[] = "\\spr\\item\\goods\\potion_mana.spr";

bool isMana(const KItem& item) { return item.Name == "Ngưng Thần hoàn"; }
bool isPotion(const KItem& item) { return item.Name == "Kim Sang dược"; }

// Walks the list through the position that the list itself keeps, which is why it is taken without
// const. The walk ends at a null entry or at index 0. With several matches the first one decides;
// with none the result is Place::None, which gift uses as proof that the item is gone.
Place placeOf(bool (*matches)(const KItem&)) {
  KItemList& list = ::Player[1].m_ItemList;
  for (const ItemListEntry* entry = list.GetFirstItem(); entry && entry->nIdx; entry = list.GetNextItem())
    if (matches(Item[entry->nIdx])) return Place{entry->nPlace};
  return Place::None;
}
// The lambda copies the function pointer and the place, so it doesn't depend on the parameters of
// this call while it is polled.
void waitFor(Player& player, const std::string& step, bool (*matches)(const KItem&), Place place) {
  player.checkSoon(step, [=] { return placeOf(matches) == place; });
}

std::string key(const char* name) { return "\\spr\\ui3\\older\\" + std::string(name) + ".spr"; }

// The potion goes to the storage and the mana to the first box, and both come back before the
// windows are closed. Later parts need them in the bag: bags and stall tap the potion, gift the
// mana.
void storage(Player& player) {
  older::visit(player, "banker", "Thủ kho");
  player.tap("Mở rương đồ");
  player.tap(kPotion);
  player.tap("Btn_Storage");
  waitFor(player, "in the storage", isPotion, Place::Storage);
  player.tap(kMana);
  player.tap("Btn_Storage1");
  waitFor(player, "in the first box", isMana, Place::Box1);
  player.picture("plain storage");
  player.tap(kPotion);
  player.tap(key("store_take"));
  waitFor(player, "out of the storage", isPotion, Place::Bag);
  player.tap(key("store_box"));
  player.checkpoint("plain boxes", kMana);
  player.tap(kMana);
  // The box uses the same picture for taking things out as the companion's bag does.
  player.tap(key("companion_take"));
  waitFor(player, "out of the box", isMana, Place::Bag);
  player.tap(key("box_close"));
  player.tap(key("store_close"));
  player.tap("\\spr\\Ui3\\道具\\道具－关闭.spr");
}

void bags(Player& player) {
  player.tap("trace");  // shows the keys of the functions
  player.tap("bag");
  player.tap("\\spr\\item\\goods\\bluestone.spr");
  player.tap("\\spr\\Ui3\\主界面\\图标\\快捷栏.spr");
  constexpr char kRefusal[] = "Vật phẩm này không đặt lên phím tắt được.";
  player.checkpoint("a stone is no quick item", kRefusal);
  player.tap(kRefusal);
  // The refusal must have left the screen before the bag is used again.
  player.waitUntilGone(kRefusal);
  player.check("the server has it in the bag, too", player.tell("older-owned PhongVân bluestone") == "10");
  player.tap(kPotion);
  player.tap("Túi phụ");
  waitFor(player, "in the companion's bag", isPotion, Place::Companion);
  player.picture("plain bag");
  player.tap("companion");
  player.tap(kPotion);
  player.tap(key("companion_take"));
  waitFor(player, "back in the own bag", isPotion, Place::Bag);
  player.picture("plain companion bag");
  player.tap("close companion");
}

// Inside namespace tour, Player is the type that drives the screen, so the game's own array needs
// the leading colons. The stall is followed through the flag on the character's figure: nonzero
// while it is open, 0 after the unlocking.
void stall(Player& player) {
  player.tap("award");
  player.tap(kPotion);
  player.tap("price");
  player.fill("amount", "25");
  player.tap("confirm");
  player.tap("open");
  player.checkSoon("the stall is open", [] { return ::Player[1].npc().m_IsStall != 0; });
  player.checkpoint("the screen is locked", "unlock");
  player.tap("unlock");
  player.checkSoon("unlocking closes the stall", [] { return ::Player[1].npc().m_IsStall == 0; });
  player.tap("close");
}

void gift(Player& player) {
  older::visit(player, "apothecary", "Dược sư");
  player.tap("Tặng thuốc");
  player.tap(kMana);
  player.tap("Btn_PutInto");
  // Confirming has to wait until the item has been locked in, or the gift could be sent without
  // it.
  player.waitFor("older-lock-item", 1);
  player.picture("plain gift");
  player.tap("confirm");
  player.checkSoon("the medicine is given",
                   [&] { return player.tell("older-owned PhongVân potion_mana") == "0"; });
  // The server's count and the client's list are checked one after the other, as they may change
  // at different moments.
  player.checkSoon("and gone here", [] { return placeOf(isMana) == Place::None; });
}

void shop(Player& player) {
  player.tap("\\spr\\Ui3\\道具\\道具－关闭.spr");
  older::visit(player, "grocer", "Chủ tạp hóa");
  player.tap("Mua bán");
  player.checkpoint("plain shop", "1/3");
  player.tap("next");
  player.checkpoint("its second page", "2/3");
  player.tap("next");
  player.checkpoint("its last page with hidden goods", "3/3");
  player.tap("close");
}

void play(Player& player) {
  older::enterWorld(player);
  player.tell("freeze on");
  storage(player);
  bags(player);
  stall(player);
  gift(player);
  shop(player);
}

const Scenario kPlainBags{635, "older-plain-bags", {{.play = play, .game = Game::OlderPlain}}};

}  // namespace
}  // namespace tour
