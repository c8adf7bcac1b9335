// The plain edition's guild window shows no data yet: its server has none. A guild's own window is the
// Vietnamese edition's.
#include "core/UiSound.h"
#include "legacy/game/KgameWorld.h"
#include "legacy/ui/kit/OlderDialog.h"

namespace {

constexpr const char* kPanel = "\\ui\\tong\\bg.spr";

class KuiTongInfo : public OlderDialog {
 public:
  bool init() {
    if (!OlderDialog::init({.panel = kPanel, .movable = true})) return false;
    if (Button* const close = addButton("\\ui\\common\\btn_close_4_1.spr", {panel().size().width / 2, 20},
                                        [this] { buttonCallBackFunc(); }))
      close->setName("close");
    return true;
  }
};

}  // namespace

void KgameWorld::mFactionCallback(Node*) {
  if (isOpen(slot::kGuild)) return close(slot::kGuild);
  UiSoundPlay_Ui(2);
  open(slot::kGuild, make<KuiTongInfo>());
}
