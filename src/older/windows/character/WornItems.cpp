/*
 * Shows worn items at fixed places and remembers in m_shown what each place shows, so that the
 * grid is touched only where something has changed.
 */
#include "older/windows/character/WornItems.h"

#include <utility>

#include "older/world/items/KItem.h"
#include "older/world/items/Places.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"

bool WornItems::init(const Places& places, bool draggable) {
  m_places = places;
  return CellGrid::init({.columns = 0, .rows = 0, .container = Container::kWorn, .draggable = draggable});
}

// Places count downwards from the upper left corner, boxes upwards from the lower left. With unit
// 27, the place {2, 3, 119, 111} gives a box 54 wide and 81 high whose foot is at -192.
Rect WornItems::boxOf(const KUiItemdObject& object) const {
  const KUiEquipPlace& place = m_places.places[static_cast<size_t>(object.y)];
  const float width = static_cast<float>(place.columns) * m_places.unit,
              height = static_cast<float>(place.rows) * m_places.unit;
  return {place.x, -place.y - height, width, height};
}

void WornItems::UpdateAllEquips(const query::WornGear& worn) {
  for (const KUiObjAtPlace& item : ask(worn)) addpicBox(item);
}

void WornItems::addpicBox(const KUiObjAtPlace& item) {
  if (item.y < 0 || item.y >= static_cast<int>(kEquipPlaces)) return;
  Shown& shown = m_shown[static_cast<size_t>(item.y)];
  const int slot = item.kind == UiObject::kItem ? item.index : 0;
  // Stays at its defaults for an empty place, so one that was empty before compares equal.
  Shown now;
  if (slot) now = {slot, Item[slot].Durability, itemLook::isUnusable({item, Container::kWorn})};
  if (shown == now) return;
  const int before = std::exchange(shown, now).item;
  if (slot && before == slot) return refresh(slot);  // it stays chosen
  // Another item has taken the place: the old one leaves the grid before the new one enters.
  if (before) remove(before);
  if (slot) place({item, Container::kWorn});
}
