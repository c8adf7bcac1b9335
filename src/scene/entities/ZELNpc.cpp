// ZELNpc: its records, and the rules that follow from them.
#include "scene/entities/ZELNpc.h"

#include "model/countries/CCountry.h"
#include "render/catalogs/ZELEffectManager.h"
#include "res/sprites/ZELPakManager.h"
#include "res/tables/ZELPropertyManager.h"
#include "res/tables/ZELTableManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/Cells.h"
#include "scene/entities/NpcTypes.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

struct IdRange {
  uint32_t first, last;
  // Both ends belong to the range, so {95, 95} means the single id 95.
  bool contains(uint32_t id) const { return id >= first && id <= last; }
};

constexpr IdRange kProtectedNpcs[] = {{95, 95},     {142, 143},   {149, 150},  {158, 158}, {301, 302},
                                      {496, 496},   {513, 513},   {843, 847},  {908, 913}, {1023, 1023},
                                      {1070, 1103}, {5000, 6000}, {7000, 7100}};
constexpr IdRange kDragonPearlAltars{5245, 5248};
constexpr uint32_t kMinisters[] = {227, 5051, 7005};

// Returns null for an empty name or one that the effect catalog doesn't have.
Sprite* addEffect(Node& parent, const std::string& name) {
  const ZELEffectManager::Effect* effect =
      name.empty() ? nullptr : ZELEffectManager::getInstance()->getEffect(name);
  if (!effect) return nullptr;
  Sprite* sprite = ZELPakManager::getInstance()->createAnimationSprite(
      {effect->fileName, effect->group, effect->frame}, 0.15f);
  if (sprite) sprite->setAnchor({0, 1});
  // The table's offsets run right and down from the top left corner, while y grows upwards here:
  // (10, 40) becomes (10, -40).
  return parent.add(sprite, {static_cast<float>(effect->offsetX), -static_cast<float>(effect->offsetY)}, 8);
}

}  // namespace

ZELNpc* ZELNpc::create() { return make<ZELNpc>(); }

bool ZELNpc::init() {
  if (!ZELEntity::init()) return false;
  m_bodyType = 2;
  return true;
}

void ZELNpc::update(float dt) {
  ZELEntity::update(dt);
  // A postponed picture waits further while the figure is hidden in a crowd or culled, so the
  // build budget goes to figures that are on show.
  if (m_awaitingFirstRefresh && !m_crowdHidden && !m_culled && !isBuildBudgetSpent()) refreshAnimation();
  // One queued message per update. It comes last because a message may remove the entity from the
  // scene.
  HandleCommand();
}

void ZELNpc::setEquipment(const t_MapUserSculpt& sculpt) {
  ZELEntity::setEquipment(sculpt);
  refreshAnimation();
}

void ZELNpc::setRiding(bool riding) {
  // Repeated reports of the same state cost no rebuild.
  if (std::exchange(m_riding, riding) != riding) refreshAnimation();
}

// ---- Records

void ZELNpc::SetAttrib(const t_MapNpcData& record) {
  m_record = record;
  m_tempId = record.tempId;
  AfterSetAttrib(true, true);
}

void ZELNpc::SetAttrib(const t_MapNpcDataPos& record) {
  const Vec2 cell{static_cast<float>(record.x), static_cast<float>(record.y)};
  // The first record and one for a dead figure place it directly; otherwise it walks to a new cell
  // and stays if the cell is the same. This has to be decided before the call at the end, which
  // may bring the figure back to life.
  if (!std::exchange(m_placed, true) || isDeadOrDying()) {  // a new life may begin elsewhere
    setWorldPosition(pointOfCell(cell));
  } else if (getMapGrid() != cell) {
    moveTo(cell, ZELEntityAction::Walk);
  }
  m_direction = record.direction;
  // The cast picks the other overload, for the plain record; without it this method would call
  // itself forever.
  SetAttrib(static_cast<const t_MapNpcData&>(record));
}

// Brings the figure in line with m_record. Death is settled first, since the steps after it build
// on m_dead, and leaveDeath runs only for a figure that was dead until now.
void ZELNpc::AfterSetAttrib(bool resetImage, bool syncStates) {
  m_hpBarBack->setVisible(false);
  if (recordHasState(State::Dead)) {
    m_dead = true;
  } else if (m_dead) {
    leaveDeath();
  }
  if (resetImage) ResetImage();
  if (syncStates) ResetState();
  // A speed of 0 leaves the former speed in force.
  if (m_record.moveSpeed != 0) {
    m_moveSpeed = m_record.moveSpeed;
    applyMoveAnimationSpeed();
  }
  applyTypeEffect();
  applyNpcIdEffects();
  // Comes after ResetImage, because hidesOnDeath looks for a death animation of the picture set
  // there.
  if (m_dead && hidesOnDeath()) setVisible(false);
}

bool ZELNpc::ResetImage() {
  const _NpcBase* row = npcBase();
  // Without a row, as for a player's character, the stand-by picture is noted, and name and colour
  // stay as they are.
  m_npcPicture = row ? row->bodyAnimation : kUnknownPicture;
  if (row) {
    setNameColor(npcTypeNameColor(GetNpcTypeItem()));
    setEntityName(row->name.text());
  }
  // Only a standing figure takes the record's direction here; one in another action keeps the
  // direction it has.
  if (m_action == ZELEntityAction::Stand) m_direction = m_record.direction;
  refreshAnimation();
  return true;
}

bool ZELNpc::ResetState() {
  syncServerStates(m_record.states);
  return true;
}

void ZELNpc::AddPetData(const t_MapPetData& record) {
  // The first flag is true for any owner type but 0, and then IsMyPet fails whatever the owner id.
  // The rebuild follows because a horse looks different as a pet.
  m_pet = {record.kind, record.ownerType != 0, record.ownerId};
  refreshAnimation();
}

void ZELNpc::applyTypeEffect() {
  // Runs with every record but adds the effect once. A figure without a row has type -1 and is
  // looked up as type 0.
  if (!m_typeEffect)
    m_typeEffect = addEffect(
        *this, ZELEffectManager::getInstance()->effectNameForNpcType(std::max(GetNpcTypeItem(), 0)));
}

void ZELNpc::applyNpcIdEffects() {
  // The filled list keeps later records from adding the same effects again.
  if (!m_idEffects.empty() || !kDragonPearlAltars.contains(npcId())) return;
  for (const char* name : {"LoongPearlFrontLeft1", "LoongPearlFrontRight1", "LoongPearlBackLeft1",
                           "LoongPearlBackRight1", "LoongPearlMiddle1"})
    if (Sprite* effect = addEffect(*this, name)) m_idEffects.push_back(effect);
}

// ---- What it is

uint32_t ZELNpc::npcId() const { return m_record.npcId; }

const _NpcBase* ZELNpc::npcBase() const {
  // A character never has a row, so its type is -1 and its type id 0 in everything below.
  return m_isCharacter ? nullptr : ZELTableManager::getInstance()->getNpcBase(npcId());
}

uint32_t ZELNpc::GetTypeID() const {
  const _NpcBase* row = npcBase();
  return row ? uint32_t{row->id} : 0;
}

int ZELNpc::GetNpcTypeItem() const {
  const _NpcBase* row = npcBase();
  return row ? static_cast<int>(row->type) : -1;
}

int ZELNpc::npcLevel() const { return m_record.level; }

bool ZELNpc::recordHasState(uint32_t state) const { return m_record.states.has(state); }

bool ZELNpc::hasQuestMark() const {
  return recordHasState(State::QuestMarkFirst) || recordHasState(State::QuestMarkSecond) ||
         recordHasState(State::QuestMarkLast);
}

bool ZELNpc::IsQuestGiverLike() const { return GetNpcTypeItem() == 0 && hasQuestMark(); }

bool ZELNpc::isGatherable() const { return isGatheredNpcType(GetNpcTypeItem()); }

bool ZELNpc::IsMyPet() const {
  // The owner is named by temp id, so it is compared with the player's m_tempId and not with the
  // lasting character id.
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  return m_pet && !m_pet->foreign && m_pet->ownerId != kNoFighter && player &&
         m_pet->ownerId == player->m_tempId;
}

bool ZELNpc::isAttackable() const {
  return !isFunctionNpcType(GetNpcTypeItem()) || canAttackFunctionNpcAbroad();
}

// Only in a country that is neither the player's own nor its ally.
bool ZELNpc::canAttackFunctionNpcAbroad() const {
  // These ids are spared in every country, so they are ruled out before the map is looked at.
  if (std::ranges::any_of(kProtectedNpcs, [this](const IdRange& range) { return range.contains(npcId()); }))
    return false;
  const ZELGameScene* scene = ZELGameScene::getInstance();
  if (!scene || !scene->m_mainPlayer || scene->m_mapCountryNames.empty()) return false;
  const CCountry* countries = CCountry::Singleton;
  const char* here = scene->m_mapCountryNames.c_str();
  if (!countries->ContainsCountry(here) || countries->CheckCountry(scene->m_mainPlayer->countryId(), here))
    return false;
  const uint32_t owner = countries->GetCountryID(here);
  uint32_t ally = 0;
  // Having no ally is enough to allow the attack; otherwise the land's owner must be another
  // country than the ally.
  return !countries->GetAllyCountry(ally) || ally != owner;
}

bool ZELNpc::shouldBlockPath() const { return !m_dead && npcTypeBlocksPath(GetNpcTypeItem()); }

bool ZELNpc::hasDeathAnimation() const {
  if (m_isCharacter) return true;
  if (!npcTypeHasDeathAnimation(GetNpcTypeItem()) || isDaiThan()) return false;
  const _NpcBase* row = npcBase();
  // Before ResetImage has run m_npcPicture is still 0, so the row's picture is used instead.
  const uint32_t picture = m_npcPicture == 0 && row ? row->bodyAnimation : m_npcPicture;
  int group = 0, directions = 0;
  // Only the answer whether a group for Death exists matters; the group and directions found are
  // dropped.
  return resolveAniGroup(picture, static_cast<int>(ZELEntityAction::Death), group, directions);
}

bool ZELNpc::isDaiThan() const {
  if (std::ranges::count(kMinisters, npcId()) > 0) return true;
  const _NpcBase* row = npcBase();
  if (!row) return false;
  // The search is exact as to case, hence the four spellings. A name matches wherever the word
  // stands in it.
  for (const char* word : {"Đại thần", "Đại Thần", "đại thần", "ĐẠI THẦN"})
    if (row->name.view().find(word) != std::string_view::npos) return true;
  return false;
}
