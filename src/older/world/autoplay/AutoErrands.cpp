// What the character does in a town before it goes back to fight.
#include <algorithm>
#include <climits>
#include <cstdlib>
#include <utility>
#include <vector>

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
bool isPayable(const KItem& item) {  // its repair
  return Player[1].m_ItemList.GetEquipmentMoney() >= item.GetRepairPrice();
}
bool isTooDear(const KItem& item, const ItemListEntry& at) { return isDamaged(item, at) && !isPayable(item); }

void leaveShop() {  // the bag has opened beside it
  gameLayer().CloseOpenUI(dialogTag::kNpcShop);
  gameLayer().CloseOpenUI(dialogTag::kBag);
}

void answerQuestion(int option) {
  gameLayer().CloseOpenUI(dialogTag::kQuestion);
  ask(request::ChooseAnswer{option});
}

}  // namespace

void AutoPlay::MHMap() {
  const AutoOptions& options = *autoOptions;
  const KNpc& own = Player[1].npc();
  if (own.m_FightMode || own.m_IsStall || m_isBeingSet || !options.on(Auto::AIFullAutoCK) ||
      options.isRow(Auto::XaPhu, 1))
    return;
  KScenePlaceCVN& town = *g_ScenePlaceVN;
  Errands& todo = m_errands;
  if (std::exchange(autoState->m_nLastSceneId, town.mapId()) != town.mapId()) {
    m_lasting.ready = {};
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
            .driver = options.on(Auto::AIXaPhuCK)};
  }
  if (todo.sell) {
    if (SellItems()) return;
    finish(todo.sell);
  }
  if (todo.store) return work(KScenePlaceCVN::Chest, &AutoPlay::GetSaveItems);
  if (todo.grocer) return work(KScenePlaceCVN::Grocer, &AutoPlay::GetGroceries);
  if (todo.pharmacist) return work(KScenePlaceCVN::Pharmacist, &AutoPlay::GetPharmacy);
  if (todo.reputation) return work(KScenePlaceCVN::Reputation, &AutoPlay::GetReputation);
  if (todo.deposit) return work(KScenePlaceCVN::Chest, &AutoPlay::GetSaveMoney);
  if (!options.on(Auto::AIXaPhuCK)) return;
  constexpr int64_t kPatience = 30'000;
  if (m_lasting.ready.isOver(kPatience, true)) {  // something is missing, or the ride was refused
    if (!m_missing.empty()) tell(m_missing);
    autoState->m_nLastSceneId = 0;
    return;
  }
  if (!todo.driverFound) town.NearestDriver();
  todo.driverFound = true;
  if (todo.driver && m_missing.empty() && town.nearestDriver() >= 0)
    work(town.nearestDriver(), &AutoPlay::GetDriver);
}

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
  return m_errands.asked.askForNext(isJunk, sell);
}

void AutoPlay::GetSaveItems() {
  const AutoOptions& options = *autoOptions;
  if (std::exchange(m_errands.step, 2) == 1) {  // he has just come to the chest
    // Earlier clients accepted larger numbers and sent only the low 32 bits.
    const int password =
        static_cast<int>(std::strtoull(options.text(Auto::AIPassRuongEdit).c_str(), nullptr, 10));
    if (Player[1].isStorageLocked() && password) ask(request::UnlockStorage{password});
    const int amount = options.on(Auto::AIRutTienCK) ? options.number(Auto::AIRutTienEdit) : 0;
    const bool isPoor = Player[1].m_ItemList.GetEquipmentMoney() < inMoney(amount) || findOwnItem(isTooDear);
    if (amount > 0 && isPoor) {
      tell(textf("Auto: Rút tiền: %d vạn !", amount));
      ask(request::MoveMoney{.amount = inMoney(amount)});
    }
  }
  const auto store = [](const KItem& item, const ItemListEntry& at) {
    tell(textf("Auto: Đã chuyển %s vào rương chứa!", translate(item.Name.c_str()).c_str()));
    Player[1].ApplyAutoMoveItem(at.nIdx, at.position(), 1);
  };
  if (!options.on(Auto::AICatDoCK) || !m_errands.asked.askForNext(isStorable, store)) finish(m_errands.store);
}

void AutoPlay::GetSaveMoney() {
  const int kept = inMoney(autoOptions->number(Auto::AICatTienEdit));
  const int deposit = Player[1].m_ItemList.GetEquipmentMoney() - kept;
  // A repair that he can't pay holds him in town.
  const bool savesForRepair = !m_missing.empty() && findOwnItem(isTooDear);
  if (kept > 0 && deposit > 0 && !savesForRepair) {
    tell(textf("Auto: Gửi tiền: %d lượng", deposit));
    ask(request::MoveMoney{.intoStorage = true, .amount = deposit});
  }
  finish(m_errands.deposit);
}

void AutoPlay::GetGroceries() {
  if (!asksForGoods(KScenePlaceCVN::Grocer) || !isOpen(dialogTag::kNpcShop)) return;
  if (autoOptions->on(Auto::AISuaDoCK)) {
    const auto canBeRepaired = [](const KItem& item, const ItemListEntry& at) {
      return isDamaged(item, at) && isPayable(item);
    };
    const auto repair = [](const KItem& item, const ItemListEntry&) { SendClientCmdRepair(item.ServerId); };
    if (m_errands.asked.askForNext(canBeRepaired, repair)) return;
    if (findOwnItem(isTooDear)) tell("Auto: không đủ tiền sửa đồ vui lòng kiểm tra lại");
  }
  if (autoOptions->on(Auto::AIMuaTDPCK) && !NeedNum(4)) buy(kReturnScroll, 1);
  leaveShop();
  finish(m_errands.grocer);
}

void AutoPlay::GetPharmacy() {
  if (!asksForGoods(KScenePlaceCVN::Pharmacist) || !isOpen(dialogTag::kNpcShop) ||
      Player[1].m_ItemList.m_bLockOperation)
    return;
  struct Sort {
    int asked, goods, wanted, missing;  // `asked` is its bit in the step
    bool isLacking;
  };
  std::vector<Sort> sorts;  // for which he hasn't asked yet
  // The sorts share what he can carry by what is wanted, not by what is missing: else the one that he never
  // drinks would take the place of the others, a bit more on each trip.
  int all = 0, room = kMostMedicine - Player[1].m_ItemList.GetLimitItemCountID(ItemGenre::kMedicine);
  for (const int kind : {1, 2, 3}) {
    const int goods = IDNeed(autoOptions->text(kBoughtPotions[kind - 1].name));
    const int asked = 2 << kind, wanted = autoOptions->potionsToBuy(kind), missing = NeedNum(kind);
    if (goods < 0 || wanted < 1) continue;
    all += wanted;
    room += wanted - missing;
    if (!(m_errands.step & asked))
      sorts.push_back({asked, goods, wanted, missing, !bestAtHand(kPotionSorts[kind - 1])});
  }
  std::ranges::stable_partition(sorts, &Sort::isLacking);  // these may need the last free cell
  for (const auto& [asked, goods, wanted, missing, isLacking] : sorts) {
    m_errands.step |= asked;
    const int share = all > room ? std::max(wanted * room / all, 1) : wanted;
    const int payable = affordable(goods);  // half of it: the ride may cost something
    const int count = std::min({missing - (wanted - share), roomForMedicine(), payable - payable / 2});
    if (count < 1) continue;
    buy(goods, count);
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
