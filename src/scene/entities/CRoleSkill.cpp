/*
 * Holds a skill's id and levels and looks up the rest in the skill table at each call.
 */
#include "scene/entities/CRoleSkill.h"

#include "engine/engine.h"
#include "model/EventNames.h"
#include "protocol/Skills.h"
#include "res/tables/ZELTableManager.h"

bool CRoleSkill::SetAttrib(const stAddUserSkillPropertyUserCmd& record) {
  SetID(record.skillId);
  // The new id stays even if this fails, but the levels keep their old values and no event goes
  // out.
  if (!row()) return false;
  level = record.level;
  bonusLevel = record.bonusLevel;
  extra = record.extra;
  app().events.emit(events::kSkillUpdated);
  return true;
}

const _SkillBase* CRoleSkill::row() const { return ZELTableManager::getInstance()->getSkillBase(GetID()); }

const _SkillBase* CRoleSkill::levelRow() const {
  // Level 3 with a bonus of 2 asks for the row of level 5.
  const _SkillBase* skill = ZELTableManager::getInstance()->getSkillLevelBase(GetID(), totalLevel());
  return skill ? skill : row();
}

uint32_t CRoleSkill::manaCost() const {
  const _SkillBase* skill = levelRow();
  return skill ? skill->manaCost : 0;
}

std::string CRoleSkill::GetName() const {
  const _SkillBase* skill = row();
  return skill ? skill->name.text() : "";
}
