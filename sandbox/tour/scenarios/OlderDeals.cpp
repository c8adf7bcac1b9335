// Two real clients of the older game trade with each other, and one buys at the other's stall. Goods and
// money are counted on both sides, by the clients and by the realm.
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/windows/vn/items/KuiItemVN.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/items/KItem.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/TradeRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "sandbox/tour/Comparison.h"
#include "sandbox/tour/OlderSteps.h"

namespace tour {
namespace {

// Runs pairs of clients through trades and a stall, and one client alone through stalls on the
// web. Each script notes what its character owns at the start, and after a deal compares both the
// client's list and the realm's answer with that state plus the expected change. The partners keep
// in step by what they see of each other: the menu state, the locks, the number of offers made and
// the goods in the stall. The two scripts of a pair therefore have to be changed together.
constexpr char kFirst[] = "PhongVân", kSecond[] = "ThiênVũ";

// The three ways a good is known here: by id in commands to the realm, by name in the client's
// items, and by picture as the thing to tap.
struct Goods {
  const char *id, *name, *picture;
};
constexpr Goods kPotion{"potion_life", "Kim Sang dược", "\\spr\\item\\goods\\potion_life.spr"},
    kMana{"potion_mana", "Ngưng Thần hoàn", "\\spr\\item\\goods\\potion_mana.spr"},
    kNecklace{"necklace", "Dây chuyền bạc", "\\spr\\item\\equip\\amulet1.spr"};

// Also serves as a difference: a loss is a negative number, and the expected state is the old one
// plus that. With {-10, 0, 1, 250 - 1500}, ten potions go, a necklace comes and 1250 money is
// lost. Xu aren't part of it and are checked separately.
struct Owned {
  int potions = 0, mana = 0, necklaces = 0, money = 0;
  bool operator==(const Owned&) const = default;
  Owned operator+(const Owned& more) const {
    return {potions + more.potions, mana + more.mana, necklaces + more.necklaces, money + more.money};
  }
};

// Adds up the stacks in the bag. An item that doesn't stack may have a StackCount of 0 and still
// counts as one. Goods that lie in a trade are no longer in the bag's place and don't count.
int carried(const Goods& goods) {
  KItemList& list = ::Player[1].m_ItemList;
  int count = 0;
  for (const ItemListEntry* entry = list.GetFirstItem(); entry && entry->nIdx; entry = list.GetNextItem())
    if (Place{entry->nPlace} == Place::Bag && Item[entry->nIdx].Name == goods.name)
      count += std::max(Item[entry->nIdx].StackCount, 1);
  return count;
}
Owned ownedHere() {
  return {carried(kPotion), carried(kMana), carried(kNecklace), ::Player[1].m_ItemList.GetEquipmentMoney()};
}
// Each number is the text that a command returns. A text that is no number becomes 0.
Owned ownedInRealm(Player& player, const std::string& name) {
  const auto count = [&](const std::string& command) { return std::atoi(player.tell(command).c_str()); };
  const auto owned = [&](const Goods& goods) { return count("older-owned " + name + " " + goods.id); };
  return {owned(kPotion), owned(kMana), owned(kNecklace), count("older-money " + name)};
}
void checkOwned(Player& player, const std::string& step, const std::string& name, const Owned& expected) {
  // The realm is asked only when the client's own numbers already fit, which saves four commands
  // at each vain try. Both have to agree in the same try.
  player.checkSoon(step, [&] { return ownedHere() == expected && ownedInRealm(player, name) == expected; });
}

// The second character comes to the first.
void meet(Player& player, const std::string& other) {
  player.tell("freeze on");
  player.waitUntil(other + " is in sight", [&] { return NpcSet->SearchName(other.c_str(), -1) != 0; });
}
void comeTo(Player& player, const char* other) {
  // The way to the other character can be taken only when both are playing.
  player.waitUntil("the other one is in the game", [&] { return player.count("playing") == 2; });
  player.tell("freeze on");
  older::comeTo(player, other);
}

// Offers the whole stock of a good: the wait ends when none is left in the bag. A character with
// two stacks of it would wait here in vain, as one tap moves one stack.
void offer(Player& player, const Goods& goods, const std::string& money) {
  player.see("lock");
  player.tap(goods.picture);
  player.tap("add_in");
  player.waitUntil("it is offered", [&] { return carried(goods) == 0; });
  player.fill("money", money);
}
// Nothing can be offered any more once one of them has locked.
void lock(Player& player, int offersSoFar) {
  player.waitFor("older-move-item", offersSoFar);
  player.tap("lock");
}
void lockAndConfirm(Player& player, int offersSoFar) {
  lock(player, offersSoFar);
  // Confirming makes sense only after both locks, so neither client may run ahead here.
  player.waitUntil("both are locked", [] {
    return ::ask(query::TradeState{}).ownLock && ::ask(query::TradeState{}).partnerLock;
  });
  player.tap("confirm");
  player.waitUntilGone("lock");
}
// The menu state changes when the other client taps "giaodich" in `accept`. The request goes
// straight to the shell, without a key. The slot is looked up again for it, as it belongs to the
// figure and not to the name.
void ask(Player& player) {
  player.waitUntil("the other one offers a trade", [] {
    const int slot = NpcSet->SearchName(kFirst, -1);
    return Npc[slot].GetMenuState() == MenuState::kTradeOpen;
  });
  g_pCoreShell->TradeApplyStart(NpcSet->SearchName(kFirst, -1));
}
void accept(Player& player) {
  player.tap("giaodich");
  player.tap("mess");  // the waiting questions
  player.tap("agree");
}

void first(Player& player) {
  meet(player, kSecond);
  const Owned before = ownedHere();
  accept(player);
  offer(player, kPotion, "1500");
  player.checkpoint("goods and money are offered", "lock");
  lockAndConfirm(player, 2);
  // The money offered is paid and the other's received, so the balance is 250 - 1500 = -1250. The
  // other script expects the same numbers with the opposite signs.
  const Owned after = before + Owned{-10, 0, 1, 250 - 1500};
  checkOwned(player, "the potions are traded for a necklace", kFirst, after);

  accept(player);
  // The potions were all given away in the first trade, so another good is offered from here on.
  offer(player, kMana, "99");
  lock(player, 4);
  // This side doesn't confirm. The window goes when the other script cancels, and in the next
  // round when its connection is cut.
  player.waitUntilGone("lock");
  checkOwned(player, "the other one cancels, and everything is back", kFirst, after);

  accept(player);
  offer(player, kMana, "99");
  lock(player, 6);
  player.waitUntilGone("lock");
  checkOwned(player, "the other one's connection is cut, and everything is back", kFirst, after);
  checkAgreement(player);
}

void second(Player& player) {
  comeTo(player, kFirst);
  const Owned before = ownedHere();
  ask(player);
  offer(player, kNecklace, "250");
  // The leading `::` is needed: in this namespace the plain name `ask` is the step that requests a
  // trade, and it hides the query.
  player.waitUntil("the other one has locked", [] { return ::ask(query::TradeState{}).partnerLock; });
  player.checkpoint("the other one's goods and money", "1500");
  lockAndConfirm(player, 2);
  const Owned after = before + Owned{10, 0, -1, 1500 - 250};
  checkOwned(player, "the necklace is traded for potions", kSecond, after);

  ask(player);
  offer(player, kPotion, "5");
  player.waitUntil("the other one has locked", [] { return ::ask(query::TradeState{}).partnerLock; });
  // Cancelled only after the other one has locked, so that a trade already half agreed is undone.
  player.tap("cancel");
  player.waitUntilGone("lock");
  checkOwned(player, "after cancelling everything is back", kSecond, after);

  ask(player);
  offer(player, kPotion, "5");
  player.waitUntil("the other one has locked", [] { return ::ask(query::TradeState{}).partnerLock; });
  // Set after the other one's lock and just before the own, so that the single cut falls on this
  // client's decision.
  player.tell("older-decide-trade cut times 1");
  player.tap("lock");
  player.waitUntilGone("lock");
  player.picture("the connection is cut in the middle of a trade");
  // The box about the lost connection has to be gone and the scene drawn again before the goods
  // can be compared.
  player.waitUntil("the world is shown again",
                   [] { return !g_GameWorld->relinkBox() && g_ScenePlace->isPaint(); });
  checkOwned(player, "after it everything is back", kSecond, after);
  // A trade that ended without its usual close could leave a lock, an open state or the window
  // behind in the client.
  player.check("no trade is left", !::ask(query::TradeState{}).ownLock && nOpenUiState == 0 &&
                                       !g_GameWorld->isOpen(slot::kTrade));
  checkAgreement(player);
}

// ---- A stall

constexpr int kPrice = 700, kPriceInXu = 3;

int xu() { return ::Player[1].m_ItemList.GetEquipmentXu(); }

// Needs the open bag, where the good's picture is tapped. `currency` is the key that chooses
// between money and Xu.
void setPrice(Player& player, const Goods& goods, int price, const char* currency) {
  player.tap(goods.picture);
  player.tap("dinhgia");
  player.fill("amount", std::to_string(price));
  player.tap(currency);
}

void keepStall(Player& player) {
  meet(player, kSecond);
  const Owned before = ownedHere();
  const int xuBefore = xu();
  player.tap("hanhtrang");
  setPrice(player, kNecklace, kPrice, "money");
  setPrice(player, kPotion, kPriceInXu, "xu");
  player.checkpoint("goods with a price", "stall");
  player.tap("stall");
  player.tap("confirm");
  player.checkSoon("the stall is open", [] { return ::Player[1].npc().m_IsStall != 0; });
  player.tap("\\ui\\common\\btn_close_3.spr");  // the bag's
  player.picture("the own stall");
  // Waits for both purchases of the visitor. The potions change nothing in the money, as they cost
  // Xu, so only the necklace's 700 appears here.
  checkOwned(player, "both goods are sold", kFirst, before + Owned{-10, 0, -1, kPrice});
  // The price is for the whole stack: ten potions bring 3 Xu, not 30.
  player.checkSoon("the Xu have arrived", [&] { return xu() == xuBefore + kPriceInXu; });
  player.checkSoon("the empty stall closes", [] { return ::Player[1].npc().m_IsStall == 0; });
}

void visitStall(Player& player) {
  comeTo(player, kFirst);
  const Owned before = ownedHere();
  const int xuBefore = xu();
  player.waitUntil("the other one sells", [] { return Npc[NpcSet->SearchName(kFirst, -1)].m_IsStall != 0; });
  player.tap("Tạp hóa nhỏ");  // its sign
  player.see(kNecklace.picture);
  player.tap("\\ui\\item\\btn_close_big.spr");
  // The stall is opened in two ways, first by its sign and then by its keeper. The first window
  // must be gone, or its picture would pass for the second.
  player.waitUntilGone(kNecklace.picture);
  older::tapFigure(player, kFirst);
  player.checkpoint("another's stall", kNecklace.picture);
  player.tap(kNecklace.picture);
  player.checkpoint("its goods", "buy");
  player.tap("buy");
  checkOwned(player, "the necklace is bought", kSecond, before + Owned{0, 0, 1, -kPrice});
  player.waitUntilGone(kNecklace.picture);
  player.tap(kPotion.picture);
  player.tap("buy");
  // Counted from the start again, so it includes the necklace and its price from the purchase
  // before.
  checkOwned(player, "the potions are bought", kSecond, before + Owned{10, 0, 1, -kPrice});
  player.checkSoon("for Xu", [&] { return xu() == xuBefore - kPriceInXu; });
  player.waitUntilGone(kPotion.picture);
  player.checkSoon("the window of the empty stall closes",
                   [] { return !g_GameWorld->isOpen(slot::kOthersStall); });
}

// ---- Stalls on the web. No window has keys for them.

constexpr int kStallId = 7;
constexpr char kNoAnswer[] = "Không liên lạc được";

// Waiting until the text is gone matters when the same one is expected next: a box left over would
// pass for the new answer.
void closeBox(Player& player, const char* text) {
  player.tap(text);
  player.waitUntilGone(text);
}

void listOnTheWeb(Player& player) {
  player.tell("freeze on");
  const Owned before = ownedHere();
  // The cast to a reference throws if the world is that of another edition.
  auto& world = dynamic_cast<KgameWorldVN&>(*g_GameWorld);
  const auto view = [&] { world.viewplayershopCallback(kStallId, kFirst, "Tạp hóa nhỏ"); };
  player.tap("hanhtrang");
  setPrice(player, kPotion, kPrice, "money");
  player.tap("\\ui\\common\\btn_close_3.spr");
  KuiItemVN::postplayershopCallback(kStallId);
  player.checkpoint("an item is listed on the web", "Đã đăng bán");
  closeBox(player, "Đã đăng bán");

  // A fault is set before the stall is asked for, and the next one replaces it. Each has to end in
  // the same message and without an open window.
  for (const char* fault : {"garbage", "refuse", "cut"}) {
    player.tell(std::string("get-item-player-shop ") + fault);
    view();
    player.see(kNoAnswer);
    player.check(std::string("a clear text after the fault ") + fault, !world.isOpen(slot::kOthersStall));
    closeBox(player, kNoAnswer);
  }
  player.tell("get-item-player-shop slow 3000");
  view();
  // A delay alone is no fault: the stall has to open once the answer comes.
  player.checkpoint("a late answer still shows the stall", kPotion.picture);
  player.tap("\\ui\\item\\btn_close_big.spr");
  player.tell("get-item-player-shop silent");
  view();
  player.checkpoint("no answer at all", kNoAnswer);
  // Ends the silence set above, so that the last comparison meets a realm that answers normally.
  player.tell("behave");
  // Listing on the web leaves the potions in the bag, and the failed answers change nothing
  // either.
  checkOwned(player, "nothing is lost", kFirst, before);
}

const Scenario kWeb{636, "older-web-stalls", {older::inTown(listOnTheWeb)}, Needs::Network};
const Scenario kStalls{
    634, "older-stalls", {older::inTown(keepStall), older::inTown(visitStall, "king", 2, true)}};
const Scenario kTrade{633, "older-trade", {older::inTown(first), older::inTown(second, "king", 2, true)}};

}  // namespace
}  // namespace tour
