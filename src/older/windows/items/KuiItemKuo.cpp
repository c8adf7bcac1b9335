/*
 * Shows one of three extra boxes in a single item grid, with a tab for each. init creates the grid
 * for the first box, then the tabs, and calls showBox last because that sets the pictures of tabs
 * that must exist by then. Changes to items reach the grid only if their container is the one
 * shown.
 */
#include "older/windows/items/KuiItemKuo.h"

#include "older/windows/kit/SprFrame.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"

namespace {

using namespace panelSize;
// From the storage's lower left corner, but in shares of the screen. Its middle lies one width left of it.
constexpr PanelPlace kPanel{W / 2 + 65, H / 2 - 75};
// An x of 1.5 lies half a width beyond the right edge, so the panel ends half its width left of
// kPanel.
constexpr Vec2 kAnchor{1.5f, 0.5f};

constexpr float kGridTop = 60;
constexpr PanelArea kList{{27, 60}, W - 40, H - 120};
constexpr PanelPlace kTabs[] = {{50, H - 47}, {102, H - 47}, {155, H - 47}};
constexpr float kTabScale = 2, kTabsOfListLeft = 5;  // above a list, the tabs stand so much further left
constexpr PanelPlace kClose{W / 2 - 5, 22};

std::string picture(const std::string& name) { return "\\spr\\ui3\\older\\" + name + ".spr"; }

}  // namespace

KuiItemKuo::~KuiItemKuo() = default;

// The number isn't checked here: it must be from 0 to kBoxes - 1.
Place KuiItemKuo::box(int number) {
  constexpr Place kAll[kBoxes] = {Place::Box1, Place::Box2, Place::Box3};
  return kAll[number];
}

bool KuiItemKuo::isUnlocked() const { return Player[1].npc().m_ExBoxId > 0; }

bool KuiItemKuo::init() {
  if (!OlderDialog::init(
          {.panel = picture("box"), .at = kPanel, .anchor = kAnchor, .modal = false, .movable = true}))
    return false;
  addItems(plainItemArea(kGridTop, kList), box(0));
  for (int number = 0; number < kBoxes; ++number) {
    PanelPlace at = kTabs[number];
    // The second tab, for example, moves from 102 to 97.
    if (isList()) at.x = at.x - kTabsOfListLeft;
    Button* const tab =
        addButton(picture("box_" + std::to_string(number + 1)), at, [this, number] { showBox(number); });
    if (tab) tab->setScale(kTabScale);
    m_tabs[static_cast<size_t>(number)] = tab;
  }
  addItemKeys("\\spr\\ui3\\older\\companion");
  addButton(picture("box_close"), kClose, [this] { buttonCallBackFunc(); });
  showBox(0);
  return true;
}

void KuiItemKuo::showBox(int number) {
  for (int tab = 0; tab < kBoxes; ++tab)
    if (Button* const key = m_tabs[static_cast<size_t>(tab)].get()) {
      const std::string sprite = picture("box_" + std::to_string(tab + 1));
      // The chosen tab has frame 1 as both its pictures; the others have frame 0 and change to
      // frame 1.
      key->setPictures(sprFrame(sprite, tab == number), sprFrame(sprite, 1));
    }
  show(box(number));
}

void KuiItemKuo::UpdateItem(const KUiObjAtRegion* object, int placed, int container) {
  if (container == infoOf(shownPlace())->container) ContainerWindow::UpdateItem(object, placed);
}
