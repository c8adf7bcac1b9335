// Requests about items. The server's next message ends the lock that some of them set.
#include "older/world/items/KItem.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "protocol/older/PlayerItems.h"
#include "protocol/older/Requests.h"
#include "protocol/older/SendOlder.h"

namespace {

KItemList& items() { return Player[1].m_ItemList; }

// An id of 0 stands for a slot that holds no item.
uint32_t serverId(int slot) { return Item->isSlot(slot) ? Item[slot].ServerId : 0; }

// Kinds of a compound. Those up to kLastTriple combine three items; most others take a list without gaps.
constexpr int kLastTriple = 3, kWithGaps = 11, kLastList = 12;
// Of these kinds only the first item of the list is sent.
constexpr int kOneItem[] = {13, 15, 16};

// Empty: the list can't be sent.
std::vector<uint32_t> idsOf(const int* slots, int count, int most, bool gapsAllowed) {
  // The upper limit keeps the callers' memcpy within the number of ids they allow for. A count of
  // 0 is refused too, so an empty result can only mean a refusal.
  if (count < 1 || count > most) return {};
  std::vector<uint32_t> ids;
  for (int i = 0; i < count; ++i) {
    // A slot below 1 is a gap. Where gaps are allowed it still takes up its position, so the ids
    // after it don't move forward.
    if (slots[i] < 1 && !gapsAllowed) return {};
    ids.push_back(serverId(slots[i]));
  }
  // The first three slots must differ from each other. Positions past the end get -2 and -3, which
  // no slot can equal, so a list of just slot 5 compares 5, -2, -3 and passes. Gaps read as 0, so
  // two of them among the first three count as equal.
  const auto slotAt = [&](int i) { return i < count ? std::max(slots[i], 0) : -1 - i; };
  const bool differ = slotAt(0) != slotAt(1) && slotAt(0) != slotAt(2) && slotAt(1) != slotAt(2);
  return differ ? ids : std::vector<uint32_t>();
}

// Tells the player why nothing happens, but only if the list is locked.
bool isLocked(const char* refusal) {
  if (items().m_bLockOperation) tellPlayer(refusal);
  return items().m_bLockOperation;
}

}  // namespace

void SendClientCmdMoveItem(const ItemPos* from, const ItemPos* to, int value) {
  // Held back while another request is pending, but sets no lock of its own.
  if (!from || !to || items().m_bLockOperation) return;
  // One extra of each place is sent: the first of the source and the second of the target.
  sendOlder(MoveItem{.from = {from->nPlace, from->nX, from->nY},
                     .to = {to->nPlace, to->nX, to->nY},
                     .fromExtra = from->nExtra1,
                     .toExtra = to->nExtra2,
                     .value = value});
}

void SendClientCmdSell(uint32_t itemId) {
  if (items().m_bLockOperation) return;
  sendOlder(SellItem{.item = itemId, .one = 1});
  // Locked after sending, so a second click sells nothing more until the server has answered.
  items().LockOperation();
}

bool SendClientCmdBuy(int goods, int place, int x, int y, int flag1, int flag2, int mapId, int count) {
  // The goods' number travels as one byte, so 256 would arrive as 0. This is checked before the
  // lock, and false tells the caller that nothing was sent.
  if (goods > UINT8_MAX) {  // the request would name other goods of the shop
    tellPlayer("Vật phẩm này không mua được ở đây.");
    return false;
  }
  if (isLocked("Danh sách vật phẩm bị khoá, không thể mua.")) return false;
  sendOlder(BuyItem{.goods = static_cast<uint8_t>(goods),
                    .place = static_cast<uint8_t>(place),
                    .x = static_cast<uint8_t>(x),
                    .y = static_cast<uint8_t>(y),
                    .flag1 = static_cast<uint32_t>(flag1),
                    .flag2 = static_cast<uint32_t>(flag2),
                    .mapId = static_cast<uint32_t>(mapId),
                    .count = static_cast<uint32_t>(count)});
  items().LockOperation();
  return true;
}

bool SendClientCmdPlayerBuy(uint32_t itemId, int value, int place, int x, int y, int flag1, int flag2,
                            int mapId, int currency) {
  // Respects a pending request, but unlike SendClientCmdBuy doesn't lock the list afterwards.
  if (isLocked("Mạng của bạn có vấn đề, vui lòng chờ!")) return false;
  sendOlder(BuyFromStall{.item = itemId,
                         .value = static_cast<uint32_t>(value),
                         .place = static_cast<uint8_t>(place),
                         .x = static_cast<uint8_t>(x),
                         .y = static_cast<uint8_t>(y),
                         .flag1 = static_cast<uint32_t>(flag1),
                         .flag2 = static_cast<uint32_t>(flag2),
                         .mapId = static_cast<uint32_t>(mapId),
                         .currency = static_cast<uint8_t>(currency)});
  return true;
}

void SendClientCmdBreak(uint32_t itemId, int count) {
  if (items().m_bLockOperation) return;
  sendOlder(SplitItem{.item = itemId, .count = count});
  items().LockOperation();
}

void SendClientCmdStoreMoney(int direction, int amount) {
  if (items().m_bLockOperation) return;
  // The direction goes into takesOut as it is, and no lock follows.
  sendOlder(StoreMoney{.takesOut = static_cast<uint8_t>(direction), .amount = amount});
}

void SendClientCmdRepair(uint32_t itemId) { sendOlder(RepairItem{.item = itemId}); }

void SendClientCmdComp(const ItemCounmd* list, int count, int kind, int value) {
  if (!list) return;
  CompoundItems request{.kind = kind, .value = value};
  // Kinds up to 12 send a checked list, and nothing is sent if the check fails. Kinds 13, 15 and
  // 16 send one item. The others, such as 14, go out without filling in an item.
  if (kind <= kLastList) {
    // Up to kind 3 the caller's count is ignored and three slots are read. For the rest the count
    // may be 1 to 16, and only kind 11 may have gaps.
    const auto ids = idsOf(list->items.data(), kind <= kLastTriple ? 3 : count, 16, kind == kWithGaps);
    if (ids.empty()) return;
    // Copies just the ids there are: five of them are 20 bytes, and the places after them keep
    // their initial value.
    std::memcpy(request.items, ids.data(), ids.size() * sizeof ids[0]);
  } else if (std::ranges::find(kOneItem, kind) != std::end(kOneItem)) {
    request.items[0] = serverId(list->items[0]);
  }
  sendOlder(request);
}

void SendClientCmdRong(const int* slots, int count, int kind) {
  FuseItems request{.kind = kind};
  // The same rule of three for the low kinds, but at most 11 items and no gaps for any kind. A
  // missing list gives no ids and so ends like a refused one.
  const auto ids = slots ? idsOf(slots, kind <= kLastTriple ? 3 : count, 11, false) : std::vector<uint32_t>();
  if (ids.empty()) return;
  std::memcpy(request.items, ids.data(), ids.size() * sizeof ids[0]);
  sendOlder(request);
}

void SendClientAddItem(int shop, int goods, int count) {
  sendOlder(BuyCollectedGoods{.count = static_cast<uint32_t>(count),
                              .shop = static_cast<uint32_t>(shop),
                              .goods = static_cast<uint32_t>(goods)});
}

void SendClientCmdGive(const std::array<int, 24>& slots, int kind, const char* callbackName,
                       const char* callbackParam, int value) {
  // Either text may be null and is then sent empty.
  GiveItems request{.kind = static_cast<uint8_t>(kind),
                    .value = value,
                    .text1 = fixedText<64>(callbackName ? callbackName : ""),
                    .text2 = fixedText<64>(callbackParam ? callbackParam : "")};
  // All 24 places are sent in their order, with 0 for an empty one, so the position of an item is
  // kept.
  for (size_t i = 0; i < slots.size(); ++i) request.items[i] = serverId(slots[i]);
  sendOlder(request);
}
