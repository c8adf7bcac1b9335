#pragma once
// How windows show an item: rules that need no window.
#include <string>

#include "engine/engine.h"

class KItem;
struct KUiItemdObject;

namespace itemLook {

inline constexpr int kPartnerOffer = 7;  // the container of cells with the partner's goods

// What a cell's color says. The last one that applies wins.
enum class State { Normal, Unusable, Locked, Covered, Priced, Offered, OfferedUnusable };
Color4B colorOf(State);

// The item of a cell: the player's own, a merchant's or one of a stall. A blank one if it has gone.
const KItem& itemOf(const KUiItemdObject&);
// A sprite's path; broken and unknown items have pictures of their own. `marksWorn`: also what is nearly
// broken.
std::string pictureOf(const KItem&, bool marksWorn = false);
int qualityOf(const KItem&);             // for `KuiEffect`
bool isUnusable(const KUiItemdObject&);  // equipment that the player can't wear, or that is broken
State stateOf(const KUiItemdObject&, bool pricing = false);  // `pricing`: items with a stall price stand out
int countOf(const KItem&);                                   // the size of a stack; 0: it has no count

}  // namespace itemLook
