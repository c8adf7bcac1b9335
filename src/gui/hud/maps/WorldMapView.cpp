// The world map's picture with its labels and marks.
#include "gui/hud/HudParts.h"
#include "gui/hud/maps/MapPictures.h"
#include "gui/hud/maps/WorldMapData.h"
#include "gui/hud/maps/ZELGuiMaxMap.h"
#include "gui/hud/maps/ZELGuiMiniMap.h"
#include "model/social/OwnTeam.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/Cells.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

constexpr float kDotRadius = 5;
constexpr Color4B kRouteColor{255, 255, 102, 230}, kCrossColor{255, 64, 64}, kCrossRingColor{255, 230, 51};

Vec2 cellAt(int x, int y) { return {static_cast<float>(x), static_cast<float>(y)}; }

// Centers a picture that fits the view, and keeps the edges of a larger one outside it.
float limitOffset(float offset, float view, float picture) {
  // In a view of 400, a picture of 300 is put at 50, while one of 1000 may move between -600 and
  // 0, so that no gap opens at either side.
  return view >= picture ? (view - picture) / 2 : std::clamp(offset, view - picture, 0.f);
}

// The cells that the player has yet to walk.
std::vector<Vec2> remainingRoute(const ZELGameScene& scene) {
  // Needs a main player; drawEntities checks for one before it draws the route.
  const std::vector<Vec2>& planned = scene.m_goalPreviewPath;
  const Vec2 here = scene.m_mainPlayer->getMapGrid();
  // Starts at the planned cell nearest to the player, which drops the part already walked. With an
  // empty plan the search yields the end, and the route starts out empty.
  std::vector<Vec2> route(
      std::ranges::min_element(planned, {}, [&](Vec2 cell) { return cell.distance(here); }), planned.end());
  // Without a planned path the points queued for the player's walk are used, converted to cells.
  if (planned.empty())
    for (const Vec2 point : scene.m_mainPlayer->m_pathQueue) route.push_back(cellOfPoint(point));
  return route;
}

// The other members of the player's team who are on the current map.
std::vector<ZELGuiMaxMap::NpcRow> teamMembersOn(const ZELGameScene& scene) {
  std::vector<ZELGuiMaxMap::NpcRow> members;
  for (const stTeamMember& member : scene.m_mainPlayer->team().members)
    if (!scene.isMainPlayer(member.tempId) && member.state != stTeamMember::State::Offline && member.x >= 0 &&
        member.y >= 0 && member.mapName == scene.m_mapDisplayName)
      members.push_back({member.name, {static_cast<float>(member.x), static_cast<float>(member.y)}});
  return members;
}

}  // namespace

// Turns a cell into a point of the picture at zoom 1, the space in which the children of m_inner
// are placed. Cell rows count downwards and picture points upwards, hence the flip: on a map of
// 1000 x 800 cells drawn at 500 x 400, cell (250, 200) lands at (125, 300).
Vec2 ZELGuiMaxMap::gridToDraw(Vec2 cell) const {
  // Without a size the division below would be by zero.
  if (!hasMapSize()) return {};
  return {cell.x / m_mapSize.width * m_drawSize.width, (1 - cell.y / m_mapSize.height) * m_drawSize.height};
}

Sprite* ZELGuiMaxMap::createPicture() const {
  if (Sprite* picture = createMapPicture(ZELGuiMiniMap::ResolveMapImageId(selectedMapFileKey())))
    return picture;
  // The mini map's texture shows the map where the player is, so it can stand in for that map
  // alone. With neither picture the result is null and buildMapView shows a message.
  const ZELGuiMiniMap* miniMap = isCurrentMapSelected() ? ZELGameScene::getInstance()->m_miniMap : nullptr;
  return miniMap && miniMap->mapTexture() ? Sprite::create(miniMap->mapTexture()) : nullptr;
}

void ZELGuiMaxMap::buildMapView() {
  m_view->removeChildren();
  // These nodes went with the children of the view. A null m_inner also tells updateMap,
  // touchMoved, zoomAround and onMapClicked that there is no picture to work on.
  m_inner = m_zoneLabels = m_marks = nullptr;
  m_mapSize = m_drawSize = {};
  m_zoom = 1;
  m_offset = {};
  if (isCurrentMapSelected()) {
    const ZELGameScene* scene = ZELGameScene::getInstance();
    m_mapSize = {static_cast<float>(scene->m_mapWidthCells), static_cast<float>(scene->m_mapHeightCells)};
  }
  // The scene knows the size of the current map; for other maps, or if the scene has none, the map
  // file is asked.
  if (!hasMapSize()) m_mapSize = readMapSize(selectedMapFileKey());
  // Comes before the picture is looked for, so that the list is filled even for a map without one,
  // and before drawEntities, which draws its rows as dots.
  rebuildNpcList();

  const Size view{m_viewRect.width, m_viewRect.height};
  Sprite* picture = createPicture();
  if (!picture) {
    const MapChoice& choice = m_choices[m_selected];
    const std::string text =
        "Không tìm thấy dữ liệu cho bản đồ này\n(" + choice.displayName + " / " + choice.fileKey + ")";
    addLabel(*m_view, text, hudText(20, kWhite, 2), centerOf(view), kCentered)
        ->setArea(view, Align::Center, Align::Center);
    return;
  }

  // Zoom 1 means that the whole picture fits the view, and m_drawSize is its size at that zoom.
  const float fit = scaleToFit(picture->size(), view);
  m_drawSize = picture->size() * fit;
  picture->setAnchor({0, 0});
  picture->setScale(fit);
  if (picture->frame()) picture->frame()->texture()->setSmooth(false);
  // The clip stays still and cuts off what lies outside the view, while the node inside it is
  // moved and scaled.
  m_inner = m_view->add(Clip::create(view), {})->add(make<Node>(), {});
  m_inner->addChild(picture);
  // Labels and marks have separate parents because drawEntities throws away all the marks each
  // time, while the labels last until the next buildMapView.
  m_zoneLabels = m_inner->add(make<Node>(), {}, 1);
  m_marks = m_inner->add(make<Node>(), {}, 5);
  buildZoneLabels();
  applyMapTransform();
  drawEntities();
}

// To be called after each change of m_offset or m_zoom, and only while m_inner exists. It brings
// the offset back within its limits before using it.
void ZELGuiMaxMap::applyMapTransform() {
  m_offset = {limitOffset(m_offset.x, m_viewRect.width, m_drawSize.width * m_zoom),
              limitOffset(m_offset.y, m_viewRect.height, m_drawSize.height * m_zoom)};
  m_inner->setScale(m_zoom);
  m_inner->setPosition(m_offset);
  // Cancels the scale of the parent, so that the names keep their size on the screen.
  for (Node* label : m_zoneLabels->children()) label->setScale(1 / m_zoom);
}

void ZELGuiMaxMap::buildZoneLabels() {
  // The zones and exits come from the scene, which describes only the map where the player is.
  if (!isCurrentMapSelected() || !hasMapSize()) return;
  const ZELGameScene* scene = ZELGameScene::getInstance();
  for (const auto& [id, zone] : scene->m_zones) {
    if (zone.name.empty() || zone.empty()) continue;
    // The name stands in the middle of the zone's bounding box.
    const Vec2 center = (cellAt(zone.minX, zone.minY) + cellAt(zone.maxX, zone.maxY)) / 2;
    addLabel(*m_zoneLabels, zone.name, hudText(17, kWhite, 2, 180), gridToDraw(center), kCentered)
        ->setOpacity(180);
  }
  const Rect cells{0, 0, m_mapSize.width, m_mapSize.height};
  for (const auto& [id, exit] : scene->m_exits) {
    const Vec2 cell = cellAt(exit.x, exit.y);
    // An exit whose cell lies outside the map would get its label beside the picture.
    if (!exit.name.empty() && cells.contains(cell))
      addLabel(*m_zoneLabels, exit.name, hudText(15, {255, 226, 120}, 1, 200), gridToDraw(cell), kCentered);
  }
}

void ZELGuiMaxMap::updateMap() {
  if (m_inner) drawEntities();
}

// Draws all the marks anew. Their sizes depend on the zoom, so zoomAround calls this as well as
// the timer and showActionMenu.
void ZELGuiMaxMap::drawEntities() {
  m_marks->removeChildren();
  if (!hasMapSize()) return;
  // At zoom 2 the unit is 0.5: a dot of radius 5 is drawn at 2.5, and the parent's scale makes it
  // 5 again.
  const float unit = 1 / m_zoom;  // a point of the screen: marks keep their size
  MapDots* npcDots = m_marks->add(make<MapDots>(), {}, 5);
  for (const NpcRow& npc : m_npcRows)
    ZELMapDot::DrawDot(npcDots, gridToDraw(npc.cell), kDotRadius * unit, ZELMapDot::kNpc, unit);

  if (ZELGameScene* scene = ZELGameScene::getInstance(); isCurrentMapSelected() && scene->m_mainPlayer) {
    drawRoute(*scene, unit);
    drawTeam(*scene, unit);
    drawPlayer(scene->m_mainPlayer->getMapGrid(), unit);
  }

  // The destination belongs to the chosen map, as rebuild drops that of another one, so it is
  // drawn on maps where the player isn't, too.
  if (!m_destination) return;
  Shapes* cross = m_marks->add(make<Shapes>(), gridToDraw(m_destination->cell), 12);
  cross->setScale(unit);
  cross->line({-7, -7}, {7, 7}, 2.4f, kCrossColor);
  cross->line({-7, 7}, {7, -7}, 2.4f, kCrossColor);
  cross->ring({}, 7, 1.5f, kCrossRingColor, 24);
}

void ZELGuiMaxMap::drawRoute(ZELGameScene& scene, float unit) {
  const std::vector<Vec2> route = remainingRoute(scene);
  Shapes* dots = m_marks->add(make<Shapes>(), {}, 8);
  // The index and the full length decide which points get a dot, so the thinning follows the part
  // of the route still ahead.
  for (size_t i = 0; i < route.size(); ++i)
    if (isRouteDot(i, route.size())) dots->disc(gridToDraw(route[i]), 2 * unit, kRouteColor, 8);
}

void ZELGuiMaxMap::drawTeam(ZELGameScene& scene, float unit) {
  MapDots* dots = m_marks->add(make<MapDots>(), {}, 9);
  for (const auto& [name, cell] : teamMembersOn(scene)) {
    const Vec2 at = gridToDraw(cell);
    ZELMapDot::DrawDot(dots, at, kDotRadius * unit, ZELMapDot::kTeam, unit);
    // The name is centred 10 screen points below the dot at any zoom.
    addLabel(*m_marks, name, hudText(15, {150, 230, 255}), at - Vec2{0, 10 * unit}, kCentered, 9)
        ->setScale(unit);
  }
}

void ZELGuiMaxMap::drawPlayer(Vec2 cell, float unit) {
  Frame* picture = app().pictures.frame("UI/comm/common_icon_29.png");
  // Without the icon the player is marked by a plain disc.
  if (!picture)
    return m_marks->add(make<Shapes>(), gridToDraw(cell), 10)
        ->disc({}, kDotRadius * unit, ZELMapDot::kPlayer);
  Sprite* pin = m_marks->add(Sprite::create(picture), gridToDraw(cell), 10);
  pin->setAnchor({0.5f, 1});
  pin->setScale(unit);
}
