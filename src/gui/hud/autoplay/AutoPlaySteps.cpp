// What automatic play does in each frame.
#include <climits>

#include "gui/ZELGameGuiManager.h"
#include "gui/hud/autoplay/ZELGuiAutoAttack.h"
#include "gui/items/ZELItemUseLogic.h"
#include "gui/windows/mounts/ZELGuiMount.h"
#include "gui/windows/trade/ZELGuiShopDialog.h"
#include "gui/windows/trade/ZELGuiTrade.h"
#include "model/items/BagRules.h"
#include "model/items/ItemUtil.h"
#include "model/social/OwnTeam.h"
#include "protocol/Properties.h"
#include "protocol/Send.h"
#include "res/tables/ZELPropertyManager.h"
#include "res/tables/ZELTableManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/Cells.h"
#include "scene/entities/SkillRules.h"
#include "scene/entities/ZELItem.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/paths/GridPoint.h"

namespace {

// Pauses are compared with the steady clock. One medicine pause covers health, mana and skill
// medicine together, because all of them go through OnUseItem_forAutoAttack.
constexpr int64_t kMedicinePauseMs = 1000, kPickupPauseMs = 1000, kSupportPauseMs = 3000;
constexpr float kAreaCheckSeconds = 30, kSitSeconds = 15;
constexpr int kSitReach = 2, kTeammateReach = 99;  // cells
constexpr int kPickupReach = 1, kPickupTries = 2;

// auto_combo_hp indexes this list directly, and auto_combo_mp the next one. Another order would
// change what a stored choice means.
constexpr uint32_t kHpMedicineIds[AutoPlayOptions::kHpMedicines] = {581, 580, 579, 578, 584, 583, 582};
constexpr uint32_t kMpMedicineIds[AutoPlayOptions::kMpMedicines] = {588, 587, 586, 585, 591, 590};
// AutoAddMP tries these from left to right and takes exact ids without a fallback, so the order is
// the preference.
constexpr uint32_t kMedicinesForSkills[] = {591, 590, 589, 585, 586, 587, 588, 614, 613, 612, 611};
constexpr uint32_t kSummoningSkills[] = {209, 212, 217};
constexpr uint32_t kFirstSharedItem = 672, kLastSharedItem = 674;  // taken whoever owns them

int64_t nowMs() { return app().clock.steadyMs(); }
Vec2 cellAt(int x, int y) { return {static_cast<float>(x), static_cast<float>(y)}; }

// Zero percent switches the check off, and more than 100 counts as 100. The limit is rounded down
// and is itself not below: with a maximum of 150 and 50 percent it is 75, so 74 passes and 75
// doesn't. A maximum of 0 gives false for a value of 0.
bool isBelow(int64_t value, int64_t maximum, int percent) {
  return percent != 0 && value < maximum * std::min(percent, 100) / 100;
}

enum class Restores { Nothing, Hp, Mp };

Restores medicineGroup(uint32_t baseId) {
  if ((baseId >= 578 && baseId <= 584) || baseId == 655) return Restores::Hp;
  return baseId >= 585 && baseId <= 591 ? Restores::Mp : Restores::Nothing;
}

Restores reserveGroup(uint32_t kind) {
  if (kind == ItemKind::LifeReserve || kind == ItemKind::StaminaReserve) return Restores::Hp;
  return kind == ItemKind::ManaReserve ? Restores::Mp : Restores::Nothing;
}

// The wanted medicine; else the first reserve that restores the same; else the lowest id of its group.
const _Object* findMedicine(const ZELMainPlayer& player, uint32_t baseId, bool fallback) {
  // Without the fallback, or for an id outside both groups, this stays Nothing and just the exact
  // medicine can be found.
  const Restores wanted = fallback ? medicineGroup(baseId) : Restores::Nothing;
  const _Object *reserve = nullptr, *similar = nullptr;
  const ZELGuiTrade* const trade = ZELGuiTrade::running();
  const auto* const stall = ZELGameGuiManager::getInstance()->window<ZELGuiShopDialog>();
  // Goods offered in a running trade or in the player's open stall are left alone, since using
  // them up would change what was offered.
  const auto isPromised = [&](uint32_t id) {
    return (trade && trade->offers(id)) || (stall && stall->isSelling() && stall->IsItemIn(id));
  };
  for (const auto& [id, item] : player.items()) {
    if (item.count == 0 || item.needLevel > player.level() || isPromised(id) ||
        !(item.location.isInBag() || item.location.type == LocationType::MedicineBag))
      continue;
    // An exact match wins even if a reserve or a similar medicine came up earlier, so the loop
    // must not stop at those.
    if (item.baseId == baseId) return &item;
    if (wanted == Restores::Nothing) continue;
    if (!reserve && reserveGroup(kindOfItem(item.baseId)) == wanted) reserve = &item;
    // If 581 is wanted and the bag holds 583 and 579, this ends at 579, which is used if no
    // reserve for health was found.
    if (medicineGroup(item.baseId) == wanted && (!similar || item.baseId < similar->baseId)) similar = &item;
  }
  return reserve ? reserve : similar;
}

// An empty list gives false, so a skill without states never counts as already at work.
bool carriesAny(const ZELEntity& entity, const std::vector<uint32_t>& states) {
  return std::ranges::any_of(states, [&](uint32_t state) { return entity.hasServerState(state); });
}

bool hasLivingCompanion() {
  constexpr uint32_t kDyingHp = 5;
  // The pet is looked up just when there is no data for a bodyguard. A companion with 5 health or
  // less counts as gone, which lets a summoning skill be cast again.
  const t_PetData* companion = ZELGuiMount::GetPetData(CompanionKind::Bodyguard);
  if (!companion) companion = ZELGuiMount::GetPetData(CompanionKind::Pet);
  return companion && companion->hp > kDyingHp;
}

// The player comes first.
std::vector<ZELEntity*> whoToSupport(const ZELGameScene& scene, bool withTeam) {
  std::vector<uint32_t> memberIds;
  if (withTeam)
    for (const stTeamMember& member : scene.m_mainPlayer->team().members) memberIds.push_back(member.tempId);
  // The first place matters: chooseReceiver replaces its choice for a strictly higher rank only,
  // so the player wins a tie.
  std::vector<ZELEntity*> team{scene.m_mainPlayer};
  for (const uint32_t id : memberIds) {
    // The player's own entry in the team is passed over, as he is in the list already. A member
    // without a character on the map gives null and is left out.
    ZELEntity* const member =
        scene.isMainPlayer(id) ? nullptr : scene.findEntity(ZELGameScene::Kind::Character, id);
    if (member && !member->isDeadOrDying() &&
        stepsBetween(member->getMapGrid(), scene.m_mainPlayer->getMapGrid()) <= kTeammateReach)
      team.push_back(member);
  }
  return team;
}

// The team's list is more up to date about its members than the characters on the map.
bool hasLifeBelow(const ZELEntity& entity, int percent) {
  // Whoever is not in the team, such as a companion, is judged by the numbers on the entity
  // itself.
  const stTeamMember* const member =
      entity.IsMainRole() ? nullptr : ZELGameScene::getMainPlayer()->team().FindMember(entity.m_tempId);
  return member ? isBelow(member->hp, member->maxHp, percent) : isBelow(entity.m_hp, entity.m_maxHp, percent);
}
bool isHurt(const ZELEntity& entity) { return hasLifeBelow(entity, 100); }
// Of 1000 health, 499 is weak and 500 is not.
bool isWeak(const ZELEntity& entity) { return hasLifeBelow(entity, 50); }

// The offset is the thing's cell minus the player's. The window is lopsided, 8 cells one way and 9
// the other, so 18 by 18 in all.
bool isInSight(Vec2 offset) { return offset.x >= -8 && offset.x <= 9 && offset.y >= -8 && offset.y <= 9; }

// Counts entries, not the pieces in a stack. RunAutoPickup compares the number with the last one
// to notice that the bag has changed.
size_t countItemsInBag(const ZELMainPlayer& player) {
  return std::ranges::count_if(player.items(),
                               [](const auto& entry) { return entry.second.location.isInBag(); });
}

// Silver needs no cell. Anything else needs a free cell or a stack in the bag that takes one more
// piece of the same id, level and flags.
bool hasRoomFor(const ItemStore& items, const ZELItem& lying) {
  return kindOfItem(lying.m_itemBaseId) == ItemKind::Silver || firstFreeCell(items, 0) ||
         findStackFor(items,
                      {.baseId = lying.m_itemBaseId,
                       .count = 1,
                       .upgradeLevel = lying.m_itemLevel,
                       .kindFlags = lying.m_itemFlags},
                      [](const _Object& stack) { return stack.location.isInBag(); });
}

// m_itemExtra names the owner, either by temp id or by character id, so both are compared. With 0
// the thing belongs to nobody.
bool mayTake(const ZELItem& item, const ZELMainPlayer& player) {
  const bool shared = item.m_itemBaseId >= kFirstSharedItem && item.m_itemBaseId <= kLastSharedItem;
  return shared || item.m_itemExtra == 0 || item.m_itemExtra == player.m_tempId ||
         item.m_itemExtra == player.characterId();
}

}  // namespace

// Loads the options on the first call, even while automatic play is off. True means that a support
// skill, or the medicine for one, claims this turn.
bool ZELGuiAutoAttack::runBeforeAttack() {
  if (!m_loaded) LoadConfig();
  return m_playing && auto_use_magic && RunAutoWorkSkill();
}

void ZELGuiAutoAttack::runAfterAttack(float dt, bool mayWalk) {
  // Must be set first, because pickup, the way back to the area and the way to the sitting place
  // all read it in this same call.
  m_mayWalk = mayWalk;
  // While RunAutoPickup runs, m_collecting still holds the last result, which tells it whether the
  // present path may be one to loot. The clock test keeps the mark during the pause after a
  // pickup, when RunAutoPickup itself returns false.
  m_collecting = m_playing && auto_picup && (RunAutoPickup() || nowMs() < m_nextPickupMs);
  OnRender_AutoAtt(dt);
}

void ZELGuiAutoAttack::OnRender_AutoAtt(float dt) {
  OnProtection_Life();
  m_areaSeconds += dt;
  // The timer starts over whether or not OnIsGoaway could do anything, so a refused way back is
  // tried again about 30 seconds later.
  if (m_areaSeconds > kAreaCheckSeconds) {
    OnIsGoaway();
    m_areaSeconds = 0;
  }
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  const bool stands = player && player->m_action == ZELEntityAction::Stand;
  // Anything but standing sets the idle time back to zero.
  m_idleSeconds = stands ? m_idleSeconds + dt : 0;
  m_sitCheckSeconds += dt;
  // Both times are needed: the idle time proves 15 seconds of rest, and the check timer keeps the
  // attempt from being repeated in each frame after that.
  if (stands && m_sitCheckSeconds > kSitSeconds && m_idleSeconds >= kSitSeconds) {
    OnAuto_GotoSitdown();
    m_sitCheckSeconds = 0;
  }
}

// ---- Medicine

void ZELGuiAutoAttack::OnProtection_Life() {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  if (!m_playing || !player) return;
  // Health comes before mana on purpose of the shared pause: if both are low, the health medicine
  // goes first and mana waits a second. If no health medicine could be used, no pause begins and
  // mana gets its try at once.
  if (auto_prot_hp && isBelow(player->m_hp, player->m_maxHp, auto_need_hp))
    OnUseItem_forAutoAttack(kHpMedicineIds[auto_combo_hp], true);
  if (auto_prot_mp && isBelow(player->m_mp, player->m_maxMp, auto_need_mp))
    OnUseItem_forAutoAttack(kMpMedicineIds[auto_combo_mp], true);
}

bool ZELGuiAutoAttack::OnUseItem_forAutoAttack(uint32_t baseId, bool fallback) {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  if (!player || nowMs() < m_nextMedicineMs) return false;
  const _Object* const medicine = findMedicine(*player, baseId, fallback);
  if (!medicine || !ZELItemUseLogic::useItem(*medicine)) return false;
  // The pause starts after a successful use only, so a failed attempt may be repeated in the next
  // frame.
  m_nextMedicineMs = nowMs() + kMedicinePauseMs;
  return true;
}

bool ZELGuiAutoAttack::AutoAddMP(uint32_t cost) {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  // Gives up if even full mana could not pay the cost, and also if the mana is there already and
  // something else stands in the way.
  if (!player || player->m_maxMp < int64_t{cost} || player->m_mp >= int64_t{cost}) return false;
  return std::ranges::any_of(kMedicinesForSkills,
                             [&](uint32_t id) { return OnUseItem_forAutoAttack(id, false); });
}

// ---- Keeping to the area, and sitting down

bool ZELGuiAutoAttack::OnIsGoaway() {
  ZELGameScene* const scene = ZELGameScene::getInstance();
  if (!m_playing || !m_mayWalk || !scene || !scene->m_mainPlayer) return false;
  const GridPoint cell = GridPoint::of(scene->m_mainPlayer->getMapGrid());
  // Brings back only a player who is fighting by himself and has left the area. setFighting(false)
  // gives this goal up again.
  if (!scene->m_mainPlayer->isAutoTraining() || isInArea(scene->m_mapFileName, cell.x, cell.y)) return false;
  return scene->gotoGrid(auto_range_x, auto_range_y, true);  // as a goal, since fights wait for one
}

bool ZELGuiAutoAttack::OnAuto_GotoSitdown() {
  ZELGameScene* const scene = ZELGameScene::getInstance();
  // Works in two stages: a check far from the place starts the walk, and a later one within 2
  // cells sends the request to sit. True means that the request went out.
  if (!m_playing || !m_mayWalk || !auto_ds_aid || !auto_ds_resume || !scene || !scene->m_mainPlayer ||
      !hasSitPlace(scene->m_mapFileName))
    return false;
  const ZELMainPlayer& player = *scene->m_mainPlayer;
  // Who fights by himself stays where he is.
  if (player.isAutoTraining() ||
      stepsBetween(player.getMapGrid(), cellAt(auto_sit_x, auto_sit_y)) <= kSitReach)
    return OnAuto_Sitdown();
  scene->gotoGrid(auto_sit_x, auto_sit_y, false);
  return false;
}

bool ZELGuiAutoAttack::OnAuto_Sitdown() {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  // Cell 0, 0 stands for no place chosen.
  if (!player || (auto_sit_x == 0 && auto_sit_y == 0)) return false;
  if (player->m_action == ZELEntityAction::Sit || player->m_walking || player->m_riding) return false;
  send(SitRequest{});
  return true;
}

// ---- Support skills

bool ZELGuiAutoAttack::RunAutoWorkSkill() {
  ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  // Within the pause this returns false, which leaves the turn to the attack.
  if (!player || !player->IsRideFightHorse() || nowMs() < m_nextSupportMs) return false;
  // The skills are tried in list order. One that can't be used now passes the turn to the next, so
  // the order of m_skills is the priority.
  for (const SupportSkill& skill : m_skills) {
    // The list outlives a character, so it may hold another one's skills.
    if (!skill.chosen) continue;
    const CRoleSkill* const learned = player->FindSkillByID(skill.id);
    if (!learned || player->skillCooldownLeftMs(skill.id) > 0 || !player->holdsWeaponFor(skill.id)) continue;
    const _SkillBase* const row = learned->row();
    std::vector<uint32_t> states;
    // These states show whether the skill is still at work on somebody. For a heal, an empty list
    // means that it works at once and leaves nothing behind.
    ZELPropertyManager::getInstance()->collectStateIDsForSkill(skill.id, row->relatedSkill, states);
    const bool isSummoning = std::ranges::count(kSummoningSkills, skill.id) > 0;
    if (isSummoning && (hasLivingCompanion() || carriesAny(*player, states))) continue;
    // A summoning skill is cast on the player himself and skips the choice.
    const uint32_t receiverId = isSummoning ? player->m_tempId : chooseReceiver(*row, states);
    if (receiverId == 0) continue;
    // Mana is checked after the receiver is known, so that no medicine is used for a skill nobody
    // needs. Once medicine is taken the turn ends; otherwise the next skill is tried.
    if (!player->canPay(skill.id)) {
      if (AutoAddMP(learned->manaCost())) return true;
      continue;
    }
    if (!player->isSkillReady(skill.id)) return true;  // the next blow would hold it up again
    const bool isCast = player->castSkillOnTarget(skill.id, receiverId);  // else it may have set off
    // Who follows somebody is soon in reach again, and must not wait then.
    if (isCast || ZELGameScene::getInstance()->m_followTargetId == 0)
      m_supportTurnsMs[{skill.id, receiverId}] = nowMs();
    // Without a cast the common pause doesn't begin, and another skill may still go out in this
    // frame.
    if (!isCast) continue;
    m_nextSupportMs = nowMs() + kSupportPauseMs;
    return true;
  }
  return false;
}

// Whom a support skill is for: of those who need it, whoever is in reach; else who has waited longest. As
// long as anybody is weak, a heal is for the weak only. 0: nobody.
uint32_t ZELGuiAutoAttack::chooseReceiver(const _SkillBase& skill,
                                          const std::vector<uint32_t>& states) const {
  const ZELGameScene& scene = *ZELGameScene::getInstance();
  const ZELMainPlayer& player = *scene.m_mainPlayer;
  constexpr uint32_t kOthers = SkillFlag::PartyMembers | SkillFlag::Bodyguards | SkillFlag::Pets;
  // A heal that leaves a state is judged by whether that state is present, not by missing health.
  const bool isOneTimeHeal = isHeal(skill) && states.empty();
  // What can't be aimed may reach all around the player.
  const bool isAroundPlayer = isOneTimeHeal && (skill.flags & kOthers) == 0;
  std::vector<ZELEntity*> asked =
      whoToSupport(scene, auto_buff_team && (isAroundPlayer || (skill.flags & SkillFlag::PartyMembers)));
  // The selected companion goes in last and only if the skill would really resolve to it.
  ZELEntity* const selected = scene.getSelectedTarget();
  if (selected && !selected->m_isCharacter &&
      player.resolveFriendlySkillTargetID(&skill) == selected->m_tempId)
    asked.push_back(selected);  // a companion

  // A heal around the player is cast on him whoever is hurt. The turn is therefore stored under
  // his id, and all those asked share one waiting time.
  const auto receiverId = [&](const ZELEntity& entity) {
    return isAroundPlayer ? player.m_tempId : entity.m_tempId;
  };
  const auto waitedMs = [&](const ZELEntity& entity) {
    // Who has had no turn yet gets the largest number, which passes the pause test and beats any
    // real waiting time.
    const auto turn = m_supportTurnsMs.find({skill.id, receiverId(entity)});
    return turn == m_supportTurnsMs.end() ? INT64_MAX : nowMs() - turn->second;
  };
  // This looks at everybody asked, also at those still in their pause. A weak member who was just
  // healed thus keeps the heal from the slightly hurt.
  const bool isAnyWeak =
      isHeal(skill) && std::ranges::any_of(asked, [](const ZELEntity* entity) { return isWeak(*entity); });
  // With members at 400 and 800 of 1000, a heal is for the first alone. Once nobody is below 500,
  // the second qualifies too. A skill that is no heal suits whoever lacks its states.
  const auto needsIt = [&](const ZELEntity& entity) {
    if (carriesAny(entity, states)) return false;
    if (isAnyWeak) return isWeak(entity);
    return !isOneTimeHeal || isHurt(entity);
  };
  // The pair compares reach first and waiting second: somebody in reach who waited 4 seconds beats
  // somebody out of reach who has had no turn.
  const auto rank = [&](const ZELEntity& entity) {
    return std::pair(player.isInReach(entity, skill.id), waitedMs(entity));
  };
  const ZELEntity* chosen = nullptr;
  for (const ZELEntity* const entity : asked)
    if (waitedMs(*entity) >= kSupportPauseMs && needsIt(*entity) &&
        (!chosen || rank(*entity) > rank(*chosen)))
      chosen = entity;
  return chosen ? receiverId(*chosen) : 0;
}

// ---- Pickup

bool ZELGuiAutoAttack::IsItemMatchShorthand(const ZELItem* item) const {
  const _ObjectBase* const row = item ? GetObjectBase(item->m_itemBaseId) : nullptr;
  return row &&
         passesPickupFilters(gAutoGameConfig.filters, row->kind, row->equipSlot != 0, item->m_itemFlags);
}

bool ZELGuiAutoAttack::RunAutoPickup() {
  // True means that there is a thing to fetch, be it a walk, a request or a wait until the player
  // can set off.
  ZELGameScene* const scene = ZELGameScene::getInstance();
  if (!scene || !scene->m_mainPlayer) return false;
  // The number of a thing that is gone may soon be that of another.
  std::erase_if(m_vainPickups,
                [&](const auto& entry) { return !scene->findEntity(ZELGameScene::Kind::Item, entry.first); });
  if (nowMs() < m_nextPickupMs) return false;
  ZELMainPlayer& player = *scene->m_mainPlayer;
  // What is picked up may join an offered stack, which ends a trade or the sale of that stack.
  if (ZELGuiTrade::running() || player.m_shopOpen) return false;
  // What was refused may fit in once the bag has changed.
  const size_t itemsInBag = countItemsInBag(player);
  // The new count is stored in the same step that compares it with the old one.
  if (std::exchange(m_itemsInBag, itemsInBag) != itemsInBag) {
    m_vainPickups.clear();
    m_isBagFull = false;
  }

  const Vec2 own = player.getMapGrid();
  // Who follows another player also walks to loot while that one stands. The way back follows by itself.
  const bool hasCaughtUp = scene->m_followTargetId != 0 && player.isStandingStill();
  const ZELItem* nearest = nullptr;
  // The distance starts as an exclusive bound. If the player must not walk it is 2, so only things
  // 0 or 1 step away count; otherwise isInSight sets the limit. Among equally near things the
  // first found stays.
  int distance = m_mayWalk || hasCaughtUp ? INT_MAX : kPickupReach + 1;
  for (const auto& [key, entity] : scene->m_entities) {
    const auto* const item = dynamic_cast<const ZELItem*>(entity);
    if (!item || !isInSight(item->getMapGrid() - own) || stepsBetween(own, item->getMapGrid()) >= distance)
      continue;
    const auto vain = m_vainPickups.find(item->m_tempId);
    // Room is checked only once the bag is known to be full. Silver and things that join a stack
    // still get through then.
    if ((vain != m_vainPickups.end() && vain->second >= kPickupTries) ||
        (m_isBagFull && !hasRoomFor(player.items(), *item)) || !mayTake(*item, player) ||
        gAutoGameConfig.neverPicked.contains(item->m_itemBaseId) || !IsItemMatchShorthand(item))
      continue;
    nearest = item;
    distance = stepsBetween(own, item->getMapGrid());
  }
  if (!nearest) return false;
  // It can't set off yet, or is on its way to another thing: the next way would be appended to that one.
  if (distance > kPickupReach &&
      (player.isAttackHoldActive() || (m_collecting && !player.m_pathQueue.empty())))
    return true;
  // Set before the attempt, so that a refused way also waits a second before the next search.
  m_nextPickupMs = nowMs() + kPickupPauseMs;
  const GridPoint cell = GridPoint::of(nearest->getMapGrid());
  if (distance > kPickupReach && scene->gotoGrid(cell.x, cell.y, false)) {
    if (hasCaughtUp) m_nextPickupMs = 0;  // it is taken in passing
    // Such a way does not count as a try.
    if (stepsBetween(player.getMoveSourceGrid(), nearest->getMapGrid()) <= kPickupReach) return true;
  }
  // Counts requests, refused ways and longer ways alike. A walk that counts 1 and the request on
  // arrival that counts 2 use up both tries; the thing is then passed over until the number of bag
  // entries changes or it is gone.
  const int tries = ++m_vainPickups[nearest->m_tempId];
  if (distance > kPickupReach) return true;
  // A full bag is assumed only after the last try, and only if there is really no room, since a
  // request may fail for other reasons.
  if (tries == kPickupTries && !hasRoomFor(player.items(), *nearest)) m_isBagFull = true;
  // The request names the cell, not the thing.
  send(PickUpRequest{.x = static_cast<uint32_t>(cell.x), .y = static_cast<uint32_t>(cell.y)});
  return true;
}
