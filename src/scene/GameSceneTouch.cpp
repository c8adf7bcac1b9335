// A tap on the world picks an entity or walks there.
#include "engine/scene/Touches.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/hud/ZELGuiMain.h"
#include "protocol/Properties.h"
#include "protocol/Send.h"
#include "protocol/Skills.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/PlayerNotices.h"
#include "scene/entities/ZELItem.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/entities/ZELNpc.h"
#include "scene/paths/GridPoint.h"

namespace {

bool isFoe(const ZELGameScene& scene, const ZELEntity& entity) {
  return !entity.m_isCharacter && entity.isAttackable() && !scene.isSpared(entity);
}

// The entity whose touch box has the point nearest to its middle; of equal ones, the one in front. The name
// of a thing on the ground looks like a key, so it comes before all but monsters: a fight must not end for
// loot.
ZELEntity* pickEntity(const ZELGameScene& scene, Vec2 point) {
  ZELEntity *best = nullptr, *named = nullptr;
  float bestScore = 0;
  for (const auto& [key, entity] : scene.m_entities) {
    if (entity == scene.m_mainPlayer || entity->m_crowdHidden || entity->isDeadOrDying()) continue;
    const Rect box = entity->getTouchBoundingBox();
    if (box.empty()) continue;
    const float score = std::max(std::abs(2 * (point.x - box.x) / box.width - 1),
                                 std::abs(2 * (point.y - box.y) / box.height - 1));
    if (score > 1) continue;
    const auto* const item = dynamic_cast<const ZELItem*>(entity);
    if (item && item->plateContains(point) && (!named || entity->z() > named->z())) named = entity;
    if (!best || score < bestScore || (score == bestScore && entity->z() > best->z())) {
      best = entity;
      bestScore = score;
    }
  }
  return named && !isFoe(scene, *best) ? named : best;
}

}  // namespace

bool ZELGameScene::onTouchBegan(const Touch& touch) {
  noteUserActivity();
  if (m_leaving || !m_mainPlayer || m_mainPlayer->isDeadOrDying() || ZELGuiMain::isInGuardedCorner(touch.at))
    return false;
  ZELEntity* const entity = pickEntity(*this, screenToMap(touch.at));
  // Further quick presses may miss whom the first one has chosen, because the view moves.
  const bool isFirst = !app().touches.followsQuickly();
  if (!isFirst && m_tapped && m_tapped.get() != entity && !m_tapped->isDeadOrDying()) return false;
  const auto* const npc = dynamic_cast<ZELNpc*>(entity);
  const bool isNextVictim = m_tapped && npc && npc->isAttackable() && !isSpared(*npc);  // after a kill
  if (isFirst || isNextVictim) m_tapped = entity;
  m_touchId = touch.id;
  m_touchTookTarget = false;
  m_touchedNpcId = 0;
  const bool isOnlyLookedAt = entity && isSpared(*entity);  // he goes on to whom he wants to talk to
  if (!isOnlyLookedAt) m_mainPlayer->m_talkTargetId = 0;
  if (!entity) {
    m_mainPlayer->breakOffAttack();
  } else if (dynamic_cast<ZELItem*>(entity)) {
    const GridPoint cell = GridPoint::nearestTo(entity->position());
    // The end of the touch doesn't know this cell: an item that still falls is touched far above it.
    m_touchTookTarget = true;
    if (m_mainPlayer->m_shopOpen) warnStallCantWalk();
    uint32_t foughtId = m_goalActive ? m_foughtBeforeLootId : 0;  // he may go from one thing to the next
    if (m_mainPlayer->m_repeatAttack) foughtId = m_mainPlayer->m_attackTargetId;
    gotoGrid(cell.x, cell.y, true);
    m_foughtBeforeLootId = foughtId;
    send(PickUpRequest{.x = static_cast<uint32_t>(cell.x), .y = static_cast<uint32_t>(cell.y)});
  } else {
    onEntityTapped(*entity);
  }
  return true;
}

void ZELGameScene::onEntityTapped(ZELEntity& entity) {
  ZELMainPlayer& player = *m_mainPlayer;
  auto* const npc = dynamic_cast<ZELNpc*>(&entity);
  const bool talks = npc && (!npc->isAttackable() || npc->IsQuestGiverLike());
  player.setAttackTarget(talks ? 0 : entity.m_tempId);
  if (talks) m_touchedNpcId = player.m_talkTargetId = entity.m_tempId;
  showAsTarget(entity);
  if (talks) return;  // the end of the touch walks there

  m_touchTookTarget = true;
  if (isSpared(entity)) return;
  const bool gathers = npc && npc->isGatherable();
  if (gathers && player.m_riding) {
    player.setAttackTarget(0);
    ZELGameGuiManager::tellPlayer("Không thể hái/nhặt khi đang cưỡi ngựa!");
  } else {
    player.OnSelectSkill(gathers ? kSkillGather : kSkillPlainAttack, false);
  }
}

void ZELGameScene::onTouchEnded(const Touch& touch) {
  noteUserActivity();
  if (touch.id != m_touchId) return;
  const uint32_t partnerId = std::exchange(m_touchedNpcId, 0);
  if (m_leaving || !m_mainPlayer || std::exchange(m_touchTookTarget, false)) return;
  if (ZELGuiMain::isInGuardedCorner(touch.at)) return;
  const ZELNpc* const partner = FindNpcByID(partnerId);
  if (partnerId != 0 && m_mainPlayer->m_talkTargetId == 0) {
    // It was near and has been asked already. A server that wants the player nearer answers the next press.
    if (!partner || m_mainPlayer->m_shopOpen) return;
    walkToAndTalk(*partner);
    m_mainPlayer->m_talkTargetId = 0;
    return;
  }
  if (m_mainPlayer->m_shopOpen) return warnStallCantWalk();
  if (partner) return walkToAndTalk(*partner);
  const GridPoint cell = GridPoint::nearestTo(screenToMap(touch.at));
  gotoGrid(cell.x, cell.y, true);
}
