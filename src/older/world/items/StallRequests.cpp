// Stalls: the player's own and those of others.
#include "older/world/figures/KNpc.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KSellItem.h"
#include "older/world/items/Places.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Calls.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Records.h"

namespace {

KPlayer& player() { return Player[1]; }

constexpr MessageStyle kShopStyle{.kind = 1, .subKind = 1, .third = 1};

int setPrice(KUiObjAtRegion* object, int price, int currency) {
  if (!object || !Item->isSlot(object->index)) return 1;
  KItem& item = Item[object->index];
  if (item.Bound || item.LockState >= 1) return 1;
  item.StallPrice = price;
  item.PriceCurrency = static_cast<uint8_t>(currency);
  SendClientCmdSetPrice(item.ServerId, price, item.PriceCurrency);
  return 1;
}

int openStall(const char* title, int open) {
  KNpc& own = player().npc();
  if (own.m_RideHorse) {
    KItemList::ClientShowMsg("Vui lòng xuống ngựa để bày bán!", 1);
    return 0;
  }
  if (own.m_FightMode) {
    KItemList::ClientShowMsg("Trạng thái chiến đấu không thể bày bán!", 1);
    return 0;
  }
  if (own.m_Doing != Doing::kSit) {
    own.SendSerCommand(NPCCMD::Sit);
    SendClientCmdSit(1);
  }
  if (!open || own.m_IsStall) {
    SendClientCmdStartTrade(0, "ÏµÍ³ÉÌ³Ç");  // "system shop", damaged by a conversion
    return 0;
  }
  SendClientCmdStartTrade(1, title);
  return 1;
}

int viewStall(int, int npc) {
  if (player().npc().m_IsStall) {
    ccMessageBox_new("Lỗi xem vật phẩm", "Thông báo", false, 1);
  } else if (Npc->isSlot(npc)) {
    g_cSellItem->ApplyViewItem(Npc[npc].m_ID);
  }
  return 1;
}

int closeView(int, int link) {
  if (link) {
    g_cSellItem->DeleteLAll(0);
  } else {
    g_cSellItem->DeleteAll(0);
  }
  return 1;
}

const KSellItem::Entry* entryOf(int item) {
  for (int i = 0; i < static_cast<int>(KSellItem::kMost); ++i)
    if (g_cSellItem->saleEntry(i).ItemIndex == item) return &g_cSellItem->saleEntry(i);
  return nullptr;
}

int buy(KUiObjAtRegion* goods, int value) {
  if (!goods || goods->kind != UiObject::kStallGoods || !Item->isSlot(goods->index)) return 1;
  const KItem& item = Item[goods->index];
  const KSellItem::Entry* const entry = entryOf(goods->index);
  if (!entry) return 1;
  const KItemList& items = player().m_ItemList;
  ItemPos place;
  if (!items.SearchPosition(item.Width, item.Height, &place)) {
    ccMessageBox_new(coreText("MSG_SHOP_NO_ROOM").c_str(), "", false, 1);
    return 0;
  }
  if (Place{place.nPlace} != Place::Bag) {
    tellPlayer(coreText("MSG_SHOP_NO_ROOM"), kShopStyle);
    return 0;
  }
  constexpr int kXu = 2;
  if (entry->PriceCurrency < kXu && items.GetEquipmentMoney() < entry->Price) {
    tellPlayer(coreText("MSG_SHOP_NO_MONEY", 0, "%%"), kShopStyle);
    return 0;
  }
  if (entry->PriceCurrency == kXu && items.GetEquipmentXu() < entry->Price) {
    tellPlayer("Thue Bang(0%), Ban khong du Xu de mua vat pham!", kShopStyle);
    return 1;
  }
  SendClientCmdPlayerBuy(item.ServerId, value, static_cast<int>(Place::Bag), place.nX, place.nY, 0, 0,
                         g_ScenePlace->GetSceneNameAndFocus().mapId, entry->PriceCurrency);
  return 1;
}

int openMarket(int page, int value) {
  SendClientOpenMarket(value, page);
  return 1;
}

constexpr CallRow kRequests[] = {
    row<setPrice>(Request::SetStallPrice), row<openStall>(Request::OpenStall),
    row<viewStall>(Request::ViewStall),    row<closeView>(Request::CloseStallView),
    row<buy>(Request::BuyFromStall),       row<openMarket>(Request::OpenMarket),
};

int stallGoods(KUiObjAtRegion* out, int capacity) {
  if (!out) return g_cSellItem->GetCount();
  int count = 0;
  for (int i = 0; i < static_cast<int>(KSellItem::kMost) && count < capacity; ++i) {
    const KSellItem::Entry& entry = g_cSellItem->saleEntry(i);
    if (!entry.ItemIndex) continue;
    const KItem& item = Item[entry.ItemIndex];
    out[count++] = {.kind = UiObject::kStallGoods,
                    .index = entry.ItemIndex,
                    .x = entry.Extra[0],
                    .y = entry.Extra[1],
                    .width = item.Width,
                    .height = item.Height,
                    .container = entry.Price};
  }
  return count;
}

int stallCount(int number, int ofLink) {
  if (ofLink) {
    SendClientCmdLianCount(number);
  } else {
    SendClientCmdGetCount(static_cast<uint32_t>(number));
  }
  return 0;
}

constexpr CallRow kQueries[] = {row<stallGoods>(Query::StallGoods), row<stallCount>(Query::StallCount)};

}  // namespace

extern const std::span<const CallRow> kStallRequests = kRequests;
extern const std::span<const CallRow> kStallQueries = kQueries;
