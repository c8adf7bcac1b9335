// What a missile does in each tick. It hurts nobody: the server decides that. It shows where it hits, and its
// skill may launch others there.
#include <algorithm>
#include <cstdlib>

#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/figures/NpcFields.h"
#include "older/world/map/Cells.h"
#include "older/world/map/Directions.h"
#include "older/world/map/KRegion.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KMissle.h"
#include "older/world/skills/KMissleSet.h"
#include "older/world/skills/KSkill.h"
#include "older/world/skills/KSkillManager.h"
#include "older/world/skills/KSkillSpecial.h"

namespace {

constexpr int kLosesTarget = 31;  // map units from it
constexpr int kFastest = 32;      // map units a tick
constexpr int kFliesOver = 20;    // above this height it hits nobody
constexpr int kAimsAgain = 8;     // ticks in between
constexpr int kCircleRadius = 30, kSpiralRadius = 50;

// Looks for an effect tied to a character in the missile's own list. ProcessCollision makes such
// effects on those it hits, and DoCollision then leaves out the vanishing effect.
bool showsHit(const KMissle& missile) {  // at a character
  for (const KNode* node = missile.m_Res.m_SpecialList.GetHead(); node; node = node->GetNext())
    if (static_cast<const KSkillSpecialNode*>(node)->m_Special.m_nNpc) return true;
  return false;
}

}  // namespace

// Looks up m_ResponseSkill at the missile's level and calls the given KSkill method on it with
// this missile. If the manager has no such skill, nothing happens.
void KMissle::callSkill(Event event) {
  if (KSkill* const skill = g_SkillManager->ordinary(m_ResponseSkill, m_SkillLevel)) (skill->*event)(this);
}

// One tick: check launcher and target, end a life that is over, start the flight when its frame
// comes, fly, place in the scene, count the frame. The result is 1 if the tick got past the
// launcher check, even if the missile vanished in it.
int KMissle::Activate() {
  if (m_SlotIndex < 1 || m_RegionIdx < 0) return 0;
  // Made by vanishWithEffect: it just plays its effects and goes when they have ended. It returns
  // before the launcher check, so it outlives its launcher.
  if (m_OnlyShown) {
    m_Res.dropEndedEffects();
    if (m_Res.m_SpecialList.IsEmpty()) {
      Remove();
    } else {
      placeInScene();
    }
    return 0;
  }
  const KNpc& launcher = Npc[m_Launcher];
  // The slot number is not enough, as another character may have taken the slot since; so the id
  // is compared too.
  if (m_Launcher < 1 || launcher.m_ID != m_LauncherId || launcher.m_SubWorldIdx != m_SubWorldIdx ||
      launcher.m_RegionIdx < 0) {
    DoVanish();
    return 0;
  }
  int x = 0, y = 0;
  if (Npc->isSlot(m_FollowTarget)) {
    const KNpc& target = Npc[m_FollowTarget];
    int tx = 0, ty = 0;
    GetMpsPos(&x, &y);
    target.GetMpsPos(&tx, &ty);
    // With m_FollowKind 0 the target is also lost by distance: at 30 map units it is kept, at 31
    // it is dropped. A missile without a target flies on in its last direction.
    if (target.m_SubWorldIdx != launcher.m_SubWorldIdx || isGone(target) || target.m_RegionIdx < 0 ||
        (!m_FollowKind && KSubWorld::GetDistance(x, y, tx, ty) >= kLosesTarget))
      m_FollowTarget = 0;
  }
  // Every step below can end the missile, also through the skill's events. isFreed is therefore
  // asked before each further step, or a missile that is gone would be moved and placed again.
  const int slot = m_SlotIndex;
  const auto isFreed = [&] { return m_SlotIndex != slot || m_Status == MissleVanishes; };
  // Frames are counted from the launch, waiting included. With m_StartFrame 5 and m_LifeTime 25
  // the flight has at most the frames 5 to 24.
  if (m_CurrentFrame >= m_LifeTime && m_Status != MissleCollides) {
    if (m_AutoExplode) {
      ProcessCollision();
      if (m_CollideEvent) callSkill(&KSkill::Collidsion);
    }
    DoVanish();
  }
  if (!isFreed() && m_CurrentFrame == m_StartFrame) {
    if (PrePareFly()) {
      DoFly();
    } else {
      DoVanish();
    }
  }
  if (!isFreed() && m_Status == MissleFlies) {
    OnFly();
    // A time of 0 ends the missile in its first tick of flight and is never used as a divisor.
    // Otherwise the event recurs, counted from the start: with start 5 and time 10 it is due in
    // frames 15, 25 and so on, and in 5 itself if the missile already flies then.
    if (!isFreed() && m_FlyEvent) {
      if (m_FlyEventTime == 0) {
        DoVanish();
      } else if ((m_CurrentFrame - m_StartFrame) % m_FlyEventTime == 0) {
        callSkill(&KSkill::FlyEvent);
      }
    }
  }
  if (isFreed()) return 1;
  placeInScene();
  ++m_CurrentFrame;
  return 1;
}

// Only what is in the scene is painted.
void KMissle::placeInScene() {
  int x = 0, y = 0;
  GetMpsPos(&x, &y);
  g_ScenePlace->MoveObject(SceneObject::kMissile, m_SlotIndex, x, y, m_Height, m_SceneNode,
                           SceneLayer::kObjects);
}

int KMissle::DoWait() {
  m_Status = MissleWaits;
  int x = 0, y = 0;
  GetMpsPos(&x, &y);
  return CreateSpecialEffect(MissleWaits, x, y, m_Height, 0);
}

// Last check and correction before the flight; 0 makes Activate end the missile.
int KMissle::PrePareFly() {
  // Halfway through the flight, not the whole life: start 10 and life 50 turn at 10 + 40 / 2 = 30.
  if (m_MoveKind == MissleMove::kReturn) m_TurnFrame = m_StartFrame + (m_LifeTime - m_StartFrame) / 2;
  int x = 0, y = 0;
  Npc[m_Launcher].GetMpsPos(&x, &y);
  // Any value of m_LauncherBound demands here that the launcher has not moved; OnFly goes on
  // checking only for 2.
  if (m_LauncherBound && (x != m_LauncherX || y != m_LauncherY)) return 0;
  if (!m_FollowLauncher) return 1;
  if (m_ParentMissle) {
    // The parent's slot may hold another missile by now, so one from a different launcher stops
    // the start.
    if (Missle[m_ParentMissle].m_LauncherId != m_LauncherId) return 0;
    Missle[m_ParentMissle].GetMpsPos(&x, &y);
  }
  int ownX = 0, ownY = 0;
  GetMpsPos(&ownX, &ownY);
  CellPlace place;
  // Shifts the missile by as much as its launcher or parent has moved since the launch. Launched
  // from x 100 with its own x 130, it starts at 140 if the launcher now stands at 110.
  SubWorld->Mps2Map(x + ownX - m_LaunchX, y + ownY - m_LaunchY, place.region, place.x, place.y, place.offsetX,
                    place.offsetY);
  if (m_SubWorldIdx < 0 || place.region < 0) return 0;
  goTo(place);
  return 1;
}

// Takes a place whose cell and offset are already carried into the right region. The sub world is
// told of a change of region, with the old and the new one, so the old one must be kept before it
// is overwritten.
void KMissle::goTo(const CellPlace& place) {
  const int oldRegion = std::exchange(m_RegionIdx, place.region);
  m_MapX = place.x;
  m_MapY = place.y;
  m_OffX = place.offsetX;
  m_OffY = place.offsetY;
  if (oldRegion != m_RegionIdx) SubWorld->MissleChangeRegion(oldRegion, m_RegionIdx, m_SlotIndex);
}

// The collision is tested at the place reached in the tick before, and only then does the missile
// move on.
void KMissle::OnFly() {
  if (m_LauncherBound == 2) {
    int x = 0, y = 0;
    Npc[m_Launcher].GetMpsPos(&x, &y);
    if (x != m_LauncherX || y != m_LauncherY) return vanishWithEffect();
  }
  if (SubWorld->TestBarrierMin(m_RegionIdx, m_MapX, m_MapY, m_OffX, m_OffY, 0, 0) == 1)
    return vanishWithEffect();
  if (m_SubWorldIdx < 0) return DoVanish();
  m_Speed = std::min(m_Speed, kFastest);
  // m_MissleHeight counts in 1024ths of m_Height. Height 2048, speed 512 and acceleration 256 give
  // 2560 with speed 256 in the next tick, so m_Height is 2. Without m_Zacc the height stays and
  // m_Zspeed has no effect.
  if (m_Zacc) {
    m_MissleHeight = std::max(m_MissleHeight + m_Zspeed, 0);
    m_Zspeed -= m_Zacc;
    m_Height = m_MissleHeight / 1024;
  }
  // -1 means the ground or no region, not a character.
  if (FsCheckCollision() == -1) {
    if (m_AutoExplode) ProcessCollision();
    return vanishWithEffect();
  }
  // DoCollision may have ended the missile within the check above.
  if (m_Status == MissleFlies) move();
}

void KMissle::move() {
  const bool hasTarget = Npc->isSlot(m_FollowTarget);
  switch (m_MoveKind) {
    case MissleMove::kLine:
    case MissleMove::kArc:
      if (hasTarget && m_FollowKind) home();
      break;
    case MissleMove::kHoming:
      if (hasTarget) home();
      break;
    case MissleMove::kStraight: break;
    // Turns once, with m_MoveCounter as the mark that it has. Both the direction index and the
    // vector must be reversed, since the step uses only the vector.
    case MissleMove::kReturn:
      if (!m_MoveCounter && m_CurrentFrame >= m_TurnFrame) {
        m_MoveCounter = 1;
        m_Dir = normalDirection(m_Dir + kDirections / 2);
        m_DirX = -m_DirX;
        m_DirY = -m_DirY;
      }
      break;
    case MissleMove::kCircle:
    case MissleMove::kSpiral: return circle();
    default: return;  // stays
  }
  // The direction is in 1024ths, so the product is already in the unit of m_OffX and m_OffY.
  if (!CheckBeyondRegion(m_DirX * m_Speed, m_DirY * m_Speed)) DoVanish();
}

void KMissle::home() {
  // Eight calls pass without a change and the ninth aims, so the missile flies curves instead of
  // sticking to its target.
  if (m_MoveCounter++ < kAimsAgain) return;
  m_MoveCounter = 0;
  int x = 0, y = 0, tx = 0, ty = 0;
  GetMpsPos(&x, &y);
  Npc[m_FollowTarget].GetMpsPos(&tx, &ty);
  const int distance = KSubWorld::GetDistance(x, y, tx, ty);
  // On the very place of the target there is no direction, and the division below would be by
  // zero.
  if (!distance) return;
  // A unit vector in 1024ths: 30 and 40 units away at distance 50 give 614 and 819.
  m_DirX = (tx - x) * 1024 / distance;
  m_DirY = (ty - y) * 1024 / distance;
  m_StartDir = m_Dir = std::max(g_GetNewDirIndex(tx - x, ty - y), 0);
}

// Moves along the chord between two neighbouring directions, a and the one before it, b. m_Dir, a
// quarter turn further, is the direction along the circle.
void KMissle::circle() {
  const bool spirals = m_MoveKind == MissleMove::kSpiral;
  m_Dir = normalDirection(m_CircleDir + kDirections / 4);
  const auto a = static_cast<size_t>(m_CircleDir), b = static_cast<size_t>(normalDirection(m_CircleDir - 1));
  // With m_Param2 0 the missile is first put back beside the launcher in each tick, then moved by
  // the chord. Otherwise the chords add up from where the missile is.
  if (!m_Param2) {  // round the launcher, wherever it goes
    const KNpc& launcher = Npc[m_Launcher];
    const int radius = spirals ? 0 : kCircleRadius;
    CellPlace place{launcher.m_RegionIdx, launcher.m_MapX, launcher.m_MapY,
                    launcher.m_OffX + radius * (g_nCos[a] + g_nCos[b]),
                    launcher.m_OffY + radius * (g_nSin[a] + g_nSin[b])};
    if (!carryOffset(place)) return DoVanish();
    goTo(place);
  }
  // The spiral's factor grows with the frame: speed 10 in frame 20 gives 10 + 20 + 50 = 80, while
  // a circle keeps 10 + 30 = 40.
  const int chord = m_Speed + (spirals ? m_CurrentFrame + kSpiralRadius : kCircleRadius);
  const int dx = (g_nCos[a] - g_nCos[b]) * chord, dy = (g_nSin[a] - g_nSin[b]) * chord;
  m_CircleDir = normalDirection(m_CircleDir + (m_Param1 ? 1 : -1));
  if (!CheckBeyondRegion(dx, dy)) DoVanish();
}

// Moves by a step in 1024ths of a map unit. 0 means that the missile has not moved, because it has
// no region, the step is longer than a cell on one axis or the place cannot be carried into a
// region; the callers then end it.
int KMissle::CheckBeyondRegion(int dx, int dy) {
  constexpr int kLongest = map::kCell * 1024;
  if (m_RegionIdx < 0) return 0;
  if (!dx && !dy) return 1;
  if (std::abs(dx) > kLongest || std::abs(dy) > kLongest) return 0;
  CellPlace place{m_RegionIdx, m_MapX, m_MapY, m_OffX + dx, m_OffY + dy};
  if (!carryOffset(place)) return 0;
  goTo(place);
  return 1;
}

// -1 is the ground or no region, 0 nothing, 1 a character. Heights from 1 to 20 can hit, from 21
// on the missile passes over.
int KMissle::FsCheckCollision() {
  if (!Npc->isSlot(m_Launcher) || m_SubWorldIdx != 0) return 0;
  if (m_Height < 1) return -1;
  if (m_Height > kFliesOver) return 0;
  if (m_RegionIdx < 0) return -1;
  if (m_CollidRange == 1) {
    const int target = CheckNearestCollision();
    if (target < 1) return 0;
    // The character may stand in a neighbouring cell, which a range of 1 round the missile's own
    // cell would miss; so its cell becomes the centre.
    if (m_DmgRange == 1) {
      const KNpc& npc = Npc[target];
      ProcessCollision(m_Launcher, npc.m_RegionIdx, npc.m_MapX, npc.m_MapY, 1, m_RelationMask);
    } else {
      ProcessCollision();
    }
    // A missile in a straight line touches the same character for several ticks. The effect is
    // shown again, but DoCollision, and with it the collide event, is left out.
    if (target == m_LastHitNpc) return 1;  // still the same one
    if (m_MoveKind == MissleMove::kLine) m_LastHitNpc = target;
    DoCollision();
    return 1;
  }
  // Searches a square of 2 * range + 1 cells a side: 0 is the missile's own cell, 2 gives 25
  // cells. The first character found ends the search.
  for (int i = -m_CollidRange; i <= m_CollidRange; ++i) {
    for (int j = -m_CollidRange; j <= m_CollidRange; ++j) {
      CellPlace cell{m_RegionIdx, m_MapX + i, m_MapY + j};
      if (!carryCell(cell) || !targetInCell(cell, m_Launcher, m_RelationMask)) continue;
      ProcessCollision();
      DoCollision();
      return 1;
    }
  }
  return 0;
}

// Takes the first character in the order of the loops, from the cell at -1, -1 on; distances are
// not compared.
int KMissle::CheckNearestCollision() const {
  for (int i = -1; i <= 1; ++i) {
    for (int j = -1; j <= 1; ++j) {
      CellPlace cell{m_RegionIdx, m_MapX + i, m_MapY + j};
      if (!carryCell(cell)) continue;
      if (const int target = targetInCell(cell, m_Launcher, m_RelationMask)) return target;
    }
  }
  return 0;
}

int KMissle::ProcessCollision() {
  return m_NoHitScan ? 0
                     : ProcessCollision(m_Launcher, m_RegionIdx, m_MapX, m_MapY, m_DmgRange, m_RelationMask);
}

int KMissle::ProcessCollision(int launcher, int region, int cellX, int cellY, int range, int relationMask) {
  if (!Npc->isSlot(launcher) || range < 1 || region < 0 || region >= map::kRing ||
      Npc[launcher].m_SubWorldIdx != 0)
    return 0;
  int count = 0;
  // Half the range, rounded down, on each side: 1 covers one cell, 2 and 3 both cover 3 by 3.
  for (int i = -(range / 2); i <= range / 2; ++i) {
    for (int j = -(range / 2); j <= range / 2; ++j) {
      CellPlace cell{region, cellX + i, cellY + j};
      const int target = carryCell(cell) ? targetInCell(cell, launcher, relationMask) : 0;
      if (!target) continue;
      int x = 0, y = 0;
      Npc[target].GetMpsPos(&x, &y);
      CreateSpecialEffect(MissleCollides, x, y, m_Height, target);
      // The count is at least 1 here, so an m_MaxHitCount of 0 sets no limit.
      if (++count == m_MaxHitCount) return count;
    }
  }
  return count;
}

void KMissle::DoCollision() {
  if (m_Status == MissleCollides) return;
  // The event comes first, as the missile may be gone after the lines below.
  if (m_CollideEvent) callSkill(&KSkill::Collidsion);
  if (m_ColVanish && showsHit(*this)) return DoVanish();
  if (m_ColVanish) return vanishWithEffect();
  // A missile that flies on shows one effect where it is, unless others are still running; this
  // keeps them from piling up tick after tick.
  if (m_Res.m_SpecialList.IsEmpty()) {
    int x = 0, y = 0;
    GetMpsPos(&x, &y);
    CreateSpecialEffect(MissleCollides, x, y, m_Height, 0);
  }
  m_Status = MissleFlies;
}

// The missile's own effects end with it, so the last one belongs to a missile that only shows it.
void KMissle::vanishWithEffect() {
  int x = 0, y = 0;
  GetMpsPos(&x, &y);
  // Without an image for vanishing no second missile is needed. Add may also give no slot, and
  // then the missile just vanishes.
  const int slot = m_Res.entry(MissleVanishes).image.empty() ? 0 : MissleSet->Add(m_SubWorldIdx, x, y);
  if (slot > 0) {
    KMissle& effect = Missle[slot];
    effect.m_OnlyShown = true;
    effect.m_Launcher = m_Launcher;
    effect.m_Height = m_Height;
    effect.m_StartDir = m_StartDir;
    effect.m_Res.m_Entries = m_Res.m_Entries;
    effect.CreateSpecialEffect(MissleVanishes, x, y, m_Height, 0);
  }
  DoVanish();
}

// The skill's event runs before the status changes and Remove is called, so it still finds the
// missile at its place. A repeated call returns at once, so the event is not fired twice.
void KMissle::DoVanish() {
  if (m_Status == MissleVanishes) return;
  m_VanishFrame = m_CurrentFrame;
  if (m_VanishEvent) callSkill(&KSkill::Vanish);
  m_Status = MissleVanishes;
  m_Res.m_Ended = 1;
  Remove();
}

int KMissle::GetOffsetAxis(int subWorld, int region, int cellX, int cellY, int dx, int dy, int& outRegion,
                           int& outCellX, int& outCellY) {
  CellPlace cell{region, cellX + dx, cellY + dy};
  // On failure the region stays -1 and the two cell numbers are left as they were; callers must
  // test the region or the result first.
  outRegion = -1;
  if (subWorld != 0 || region < 0 || region >= map::kRing || !carryCell(cell)) return 0;
  outRegion = cell.region;
  outCellX = cell.x;
  outCellY = cell.y;
  return 1;
}
