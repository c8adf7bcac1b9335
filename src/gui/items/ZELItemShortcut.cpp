// The bindings of the item hot keys. The picker is in ItemPicker.cpp.
#include "gui/items/ZELItemShortcut.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/items/PlayerItems.h"
#include "gui/items/ZELItemUseLogic.h"
#include "model/character/ZELAccelKeyManager.h"
#include "model/items/IdSet.h"
#include "model/items/ItemUtil.h"
#include "res/sprites/ZELPakManager.h"

namespace {

bool isSlot(int slot) { return slot >= 0 && slot < ZELItemShortcut::kSlotCount; }

// Doesn't check the range, so callers test isSlot first.
unsigned char keyOf(int slot) { return static_cast<unsigned char>(kFirstItemKey + slot); }

// A base id or a `thisId`; 0: the slot is empty.
uint32_t boundId(int slot) {
  unsigned type = 0, id = 0;
  // The slot is tested before the key is formed. Entries of another type than kShortcutItem read
  // as an empty slot.
  const bool bound =
      isSlot(slot) && ZELAccelKeyManager::getInstance()->GetID(keyOf(slot), kItemKeyGroup, type, id);
  return bound && type == kShortcutItem ? id : 0;
}

// A bound number doesn't say whether it is a base id or a thisId. It is taken for a particular
// item only if such an item lies in a bag and its kind is bound that way. This keeps a base id
// that happens to equal some other item's thisId from being misread.
const _Object* boundInstance(uint32_t id) {
  const _Object* item = ZELItemShortcut::findItemByThisID(id);
  return item && ZELItemShortcut::needThisID(item->baseId) ? item : nullptr;
}

}  // namespace

bool ZELItemShortcut::needThisID(uint32_t baseId) {
  return IdSet{ItemKind::LifeReserve, ItemKind::ManaReserve, ItemKind::StaminaReserve}.contains(
      kindOfItem(baseId));
}

// Tries the readings of the number in order: an item bound by its thisId, then a base id with a
// table row, and last the thisId of any item in the bags. The base id comes back even when none of
// that type is left, which useSlot relies on for its message.
uint32_t ZELItemShortcut::getSlot(int slot) {
  const uint32_t id = boundId(slot);
  if (id == 0) return 0;
  if (const _Object* item = boundInstance(id)) return item->baseId;
  if (GetObjectBase(id)) return id;
  const _Object* item = findItemByThisID(id);
  return item ? +item->baseId : 0;
}

// A slot bound to a type yields the item that findItemInBag prefers, so the result can change with
// the bag.
const _Object* ZELItemShortcut::resolveSlotItem(int slot) {
  const uint32_t id = boundId(slot);
  if (id == 0) return nullptr;
  const _Object* item = boundInstance(id);
  return item ? item : findItemInBag(id);
}

bool ZELItemShortcut::useSlot(int slot) {
  // Passes a copy, so that useItem doesn't depend on the store's entry while it runs.
  if (const _Object* item = resolveSlotItem(slot)) return ZELItemUseLogic::useItem(_Object(*item));
  // A type without an item means that the supply has run out. No type means that the slot is
  // unbound.
  if (const uint32_t baseId = getSlot(slot)) {
    const std::string name = getItemName(baseId);
    ZELGameGuiManager::showToast("Hành trang đã hết " + (name.empty() ? "Vật phẩm" : name) + "!");
  } else {
    ZELGameGuiManager::showToast("Ô phím tắt này chưa gán vật phẩm - vào Thiết lập > Khác để gán!");
  }
  return false;
}

// Every refusal returns before Save, so a failed call neither stores anything nor emits the event.
bool ZELItemShortcut::setSlot(int slot, uint32_t baseId) {
  ZELAccelKeyManager& keys = *ZELAccelKeyManager::getInstance();
  if (!isSlot(slot)) return false;
  if (!keys.isLoaded()) {
    ZELGameGuiManager::showToast("Chưa nhận được thiết lập phím tắt từ máy chủ, thử lại sau giây lát!");
    return false;
  }
  if (baseId == 0) {
    keys.DeleteKey(keyOf(slot), kItemKeyGroup);
  } else if (!needThisID(baseId)) {
    keys.SetKey(keyOf(slot), kItemKeyGroup, kShortcutItem, baseId);
  } else if (const _Object* item = findItemInBag(baseId)) {
    // The caller gives a type, but the key gets the thisId of one item of that type, which
    // boundInstance finds again later.
    keys.SetKey(keyOf(slot), kItemKeyGroup, kShortcutItem, item->thisId);
  } else {
    ZELGameGuiManager::showToast("Không tìm thấy món này trong hành trang!");
    return false;
  }
  keys.Save();
  app().events.emit(kEventChanged);
  return true;
}

uint32_t ZELItemShortcut::countInBag(uint32_t baseId) {
  return baseId ? countInBags(ownedItems(), baseId) : 0;
}

// Prefers the highest upgrade level. The comparison is strict, so with levels 3, 5 and 5 the first
// 5 met is kept. The result points into the store and must not be kept beyond changes to it.
const _Object* ZELItemShortcut::findItemInBag(uint32_t baseId) {
  const _Object* best = nullptr;
  for (const auto& [id, item] : ownedItems())
    if (item.baseId == baseId && item.location.isInBag() && (!best || item.upgradeLevel > best->upgradeLevel))
      best = &item;
  return best;
}

// An item that is worn or stored elsewhere is treated as not found.
const _Object* ZELItemShortcut::findItemByThisID(uint32_t thisId) {
  const _Object* item = findItem(ownedItems(), thisId);
  return item && item->location.isInBag() ? item : nullptr;
}

std::string ZELItemShortcut::getItemName(uint32_t baseId) {
  const _ObjectBase* row = baseId ? GetObjectBase(baseId) : nullptr;
  return row ? row->name.text() : "";
}

Sprite* ZELItemShortcut::createIcon(uint32_t baseId) {
  const _ObjectBase* row = baseId ? GetObjectBase(baseId) : nullptr;
  return row ? ZELPakManager::getInstance()->createSprite(GetObjectImageLocation(row)) : nullptr;
}

void ZELItemShortcut::clearLegacyLocalCache() {
  bool changed = false;
  for (int slot = 0; slot < kSlotCount; ++slot) {
    const std::string key = textf("item_hotkey_%d", slot);
    // Slots that already hold 0 are skipped, so later runs find nothing to change and don't flush.
    if (app().store.number(key, 0) == 0) continue;
    app().store.setNumber(key, 0);
    changed = true;
  }
  if (changed) app().store.flush();
}
