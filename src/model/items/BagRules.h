#pragma once
// The rules for stacking, arranging, selling and destroying items.
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "model/items/ItemStore.h"
#include "protocol/Items.h"

uint32_t maxStackCount(const _Object&);  // 1 without a table row
bool isStackable(const _Object&);
bool fitsOnStack(const _Object& source, const _Object& target);  // at least one unit, wherever they lie
bool canMergeStacks(const _Object& source, const _Object& target);
bool hasMergePartner(const ItemStore&, const _Object& target);

// A stack in a place of that kind that has room for all of the source's units; null: there is none.
const _Object* findStackFor(const ItemStore&, const _Object& source,
                            const std::function<bool(const _Object&)>& isThere);

struct StackMove {
  uint32_t sourceId;
  uint32_t count;
  stObjectLocation to;
};
// The moves that fill the largest stacks of one item type from the smallest.
std::vector<StackMove> planMerges(const ItemStore&, uint32_t baseId);

// New places for the main bag: gear first, the most valuable first. Nothing if there is nothing to arrange.
std::optional<BagArrangeRequest> planArrangement(const ItemStore&);

struct _ObjectBase;
bool isSubBagItem(const _Object&, const _ObjectBase* row);
// Why a shop doesn't take the item; null if it does.
const char* saleRefusal(const ItemStore&, const _Object&, const _ObjectBase* row);

// Which items are valuable enough for a question. Each place has its own rule on purpose.
bool isPrecious(const _Object&, uint32_t kind);                 // before destroying
bool needsSaleConfirm(const _Object&, uint32_t kind);           // before selling from the main bag
const char* subBagSaleQuestion(const _Object&, uint32_t kind);  // before selling from a sub-bag; null: none
std::string discardQuestion(const _Object&, uint32_t kind);     // names the item
