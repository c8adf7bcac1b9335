/*
 * Draws the round map in layers inside a clipped circle: a dark disc, the map's picture, the
 * route, the dots and the arrow, with the ring, the position and a running name outside that
 * circle. init builds these nodes, and the other methods use them unchecked, so it must succeed
 * first. setMapName chooses the picture through an image table shared by the whole program.
 * updateMinimap stores the player's cell and the map's size and refreshes at once, while update
 * refreshes in the frames that had no such call. A tap that begins and ends in the circle toggles
 * the world map.
 */
#include "gui/hud/maps/ZELGuiMiniMap.h"

#include <mutex>
#include <optional>

#include "core/Singleton.h"
#include "core/script/KLuaScript.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/hud/HudParts.h"
#include "gui/hud/ZELGuiMain.h"
#include "gui/hud/maps/MapPictures.h"
#include "gui/hud/maps/ZELGuiMaxMap.h"
#include "model/safety/ZELSafetyUser.h"
#include "res/ResFile.h"
#include "res/sprites/ZELPakManager.h"

namespace {

constexpr float kRadius = 55;       // layout units
// Not multiplied by the layout scale, unlike kRadius, so the container keeps this part of its
// distance from the screen's corner at every scale.
constexpr float kHalfSide = 53.6f;  // points; the layout is measured from this
constexpr float kDefaultMapCells = 1000;
constexpr float kMinZoom = 0.5f, kMaxZoom = 4;
constexpr float kNameWidth = 95, kNameHeight = 22;  // layout units, like the plate behind it
constexpr float kSafetyRadius = 20;
constexpr int kQuestMarkerGroup = 20;

// One for the program, through singleton. The lock covers both the first read and the later
// searches.
struct LoadedImageTable {
  std::mutex lock;
  std::optional<MapImageTable> table;  // none until the file could be read
};

// A file found by the app's own file system wins over the one from the resource files. The result
// is empty if neither has it.
std::string readImageTable() {
  std::string text = app().files.readText("datas/minimap.ini");
  if (!text.empty()) return text;
  const auto bytes = readResFile("datas\\minimap.ini");
  return bytes ? std::string(textOf(*bytes)) : "";
}

Frame* questMarker(int frame) {
  Texture* texture = ZELPakManager::getInstance()->getTexture({"interfaces", kQuestMarkerGroup, frame});
  return texture ? Frame::create(texture) : nullptr;
}

void toggleWorldMap() {
  ZELGameGuiManager* windows = ZELGameGuiManager::getInstance();
  if (ZELGuiMaxMap* map = windows->window<ZELGuiMaxMap>(); map && map->parent())
    map->removeFromParent();
  else
    windows->AddMaxMap();
}

}  // namespace

ZELGuiMiniMap* ZELGuiMiniMap::create() { return make<ZELGuiMiniMap>(); }
ZELGuiMiniMap::ZELGuiMiniMap() = default;

ZELGuiMiniMap::~ZELGuiMiniMap() {
  // A newer map may already have taken the pointer, and the end of an older one must not clear it.
  if (s_instance == this) s_instance = nullptr;
}

bool ZELGuiMiniMap::init() {
  if (!Layer::init()) return false;
  // Set before the script starts, so that a script which acts on the map at once finds this one.
  s_instance = this;
  startScript();
  buildFrame();
  if (ZELSafetyUser::IsFeatureEnabled()) buildSafetyButton();
  m_questMarkerA = questMarker(1);
  m_questMarkerB = questMarker(2);
  listen({.began = [this](const Touch& touch) { return isInsideCircle(touch.at); },
          .ended =
              [this](const Touch& touch) {
                // Tested again at the end, so a finger that slides out of the circle opens
                // nothing.
                if (isInsideCircle(touch.at)) toggleWorldMap();
              }});
  startUpdates();
  return true;
}

void ZELGuiMiniMap::buildFrame() {
  const float s = ZELGuiMain::layoutScale();
  m_radius = kRadius * s;
  // The node's origin is the centre of the circle, and everything added to it is placed from
  // there. At scale 1 on a layer 1000 wide, x is 1000 - 30 - 53.6 = 916.4.
  m_container = add(make<Node>(), {size().width - 30 * s - kHalfSide, size().height - 10 * s - kHalfSide}, 3);
  Sprite* ring = m_container->add(Sprite::create("UI/operation/operation_icon_01.png"), {}, 5);
  ring->setScale(0.8f * s);
  ring->setName("MiniMap");
  m_container->add(Sprite::create("UI/operation/operation_frame_04.png"), {-10, kHalfSide - 0.5f * s}, 6)
      ->setScale(0.8f * s);
  m_positionLabel =
      addLabel(*m_container, "[0, 0]", hudSmallText({200, 255, 200}), {3, 39.4f - s}, kCentered, 10);
  m_positionLabel->setName("MiniMapPosition");

  Clip* const strip =
      m_container->add(Clip::create({kNameWidth * s, kNameHeight * s}), {0, 55.6f - 0.5f * s}, 15);
  strip->setAnchor(kCentered);
  // Anchored at the middle of its left edge. showName counts on this when it works out where the
  // run starts and ends.
  m_nameLabel = addLabel(*strip, "", hudSmallText(), {}, {0, 0.5f}, 0);

  m_clip = m_container->add(createRoundClip({}, m_radius, 64), {}, 3);
  // At the default depth, below the picture at 1, so it shows only where the picture does not
  // reach.
  m_clip->add(make<Shapes>(), {})->disc({}, m_radius + 1, {23, 18, 13, 225});  // seen beyond the map's edge
  m_route = m_clip->add(make<Shapes>(), {}, 12);
  m_dots = m_clip->add(make<MapDots>(), {}, 13);
  m_arrow = m_clip->add(Sprite::create("UI/operation1/ui_Opration1_icon_map_jiantou.png"), {}, 14);
  m_arrow->setScale(0.7f);
  m_arrow->setAnchor({0.5f, 1});
}

bool ZELGuiMiniMap::isInsideCircle(Vec2 world) const {
  // m_radius already holds the layout scale, so the distance is compared with it directly. A
  // hidden container takes no taps.
  return m_container->isVisible() && world.distance(m_container->toWorld({})) <= m_radius;
}

void ZELGuiMiniMap::buildSafetyButton() {
  const float s = ZELGuiMain::layoutScale();
  const Size size{2 * kSafetyRadius, 2 * kSafetyRadius};
  Panel* button = m_container->add(Panel::create(size), {-kHalfSide - 26 * s, -18.76f}, 20);
  button->setAnchor(kCentered);
  button->setScale(s);
  button->whenClicked([] { ZELGameGuiManager::getInstance()->AddSafeGame(); });
  m_safetyDisc = button->add(make<Shapes>(), centerOf(size));
  m_safetyLabel = addLabel(*button, "", hudText(12), centerOf(size), kCentered, 1);
  whenEvent(ZELSafetyUser::kEventSafetyStateChanged, [this] { refreshSafetyButton(); });
  // The event reports only later changes, so the present state is drawn once here.
  refreshSafetyButton();
}

void ZELGuiMiniMap::refreshSafetyButton() {
  const auto show = [this](const char* text, Color4B color) {
    // The disc and the ring are drawn anew for each state, so the old shapes have to go first.
    m_safetyDisc->clear();
    m_safetyDisc->disc({}, kSafetyRadius, Color4B::floats(0, 0, 0, 0.62f));
    m_safetyDisc->ring({}, kSafetyRadius - 1, 2, color);
    m_safetyLabel->setText(text);
    m_safetyLabel->setColor(color.rgb());
  };
  const ZELSafetyUser* safety = ZELSafetyUser::getInstance();
  if (safety->IsStateSafetyOpen())
    show("Khóa", Color4B::floats(1, 0.82f, 0.3f));
  else if (safety->IsStateClose())
    show("Tắt", Color4B::floats(0.55f, 0.55f, 0.55f));
  else
    show("Mở", Color4B::floats(0.55f, 0.85f, 0.55f));
}

// It runs through its strip from the right to the left.
void ZELGuiMiniMap::showName(const std::string& name) {
  constexpr float kPointsPerSecond = 20;
  m_nameLabel->setText(name);
  // Without this the previous endless run would go on beside the new one, towards an end that was
  // measured for the old text.
  m_nameLabel->stopActions();
  const Size strip = m_nameLabel->parent()->size();
  // The name starts just beyond the right edge and ends when its own width has left on the left.
  // With a strip of 95 and a name of 105 it goes from 95 to -105, which is 200 points or 10
  // seconds.
  const Vec2 from{strip.width, strip.height / 2}, to{-m_nameLabel->size().width, from.y};
  m_nameLabel->setPosition(from);
  const auto back = [label = m_nameLabel, from] { label->setPosition(from); };
  m_nameLabel->run(
      act::forever(act::sequence({act::moveTo((from.x - to.x) / kPointsPerSecond, to), act::call(back)})));
}

void ZELGuiMiniMap::setMapName(const std::string& name) {
  showName(name);
  // The exchange stores the new name and gives back the old one. The same name again restarts the
  // run but keeps the picture.
  if (std::exchange(m_mapName, name) != name) loadMapImage(name);
}

void ZELGuiMiniMap::setMapDisplayName(const std::string& text) { showName(text); }

int ZELGuiMiniMap::ResolveMapImageId(const std::string& name) {
  if (name.empty()) return 0;
  auto& loaded = singleton<LoadedImageTable>();
  const std::scoped_lock guard(loaded.lock);
  // Only a text that could be read is parsed and kept. After a failed read the table stays unset,
  // and the next call tries again.
  if (!loaded.table)
    if (const std::string text = readImageTable(); !text.empty()) loaded.table = parseMapImageTable(text);
  return loaded.table ? findMapImageId(*loaded.table, name) : 0;
}

void ZELGuiMiniMap::loadMapImage(const std::string& name) {
  if (m_mapImage) m_mapImage->removeFromParent();
  Sprite* const picture = createMapPicture(ResolveMapImageId(name));
  // A map without a picture of its own gets the plain background. It lies at depth 1, under the
  // route, the dots and the arrow.
  m_mapImage = m_clip->add(picture ? picture : Sprite::create("datas/image/minimapback.tga"), {}, 1);
  if (m_mapImage) m_mapImage->setName("MiniMapPicture");
  if (Texture* texture = mapTexture()) texture->setSmooth(false);
}

Texture* ZELGuiMiniMap::mapTexture() const {
  return m_mapImage && m_mapImage->frame() ? m_mapImage->frame()->texture() : nullptr;
}

void ZELGuiMiniMap::updateMinimap(int x, int y, int mapWidth, int mapHeight) {
  const auto cells = [](int count) { return count > 0 ? static_cast<float>(count) : kDefaultMapCells; };
  m_playerCell = {static_cast<float>(x), static_cast<float>(y)};
  m_mapSize = {cells(mapWidth), cells(mapHeight)};
  m_positionLabel->setText(textf("%d,%d", x, y));
  refreshMinimap();
  // Tells the next update that this frame's work is done.
  m_refreshed = true;
}

void ZELGuiMiniMap::update(float) {
  // Reads and clears the mark in one step, so one call of updateMinimap saves just one refresh.
  if (!std::exchange(m_refreshed, false)) refreshMinimap();
}

void ZELGuiMiniMap::OnOffMiniMap() {
  m_shown = !m_shown;
  // The picture, the route and the arrow stay as they are.
  m_dots->setVisible(m_shown);
}

// From 1 the steps are 1.25, 1.56, 1.95 and so on up to 3.81, and the seventh is cut to 4.
void ZELGuiMiniMap::OnLargeMiniMap() { m_zoom = std::min(m_zoom * 1.25f, kMaxZoom); }

// The screen has no key for the other direction, so the step after the smallest is the normal size.
void ZELGuiMiniMap::OnSmallMiniMap() {
  // From 1 this gives 0.8, 0.64 and 0.512. The fourth step would be 0.41, below the limit, and so
  // returns to 1.
  const float smaller = m_zoom * 0.8f;
  m_zoom = smaller < kMinZoom ? 1 : smaller;
}

ZELGuiMiniMap* ZELGameGuiManager::AddMiniMap() { return openWindow<ZELGuiMiniMap>({WindowParent::None}); }
