#include "older/windows/items/KuiItemEx.h"

#include "core/UiSound.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/OlderButton.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"

void KgameWorld::mItemExCallback(Node*) {
  if (isOpen(slot::kCompanionBag)) return;
  UiSoundPlay_Ui(kClickSound);
  open(slot::kCompanionBag, KuiItemEx::create());
}
void KgameWorld::UpdateItemEx(KUiObjAtRegion* object, int placed) {
  if (auto* const bag = dialog<KuiItemEx>(slot::kCompanionBag)) bag->UpdateItem(object, placed);
}

KuiItemEx::~KuiItemEx() = default;

bool KuiItemEx::isUnlocked() const { return Player[1].npc().m_ExItemId != 0; }

bool KuiItemEx::init() {
  using namespace panelSize;
  const auto picture = [](const char* name) {
    return "\\spr\\ui3\\older\\companion" + std::string(name) + ".spr";
  };
  if (!OlderDialog::init(
          {.panel = picture(""), .at = {W / 2 - 200, H / 2 + 30}, .modal = false, .movable = true}))
    return false;
  addItems(plainItemArea(), Place::Companion);
  const float middle = panel().size().width / 2;
  addButton(picture("_take"), {middle - 60, 45}, [this] { quCallBackFunc(); });
  addButton(picture("_drop"), {middle, 45}, [this] { qiCallBackFunc(); });
  addButton(picture("_tidy"), {middle + 60, 45}, [this] { zenliCallBackFunc(); });
  Button* const close = panel().add(OlderButton::create("close.png", "close.png"),
                                    {panel().size().width - 24, panel().size().height - 24}, 1);
  close->setName("close companion");
  close->whenClicked([this] { buttonCallBackFunc(); });
  return true;
}
