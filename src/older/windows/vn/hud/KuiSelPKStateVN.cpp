/*
 * Puts a column of buttons beside the key that was pressed, asks the core for the mode whose
 * button is clicked, and then removes itself. KgameWorldVN makes the layer at a place worked out
 * from the key; init() builds the buttons and the listener that closes the layer on a touch
 * elsewhere.
 */
#include "older/windows/vn/hud/KuiSelPKStateVN.h"

#include "core/UiSound.h"
#include "engine/scene/Touches.h"
#include "older/windows/game/Hud.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/PanelPlace.h"
#include "older/windows/kit/SprFrame.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/shell/CoreShell.h"

namespace {

constexpr int kModes = 3;
constexpr float kGap = 5;
constexpr Size kFrame{90, 80};                               // touches in it leave the buttons open
constexpr PanelPlace kBesideKey{45, panelSize::H / 2 - 45};  // from the key's place among the left keys

}  // namespace

bool KuiSelPKStateVN::init(Vec2 at) {
  if (!Layer::init()) return false;
  std::vector<Node*> buttons;
  for (int mode = 0; mode < kModes; ++mode) {
    const std::string picture = textf("\\ui\\btn\\btn_pk_%d.spr", mode);
    Button* const button = OlderButton::create(sprFrame(picture, 0), sprFrame(picture, 1));
    button->setName("pk-" + std::to_string(mode));
    button->whenClicked([this, mode] { mainPkSwitchCallback(mode); });
    buttons.push_back(button);
  }
  const Size first = buttons[0]->size();
  Node* const column = add(make<Node>(), at + Vec2{first.width / 2, 2 * first.height});
  for (Node* button : buttons) column->addChild(button);
  engine::lineUp(buttons, true, kGap);
  // In the layer's own coordinates, hence toOwn() below: with `at` {100, 200} it spans 100 to 190
  // across and 200 to 280 up.
  const Rect frame{at.x, at.y, kFrame.width, kFrame.height};
  listen({.began = [this, frame](const Touch& touch) {
    const bool hasOpened = app().touches.followsQuickly();  // the first half of this double click
    if (frame.contains(toOwn(touch.at)) || hasOpened) return true;
    // The layer may be gone once it's removed, so only the return follows.
    removeFromParent();
    return false;
  }});
  return true;
}

void KuiSelPKStateVN::mainPkSwitchCallback(int mode) {
  ask(request::SetPkMode{mode});
  removeFromParent();
}

void KgameWorldVN::mianPkCallback(Node* sender) {
  // The place comes from the key, so without a sender there is nothing to open beside.
  if (!sender) return;
  UiSoundPlay_Ui(kClickSound);
  addChild(KuiSelPKStateVN::create(sender->position() + kBesideKey.on(size())), 5);
  m_hud->flash(sender, 0.5f);
}
