// What is seen: the camera, culling, the drawing order and the crowd limit.
#include <algorithm>

#include "gui/hud/ZELGuiTarget.h"
#include "gui/hud/maps/ZELGuiMiniMap.h"
#include "render/map/ZELMapLayer.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

// setCameraScale turns anything at or below this into 1, so the divisions by m_cameraScale in
// screenToMap and in the culling don't meet zero.
constexpr float kSmallestCameraScale = 0.01f;
constexpr Vec2 kCullingMargin{250, 200};   // beyond the screen's edge, for large figures
constexpr float kBehindMapObjects = 0.5f;  // of the same cell

// The selected target counts towards this number too, if it is another character.
constexpr size_t kCrowdLimit = 20;
constexpr float kCrowdIntervalSeconds = 0.25f;
// A hidden player must come 1.2 times closer than a shown one to take its place, so that none flickers.
constexpr float kHiddenDistanceFactor = 1.2f;

// Rows grow as y falls: y = 0 gives row 1 and y = -kMapCellHeight gives row 2. floor, unlike a
// plain cast, puts a point just left of the map into column -1 and not into column 0.
float globalZAt(Vec2 point) {
  return cellGlobalZ(static_cast<int>(std::floor(point.x / kMapCellWidth)),
                     static_cast<int>(std::floor((kMapCellHeight - point.y) / kMapCellHeight)),
                     kBehindMapObjects);
}

}  // namespace

// ---- Camera

void ZELGameScene::setCameraScale(float scale) {
  m_cameraScale = scale > kSmallestCameraScale ? scale : 1;
  m_worldLayer->setScale(m_cameraScale);
  // The layer's position depends on the scale, so it must be worked out again, or the player would
  // jump away from the middle.
  if (m_mainPlayer) centerCameraOn(m_mainPlayer->position());
}

void ZELGameScene::centerCameraOn(Vec2 mapPoint) {
  const Size screen = app().screen.visibleSize();
  // On a screen of 800 x 600 at scale 2, the point (100, 50) gives the position (400 - 200, 300 -
  // 100) = (200, 200), and the point then appears at 200 + 100 * 2 = 400, in the middle.
  m_worldLayer->setPosition(Vec2{screen.width / 2, screen.height / 2} - mapPoint * m_cameraScale);
}

// The inverse of the layer's placement: with the layer at (200, 200) and scale 2, the screen's
// point (400, 300) gives (100, 50).
Vec2 ZELGameScene::screenToMap(Vec2 screenPoint) const {
  return (screenPoint - m_worldLayer->position()) / m_cameraScale;
}

void ZELGameScene::ShakeCamera() {
  constexpr float kMoveSeconds = 0.05f;
  // The moves add up to zero, so the scene ends where it began. The scene itself is moved, not
  // m_worldLayer, whose position centerCameraOn sets anew.
  run(act::sequence({act::moveBy(kMoveSeconds, {5, 5}), act::moveBy(kMoveSeconds, {-10, -10}),
                     act::moveBy(kMoveSeconds, {5, 5})}));
}

void ZELGameScene::updateCameraAndHud() {
  if (!m_mainPlayer) return;
  const ZELMainPlayer& player = *m_mainPlayer;
  centerCameraOn(player.position());
  const Vec2 cell = player.getMapGrid();
  if (m_miniMap)
    m_miniMap->updateMinimap(static_cast<int>(cell.x), static_cast<int>(cell.y), m_mapWidthCells,
                             m_mapHeightCells);
  if (m_targetFrame) m_targetFrame->updateTargetHP();
  updateTargetSelection();
}

// ---- Entities

void ZELGameScene::updateEntities(float dt) {
  // A logic step may remove entities from the registry; they live until the frame ends.
  std::vector<ZELEntity*> entities;
  entities.reserve(m_entities.size());
  // Steps run over this copy, because erasing from the registry while iterating over it would
  // invalidate the iterator.
  for (const auto& [key, entity] : m_entities) entities.push_back(entity);
  // An entity without a parent is skipped, also one that lost it through an earlier step of this
  // same loop. The time is cut to whole milliseconds: 0.0167 s gives 16.
  for (ZELEntity* entity : entities)
    if (entity->parent()) entity->runLogic(static_cast<long>(dt * 1000));
}

void ZELGameScene::updateCullingAndDrawOrder() {
  const Size screen = app().screen.visibleSize();
  // Half the screen in map units, plus the margin: a width of 800 at scale 2 reaches 800 / 2 / 2 +
  // 250 = 450 to either side of the player.
  const Vec2 reach = Vec2{screen.width, screen.height} / 2 / m_cameraScale + kCullingMargin;
  for (const auto& [key, entity] : m_entities) {
    if (entity->parent() != m_entityLayer) continue;
    const Vec2 at = entity->position();
    // Without a main player the offset is zero, so nothing is culled.
    const Vec2 offset = m_mainPlayer ? at - m_mainPlayer->position() : Vec2{};
    entity->setCulled(std::abs(offset.x) > reach.x || std::abs(offset.y) > reach.y);
    // What isn't drawn keeps its old order. It is compared afresh in the first pass that finds it
    // visible, so nothing has to be remembered here.
    if (entity->m_culled || entity->m_crowdHidden) continue;

    // Figures further down the map get the larger z: y = -120.7 gives 120. Setters are called only
    // for a changed value, as this runs over the whole registry.
    if (const int z = -static_cast<int>(at.y); z != entity->z()) entity->setZ(z);
    if (const float z = globalZAt(at); z != entity->globalZ()) entity->setGlobalZ(z);
    if (entity->opacity() != 255) entity->setOpacity(255);
    entity->setCoverGhostEnabled(entity->isCharacter() && m_mapLayer->isPointCovered(at) &&
                                 entity->isAttackable());
  }
}

// ---- In smooth mode only the nearest other players are shown

void ZELGameScene::updateCrowdLimit(float dt) {
  if (!ZELMapLayer::s_smoothMode || !m_mainPlayer) {
    // The exchange makes the clean-up run once, when the limit ends; later calls return here
    // without touching the entities.
    if (!std::exchange(m_crowdLimitActive, false)) return;
    for (const auto& [key, entity] : m_entities) entity->m_crowdHidden = false;
    m_crowdShownCount = 0;
    return;
  }
  m_crowdElapsed += dt;
  // The first call after the limit comes into force sorts at once; after that it waits for the
  // interval.
  if (m_crowdLimitActive && m_crowdElapsed < kCrowdIntervalSeconds) return;
  m_crowdElapsed = 0;
  m_crowdLimitActive = true;

  m_crowdShownCount = 0;
  const ZELEntity* const target = getSelectedTarget();
  std::vector<std::pair<float, ZELEntity*>> candidates;
  for (const auto& [key, entity] : m_entities) {
    if (!entity->m_isCharacter || entity == m_mainPlayer) continue;
    // The target takes its place before the sorting, so it stays shown at any distance and leaves
    // 19 places for the others.
    if (entity == target) {
      entity->m_crowdHidden = false;
      ++m_crowdShownCount;
    } else {
      const float distance = entity->position().distance(m_mainPlayer->position());
      // A hidden player at 100 counts as 120, so it gets ahead of a shown one only if that one is
      // further away than 120.
      candidates.emplace_back(entity->m_crowdHidden ? distance * kHiddenDistanceFactor : distance, entity);
    }
  }
  // A stable sort keeps the registry's order among equal distances, so ties don't change from one
  // pass to the next.
  std::ranges::stable_sort(candidates, {}, [](const auto& candidate) { return candidate.first; });
  for (const auto& [distance, entity] : candidates) {
    entity->m_crowdHidden = m_crowdShownCount >= kCrowdLimit;
    if (!entity->m_crowdHidden) ++m_crowdShownCount;
  }
}

// Between two passes of updateCrowdLimit a newcomer is judged by the running count alone, not by
// its distance. The next pass counts from zero again and corrects this.
void ZELGameScene::applyCrowdLimitOnSpawn(ZELEntity* entity) {
  if (!entity || !m_crowdLimitActive || !ZELMapLayer::s_smoothMode) return;
  entity->m_crowdHidden = m_crowdShownCount >= kCrowdLimit;
  if (!entity->m_crowdHidden) ++m_crowdShownCount;
}
