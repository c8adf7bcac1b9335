/*
 * Shows the companion's bag as a window of its own beside the player's. The KgameWorld callbacks
 * open it and pass item changes on to it, while init() lays out the panel, the items of
 * Place::Companion, their keys and a close button.
 */
#include "older/windows/items/KuiItemEx.h"

#include "core/UiSound.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/OlderButton.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"

namespace {

using namespace panelSize;
constexpr PanelPlace kPanel{W / 2 - 40, H / 2 + 60};  // the middle of its right edge, on the screen
constexpr float kGridTop = 72;
constexpr PanelArea kList{{27, 62}, W - 40, H - 135};
constexpr PanelPlace kClose{W / 2, 45};

constexpr char kPictures[] = "\\spr\\ui3\\older\\companion";

}  // namespace

void KgameWorld::mItemExCallback(Node*) {
  UiSoundPlay_Ui(kClickSound);
  // A second press brings the open window to the front instead of building another, so its state
  // is kept.
  if (Node* const window = dialog(slot::kCompanionBag)) return window->bringToFront();
  open(slot::kCompanionBag, KuiItemEx::create());
}
void KgameWorld::UpdateItemEx(KUiObjAtRegion* object, int placed) {
  // With the window closed, the change is dropped here; nothing is kept for later.
  if (auto* const bag = dialog<KuiItemEx>(slot::kCompanionBag)) bag->UpdateItem(object, placed);
}

KuiItemEx::~KuiItemEx() = default;

// The same test on m_ExItemId decides in KuiItem::move() whether items may be sent here.
bool KuiItemEx::isUnlocked() const { return Player[1].npc().m_ExItemId != 0; }

bool KuiItemEx::init() {
  // kPictures has no extension, because addItemKeys() takes the bare path too.
  if (!OlderDialog::init({.panel = kPictures + std::string(".spr"),
                          .at = kPanel,
                          .anchor = {1, 0.5f},
                          .modal = false,
                          .movable = true}))
    return false;
  addItems(plainItemArea(kGridTop, kList), Place::Companion);
  addItemKeys(kPictures);
  Button* const close =
      panel().add(OlderButton::create("close.png", "close.png"), kClose.on(panel().size()), 1);
  close->setName("close companion");
  close->whenClicked([this] { buttonCallBackFunc(); });
  return true;
}
