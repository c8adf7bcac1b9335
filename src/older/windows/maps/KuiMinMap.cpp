#include "older/windows/maps/KuiMinMap.h"

#include "core/text/Translate.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Globals.h"

namespace {

constexpr float kWindow = 128;
constexpr Vec2 kMargin{6, 3};  // of the panel's picture
constexpr engine::Color3B kText{0, 255, 0};

}  // namespace

bool KuiMinMap::init(OlderMap::Hidden hidden) {
  if (!Layer::init()) return false;
  Sprite* const picture = Sprite::create(sprFrame("\\spr\\ui3\\UiMinMap\\UiMinMap.spr", 0));
  const bool hasPicture = picture->frame();
  Node* const panel = hasPicture ? picture : make<Node>();
  if (!hasPicture) panel->setSize({kWindow, kWindow});
  panel->setAnchor({});
  const Size size = panel->size();
  m_panel = add(panel, {this->size().width - size.width, this->size().height - size.height}, -1);
  auto* const map = panel->add(
      OlderMap::create({.window = {kWindow, kWindow}, .hidden = hidden, .flagScale = 1.5f, .dotSize = 7}),
      hasPicture ? Vec2{std::round(kMargin.x / 2), kMargin.y} : Vec2{});
  const engine::TextStyle text{.size = 12, .color = kText, .outline = 1, .font = _language_FontPath};
  m_name = panel->add(Label::create("", text), {size.width / 2, size.height - 9}, 1);
  m_place = panel->add(Label::create("0/0", text), {size.width / 2, 9}, 1);
  map->whenTapped([](const OlderMap::Tap& tap) {
    if (tap.isSecond && g_GameWorld) g_GameWorld->openMaxMap();
  });
  startUpdates();
  return true;
}

void KuiMinMap::update(float) {
  const KScenePlaceC::SceneName scene = g_ScenePlace->GetSceneNameAndFocus();
  constexpr int kStep = 8;  // cells of a step of the coordinates
  setMapNameAndPoint(translate(scene.name.c_str()), textf("%d/%d", scene.x / kStep, scene.y / kStep));
}

void KuiMinMap::setMapNameAndPoint(const std::string& name, const std::string& point) {
  m_name->setText(name);
  m_place->setText(point);
}

KuiMinMap* KgameWorld::makeMiniMap() const { return KuiMinMap::create(OlderMap::Hidden::Strangers); }

void KgameWorld::DrawPrimitives_minmap(int, int, tagRECT regions, const char* picture, int mapType) {
  if (shownMap->maxMapPicPath != picture || !(shownMap->maxMapRc == regions))
    *shownMap = {regions, picture, mapType};
  if (!isOpen(slot::kMiniMap))
    tasks().after(0, "minimap", [this] {  // not while the frame is drawn
      if (!isOpen(slot::kMiniMap)) open(slot::kMiniMap, makeMiniMap());
    });
}
