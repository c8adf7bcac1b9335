/*
 * Builds the menu from a table of keys and sends each press, by its tag, to btnCallBackFunc. The
 * options open over the menu, which is only hidden and comes back when they close; the other keys
 * close it. A touch beside the panel closes it as well.
 */
#include "older/windows/options/KuiEscInfo.h"

#include "core/UiSound.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/login/Klogin.h"
#include "older/windows/options/KuiOptions.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"

namespace {

enum Tag { kQuit = 1, kCharacters = 2, kOptions = 3, kOffline = 4, kBack = 5 };

using namespace panelSize;
constexpr struct {
  Tag tag;
  const char* sprite;
  PanelPlace at;
} kKeys[] = {{kQuit, "\\spr\\ui3\\older\\system_quit.spr", {W / 2, H - 15}},
             {kCharacters, "\\spr\\ui3\\older\\system_characters.spr", {W / 2, H - 55}},
             {kOptions, "\\spr\\ui3\\older\\system_options.spr", {W / 2, H - 92}},
             {kOffline, "\\spr\\ui3\\older\\system_offline.spr", {W / 2, H - 130}},
             {kBack, "\\spr\\ui3\\older\\system_back.spr", {W / 2, H - 165}}};

}  // namespace

bool KuiEscInfo::init() {
  if (!OlderDialog::init({.panel = "\\spr\\Ui3\\系统\\系统2.spr", .movable = true})) return false;
  // The tag is copied into the handler, and the button carries it too.
  for (const auto& key : kKeys)
    if (Button* const button =
            addButton(key.sprite, key.at, [this, tag = key.tag] { btnCallBackFunc(tag); }, {.pressed = 2}))
      button->setTag(key.tag);
  return true;
}

void KuiEscInfo::touchedBeside(const Touch& touch) {
  if (!isOnPanel(touch.at)) buttonCallBackFunc();
}

void KuiEscInfo::btnCallBackFunc(int tag) {
  if (!g_pCoreShell || !g_GameWorld) return;
  if (tag == kOptions) {
    KuiOptions* const shown = KuiOptions::create(true);
    panel().setVisible(false);
    // The options are a child of this dialog, so only the panel may be hidden: the dialog must
    // live on to show it again.
    shown->setcoloseButton([this](Node*) { panel().setVisible(true); });
    return addChild(shown, 5);
  }
  // Closing may drop the last reference to this dialog; this one keeps it alive until the function
  // ends. The key that leads back needs no branch, since closing is all it does.
  const RefPtr<Node> keep = this;
  if (tag == kQuit) nisgetinfo = false;
  if (tag == kOffline) ask(request::PlayOffline{});
  buttonCallBackFunc();
  // Leaving the game comes after the menu has been closed.
  if (tag == kCharacters) g_GameWorld->_quitGame(false, Klogin::again);
}

void KgameWorld::mOptionsCallback(Node*) {
  UiSoundPlay_Ui(kClickSound);
  open(slot::kOptions, KuiEscInfo::create());
}
