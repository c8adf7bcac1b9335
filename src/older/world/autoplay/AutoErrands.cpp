// What the character does in a town before it goes back to fight.
#include <algorithm>
#include <climits>
#include <cstdlib>
#include <utility>

#include "core/text/Translate.h"
#include "older/world/autoplay/AutoPlay.h"
#include "older/world/autoplay/KScenePlaceCVN.h"
#include "older/world/autoplay/OwnItems.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/KBuySell.h"
#include "older/world/items/Loot.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/AskedSwitch.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/DialogTags.h"
#include "older/world/shell/GameLayer.h"

namespace {

constexpr int kBag = static_cast<int>(Place::Bag);
constexpr int kTenThousand = 10'000;
constexpr int kReturnScroll = 16;  // its place in the grocer's shop

int inMoney(int64_t tenThousands) {
  return static_cast<int>(std::min<int64_t>(tenThousands * kTenThousand, INT_MAX));
}

int moneyToStore() {
  const int kept = inMoney(autoOptions->number(Auto::AICatTienEdit));
  const bool stores = autoOptions->on(Auto::AICatTienCK) && kept > 0;
  return stores ? std::max(Player[1].m_ItemList.GetEquipmentMoney() - kept, 0) : 0;
}

void buy(int goods, int count) { SendClientCmdBuy(goods, kBag, 0, 0, 0, 0, g_ScenePlaceVN->mapId(), count); }

int affordable(int goods) {  // pieces
  constexpr int kMoney = 0;
  const KItem* const item = BuySell->GetItemidx(BuySell->GetItemIndex(Player[1].m_nShopState[0], goods));
  if (!item || item->Price < 1 || item->PriceCurrency != kMoney) return INT_MAX;
  return Player[1].m_ItemList.GetEquipmentMoney() / item->Price;
}

bool isStorable(const KItem& item, const ItemListEntry& at) {
  ItemPos place;
  return isInBag(at) && item.Genre == ItemGenre::kEquipment &&
         Player[1].m_ItemList.SearchItemPosition(item.Width, item.Height, &place, 1);
}

bool isDamaged(const KItem& item, const ItemListEntry& at) {
  return item.Durability != -1 && item.Durability < item.GetMaxDurability() &&
         std::ranges::count(Player[1].m_ItemList.m_EquipItem, at.nIdx) > 0;
}
bool canBeRepaired(const KItem& item, const ItemListEntry& at) {
  return isDamaged(item, at) && Player[1].m_ItemList.GetEquipmentMoney() >= item.GetRepairPrice();
}
int64_t missingForRepairs() {  // of all that he wears
  int64_t missing = -int64_t{Player[1].m_ItemList.GetEquipmentMoney()};
  findOwnItem([&](const KItem& item, const ItemListEntry& at) {
    if (isDamaged(item, at)) missing += item.GetRepairPrice();
    return false;
  });
  return std::max<int64_t>(missing, 0);
}

void leaveShop() {  // the bag has opened beside it
  gameLayer().CloseOpenUI(dialogTag::kNpcShop);
  gameLayer().CloseOpenUI(dialogTag::kBag);
}

// The player sells, stores or buys something himself.
bool isPlayerBusy() {
  constexpr int kWindows[] = {dialogTag::kBag, dialogTag::kStorage, dialogTag::kNpcShop,
                              dialogTag::kOthersStall};
  return gameLayer().isPlayerHere() &&
         std::ranges::any_of(kWindows, [](int tag) { return gameLayer().CheckOpenUI(tag); });
}

void answerQuestion(int option) {
  gameLayer().CloseOpenUI(dialogTag::kQuestion);
  ask(request::ChooseAnswer{option});
}

}  // namespace

void AutoPlay::MHMap() {
  const AutoOptions& options = *autoOptions;
  const KNpc& own = Player[1].npc();
  if (own.m_FightMode || own.m_IsStall || m_isBeingSet) return;
  if (!options.on(Auto::AIFullAutoCK) || options.isRow(Auto::XaPhu, 1)) return waitInTown();
  KScenePlaceCVN& town = *g_ScenePlaceVN;
  Errands& todo = m_errands;
  const bool leaves = options.on(Auto::AIXaPhuCK);
  const bool isNewVisit = std::exchange(autoState->m_nLastSceneId, town.mapId()) != town.mapId();
  if (std::exchange(m_wasSet, false) || isNewVisit) {
    m_lasting.toldMissing = {};
    const auto isOn = [&](Auto option) { return options.on(option); };
    const bool hasChest = town.hasService(KScenePlaceCVN::Chest);
    todo = {.sell = options.on(Auto::AIBanRacCK),
            .store = hasChest && (options.on(Auto::AICatDoCK) || options.on(Auto::AIRutTienCK)),
            .deposit = hasChest && options.on(Auto::AICatTienCK),
            .grocer = town.hasService(KScenePlaceCVN::Grocer) &&
                      (options.on(Auto::AISuaDoCK) || options.on(Auto::AIMuaTDPCK)),
            .pharmacist = town.hasService(KScenePlaceCVN::Pharmacist) &&
                          std::ranges::any_of(kBoughtPotions, isOn, &BoughtPotion::buys),
            .reputation =
                options.on(Auto::AINhanDVCK) && town.IsCity() && town.hasService(KScenePlaceCVN::Reputation),
            .driver = leaves};
    // An update may have renamed the one that he has chosen.
    if (std::ranges::any_of(kBoughtPotions, [&](const BoughtPotion& potion) {
          return options.on(potion.buys) && options.text(potion.name).empty();
        }))
      tell("Auto: Loại bình cần mua còn trống, hãy mở thiết lập!");
  }
  if (todo.sell) {
    if (SellItems()) return;
    finish(todo.sell);
  }
  const bool needsChest = takesMoney() || (options.on(Auto::AICatDoCK) && findOwnItem(isStorable));
  if (todo.store && todo.step == 0 && !needsChest) finish(todo.store);
  if (todo.store) return work(KScenePlaceCVN::Chest, &AutoPlay::GetSaveItems);
  if (todo.grocer) return work(KScenePlaceCVN::Grocer, &AutoPlay::GetGroceries);
  if (todo.pharmacist) return work(KScenePlaceCVN::Pharmacist, &AutoPlay::GetPharmacy);
  if (todo.reputation) return work(KScenePlaceCVN::Reputation, &AutoPlay::GetReputation);
  if (todo.deposit && todo.step == 0 && moneyToStore() == 0) finish(todo.deposit);
  if (todo.deposit) return work(KScenePlaceCVN::Chest, &AutoPlay::GetSaveMoney);
  if (isBagFull() && !std::exchange(m_lasting.bagStaysFull, true))
    tell("Auto: Hành trang vẫn đầy, sẽ không nhặt thêm đồ!");
  if (!leaves) return waitInTown();
  if (!todo.driverFound) town.NearestDriver();
  todo.driverFound = true;
  if (town.nearestDriver() < 0) return waitInTown();
  // While the player is present, it doesn't ask again: he may be reading why the ride was refused.
  constexpr int64_t kUnanswered = 30'000;
  if (m_lasting.afterRide.isOver(kUnanswered, !todo.driver && !gameLayer().isPlayerHere()))
    todo.driver = true;
  if (todo.driver && !staysInTown()) work(town.nearestDriver(), &AutoPlay::GetDriver);
}

bool AutoPlay::takesMoney() const {
  constexpr size_t kStorage = 1;
  return autoOptions->on(Auto::AIRutTienCK) && autoOptions->number(Auto::AIRutTienEdit) &&
         Player[1].m_ItemList.m_Room[kStorage].m_nMoney > 0 && m_moneyTakenBy != Player[1].m_dwPlayerID;
}

// In the field, what is still missing would send him back at once.
bool AutoPlay::staysInTown() {
  constexpr int64_t kAnswered = 2000;  // what it has bought may still be on its way
  if (m_pause) return true;            // nothing is looked at meanwhile
  std::string_view& told = m_lasting.toldMissing;
  if (m_missing.empty()) told = {};
  if (m_lasting.missing.isOver(kAnswered, m_missing != told)) {
    told = m_missing;
    tell("Auto: Ở lại thành, " + std::string(told) + "!");
  }
  return !m_missing.empty() || isPlayerBusy();
}

// It has nothing left to do there, and no leave to go out.
void AutoPlay::waitInTown() { staysInTown(); }

void AutoPlay::work(int service, void (AutoPlay::*errand)()) {
  Player[1].npc().m_TargetNpc = 0;
  if (m_errands.step == 0) {
    if (g_ScenePlaceVN->RunningToPos(service)) return;
    gameLayer().CloseOpenUI(dialogTag::kQuestion);  // somebody else's
    gameLayer().CloseOpenUI(dialogTag::kNpcShop);
    m_errands.step = 1;
  }
  (this->*errand)();
}

void AutoPlay::finish(uint8_t& pending) {
  pending = 0;
  m_errands.step = 0;
  m_errands.asked = {};
}

// Merchants ask what the player wants, or open their shop at once.
bool AutoPlay::asksForGoods(int service) {
  if (m_errands.step == 1 && gameLayer().CheckOpenUI(dialogTag::kNpcShop)) m_errands.step = 2;
  if (m_errands.step != 1) return true;
  if (!talk(service)) return false;
  answerQuestion(0);
  m_errands.step = 2;
  return false;
}

// True: who serves there has asked what the player wants.
bool AutoPlay::talk(int service) {
  if (isOpen(dialogTag::kQuestion)) return true;
  g_ScenePlaceVN->ClickToNpc(service);
  return false;
}

// If it stays closed, the errand begins anew: the player has closed it or led him away.
bool AutoPlay::isOpen(int dialog) {
  constexpr int64_t kPatience = 5000;
  const bool isOpen = gameLayer().CheckOpenUI(dialog);
  if (m_lasting.closedDialog.isOver(longestAnswer(kPatience), !isOpen)) m_errands.step = 0;
  return isOpen;
}

bool AutoPlay::IsInSellList(const char* name) { return isNamed(autoOptions->m_sellNames, name); }

int AutoPlay::SellItems() {
  const auto isJunk = [&](const KItem& item, const ItemListEntry& at) {
    if (!isInBag(at) || item.StallPrice > 0) return false;
    if (IsInSellList(item.Name.c_str())) return true;
    const bool isTaken = !item.Bound && !item.ExpireYear;  // by the merchants
    return isTaken && Player[1].m_itemNotes.isLoot(item.ServerId) && !item.isPrecious() &&
           !KeepTheItem(at.nIdx, 1);
  };
  const auto sell = [](const KItem& item, const ItemListEntry&) { SendClientCmdSell(item.ServerId); };
  return m_errands.asked.askForNext(isJunk, sell, "Auto: Đã bán %s!");
}

void AutoPlay::GetSaveItems() {
  const AutoOptions& options = *autoOptions;
  if (takesMoney()) {
    int64_t amount = options.number(Auto::AIRutTienEdit);
    if (options.on(Auto::AISuaDoCK))  // else he would stay in town with worn gear
      amount += (missingForRepairs() + kTenThousand - 1) / kTenThousand;
    // Earlier clients accepted larger numbers and sent only the low 32 bits.
    const int password =
        static_cast<int>(std::strtoull(options.text(Auto::AIPassRuongEdit).c_str(), nullptr, 10));
    if (Player[1].isStorageLocked() && password) ask(request::UnlockStorage{password});
    tell("Auto: Rút tiền: " + std::to_string(amount) + " vạn !");
    ask(request::MoveMoney{.amount = inMoney(amount)});
    m_moneyTakenBy = Player[1].m_dwPlayerID;
  }
  const auto store = [](const KItem&, const ItemListEntry& at) {
    Player[1].ApplyAutoMoveItem(at.nIdx, at.position(), 1);
  };
  const bool stores = options.on(Auto::AICatDoCK) &&
                      m_errands.asked.askForNext(isStorable, store, "Auto: Đã chuyển %s vào rương chứa!");
  if (!stores) finish(m_errands.store);
}

void AutoPlay::GetSaveMoney() {
  if (const int deposit = moneyToStore(); deposit > 0) {
    tell(textf("Auto: Gửi tiền: %d lượng", deposit));
    ask(request::MoveMoney{.intoStorage = true, .amount = deposit});
    m_moneyTakenBy.reset();
  }
  finish(m_errands.deposit);
}

void AutoPlay::GetGroceries() {
  if (!asksForGoods(KScenePlaceCVN::Grocer) || !isOpen(dialogTag::kNpcShop)) return;
  if (autoOptions->on(Auto::AISuaDoCK)) {
    const auto repair = [](const KItem& item, const ItemListEntry&) { SendClientCmdRepair(item.ServerId); };
    if (m_errands.asked.askForNext(canBeRepaired, repair)) return;
    if (findOwnItem(
            [](const auto& item, const auto& at) { return isDamaged(item, at) && !canBeRepaired(item, at); }))
      tell("Auto: không đủ tiền sửa đồ vui lòng kiểm tra lại");
  }
  if (autoOptions->on(Auto::AIMuaTDPCK) && !NeedNum(4)) buy(kReturnScroll, 1);
  leaveShop();
  finish(m_errands.grocer);
}

void AutoPlay::GetPharmacy() {
  if (!asksForGoods(KScenePlaceCVN::Pharmacist) || !isOpen(dialogTag::kNpcShop) ||
      Player[1].m_ItemList.m_bLockOperation)
    return;
  const auto goodsOf = [&](int kind) { return IDNeed(autoOptions->text(kBoughtPotions[kind - 1].name)); };
  const auto wanted = [&](int kind) {
    return int64_t{goodsOf(kind) >= 0 ? autoOptions->potionsToBuy(kind) : 0};
  };
  const auto missing = [&](int kind) { return wanted(kind) ? NeedNum(kind) : 0; };
  // The kinds share what he can carry by what is wanted, not by what is missing: else the kind that he never
  // drinks would take the place of the others, a bit more on each trip.
  int64_t all = 0;
  int64_t room = kMostMedicine - Player[1].m_ItemList.GetLimitItemCountID(ItemGenre::kMedicine);
  for (int kind = 1; kind <= 3; ++kind) {
    all += wanted(kind);
    room += wanted(kind) - missing(kind);
  }
  while (m_errands.step <= 4) {
    const int kind = m_errands.step++ - 1;
    if (!wanted(kind)) continue;
    const int64_t tooMany = all > room ? wanted(kind) * (all - room) / all : 0;
    const int keptRoom =
        kind < 3 ? std::min(roomForAntidotes(), roomForMedicine() / 2) : 0;  // they come last
    const auto count = static_cast<int>(std::min<int64_t>(
        {missing(kind) - tooMany, roomForMedicine() - keptRoom, affordable(goodsOf(kind))}));
    if (count < 1) continue;
    buy(goodsOf(kind), count);
    return expectMedicine(count);
  }
  leaveShop();
  finish(m_errands.pharmacist);
}

void AutoPlay::GetReputation() {
  if (m_errands.step > 2) return finish(m_errands.reputation);
  if (talk(KScenePlaceCVN::Reputation)) answerQuestion(m_errands.step++);
}

void AutoPlay::GetDriver() {
  const AutoOptions& options = *autoOptions;
  if (m_errands.step == 1) {
    if (!talk(g_ScenePlaceVN->nearestDriver())) return;
    if (!options.isRow(Auto::XaPhu, 2)) {
      answerQuestion(0);
      m_errands.step = 2;
      return;
    }
    answerQuestion(2);
  } else {
    if (!isOpen(dialogTag::kQuestion)) return;
    answerQuestion(options.isRow(Auto::XaPhu, 3) ? 0 : options.isRow(Auto::XaPhu, 4) ? 1 : 2);
  }
  finish(m_errands.driver);
}

int AutoPlay::IDNeed(const std::string& name) {
  constexpr int kElsewhere[] = {0, 1, -2, -2, 2, 3, -2, -2, -2, -2, 4, 6};  // outside the cities
  for (int i = 0;; ++i) {
    const auto text = strCoreInfo.find("BuyItem" + std::to_string(i + 1));
    if (text == strCoreInfo.end()) return -1;
    if (translate(text->second.c_str()) != name) continue;
    if (g_ScenePlaceVN->IsCity()) return i;
    return i < static_cast<int>(std::size(kElsewhere)) ? kElsewhere[i] : -2;
  }
}
