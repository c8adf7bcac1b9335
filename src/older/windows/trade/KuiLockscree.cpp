/*
 * Lays an unseen layer over the visible screen, with a title key and three picture keys that stand
 * in a row around its middle. Only the "host" key sends a request of its own; the other three
 * share the dialog's own button handler.
 */
#include "older/windows/trade/KuiLockscree.h"

#include "older/windows/kit/Markup.h"
#include "older/windows/kit/OlderButton.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/PlayerTexts.h"

KuiLockscree::~KuiLockscree() = default;

bool KuiLockscree::init() {
  constexpr float kKeysY = 236, kGap = 80;  // below the character
  if (!OlderDialog::init({.size = app().screen.visibleSize(), .color = {112, 128, 144, 0}})) return false;
  const float middle = panel().size().width / 2;
  Button* const unlock = panel().add(OlderButton::create("ui/textbg.png"), {middle, kKeysY + 34}, 1);
  unlock->setTitle(coreText("Btn_Lock_Screen_UnLocked"), olderText(kWhite, 14));
  unlock->setName("unlock");
  unlock->whenClicked([this] { buttonCallBackFunc(); });
  const auto add = [&](const char* name, float x, std::function<void()> pressed) {
    // `x` is the distance from the middle: on a screen 800 wide the keys stand at 320, 400 and
    // 480.
    addButton("\\spr\\ui3\\older\\lock_" + std::string(name) + ".spr", {middle + x, kKeysY},
              std::move(pressed));
  };
  add("ok", -kGap, [this] { buttonCallBackFunc(); });
  add("host", 0, [this] { tuoguanCallBackFunc(); });
  add("cancel", kGap, [this] { buttonCallBackFunc(); });
  return true;
}

void KuiLockscree::tuoguanCallBackFunc() { ask(request::PlayOffline{}); }
