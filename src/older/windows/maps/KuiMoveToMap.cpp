/*
 * Shows the world's picture behind a clip slightly smaller than itself, so that it can be dragged,
 * and marks the player's map with an arrow. The arrow is a child of the picture and moves with it.
 * Each update compares the scene's map with the one last marked, and only a change reads the list
 * of positions again.
 */
#include "older/windows/maps/KuiMoveToMap.h"

#include "core/UiSound.h"
#include "core/settings/KIniFile.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/KuiShowSprite.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"

namespace {

using namespace panelSize;
constexpr PanelPlace kClose{W - 60, H - 10};
constexpr float kFrame = 0.98f;  // how much of the world's picture it shows

}  // namespace

bool KuiMoveToMap::init() {
  const RefPtr<Sprite> world = Sprite::create("ui/worldmap.png");
  const Size size = world->size();
  // Gives up before the dialog is built if the picture is missing; the dialog takes its size from
  // it.
  if (!world->frame() || !OlderDialog::init({.size = size, .color = {0, 0, 0, 0}, .modal = false}))
    return false;
  const Vec2 middle{size.width / 2, size.height / 2};
  const Size shown = size * kFrame;
  Sprite* const unknown = panel().add(Sprite::create("ui/selcolor.png"), middle);  // beside the picture
  unknown->setSize(shown);
  Node* const frame =
      panel().add(engine::Clip::create(shown), {middle.x - shown.width / 2, middle.y - shown.height / 2});
  m_world = frame->add(world.get(), {shown.width / 2, shown.height / 2});
  frame->listen(
      {.began =
           [this](const Touch& touch) { return panel().covers(touch.at) && m_drag.begin(m_world, touch); },
       .moved = [this](const Touch& touch) { m_drag.move(touch); },
       .ended = [this](const Touch&) { m_drag.end(); },
       .cancelled = [this](const Touch&) { m_drag.end(); }});
  if (Button* const close =
          addButton("\\ui\\maxmap\\btn_close.spr", kClose, [this] { buttonCallBackFunc(); })) {
    close->setName("close");
    close->setScale(1.3F);
  }
  // Places the first arrow at once: m_map starts at -1, which differs from the id of a real map.
  update(0);
  return true;
}

void KuiMoveToMap::update(float) {
  const int map = g_ScenePlace->GetSceneNameAndFocus().mapId;
  if (std::exchange(m_map, map) != map) placeArrow();
}

void KuiMoveToMap::placeArrow() {
  // Removed before anything can fail, so a map without a known position shows no arrow instead of
  // the previous map's.
  if (m_arrow) m_arrow->removeFromParent();
  KIniFile file;
  int x = -1, y = 0;
  const std::string key = std::to_string(m_map) + "_MapPos";
  if (!file.Load("\\settings\\caveList.ini")) return;
  file.GetInteger2("List", key.c_str(), &x, &y);
  if (x < 0) return;
  m_arrow = KuiShowSprite::create("\\spr\\ui3\\小地图\\arrow.spr", {});
  // The list counts y from the picture's upper edge, the node from its lower one: in a picture 600
  // high, y = 150 becomes 450. Half the arrow's width is taken off x to center it.
  const Vec2 at{static_cast<float>(x) - m_arrow->getShowSize().width / 2,
                m_world->size().height - static_cast<float>(y)};
  m_world->add(m_arrow.get(), at, 1);
}

void KgameWorld::caveCallback(Node*) {
  UiSoundPlay_Ui(kClickSound);
  // The click is heard during a trade too, but the map stays closed.
  if (Player[1].CheckTrading()) return;
  if (closeOrRaise(slot::kTravel)) return;
  open(slot::kTravel, KuiMoveToMap::create());
}
