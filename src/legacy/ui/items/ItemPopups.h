#pragma once
#include "legacy/ui/items/ItemRef.h"
#include "legacy/ui/kit/OlderDialog.h"

// Shows the description of a tapped item with what can be done with it, and for equipment that of the worn
// item beside it, in place of those that the window shows already.
void showItemPopups(OlderDialog& window, const KUiItemdObject& tapped, int mode);
