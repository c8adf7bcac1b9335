#pragma once
#include <optional>

#include "engine/engine.h"
#include "older/windows/items/ItemKeys.h"
#include "older/windows/kit/PressGuard.h"

// What the plain client's bag offers for the item that the player has touched. The keys depend on the window
// that the bag stands beside.
class KuiBtnControl : public LayerColor {
 public:
  static KuiBtnControl* create(Size size) { return make<KuiBtnControl>(size); }
  bool init(Size);
  void followWindows();                         // another window may have opened or closed beside the bag
  void UpItemData(const KUiItemdObject* item);  // null: none
  void forget(int item);                        // it is gone

 private:
  void touchBtnEvent_baofu(ItemKey);
  bool act(ItemKey, const KUiItemdObject&);  // true: the item isn't chosen any more

  std::vector<ItemKey> m_keys;
  std::optional<KUiItemdObject> m_item;
  std::map<ItemKey, PressGuard> m_pressed;
};
