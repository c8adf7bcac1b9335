/*
 * Carries out what windows ask about stalls: pricing an item, opening or closing the player's own
 * stall, looking at another's and buying from it. Requests are checked against the local state
 * first, and many refusals tell the player why; what passes goes to the server as a message. The
 * goods of the viewed stall are kept in `g_cSellItem`, which both the purchase and the list for
 * the window read. Bought medicine is also reported to the account in Loot.cpp.
 */
#include "older/world/items/StallRequests.h"

#include "older/world/figures/KNpc.h"
#include "older/world/figures/OwnMoves.h"
#include "older/world/items/ItemLocks.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KSellItem.h"
#include "older/world/items/Loot.h"
#include "older/world/items/Places.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/WalkTo.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr MessageStyle kShopStyle{.kind = 1, .subKind = 1, .third = 1};

bool canSellHere() {
  if (!player().npc().m_FightMode) return true;
  tellPlayer("Trạng thái chiến đấu không thể bày bán!");
  return false;
}

// Null when the item isn't among the goods of the viewed stall, even if its slot in `Item` is
// valid.
const KSellItem::Entry* entryOf(int item) {
  for (int i = 0; i < static_cast<int>(KSellItem::kMost); ++i)
    if (g_cSellItem->saleEntry(i).ItemIndex == item) return &g_cSellItem->saleEntry(i);
  return nullptr;
}

}  // namespace

bool query::answer(const MayOpenStall&) {
  // Riding is checked before fighting, so a player who does both is told about the horse alone.
  if (!own::rides()) return canSellHere();
  tellPlayer("Vui lòng xuống ngựa để bày bán!");
  return false;
}

void request::carryOut(const SetStallPrice& wanted) {
  if (!Item->isSlot(wanted.item)) return;
  KItem& item = Item[wanted.item];
  // Two tests of the lock, because only states from `kUntilLater` upwards are refused as a range;
  // `kByPlayer` is named separately.
  if (item.Bound || item.LockState >= ItemBinding::kUntilLater || item.LockState == ItemBinding::kByPlayer)
    return tellPlayer(coreText("Item_Sell_Error"));
  player().m_itemNotes.set(item.ServerId, ItemNote::Own);
  // The price is entered locally at once, without waiting for the server's answer.
  item.StallPrice = wanted.price;
  item.PriceCurrency = static_cast<uint8_t>(wanted.currency);
  item.KnowsCurrency = true;
  SendClientCmdSetPrice(item.ServerId, wanted.price, item.PriceCurrency);
}

bool request::carryOut(const OpenStall& wanted) {
  KNpc& own = player().npc();
  // Asking to open while the stall is already open closes it, so one button can do both. The
  // result is true only when the request to open was sent.
  if (!wanted.open || own.m_IsStall) {
    SendClientCmdStartTrade(0, "\xCF\xB5\xCD\xB3\xC9\xCC\xB3\xC7");  // "system shop" in GB2312
    return false;
  }
  if (!query::answer(query::MayOpenStall{})) return false;
  if (own.GetMenuState() == MenuState::kTradeOpen)
    KPlayer::TradeApplyClose();  // nobody can trade with a seller
  // The player is stopped and seated before the server hears of the stall.
  halt();
  if (own.m_Doing != Doing::kSit) own::sit(own);
  SendClientCmdStartTrade(1, wanted.name.c_str());
  return true;
}

void request::carryOut(const ViewStall& wanted) {
  if (player().npc().m_IsStall) {
    showBox("Lỗi xem vật phẩm", "Thông báo");
    tellPlayer("Đang bày bán, hãy dọn sạp trước khi xem sạp khác.");
  } else if (Npc->isSlot(wanted.npc)) {
    if (!Npc[wanted.npc].m_IsStall) return tellPlayer("Người này không bày sạp.");
    g_cSellItem->ApplyViewItem(Npc[wanted.npc].m_ID);
  }
}

void request::carryOut(const CloseStallView& wanted) {
  if (wanted.ofLink) {
    g_cSellItem->DeleteLAll(0);
  } else {
    g_cSellItem->DeleteAll(0);
  }
}

bool request::carryOut(const BuyFromStall& wanted) {
  // True doesn't mean that anything was bought: it is also returned when the goods are gone or Xu
  // are short. False means that there is no room in the bag or too little money.
  const KSellItem::Entry* const entry = Item->isSlot(wanted.item) ? entryOf(wanted.item) : nullptr;
  if (!entry) return true;
  const KItem& item = Item[wanted.item];
  const KItemList& items = player().m_ItemList;
  ItemPos place;
  // Finds the cells that the message names as the goal; nothing reserves them in the meantime.
  if (!items.SearchPosition(item.Width, item.Height, &place)) {
    showBox(noRoomText(coreText("MSG_SHOP_NO_ROOM"), item.Width, item.Height));
    return false;
  }
  constexpr int kXu = 2;
  // Currencies 0 and 1 are both paid from the money; 2 is checked against the Xu below.
  if (entry->PriceCurrency < kXu && items.GetEquipmentMoney() < entry->Price) {
    tellPlayer(coreText("MSG_SHOP_NO_MONEY", 0, "%%"), kShopStyle);
    return false;
  }
  if (entry->PriceCurrency == kXu && items.GetEquipmentXu() < entry->Price) {
    tellPlayer("Thue Bang(0%), Ban khong du Xu de mua vat pham!", kShopStyle);
    return true;
  }
  const bool isSent = SendClientCmdPlayerBuy(
      item.ServerId, static_cast<int>(wanted.owner), static_cast<int>(Place::Bag), place.nX, place.nY, 0, 0,
      g_ScenePlace->GetSceneNameAndFocus().mapId, entry->PriceCurrency);
  // Just when the message went out: pieces that nobody asked for would reduce the room for potions
  // until the wait ends.
  if (item.Genre == ItemGenre::kMedicine && isSent) expectMedicine(item.StackCount);
  return true;
}

void request::carryOut(const AskStallCount& wanted) {
  if (wanted.ofLink) {
    SendClientCmdLianCount(static_cast<int>(wanted.owner));
  } else {
    SendClientCmdGetCount(wanted.owner);
  }
}

std::vector<KUiObjAtRegion> query::answer(const StallGoods&) {
  std::vector<KUiObjAtRegion> all;
  for (int i = 0; i < static_cast<int>(KSellItem::kMost); ++i) {
    const KSellItem::Entry& entry = g_cSellItem->saleEntry(i);
    // Index 0 marks an unused entry. Used ones can lie behind it, so the loop goes on.
    if (!entry.ItemIndex) continue;
    const KItem& item = Item[entry.ItemIndex];
    all.push_back({.kind = UiObject::kStallGoods,
                   .index = entry.ItemIndex,
                   .x = entry.Extra[0],
                   .y = entry.Extra[1],
                   .width = item.Width,
                   .height = item.Height,
                   .container = entry.Price});
  }
  return all;
}
