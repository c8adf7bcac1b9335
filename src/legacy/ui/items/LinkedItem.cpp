// The item that someone linked in the chat.
#include "legacy/game/KgameWorld.h"
#include "legacy/ui/items/ItemPopups.h"
#include "legacy/ui/items/KuiItemdesc.h"
#include "world/shell/Records.h"

void KgameWorld::OpenItenLinkDialog(KUiPlayerItem* link) {
  // Closing comes first, so a new link replaces the item shown before, and a null link only closes
  // it.
  close(slot::kLinkedItem);
  if (!link) return;
  KUiItemdObject object;
  object.kind = UiObject::kItem;
  object.index = link->index;
  open(slot::kLinkedItem, createItemPopup(object, {}, ItemView::Linked));
}
