/*
 * Shows the current map in a small window at the upper right, on a decorated panel if its sprite
 * can be read and on a bare node if not. The scene reports picture and regions to
 * DrawPrimitives_minmap, which keeps them in shownMap and opens the window; the OlderMap inside
 * reads them from there and moves by its own updates. KuiMinMap itself refreshes just the two
 * texts.
 */
#include "older/windows/maps/KuiMinMap.h"

#include "core/text/Translate.h"
#include "gui/kit/Widgets.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/PanelPlace.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Globals.h"

namespace {

using namespace panelSize;
constexpr float kWindow = 128;
struct Places {
  PanelPlace name, place, map;
};
constexpr Places kOnPicture{{67, H - 10}, {W / 2 - 11, 8}, {3, 3}}, kAlone{{64, H - 7}, {W / 2 - 8, 8}, {}};

}  // namespace

bool KuiMinMap::init(OlderMap::Hidden hidden) {
  if (!Layer::init()) return false;
  Sprite* const picture = Sprite::create(sprFrame("\\spr\\ui3\\UiMinMap\\UiMinMap.spr", 0));
  const bool hasPicture = picture->frame();
  Node* const panel = hasPicture ? picture : make<Node>();
  if (!hasPicture) panel->setSize({kWindow, kWindow});
  // Puts the panel's origin at its lower left corner, so that subtracting its size from the
  // layer's lays it exactly into the upper right one.
  panel->setAnchor({});
  const Size size = panel->size();
  const Places& at = hasPicture ? kOnPicture : kAlone;
  m_panel = add(panel, {this->size().width - size.width, this->size().height - size.height}, -1);
  kit::swallowTouches(*panel);  // its name and place lead nowhere
  auto* const map =
      panel->add(OlderMap::create({.window = {kWindow, kWindow}, .hidden = hidden}), at.map.on(size));
  const auto addText = [&](const char* text, PanelPlace place, float letters, const char* font) {
    return panel->add(Label::create(text, {.size = letters, .color = {0, 255, 0}, .font = font}),
                      place.on(size), 1);
  };
  m_name = addText("", at.name, 12, "fonts/font_12.fnt");
  m_name->shrinkToWidth(kWindow);
  m_place = addText("0/0", at.place, 16, "fonts/number_16_w.fnt");
  map->whenTapped([](const OlderMap::Tap& tap) {
    if (tap.isSecond && g_GameWorld) g_GameWorld->openMaxMap();
  });
  startUpdates();
  return true;
}

void KuiMinMap::update(float) {
  const KScenePlaceC::SceneName scene = g_ScenePlace->GetSceneNameAndFocus();
  constexpr int kStep = 8;  // cells of a step of the coordinates
  // Whole steps only: cells 1720 and 944 are shown as "215/118", and so are 1727 and 951.
  setMapNameAndPoint(translate(scene.name.c_str()), textf("%d/%d", scene.x / kStep, scene.y / kStep));
}

void KuiMinMap::setMapNameAndPoint(const std::string& name, const std::string& point) {
  m_name->setText(name);
  m_place->setText(point);
}

KuiMinMap* KgameWorld::makeMiniMap() const { return KuiMinMap::create(OlderMap::Hidden::Strangers); }

void KgameWorld::DrawPrimitives_minmap(int, int, tagRECT regions, const char* picture, int mapType) {
  // Compared first, since the same picture is reported again and again; the path is copied only
  // when the path or the regions differ.
  if (shownMap->maxMapPicPath != picture || !(shownMap->maxMapRc == regions))
    *shownMap = {regions, picture, mapType};
  if (!isOpen(slot::kMiniMap))
    tasks().after(0, "minimap", [this] {  // not while the frame is drawn
      // Asked again, because the window may have been opened between the drawing and this task.
      if (!isOpen(slot::kMiniMap)) open(slot::kMiniMap, makeMiniMap());
    });
}
