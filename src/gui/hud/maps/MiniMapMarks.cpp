// What the mini map draws each frame: the picture's place, the player's arrow and route, the entities.
#include <optional>

#include "gui/hud/maps/MapPictures.h"
#include "gui/hud/maps/ZELGuiMiniMap.h"
#include "model/countries/CCountry.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/Cells.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/entities/ZELNpc.h"

namespace {

constexpr float kCellsPerRadius = 80, kFarthestCells = 180;
constexpr float kCellsPerRadiusOfSmallMap = 24;
constexpr size_t kRouteStep = 3;
constexpr Color4B kRouteColor{255, 255, 102, 230}, kMonsterColor{255, 0, 0}, kItemColor{255, 128, 0};

constexpr int kMonsterTypes[] = {0, 1, 2, 3, 4, 5, 10, 21, 22, 33};
constexpr int kFunctionTypes[] = {6, 7, 8, 15, 16, 19, 24, 25};
constexpr std::pair<int, Color4B> kCompanionColors[] = {
    {2, {0, 48, 255}}, {3, {102, 255, 204}}, {4, {255, 51, 204}}, {5, {204, 0, 255}}};

// Being a teammate outweighs the country. If either country is 0, the other player is shown like a
// compatriot, not as a foreigner.
Color4B playerColor(const ZELEntity& other, const ZELMainPlayer& self) {
  if (self.isTeammate(other)) return ZELMapDot::kTeam;
  const uint32_t country = other.countryId(), own = self.countryId();
  if (country == 0 || own == 0 || country == own) return ZELMapDot::kPlayer;
  uint32_t ally = 0;
  return CCountry::Singleton->GetAllyCountry(ally) && ally == country ? ZELMapDot::kAlly
                                                                      : ZELMapDot::kForeign;
}

// The companion kind is decided first: a kind that is neither listed nor 0 gets no dot, whatever
// its type. Only kind 0 is judged by the type lists.
std::optional<Color4B> npcColor(const ZELNpc& npc) {
  for (const auto& [kind, color] : kCompanionColors)
    if (npc.petKind() == kind) return color;
  if (npc.petKind() != 0) return std::nullopt;
  const int type = npc.GetNpcTypeItem();
  if (std::ranges::count(kMonsterTypes, type)) return kMonsterColor;
  if (std::ranges::count(kFunctionTypes, type)) return ZELMapDot::kNpc;
  return std::nullopt;
}

}  // namespace

// A map that would not fill the circle is magnified; else its dots would all lie on one another.
float ZELGuiMiniMap::pointsPerCell() const {
  // A map of 100 by 120 cells is small, as both sides are below 160. With a radius of 60 and zoom
  // 1 it gets 60 / 24 = 2.5 points per cell instead of 0.75.
  const bool small = std::max(m_mapSize.width, m_mapSize.height) < 2 * kCellsPerRadius;
  return m_radius * m_zoom / (small ? kCellsPerRadiusOfSmallMap : kCellsPerRadius);
}

// Gives the place relative to the player at the circle's center; use the offset only if the result
// is true. Cell rows grow downwards and points upwards, so y is negated: at 0.75 points per cell,
// a cell 10 to the right and 10 rows up lies at (7.5, 7.5).
bool ZELGuiMiniMap::offsetOfCell(Vec2 cell, Vec2& offset) const {
  const Vec2 cells = cell - m_playerCell;
  if (std::abs(cells.x) > kFarthestCells || std::abs(cells.y) > kFarthestCells) return false;
  offset = Vec2{cells.x, -cells.y} * pointsPerCell();
  return offset.length() <= m_radius;
}

void ZELGuiMiniMap::refreshMinimap() {
  // This comes before the check so that a hidden map keeps no old dots.
  m_dots->clear();
  if (!m_shown) return;
  if (const Size picture = m_mapImage ? m_mapImage->size() : Size{};
      picture.width > 0 && picture.height > 0) {
    const Size shown = m_mapSize * pointsPerCell();
    m_mapImage->setScale(shown.width / picture.width, shown.height / picture.height);
    // The anchor is the player's share of the map, which puts his cell at the center while the
    // picture moves beneath it. On a map of 200 by 100 cells, cell (50, 25) gives (0.25, 0.75), as
    // the anchor counts y from the bottom.
    m_mapImage->setAnchor({m_playerCell.x / m_mapSize.width, 1 - m_playerCell.y / m_mapSize.height});
    m_mapImage->setPosition({0.05f, 0.05f});
  }

  ZELGameScene* scene = ZELGameScene::getInstance();
  const ZELMainPlayer* player = scene ? scene->m_mainPlayer : nullptr;
  m_arrow->setVisible(player != nullptr);
  m_route->clear();
  if (player) {
    // Directions are steps of 45 degrees: direction 2 turns the arrow to 270.
    m_arrow->setRotation(static_cast<float>(player->m_direction * 45 + 180));
    drawRoute(*player);
  }
  if (scene) drawEntities(*scene);
}

void ZELGuiMiniMap::drawRoute(const ZELEntity& player) {
  const auto& path = player.m_pathQueue;
  for (size_t i = 0; i < path.size(); ++i) {
    Vec2 at;
    // Every third point is drawn, and the last one too so that the destination is marked: of 8
    // points, those at 0, 3, 6 and 7.
    if ((i % kRouteStep == 0 || i + 1 == path.size()) && offsetOfCell(cellOfPoint(path[i]), at))
      m_route->disc(at, 1.5f, kRouteColor, 8);
  }
}

void ZELGuiMiniMap::drawEntities(ZELGameScene& scene) {
  size_t icons = 0;
  for (const auto& [key, entity] : scene.m_entities) {
    Vec2 at;
    if (!entity || entity == scene.m_mainPlayer || entity->m_dead || !entity->isVisible() ||
        !offsetOfCell(entity->getMapGrid(), at))
      continue;
    const auto* npc = dynamic_cast<const ZELNpc*>(entity);
    // Stays empty if the entity gets a quest icon or npcColor() knows no color for it, and then no
    // dot is drawn. A quest mark whose frame is absent falls through to the NPC's color.
    std::optional<Color4B> color;
    if (!npc)
      color = kItemColor;
    else if (npc->m_isCharacter)
      color = playerColor(*npc, *scene.m_mainPlayer);
    else if (m_questMarkerA && npc->hasState(State::QuestMarkLast))
      showIcon(icons++, m_questMarkerA, at);
    else if (m_questMarkerB && npc->hasState(State::QuestMarkFirst))
      showIcon(icons++, m_questMarkerB, at);
    else
      color = npcColor(*npc);
    if (color) ZELMapDot::DrawDot(m_dots, at, 4, *color, 1);
  }
  // Icons left over from a fuller frame are hidden, not removed, so that showIcon() can use them
  // again.
  for (; icons < m_icons.size(); ++icons) m_icons[icons]->setVisible(false);
}

// The index may be at most the number of icons, since one is added at a time; drawEntities()
// counts up from 0 without gaps.
void ZELGuiMiniMap::showIcon(size_t index, Frame* marker, Vec2 at) {
  if (index == m_icons.size()) {
    m_icons.push_back(m_clip->add(Sprite::create(), {}, 13));
    m_icons.back()->setName("QuestMarker");
  }
  m_icons[index]->setFrame(marker);
  m_icons[index]->setPosition(at);
  m_icons[index]->setVisible(true);
}
