#pragma once
// Popups that describe an item and offer what can be done with it. Each closes at the next touch.
#include <functional>

class KuiItemdesc;
class OlderDialog;
struct KUiItemdObject;

// Describes the tapped item, in place of the last one. Null: there is no such item.
KuiItemdesc* showItemPopup(OlderDialog& window, const KUiItemdObject& tapped, int mode);
// Also shows, beside it, what the player wears in its place.
KuiItemdesc* showItemPopups(OlderDialog& window, const KUiItemdObject& tapped, int mode);

// One popup, for the caller to add. `mode`: of ItemView. `closed` is called before it goes, also after one of
// its actions.
KuiItemdesc* createItemPopup(const KUiItemdObject&, std::function<void()> closed, int mode = 0);
KuiItemdesc* createGoodsPopup(int shop, const KUiItemdObject&, std::function<void()> closed);
