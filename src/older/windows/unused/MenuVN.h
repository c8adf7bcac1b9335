#pragma once
#include <vector>

#include "engine/engine.h"

// A key of a MenuVN, with one picture for each of its states. It doesn't light up when it is pressed, only
// when the finger moves on it.
class MenuItemVN : public Button {
 public:
  static MenuItemVN* create(const std::string& normal, const std::string& selected);
  void selected() { show(true); }
  void unselected() { show(false); }
  bool isSelected() const { return m_isSelected; }

 protected:
  void touched(TouchPhase, const Touch&) override;

 private:
  friend class MenuVN;
  void show(bool selected);
  std::string m_normal, m_selected;
  bool m_isSelected = false, m_isBox = false;
};

// The edition's menu. Its keys keep their places, or `engine::lineUp` gives them some.
class MenuVN : public Node {
 public:
  static MenuVN* create() { return make<MenuVN>(); }
  static MenuVN* createWithItem(MenuItemVN* item) { return createWithArray({item}); }
  static MenuVN* createWithItems(MenuItemVN* first, const std::vector<MenuItemVN*>& others);
  static MenuVN* createWithArray(const std::vector<MenuItemVN*>&);  // up to the first null
  void setEnabled(bool);
  void setCheckBoxes(bool);  // whether the keys called "box" change their state instead of acting
};
