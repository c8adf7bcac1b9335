#pragma once
// Popups that describe an item and offer what can be done with it. Each closes at the next touch.
#include <functional>

#include "older/world/items/ItemLines.h"

class KuiItemdesc;
class OlderDialog;
struct KUiItemdObject;

// Describes the tapped item, in place of the last one. Null: there is no such item.
KuiItemdesc* showItemPopup(OlderDialog& window, const KUiItemdObject& tapped, ItemView::Mode);
// Also shows, beside it, what the player wears in its place.
KuiItemdesc* showItemPopups(OlderDialog& window, const KUiItemdObject& tapped, ItemView::Mode);

// One popup, for the caller to add. `closed` is called before it goes, also after one of its actions.
KuiItemdesc* createItemPopup(const KUiItemdObject&, std::function<void()> closed,
                             ItemView::Mode = ItemView::Plain);
KuiItemdesc* createGoodsPopup(int shop, const KUiItemdObject&);
