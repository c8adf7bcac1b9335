/*
 * Describes an ordinary skill at one level and declares how it is cast. SkillSettings holds the
 * values of a row of the skill table, and KSkill adds what belongs to a level, such as the magic
 * attributes. KSkillManager builds the object in a fixed order: the row or a copy of another
 * level, then id and level, then LoadSkillLevelData. Characters share the finished object, so the
 * casting methods are const and get the launcher as an argument. A missile comes back to its skill
 * through OnMissleEvent when it flies, hits or vanishes.
 */
#pragma once
#include <array>
#include <string>
#include <vector>

#include "core/text/SharedText.h"
#include "older/world/items/KMagicAttrib.h"
#include "older/world/looks/KRUImage.h"
#include "older/world/skills/ISkill.h"

class KITabFile;
class KMissle;

// Goes along with a launcher's number, because the number alone does not tell a character from an
// object or a missile.
enum eSkillLauncherType : int { LauncherNpc = 0, LauncherObject = 1, LauncherMissile = 2 };

struct TOrdinSkillParam {  // who launches the missiles of one cast
  int nOwnerNpc = 0;
  eSkillLauncherType eOwnerType = LauncherNpc;
  int nSourceMissile = 0;  // 0: none
  eSkillLauncherType eSourceType = LauncherNpc;
  int nDelay = 0;  // ticks before the missiles start
  int nFollowNpc = -1;
};

// What the skill table says, under the names of its columns. The data of a level may change it.
struct SkillSettings {
  std::string SkillName;
  // EqtLimit starts at -2, the value that KSkillList::Add also gives a new entry before it reads
  // the skill.
  int SkillId = 0, Attrib = 0, ReqLevel = 0, EqtLimit = -2, HorseLimit = 0, DoHurt = 0;
  int ChildSkillNum = 0, MisslesForm = 0, CharClass = 0, SkillStyle = 0, CharAnimId = 0;
  int IsAura = 0, IsUseAR = 0;
  int TargetOnly = 0, TargetEnemy = 0, TargetAlly = 0, TargetObj = 0, TargetOther = 0, TargetNoNpc = 0;
  int BaseSkill = 0, ByMissle = 0, MustBeHit = 0, ChildSkillId = 0;
  int FlyEvent = 0, StartEvent = 0, CollideEvent = 0, VanishedEvent = 0;
  int FlySkillId = 0, StartSkillId = 0, VanishedSkillId = 0, CollidSkillId = 0;
  int SkillCostType = 0, CostValue = 0, TimePerCast = 0, TimePerCastOnHorse = 0, Param1 = 0, Param2 = 0;
  int ChildSkillLevel = 0, EventSkillLevel = 0, IsMelee = 0, FlyEventTime = 0, ShowEvent = 0;
  int MslsGenerate = 0, MslsGenerateData = 0, MaxShadowNum = 0, AttackRadius = 50, WaitTime = 0;
  int ClientSend = 0, TargetSelf = 0, StopWhenMove = 0, HeelAtParent = 0, IsExpSkill = 0, Series = -1;
  int ShowAddition = 0, IsPhysical = 0, StateSpecialId = 0, NeedShadow = 0, LRSkill = 0;
  std::string SkillDesc, SkillIcon;
  SharedText PreCastSpr, ManCastSnd, FMCastSnd;
};

// The first base is what KSkillManager and the skill lists handle; they cast to KSkill where they
// need the columns, and that cast gives null for a skill of another class.
class KSkill : public ISkill, public SkillSettings {
 public:
  KSkill();
  // The override shows that ISkill has a virtual destructor, which the manager needs because it
  // owns its skills through pointers to ISkill.
  ~KSkill() override;

  static constexpr size_t kDamageProps = 20;
  int m_nLevel = 0;
  // One object serves all characters that have this skill at this level, so a value left from the
  // last cast belongs to someone else.
  int m_nEnChance = 0;        // of the cast under way; whoever casts sets it first
  // Kept apart from AttackRadius, so that the table's radius is still known after a level's data
  // have changed the other.
  int m_nBackRadius = 50;     // AttackRadius as the tables give it
  int m_nTargetMask = 0;      // of Relation
  int m_nExpNeeded = 0;       // for the next level
  std::string m_szLevelDesc;  // a description that the level's data give
  std::vector<KMagicAttrib> m_MissileProps, m_EffectProps, m_ExtraProps;
  // The index is the kind, so an entry must keep its place, and empty entries may lie between
  // filled ones.
  std::array<KMagicAttrib, kDamageProps> m_DamageProps{};  // by kind; Type 0: none
  int m_nDamageCount = 0;

  const std::string& GetSkillName() const override { return SkillName; }
  int GetSkillStyle() const override { return SkillSettings::SkillStyle; }
  // Takes the target by reference and so may change it for the caller, whereas NewCanCastSkill
  // gets copies.
  int CanCastSkill(int npc, int& param1, int& param2) const override;
  int NewCanCastSkill(int npc, int param1, int param2) const override;
  int GetSkillCostType() const override { return SkillCostType; }
  int GetSkillCost(const KNpc*) const override { return CostValue; }
  int IsTargetEnemy() const override { return TargetEnemy; }
  int IsTargetSelf() const override { return TargetSelf; }
  int GetAttackRadius() const override { return AttackRadius; }
  int getBackAttackRadius() const override { return m_nBackRadius; }
  // The method hides the column of the same name, so the field is reached only with SkillSettings
  // in front. IsPhysical needs the same.
  int IsAura() const override { return SkillSettings::IsAura; }
  int GetEquiptLimited() const override { return EqtLimit; }
  int GetHorseLimited() const override { return HorseLimit; }
  int GetDelayPerCast() const override { return TimePerCast; }
  int GetHorsePerCast() const override { return TimePerCastOnHorse; }
  int IsPhysical() const override { return SkillSettings::IsPhysical; }
  std::string getIconPath() const override { return SkillIcon; }

  // Data
  int GetInfoFromTabFile(int row);
  int GetInfoFromTabFile(KITabFile*, int row);
  // Must come after GetInfoFromTabFile, since the level's data may replace values from the table;
  // run the other way round, the table would overwrite them.
  void LoadSkillLevelData(unsigned long level, int row) override;
  int ParseString2MagicAttrib(unsigned long level, const char* name, const char* text);
  // Const because the gain goes into the caster's skill list and not into this object. The gains
  // add up, so KSkillList::ReEnChance clears the old ones before it calls this.
  void EnChanceSkill(int npc) const;
  int GetChildSkillNum(int = 0) const { return ChildSkillNum; }

  // Casting: the target is (-1, slot), a point, or (-2, direction) for a line and a spread. `extra` goes to
  // the missiles.
  int Cast(int launcher, int param1, int param2, int waitTime, eSkillLauncherType, int extra = 0,
           int = 0) const;
  int CastMissles(int launcher, int param1, int param2, int waitTime, eSkillLauncherType, int extra) const;
  // The shapes. Each returns the number of missiles.
  int CastWall(const TOrdinSkillParam&, int dir, int x, int y, int extra) const;
  int CastLine(const TOrdinSkillParam&, int dir, int x, int y, int extra) const;
  int CastSpread(const TOrdinSkillParam&, int dir, int x, int y, int extra) const;
  int CastCircle(const TOrdinSkillParam&, int dir, int x, int y, int extra) const;
  int CastZone(const TOrdinSkillParam&, int dir, int x, int y, int extra) const;

  // Missiles. Defined in SkillMissiles.cpp.
  void CreateMissle(int launcher, int templateId, int missile) const;
  int GetMissleGenerateTime(int index) const;  // ticks
  int CastExtractiveLineMissle(const TOrdinSkillParam&, int dir, int cx, int cy, int vx, int vy, int tx,
                               int ty, int extra) const;
  int OnMissleEvent(unsigned short kind, KMissle*) const;  // kind: 2 flies, 3 has hit, 4 vanishes
  // Hides the column FlyEvent; code inside KSkill that wants the column has to write
  // SkillSettings::FlyEvent.
  int FlyEvent(KMissle* missile) const { return OnMissleEvent(2, missile); }
  int Collidsion(KMissle* missile) const { return OnMissleEvent(3, missile); }
  int Vanish(KMissle* missile) const { return OnMissleEvent(4, missile); }

  // What the player reads
  std::string GetDescAboutLevel(bool withRadius) const;
  void PlayPreCastSound(int female, int = 0, int = 0) const;

  KRUImage m_IconImage;

  // Nothing calls these.
  int GetSkillId() const override { return SkillId; }
  int IsTargetOther() const override { return TargetOther; }
  int IsTargetObj() const override { return TargetObj; }
  void DrawSkillIcon(int x, int y, int = 0, int = 0, int = 0) override;
  static int GetSkillIdFromName(const char* name);  // -1: none
  // This and the next four do no work and report success with 1.
  static int CastInitiativeSkill() { return 1; }
  static int CastPassivitySkill() { return 1; }
  static int CastStateSkill() { return 1; }
  static int CastToolStateSkill() { return 1; }
  static int CastSkill() { return 1; }
  static std::string GetDesc(int id, int level, int npc, bool withNext, int addedLevels, int bonus);
  int IsTargetOnly() const override { return TargetOnly; }
  int IsTargetAlly() const override { return TargetAlly; }
  int ChangeAttackRadius(int radius) override;
};
