#pragma once
#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <string_view>

#include "core/memory/KNode.h"
#include "older/world/figures/KNpcFindPath.h"
#include "older/world/figures/KNpcGold.h"
#include "older/world/figures/NpcAttributes.h"
#include "older/world/figures/NpcMotion.h"
#include "older/world/figures/NpcServerValues.h"
#include "older/world/figures/NpcStates.h"
#include "older/world/looks/KNpcResVN.h"
#include "older/world/looks/NpcLook.h"
#include "older/world/skills/KSkillList.h"

class KSkill;
class ISkill;
class KNpcTemplate;
struct KChanelBaseInfo;

struct KClientNpcID {  // of a character that only the client knows
  uint32_t region = 0;
  uint32_t number = 0xFFFFFFFF;
  bool operator==(const KClientNpcID&) const = default;
};

// The rest of a record that `Init` sets back.
struct NpcIdentity {
  uint32_t m_ID = 0;  // on the server; 0: none
  KClientNpcID m_ClientId;
  int m_Level = 1;
  int m_Kind = 0;  // of NpcKind
  int m_Series = 0;
  int m_Camp = 4, m_CurrentCamp = 4;
  int m_Sex = 0;  // 1: a woman
  std::string m_Name;
  int m_PlayerIdx = 0;      // 1: the local player
  int m_NpcSettingIdx = 0;  // the template; -1, -2: the man and the woman of players
  int m_CorpseIdx = 0;
  std::map<int, std::string> m_StrInfo;  // 1: its script, 6: the owner's name, 8: the stall's name
  uint32_t m_ActionScriptId = 0;
  int m_ClientOnly = 0;  // known only here; it takes no room on the map

  // Relations
  uint8_t m_FightMode = 0, m_PKFlag = 0, m_BayBan = 0, m_Sleep = 0;
  std::string m_TongName;
  int m_TongFigure = -1;  // of TongFigure; -1: no guild
  int m_TongCityId = -1, m_CityId = 0;
  int m_AllyGroupId = -1, m_PKGroupId = -1;  // -1: none
  uint32_t m_OwnerId = 0, m_CompanionId = 0;
  int m_CatchValue = 0;                   // from 1: it can be captured
  std::array<int, 2> m_HideOthersFlag{};  // of the local player: hides monsters, hides players
  int m_IsRevive = 0;
  uint8_t m_IsScript = 1, m_IsCreat = 1;

  // AI
  int m_AIMode = 0;
  std::array<int, 10> m_AIParam{};  // the first nine from the template
  int m_AISelfCastCount = 0;
  int m_TargetNpc = 0, m_TargetObj = 0;
  uint8_t m_GiveUpByAuto = 0;
  uint32_t m_GiveUpById = 0;

  // Skills
  int m_ActiveSkillId = 0, m_ActiveSkillIdx = 0;
  int m_AuraSkillId = 0, m_AuraSkillIdx = 0;
  int m_AttackRadius = 30;

  int m_SyncPeople = 0;
  uint8_t m_SyncDir = 0;
};

// A character of the world: the local player, other players, monsters, companions and people to talk to.
// Its parts are in headers of their own. `Npc[slot]` holds them; `NpcSet` hands out the slots.
class KNpc : public NpcIdentity,
             public NpcAttributes,
             public NpcStates,
             public NpcMotion,
             public NpcLook,
             public NpcServerValues {
 public:
  KNpc();
  ~KNpc();
  KNpc(const KNpc&) = delete;
  KNpc& operator=(const KNpc&) = delete;

  int m_Index = 0;  // its slot in `Npc`
  KIndexNode m_RegionNode;
  KNpcGold m_Gold;
  KList m_StateSkillList;  // of KStateNode
  KSkillList m_SkillList;
  std::map<int, int> m_SkillEnhanceMap;
  KNpcResVN m_DataRes;
  KNpcFindPath m_PathFinder;

  // The record
  void Init();
  void Remove();
  void RemoveRes();
  void Load(int settingIdx, int level, int subWorldIdx, int = 0);
  void LoadDataFromTemplate(const KNpcTemplate*);
  void LoadFrameFromTemplate(const KNpcTemplate*);
  void GetNpcCopyFromTemplate(int settingIdx, int level);
  void GetFrameCopyFromTemplate(int settingIdx, int level);
  void ReSetRes(int own);       // 1: its own look, 0: that of m_BianShen
  void updateTransformation();  // takes the look of m_BianShen, or its own again
  void loadMapFlags();

  void SetCamp(int camp) { m_Camp = camp; }
  void SetCurrentCamp(int camp) { m_CurrentCamp = camp; }
  void RestoreCurrentCamp() { m_CurrentCamp = m_Camp; }
  void SetSeries(int series) { m_Series = series >= 0 && series <= 4 ? series : 0; }
  int SetPlayerIdx(int player);
  bool IsPlayer() const;  // the local player
  void SetFightMode(int on) { m_FightMode = static_cast<uint8_t>(on); }
  void SetBayBan(int value) { m_BayBan = static_cast<uint8_t>(value); }
  void SetRankFF(int honor) { m_RankFF = static_cast<uint8_t>(honor); }
  void GetMpsPos(int* x, int* y, int* subWorld = nullptr) const;
  const std::string* GetstrInfo(int key) const;  // of m_StrInfo; null: none
  void SetstrInfo(int key, std::string_view text) { m_StrInfo[key] = text; }
  int SearchAroundID(uint32_t id) const;

  // Commands
  void Activate();  // one tick
  // An order to this character, which it follows with the next tick. Nothing is sent.
  void SendSerCommand(NPCCMD, int p1 = 0, int p2 = 0, int p3 = 0);
  void ProcCommand(int free);
  void ProcNetCommand(NPCCMD, int p1 = 0, int p2 = 0, int p3 = 0);  // at once
  int ProcessState();                                               // 1: held in this tick
  void ProcStatus();
  int WaitForFrame();
  bool IsReachFrame(int percent) const { return m_CurFrame == m_FrameCount * percent / 100; }
  void DoStand();
  void DoSit();
  void DoIdle() { m_Doing = Doing::kIdle; }
  void DoHurt(int frames, int x, int y);
  void DoDeath();
  void DoRevive();
  void DoSpecial4(int x, int y);

  // Movement
  void Goto(int x, int y);
  void RunTo(int x, int y);
  void JumpTo(int x, int y);
  void DoWalk();
  void DoRun();
  void DoJump();
  int NewPath(int x, int y);
  int NewJump(int x, int y);
  void ServeMove(int speed);
  int ServeJump(int speed);
  void MovePos(int dx, int dy);  // in 1/1024 map units
  void DoSecMove(int distance);
  void setNpcDir(int x, int y);
  void TurnTo(int npc);
  void leaveRegion();  // off the map, until the server places it again

  // Skills and attacks
  int SetActiveSkill(int slot);
  bool coolsDown(int slot) const;          // the skill of that slot
  int castDelay(const ISkill&) const;      // ticks until that skill can be cast again, mounted or on foot
  const ISkill* castableSkill(int skill);  // null: he hasn't learned it, or can't cast it now
  ISkill* GetActiveSkill() const;
  ISkill* GetActiveSkillByIndex() const;
  void SetAuraSkill(int skill);
  void DoSkill(int x, int y);  // at a point, or at a character: -1 and its slot
  int DoOrdinSkill(KSkill*, int x, int y);
  int CastMeleeSkill(KSkill*);
  int DoBlurAttack();
  int DoRunAttack();
  int DoManyAttack();
  int DoJumpAttack();
  int Cost(NPCATTRIB, int amount, int testOnly);
  int GetCurActiveWeaponSkill() const;
  void ReFullManaSkillEnhance(int skill, int slot);
  void ReSkillEnhance(int skill, int add);
  void ReWhereSkillEnhance(int skill, int amount, int add);
  static int ModifyMissleLifeTime(int time) { return time; }
  int ModifyMissleSpeed(int speed) const { return m_SlowMissle ? speed / 2 : speed; }

  // Attributes and states
  void RestoreNpcBaseInfo();  // as new: also ends its states and forgets its target
  void takeBaseValues();
  void UpdataNpcCurData(int player, int fuMoKind);
  void ReCalcNpcEquip(int player, int fuMoKind);
  int UpMagicAttrib(int place, int player);
  void ModifyAttrib(int launcher, KMagicAttrib*);
  void SetImmediatelySkillEffect(int launcher, KMagicAttrib*, int count);
  void SetStateSkillEffect(int launcher, int skill, int level, KMagicAttrib*, int count, int time,
                           int replace = 0);
  void SetToolNoStateEffect(int launcher, int skill, int level, int time);
  void ReCalcStateEffect();
  void ClearStateSkillEffect();
  void ClearNpcState();
  void ClearNormalState() { m_NormalState = {}; }
  int GetSkillLeftTime(int skill) const;  // -1: no such state
  int SetSkillLeftTime(int skill, int time);
  bool IsNpcStateExist(int skill) const;
  void SetNpcState(const uint8_t* flags);  // 18 state graphics
  int NpcNewInitJinMaiVal();
  void AddBaseLifeMax(int value);
  void SetBaseLifeMax(int value);
  void AddCurLifeMax(int value) { m_CurrentLifeMax += value; }
  void AddBaseStaminaMax(int value);
  void SetBaseStaminaMax(int value);
  void AddCurStaminaMax(int value) { m_CurrentStaminaMax += value; }
  void AddBaseManaMax(int value);
  void SetBaseManaMax(int value);
  void AddCurManaMax(int value) { m_CurrentManaMax += value; }
  void SetPhysicsDamage(int min, int max);
  void SetBaseAttackRating(int value);
  void SetBaseDefence(int value);

  // Painting, while a frame is drawn
  void Paint();
  bool isShown() const;  // whether the player's options let it appear
  int PaintBlood(int = 0);
  void SetBlood(int value);  // a number that rises from it
  int PaintOther();
  int GetNpcPate() const;  // height of its plate above the ground
  int GetNpcPatePeopleInfo() const;
  void SetClientSpr(const char* path, int x, int y, int z, int slot, const char* tag, int param);
  int DrawMenuState(int height);
  int SetChatInfo(const char* name, const char* text, int length);
  void SetSpecialSpr(const char* path) { m_DataRes.SetSpecialSpr(path, 0); }
  void SetInstantSpr(int number);
  void SetMenuState(int state, const char* text = nullptr, int = 0);
  int GetMenuState() const { return m_DataRes.GetMenuState(); }

  // Nothing calls these.
  int GetSkillLevel(int skill) const;
  int GetSkillID(int slot) const;
  bool IsNpcSkillExist(int skill) const;
  void ClientShowMsg(const char* text) const;
  static void ApplySynNpcInfo(uint32_t id);
  static bool CheckMaps(const char* column, int value);
  static bool CheckAllItem(const char* column, int genre, int detail, int particular);
  void DoDefense() { m_FreeForCommand = 0; }
  void DoDrag(int frames, int x, int y);
  int SetPos(int x, int y);
  int TestMovePos(int& x, int& y, int& distance, int step, int jump) const;
  void HurtAutoMove();
  void CheckTrap();
  void GetFrontPos(int* x, int* y, int distance) const;
  void setClientOnly(bool on);  // gives its map cell back, or takes it
  void DoAttack();
  void DoMagic();
  int DoSpecial1() { return DoBlurAttack(); }
  int ChangeSkillAttackRadius(int slot, int radius);
  void NewSetNpcEnChance();
  int ModifyMissleCollsion(int forced) const;
  static int CheckHitTarget(int attackRating, int defence, int ignorePercent, int reduce);
  void AppendSkillEffect(int magic, int withEnhance, int, const KMagicAttrib* in, KMagicAttrib* out) const;
  void GetTongBanDamage(int* min, int* max) const;
  void UseSkills(int skill, int level, int target, KMagicAttrib*, int cast, int extra);
  void SetToolStateSkillEffect(int launcher, int skill, int level, KMagicAttrib*, int count, int time);
  void SetFangAndHai(const KChanelBaseInfo*);
  void GetFangAndHai(KChanelBaseInfo*) const;
  void CalcCurLifeReplenish() { m_CurrentLifeReplenish = m_LifeReplenish; }
  void SetBaseDamage(int min, int max, int multiply);
  int PaintInfo(int height, bool monster, int fontSize, unsigned = 0);  // the height above what it draws
  int PaintLife(int height, bool force) const;
  int PaintMana(int height) const;
  static int PaintNewBlood(int height, int /*value*/) { return height; }
  void PaintPifeng(int cloak, int x, int y, int slot);
  void PaintHonor(int honor);
  void DrawBorder();
  void DrawBlood();
  static int PaintChat() { return 0; }
  void SetFrameSpr(const char* path, int x, int y, int z, int interval);
  int GetNormalNpcStandDir(int frame) const { return m_DataRes.GetNormalNpcStandDir(frame); }

 private:
  void loadPlayerValues(int settingIdx);
  KStateNode* findState(int skill) const;
  KStateNode* addState(int skill, int level, int time);  // null: the skill can't leave one
  void exchangeState(KStateNode&, int launcher, KMagicAttrib*, int count);
  struct Step;  // a position while a move is being worked out
  void standAction();
  Step place() const;
  bool occupy(const Step&);
  void endAction();  // stands, free for the next command
  void standUp();
  void updateLook();
  int showStates();
  void ageStates();
  void castChild(int style) const;
  void endStages();
  void turnToTarget();
  int skillBonus() const;
  void OnHurt();
  void OnDeath();
  void OnDrag();
  void OnSkill();
  void OnSpecial1();
  void OnSpecial2();
  void OnRunAttack();
  void OnManyAttack();
  void OnJumpAttack();
  void runTick(int extraSpeed);

  // Only for functions that nothing calls
  bool isHiddenEnemy() const;
  std::string markedName() const;
  int paintPlayerInfo(int height, int fontSize, int x, int y);
};
