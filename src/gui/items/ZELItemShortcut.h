#pragma once
// The five item hot keys. Their bindings are entries of the shortcut list that the server keeps.
#include <functional>
#include <string>

#include "engine/engine.h"
#include "protocol/ItemRecord.h"

class ZELItemShortcut {
 public:
  static constexpr int kSlotCount = 5;
  static constexpr char kEventChanged[] = "ZEL_ITEM_SHORTCUT_CHANGED";

  static bool needThisID(uint32_t baseId);  // a slot binds one such item rather than its type
  static uint32_t getSlot(int slot);        // the bound item type; 0: none
  // 0 clears the slot. Saves the list and emits kEventChanged.
  static bool setSlot(int slot, uint32_t baseId);
  static bool useSlot(int slot);                    // explains in a toast if there is nothing to use
  static const _Object* resolveSlotItem(int slot);  // what useSlot would use; null: nothing

  // These look at the main bag and the sub-bags.
  static uint32_t countInBag(uint32_t baseId);
  static const _Object* findItemInBag(uint32_t baseId);
  static const _Object* findItemByThisID(uint32_t thisId);

  static std::string getItemName(uint32_t baseId);  // empty without a table row
  static Sprite* createIcon(uint32_t baseId);       // null without a table row or a picture

  // Older versions kept the bindings in the local settings.
  static void clearLegacyLocalCache();

  // A searchable list of the bag's item types. `onPick` gets the chosen base id, or 0 to clear the slot.
  static void showItemPicker(const std::string& title, std::function<void(uint32_t baseId)> onPick);
  static void closeItemPicker();
};
