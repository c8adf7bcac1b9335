#pragma once
// The sections of an owned item's tooltip. OwnedItemTips.cpp lists them in the order in which they are shown.
#include "model/items/tooltips/ItemTips.h"
#include "model/items/tooltips/TipWriter.h"

namespace owned_tips {

struct Tip {
  TipWriter& out;
  const _Object& item;
  const _ObjectBase& row;
  uint32_t kind;
  unsigned flags;
  const ItemStore* playerItems;
  unsigned playerLevel;

  bool isPotionOfType(const IdSet& types) const {
    return kPotionKinds.contains(kind) && types.contains(item.hp);
  }
};

void writeHeader(const Tip&);        // OwnedItemHeader.cpp: title and stars
void writeTradeLines(const Tip&);    // OwnedItemTrade.cpp: maker, prices, requirements, durability
void writeAttributes(const Tip&);    // OwnedItemAttributes.cpp: attack, defense, rates
void writeAmulet(const Tip&);        // OwnedItemKinds.cpp: in place of the attribute points
void writeKindBonuses(const Tip&);   // OwnedItemKinds.cpp: medals, treasures, wings and the like
void writeEnhancements(const Tip&);  // OwnedItemEnhancements.cpp: refinement, soul chain, gems
void writeHints(const Tip&);         // OwnedItemHints.cpp: description and advice

// The sum of both sets of the five attribute points. `format` has %s for the name and %u for the points.
void writeAttributePoints(const Tip&, const char* format);

}  // namespace owned_tips
