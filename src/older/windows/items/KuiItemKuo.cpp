#include "older/windows/items/KuiItemKuo.h"

#include "older/windows/kit/SprFrame.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"

namespace {

std::string picture(const std::string& name) { return "\\spr\\ui3\\older\\" + name + ".spr"; }

}  // namespace

KuiItemKuo::~KuiItemKuo() = default;

Place KuiItemKuo::box(int number) {
  constexpr Place kAll[kBoxes] = {Place::Box1, Place::Box2, Place::Box3};
  return kAll[number];
}

bool KuiItemKuo::isUnlocked() const { return Player[1].npc().m_ExBoxId > 0; }

bool KuiItemKuo::init() {
  using namespace panelSize;
  if (!OlderDialog::init(
          {.panel = picture("box"), .at = {W / 2 + 90, H / 2 + 30}, .modal = false, .movable = true}))
    return false;
  addItems(plainItemArea(), box(0));
  const float middle = panel().size().width / 2;
  for (int number = 0; number < kBoxes; ++number)
    m_tabs[static_cast<size_t>(number)] =
        addButton(picture("box_" + std::to_string(number + 1)),
                  {middle + 40 * static_cast<float>(number - 1), panel().size().height - 50},
                  [this, number] { showBox(number); });
  addButton(picture("companion_take"), {middle - 69, 45}, [this] { quCallBackFunc(); });
  addButton(picture("companion_drop"), {middle - 23, 45}, [this] { qiCallBackFunc(); });
  addButton(picture("companion_tidy"), {middle + 23, 45}, [this] { zenliCallBackFunc(); });
  addButton(picture("box_close"), {middle + 69, 45}, [this] { buttonCallBackFunc(); });
  showBox(0);
  return true;
}

void KuiItemKuo::showBox(int number) {
  for (int tab = 0; tab < kBoxes; ++tab)
    if (Button* const key = m_tabs[static_cast<size_t>(tab)].get()) {
      const std::string sprite = picture("box_" + std::to_string(tab + 1));
      key->setPictures(sprFrame(sprite, tab == number), sprFrame(sprite, 1));
    }
  show(box(number));
}

void KuiItemKuo::UpdateItem(const KUiObjAtRegion* object, int placed, int container) {
  if (container == infoOf(shownPlace())->container) ContainerWindow::UpdateItem(object, placed);
}
