/*
 * Shows the world map with a bobbing arrow at the player's current map. update watches the scene's
 * map id and has placeArrow look up the new position in the settings when it changes.
 */
#include "legacy/ui/maps/KuiMoveToMap.h"

#include "core/UiSound.h"
#include "core/settings/KIniFile.h"
#include "legacy/game/KgameWorld.h"
#include "legacy/ui/kit/SprFrame.h"
#include "world/map/KScenePlaceC.h"
#include "world/player/KPlayer.h"
#include "world/shell/Globals.h"

bool KuiMoveToMap::init() {
  if (!OlderDialog::init({.panel = "ui/worldmap.png", .modal = false, .movable = true, .returns = false}))
    return false;
  // Places the arrow at once, before the first regular update.
  update(0);
  const Size size = panel().size();
  if (Button* const close = addButton("\\ui\\maxmap\\btn_close.spr", {size.width - 20, size.height - 20},
                                      [this] { buttonCallBackFunc(); }))
    close->setName("close");
  return true;
}

void KuiMoveToMap::update(float) {
  const int map = g_ScenePlace->GetSceneNameAndFocus().mapId;
  if (std::exchange(m_map, map) != map) placeArrow();
}

void KuiMoveToMap::placeArrow() {
  // The old arrow goes first, so a map without a position in the list shows none instead of the
  // last one.
  if (m_arrow) m_arrow->removeFromParent();
  KIniFile file;
  int x = -1, y = 0;
  const std::string key = std::to_string(m_map) + "_MapPos";
  if (!file.Load("\\settings\\caveList.ini")) return;
  file.GetInteger2("List", key.c_str(), &x, &y);
  if (x < 0) return;
  // The file counts y from the top and the panel from the bottom: with a height of 600, 150
  // becomes 450.
  const Vec2 at{static_cast<float>(x), panel().size().height - static_cast<float>(y)};
  m_arrow = panel().add(Sprite::create(sprFrame("\\spr\\ui3\\小地图\\arrow.spr", 0)), at, 1);
  m_arrow->setAnchor({0.5f, 0});
  m_arrow->run(act::forever(act::sequence({act::moveBy(0.5f, {0, 8}), act::moveBy(0.5f, {0, -8})})));
}

void KgameWorld::caveCallback(Node*) {
  UiSoundPlay_Ui(2);
  // During a trade the key neither opens nor closes the window, though its sound has already
  // played.
  if (Player[1].CheckTrading()) return;
  if (isOpen(slot::kTravel)) return close(slot::kTravel);
  open(slot::kTravel, KuiMoveToMap::create());
}
