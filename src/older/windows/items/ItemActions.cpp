/*
 * Checks what the player wants to do with an item and sends it to the world as a request. The
 * actions that take an item record begin with isItem, then make their own checks, and return true
 * once the key has done its work, whatever the world answers. Selling, throwing away and
 * dismantling can wait for a question; askAbout then looks the item up again by its server id,
 * because its slot may have changed. Moving and selling also depend on the storage's password
 * through areGoodsFree.
 */
#include "older/windows/items/ItemActions.h"

#include <algorithm>

#include "core/files/Paths.h"
#include "core/text/Translate.h"
#include "older/windows/chat/AskPlayer.h"
#include "older/windows/game/KgameWorld.h"
#include "older/world/autoplay/AutoPlayRequests.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/ItemLocks.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemSet.h"
#include "older/world/items/StallRequests.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr int kMostPieces = 200;

// Whatever the world answers, the item's keys have done their work.
template <class Record>
bool send(const Record& record) {
  ask(record);
  return true;
}

std::string nameOf(const KItem& item) { return translate(item.Name.c_str()); }

// Asks before the item is sold, thrown away or dismantled. `act` gets its slot at the time of the answer. The
// question may name the number of pieces, and automatic play may pick up more meanwhile.
void askAbout(const KItem& item, const std::string& question, const char* agree, void (*act)(int item)) {
  // The id and the count are captured by value, not the item, whose slot may hold something else
  // by then. Asked about 5 pieces, the action goes on with 5 or 3 but not with 8, as the player
  // hasn't agreed to so many.
  askPlayer(question, agree, [id = item.ServerId, pieces = item.StackCount, act] {
    const int slot = ItemSet->SearchID(id);
    if (!slot) return tellPlayer(coreText("Item_Error"));  // it has gone meanwhile
    if (Item[slot].StackCount > pieces) return tellPlayer("Số lượng vật phẩm đã thay đổi, hãy chọn lại.");
    act(slot);
  });
}

// Plain functions, because askAbout takes a function pointer, which a lambda with captures can't
// become.
void sellNow(int item) { ask(request::SellItem{item}); }
void throwNow(int item) { ask(request::ThrowItem{item, ask(query::IsAutomatic{})}); }

// A window or a key, or what sticks out of it. Nodes without a size, or as wide as the screen, only hold
// others.
bool coversPoint(const Node& node, Vec2 at) {
  // A hidden node hides its parts, too. g_GameWorld must exist here; isWindowAt checks that before
  // it calls.
  if (!node.isVisible()) return false;
  const float width = node.size().width;
  const bool isHolder = width == 0 || width >= g_GameWorld->size().width;
  if (!isHolder && node.covers(at)) return true;
  // All children of a holder are looked into, but of a real window only its layers, which may
  // reach beyond its edge. Other parts don't count outside of it.
  return std::ranges::any_of(node.children(), [&](const Node* part) {
    return (isHolder || dynamic_cast<const Layer*>(part)) && coversPoint(*part, at);
  });
}

// The boxes that extend the storage open one after the other.
bool isClosedBox(int room) {
  // The test counts on the boxes' rooms having successive numbers. With m_ExBoxId at 1, the first
  // box is open (0 >= 1 fails) and the second is closed (1 >= 1).
  return room >= itemRoom::kBox1 && room <= itemRoom::kBox3 &&
         room - itemRoom::kBox1 >= Player[1].npc().m_ExBoxId;
}

}  // namespace

namespace itemAction {

bool isItem(const KUiItemdObject& object) {
  if (Item->isSlot(object.index)) return true;
  tellPlayer(coreText("Item_Error"));
  return false;
}

bool isStorageLocked() { return Player[1].isStorageLocked(); }

// A locked storage holds goods back when there is no game world to ask, too. Where the world
// doesn't ask for the password, the lock has no effect here.
bool areGoodsHeldBack() { return isStorageLocked() && (!g_GameWorld || g_GameWorld->asksStoragePassword()); }

bool areGoodsFree() {
  if (!areGoodsHeldBack()) return true;
  tellPlayer(coreText("Chest_NotUnlockYet"));
  return false;
}

bool isWindowAt(Vec2 at) {
  const Size screen = app().screen.visibleSize();
  // A finger that leaves the screen thus counts as being on a window, and the dragged item isn't
  // thrown away.
  if (!Rect{0, 0, screen.width, screen.height}.contains(at)) return true;  // beside the program's window
  constexpr int kAboveMap = DialogSlot{}.z;  // from here on, the layer's children are windows and the HUD
  return g_GameWorld && std::ranges::any_of(g_GameWorld->children(), [at](const Node* node) {
           // The tag is tested as well, so that a dialog which lies lower than kAboveMap still
           // counts.
           return (node->z() >= kAboveMap || slotOfTag(node->tag())) && coversPoint(*node, at);
         });
}

bool move(const KUiItemdObject& object, int container, int room) {
  if (!isItem(object)) return false;
  if (container == Container::kBag && isClosedBox(room)) {
    replaceBox(coreText("Item_Bag_Error"));
    return false;
  }
  // The password matters only on the way out of the bag into another room. From the bag to the
  // storage it is checked; from the bag to the own trade offer, or from the storage to the bag, it
  // is not.
  const bool isStored = container == Container::kBag && room != itemRoom::kBag && room != itemRoom::kOwnOffer;
  if (isStored && !areGoodsFree()) return false;
  return send(request::MoveItem{object.in(container), room});
}

bool use(const KUiItemdObject& object) {
  return isItem(object) && send(request::UseItem{object.in(Container::kBag)});
}

bool takeOff(const KUiItemdObject& object) {
  return isItem(object) && send(request::TakeOffGear{object.index});
}

bool repair(const KUiItemdObject& object) {
  if (!isItem(object)) return false;
  if (Item[object.index].Genre != ItemGenre::kEquipment) {
    showBox(coreText("Item_Error"));
    return false;
  }
  return send(request::RepairItem{object.index});
}

bool sell(const KUiItemdObject& object) {
  if (!isItem(object) || !areGoodsFree()) return false;
  const KItem& item = Item[object.index];
  if (item.isPrecious() && !item.Bound)  // what is bound is refused at once
    askAbout(item, textf("Bán %s?", nameOf(item).c_str()), "Bán", sellNow);
  else
    sellNow(object.index);
  // True even while the question is still open: the key has done its work.
  return true;
}

bool throwAway(const KUiItemdObject& object) {
  if (!isItem(object)) return false;
  const KItem& item = Item[object.index];
  // An item's own lock is named first when the storage is locked as well.
  if (item.LockState || areGoodsHeldBack()) {
    showBox(coreText(item.LockState ? "ThrowError1" : "Chest_NotUnlockYet"));
    return false;
  }
  if (item.IsGold() || item.IsPlatina()) {
    showBox(coreText("ThrowError2"));
    return true;  // it stays, whatever the player tries: its popup closes
  }
  letGo(object.index);
  return true;
}

bool canBeThrown(const KItem& item) {
  // Only the player's own lock stops it here. An item with another lock state passes, and letGo
  // then asks before throwing it.
  const bool isTimed = item.ExpireYear > 0 && item.CheckItemTime();
  return !isTimed && !item.Bound && item.LockState != ItemBinding::kByPlayer;
}

void letGo(int index) {
  constexpr int kCheap = 100;
  const KItem& item = Item[index];
  // Gear is judged by isPrecious, anything else by its price. A single unlocked potion at a price
  // of 100 goes at once; at 101, or with two pieces, the player is asked.
  const bool isCheap = item.Genre == ItemGenre::kEquipment ? !item.isPrecious() : item.Price <= kCheap;
  if (item.StackCount <= 1 && !item.LockState && isCheap) {
    throwNow(index);
    return;
  }
  // A count of 0 is named as one piece in the question.
  askAbout(item, textf("Vứt bỏ %d %s?", std::max<int>(item.StackCount, 1), nameOf(item).c_str()), "Vứt bỏ",
           throwNow);
}

bool dismantle(const KUiItemdObject& object) {
  if (!isItem(object)) return false;
  const KItem& item = Item[object.index];
  askAbout(item, textf("Rã %s thành đá?", nameOf(item).c_str()), "Rã đồ",
           [](int slot) { ask(request::DismantleItem{slot}); });
  return true;
}

bool link(const KUiItemdObject& object) {
  if (!isItem(object)) return false;
  const KItem& item = Item[object.index];
  // An item is linked as long as its id is set and a '<' still stands in the chat line. Once the
  // player has deleted the name there, another item can take its place. Linking the same item
  // twice changes nothing.
  if (g_GameWorld) {
    // The line names one item. Another one must not be sent under its name.
    if (nlinkItemData.id && g_GameWorld->getchatInputText().find('<') != std::string::npos) {
      if (nlinkItemData.id != static_cast<int>(item.ServerId))
        tellPlayer("Mỗi tin chỉ gắn được một vật phẩm.");
      return true;
    }
    g_GameWorld->setInputMsg("<" + nameOf(item) + ">");
  }
  Player[1].m_nChatLinkItem = static_cast<int>(item.ServerId);
  constexpr int kGold = 5, kBroken = 2, kBlue = 4, kPlain = 1;
  // The first match decides the value: a gold item with a durability of 0 gets 5, a blue one in
  // that state gets 2 and not 4.
  nlinkItemData = {.id = static_cast<int>(item.ServerId),
                   .name = nameOf(item),
                   .value = item.IsGold()          ? kGold
                            : item.Durability == 0 ? kBroken
                            : item.IsBlue()        ? kBlue
                                                   : kPlain};
  return true;
}

bool split(const KUiItemdObject& object, int pieces) {
  // Fewer than one piece is raised to one.
  return isItem(object) && send(request::SplitStack{object.index, std::max(pieces, 1)});
}

bool merge(const KUiItemdObject& object) {
  if (!isItem(object)) return false;
  const KItem& item = Item[object.index];
  if (item.StackCount >= kMostPieces) {
    showBox("Vật phẩm đã xếp chồng tối đa!");
    return false;
  }
  // For gear and for what can't be stacked nothing is sent, and the key still counts as done.
  if (item.Genre != ItemGenre::kEquipment && item.Stackable) ask(request::MergeStacks{object.index});
  return true;
}

bool lock(const KUiItemdObject& object, bool on) {
  return isItem(object) && send(request::ProtectItem{object.index, on});
}

bool setQuickItem(const KUiItemdObject& object, int slot) {
  if (!isItem(object)) return false;
  // Quick items are compared by the id made from their name, so a second stack of the same name is
  // refused, even for the slot that already holds it.
  const uint64_t name = g_FileName2Id(Item[object.index].Name.c_str());
  for (const uint64_t used : Player[1].m_nItemRef)
    if (used == name) {
      showBox("Phím tắt đã có vật phẩm này!");
      return false;
    }
  return send(request::SetQuickItem{object.index, slot});
}

bool setPrice(const KUiItemdObject& object, int price, int currency) {
  return isItem(object) && send(request::SetStallPrice{object.index, price, currency});
}

}  // namespace itemAction
