// ZELMainPlayer: the list of learned skills.
#include "gui/hud/ZELGuiMain.h"
#include "model/EventNames.h"
#include "model/character/ZELAccelKeyManager.h"
#include "protocol/Skills.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/SkillRules.h"
#include "scene/entities/Surroundings.h"
#include "scene/entities/ZELMainPlayer.h"

// An entry without a table row counts as not found, so callers may use row() unchecked. The list
// keeps ownership, and the pointer ends with the entry.
CRoleSkill* ZELMainPlayer::FindSkillByID(uint32_t skill) const {
  for (const auto& entry : m_skills)
    if (entry->GetID() == skill && entry->row()) return entry.get();
  return nullptr;
}

bool ZELMainPlayer::mayUseSkill(uint32_t skill) const {
  const CRoleSkill* entry = FindSkillByID(skill);
  return isBuiltInSkill(skill) || (entry && entry->isLearned());
}

void ZELMainPlayer::AddSkill(const stAddUserSkillPropertyUserCmd& record) {
  // Searches by id alone, unlike FindSkillByID(), so an entry without a row is updated and not
  // doubled. For a new skill, insert() returns the place that SetAttrib() then fills.
  auto entry = std::ranges::find(m_skills, uint32_t{record.skillId}, &CRoleSkill::GetID);
  if (entry == m_skills.end()) entry = m_skills.insert(entry, std::make_unique<CRoleSkill>());
  (*entry)->SetAttrib(record);
  app().events.emit(events::kSkillUpdated);
}

void ZELMainPlayer::RemoveSkill(const SkillRemoved& record) {
  const uint32_t skill = record.skillId;
  const CRoleSkill* removed = FindSkillByID(skill);
  if (!removed) return;
  // The entry is gone after this, so the steps below use the copied id to clear what still refers
  // to the skill.
  std::erase_if(m_skills, [removed](const auto& entry) { return entry.get() == removed; });

  if (m_repeatAttackSkill == skill) stopRepeatAttack();
  if (m_pendingSkill.skill == skill) m_pendingSkill = {};
  if (ZELGameScene* scene = ZELGameScene::getInstance())
    std::ranges::replace(scene->m_hotkeySkillIds, skill, 0u);
  // The HUD and the saved keys are touched only if the player's own hotkeys held the skill.
  if (std::ranges::count(m_hotkeySkillIds, skill) > 0) {
    std::ranges::replace(m_hotkeySkillIds, skill, 0u);
    if (ZELGuiMain* hud = currentHud()) hud->syncHotkeysFromPlayer();
    ZELAccelKeyManager::getInstance()->DeleteKeyBySkillID(skill);
    ZELAccelKeyManager::getInstance()->Save();
  }
  app().events.emit(events::kSkillUpdated);
}

// Clears the same references as RemoveSkill(), but for the whole list at once. The HUD is
// synchronized only after the hotkeys are empty.
void ZELMainPlayer::RemoveAllSkill() {
  m_skills.clear();
  stopRepeatAttack();
  m_pendingSkill = {};
  m_hotkeySkillIds = {};
  if (ZELGameScene* scene = ZELGameScene::getInstance()) scene->m_hotkeySkillIds = {};
  ZELAccelKeyManager::getInstance()->DeleteAccessKeyByType(kShortcutSkill);
  ZELAccelKeyManager::getInstance()->Save();
  if (ZELGuiMain* hud = currentHud()) hud->syncHotkeysFromPlayer();
  app().events.emit(events::kSkillUpdated);
}

// The first suitable hotkey wins, so their order is the priority. Empty slots hold 0, and the
// plain attack remains when nothing fits.
uint32_t ZELMainPlayer::pickAutoAttackSkillID() const {
  for (const uint32_t skill : m_hotkeySkillIds) {
    const CRoleSkill* entry = skill != 0 ? FindSkillByID(skill) : nullptr;
    if (entry && entry->isLearned() && suitsTraining(*entry->row()) && holdsWeaponFor(skill)) return skill;
  }
  return kSkillPlainAttack;
}
