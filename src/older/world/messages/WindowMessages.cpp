// Trade, shops, and whatever else opens or fills a window.
#include "older/world/figures/KNpc.h"
#include "older/world/figures/NpcFields.h"
#include "older/world/items/KBuySell.h"
#include "older/world/items/KSellItem.h"
#include "older/world/items/KViewItem.h"
#include "older/world/messages/FigurePlace.h"
#include "older/world/messages/OlderDispatch.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/NoticeRecords.h"
#include "older/world/shell/Notices.h"
#include "older/world/shell/PlayerTexts.h"
#include "protocol/older/ItemViews.h"
#include "protocol/older/Login.h"
#include "protocol/older/PlayerValues.h"
#include "protocol/older/Trades.h"
#include "protocol/older/Windows.h"

namespace {

// ---- Trade

void s2cTradeChangeState(const TradeStateChanged& changed) { player().s2cTradeChangeState(changed); }
void s2cTradeMoneySync(const TradeMoneyChanged& changed) { player().s2cTradeMoneySync(changed.value); }
void s2cTradeApplyStart(const TradeRequested& requested) { player().s2cTradeApplyStart(requested); }
// The item list is unlocked after the decision has been handled and whatever its value is, so a
// refused trade does not leave the items locked.
void s2cTradeDecision(const TradeResult& result) {
  player().s2cTradeDecision(result.value);
  player().m_ItemList.UnlockOperation();
}
// The order of the arguments matters: both locks come first, then both confirmations, and the
// player's own comes before the partner's each time.
void s2cTradePressOkSync(const TradeLocks& locks) {
  player().m_Trade.SetTradeState(locks.ownLock, locks.partnerLock, locks.ownOk, locks.partnerOk);
}

// Applies to each figure that can be found, but the texts about opening and closing are for the
// player's own figure. SetMenuState must stay last, since the closing text depends on the state
// before the change.
void s2cNpcSetMenuState(const MenuStateChanged& changed, const Message& message) {
  KNpc* const npc = figureOf(changed.npc);
  if (!npc) return;
  if (isOwnFigure(*npc)) {
    if (changed.state == MenuState::kTradeOpen) tellPlayer(coreText("MSG_TRADE_STATE_OPEN"));
    // This still reads the old state. Going from kTradeOpen to kNone reports a closed trade, while
    // going to kNone from another state says nothing.
    if (changed.state == MenuState::kNone && npc->GetMenuState() == MenuState::kTradeOpen)
      tellPlayer(coreText("MSG_TRADE_STATE_CLOSE"));
  }
  // The text is whatever follows the fixed record. If nothing follows, SetMenuState gets a null
  // pointer with length 0 rather than an empty string.
  const std::string text(message.text(sizeof changed));
  npc->SetMenuState(changed.state, text.empty() ? nullptr : text.c_str(), static_cast<int>(text.size()));
}

// ---- Shops, stalls, what others wear

void OpenSaleBox(const OpenShop& shop) { BuySell->OpenCSale(shop.value); }
void OpenMarketBox(const OpenMarket& shop) { BuySell->OpenCMarket(shop.value); }
void s2csyncitemshop(const ShopTextChanged& changed) {
  // The string behind c_str is a temporary that lives until this call returns.
  BuySell->SetShopItemInfo(changed.shop, changed.column, changed.text.text().c_str());
}

// The second argument separates the first view, 0, from a later update, 1. The stall functions
// below keep to the same values.
void s2cViewEquip(const Message& message) { g_cViewItem->GetData(message, 0); }
void s2cViewUpdateEquip(const Message& message) { g_cViewItem->GetData(message, 1); }
void s2cViewSellItem(const Message& message) { g_cSellItem->GetData(message, 0); }
void s2cViewUpdateItem(const Message& message) { g_cSellItem->GetData(message, 1); }
void SyncViewlianitem(const Message& message) {
  // The text tells the player that the link is no longer valid; it appears when GetDataL returns
  // false.
  if (!g_cSellItem->GetDataL(message, 0)) tellPlayer("Liên kết: Liên kết này đã hết hiệu lực!");
}
void s2cGetCouunt(const StallItemCount& count) { g_cSellItem->Check(count.count, count.item); }
void s2cShopName(const StallNamed& named) {
  // A name for a figure that is not known here is dropped.
  if (KNpc* const npc = figureOf(named.npc)) npc->SetstrInfo(NpcText::kStall, named.name.text());
}

// ---- Windows that need no more than a notice

template <class Notice, class Record>
void opens(const Record&) {
  // The record goes unread: its type merely ties the instance to a message, and the notice is sent
  // with its default values.
  notify(Notice{});
}
// Each alias is a pointer to one instance of the template, which lets the table below use it like
// a handwritten function.
constexpr auto OpenStoreBox = opens<notice::StorageOpens, OpenStorage>;
constexpr auto OpenTremble = opens<notice::CompoundOpens, OpenCompound>;
constexpr auto OpenWenGang = opens<notice::CraftingOpens, OpenEngraving>;
void s2copenduanzhao(const OpenForge& forge) { notify(notice::SmithOpens{forge.value}); }

// No window shows these notices.
constexpr auto OpenResetPass = opens<notice::PasswordReset, OpenPasswordReset>;
constexpr auto SyncPKValue = opens<notice::PkValue, PkValueShown>;
constexpr auto Openstone = opens<notice::StoneOpens, OpenStones>;
void s2copenvipdazao(const OpenVipForge& forge) { notify(notice::VipSmithOpens{forge.kind, forge.value}); }

// ---- Windows that ask for something

void OpenStringUI(const OpenTextInput& input) {
  // Just the low byte of the kind is passed on, so 0x0102 arrives as 2.
  KUiGetStringParam asked{.title = input.title.text(),
                          .firstText = input.text.text(),
                          .secondText = input.text2.text(),
                          .kind = input.kind & 0xFF};
  notify(notice::AskText{asked, input.limit});
}

void GiftDT(const OpenReward& reward) {
  KUiReward asked{.values = {reward.values[0], reward.values[1], reward.values[2]},
                  .title = reward.title.text()};
  notify(notice::AskReward{asked});
}

// During a trade the request is dropped before anything is touched. Otherwise the room for given
// items is emptied before the notice goes out, so the window does not start with items left from
// an earlier use.
void SyncGive(const OpenGive& give) {
  if (player().CheckTrading()) return;
  player().m_ItemList.ClearRoom(infoOf(Place::Give)->room);
  KUiGiveInfo asked{.title = give.title.text(),
                    .text = give.text.text(),
                    .callbackName = give.callback.text(),
                    .callbackParam = give.callback2.text()};
  notify(notice::GiveOpens{asked, give.kind});
}

void s2copenjindutiao(const OpenProgress& progress) {
  // The four texts keep a fixed order: the separate text field comes first, then the three of the
  // array.
  KUiJinDuTiaoInfo asked{.title = progress.title.text(),
                         .id = progress.request,
                         .seconds = progress.seconds,
                         .texts = {progress.text.text(), progress.texts[0].text(), progress.texts[1].text(),
                                   progress.texts[2].text()}};
  notify(notice::Progress{asked});
}

// ---- Rankings

void LadderList(const RankingsListed& listed, const Message& message) {
  // A count outside 1 to 37 drops the whole list instead of shortening it: 37 is shown, 38 sends
  // no notice. The test also keeps a negative count from turning into a huge size in the cast
  // below.
  constexpr int kMost = 37;
  if (listed.count < 1 || listed.count > kMost) return;
  std::vector<KRankIndex> rankings;
  // The ids follow directly after the fixed record, and each is narrowed to 16 bits.
  for (const auto& id : message.list<RankingId>(sizeof listed, static_cast<size_t>(listed.count)))
    rankings.push_back({.ID = static_cast<uint16_t>(id.value)});
  notify(notice::RankingIndex{rankings});
}

// The number of entries comes from the array in the record, so the notice has the same length each
// time, and entries with an empty name are passed on too.
void LadderResult(const RankingReceived& received) {
  std::vector<KRankMessage> entries(std::size(received.entries));
  for (size_t i = 0; i < entries.size(); ++i) {
    const RankingReceived::Entry& entry = received.entries[i];
    const std::string_view name = rawText(entry.name.bytes);
    // Copies the characters without a closing zero, so readers must rely on TextLength. The count
    // comes from the name alone, which means Text has to be at least as long as the name field of
    // the record.
    name.copy(entries[i].Text, name.size());
    entries[i].TextLength = static_cast<uint16_t>(name.size());
    // Kept as a signed byte, so a byte of 0xFF counts as -1.
    entries[i].Mark = static_cast<int8_t>(entry.change);
    entries[i].Value = entry.value;
  }
  notify(notice::Ranking{static_cast<uint32_t>(received.ranking), entries});
}

// These functions read the message themselves.
template <class Record>
constexpr OlderHandler whole(void (*handle)(const Message&)) {
  // Builds the row by hand for functions that take the raw message. The size starts as that of the
  // record, a variable record replaces it with kVariable, and kSize, where the record declares
  // one, has the last word.
  OlderHandler row{.id = static_cast<uint8_t>(Record::kId), .size = sizeof(Record), .handle = handle};
  if constexpr (VariableRecord<Record>) row.size = OlderHandler::kVariable;
  if constexpr (requires { Record::kSize; }) row.size = Record::kSize;  // with what follows the record
  return row;
}

// Ties each record type to its function; the functions above are reached through these rows.
// onOlder is for those that take a decoded record, with or without the message, and whole is for
// those that take the message alone.
constexpr OlderHandler kRows[] = {
    onOlder<TradeStateChanged, s2cTradeChangeState>(), onOlder<MenuStateChanged, s2cNpcSetMenuState>(),
    onOlder<TradeMoneyChanged, s2cTradeMoneySync>(), onOlder<TradeResult, s2cTradeDecision>(),
    onOlder<TradeLocks, s2cTradePressOkSync>(), onOlder<TradeRequested, s2cTradeApplyStart>(),
    onOlder<OpenShop, OpenSaleBox>(), onOlder<OpenMarket, OpenMarketBox>(),
    onOlder<ShopTextChanged, s2csyncitemshop>(), whole<EquipmentShown>(s2cViewEquip),
    whole<EquipmentUpdated>(s2cViewUpdateEquip), whole<StallShown>(s2cViewSellItem),
    whole<StallUpdated>(s2cViewUpdateItem), whole<LinkedItem>(SyncViewlianitem),
    onOlder<StallItemCount, s2cGetCouunt>(), onOlder<StallNamed, s2cShopName>(),
    onOlder<OpenStorage, OpenStoreBox>(), onOlder<OpenPasswordReset, OpenResetPass>(),
    onOlder<OpenCompound, OpenTremble>(), onOlder<PkValueShown, SyncPKValue>(),
    onOlder<OpenEngraving, OpenWenGang>(), onOlder<OpenStones, Openstone>(),
    onOlder<OpenForge, s2copenduanzhao>(), onOlder<OpenVipForge, s2copenvipdazao>(),
    onOlder<OpenTextInput, OpenStringUI>(), onOlder<OpenReward, GiftDT>(), onOlder<OpenGive, SyncGive>(),
    onOlder<OpenProgress, s2copenjindutiao>(), onOlder<RankingsListed, LadderList>(),
    onOlder<RankingReceived, LadderResult>(),
    // Without effect
    ignoredOlder(202, 25),   // s2cplyerguzicallback
    ignoredOlder(209, 25),   // s2cSyncSuperShop
    ignoredOlder(211, 308),  // s2citemdatashop
};

}  // namespace

// The span does not own the rows. It stays valid because kRows exists for the whole run of the
// program.
extern const std::span<const OlderHandler> kWindowMessages = kRows;
