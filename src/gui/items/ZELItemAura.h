#pragma once
#include "engine/engine.h"
#include "protocol/ItemRecord.h"

struct _ObjectBase;

class ZELItemAura {
 public:
  static constexpr int kIconTag = 100;  // the child of a cell that shows the item's icon

  // Adds the animations that mark locked, upgraded, leveled or crafted items, centered in the cell.
  static void addAuraEffect(Node* cell, const _Object& item, const _ObjectBase* row);
};
