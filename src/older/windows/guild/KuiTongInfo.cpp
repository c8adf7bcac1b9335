// The plain edition's guild window. Its server tells it nothing, so it only has its pictures and tabs without
// a page. The names of the files lost their letters long ago.
#include "core/UiSound.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/OlderDialog.h"
#include "older/windows/kit/SprFrame.h"

namespace {

class KuiTongInfo : public OlderDialog {
 public:
  bool init() {
    constexpr const char* kTabs[] = {
        "\\spr\\ui3\\������\\��ļҳ\\�����Ϣ��ť.spr", "\\spr\\ui3\\������\\��ļҳ\\��Ա��ļ��ť.spr",
        "\\spr\\ui3\\������\\��ļҳ\\���ܷ��䰴ť.spr", "\\spr\\ui3\\������\\��ļҳ\\���������ť.spr",
        "\\spr\\ui3\\������\\��ļҳ\\����ʹ�ð�ť.spr"};
    if (!OlderDialog::init({.panel = "\\spr\\ui3\\������\\��ļҳ\\���������.spr", .movable = true}))
      return false;
    const Size size = panel().size();
    panel().add(Sprite::create(sprFrame("\\spr\\ui3\\������\\�����Ϣҳ\\����ҳ-�����Ϣ.spr", 0)),
                {size.width / 2, size.height / 2 - 15});
    float x = 57;
    for (const char* tab : kTabs) {
      addButton(tab, {x, size.height - 35}, [] {});
      x += 76;
    }
    if (Button* const close = addButton("\\spr\\ui3\\������\\��ᰴť-�ر�.spr", {size.width / 2, 20},
                                        [this] { buttonCallBackFunc(); }, {.pressed = 2}))
      close->setName("close");
    return true;
  }
};

}  // namespace

void KgameWorld::mFactionCallback(Node*) {
  if (isOpen(slot::kGuild)) return close(slot::kGuild);
  UiSoundPlay_Ui(kClickSound);
  open(slot::kGuild, make<KuiTongInfo>());
}
