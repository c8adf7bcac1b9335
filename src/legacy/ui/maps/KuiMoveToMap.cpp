#include "legacy/ui/maps/KuiMoveToMap.h"

#include <algorithm>

#include "core/UiSound.h"
#include "core/settings/KIniFile.h"
#include "legacy/game/KgameWorld.h"
#include "legacy/ui/kit/SprFrame.h"
#include "world/map/KScenePlaceC.h"
#include "world/player/KPlayer.h"
#include "world/shell/ClientValues.h"
#include "world/shell/Globals.h"

namespace {
constexpr const char* kWorld = "ui/worldmap.png";
}

bool KuiMoveToMap::init() {
  Sprite* const world = Sprite::create(kWorld);
  if (!world->frame()) return false;
  const Size picture = world->size();
  const Size window{std::min(picture.width, visibleSize.width - 60),
                    std::min(picture.height, visibleSize.height - 60)};
  if (!OlderDialog::init({.size = {window.width + 12, window.height + 12}, .color = {40, 30, 20, 255}}))
    return false;
  Clip* const clip = panel().add(Clip::create(window), {6, 6});
  world->setAnchor({});
  m_world = clip->add(world, {0, window.height - picture.height});
  const auto drag = [this, window, picture](const Touch& touch) {
    const Vec2 at = m_world->position() + touch.at - touch.before;
    m_world->setPosition({std::clamp(at.x, window.width - picture.width, 0.0F),
                          std::clamp(at.y, window.height - picture.height, 0.0F)});
  };
  clip->listen({.began = [clip](const Touch& touch) { return clip->covers(touch.at); }, .moved = drag});
  placeArrow();
  if (Button* const close = addButton("\\ui\\maxmap\\btn_close.spr", {window.width - 12, window.height - 12},
                                      [this] { buttonCallBackFunc(); }))
    close->setName("close");
  return true;
}

void KuiMoveToMap::placeArrow() {
  KIniFile file;
  int x = -1, y = 0;
  const std::string key = std::to_string(g_ScenePlace->GetSceneNameAndFocus().mapId) + "_MapPos";
  if (!file.Load("\\settings\\caveList.ini")) return;
  file.GetInteger2("List", key.c_str(), &x, &y);
  if (x < 0) return;
  const Vec2 at{static_cast<float>(x), m_world->size().height - static_cast<float>(y)};
  m_arrow = m_world->add(Sprite::create(sprFrame("\\spr\\ui3\\小地图\\arrow.spr", 0)), at, 1);
  m_arrow->setAnchor({0.5f, 0});

  m_arrow->run(act::forever(act::sequence({act::moveBy(0.5f, {0, 8}), act::moveBy(0.5f, {0, -8})})));
}

void KgameWorld::caveCallback(Node*) {
  UiSoundPlay_Ui(2);
  if (Player[1].CheckTrading()) return;
  if (isOpen(slot::kTravel)) return close(slot::kTravel);
  open(slot::kTravel, KuiMoveToMap::create());
}
