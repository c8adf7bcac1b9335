#pragma once
#include <functional>

#include "older/windows/items/ItemLook.h"
#include "older/windows/items/ItemRef.h"
#include "older/windows/items/KuiEffect.h"

// One item in a grid or list: its field, picture and count.
class OlderCell : public KuiEffect {
 public:
  static OlderCell* create(const KUiItemdObject& object, Size size, bool marksWorn = false) {
    return make<OlderCell>(object, size, marksWorn);
  }
  bool init(const KUiItemdObject&, Size, bool marksWorn);

  KUiItemdObject object;
  void refresh();  // after the item has changed
  void setState(itemLook::State);
  void setChosen(bool, float seconds = 0);  // the chosen one is red; `seconds`: it reddens for so long
  void setCovered(bool);                    // dragged away, or laid into another window
  bool isAt(Vec2 screen) const { return holdsAt(screen); }  // where the player can see it
  Sprite* picture() const { return m_picture; }
  KUiItemdObject tapped() const;  // with its place on the screen, for popups

 protected:
  void step(float dt) override;

 private:
  void showCount();

  WeakPtr<Sprite> m_picture;
  WeakPtr<Label> m_count;
  std::string m_shown;  // the picture's path
  bool m_marksWorn = false;
};

// Makes `cell` the chosen one instead of the one before; null: none.
void moveChoice(WeakPtr<OlderCell>& chosen, OlderCell* cell);
