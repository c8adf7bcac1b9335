// The item that someone linked in the chat.
#include "older/windows/game/KgameWorld.h"
#include "older/windows/items/ItemPopups.h"
#include "older/windows/items/KuiItemdesc.h"
#include "older/world/shell/Records.h"

// Closes the earlier popup first, so a null link just closes it. Only kind and index are set: a
// linked item has no cell.
void KgameWorld::OpenItenLinkDialog(KUiPlayerItem* link) {
  close(slot::kLinkedItem);
  if (!link) return;
  KUiItemdObject object;
  object.kind = UiObject::kItem;
  object.index = link->index;
  open(slot::kLinkedItem, createItemPopup(object, {}, ItemView::Linked));
}
