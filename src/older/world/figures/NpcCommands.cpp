// What a character does, tick by tick.
#include "core/Random.h"
#include "core/text/Translate.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcAI.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/figures/NpcFields.h"
#include "older/world/items/KItem.h"
#include "older/world/looks/KNpcResList.h"
#include "older/world/map/Directions.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/map/KSubWorldSet.h"
#include "older/world/objects/KObj.h"
#include "older/world/objects/KObjSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/WalkTo.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/FrameClock.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Notices.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Records.h"
#include "older/world/skills/KSkill.h"
#include "older/world/skills/KSkillManager.h"

namespace {

constexpr int kSightCells = 32;          // from the local player
constexpr uint32_t kSilentTicks = 120;   // without a message, it leaves the map
// Compared with >=, so a bubble still stands at 15000 ms and goes one millisecond later.
constexpr uint32_t kBubbleTime = 15001;  // ms
constexpr char kStunSprite[] = "\\spr\\skill\\补充\\mag_spe_眩晕.spr";

// A state cast on enemies, which `m_IgnoreNegativeState` ends at once.
bool isNegative(const KStateNode& node) {
  ISkill* const skill = g_SkillManager->GetSkill(node.m_SkillId, node.m_Level);
  if (!skill || !skill->IsTargetEnemy()) return false;
  // Only a KSkill has the child skill that is tested next; for another kind of ISkill the cast
  // gives null and the state counts as not negative.
  const auto* ordinary = dynamic_cast<KSkill*>(skill);
  return ordinary && (ordinary->ChildSkillId == 273 || ordinary->ChildSkillId == 20);
}

// One draw gives both length and direction: an odd step is turned negative, an even one stays
// positive, so 41 becomes -41 and 40 stays 40. The slot sets the limit of the draw, from 150 to
// 299; slot 7 gives 157.
int randomStep(int slot) {
  const int step = static_cast<int>(g_Random(static_cast<uint32_t>(slot % 150 + 150)));
  return step % 2 ? -step : step;
}

}  // namespace

// One tick of one character: states first, then new orders, then the command, then the progress of
// the current action, and the look last, so that it shows the result of the same tick.
void KNpc::Activate() {
  if (m_Index < 1) return;
  // Skips a single tick, before the counter below, so that tick does not count for the periodic
  // work in ProcessState.
  if (m_SkipActivate) {
    m_SkipActivate = 0;
    return;
  }
  ++m_LoopTick;
  if (m_RegionIdx == -1) return;
  if (!IsPlayer()) {
    const int player = Player[1].m_nNpcIndex;
    // Unsigned subtraction stays right when the clock wraps round: a signal at -5 and a time of 5
    // give 10.
    const uint32_t silence = SubWorld->m_dwCurrentTime - static_cast<uint32_t>(m_SyncSignal);
    if (NpcSet->GetMapDisX(m_Index, player) >= kSightCells ||
        NpcSet->GetMapDisY(m_Index, player) >= kSightCells || silence > kSilentTicks) {
      leaveRegion();
      return;
    }
  }
  // A held character ends its tick here: no orders, no command, no next frame. A pending command
  // is kept for a later tick.
  if (m_ProcessState && m_CurrentLife >= 1 && ProcessState()) return;

  int free = 0;
  if (m_FreeForCommand) {
    if (IsPlayer()) Player[1].m_orders.carryOutNext();
    NpcAI->Activate(m_Index);
    // Read only after the orders and the AI have run, so a change they make to the flag counts in
    // this tick.
    free = m_FreeForCommand;
  }
  // Called even with 0, because a blow or a revival must get through to a character that is busy.
  ProcCommand(free);
  ProcStatus();

  if (m_Kind == NpcKind::kPlayer) {
    updateTransformation();
    if (IsPlayer()) {
      Player[1].confirmStanding();
      Player[1].SetNpcDamageAttrib();
      ReFullManaSkillEnhance(Player[1].m_nLeftSkill, Player[1].m_nLeftListIdx);
    }
  }
  // ProcStatus can reach OnDeath, which takes the character off the map, so the region is tested
  // again.
  if (m_RegionIdx >= 0) updateLook();
}

// The body follows what the record says.
void KNpc::updateLook() {
  m_DataRes.SetRideHorse(m_RideHorse);
  m_DataRes.ChangeFeature(m_ResType, m_HelmType, m_ArmorType, m_WeaponType, m_HorseType, m_PiFeng);
  m_DataRes.SetState(m_StateFlags.data(), *g_NpcResList);
  m_DataRes.SetSprState(m_TitleId2 > 0 ? m_TitleId2 : m_TitleId, *g_NpcResList);
  int x = 0, y = 0;
  GetMpsPos(&x, &y);
  m_DataRes.SetPos(m_Index, x, y, m_Height, IsPlayer(), 0);

  // Monsters and the two show kinds renew their own signal here, so silence adds up for them only
  // over ticks that do not get this far. For the other three kinds this method renews nothing.
  if (m_Kind != NpcKind::kPlayer && m_Kind != NpcKind::kCompanion && m_Kind != NpcKind::kDialog)
    m_SyncSignal = static_cast<int>(SubWorld->m_dwCurrentTime);
  if (m_ChatLen > 0 && IR_GetCurrentTime() - m_ChatTime >= kBubbleTime) {
    m_ChatText.clear();
    m_ChatLen = 0;
  }
}

// Holds one command at most; a newer one replaces it. ProcCommand carries it out later.
void KNpc::SendSerCommand(NPCCMD command, int p1, int p2, int p3) {
  // Fear refuses attacks, running and jumping, but lets Walk pass, which ProcessState needs for
  // its random steps.
  if (m_NormalState[NormalState::kFear].Time >= 1) {
    const int doing = static_cast<int>(command);  // commands have the numbers of what they lead to
    const bool isAttack = doing == Doing::kMagic || doing == Doing::kRunAttack || doing == Doing::kJumpAttack;
    if (isAttack || command == NPCCMD::Run || command == NPCCMD::Jump || command == NPCCMD::Skill) return;
  }
  m_Command = command;
  m_CommandParam = {p1, p2, p3};
}

void KNpc::ProcCommand(int free) {
  if (m_Command == NPCCMD::None || (free && m_RegionIdx < 0)) return;
  const bool isForced = m_Command == NPCCMD::Hurt || m_Command == NPCCMD::Revive;
  // The local player goes on instead: his command is taken below and, if he is not free, dropped.
  if (!free && !isForced && !IsPlayer())
    return;  // it stays pending; the player's own orders wait in PlayerOrders
  // Cleared before the handler runs, so that a command the handler itself sets is not wiped out
  // afterwards. The parameters are copied for the same reason.
  const NPCCMD command = std::exchange(m_Command, NPCCMD::None);
  const auto [p1, p2, p3] = m_CommandParam;
  if (command == NPCCMD::Hurt) return DoHurt(p1, p2, p3);
  if (command == NPCCMD::Revive) return standUp();
  if (!free) return;
  switch (command) {
    case NPCCMD::Stand: return DoStand();
    case NPCCMD::Walk: return Goto(p1, p2);
    case NPCCMD::Run: return RunTo(p1, p2);
    case NPCCMD::Jump: return JumpTo(p1, p2);
    case NPCCMD::Skill:
      if (const int slot = m_SkillList.FindSame(p1)) {
        SetActiveSkill(slot);
        return DoSkill(p2, p3);
      }
      return DoStand();
    case NPCCMD::Sit: return DoSit();
    // With the flag at 0 Activate asks neither orders nor AI, until something such as endAction or
    // standUp sets it again.
    case NPCCMD::StopAI: m_FreeForCommand = 0; return;
    case NPCCMD::Idle: return DoIdle();
    case NPCCMD::Teleport: return DoSpecial4(p1, p2);
    default: return;
  }
}

// Acts at once, without waiting for the character to be free; only Run is stored for ProcCommand.
void KNpc::ProcNetCommand(NPCCMD command, int p1, int p2, int p3) {
  switch (command) {
    case NPCCMD::Stand:
      DoStand();
      // DoStand leaves these flags alone, so they are set here to release a character that DoDeath
      // or DoRevive had locked.
      m_FreeForCommand = m_ProcessState = 1;
      return;
    case NPCCMD::Run: return SendSerCommand(command, p1, p2, p3);
    case NPCCMD::Sit: return DoSit();
    case NPCCMD::Hurt: return DoHurt(p1, p2, p3);
    case NPCCMD::Death: return DoDeath();
    case NPCCMD::Revive: return standUp();
    default: return;
  }
}

void KNpc::standUp() {
  if (IsPlayer()) {  // what was pressed before his death and since
    Player[1].m_orders.forgetAll();
    forgetTarget();
  }
  DoStand();
  m_FreeForCommand = m_ProcessState = 1;
  SetInstantSpr(1);
}

int KNpc::ProcessState() {
  if (m_RegionIdx < 0) return 0;
  if (m_Kind == NpcKind::kPlayer && m_LoopTick % 10 == 0) Player[1].m_ItemList.CheckBianShiItemTime();
  // One gain every ten ticks, capped: 99 with a gain of 5 gives the maximum of 100, not 104.
  if (m_LoopTick % 10 == 0)
    m_CurrentSpecialPoint = std::min(m_SpecialPointMax, m_CurrentSpecialPoint + m_SpecialPointRegen);
  if (m_LoopTick % 540 == 0) {
    m_GiveUpByAuto = 0;
    m_GiveUpById = 0;
  }
  if (int& fear = m_NormalState[NormalState::kFear].Time; fear >= 1 && IsPlayer()) {
    if (g_SubWorldSet->GetGameTime() % 10 == 0) {
      int x = 0, y = 0;
      GetMpsPos(&x, &y);
      SendSerCommand(NPCCMD::Walk, x + randomStep(m_Index), y + randomStep(m_Index));
    }
    --fear;
  }
  // The hold is decided before states age, and they age in held ticks too; otherwise a hold could
  // keep its own state from running out.
  const int held = showStates();
  ageStates();
  return held;
}

// Chooses the color of the body. 1: the state holds it in this tick.
int KNpc::showStates() {
  const auto isOn = [this](size_t state) { return m_NormalState[state].Time >= 1; };
  int shown = ShownState::kPlain, held = 0;
  if (isOn(NormalState::kFreeze)) {
    shown = ShownState::kFrozen;
    // Holds on odd ticks only, so a frozen character acts at half speed: of ticks 100 to 103 it
    // loses 101 and 103.
    held = static_cast<int>(SubWorld->m_dwCurrentTime & 1);
  }
  if (isOn(NormalState::kStun)) {
    SetSpecialSpr(kStunSprite);
    shown = ShownState::kStunned;
    held = 1;
  }
  // Later tests overwrite the color but not the hold: a character both stunned and poisoned looks
  // poisoned and still cannot act.
  if (isOn(NormalState::kPoison)) shown = ShownState::kPoisoned;
  if (isOn(NormalState::kHidden)) shown = ShownState::kHidden;
  if (isOn(NormalState::kConfusion)) {
    shown = ShownState::kConfused;
  } else if (isOn(NormalState::kBurn)) {
    shown = ShownState::kBurning;
  }
  m_ShownState = shown;
  return held;
}

void KNpc::ageStates() {
  for (KNode *next, *item = m_StateSkillList.GetHead(); item; item = next) {
    // Fetched first, because the node may be deleted below.
    next = item->GetNext();
    auto* const node = static_cast<KStateNode*>(item);
    if (m_IgnoreNegativeState > 0 && isNegative(*node)) node->m_LeftTime = 0;
    // A negative time marks a state that does not run out.
    if (node->m_LeftTime < 0) continue;
    // A time of 2 goes to 1, then 0, and the third pass ends the state. One with m_Keep goes from
    // 0 to -1 instead and stays.
    if (node->m_LeftTime > 0 || node->m_Keep) {
      --node->m_LeftTime;
      continue;
    }
    for (KMagicAttrib& attrib : node->m_State)
      if (attrib.Type) ModifyAttrib(m_Index, &attrib);
    delete node;
  }
}

// Returns 1 when the animation has run through, and starts it again: with 3 frames, on every third
// call. A count of 0 or 1 gives 1 each time.
int KNpc::WaitForFrame() {
  if (++m_CurFrame < m_FrameCount) return 0;
  m_CurFrame = 0;
  return 1;
}

void KNpc::ProcStatus() {
  switch (m_Doing) {
    case Doing::kStand:
      if (WaitForFrame()) standAction();
      return;
    case Doing::kWalk: WaitForFrame(); return ServeMove(m_CurrentWalkSpeed);
    case Doing::kRun: return runTick(0);
    case Doing::kJump:
      ServeJump(m_CurrentJumpSpeed);
      if (WaitForFrame()) endAction();
      return;
    case Doing::kMagic:
    case Doing::kAttack: return OnSkill();
    case Doing::kSit:
      // Stops at the last frame instead of starting again, so the character stays seated.
      if (m_CurFrame + 1 < m_FrameCount) ++m_CurFrame;
      return;
    case Doing::kHurt: return OnHurt();
    case Doing::kDeath: return OnDeath();
    case Doing::kBlurAttack: return OnSpecial1();
    case Doing::kThiefSkill: return OnSpecial2();
    case Doing::kRunAttack: return OnRunAttack();
    case Doing::kManyAttack: return OnManyAttack();
    case Doing::kJumpAttack: return OnJumpAttack();
    case Doing::kRevive: m_CurFrame = std::max(0, m_FrameCount - 1); return;
    case Doing::kDrag: return OnDrag();
    default: return;
  }
}

void KNpc::endAction() {
  DoStand();
  m_FreeForCommand = 1;
}

void KNpc::standAction() {
  if (m_FightMode) {
    m_Action = Motion::kFightStand;
  } else {
    m_Action = g_Random(6) == 1 ? Motion::kStand2 : Motion::kStand;
  }
}

void KNpc::DoStand() {
  m_DataRes.SetBlur(0);
  // Set even if it already stands, while the return below keeps the running animation from
  // restarting.
  m_FrameCount = m_StandFrames;
  m_SyncPeople = 0;
  if (m_Doing == Doing::kStand) return;
  m_Doing = Doing::kStand;
  m_CurFrame = 0;
  GetMpsPos(&m_DesX, &m_DesY);
  standAction();
  m_DataRes.StopSound();
}

void KNpc::DoSit() {
  if (m_RegionIdx < 0) return;
  m_SyncPeople = 0;
  if (m_Doing == Doing::kSit) return;
  m_Doing = Doing::kSit;
  m_Action = Motion::kSit;
  m_FrameCount = m_SitFrames;
  m_CurFrame = 0;
}

void KNpc::DoHurt(int frames, int x, int y) {
  m_DataRes.SetBlur(0);
  if (m_RegionIdx < 0 || m_Doing == Doing::kHurt || isGone(*this)) return;
  if (IsPlayer()) {
    Player[1].goOnAfterwards();
    notify(notice::Progress{});  // it ends a running progress bar
  }
  // At least one frame, so that a blow sent with 0 still has an end.
  m_FrameCount = std::max(1, frames);
  m_HurtDesX = x;
  m_HurtDesY = y;
  m_FreeForCommand = 0;
  m_Doing = Doing::kHurt;
  m_Action = Motion::kHurt;
  m_HurtHeight = std::max(0, m_Height);
  m_CurFrame = 0;
}

void KNpc::DoDeath() {
  if (m_RegionIdx < 0 || m_Doing == Doing::kDeath) return;
  if (IsPlayer()) {
    // Outside fight mode the local player does not die; he is left with 1 life.
    if (!m_FightMode) {
      m_CurrentLife = 1;
      return;
    }
    KItemList& items = Player[1].m_ItemList;
    items.SetMaskLock(0);
    m_BianShen = Item[items.m_EquipItem[static_cast<size_t>(Gear::Mask)]].BaseAttrib[0].Value[0];
  }
  m_AutoTargetMark = 0;
  m_DataRes.SetBlur(0);
  const bool showsLoss = m_Kind == NpcKind::kMonster || m_Kind == NpcKind::kCompanion;
  if (showsLoss && m_CurrentLife > 1) SetBlood(m_CurrentLife);  // a last 1 was shown with the blow
  m_FreeForCommand = m_ProcessState = 0;
  // Otherwise a blow still pending would be tried on the dead, since ProcCommand lets it through
  // without the free flag.
  m_Command = NPCCMD::None;
  m_Doing = Doing::kDeath;
  m_Action = Motion::kDeath;
  m_SyncPeople = 0;
  m_Height = 0;
  m_FrameCount = m_DeathFrames;
  m_CurFrame = 0;
  NpcAI->loseFriend(m_Index);
  KNpc& player = Npc[Player[1].m_nNpcIndex];
  if (player.m_TargetNpc == m_Index) player.m_TargetNpc = 0;
  m_Gold.ClientClearState();
  if (IsPlayer() && Player[1].m_cTeam.m_nFlag) KPlayer::LeaveTeam();
}

void KNpc::OnDeath() {
  if (!WaitForFrame()) return;
  // WaitForFrame has just gone back to 0; the last frame keeps the body lying. It also makes the
  // next call finish at once, so a companion comes through here every tick, which is why its
  // corpse index is cleared below.
  m_CurFrame = std::max(0, m_FrameCount - 1);
  m_FreeForCommand = 0;
  int x = 0, y = 0;
  GetMpsPos(&x, &y);
  const int corpse = ObjSet->ClientAdd(0, m_CorpseIdx, 0, m_Dir, 0, x, y, {});
  if (m_Kind == NpcKind::kCompanion) {
    m_CorpseIdx = 0;  // it lies there for a while, but leaves only one
    return;
  }
  if (m_Gold.GetGoldType() <= GoldType::kLastBlue) DoRevive();
  if (m_Kind == NpcKind::kPlayer) return;
  if (corpse > 0) Object_[corpse].Remove(0, 0);
  const int slot = m_Index;
  leaveRegion();
  NpcSet->Remove(slot, 1);
}

void KNpc::DoRevive() {
  if (m_RegionIdx < 0) return;
  m_DataRes.SetBlur(0);
  m_SyncPeople = 0;
  // The states are cleared and the box opened only on entry, so a repeated call does not announce
  // the death twice.
  if (m_Doing != Doing::kRevive) {
    m_Doing = Doing::kRevive;
    m_FreeForCommand = m_ProcessState = 0;
    ClearStateSkillEffect();
    ClearNormalState();
    if (IsPlayer()) {
      std::string text = coreText("MSG_NPC_DEATH");
      if (const size_t place = text.find("%s"); place != std::string::npos) text.replace(place, 2, m_Name);
      notify(notice::Text{{.text = text, .kind = 2, .subKind = 3}});  // opens the box that revives
      KPlayerPK::ApplySetNormalPKState(0);
    }
  }
  m_FrameCount = m_DeathFrames;
  m_Action = Motion::kDeath;
}

void KNpc::DoDrag(int frames, int x, int y) {
  if (m_RegionIdx < 0 || m_Doing == Doing::kDeath || m_Doing == Doing::kDrag) return;
  int ownX = 0, ownY = 0;
  GetMpsPos(&ownX, &ownY);
  // A negative direction means none was found, and the old one stays.
  if (const int dir = g_GetNewDirIndex(ownX - x, ownY - y); dir >= 0) m_Dir = dir;
  m_FreeForCommand = 0;
  m_CurFrame = 0;
  m_DesX = x;
  m_DesY = y;
  m_FrameCount = frames < 2 ? 1 : frames;
  m_Doing = Doing::kDrag;
  m_Action = Motion::kHurt;
}

void KNpc::OnDrag() {
  int x = 0, y = 0;
  GetMpsPos(&x, &y);
  // Never below 1, which keeps the division below from dividing by zero.
  const int left = std::max(1, m_FrameCount - m_CurFrame);
  // Speeds are in 1/1024 of a map unit. The rest of the way is shared among the ticks left: 100
  // units in 4 ticks give 25600, or 25 units. Because it is worked out anew each tick, rounding is
  // made up, and the last tick takes all that remains.
  MovePos((m_DesX - x) * 1024 / left, (m_DesY - y) * 1024 / left);
  if (WaitForFrame()) endAction();
}
