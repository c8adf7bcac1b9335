// How a character uses its skills: the choice, the cost, the strike at 60 % of the movement.
#include "core/Random.h"
#include "core/text/Translate.h"
#include "older/world/figures/KNpc.h"
#include "older/world/map/Directions.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/WalkTo.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/FrameClock.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/skills/KSkill.h"
#include "older/world/skills/KSkillManager.h"
#include "older/world/skills/KThiefSkill.h"
#include "protocol/older/Figures.h"
#include "protocol/older/SendOlder.h"

namespace {

// Takes a skill from the choice to the strike. SetActiveSkill fixes slot and id, DoSkill checks
// time, conditions and cost, and DoOrdinSkill or CastMeleeSkill turns to the target and starts a
// movement through m_Doing, m_FrameCount and m_CurFrame. The On methods then carry the movement on
// and release the skill, or the child of the active one, at kStrike or at the end of a stage.
// Attacks in stages count them in m_AttackStage and close through endStages. A target is a pair: a
// map point, or -1 and the slot of a character.
constexpr int kStrike = 60;     // per cent of the movement
constexpr int kOwnAction = 14;  // the skill has no movement of its own
enum Melee { kBlur = 8, kJump = 9, kJumpAttack = 10, kRunAttack = 11, kManyAttack = 12, kDash = 13 };

// The ticks of a movement, shorter with a higher speed bonus.
int ticks(int base, int speedBonus) {
  const auto& [factor, by] = _gameGlobalSet->NpcAttackSpeed;
  // If factor and by were 100, a base of 20 with a bonus of 50 would take 100 * 20 / 150 = 13
  // ticks. A sum of 0 would divide by zero, so the base stays.
  return speedBonus + by ? factor * base / (speedBonus + by) : base;
}

int randomAttack() { return g_Random(2) == 1 ? Motion::kAttack : Motion::kAttack2; }

}  // namespace

int KNpc::SetActiveSkill(int slot) {
  const KSkillList::Entry& entry = m_SkillList.entry(slot);
  if (!entry.nSkillId) return 0;
  // Id and slot are taken over before the level is checked, so a result of 0 can still have
  // changed the active skill; only an empty slot leaves it alone.
  m_ActiveSkillId = entry.nSkillId;
  m_ActiveSkillIdx = slot;
  if (entry.nSkillId > KSkillManager::kMaxId || entry.nCurLevel < 1 ||
      entry.nCurLevel > KSkillManager::kMaxLevel)
    return 0;
  if (const ISkill* skill = GetActiveSkillByIndex()) m_AttackRadius = skill->GetAttackRadius();
  return 1;
}

ISkill* KNpc::GetActiveSkill() const {
  return g_SkillManager->GetSkill(m_ActiveSkillId, m_SkillList.GetCurrentLevel(m_ActiveSkillId));
}

ISkill* KNpc::GetActiveSkillByIndex() const {
  return g_SkillManager->GetSkill(m_ActiveSkillId, m_SkillList.GetCurrentLevelByIdx(m_ActiveSkillIdx));
}

void KNpc::SetAuraSkill(int skill) {
  // Cleared first, so a skill that is not learned or is no aura ends up as none, and 0 is sent. An
  // id above the row count clears the aura without a message.
  m_AuraSkillId = m_AuraSkillIdx = 0;
  if (skill > g_SkillManager->rowCount()) return;
  const int slot = skill > 0 ? m_SkillList.FindSame(skill) : 0;
  const ISkill* const aura =
      slot ? g_SkillManager->GetSkill(skill, m_SkillList.GetCurrentLevelByIdx(slot)) : nullptr;
  if (aura && aura->IsAura()) {
    m_AuraSkillId = skill;
    m_AuraSkillIdx = slot;
  }
  sendOlder(ChooseAura{.skill = m_AuraSkillId});
}

bool KNpc::coolsDown(int slot) const {
  const uint32_t now = SubWorld->m_dwCurrentTime;
  const KSkillList::Entry& entry = m_SkillList.entry(slot);
  // A rider waits for both times, a walker only for the first. With 90 and 120 stored and the time
  // at 100, the skill is ready on foot but not on a horse.
  return now < entry.nNextCastTime || (m_HorseType && now < entry.nNextHorseCastTime);
}

int KNpc::castDelay(const ISkill& skill) const {
  return m_HorseType ? skill.GetHorsePerCast() : skill.GetDelayPerCast();
}

const ISkill* KNpc::castableSkill(int id) {
  const int level = m_SkillList.GetCurrentLevel(id);
  const ISkill* const skill = level > 0 ? g_SkillManager->GetSkill(id, level) : nullptr;
  // Cost comes last and only tests here: nothing is taken, but the local player can still get the
  // refusal as a chat text.
  const bool canCast = skill && m_SkillList.CanCast(id, SubWorld->m_dwCurrentTime) &&
                       Cost(static_cast<NPCATTRIB>(skill->GetSkillCostType()), skill->GetSkillCost(this), 1);
  return canCast ? skill : nullptr;
}

void KNpc::DoSkill(int x, int y) {
  if (m_RegionIdx < 0 || m_Doing == Doing::kHurt) return;
  // Done before the later checks, so even an attempt that fails ends hiding.
  m_NormalState[NormalState::kHidden].Time = 0;
  m_SyncPeople = 0;
  if (IsPlayer() && !m_FightMode) return;
  ISkill* const skill = GetActiveSkillByIndex();
  if (m_NormalState[NormalState::kFear].Time >= 1 || !skill) return;

  const uint32_t now = SubWorld->m_dwCurrentTime;
  KSkillList::Entry& entry = m_SkillList.m_Skills[static_cast<size_t>(m_ActiveSkillIdx)];
  // A reference, so that the write below starts the clock that fits the moment, on a horse or on
  // foot; the other one stays as it was.
  uint32_t& next = m_HorseType ? entry.nNextHorseCastTime : entry.nNextCastTime;
  if (coolsDown(m_ActiveSkillIdx)) return;

  // The order matters: Cost really takes the amount here, so it may run only once the other two
  // checks allow the skill.
  if (!m_SkillList.CanCastByIndex(m_ActiveSkillIdx, now) || !skill->CanCastSkill(m_Index, x, y) ||
      !Cost(static_cast<NPCATTRIB>(skill->GetSkillCostType()), skill->GetSkillCost(this), 0)) {
    if (IsPlayer()) halt();
    m_TargetNpc = m_TargetObj = 0;
    return DoStand();
  }
  next = now + static_cast<uint32_t>(castDelay(*skill));
  if (IsPlayer()) gameLayer().setSkillNextUseTime(next, m_ActiveSkillId);
  if (auto* ordinary = dynamic_cast<KSkill*>(skill)) {
    DoOrdinSkill(ordinary, x, y);
  } else if (auto* thief = dynamic_cast<KThiefSkill*>(skill)) {
    thief->DoSkill(this, x, y);
  }
}

int KNpc::DoOrdinSkill(KSkill* skill, int x, int y) {
  m_DataRes.StopSound();
  if (y < 0) return 0;
  int targetX = x, targetY = y;
  // A negative x other than -1 is no target at all; -1 makes y a slot, which must hold a character
  // with an id on the same map.
  if (x < 0) {
    const KNpc& target = Npc[y];
    if (x != -1 || !Npc->isSlot(y) || !target.m_ID || target.m_SubWorldIdx != m_SubWorldIdx) return 0;
    target.GetMpsPos(&targetX, &targetY);
  }
  // The pair is kept as given, not as the position found, so the strike still knows which
  // character was meant. Jump and run attacks later overwrite m_DesX and m_DesY with a point;
  // m_SkillParam1 and m_SkillParam2 keep the slot for turnToTarget and castChild.
  m_SkillParam1 = m_DesX = x;
  m_SkillParam2 = m_DesY = y;
  setNpcDir(targetX, targetY);

  if (!skill->PreCastSpr.empty()) SetSpecialSpr(skill->PreCastSpr.c_str());
  if (IsPlayer()) skill->PlayPreCastSound(m_Sex, targetX, targetY);
  m_DataRes.SetBlur(skill->NeedShadow);
  const bool still = skill->CharAnimId == kOwnAction;
  // An id of 14 leaves the present action, 20 becomes the cast movement, and 3 is used as it is.
  if (!still) m_Action = skill->CharAnimId > kOwnAction ? Motion::kCast : skill->CharAnimId;
  // The skill object is fetched by id and level, not by character, so the chance is written into
  // it anew before a cast.
  skill->m_nEnChance = m_SkillList.entry(m_ActiveSkillIdx).nEnChance;

  if (skill->GetSkillStyle() == SkillStyle::kMelee) {
    if (!CastMeleeSkill(skill)) {
      m_TargetNpc = m_TargetObj = 0;
      endAction();
      return 1;
    }
  } else if (!skill->IsPhysical()) {
    m_Doing = Doing::kMagic;
    m_FrameCount = still ? 0 : ticks(m_CastFrames, m_CurrentCastSpeed);
  } else {
    m_Doing = Doing::kAttack;
    m_FrameCount = still ? 0 : ticks(m_AttackFrames, m_CurrentAttackSpeed);
    m_Action = g_Random(3) ? Motion::kAttack : Motion::kAttack2;
  }
  m_FreeForCommand = 0;
  m_CurFrame = 0;
  return 1;
}

int KNpc::CastMeleeSkill(KSkill* skill) {
  m_AttackStage = m_RunAttackFrame = 0;  // the last one may have been interrupted
  const bool jumps =
      skill->MisslesForm == kJump || skill->MisslesForm == kJumpAttack || skill->MisslesForm == kDash;
  // NewJump is given a point, so the slot in m_DesY is replaced by the position next to that
  // character: one at 300, 200 gives 301, 200.
  if (jumps && m_DesX < 0 && m_DesY > 0) {  // to the side of a character
    Npc[m_DesY].GetMpsPos(&m_DesX, &m_DesY);
    ++m_DesX;
  }
  switch (skill->MisslesForm) {
    case kBlur: return DoBlurAttack();
    case kJump:
      if (!NewJump(m_DesX, m_DesY)) return 0;
      DoJump();
      return 1;
    case kJumpAttack: return NewJump(m_DesX, m_DesY) && DoJumpAttack();
    case kRunAttack: return DoRunAttack();
    case kManyAttack: return DoManyAttack();
    case kDash:
      if (NewJump(m_DesX, m_DesY)) DoSecMove(skill->Param1);
      return 0;
    default: m_FreeForCommand = 1; return 0;
  }
}

void KNpc::DoAttack() {
  if (m_Doing == Doing::kAttack) return;
  m_Action = randomAttack();
  m_FreeForCommand = 0;
  m_FrameCount = ticks(m_AttackFrames, m_CurrentAttackSpeed);
  m_CurFrame = 0;
  m_Doing = Doing::kAttack;
}

void KNpc::DoMagic() {
  if (m_Doing == Doing::kMagic) return;
  m_FreeForCommand = 0;
  m_Action = Motion::kCast;
  m_FrameCount = ticks(m_CastFrames, m_CurrentCastSpeed);
  m_CurFrame = 0;
  m_Doing = Doing::kMagic;
}

// The skill that the active one releases, at the same level.
void KNpc::castChild(int style) const {
  const auto* const skill = dynamic_cast<KSkill*>(GetActiveSkillByIndex());
  if (!skill) return;
  KSkill* const child = g_SkillManager->ordinary(skill->ChildSkillId, skill->m_nLevel);
  // A negative style lets any child through; otherwise the child must have just that style.
  if (!child || (style >= 0 && child->GetSkillStyle() != style)) return;
  child->m_nEnChance = m_SkillList.entry(m_ActiveSkillIdx).nEnChance;
  child->Cast(m_Index, m_SkillParam1, m_SkillParam2, 0, LauncherNpc);
}

void KNpc::OnSkill() {
  const bool done = WaitForFrame();
  // Must not end with 0 frames here, or a skill without a movement would be over before its
  // strike.
  if (done && m_FrameCount) return endAction();
  if (!IsReachFrame(kStrike)) return;
  m_DataRes.SetBlur(0);
  // A point counts as a target in any case; a character must still be in a region, since it may
  // have gone during the movement.
  const bool hasTarget = m_DesX != -1 || (m_DesY > 0 && Npc[m_DesY].m_RegionIdx >= 0);
  if (auto* skill = dynamic_cast<KSkill*>(GetActiveSkillByIndex()); skill && hasTarget) {
    skill->m_nEnChance = m_SkillList.entry(m_ActiveSkillIdx).nEnChance;
    skill->Cast(m_Index, m_DesX, m_DesY, 0, LauncherNpc);
  }
  if (!m_FrameCount) endAction();  // without a movement it strikes once
}

int KNpc::DoBlurAttack() {
  const auto* const skill = dynamic_cast<KSkill*>(GetActiveSkillByIndex());
  if (m_Doing == Doing::kBlurAttack || !skill || skill->GetSkillStyle() != SkillStyle::kMelee) return 0;
  m_Action = std::clamp(skill->CharAnimId, 0, Motion::kCount - 1);
  m_DataRes.SetBlur(1);
  m_FrameCount = ticks(m_AttackFrames, m_CurrentAttackSpeed);
  m_CurFrame = 0;
  m_Doing = Doing::kBlurAttack;
  return 1;
}

void KNpc::OnSpecial1() {
  if (WaitForFrame() && m_FrameCount) {
    m_DataRes.SetBlur(0);
    return endAction();
  }
  if (!IsReachFrame(kStrike)) return;
  castChild(-1);
  if (!m_FrameCount) endAction();  // without a movement it strikes once
}

void KNpc::OnSpecial2() {
  if (WaitForFrame() && m_FrameCount) {
    m_DataRes.SetBlur(0);
    return endAction();
  }
  if (!IsReachFrame(kStrike)) return;
  if (auto* skill = dynamic_cast<KThiefSkill*>(GetActiveSkillByIndex())) skill->OnSkill(this);
  if (!m_FrameCount) endAction();  // without a movement it strikes once
}

int KNpc::DoManyAttack() {
  m_FreeForCommand = 0;
  const auto* const skill = dynamic_cast<KSkill*>(GetActiveSkillByIndex());
  if (!skill) return 0;
  // With three children, stages 0, 1 and 2 each last their own generate time and release the child
  // once, and stage 3 ends the attack.
  if (m_AttackStage >= skill->GetChildSkillNum()) {
    endStages();
    return 0;
  }
  m_DataRes.SetBlur(1);
  m_FrameCount = skill->GetMissleGenerateTime(m_AttackStage);
  if (m_PlayerIdx > 0) skill->PlayPreCastSound(m_Sex);
  m_Action = randomAttack();
  m_Doing = Doing::kManyAttack;
  m_CurFrame = 0;
  return 1;
}

void KNpc::OnManyAttack() {
  if (!WaitForFrame()) return;
  m_DataRes.SetBlur(0);
  castChild(0);
  ++m_AttackStage;
  // DoManyAttack also returns 0 after it has ended the stages itself, so m_Doing tells whether
  // that is still to be done.
  if (!DoManyAttack() && m_Doing == Doing::kManyAttack) endStages();  // the skill is gone
}

// An attack of several stages is over.
void KNpc::endStages() {
  m_DataRes.SetBlur(0);
  m_AttackStage = 0;
  endAction();
}

void KNpc::turnToTarget() {
  if (m_SkillParam1 == -1) {
    TurnTo(m_SkillParam2);
  } else {
    setNpcDir(m_SkillParam1, m_SkillParam2);
  }
}

int KNpc::DoRunAttack() {
  m_FreeForCommand = 0;
  if (m_AttackStage >= 2) {
    endStages();
    return 0;
  }
  if (m_AttackStage == 0) {
    m_FrameCount = m_RunSpeed;
    m_DataRes.SetBlur(1);
    m_Action = m_FightMode ? Motion::kFightRun : Motion::kRun;
    if (m_DesX < 0 && m_DesY > 0) Npc[m_DesY].GetMpsPos(&m_DesX, &m_DesY);
  } else {
    m_Action = randomAttack();
    turnToTarget();
    // OnRunAttack does not wait for frames in this stage; it strikes on its next call.
    m_FrameCount = 0;
  }
  m_Doing = Doing::kRunAttack;
  m_CurFrame = 0;
  return 1;
}

void KNpc::OnRunAttack() {
  if (m_AttackStage == 0) {
    runTick(50);
    const auto* const skill = dynamic_cast<KSkill*>(GetActiveSkillByIndex());
    if (!skill) return endStages();  // it is gone
    // The count is compared before it is raised: with a time of 10 the run goes on for 11 calls
    // and the twelfth starts the strike, or an earlier one if the character has come to stand.
    if (m_Doing != Doing::kStand && skill->GetMissleGenerateTime(0) >= m_RunAttackFrame) {
      ++m_RunAttackFrame;
      m_FreeForCommand = 0;
    } else {
      m_RunAttackFrame = 0;
      ++m_AttackStage;
      DoRunAttack();
    }
    return;
  }
  if (m_AttackStage == 1) castChild(0);
  endStages();
}

int KNpc::DoJumpAttack() {
  m_FreeForCommand = 0;
  if (m_AttackStage >= 2) {
    endStages();
    return 0;
  }
  if (m_AttackStage == 0) {
    DoJump();
    m_DataRes.SetBlur(1);
    m_Action = Motion::kJump;
  } else {
    m_Action = randomAttack();
    turnToTarget();
    m_FrameCount = ticks(m_AttackFrames, m_CurrentAttackSpeed);
  }
  m_Doing = Doing::kJumpAttack;
  m_CurFrame = 0;
  return 1;
}

void KNpc::OnJumpAttack() {
  if (m_AttackStage == 0) {
    ServeJump(m_CurrentJumpSpeed);
    if (WaitForFrame()) {
      DoStand();
      m_RunAttackFrame = 0;
      m_AttackStage = 1;
      DoJumpAttack();
    }
    m_FreeForCommand = 0;
    return;
  }
  m_DataRes.SetBlur(0);
  if (m_AttackStage != 1) return endStages();
  // Strikes as soon as 60 % are reached and ends the attack there, without waiting for the rest of
  // the movement.
  if (!WaitForFrame() && !IsReachFrame(kStrike)) return;
  castChild(0);
  endStages();
}

int KNpc::Cost(NPCATTRIB kind, int amount, int testOnly) {
  if (!IsPlayer()) return 1;
  struct Row {
    int KNpc::* value;
    const char* refusal;
  };
  // The kind is used as the index, so the rows must keep the order of the NPCATTRIB values.
  constexpr Row kRows[] = {{&KNpc::m_CurrentMana, "MSG_NPC_NO_MANA"},
                           {&KNpc::m_CurrentStamina, "MSG_NPC_NO_STAMINA"},
                           {&KNpc::m_CurrentLife, "MSG_NPC_NO_LIFE"}};
  const auto index = static_cast<size_t>(kind);
  if (index >= std::size(kRows)) return 0;
  if (amount < 1) return 1;
  int& value = this->*kRows[index].value;
  // Something must remain: with 30 left, a cost of 29 passes and 30 is refused, so paying with
  // life never brings it to 0.
  if (value > amount) {
    if (!testOnly) value -= amount;
    return 1;
  }
  const std::string text = coreText(kRows[index].refusal);
  if (!text.empty()) SetChatInfo(m_Name.c_str(), text.c_str(), static_cast<int>(text.size()));
  return 0;
}

int KNpc::GetCurActiveWeaponSkill() const {
  if (IsPlayer()) {
    const KItemList& items = Player[1].m_ItemList;
    // Keeps the index within 0 to 99, whatever the item list answers, before it goes into either
    // weapon table.
    const auto particular = static_cast<size_t>(std::clamp(items.GetWeaponParticular(), 0, 99));
    switch (items.GetWeaponType()) {
      case 0: return weaponSkills->g_nMeleeWeaponSkill[particular];
      case 1: return weaponSkills->g_nRangeWeaponSkill[particular];
      default: return weaponSkills->g_nHandSkill;
    }
  }
  if (m_Kind != NpcKind::kPlayer) return 0;
  static Global<KTabFile> table{[](KTabFile& file) { file.Load("\\settings\\ClientWeaponSkill.txt"); }};
  int skill = 0;
  table->GetInteger(m_WeaponType + 1, "SkillId", 0, &skill);
  return skill;
}

int KNpc::ChangeSkillAttackRadius(int slot, int radius) {
  const KSkillList::Entry& entry = m_SkillList.entry(slot);
  if (!IsPlayer() || !entry.nSkillId || entry.nSkillId > KSkillManager::kMaxId || entry.nCurLevel < 1 ||
      entry.nCurLevel > KSkillManager::kMaxLevel)
    return 0;
  ISkill* const skill = g_SkillManager->GetSkill(entry.nSkillId, entry.nCurLevel);
  if (!skill) return 1;
  // Unless m_cOwnAttackRadius is set, the radius asked for gives way to the one the skill gives
  // back, and that is also the one sent.
  if (!Player[1].unoffered().m_cOwnAttackRadius) radius = skill->getBackAttackRadius();
  m_AttackRadius = skill->ChangeAttackRadius(radius);
  SendClientRunScript(1, slot, radius, entry.nSkillId);
  return 1;
}

void KNpc::UseSkills(int skill, int level, int, KMagicAttrib*, int cast, int) {
  // The skill only has to exist at this level; which one it is does not reach CastStateSkill.
  if (cast && g_SkillManager->GetSkill(skill, level)) KSkill::CastStateSkill();
}
