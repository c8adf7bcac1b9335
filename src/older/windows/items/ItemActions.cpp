#include "older/windows/items/ItemActions.h"

#include "core/files/Paths.h"
#include "core/text/Translate.h"
#include "older/windows/game/KgameWorld.h"
#include "older/world/items/KItem.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "protocol/older/PlayerItems.h"
#include "protocol/older/SendOlder.h"

namespace {

constexpr int kMostPieces = 200;

void showBox(const std::string& text) { ccMessageBox_new(text.c_str(), "", false, 1); }

KUiObjAtRegion from(const KUiItemdObject& object, int container) {
  KUiObjAtRegion record = object.atRegion();
  record.container = container;
  return record;
}

bool ask(Request code, const KUiItemdObject& object, int container, int value = 0, int value2 = 0) {
  KUiObjAtRegion record = from(object, container);
  request(code, &record, value, value2);
  return true;
}

bool isAutomatic() { return g_pCoreShell && g_pCoreShell->GetAutoplayid(false); }

}  // namespace

namespace itemAction {

bool isItem(const KUiItemdObject& object) {
  if (Item->isSlot(object.index)) return true;
  tellPlayer(coreText("Item_Error"));
  return false;
}

bool isStorageLocked() { return Player[1].m_nChestPwState != 0 && Player[1].m_cChestPwLock == 0; }

bool move(const KUiItemdObject& object, int container, int room) {
  if (!isItem(object)) return false;
  const bool isStored = container == Container::kBag && room != itemRoom::kBag && room != itemRoom::kOwnOffer;
  if (isStored && isStorageLocked()) {
    tellPlayer(coreText("Chest_NotUnlockYet"));
    return false;
  }
  return ask(Request::MoveItem, object, container, room);
}

bool use(const KUiItemdObject& object) {
  return isItem(object) && ask(Request::UseItem, object, Container::kBag, Container::kBag);
}

bool takeOff(const KUiItemdObject& object) {
  if (!isItem(object)) return false;
  if (g_pCoreShell) g_pCoreShell->AutoChangeItem(object.index);
  return true;
}

bool repair(const KUiItemdObject& object) {
  if (!isItem(object)) return false;
  if (Item[object.index].Genre != ItemGenre::kEquipment) {
    showBox(coreText("Item_Error"));
    return false;
  }
  return ask(Request::Repair, object, Container::kBag);
}

bool sell(const KUiItemdObject& object) {
  if (!isItem(object)) return false;
  if (isStorageLocked()) {
    tellPlayer(coreText("Chest_NotUnlockYet"));
    return false;
  }
  return ask(Request::Sell, object, Container::kBag);
}

bool throwAway(const KUiItemdObject& object) {
  if (!isItem(object)) return false;
  const KItem& item = Item[object.index];
  if (item.LockState || isStorageLocked()) {
    showBox(coreText(item.LockState ? "ThrowError1" : "Chest_NotUnlockYet"));
    return false;
  }
  if (item.IsGold() || item.IsPlatina()) {
    showBox(coreText("ThrowError2"));
    return true;  // it stays, whatever the player tries: its popup closes
  }
  Player[1].AutoAwayItem(item.ServerId, isAutomatic(), 0);
  return true;
}

bool link(const KUiItemdObject& object) {
  if (!isItem(object)) return false;
  const KItem& item = Item[object.index];
  if (g_GameWorld) {
    // The line names one item. Another one must not be sent under its name.
    if (nlinkItemData.id && g_GameWorld->getchatInputText().find('<') != std::string::npos) return true;
    g_GameWorld->setInputMsg("<" + translate(item.Name.c_str()) + ">");
  }
  Player[1].m_nChatLinkItem = static_cast<int>(item.ServerId);
  constexpr int kGold = 5, kBroken = 2, kBlue = 4, kPlain = 1;
  nlinkItemData = {.id = static_cast<int>(item.ServerId),
                   .name = translate(item.Name.c_str()),
                   .value = item.IsGold()          ? kGold
                            : item.Durability == 0 ? kBroken
                            : item.IsBlue()        ? kBlue
                                                   : kPlain};
  return true;
}

bool split(const KUiItemdObject& object, int pieces) {
  return isItem(object) && ask(Request::SplitStack, object, Container::kBag, std::max(pieces, 1));
}

bool merge(const KUiItemdObject& object) {
  if (!isItem(object)) return false;
  const KItem& item = Item[object.index];
  if (item.StackCount >= kMostPieces) {
    showBox("Vật phẩm đã xếp chồng tối đa!");
    return false;
  }
  if (item.Genre != ItemGenre::kEquipment && item.Stackable) sendOlder(MergeStacks{.item = item.ServerId});
  return true;
}

bool lock(const KUiItemdObject& object, bool on) {
  if (!isItem(object)) return false;
  const uint32_t id = Item[object.index].ServerId;
  sendOlder(ProtectItem{.item = static_cast<uint16_t>(id), .on = on});
  return true;
}

bool setQuickItem(const KUiItemdObject& object, int slot) {
  if (!isItem(object)) return false;
  const uint64_t name = g_FileName2Id(Item[object.index].Name.c_str());
  for (const uint64_t used : Player[1].m_nItemRef)
    if (used == name) return false;
  Player[1].ApplyCreateItemRef(object.index, slot);
  return true;
}

bool setPrice(const KUiItemdObject& object, int price, int currency) {
  return isItem(object) && ask(Request::SetStallPrice, object, Container::kBag, price, currency);
}

}  // namespace itemAction
