/*
 * Carries out what windows ask for: each request is checked against the local items, then mostly
 * sent to the server, whose answer moves the items later. Gifts and crafting materials differ, as
 * their locks are set here at once. Where `carryOut` returns a bool, false means that the request
 * was turned down. The `answer` overloads read the same local lists for windows. Loops over the
 * item list share the one cursor behind `GetFirstItem` and `GetNextItem`, so they must not be
 * nested.
 */
#include "older/world/items/ItemRequests.h"

#include "older/world/figures/KNpc.h"
#include "older/world/items/ItemLocks.h"
#include "older/world/items/ItemWear.h"
#include "older/world/items/KBuySell.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KViewItem.h"
#include "older/world/items/Loot.h"
#include "older/world/items/Places.h"
#include "older/world/items/generator/KItemGenerator.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/KSubWorldSet.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "protocol/older/PlayerItems.h"
#include "protocol/older/SendOlder.h"

namespace {

constexpr char kNotice[] = "Thông báo";

KItemList& items() { return Player[1].m_ItemList; }

// Returns false so that a caller can show the box and turn the request down in one statement.
bool refuse(const std::string& text, const char* title = "") {
  showBox(text, title);
  return false;
}
bool refuseInstead(const std::string& text) {  // of a box that is open
  replaceBox(text);
  return false;
}
bool refuseWithKey(const char* key) { return refuse(coreText(key)); }

// Container 0 stands for none and matches no place, even though some places have no container of
// their own.
Place placeOf(int container) {
  for (const PlaceInfo& info : kPlaces)
    if (info.container && info.container == container) return info.place;
  return Place::None;
}

// A slot number from a window may be out of date or out of range; callers must handle null here,
// and 0 from `idOf`.
KItem* itemAt(int slot) { return Item->isSlot(slot) ? &Item[slot] : nullptr; }
uint32_t idOf(int slot) { return Item->isSlot(slot) ? Item[slot].ServerId : 0; }

// Rooms of the item list that windows name.
constexpr int kBagRoom = infoOf(Place::Bag)->room, kQuickRoom = infoOf(Place::QuickItems)->room,
              kGiveRoom = infoOf(Place::Give)->room;
constexpr int kLastRoom = 15;

// How much the player has of what an item is paid with, and how a lack of it is told.
struct Currency {
  // Compared with `KItem::PriceCurrency`.
  int kind;
  int (*balance)();
  // A key for `coreText`.
  const char* missing;
  int flag;  // -1: the server sells nothing for it
};
// The row for money must stay last, because `currencyOf` falls back to the last row for kinds that
// it doesn't find.
constexpr Currency kCurrencies[] = {
    {2, [] { return items().GetEquipmentXu(); }, "MSG_SHOP_NO_MONEY", 0},
    {3, [] { return player().m_cFuYuan.m_nValue; }, "MSG_SHOP_NO_MONEY", -1},
    {4, [] { return player().m_cRepute.m_nValue; }, "MSG_SHOP_NO_MONEY", -1},
    {5, [] { return player().m_cTask.GetSaveVal(2051); }, "MSG_SHOP_NO_POINT_VD", -1},
    {6, [] { return player().m_cTask.GetSaveVal(TaskValue::kBattlePoints); }, "MSG_SHOP_NO_POINT_TK", 1},
    {0, [] { return items().GetEquipmentMoney(); }, "MSG_TONG_ERROR_NO_MONEY", 0},
};
const Currency& currencyOf(const KItem& item) {
  for (const Currency& currency : kCurrencies)
    if (currency.kind == item.PriceCurrency) return currency;
  return std::end(kCurrencies)[-1];  // money
}

// Looks through all the equipment tables. `ForgeGear` asks this to know how much room a new piece
// may need.
bool canGearBeLarge() {  // whether any takes more than one cell
  return std::ranges::any_of(ItemGen->library.equipment, [](KBPT_Equipment& kind) {
    for (int i = 0; i < kind.count(); ++i)
      if (kind.GetRecord(i)->width > 1 || kind.GetRecord(i)->height > 1) return true;
    return false;
  });
}

void moveUp(Place place) {  // asks the server to move each item there to the first place where it fits
  for (const ItemListEntry* entry = items().GetFirstItem(); entry && entry->nIdx;
       entry = items().GetNextItem())
    if (Place{entry->nPlace} == place)
      player().ApplyAutoMoveItem(entry->nIdx, entry->position(), infoOf(place)->room);
}

// The index means something else for each kind: an entry of `BuySell`, a position among the goods
// of the open shop, or an item slot.
const KItem* itemOf(const KUiObjAtRegion& object) {
  switch (object.kind) {
    case UiObject::kServerItem: return BuySell->GetItemDataByidx(object.index);
    case UiObject::kShopGoods:
      return BuySell->GetItemidx(BuySell->GetItemIndex(player().m_nShopState[0], object.index));
    case UiObject::kItem: return itemAt(object.index);
    default: return nullptr;
  }
}

}  // namespace

// ---- Using and moving

void request::carryOut(const UseItem& wanted) {
  const KUiObjAtRegion& object = wanted.item;
  const Place place = placeOf(object.container);
  // Relies on the order of `Place`: whatever stands from `Bag` to `Companion` is usable, and so
  // are the quick slots.
  const bool usable = place == Place::QuickItems || (place >= Place::Bag && place <= Place::Companion);
  if (object.kind == UiObject::kItem && Item->isSlot(object.index) && usable)
    player().ApplyUseItem(object.index, {.nPlace = static_cast<int>(place), .nX = object.x, .nY = object.y});
}
// `AutoChangeItem` checks the room in the bag and tells the player when there is none, so its
// result isn't needed.
void request::carryOut(const TakeOffGear& wanted) { items().AutoChangeItem(wanted.item); }

bool request::carryOut(const MoveItem& wanted) {
  const KUiObjAtRegion& object = wanted.item;
  // A bad room or slot counts as dealt with: nothing is sent and the player sees no box.
  if (wanted.room < 0 || wanted.room > kLastRoom || !Item->isSlot(object.index)) return true;
  const KItem& item = Item[object.index];
  if (wanted.room == kQuickRoom) {
    if (gameLayer().CheckImmediacyBox(item.Genre, item.DetailType, item.ParticularType))
      return refuse("Phím tắt đã có vật phẩm này!");
    if (KItem::CheckItemInfo(item.Genre, item.DetailType, item.ParticularType, "NoImmediacy"))
      return refuse("Vật phẩm không thể thêm vào phím tắt");
    if (item.Genre == ItemGenre::kEquipment || item.Genre == ItemGenre::kUnusable ||
        item.Genre == ItemGenre::kFusion)
      return refuse("Vật phẩm không thể thêm vào phím tắt!");
  }
  ItemPos target;
  // `target` just proves that there is room. The request below names the room, not the cell.
  if (!items().SearchItemPosition(item.Width, item.Height, &target, wanted.room))
    return refuse(noRoomText(wanted.room == kQuickRoom ? "Phím tắt chỉ có ba ô, hãy tháo bớt một món."
                                                       : "Không tìm thấy vị trí phù hợp!",
                             item.Width, item.Height));
  const ItemPos source{.nPlace = static_cast<int>(placeOf(object.container)), .nX = object.x, .nY = object.y};
  player().ApplyAutoMoveItem(object.index, source, wanted.room);
  // Medicine that goes from a quick slot to the bag was already with the player. It is when it
  // comes from elsewhere, such as the storage, that he is warned about the amount.
  const bool isAtHand = Place{source.nPlace} == Place::Bag || Place{source.nPlace} == Place::QuickItems;
  if (wanted.room == kBagRoom && item.Genre == ItemGenre::kMedicine && !isAtHand)
    warnOfMedicine(item.StackCount);
  return true;
}

void request::carryOut(const PutItem& wanted) {
  const ItemPos target{.nPlace = static_cast<int>(Place::Bag), .nX = wanted.column, .nY = wanted.row};
  // With an empty hand two messages go out in a row, the second without waiting for the first to
  // be confirmed. If something is held already, that is what gets laid down, whatever
  // `wanted.item` says.
  if (!items().m_Hand) {
    const ItemListEntry* const entry = items().entryOf(wanted.item);
    if (!entry) return;
    const ItemPos source = entry->position();
    SendClientCmdMoveItem(&source, &target, 0);  // into the hand
  }
  // Equal positions mean an exchange between the hand and this one cell, as in
  // `KItemList::ExchangeItem`.
  SendClientCmdMoveItem(&target, &target, 0);  // and down there
}

// What lies in a window beside the bag would move or grow there, since equal stacks are joined.
bool request::carryOut(const ArrangeBag&) {
  // The whole list is checked before the first move is requested, so a refusal leaves the bag
  // untouched.
  for (const ItemListEntry* entry = items().GetFirstItem(); entry && entry->nIdx;
       entry = items().GetNextItem())
    if (entry->nLock == ItemLock::kGiven || entry->nLock == ItemLock::kTaken)
      return refuse("Hãy lấy đồ ở cửa sổ bên cạnh về trước khi sắp xếp.", kNotice);
  moveUp(Place::Bag);
  constexpr int64_t kLeast = 500, kMost = 3000;  // one ping may have taken very long, or the clock was set
  // Waits for three pings within the limits: a ping of 50 gives 150, raised to 500; 400 gives
  // 1200; 2000 gives 6000, cut to 3000.
  player().m_arranging.start(std::clamp(3 * int64_t{g_SubWorldSet->m_nPing}, kLeast, kMost));
  return true;
}

void request::carryOut(const ArrangeStorage& wanted) {
  const auto isLarge = [](const KUiObjAtPlace& object) { return object.width > 1 || object.height > 1; };
  // When each item takes a single cell, nothing is sent.
  if (std::ranges::any_of(query::answer(query::Items{wanted.place}), isLarge)) moveUp(wanted.place);
}

bool request::carryOut(const LayItem& wanted) {
  const KUiObjAtRegion& object = wanted.item;
  const int room = wanted.room;
  if (room < 0 || room > kLastRoom || !Item->isSlot(object.index)) return true;
  const KItem& item = Item[object.index];
  ItemPos place;
  // Rooms 12 and 13 are not searched for a free cell, so `place` keeps its defaults for them.
  if (room != 12 && room != 13 && !items().SearchItemPosition(item.Width, item.Height, &place, room))
    return refuse(noRoomText("Không đủ khoảng trống !", item.Width, item.Height), kNotice);
  if (room > 12) return true;
  // The lock also tells `ArrangeBag` that the item lies in a window, and `TakeBackGift` that there
  // is something to take back.
  const int lock = room == kGiveRoom ? ItemLock::kGiven : ItemLock::kTaken;
  items().setLock(object.index, lock);
  // A gift also takes up cells in the grid of its room. The entry in the item list isn't moved,
  // which is how `TakeBackGift` still finds the position in the bag.
  if (room == kGiveRoom) {
    player().ApplyLockItem(object.index, lock);
    items().PlaceItem(place.nX, place.nY, object.index, item.Width, item.Height, room);
  }
  // Two copies of the object, one for where it came from and one for where it is shown now,
  // differing in their coordinates.
  KUiObjAtRegion inBag = object, placed = object;
  placed.x = place.nX;
  placed.y = place.nY;
  gameLayer().upItemDataUi(&inBag, &placed, lock);
  return true;
}

bool request::carryOut(const SplitStack& wanted) {
  const KItem* const item = itemAt(wanted.item);
  if (!item) return false;
  if (items().m_Hand) return refuse("Đang trên tay không tách được!", "Thông báo:");
  // At least one piece must remain: from a stack of 10, up to 9 can be split off.
  if (wanted.count >= item->StackCount) return refuse("Không đủ Vật Phẩm Tách!", "Thông báo:");
  ItemPos place;
  // The new stack needs a place of its own. The search just checks for one; the message carries
  // the item and the count.
  if (!items().SearchPosition(item->Width, item->Height, &place))
    return refuse(noRoomText("Không đủ khoảng trống !", item->Width, item->Height), kNotice);
  SendClientCmdBreak(item->ServerId, wanted.count);
  return true;
}

void request::carryOut(const MergeStacks& wanted) { sendOlder(::MergeStacks{.item = idOf(wanted.item)}); }
void request::carryOut(const ProtectItem& wanted) {
  sendOlder(::ProtectItem{.item = static_cast<uint16_t>(idOf(wanted.item)), .on = wanted.on});
}
void request::carryOut(const SetQuickItem& wanted) { player().ApplyCreateItemRef(wanted.item, wanted.slot); }
void request::carryOut(const ForgetQuickItem& wanted) { KPlayer::ApplyRemoveItemRef(wanted.slot); }
void request::carryOut(const ThrowItem& wanted) {
  // Noted before the request goes out, while the slot still holds the item whose name is needed.
  // Otherwise `ItemNotes::appears` could not recognize it on the ground, and automatic play might
  // pick it up again.
  if (const KItem* const item = itemAt(wanted.item)) player().m_itemNotes.throwsAway(*item);
  player().AutoAwayItem(idOf(wanted.item), wanted.automatic, 0);
}

void request::carryOut(const SetStoragePassword& wanted) { SendClientCPResetCmd(wanted.password); }
void request::carryOut(const ChangeStoragePassword& wanted) {
  SendClientCPChangeCmd(wanted.old, wanted.password);
}
void request::carryOut(const UnlockStorage& wanted) { SendClientCPUnlockCmd(wanted.password); }

// ---- Shops of the server

bool request::carryOut(const BuyGoods& wanted) {
  // The limit for one purchase, not for a stack.
  constexpr int kMostPieces = 100;
  const int shop = player().m_nShopState[0];
  // A negative shop means whichever is open. Goods of a shop that is no longer open are treated as
  // missing.
  const bool isOpen = wanted.shop < 0 || wanted.shop == shop;
  const KItem* const item = isOpen ? BuySell->GetItemidx(BuySell->GetItemIndex(shop, wanted.goods)) : nullptr;
  if (!item) return refuse("Vật phẩm không tồn tại", kNotice);
  const int count = std::max(wanted.count, 1);
  ItemPos place;
  const bool hasCell = items().SearchPosition(item->Width, item->Height, &place);
  // The search may also find a cell outside the bag, which is no use for a purchase. Then a stack
  // that can take the new pieces will do, and its position is sent instead.
  if (!hasCell || Place{place.nPlace} != Place::Bag) {
    const ItemListEntry* const stack = stackFor(*item, count);
    // With `hasCell` there is room somewhere, but not in the bag, so the text leaves out the size
    // of the item.
    if (!stack)
      return refuse(hasCell ? "Hành trang không đủ chỗ trống !pos_equiproom"
                            : noRoomText("Hành trang không đủ chỗ trống", item->Width, item->Height),
                    kNotice);
    place = stack->position();
  }
  if (count > 1 && !item->Stackable) return refuseWithKey("MSG_SHOP_NO_MONEY_COUNT");
  if (count > kMostPieces) return refuse("Chỉ có thể mua tối đa 100 vật phẩm!", kNotice);
  const bool isPotion = item->Genre == ItemGenre::kMedicine;
  // An empty text from `refusalOfMedicine` means that nothing speaks against buying.
  if (const std::string refusal = isPotion ? refusalOfMedicine() : ""; !refusal.empty())
    return refuse(refusal, kNotice);
  const Currency& currency = currencyOf(*item);
  // Must come before the message below, since the flag is part of it and -1 marks currencies that
  // the server doesn't accept.
  if (currency.flag < 0 || item->Price < 1) return refuse("Vật phẩm này không mua được ở đây.", kNotice);
  // Multiplied in 64 bits: 100 pieces at 30,000,000 come to 3,000,000,000, more than a 32-bit int
  // holds.
  if (int64_t{item->Price} * count > currency.balance()) return refuseWithKey(currency.missing);
  const bool isSent =
      SendClientCmdBuy(wanted.goods, static_cast<int>(Place::Bag), place.nX, place.nY, currency.flag,
                       currency.flag, g_ScenePlace->GetSceneNameAndFocus().mapId, count);
  // Medicine is expected just when the order has really been sent; otherwise the count would wait
  // for pieces that never come.
  if (isPotion && isSent) expectMedicine(count);
  return true;
}

bool request::carryOut(const SellItem& wanted) {
  const KItem* const item = itemAt(wanted.item);
  if (!item) return false;
  // For quest items `Tradeable` decides and `Bound` is ignored; for everything else it is the
  // other way round.
  if (item->Genre == ItemGenre::kQuest && item->Tradeable != 1)
    return refuse("Vật phẩm nhiệm vụ không thể bán được");
  if (item->Genre != ItemGenre::kQuest && item->Bound) return refuseInstead(coreText("Item_Sell_Error"));
  SendClientCmdSell(item->ServerId);
  return true;
}

bool request::carryOut(const RepairItem& wanted) {
  const KItem* const item = itemAt(wanted.item);
  if (!item) return false;
  if (item->Genre != ItemGenre::kEquipment)
    return refuseInstead("Trang bị này không thể sửa chữa thông thường được!");
  const int durability = item->Durability;
  // The checks run from the item to the player: undamaged gear needs nothing, gear with 1 or less
  // left is beyond this kind of repair, then come fighting and the price. The money is just
  // compared here, not taken.
  if (durability >= item->GetMaxDurability()) return refuse("Trang bị này chưa cần sửa.");
  if (durability <= 1) return refuse("Không thể sửa chữa, hãy đến Thợ Rèn Thần Bí để sửa.!");
  if (player().npc().m_FightMode) return refuse("Trạng thái chiến đấu không thể sửa chữa trang bị.!");
  const int price = item->GetRepairPrice();
  if (items().GetEquipmentMoney() < price)
    return refuseInstead(textf("Ban can %d luong de sua chua!", price));
  SendClientCmdRepair(item->ServerId);
  return true;
}

void request::carryOut(const OpenMarket& wanted) { SendClientOpenMarket(wanted.shop, wanted.page); }

// ---- Crafting and giving

void request::carryOut(const CraftItem& wanted) {
  SendClientCmdComp(&wanted.materials, wanted.count, wanted.kind, wanted.value);
}
void request::carryOut(const GiveItems& wanted) {
  const KUiGiveInfo& given = wanted.given;
  SendClientCmdGive(given.items, wanted.kind, given.callbackName.c_str(), given.callbackParam.c_str());
}

void request::carryOut(const TakeBackGift& wanted) {
  const KUiObjAtRegion& object = wanted.item;
  const ItemListEntry* const entry = items().entryOf(object.index);
  // An item without a lock isn't in the gift window, so a second request for the same one does
  // nothing.
  if (!entry || !items().getLock(object.index)) return;
  items().setLock(object.index, 0);
  KPlayer::ApplyLockItem(object.index, 0);
  // The entry still has the position in the bag, and this is where the window shows the item
  // again.
  KUiObjAtRegion inBag = itemObject(object.index, entry->position());
  gameLayer().upItemDataUi(&inBag, nullptr, 0);
  // These coordinates come from the request and refer to the gift room, not to the bag.
  items().PickUpItem(object.x, object.y, object.index, object.width, object.height, kGiveRoom);
}

bool request::carryOut(const DismantleItem& wanted) {
  const KItem* const item = itemAt(wanted.item);
  if (!item) return false;
  if (item->Genre != ItemGenre::kEquipment || item->Level < 3 || !item->IsBlue()) {
    tellPlayer("<c=yellow>Chi co trang bi xanh tu cap 3 tro len moi co the phan giai!<c>");
    return false;
  }
  // The first number tells the scripts apart: -1 here, -2 in `ForgeGear`. The item travels as its
  // server number, in a list of ints.
  const KUiPlyerDoscript script{{-1, static_cast<int>(item->ServerId)}};
  SendClientDoScipt(&script);
  return true;
}

bool request::carryOut(const ForgeGear& wanted) {
  // The `DetailType` of the quest items that are counted as pieces below.
  constexpr int kMaterial = 425;
  const auto tell = [](const std::string& text) {
    tellPlayer(text);
    return false;
  };
  ItemPos place;
  // Room is asked for the largest case, because which piece will come isn't known here: 3 x 4
  // cells if any gear is larger than one cell, else a single one.
  const bool isLarge = canGearBeLarge();
  if (!items().SearchPosition(isLarge ? 3 : 1, isLarge ? 4 : 1, &place))
    return tell(isLarge ? "Đang tháo phải đảm bảo có 12 ô trống liền nhau (3 x 4) trong tay nải."
                        : "Hành trang không đủ chỗ!");
  KTabFile table;
  if (!table.Load("\\Settings\\duanzhao.txt"))
    return tell("Bản update không tương thích vui lòng cập nhật bản mới nhất.");
  int cost[2] = {};
  // The offsets skip the leading rows and columns: kind 1 and level 2 read at 3 and 6. The first
  // number is the count of pieces, the second the money.
  table.GetInt2(wanted.kind + 2, wanted.level + 4, cost);
  const auto [pieces, money] = cost;
  if (items().GetEquipmentMoney() < money) return tell("Tien bac khong du:" + std::to_string(money));
  int owned = 0;
  // Adds up all stacks in the bag, so 30 and 25 pieces count as 55. Pieces in the storage don't
  // count.
  for (const ItemListEntry* entry = items().GetFirstItem(); entry && entry->nIdx;
       entry = items().GetNextItem()) {
    const KItem& item = Item[entry->nIdx];
    if (Place{entry->nPlace} == Place::Bag && item.Genre == ItemGenre::kQuest && item.DetailType == kMaterial)
      owned += item.StackCount;
  }
  if (owned < pieces) return tell("Trang bi menh vuot khong du:" + std::to_string(pieces));
  // Sends the choice alone; neither money nor pieces are deducted here.
  const KUiPlyerDoscript script{{-2, wanted.kind, wanted.series, wanted.level}};
  SendClientDoScipt(&script);
  return true;
}

// ---- Queries

std::vector<KUiObjAtPlace> query::answer(const Items& wanted) {
  std::vector<KUiObjAtPlace> objects;
  // For places other than the bag, the list opens with an object for the money there, with the sum
  // in `index`. Callers must not take that for an item slot.
  if (wanted.place != Place::Bag) {
    const auto room = static_cast<size_t>(infoOf(wanted.place)->room);
    objects.push_back({.kind = UiObject::kMoney, .index = items().m_Room[room].m_nMoney});
  }
  for (const ItemListEntry* entry = items().GetFirstItem(); entry && entry->nIdx;
       entry = items().GetNextItem()) {
    const KItem& item = Item[entry->nIdx];
    if (Place{entry->nPlace} == wanted.place && (!wanted.onlyPriced || item.StallPrice > 0))
      objects.push_back({UiObject::kItem, entry->nIdx, entry->nX, entry->nY, item.Width, item.Height});
  }
  return objects;
}

std::vector<KUiObjAtPlace> query::answer(const WornGear& wanted) {
  // Both arrays are read over `kWorn` places, either those of the player or those of the one being
  // looked at.
  const int* const slots = wanted.byOther ? g_cViewItem->ItemIndex.data() : items().m_EquipItem.data();
  std::vector<KUiObjAtPlace> objects;
  for (int place = 0; place < KItemList::kWorn; ++place) {
    const int slot = slots[place];
    // Empty slots get an object too, so the position in the result equals the place on the body,
    // which `y` repeats.
    KUiObjAtPlace& object = objects.emplace_back();
    object = {.kind = slot ? UiObject::kItem : UiObject::kNone, .index = slot, .y = place};
    if (!slot) continue;
    object.width = Item[slot].Width;
    object.height = Item[slot].Height;
  }
  return objects;
}

bool query::answer(const IsUnwearable& wanted) {
  const KItem* const item = itemOf(wanted.item);
  // False also for a missing item and for anything but gear, so windows mark just gear that can't
  // be worn or is broken.
  if (!item || item->Genre != ItemGenre::kEquipment) return false;
  return !items().CanEquip(item, wanted.gear) || isBroken(*item);
}

int query::answer(const CountOfSame& wanted) { return items().GetSameEquipmentItemNum(wanted.item); }
int query::answer(const CountOfGenre& wanted) { return items().GetLimitItemCountID(wanted.genre); }
