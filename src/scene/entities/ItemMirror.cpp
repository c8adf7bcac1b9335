/*
 * Applies moves, splits, counts and durability to a map of items keyed by id. Changes to an
 * existing item go through edit, so an unknown id changes nothing and gives false. A move swaps
 * two items if the goal is taken, and a split either fills an existing stack or makes a new entry.
 */
#include "scene/entities/ItemMirror.h"

#include "res/tables/GameTables.h"
#include "scene/entities/Surroundings.h"

namespace {

// Two bag locations may differ in type and still be the same cell, if table, x and y agree.
bool isSameCell(const stObjectLocation& a, const stObjectLocation& b) {
  return a.table == b.table && a.x == b.x && a.y == b.y && (a.type == b.type || (a.isInBag() && b.isInBag()));
}

// The sum is made in 64 bits so that it can't wrap before it is capped: 90 + 20 with a limit of 99
// gives 99.
void addToStack(_Object& stack, uint32_t count) {
  const _ObjectBase* row = itemRow(stack.baseId);
  const uint64_t limit = row && row->maxCount != 0 ? row->maxCount : UINT32_MAX;
  stack.count = static_cast<uint32_t>(std::min(uint64_t{stack.count} + count, limit));
}

}  // namespace

const _Object* ItemMirror::find(uint32_t id) const {
  const auto found = m_items.find(id);
  return found != m_items.end() ? &found->second : nullptr;
}

_Object* ItemMirror::edit(uint32_t id) { return const_cast<_Object*>(find(id)); }

const _Object* ItemMirror::at(uint32_t type, uint16_t x, uint16_t y) const {
  for (const auto& [id, item] : m_items)
    if (item.location.type == type && item.location.x == x && item.location.y == y) return &item;
  return nullptr;
}

bool ItemMirror::remove(uint32_t id) { return id != 0 && m_items.erase(id) > 0; }

bool ItemMirror::move(uint32_t id, const stObjectLocation& to) {
  _Object* moved = id != 0 ? edit(id) : nullptr;
  if (!moved) return false;
  for (auto& [otherId, other] : m_items) {
    if (otherId == id || !isSameCell(other.location, to)) continue;
    // This must happen before the moved item gets its new location, or the old place would be
    // lost.
    other.location = moved->location;
    break;
  }
  moved->location = to;
  return true;
}

bool ItemMirror::split(const stSplitObjectPropertyUserCmd& order) {
  _Object* source = edit(order.thisId);
  if (!source) return false;
  if (order.newId == order.thisId) return true;  // onto itself: nothing may get lost
  // No more can leave than is there: an order for 30 from a stack of 20 moves 20, and the empty
  // source is erased below.
  const uint32_t moved = std::min(uint32_t{order.count}, uint32_t{source->count});
  source->count -= moved;

  if (_Object* stack = edit(order.newId)) {
    addToStack(*stack, moved);
    if (source->locked == 1) stack->locked = 1;
  } else if (moved != 0) {
    // The part inherits everything else from the source, the lock included. Inserting into a
    // std::map leaves the source pointer valid for the check below.
    _Object part = *source;
    part.thisId = order.newId;
    part.count = moved;
    part.location = order.to;
    put(part);
  }
  if (source->count == 0) m_items.erase(uint32_t{order.thisId});
  return true;
}

bool ItemMirror::setCount(uint32_t id, uint32_t count) {
  _Object* item = edit(id);
  if (item) item->count = count;
  return item != nullptr;
}

bool ItemMirror::setDurability(uint32_t id, uint32_t durability, uint32_t maximum) {
  _Object* item = edit(id);
  if (!item) return false;
  item->dur = static_cast<uint16_t>(durability);
  if (maximum != 0) item->maxDur = static_cast<uint16_t>(maximum);
  return true;
}
