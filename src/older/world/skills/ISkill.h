#pragma once
#include <cstdint>
#include <string>

class KNpc;

// A skill at one level. `g_SkillManager->GetSkill(id, level)` returns the one object that stands for it.
class ISkill {
 public:
  virtual ~ISkill() = default;

  virtual const std::string& GetSkillName() const = 0;
  virtual int GetSkillStyle() const = 0;  // of SkillStyle
  virtual void LoadSkillLevelData(unsigned long /*level*/, int /*row*/) {}

  // Whether the character may cast it now. The target is (-1, slot) or a point; a skill for oneself changes
  // it.
  virtual int CanCastSkill(int npc, int& param1, int& param2) const = 0;
  virtual int NewCanCastSkill(int npc, int param1, int param2) const = 0;  // shows no message
  virtual int GetSkillCostType() const = 0;                                // an NPCATTRIB
  virtual int GetSkillCost(const KNpc*) const = 0;

  virtual int IsTargetEnemy() const = 0;
  virtual int IsTargetSelf() const = 0;

  virtual int GetAttackRadius() const = 0;
  virtual int getBackAttackRadius() const = 0;  // as the tables give it

  virtual int IsAura() const { return 0; }
  virtual int GetEquiptLimited() const { return -2; }  // the kind of weapon it needs; -2: any
  virtual int GetHorseLimited() const { return 0; }    // 1: not on horseback, 2: only there
  virtual int GetDelayPerCast() const { return 180; }  // ticks
  virtual int GetHorsePerCast() const { return 180; }
  virtual int IsPhysical() const { return 0; }

  virtual std::string getIconPath() const = 0;

  // Nothing calls these.
  virtual int GetSkillId() const = 0;
  virtual int IsTargetOther() const = 0;
  virtual int IsTargetObj() const = 0;
  virtual long GetSkillLevelUpScriptId() const { return 0; }
  virtual void DrawSkillIcon(int /*x*/, int /*y*/, int = 0, int = 0, int = 0) {}
  virtual int IsTargetOnly() const = 0;
  virtual int IsTargetAlly() const = 0;
  virtual int ChangeAttackRadius(int) = 0;
};

namespace SkillStyle {
inline constexpr int kLastOrdinary = 3;  // 0 to 3: a KSkill
inline constexpr int kMissiles = 0, kMelee = 1, kState = 2, kPassive = 3, kThief = 13, kUnusable = -1;
}  // namespace SkillStyle
