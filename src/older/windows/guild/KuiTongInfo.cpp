// The plain edition's guild window. Its server tells it nothing, so it only has its pictures and tabs without
// a page. The names of the files lost their letters long ago.
#include "core/UiSound.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/OlderDialog.h"
#include "older/windows/kit/SprFrame.h"

namespace {

using namespace panelSize;
constexpr PanelPlace kPage{W / 2, H / 2 - 15}, kClose{W / 2 - 9, 13};  // the latter by its lower left corner
struct Tab {
  const char* picture;
  PanelPlace at;
};
constexpr Tab kTabs[] = {{"\\spr\\ui3\\������\\��ļҳ\\�����Ϣ��ť.spr", {57, H - 35}},
                         {"\\spr\\ui3\\������\\��ļҳ\\��Ա��ļ��ť.spr", {133, H - 35}},
                         {"\\spr\\ui3\\������\\��ļҳ\\���ܷ��䰴ť.spr", {209, H - 35}},
                         {"\\spr\\ui3\\������\\��ļҳ\\���������ť.spr", {284, H - 35}},
                         {"\\spr\\ui3\\������\\��ļҳ\\����ʹ�ð�ť.spr", {360, H - 35}}};

class KuiTongInfo : public OlderDialog {
 public:
  bool init() {
    if (!OlderDialog::init({.panel = "\\spr\\ui3\\������\\��ļҳ\\���������.spr", .movable = true}))
      return false;
    panel().add(Sprite::create(sprFrame("\\spr\\ui3\\������\\�����Ϣҳ\\����ҳ-�����Ϣ.spr", 0)),
                kPage.on(panel().size()));
    for (const Tab& tab : kTabs) addButton(tab.picture, tab.at, [] {});
    if (Button* const close = addButton("\\spr\\ui3\\������\\��ᰴť-�ر�.spr", kClose,
                                        [this] { buttonCallBackFunc(); }, {.pressed = 2})) {
      close->setName("close");
      close->setAnchor({0, 0});
    }
    return true;
  }
};

}  // namespace

void KgameWorld::mFactionCallback(Node*) {
  close(slot::kReward);
  close(slot::kGive);
  if (closeOrRaise(slot::kGuild)) return;
  UiSoundPlay_Ui(kClickSound);
  open(slot::kGuild, make<KuiTongInfo>());
}
