#pragma once
#include <string>

#include "older/world/looks/KRUImage.h"
#include "older/world/skills/ISkill.h"

// The special skill with which a character robs another one. Its settings are one row of a file of its own.
class KThiefSkill : public ISkill {
 public:
  KThiefSkill();
  ~KThiefSkill() override;
  static constexpr int kId = 400;

  int LoadSetting(const char* file);  // 0: not read, everything stays as it was

  const std::string& GetSkillName() const override { return SkillName; }
  int GetSkillStyle() const override { return SkillStyle::kThief; }
  int CanCastSkill(int npc, int& param1, int& param2) const override;
  int NewCanCastSkill(int npc, int param1, int param2) const override;
  int GetSkillCostType() const override { return SkillCostType; }
  int GetSkillCost(const KNpc*) const override;
  int IsTargetEnemy() const override { return 1; }
  int IsTargetSelf() const override { return 0; }
  int GetAttackRadius() const override { return AttackRadius; }
  int getBackAttackRadius() const override { return AttackRadius; }
  std::string getIconPath() const override { return SkillIcon; }

  int DoSkill(KNpc*, int param1, int param2);  // begins the action
  int OnSkill(KNpc*);                          // when it is 60 % done

  std::string SkillName, SkillIcon, Desc;
  std::string TargetMovie, TargetMovieInfo, SkillSound, Movie;
  int TargetEnemy = 0, TargetAlly = 0, TargetObj = 0;
  int CostUsePrecent = 0, Cost = 50, SkillCostType = 0;
  int AttackRadius = 50, TimePerCast = 40;
  int ThiefPercent = 0, ThiefStyle = 0, Param1 = 0;
  KRUImage m_IconImage;

  // Nothing calls these.
  int GetSkillId() const override { return kId; }
  int IsTargetOther() const override { return 0; }
  int IsTargetObj() const override { return 0; }
  void DrawSkillIcon(int x, int y, int = 0, int = 0, int = 0) override;
  const std::string& GetDesc() const { return Desc; }
  int IsTargetOnly() const override { return 1; }
  int IsTargetAlly() const override { return 1; }
  int ChangeAttackRadius(int change) override;
};
