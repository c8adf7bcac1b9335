// One missile of a skill: how it is created and timed, and the skills that it casts in flight.
#include <algorithm>
#include <cstdlib>

#include "core/Random.h"
#include "older/world/figures/KNpc.h"
#include "older/world/map/Directions.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/map/KSubWorldSet.h"
#include "older/world/map/MapGeometry.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KMissle.h"
#include "older/world/skills/KMissleSet.h"
#include "older/world/skills/KSkillManager.h"
#include "older/world/skills/SkillAttribute.h"
#include "older/world/skills/Volley.h"

namespace {

// A missile whose event launches missiles of the same kind would go on for ever.
constexpr int kMostGenerations = 8;
// OnMissleEvent raises it for the length of one cast, and CreateMissle copies it into each missile
// made meanwhile.
int g_generation = 0;  // of missiles that are created now; 0: by a character

// Zero and negative ranges give 0; cast to unsigned, a negative one would become a huge range.
int random(int n) { return n > 0 ? static_cast<int>(g_Random(static_cast<uint32_t>(n))) : 0; }

}  // namespace

// Launches one missile, or casts the child skill if this isn't a base skill. The result tells
// CastWall and CastSpread whether to move on to the next place. A point with a negative coordinate
// fails alone and doesn't end the volley, since later ones may lie on the map.
bool Volley::launch(int x, int y, int index, int dir, const Vector* flight) {
  if (x < 0 || y < 0) return false;
  if (!m_skill.BaseSkill) return castChild(x, y, index);
  const int slot = missile(x, y, index, dir);
  if (!slot) return false;
  KMissle& m = Missle[slot];
  // An explicit flight wins over the direction table. Without one, only the three kinds listed
  // below get their vector from m_Dir.
  if (flight) {
    m.m_DirX = flight->x;
    m.m_DirY = flight->y;
  } else if (m.m_MoveKind == MissleMove::kLine || m.m_MoveKind == MissleMove::kHoming ||
             m.m_MoveKind == MissleMove::kReturn) {
    m.m_DirX = g_nCos[static_cast<size_t>(m.m_Dir)];
    m.m_DirY = g_nSin[static_cast<size_t>(m.m_Dir)];
  }
  ++m_count;
  return true;
}

// Sends a missile along an exact vector and works out beforehand when it arrives, from the
// distance and its speed.
bool Volley::launchStraight(int x, int y, int dir, Vector flight, int targetX, int targetY) {
  if (!m_skill.BaseSkill) return castChild(0, 0, 0);
  const int slot = missile(x, y, 0, dir);
  if (!slot) return false;
  KMissle& m = Missle[slot];
  const int distance = KSubWorld::GetDistance(x, y, targetX, targetY);
  if (m.m_MoveKind == MissleMove::kArc) {  // comes down at the target
    // The next line divides by the speed, so an arc needs a positive one.
    if (m.m_Speed <= 0) m.m_Speed = 4;
    // The rise is matched to the flight time: distance 400 at speed 20 takes 20 frames, and with
    // m_Zacc 2 the starting speed is 2 * 19 / 2 = 19.
    m.m_Zspeed = m.m_Zacc * (distance / m.m_Speed - 1) / 2;
  }
  m.m_Straight = 1;
  // With start frame 5, distance 400 and speed 20 it arrives at frame 25. The end allows for
  // crossing one more cell and two spare frames. A missile without speed arrives at its start
  // frame and ends two frames later.
  m.m_ArriveTime = m.m_StartFrame + (m.m_Speed ? distance / m.m_Speed : 0);
  m.m_EndTime = m.m_ArriveTime + (m.m_Speed ? map::kCell / m.m_Speed : 0) + 2;
  if (m.m_MoveKind == MissleMove::kLine || m.m_MoveKind == MissleMove::kHoming ||
      m.m_MoveKind == MissleMove::kArc) {
    m.m_DirX = flight.x;
    m.m_DirY = flight.y;
  }
  ++m_count;
  return true;
}

// Reserves a slot and fills it, returning 0 on failure. An owner outside any map ends the whole
// volley through m_over, while a failed Add costs only this missile.
int Volley::missile(int x, int y, int index, int dir) {
  const KNpc& owner = Npc[m_who.nOwnerNpc];
  if (owner.m_SubWorldIdx < 0) {
    m_over = true;
    return 0;
  }
  const int slot = MissleSet->Add(owner.m_SubWorldIdx, x, y);
  if (slot < 1) return 0;
  KMissle& m = Missle[slot];
  m.m_Dir = m.m_StartDir = normalDirection(dir);
  // Has to come before the life time is extended below, because it sets the life time from the
  // template and the skill.
  m_skill.CreateMissle(m_who.nOwnerNpc, m_skill.ChildSkillId, slot);
  m.m_Launcher = m_who.nOwnerNpc;
  // The slot of a character can be taken by another one later; OnMissleEvent and aimAt compare
  // this ID to notice it.
  m.m_LauncherId = owner.m_ID;
  m.m_FollowTarget = m_who.nFollowNpc;
  m.m_ParentMissle = m_who.nSourceMissile;
  m.m_LaunchTime = static_cast<int>(g_SubWorldSet->GetGameTime());
  m.m_ResponseSkill = m_skill.SkillId;
  m.m_EnChance = m_skill.m_nEnChance;
  m.m_Extra = m_extra;
  m.m_StartFrame = m_who.nDelay + m_skill.GetMissleGenerateTime(index);
  // The wait before the start counts as life time, so it is added to keep the flight itself at
  // full length.
  m.m_LifeTime += m.m_StartFrame;
  m.m_LaunchX = x;
  m.m_LaunchY = y;
  m.m_MagicFlag = !m_skill.IsPhysical();
  return slot;
}

// Casts the child skill in place of a missile, with the delay this index would have had. If a
// missile started the volley, that missile is also the launcher of the child; otherwise the owner
// is. Without a child id no further index could succeed, so the volley ends. A child level below 1
// means the level of this skill.
bool Volley::castChild(int x, int y, int index) {
  if (m_skill.ChildSkillId < 1) {
    m_over = true;
    return false;
  }
  const KSkill* const child = g_SkillManager->ordinary(
      m_skill.ChildSkillId, m_skill.ChildSkillLevel < 1 ? m_skill.m_nLevel : m_skill.ChildSkillLevel);
  if (!child) return false;
  const bool byMissile = m_who.nSourceMissile != 0;
  m_count += child->Cast(byMissile ? m_who.nSourceMissile : m_who.nOwnerNpc, x, y,
                         m_who.nDelay + m_skill.GetMissleGenerateTime(index),
                         byMissile ? m_who.eSourceType : m_who.eOwnerType, m_extra);
  return true;
}

// Works in layers: the template first, then the skill's settings, then m_MissileProps, which can
// replace values of the template. Changing the order changes which one wins. An index out of range
// leaves the missile untouched.
void KSkill::CreateMissle(int launcher, int templateId, int missile) const {
  if (launcher < 1 || templateId < 1 || templateId >= KMisslesLib::kSize || missile < 1) return;
  KMissle& m = Missle[missile];
  m.take(g_MisslesLib[templateId]);
  m.m_Generation = g_generation;
  m.m_SkillLevel = m_nLevel;
  m.m_VanishEvent = VanishedEvent;
  m.m_StartEvent = StartEvent;
  m.m_CollideEvent = CollideEvent;
  m.m_FlyEvent = SkillSettings::FlyEvent;
  m.m_FlyEventTime = FlyEventTime;
  m.m_NoHitScan = ClientSend;
  m.m_MustBeHit = MustBeHit;
  m.m_ModifyLifeTime = IsMelee;
  m.m_ByMissle = ByMissle;
  m.m_TargetSelf = TargetSelf == 1;
  m.m_LauncherBound = StopWhenMove;
  m.m_FollowLauncher = HeelAtParent;
  m.m_UseAR = IsUseAR;
  m.m_DoHurt = DoHurt;
  m.m_RelationMask = m_nTargetMask;
  m.m_MaxShadowNum = MaxShadowNum;
  m.m_NeedShadow = NeedShadow;
  // Only a missile bound to its launcher's place needs to know where the launcher stood.
  if (StopWhenMove) Npc[launcher].GetMpsPos(&m.m_LauncherX, &m.m_LauncherY);
  m.m_Res.Init();
  m.DoWait();
  for (const KMagicAttrib& a : m_MissileProps) {
    switch (a.Type) {
      case SkillAttribute::kMoveKind: m.m_MoveKind = a.Value[0]; break;
      case SkillAttribute::kSpeed: m.m_Speed = a.Value[0]; break;
      case SkillAttribute::kLifeTime: m.m_LifeTime = a.Value[0]; break;
      case SkillAttribute::kHeight: m.m_MissleHeight = a.Value[0]; break;
      case SkillAttribute::kDamageRange: m.m_DmgRange = a.Value[0]; break;
      case SkillAttribute::kMissRate: m.m_MissRate = a.Value[0]; break;
      case SkillAttribute::kHitCount: m.m_MaxHitCount = a.Value[0]; break;
      default: break;
    }
  }
  // Comes after the loop, so that the launcher's changes apply to the speed or life time that the
  // skill finally set. Melee skills change the life time, all others the speed.
  if (IsMelee) {
    m.m_LifeTime = KNpc::ModifyMissleLifeTime(m.m_LifeTime);
  } else {
    m.m_Speed = Npc[launcher].ModifyMissleSpeed(m.m_Speed);
  }
}

// Gives the frame in which missile number index starts. With WaitTime 10 and step 4, index 3
// starts at 14 in mode 1 and at 22 in mode 2. Mode 5 starts from the middle outwards: of 5
// missiles, index 2 starts at 10 and indexes 0 and 4 at 18.
int KSkill::GetMissleGenerateTime(int index) const {
  const int step = MslsGenerateData;
  switch (MslsGenerate) {
    case 1: return WaitTime + step;
    case 2: return WaitTime + index * step;
    case 3: return WaitTime + index * step + (random(2) ? random(step) : -random(step / 2));
    case 4: return WaitTime + random(step);
    case 5: return WaitTime + (ChildSkillNum > 1 ? step * std::abs(index - ChildSkillNum / 2) : 0);
    default: return WaitTime;
  }
}

int KSkill::CastExtractiveLineMissle(const TOrdinSkillParam& who, int dir, int cx, int cy, int vx, int vy,
                                     int tx, int ty, int extra) const {
  if (!Npc->isSlot(who.nOwnerNpc)) return 0;
  Volley volley(*this, who, extra);
  volley.launchStraight(cx, cy, dir, {vx, vy}, tx, ty);
  return volley.count();
}

// Casts the skill tied to an event of a missile, provided its launcher is still the same
// character, on the same map and in a region. Returns 1 once the cast was made, whether or not it
// produced missiles.
int KSkill::OnMissleEvent(unsigned short kind, KMissle* missile) const {
  if (!missile || missile->m_SlotIndex < 1 || !Npc->isSlot(missile->m_Launcher)) return 0;
  const KNpc& launcher = Npc[missile->m_Launcher];
  if (launcher.m_Index < 1 || launcher.m_ID != missile->m_LauncherId ||
      launcher.m_SubWorldIdx != missile->m_SubWorldIdx || launcher.m_RegionIdx < 0)
    return 0;

  struct Event {
    int isOn, skill;
  };
  // Indexed by kind: 1 start, 2 flight, 3 collision, 4 vanishing. The empty first entry makes kind
  // 0 do nothing.
  const Event events[] = {{},
                          {StartEvent, StartSkillId},
                          {SkillSettings::FlyEvent, FlySkillId},
                          {CollideEvent, CollidSkillId},
                          {VanishedEvent, VanishedSkillId}};
  // Event level 0 switches events off, while a negative one means the level of this skill.
  if (kind >= std::size(events) || !events[kind].isOn || events[kind].skill < 1 || EventSkillLevel == 0)
    return 0;
  const KSkill* const skill =
      g_SkillManager->ordinary(events[kind].skill, EventSkillLevel < 0 ? m_nLevel : EventSkillLevel);
  if (!skill || skill->GetSkillStyle() != SkillStyle::kMissiles) return 0;
  // A character's missile is generation 0 and its events create generation 1; generation 8 still
  // flies but launches nothing more.
  if (missile->m_Generation >= kMostGenerations) return 0;

  int x = 0, y = 0;
  if (ByMissle) {
    missile->GetMpsPos(&x, &y);
  } else {
    launcher.GetMpsPos(&x, &y);
  }
  // The old value is kept and put back, so a cast nested in another doesn't change the generation
  // of missiles the outer one has yet to create.
  const int outer = std::exchange(g_generation, missile->m_Generation + 1);
  skill->CastMissles(ByMissle ? missile->m_SlotIndex : missile->m_Launcher, x, y, 0,
                     ByMissle ? LauncherMissile : LauncherNpc, 0);
  g_generation = outer;
  return 1;
}
