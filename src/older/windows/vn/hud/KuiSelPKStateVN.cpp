#include "older/windows/vn/hud/KuiSelPKStateVN.h"

#include "core/UiSound.h"
#include "older/windows/game/Hud.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/shell/CoreShell.h"

namespace {

constexpr int kModes = 3;
constexpr float kGap = 5;
constexpr Size kFrame{90, 80};  // touches in it leave the buttons open

}  // namespace

bool KuiSelPKStateVN::init(Vec2 at) {
  if (!Layer::init()) return false;
  std::vector<Node*> buttons;
  float width = 0;
  for (int mode = 0; mode < kModes; ++mode) {
    const std::string picture = textf("\\ui\\btn\\btn_pk_%d.spr", mode);
    Button* const button = OlderButton::create(sprFrame(picture, 0), sprFrame(picture, 1));
    button->setName("pk-" + std::to_string(mode));
    button->whenClicked([this, mode] { mainPkSwitchCallback(mode); });
    width = std::max(width, button->size().width);
    buttons.push_back(button);
  }
  Node* const column = add(make<Node>(), {at.x + width / 2, at.y});
  for (Node* button : buttons) column->addChild(button);
  engine::lineUp(buttons, true, kGap);
  const Rect frame{at.x, at.y - kFrame.height / 2, kFrame.width, kFrame.height};
  listen({.began = [this, frame](const Touch& touch) {
    if (frame.contains(toOwn(touch.at))) return true;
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
  if (!sender) return;
  UiSoundPlay_Ui(kClickSound);
  const Size size = sender->size();
  addChild(KuiSelPKStateVN::create(toOwn(sender->toWorld({size.width, size.height / 2})) + Vec2{4, 0}), 5);
  m_hud->flash(sender, 0.5f);
}
