#pragma once
#include <array>

#include "older/windows/items/KuiEffect.h"
#include "older/windows/kit/OlderDialog.h"
#include "older/world/shell/Deadline.h"

// The items for quick use, beside the map. A tap uses one.
class KuiItemImmediaBox : public Layer {
 public:
  static constexpr int kSlots = 3;
  static KuiItemImmediaBox* create();  // the plain edition's, see QuickItemPanel.cpp

  virtual void TempUpdataImmediacy();  // shows what the world knows now
  virtual void UpdateImmediaItem(int slot, int present, int item);
  void clearItemData();
  bool CheckImmediacyBox(int genre, int detail, int particular) const;  // whether a slot has such an item

 protected:
  struct Slot {
    int item = 0;   // its slot in `Item`; 0: empty
    int count = 0;  // how many of them the player has
  };
  struct Style {
    std::string picture;                   // behind the slots
    PanelPlace at = {};                    // the middle of its right edge, on the screen
    std::array<PanelPlace, kSlots> slots;  // the middle of each, on the picture
    float size;
    float letters = 14;            // of the counts
    Color4B field = {0, 0, 0, 0};  // behind an item
    bool hidesEmpty = false;       // touches on an empty slot reach the world
  };
  bool init(const Style&);
  void HoldObject_(int slot, Slot);
  virtual void ImmediaCallback(int slot);
  void setUsed(int slot);  // its picture is red for a moment
  const Slot& slot(int i) const { return m_shown[static_cast<size_t>(i)]; }
  Sprite* box() const { return m_box; }

 private:
  struct Parts {
    WeakPtr<Button> key;
    WeakPtr<LayerColor> field;
    WeakPtr<Sprite> picture;
    WeakPtr<Label> count;
    Deadline quiet;  // meanwhile it doesn't say again why it does nothing
  };
  Style m_style;
  WeakPtr<Sprite> m_box;
  std::array<Slot, kSlots> m_shown;
  std::array<Parts, kSlots> m_parts;
};
