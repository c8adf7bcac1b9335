// What windows ask about the player's items.
#include "older/world/figures/KNpc.h"
#include "older/world/items/ItemLocks.h"
#include "older/world/items/KBuySell.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KViewItem.h"
#include "older/world/items/Places.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Calls.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Records.h"

namespace {

constexpr char kNotice[] = "Thông báo";

KPlayer& player() { return Player[1]; }
KItemList& items() { return Player[1].m_ItemList; }

int refuse(const std::string& text, const char* title = "", bool replace = false) {
  ccMessageBox_new(text.c_str(), title, replace, 1);
  return 0;
}
int refuseWithKey(const char* key) { return refuse(coreText(key)); }

Place placeOf(int container) {
  for (const PlaceInfo& info : kPlaces)
    if (info.container && info.container == container) return info.place;
  return Place::None;
}

// The item that a window's object stands for; null: it is none.
KItem* itemOf(const KUiObjAtRegion* object) {
  return object && object->kind == UiObject::kItem && Item->isSlot(object->index) ? &Item[object->index]
                                                                                  : nullptr;
}

// ---- Using and moving

int useItem(KUiObjAtRegion* object, int container) {
  const Place place = placeOf(container);
  const bool usable = place == Place::QuickItems || (place >= Place::Bag && place <= Place::Companion);
  if (itemOf(object) && usable)
    player().ApplyUseItem(object->index,
                          {.nPlace = static_cast<int>(place), .nX = object->x, .nY = object->y});
  return 1;
}

// Rooms of the item list that windows name.
constexpr int kQuickRoom = infoOf(Place::QuickItems)->room, kGiveRoom = infoOf(Place::Give)->room;
constexpr int kLastRoom = 15;

int moveItem(KUiObjAtRegion* object, int room) {
  if (room < 0 || room > kLastRoom || !object || !Item->isSlot(object->index)) return 1;
  const KItem& item = Item[object->index];
  if (room == kQuickRoom) {
    if (gameLayer().CheckImmediacyBox(item.Genre, item.DetailType, item.ParticularType))
      return refuse("¿ì½ÝÀ¸ÒÑ¾´æÔÚ¸ÃÎïÆ·!");  // damaged by a conversion; it stays so
    if (KItem::CheckItemInfo(item.Genre, item.DetailType, item.ParticularType, "NoImmediacy"))
      return refuse("Vật phẩm không thể thêm vào phím tắt");
    if (item.Genre == ItemGenre::kEquipment || item.Genre == 3 || item.Genre == ItemGenre::kFusion)
      return refuse("Vật phẩm không thể thêm vào phím tắt!");
  }
  ItemPos target;
  if (!items().SearchItemPosition(item.Width, item.Height, &target, room))
    return refuse("Không tìm thấy vị trí phù hợp!");
  const ItemPos source{
      .nPlace = static_cast<int>(placeOf(object->container)), .nX = object->x, .nY = object->y};
  player().ApplyAutoMoveItem(object->index, source, room);
  return 1;
}

// A window takes the item: it is locked until the server has decided.
int lockItem(KUiObjAtRegion* object, int room) {
  if (room < 0 || room > kLastRoom || !object || !Item->isSlot(object->index)) return 1;
  const KItem& item = Item[object->index];
  ItemPos place;
  if (room != 12 && room != 13 && !items().SearchItemPosition(item.Width, item.Height, &place, room))
    return refuse("¿Õ¼ä²»×ã!", kNotice);
  if (room > 12) return 1;
  const int lock = room == kGiveRoom ? ItemLock::kGiven : ItemLock::kTaken;
  items().setLock(object->index, lock);
  if (room == kGiveRoom) {
    player().ApplyLockItem(object->index, lock);
    items().PlaceItem(place.nX, place.nY, object->index, item.Width, item.Height, room);
  }
  KUiObjAtRegion placed = *object;
  placed.x = place.nX;
  placed.y = place.nY;
  gameLayer().upItemDataUi(object, &placed, lock);
  return 1;
}

int splitStack(KUiObjAtRegion* object, int count) {
  const KItem* const item = itemOf(object);
  if (!item) return 0;
  if (items().m_Hand) return refuse("Đang trên tay không tách được!", "Thông báo:");
  if (count >= item->StackCount) return refuse("Không đủ Vật Phẩm Tách!", "Thông báo:");
  ItemPos place;
  if (!items().SearchPosition(item->Width, item->Height, &place))
    return refuse("Không đủ khoảng trống !", kNotice);
  SendClientCmdBreak(item->ServerId, count);
  return 1;
}

// ---- Shops of the server

// How much the player has of what an item is paid with, and how a lack of it is told.
struct Currency {
  int kind;
  int (*balance)();
  const char* missing;
  int flag;  // -1: the server sells nothing for it
};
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

int buy(KUiObjAtRegion* goods, int wanted) {
  constexpr int kMostPieces = 100, kMostMedicine = 50;
  if (!goods || goods->kind != UiObject::kShopGoods) return 1;
  const KItem* const item =
      BuySell->GetItemidx(BuySell->GetItemIndex(player().m_nShopState[0], goods->index));
  if (!item) return refuse("Vật phẩm không tồn tại", kNotice);
  ItemPos place;
  if (!items().SearchPosition(item->Width, item->Height, &place))
    return refuse("Hành trang không đủ chỗ trống", kNotice);
  if (Place{place.nPlace} != Place::Bag)
    return refuse("Hành trang không đủ chỗ trống !pos_equiproom", kNotice);
  const int count = std::max(wanted, 1);
  if (count > 1 && !item->Stackable) return refuseWithKey("MSG_SHOP_NO_MONEY_COUNT");
  if (count > kMostPieces) return refuse("Chỉ có thể mua tối đa 100 vật phẩm!", kNotice);
  const int medicine = items().GetLimitItemCountID(ItemGenre::kMedicine);
  if (item->Genre == ItemGenre::kMedicine && medicine >= kMostMedicine)
    return refuse(textf("Hanh trang co qua nhieu binh duoc pham: %d/50 khong the mua them!", medicine),
                  kNotice);
  if (item->Price < 1) return 1;
  const Currency& currency = currencyOf(*item);
  if (int64_t{item->Price} * count > currency.balance()) return refuseWithKey(currency.missing);
  if (currency.flag >= 0)
    SendClientCmdBuy(goods->index, static_cast<int>(Place::Bag), place.nX, place.nY, currency.flag,
                     currency.flag, g_ScenePlace->GetSceneNameAndFocus().mapId, count);
  return 1;
}

int sell(KUiObjAtRegion* object) {
  const KItem* const item = itemOf(object);
  if (!item) return 0;
  if (item->Genre == ItemGenre::kQuest && !item->Tradeable)
    return refuse("Vật phẩm nhiệm vụ không thể bán được");
  if (item->Genre != ItemGenre::kQuest && item->Bound) return refuse(coreText("Item_Sell_Error"), "", true);
  SendClientCmdSell(item->ServerId);
  return 1;
}

int repair(KUiObjAtRegion* object) {
  const KItem* const item = itemOf(object);
  if (!item) return 0;
  if (item->Genre != ItemGenre::kEquipment)
    return refuse("Trang bị này không thể sửa chữa thông thường được!", "", true);
  const int durability = item->Durability;
  if (durability <= 1 || durability >= item->GetMaxDurability())
    return refuse("Không thể sửa chữa, hãy đến Thợ Rèn Thần Bí để sửa.!");
  if (player().npc().m_FightMode) return refuse("Trạng thái chiến đấu không thể sửa chữa trang bị.!");
  const int price = item->GetRepairPrice();
  if (items().GetEquipmentMoney() < price)
    return refuse(textf("Ban can %d luong de sua chua!", price), "", true);
  SendClientCmdRepair(item->ServerId);
  return 1;
}

// ---- Crafting and giving

int compound(ItemCounmd* list, int kind) {
  if (kind >= 1 && kind <= 3) SendClientCmdComp(list, kind, kind, 0);
  return 1;
}
template <int kind>
int craft(ItemCounmd* list, int count, int value) {
  constexpr int kAtlas = 7;
  SendClientCmdComp(list, count, kind, kind == kAtlas ? value : 0);
  return 1;
}
template <int kind>
int give(KUiGiveInfo* info) {
  if (info) SendClientCmdGive(info->items, kind, info->callbackName.c_str(), info->callbackParam.c_str());
  return 1;
}

int dismantle(const KItem* item) {
  if (!item) return 0;
  if (item->Genre != ItemGenre::kEquipment || item->Level < 3 || !item->IsBlue()) {
    tellPlayer("<c=yellow>Chi co trang bi xanh tren cap 3 moi co the phan giai!<c>");
    return 0;
  }
  const KUiPlyerDoscript script{{-1, static_cast<int>(item->ServerId)}};
  SendClientDoScipt(&script);
  return 1;
}

int forge(const KUiPlyerDoscript& wanted) {
  constexpr int kMaterial = 425;
  const auto tell = [](const std::string& text) {
    KItemList::ClientShowMsg(text.c_str(), 1);
    return 0;
  };
  ItemPos place;
  if (!items().SearchPosition(3, 4, &place))
    return tell("Đang tháo phải đảm bảo có 12 ô trống trong tay nải.");
  KTabFile table;
  if (!table.Load("\\Settings\\duanzhao.txt"))
    return tell("Bản update không tương thích vui lòng cập nhật bản mới nhất.");
  int cost[2] = {};
  table.GetInt2(wanted.values[0] + 2, wanted.values[2] + 4, cost);
  const auto [pieces, money] = cost;
  if (items().GetEquipmentMoney() < money) return tell("Tien bac khong du:" + std::to_string(money));
  int owned = 0;
  for (const ItemListEntry* entry = items().GetFirstItem(); entry && entry->nIdx;
       entry = items().GetNextItem()) {
    const KItem& item = Item[entry->nIdx];
    if (Place{entry->nPlace} == Place::Bag && item.Genre == ItemGenre::kQuest && item.DetailType == kMaterial)
      owned += item.StackCount;
  }
  if (owned < pieces) return tell("Trang bi menh vuot khong du:" + std::to_string(pieces));
  const KUiPlyerDoscript script{{-2, wanted.values[0], wanted.values[1], wanted.values[2]}};
  SendClientDoScipt(&script);
  return 1;
}

int useSmith(void* record, int what) {
  constexpr int kDismantle = -1, kForge = -2;
  if (what == kDismantle) return dismantle(itemOf(static_cast<KUiObjAtRegion*>(record)));
  if (what == kForge) return record ? forge(*static_cast<KUiPlyerDoscript*>(record)) : 0;
  return 1;
}

constexpr CallRow kRequests[] = {
    row<useItem>(Request::UseItem),
    row<buy>(Request::Buy),
    row<sell>(Request::Sell),
    row<repair>(Request::Repair),
    row<splitStack>(Request::SplitStack),
    row<compound>(Request::Compound),
    row<craft<4>>(Request::Distill),
    row<craft<5>>(Request::Forge),
    row<craft<6>>(Request::Enchase),
    row<craft<7>>(Request::Atlas),
    row<give<1>>(Request::Give),
    row<give<2>>(Request::GiveAnything),
    row<give<0>>(Request::CancelGive),
    row<give<3>>(Request::GiveToEnhance),
    row<moveItem>(Request::MoveItem),
    row<useSmith>(Request::UseSmith),
    row<lockItem>(Request::LockItem),
};

// ---- Queries. A null list asks how many records there would be.

template <Place place>
int listItems(KUiObjAtPlace* out, int capacity) {
  constexpr bool kHasMoney = place != Place::Bag;  // its money comes first
  int count = 0;
  const auto add = [&](const KUiObjAtPlace& object) {
    if (out && count >= capacity) return;
    if (out) out[count] = object;
    ++count;
  };
  if constexpr (kHasMoney) {
    const auto room = static_cast<size_t>(infoOf(place)->room);
    add({.kind = UiObject::kMoney, .index = items().m_Room[room].m_nMoney});
  }
  const bool onlyForSale = !out && capacity == 1 && place == Place::Bag;
  if (!out && place == Place::Bag && capacity != 0 && capacity != 1) return 0;
  for (const ItemListEntry* entry = items().GetFirstItem(); entry && entry->nIdx;
       entry = items().GetNextItem()) {
    const KItem& item = Item[entry->nIdx];
    if (Place{entry->nPlace} == place && (!onlyForSale || item.StallPrice > 0))
      add({UiObject::kItem, entry->nIdx, entry->nX, entry->nY, item.Width, item.Height});
  }
  return count;
}

int listWorn(KUiObjAtPlace* out, int value, const int* worn) {
  if (!out || value == 1) return 0;
  for (int place = 0; place < KItemList::kWorn; ++place) {
    const int slot = worn[place];
    out[place] = {.kind = slot ? UiObject::kItem : UiObject::kNone, .index = slot, .y = place};
    if (!slot) continue;
    out[place].width = Item[slot].Width;
    out[place].height = Item[slot].Height;
  }
  return KItemList::kWorn;
}
int ownEquipment(KUiObjAtPlace* out, int value) { return listWorn(out, value, items().m_EquipItem.data()); }
int viewedEquipment(KUiObjAtPlace* out, int value) {
  return listWorn(out, value, g_cViewItem->ItemIndex.data());
}

bool isWornOut(const KItem& item) { return item.Durability == 0 || item.Durability == 1; }

int isUnwearable(KUiObjAtRegion* object, int atPlace) {
  if (!object) return 0;
  const KItem* item = nullptr;
  int place = -1;  // only the requirements count
  if (atPlace) {
    place = object->container;
    if (place < 0 || place >= KItemList::kWorn) return 0;
    item = itemOf(object);
  } else if (object->kind == UiObject::kServerItem) {
    item = BuySell->GetItemDataByidx(object->index);
  } else if (object->kind == UiObject::kShopGoods) {
    item = BuySell->GetItemidx(BuySell->GetItemIndex(player().m_nShopState[0], object->index));
  } else {
    item = itemOf(object);
  }
  if (!item || item->Genre != ItemGenre::kEquipment) return 0;
  return !items().CanEquip(item, place) || isWornOut(*item);
}

int sameEquipment(int kind, int slot) {
  return kind >= 0 && kind <= 8 ? items().GetSameEquipmentItemNum(slot) : 0;
}
int countOfGenre(int, int genre) { return items().GetLimitItemCountID(genre); }

constexpr CallRow kQueries[] = {
    row<listItems<Place::Bag>>(Query::BagItems),   row<listItems<Place::Storage>>(Query::StorageItems),
    row<listItems<Place::Box1>>(Query::BoxItems1), row<listItems<Place::Box2>>(Query::BoxItems2),
    row<listItems<Place::Box3>>(Query::BoxItems3), row<listItems<Place::Companion>>(Query::CompanionItems),
    row<ownEquipment>(Query::Equipment),           row<viewedEquipment>(Query::ViewedEquipment),
    row<isUnwearable>(Query::IsUnwearable),        row<sameEquipment>(Query::SameEquipment),
    row<countOfGenre>(Query::CountOfGenre),
};

}  // namespace

extern const std::span<const CallRow> kItemRequests = kRequests;
extern const std::span<const CallRow> kItemQueries = kQueries;
