// The selected target, and the search for one.
#include <algorithm>
#include <tuple>

#include "gui/hud/ZELGuiTarget.h"
#include "model/countries/CCountry.h"
#include "model/social/SocialTies.h"
#include "protocol/Properties.h"
#include "protocol/Send.h"
#include "scene/PkRules.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/entities/ZELNpc.h"

namespace {

// Keeps the selected target and searches for new ones. The target frame holds the selection;
// showAsTarget and unselectTarget change it and tell the server both the old and the new target,
// and updateTargetSelection drops a target that is dead, gone or out of view. How another player
// stands to the main player is gathered by relationTo and judged according to the PK mode. The
// automatic search makes one list sorted by distance, from which the find and pick methods choose.
constexpr int kLastMonsterType = 5, kFirstHuntedType = 31, kGatheredType = 32, kLastHuntedType = 33;

// Accepts null for both, so the checks built on it can be called without a target or a main
// player; the && behind it keeps relationTo from dereferencing null.
bool isOtherLivingPlayer(const ZELEntity* entity, const ZELMainPlayer* player) {
  return entity && player && entity != player && entity->m_isCharacter && !entity->m_dead;
}

PlayerRelation relationTo(const ZELEntity& other, ZELMainPlayer& player) {
  const CCountry& countries = *CCountry::Singleton;
  // An id of 0 never counts as shared, or two players without a union would pass for members of
  // the same one. The ally's id below is treated likewise.
  PlayerRelation relation{.ownCountry = player.countryId(),
                          .country = other.countryId(),
                          .goodness = other.goodness(),
                          .inOwnUnion = player.unionId() != 0 && player.unionId() == other.unionId(),
                          .inOwnSept = player.septId() != 0 && player.septId() == other.septId(),
                          .allyAtWar = countries.IsAllyCountryAndInWar(other.countryId())};
  uint32_t allyId = 0;
  relation.ofAllyCountry = countries.GetAllyCountry(allyId) && allyId != 0 && allyId == other.countryId();
  relation.inOwnParty = player.isTeammate(other);
  // The lists of members are searched by name in addition to the ids; either is enough, since |=
  // can only add a tie.
  relation.inOwnUnion |= player.social().FindTongMember(other.m_name);
  relation.inOwnSept |= player.social().FindSeptMember(other.m_name);
  return relation;
}

bool fitsMode(ZELEntity& entity, AutoTargetMode mode) {
  if (mode == AutoTargetMode::Players) return entity.m_isCharacter;
  // AutoTargetMode::Current fits nothing here; collectAutoTargets replaces it with the scene's
  // mode beforehand.
  if (mode != AutoTargetMode::Monsters && mode != AutoTargetMode::MonstersOnly) return false;
  auto* const npc = dynamic_cast<ZELNpc*>(&entity);
  if (!npc || npc->m_isCharacter || !npc->isAttackable() || npc->hasPetData() || npc->IsQuestGiverLike())
    return false;
  const int type = npc->GetNpcTypeItem();
  // Must come before the range check, because 32 lies between 31 and 33 and would pass in
  // MonstersOnly too. Types 0 to 5, 31 and 33 fit both modes, 32 only Monsters, and 6 to 30
  // neither.
  if (type == kGatheredType) return mode == AutoTargetMode::Monsters;
  return (type >= 0 && type <= kLastMonsterType) || (type >= kFirstHuntedType && type <= kLastHuntedType);
}

// Measures from the main player, who must exist, and not from the camera. With a visible size of
// 1200 by 800 and a scale of 2, an entity counts up to 300 to the side and 200 up or down.
bool isOnScreen(const ZELGameScene& scene, const ZELEntity& entity) {
  const Size half = app().screen.visibleSize() * (0.5f / scene.m_cameraScale);
  const Vec2 offset = entity.position() - scene.m_mainPlayer->position();
  return std::abs(offset.x) <= half.width && std::abs(offset.y) <= half.height;
}

}  // namespace

// ---- The selection

ZELEntity* ZELGameScene::getSelectedTarget() const {
  return m_targetFrame ? m_targetFrame->getTargetEntity() : nullptr;
}

bool ZELGameScene::isFallenFriend(const ZELEntity& entity) const {
  return entity.m_dead && entity.m_isCharacter && entity.m_tempId == m_fallenFriendId;
}

void ZELGameScene::showAsTarget(ZELEntity& entity) {
  // Read before the frame gets the new target, as the message names both.
  const ZELEntity* const previous = getSelectedTarget();
  send(SelectTargetRequest{.isCharacter = entity.m_isCharacter,
                           .tempId = entity.m_tempId,
                           .previousIsCharacter = previous && previous->m_isCharacter,
                           .previousTempId = previous ? previous->m_tempId : SelectTargetRequest::kNobody});
  if (m_targetFrame) m_targetFrame->setTargetEntity(&entity);
  // The exception for a fallen friend holds for one selection. It is granted again just below if
  // the new target is a dead teammate, whom updateTargetSelection would otherwise drop at once.
  m_fallenFriendId = 0;
  if (!m_mainPlayer) return;
  if (entity.m_dead && m_mainPlayer->isTeammate(entity)) m_fallenFriendId = entity.m_tempId;
  if (isSpared(entity)) m_mainPlayer->breakOffAttack();
}

void ZELGameScene::selectEntityAsTarget(ZELEntity* entity) {
  if (!entity) return;
  // Set before showAsTarget, which breaks off the attack on somebody spared; in the other order
  // the target would be set again after that.
  if (m_mainPlayer && entity != m_mainPlayer) m_mainPlayer->setAttackTarget(entity->m_tempId);
  showAsTarget(*entity);
}

void ZELGameScene::unselectTarget() {
  if (const ZELEntity* const target = getSelectedTarget()) {
    send(SelectTargetRequest{.isCharacter = target->m_isCharacter,
                             .tempId = SelectTargetRequest::kNobody,
                             .previousIsCharacter = target->m_isCharacter,
                             .previousTempId = target->m_tempId});
    m_targetFrame->clearTarget();
  }
  // Done even when nothing was selected, so an attack target without a frame is cleared as well.
  if (m_mainPlayer) m_mainPlayer->setAttackTarget(0);
}

void ZELGameScene::updateTargetSelection() {
  const ZELEntity* const target = getSelectedTarget();
  if (!target) return;
  // A target under repeated attack is kept when it leaves the screen; others are dropped there.
  const bool pursued = m_mainPlayer->m_repeatAttack && m_mainPlayer->m_attackTargetId == target->m_tempId;
  // Once the friend lives again the exception ends, and a second death unselects him like anyone
  // else.
  if (!target->m_dead) m_fallenFriendId = 0;
  const bool isGone = (target->m_dead && !isFallenFriend(*target)) || !target->parent();
  if (isGone || (!pursued && !isOnScreen(*this, *target))) unselectTarget();
}

void ZELGameScene::onMainAttackFailed(ZELEntity* entity) {
  if (entity && m_mainPlayer) m_mainPlayer->noteVainAttempt(*entity);
}

// ---- Other players

bool ZELGameScene::isCanAttackPlayer(const ZELEntity* entity) const {
  return isOtherLivingPlayer(entity, m_mainPlayer) &&
         mayAttackPlayer(m_mainPlayer->pkMode(), relationTo(*entity, *m_mainPlayer));
}

bool ZELGameScene::isEnemyPlayer(const ZELEntity* entity) const {
  return isOtherLivingPlayer(entity, m_mainPlayer) &&
         countsAsEnemy(m_mainPlayer->pkMode(), relationTo(*entity, *m_mainPlayer));
}

// True for somebody whom the present PK mode protects but another mode would not.
// findBestEnemyPlayer uses it for striking back.
bool ZELGameScene::isEnemyOutsideMode(const ZELEntity* entity) const {
  return isOtherLivingPlayer(entity, m_mainPlayer) && !isCanAttackPlayer(entity) &&
         isOpponentInAnyMode(relationTo(*entity, *m_mainPlayer));
}

// Also true for dead players and for the main player himself, since isCanAttackPlayer refuses
// both.
bool ZELGameScene::isSpared(const ZELEntity& entity) const {
  return entity.IsMyPet() || (entity.m_isCharacter && !isCanAttackPlayer(&entity));
}

// ---- Automatic targets

std::vector<ZELEntity*> ZELGameScene::collectAutoTargets(AutoTargetMode mode) const {
  if (mode == AutoTargetMode::Current) mode = m_autoTargetMode;
  if (!m_mainPlayer) return {};
  std::vector<ZELEntity*> targets;
  for (const auto& [key, entity] : m_entities) {
    if (entity == m_mainPlayer || entity->m_dead || entity->m_crowdHidden) continue;
    if (isOnScreen(*this, *entity) && fitsMode(*entity, mode)) targets.push_back(entity);
  }
  const auto isEnemy = [this](const ZELEntity* entity) { return isEnemyPlayer(entity); };
  // A single enemy pushes out all who aren't. This matters only for AutoTargetMode::Players,
  // because the monster modes let no character into the list.
  if (std::ranges::any_of(targets, isEnemy)) std::erase_if(targets, std::not_fn(isEnemy));
  // The id decides between equal distances, so the order stays the same from call to call while
  // nobody moves.
  std::ranges::sort(targets, {}, [this](const ZELEntity* entity) {
    return std::tuple(entity->position().distance(m_mainPlayer->position()), entity->m_tempId);
  });
  return targets;
}

ZELEntity* ZELGameScene::findBestAutoTarget(AutoTargetMode mode) const {
  const std::vector<ZELEntity*> targets = collectAutoTargets(mode);
  return targets.empty() ? nullptr : targets.front();
}

ZELEntity* ZELGameScene::pickNextAutoTarget(AutoTargetMode mode) const {
  const std::vector<ZELEntity*> targets = collectAutoTargets(mode);
  if (targets.empty()) return nullptr;
  // With targets A, B and C, a selected A gives B, and C leads back to A. If the selected one
  // isn't in the list, or nothing is selected, the nearest is taken.
  auto next = std::ranges::find(targets, getSelectedTarget());
  if (next != targets.end()) ++next;
  return next == targets.end() ? targets.front() : *next;
}

ZELEntity* ZELGameScene::findBestEnemyPlayer() const {
  const std::vector<ZELEntity*> players = collectAutoTargets(AutoTargetMode::Players);
  // The list is sorted, so the first match is the nearest. Without a main player it is empty, and
  // the lambda, which dereferences him, doesn't run.
  const auto best = std::ranges::find_if(players, [this](const ZELEntity* player) {
    const bool strikesBack = m_mainPlayer->wasStruckBy(*player) && isEnemyOutsideMode(player);
    return (isCanAttackPlayer(player) || strikesBack) && !m_mainPlayer->isTeammate(*player);
  });
  return best == players.end() ? nullptr : *best;
}
