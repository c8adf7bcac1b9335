// What the player does with items and things on the ground. The server's answer changes them.
#include "protocol/older/PlayerItems.h"

#include <algorithm>
#include <utility>

#include "core/files/Paths.h"
#include "older/world/autoplay/OwnItems.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/NpcFields.h"
#include "older/world/items/ItemLocks.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemSet.h"
#include "older/world/items/Loot.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/messages/Senders.h"
#include "older/world/objects/KObj.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/WalkTo.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "protocol/older/Objects.h"
#include "protocol/older/SendOlder.h"

namespace {

// Things of the kMine genre count only with a ParticularType from 162 to 165, both ends included;
// a town portal counts whatever its type.
bool isTeleport(const KItem& item) {
  const bool scroll =
      item.Genre == ItemGenre::kMine && item.ParticularType >= 162 && item.ParticularType <= 165;
  return item.Genre == ItemGenre::kTownPortal || scroll;
}

}  // namespace

// ---- Items

int KPlayer::ApplyUseItem(int slot, ItemPos pos) {
  if (isGone(npc())) return 0;
  // A teleport is refused while he follows a way, and the refusal also leaves that way. The thing
  // itself stays unused, so the player has to ask again.
  if (g_fp->isFollowing() && isTeleport(Item[slot])) {
    tellPlayer("Tìm đường đang chạy, không thể sử dụng item này");
    leaveWay();
    return 0;
  }
  if (CheckTrading()) return 0;
  // The request names the cell, where another thing may lie by then. Gear goes by its id.
  if (Place{pos.nPlace} == Place::Bag && Item[slot].Genre != ItemGenre::kEquipment && !m_arranging.isOver()) {
    // Asking again for the same thing adds nothing. The name is kept beside the id because
    // arranging may join the stack to another one, and then the id is gone.
    if (std::ranges::find(m_itemsToUse, Item[slot].ServerId, &ItemToUse::id) == m_itemsToUse.end())
      m_itemsToUse.push_back({Item[slot].ServerId, Item[slot].Name});
    // Counts as accepted, though nothing has been sent yet; useAfterArranging takes it up.
    return 1;
  }
  constexpr int kRefused = 0, kServerDecides = 2;
  // 0 is a refusal and 2 leaves the decision to the server. With any other result the use counts
  // as done and no message goes out from here.
  const int result = m_ItemList.UseItem(slot, pos);
  if (result == kServerDecides)
    sendOlder(UseItem{.place = static_cast<uint8_t>(pos.nPlace),
                      .x = static_cast<uint8_t>(pos.nX),
                      .y = static_cast<uint8_t>(pos.nY),
                      .slot = slot});
  return result != kRefused;
}

void KPlayer::useAfterArranging() {
  if (!m_arranging.isOver()) return;
  // The list is emptied before the loop starts. Whatever is put into m_itemsToUse meanwhile lands
  // in the new list and can't disturb the iteration.
  for (const ItemToUse& wanted : std::exchange(m_itemsToUse, {})) {
    const bool isThere = m_ItemList.SearchID(wanted.id) > 0;  // else it was joined to an equal stack
    useOwnItem(
        [&](const KItem& item) { return isThere ? item.ServerId == wanted.id : item.Name == wanted.name; });
  }
}

// Only asks: nothing changes in the item here, and the result is 1 in every case.
int KPlayer::ApplyLockItem(int slot, int value) {
  const KItem& item = Item[slot];
  sendOlder(LockItem{.lock = static_cast<uint8_t>(value),
                     .item = item.ServerId,
                     .width = item.Width,
                     .height = item.Height});
  return 1;
}

// Respects the lock of the item list but doesn't take it, unlike ThrowAwayItem.
int KPlayer::ApplyAutoMoveItem(int slot, ItemPos from, int room) {
  if (m_ItemList.m_bLockOperation) return 0;
  const KItem& item = Item[slot];
  sendOlder(MoveItemByItself{.place = static_cast<uint8_t>(from.nPlace),
                             .x = static_cast<uint8_t>(from.nX),
                             .y = static_cast<uint8_t>(from.nY),
                             .item = item.ServerId,
                             .room = room,
                             .width = item.Width,
                             .height = item.Height});
  return 1;
}

// Throws what is in the hand. The tests run from the general to the particular: list locked,
// trade, empty hand, bound item, insured item. The first that fails ends it with 0.
int KPlayer::ThrowAwayItem() {
  if (m_ItemList.m_bLockOperation) return 0;
  if (CheckTrading()) {
    tellPlayer("Dang giao dich, cam vut bo!");
    return 0;
  }
  if (m_ItemList.m_Hand <= 0) return 0;
  const KItem& item = Item[m_ItemList.m_Hand];
  if (item.Bound && !_gameGlobalSet->ThrowAwayItem) {
    tellPlayer("Thong bao: (Gioi han thoi gian/Rang buoc) Cam vut bo!");
    return 0;
  }
  if (item.LockState) {
    tellPlayer("Trang bị đính bảo hiểm không thể ném ra ngoài !");
    return 0;
  }
  const bool automatic = playsByItself();
  // The message doesn't name the thing in the hand: its item field carries the character's own id
  // during automatic play and 0 otherwise.
  sendOlder(ThrowItem{.item = automatic ? npc().m_ID : 0,
                      .kind = automatic ? unoffered().m_cAutoThrowKind : uint8_t{0}});
  // Until the list is unlocked, another throw ends at the first test above.
  m_ItemList.LockOperation();
  return 1;
}

int KPlayer::AutoAwayItem(uint32_t serverId, bool flag, int value) {
  if (m_ItemList.m_bLockOperation) return 0;
  const int slot = serverId ? m_ItemList.SearchID(serverId) : 0;
  const ItemListEntry* const entry = m_ItemList.entryOf(slot);
  if (entry && !entry->nLock) {
    const ItemPlace from{entry->nPlace, entry->nX, entry->nY};
    // This mark is how freeRefused later tells things thrown away from those locked for other
    // reasons.
    m_ItemList.setLock(slot, ItemLock::kThrownAway);
    sendOlder(ThrowItem{
        .named = 1, .item = serverId, .kind = static_cast<uint8_t>(value), .flag = flag, .from = from});
    constexpr int64_t kPatience = 5000;
    m_throws = true;
    // Each throw starts the wait anew, so in a series of throws freeRefused acts only after the
    // last one has had its time.
    m_throwPause.start(kPatience);
  }
  m_ItemList.LockOperation();
  return 1;
}

// A server that refuses with a text only leaves the player's items locked.
void KPlayer::freeRefused() {
  if (!m_throws || !m_throwPause.isOver()) return;
  m_throws = false;
  // The function answers false for each item, so the search never has a match to stop at and
  // serves as a walk through all of them.
  findOwnItem([&](const KItem&, const ItemListEntry& entry) {
    if (entry.nLock != ItemLock::kThrownAway) return false;
    m_ItemList.setLock(entry.nIdx, 0);
    m_ItemList.UnlockOperation();
    return false;
  });
}

void KPlayer::MoveSkill(ItemPos pos, ItemPos) {
  const int hand = m_ItemList.m_Hand;
  if (CheckTrading() || Place{pos.nPlace} != Place::QuickItems || hand <= 0) return;
  const KItem& item = Item[hand];
  const int room = infoOf(Place::QuickItems)->room;
  // Compares genre, detail type and particular type only; two things that differ in other ways
  // count as the same.
  if (m_ItemList.m_Room[static_cast<size_t>(room)].CheckSameDetailType(item.Genre, item.DetailType,
                                                                       item.ParticularType))
    tellPlayer("Da ton tai ky nang giong nhau.");
}

bool KPlayer::CheckThisItem(int value, const char* column) { return isForbidden(column, value); }

void KPlayer::ApplyCreateItemRef(int slot, int value) {
  if (m_ItemList.entryOf(slot)) sendOlder(SetQuickItem{.item = Item[slot].ServerId, .value = value});
}
void KPlayer::ApplyRemoveItemRef(int reference) { sendOlder(ClearQuickItem{.slot = reference}); }

void KPlayer::s2cSyncRefItem(const QuickItemChanged& changed) {
  // The slot comes from the server, so it is tested before it serves as an index.
  if (changed.slot >= m_nItemRef.size()) return;
  const int slot = m_ItemList.SearchID(changed.item);
  // The cell keeps a number made from the item's name, not its slot. An item that isn't there
  // leaves 0.
  m_nItemRef[changed.slot] = Item->isSlot(slot) ? g_FileName2Id(Item[slot].Name.c_str()) : 0;
  gameLayer().UpdateItemImmediacyBox();
}

// ---- Money

namespace {

// Caps what an int can't hold: 3000000000 becomes 2147483647 and not a negative sum.
int amount(uint32_t sent) { return static_cast<int>(std::min<uint32_t>(sent, INT32_MAX)); }

}  // namespace

void KPlayer::s2cSyncMoney(const MoneyChanged& changed) {
  m_nPickCount = 0;
  const int money = amount(changed.money), stored = amount(changed.stored);
  // The unary plus makes a plain int for std::max. A negative offer counts as 0.
  const int offered = std::max(+changed.trade, 0);
  if (!CheckTrading()) {
    // Must be worked out before SetClient replaces the old sum. In 64 bits the difference can't
    // overflow.
    const int64_t gain = int64_t{money} - m_ItemList.GetEquipmentMoney();
    if (gain > 0) tellPlayer(coreText("MSG_EARN_MONEY", gain));
    return m_ItemList.SetClient(money, stored, offered);
  }
  // With 100 in the bag, 500 stored and 150 offered, 50 are missing: the bag shows 0 and the
  // storage 450. With 200 in the bag nothing is missing, and the bag shows 50.
  const int missing = std::max(offered - money, 0);  // comes out of the storage
  m_ItemList.SetClient(missing ? 0 : money - offered, stored - missing, offered);
  // Any change of money during a trade sets both trade states back to 0. The backups keep the sums
  // from before the offer was taken out, 100 and 500 in the first example.
  m_Trade.m_nTradeState = m_Trade.m_nTradeDestState = 0;
  m_Trade.m_nBackupMoney = money;
  m_Trade.m_nBackupStorage = stored;
}

void KPlayer::s2cSyncXu(const XuChanged& changed) {
  const int xu = amount(changed.xu);
  // Compared with the old sum, so this comes before SetServer. A loss is not announced.
  const int64_t gain = int64_t{xu} - m_ItemList.GetEquipmentXu();
  if (gain > 0) tellPlayer(coreText("MSG_EARN_XU", gain));
  m_ItemList.SetServer(xu);
}

// ---- Things on the ground

bool KPlayer::playsByItself() const { return npc().m_AutoFight == 1 && __open_autoact; }

// Whether automatic play may pick up once more; it doesn't insist on what it can't get.
bool KPlayer::mayPickUpAgain(KObj& object, const char* tooOften) {
  if (!playsByItself()) {
    m_nPickCount = 0;
    return true;
  }
  const int count = m_nPickCount, limit = unoffered().m_nPickLimit;
  // With a limit of 5 the counts 0 to 9 pass: up to 5 by the first test, 6 to 9 because they leave
  // a remainder. At 10 he gives up. A limit of 0 never stops him and -1 always does; testing for 0
  // first also keeps the division from failing.
  if (limit >= count || limit == 0 || (limit != -1 && count % limit != 0)) {
    ++m_nPickCount;
    return true;
  }
  object.giveUp(npc().m_ID);
  m_nPickCount = 0;
  tellPlayer(tooOften);
  return false;
}

void KPlayer::noteFullBag(KObj& object, const char* text) {
  if (!playsByItself()) return;
  constexpr int kTellEach = 30;
  object.giveUp(npc().m_ID);
  // The count runs on from one object to the next: 29 full bags pass without this text, the
  // thirtieth asks for the room info and tells the player.
  if (++m_nBagFullCount < kTellEach) return;
  m_nBagFullCount = 0;
  ApplyRoomInfo(1);
  tellPlayer(text);
}

void KPlayer::pickUpItem(KObj& object, bool collected) {
  // Room is looked for first, so an object that doesn't fit uses up no attempt in mayPickUpAgain.
  const std::optional<ItemPos> pos = roomFor(object);
  if (!pos) {
    noteFullBag(object, "<c=pink>Hành trang đã đầy, không thể nhặt thêm!<c>");
    return tellPlayer(noRoomText("Hành trang hết chỗ trống", object.m_ItemWidth, object.m_ItemHeight));
  }
  if (!mayPickUpAgain(object, collected ? "Auto: Thu gom quá thời gian!!" : "Auto: Nhặt quá thời gian!!"))
    return;
  sendOlder(PickUpObject{
      .object = static_cast<uint32_t>(object.m_WorldID), .place = pos->nPlace, .x = pos->nX, .y = pos->nY});
  if (isMedicine(object)) expectMedicine(1);
}

void KPlayer::PickUpObj(int slot) {
  if (!Object_->isSlot(slot) || CheckTrading()) return;
  KObj& object = Object_[slot];
  if (object.GetKind() == ObjKind::kItem) pickUpItem(object, false);
  // Money needs no cell in the bag. The kind is tested first because mayPickUpAgain counts an
  // attempt each time it is called.
  if (object.GetKind() == ObjKind::kMoney && mayPickUpAgain(object, "Auto: Nhặt quá thời gian!"))
    sendOlder(PickUpObject{.object = static_cast<uint32_t>(object.m_WorldID)});
}

void KPlayer::PickUpMoney(int slot, int npcSlot) {
  if (!Object_->isSlot(slot) || CheckTrading()) return;
  KObj& object = Object_[slot];
  if (object.GetKind() != ObjKind::kMoney) {
    Npc[npcSlot].m_TargetObj = 0;
    return;
  }
  // Sets the count back instead of asking mayPickUpAgain, so no limit applies here.
  m_nPickCount = 0;
  sendOlder(PickUpObject{.object = static_cast<uint32_t>(object.m_WorldID)});
}

void KPlayer::PickUpItem(int slot, int npcSlot) {
  if (!Object_->isSlot(slot) || CheckTrading()) return;
  KObj& object = Object_[slot];
  m_itemNotes.playerAsks();
  // The flag changes only the text shown when automatic play gives up.
  if (object.GetKind() == ObjKind::kItem) return pickUpItem(object, true);
  Npc[npcSlot].m_TargetObj = 0;
}

void KPlayer::ObjMouseClick(int slot) {
  if (!Object_->isSlot(slot) || CheckTrading()) return;
  const KObj& object = Object_[slot];
  // The message needs the id of the region, which can't be looked up with a negative index.
  if ((object.GetKind() == ObjKind::kBox || object.GetKind() == ObjKind::kProp) && object.m_RegionIdx >= 0)
    SendObjMouseClick(object.m_WorldID,
                      static_cast<uint32_t>(SubWorld->region(object.m_RegionIdx).m_RegionID));
}

void KPlayer::CheckObject(int slot) {
  // Done before the slot is tested, so an invalid slot clears the selection too.
  m_nSelectedObj = m_nSelectedObj2 = 0;
  if (!Object_->isSlot(slot)) return;
  switch (Object_[slot].GetKind()) {
    case ObjKind::kBox:
    case ObjKind::kDoor:
    case ObjKind::kTrap:
    case ObjKind::kProp: ObjMouseClick(slot); break;
    case ObjKind::kItem:
    case ObjKind::kMoney:
      m_itemNotes.playerAsks();
      PickUpObj(slot);
      break;
    // Leaves at once and so keeps m_TargetObj; the kinds handled above drop it.
    default: return;
  }
  npc().m_TargetObj = 0;
}
