/*
 * Swaps a key's picture as the finger moves over it, or turns the key into a toggle when its menu
 * says so. The menu reaches its keys through its children, so other nodes in it are left alone.
 */
#include "older/windows/unused/MenuVN.h"

// ---- A key

MenuItemVN* MenuItemVN::create(const std::string& normal, const std::string& selected) {
  MenuItemVN* const item = make<MenuItemVN>();
  item->m_normal = normal;
  item->m_selected = selected;
  item->setPictures(normal);
  item->setPressZoom(0);
  return item;
}

void MenuItemVN::show(bool selected) {
  // Pictures are set only on a change, as moves come in quick succession.
  if (m_isSelected != selected) setPictures(selected ? m_selected : m_normal);
  m_isSelected = selected;
}

void MenuItemVN::touched(TouchPhase phase, const Touch& touch) {
  // A box toggles on release and returns before `Button::touched`, so that handling is left out
  // for it.
  if (m_isBox) {
    if (phase == TouchPhase::Ended) show(!m_isSelected);
    return;
  }
  if (phase == TouchPhase::Moved) show(holdsAt(touch.at));
  if (phase == TouchPhase::Ended || phase == TouchPhase::Cancelled) show(false);
  Button::touched(phase, touch);
}

// ---- The menu

MenuVN* MenuVN::createWithItems(MenuItemVN* first, const std::vector<MenuItemVN*>& others) {
  std::vector<MenuItemVN*> items{first};
  items.insert(items.end(), others.begin(), others.end());
  return createWithArray(items);
}

MenuVN* MenuVN::createWithArray(const std::vector<MenuItemVN*>& items) {
  MenuVN* const menu = create();
  for (MenuItemVN* const item : items) {
    // A null ends the list: {a, null, b} gives a menu with a alone.
    if (!item) break;
    menu->addChild(item);
  }
  return menu;
}

void MenuVN::setEnabled(bool enabled) {
  for (Node* const child : children())
    if (auto* const item = dynamic_cast<MenuItemVN*>(child)) item->setTouchable(enabled);
}

void MenuVN::setCheckBoxes(bool on) {
  // Names are compared now, so keys added or renamed later keep their mode until the next call.
  for (Node* const child : children())
    if (auto* const item = dynamic_cast<MenuItemVN*>(child)) item->m_isBox = on && item->name() == "box";
}
