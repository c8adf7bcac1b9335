#pragma once
#include <optional>

#include "engine/engine.h"
#include "older/windows/items/ItemRef.h"

// What the plain client's bag offers for the item that the player has touched. The keys depend on the window
// that the bag stands beside.
class KuiBtnControl : public LayerColor {
 public:
  static KuiBtnControl* create(Size size) { return make<KuiBtnControl>(size); }
  bool init(Size);
  void UpItemData(const KUiItemdObject* item);  // null: none
  void forget(int item);                        // it is gone

  enum class Key {
    Split = 1,
    Use = 2,
    Repair = 3,
    Drop = 4,
    Sell = 5,
    Link = 6,
    Store = 7,
    Dismantle = 8,
    Store1 = 9,
    Store2 = 10,
    Store3 = 11,
    Give = 12,
    Compound = 13,
    Craft = 14
  };
  struct Placed {
    Key key;
    const char* caption;  // the key of its text
    int row;              // from the top
  };
  static std::vector<Placed> keysBeside(int openUiState);

 private:
  void touchBtnEvent_baofu(Key);
  bool act(Key, const KUiItemdObject&);  // true: the item isn't chosen any more

  std::optional<KUiItemdObject> m_item;
  std::map<Key, int> m_pressed;  // when, in seconds of the world's clock
};
