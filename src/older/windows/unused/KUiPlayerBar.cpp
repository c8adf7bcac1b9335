/*
 * Lays the shared toolbar keys out in a row near the top of the layer and wires two of them to
 * dialogs, which take each other's place by tag.
 */
#include "older/windows/unused/KUiPlayerBar.h"

#include "core/UiSound.h"
#include "older/windows/game/DialogSlot.h"
#include "older/windows/options/KuiOptions.h"
#include "older/windows/vn/hud/Toolbar.h"
#include "older/windows/vn/items/KuiItemVN.h"

bool KUiPlayerBar::init() {
  if (!Layer::init()) return false;
  Node* const row = add(make<Node>(), {size().width / 2, size().height - 30}, 5);
  std::vector<Node*> keys;
  for (const ToolbarKey& key : kToolbarKeys) {
    keys.push_back(makeToolbarKey(key, 0.35f, *this));
    row->addChild(keys.back());
  }
  engine::lineUp(keys, false, 5);
  // The keys are looked up by name and used at once, so `kToolbarKeys` must hold both names.
  row->child<Button>("hanhtrang")->whenClicked([this] { mItemsCallback(); });
  row->child<Button>("caidat")->whenClicked([this] { mOptionsCallback(); });
  return true;
}

// Removing first means that a repeated click rebuilds the dialog instead of stacking a second one.
// A null dialog only closes.
void KUiPlayerBar::replace(int tag, Node* dialog) {
  UiSoundPlay_Ui(kClickSound);
  removeChild(tag);
  if (dialog) addChild(dialog, 5, tag);
}

void KUiPlayerBar::mItemsCallback() { replace(slot::kBag.tag, KuiItemVN::create()); }
void KUiPlayerBar::mOptionsCallback() { replace(slot::kOptions.tag, KuiOptions::create(true)); }
