// Where a character goes, and which cells of the map it occupies.
#include <cmath>

#include "older/world/figures/KNpc.h"
#include "older/world/map/Cells.h"
#include "older/world/map/Directions.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"

namespace {

// Moves characters by walking, running, jumping and knock-backs, and keeps the map's record of who
// stands where in step. Goto, RunTo and JumpTo set a destination and a state; ServeMove, ServeJump
// and OnHurt then work out the next place as a Step, which carries offsets over into cells and
// regions, and hand it to occupy. That one releases the old cell, takes the new one and reports a
// change of region, while SetPos does the same for a character that may be in no region yet.
// Characters with m_ClientOnly are not counted in cells, so the flag must not change without the
// count.
constexpr int kCellOffsets = map::kCell * 1024;  // the offsets of one cell
// A jump passes over the jumpable kinds but is stopped by the walls. TestMovePos refuses values
// above these outright.
enum Barrier { kFree = 0, kWall = 1, kWall2 = 2, kJumpable = 3, kJumpable2 = 4 };

int normalized(int direction) { return normalDirection(direction); }
// The table holds 1024 times the cosine: a distance of 100 with an entry of 512 gives 50. The
// direction is used as an index, so it must be normalized.
int alongX(int direction, int64_t distance) {
  return static_cast<int>(distance * g_nCos[static_cast<size_t>(direction)] / 1024);
}
int alongY(int direction, int64_t distance) {
  return static_cast<int>(distance * g_nSin[static_cast<size_t>(direction)] / 1024);
}

// The neighbor's slot and the cell there, once for each axis.
void enterNeighbor(int& region, int& cell, int cells, int before, int behind) {
  if (region < 0 || (cell >= 0 && cell < cells)) return;
  const bool back = cell < 0;
  // May give a negative slot where there is no neighbor; occupy refuses such a place.
  region = SubWorld->region(region).m_nConnectRegion[static_cast<size_t>(back ? before : behind)];
  // With 16 cells, -1 becomes 15 and 16 becomes 0. Only one region is crossed, so the cell must
  // not be further out than that.
  cell += back ? cells : -cells;
}

}  // namespace

// A place worked out but not yet taken: changing it leaves the character and the map alone until
// occupy accepts it.
struct KNpc::Step {
  int region, mapX, mapY, offX, offY;

  // A walk stays in its cell at an offset of a whole cell and goes on by one cell at most.
  void walkOn() {
    const auto cross = [](int& offset, int& cell) {
      // One cell is enough because the callers hold the speed to map::kCell - 1, so an offset
      // grows by less than a whole cell.
      const int by = offset < 0 ? -1 : offset > kCellOffsets;
      offset -= by * kCellOffsets;
      cell += by;
    };
    cross(offX, mapX);
    cross(offY, mapY);
    enterRegion();
  }
  void normalize() {
    const auto cross = [](int& offset, int& cell) {
      // Rounds down for negative offsets too, where plain division would round towards zero: -1
      // gives -1 cell and leaves kCellOffsets - 1. The offset always ends from 0 to kCellOffsets -
      // 1.
      const int by = offset >= 0 ? offset / kCellOffsets : -((kCellOffsets - 1 - offset) / kCellOffsets);
      offset -= by * kCellOffsets;
      cell += by;
    };
    cross(offX, mapX);
    cross(offY, mapY);
    enterRegion();
  }
  // A diagonal neighbor is reached by way of the one at the side. If that is missing, the region
  // is negative and the second axis changes nothing.
  void enterRegion() {
    enterNeighbor(region, mapX, map::kColumns, Neighbor::kLeft, Neighbor::kRight);
    enterNeighbor(region, mapY, map::kRows, Neighbor::kAbove, Neighbor::kBelow);
  }
  static Step at(int x, int y) {
    Step step{};
    SubWorld->Mps2Map(x, y, step.region, step.mapX, step.mapY, step.offX, step.offY);
    return step;
  }
};

KNpc::Step KNpc::place() const { return {m_RegionIdx, m_MapX, m_MapY, m_OffX, m_OffY}; }

// Moves it there; false if that is in no region, and then nothing changes.
bool KNpc::occupy(const Step& next) {
  if (next.region < 0) return false;
  // The old cell must be released while m_RegionIdx, m_MapX and m_MapY still name it.
  if (!m_ClientOnly && m_RegionIdx >= 0)
    SubWorld->region(m_RegionIdx).DecRef(m_MapX, m_MapY, MOVE_OBJ_KIND::Npc);
  // With no old region the id is -1, so entering the map counts as a change of region.
  const int oldId = m_RegionIdx >= 0 ? SubWorld->region(m_RegionIdx).m_RegionID : -1;
  const int newId = SubWorld->region(next.region).m_RegionID;
  m_RegionIdx = next.region;
  m_MapX = next.mapX;
  m_MapY = next.mapY;
  m_OffX = next.offX;
  m_OffY = next.offY;
  if (!m_ClientOnly) SubWorld->region(next.region).AddRef(m_MapX, m_MapY, MOVE_OBJ_KIND::Npc);
  if (oldId != newId) {
    SubWorld->NpcChangeRegion(oldId, newId, m_Index, false);
    m_RegionId = newId;
    m_SkipActivate = 1;  // the new region may have its turn later in the same tick
  }
  return true;
}

// Only m_RegionIdx says that it is gone; m_RegionId and the cell keep their last values. A second
// call does nothing.
void KNpc::leaveRegion() {
  if (m_RegionIdx < 0) return;
  KRegion& region = SubWorld->region(m_RegionIdx);
  region.RemoveNpc(m_Index);
  if (!m_ClientOnly) region.DecRef(m_MapX, m_MapY, MOVE_OBJ_KIND::Npc);
  m_RegionIdx = -1;
}

// Moves the cell's count along with the flag. Otherwise a character counted before would never be
// taken off its cell, or one never counted would be.
void KNpc::setClientOnly(bool on) {
  if (on == (m_ClientOnly != 0)) return;
  m_ClientOnly = on;
  if (m_RegionIdx < 0) return;
  KRegion& region = SubWorld->region(m_RegionIdx);
  if (on) {
    region.DecRef(m_MapX, m_MapY, MOVE_OBJ_KIND::Npc);
  } else {
    region.AddRef(m_MapX, m_MapY, MOVE_OBJ_KIND::Npc);
  }
}

void KNpc::Goto(int x, int y) {
  NewPath(x, y);
  DoWalk();
}

void KNpc::RunTo(int x, int y) {
  NewPath(x, y);
  DoRun();
}

// Only notes the destination. The way there is asked of m_PathFinder in each tick by ServeMove.
int KNpc::NewPath(int x, int y) {
  m_DesX = x;
  m_DesY = y;
  return 1;
}

void KNpc::DoWalk() {
  if (m_RegionIdx < 0) return;
  // The lower limit also keeps the division below from dividing by 0. With 12 frames, a base speed
  // of 10 and a current one of 20, a step takes 7 ticks.
  m_CurrentWalkSpeed = std::max(5, m_CurrentWalkSpeed);
  m_FrameCount = m_WalkFrames * m_WalkSpeed / m_CurrentWalkSpeed + 1;
  m_SyncPeople = 0;
  // A character that walks already keeps m_CurFrame, so a new destination doesn't restart the
  // movement.
  if (m_Doing == Doing::kWalk) return;
  m_CurFrame = 0;
  m_Doing = Doing::kWalk;
  m_Action = m_FightMode ? Motion::kFightWalk : Motion::kWalk;
}

void KNpc::DoRun() {
  if (m_RegionIdx < 0) return;
  m_FrameCount = m_RunFrames;
  if (m_CurrentRunSpeed) {
    m_CurrentRunSpeed = std::max(10, m_CurrentRunSpeed);
    const int scaled = m_RunFrames * m_RunSpeed / m_CurrentRunSpeed;
    // At very high speeds the division gives 0, and then the plain m_RunFrames stay.
    if (scaled >= 1) m_FrameCount = scaled;
  }
  m_SyncPeople = 0;
  m_Action = m_FightMode ? Motion::kFightRun : Motion::kRun;
  if (m_Doing == Doing::kRun) return;
  m_CurFrame = 0;
  m_Doing = Doing::kRun;
}

// NewJump goes first, since DoJump takes its direction and length from what that leaves behind.
// Where no jump is possible, it runs.
void KNpc::JumpTo(int x, int y) {
  if (!NewJump(x, y)) return RunTo(x, y);
  DoJump();
}

void KNpc::DoJump() {
  if (m_RegionIdx < 0 || m_Doing == Doing::kJump) return;
  m_FreeForCommand = 0;
  m_CurFrame = 0;
  m_Doing = Doing::kJump;
  m_Action = Motion::kJump;
  m_Dir = m_JumpDir;
  m_FrameCount = m_JumpFrameCount;
  // Makes the height in ServeJump 0 at frame 0 and again at the last frame. For 9 ticks the arc is
  // 40, and frame 4 is the top with (160 - 80) / 8 = 10.
  m_JumpArc = 5 * m_JumpFrameCount - 5;
}

// One tick of running; `extraSpeed` is that of an attack.
void KNpc::runTick(int extraSpeed) {
  WaitForFrame();
  if (m_LoopTick % 10 == 0 && Player[m_PlayerIdx].m_cPK.GetNormalPKState() == PkMode::kKill)
    m_CurrentStamina = std::max(0, m_CurrentStamina - 18);
  // Without stamina it goes on at walking speed, and the extra speed is lost as well.
  ServeMove(m_CurrentStamina > 0 ? m_CurrentRunSpeed + extraSpeed : m_CurrentWalkSpeed);
}

void KNpc::ServeMove(int speed) {
  if (m_Doing != Doing::kWalk && m_Doing != Doing::kRun && m_Doing != Doing::kHurt &&
      m_Doing != Doing::kRunAttack)
    return;
  if (speed <= 0 || m_RegionIdx >= map::kRing) return DoStand();
  speed = std::min(speed, map::kCell - 1);
  int x = 0, y = 0;
  GetMpsPos(&x, &y);
  // Whole units come from the position, the part below one unit from the offset: 100 with an
  // offset of 1536 gives 102400 + 512.
  const auto exact = [](int64_t units, int part) { return static_cast<int>(units * 1024 + part % 1024); };
  const int result =
      m_PathFinder.GetDir(exact(x, m_OffX), exact(y, m_OffY), m_Dir, m_DesX, m_DesY, speed, &m_Dir);
  // GetDir answers -1 to take the character off the map and 0 to stop it; otherwise it has written
  // the new direction to m_Dir.
  if (result == -1) return leaveRegion();
  if (result == 0) return DoStand();
  m_Dir = normalized(m_Dir);
  Step next = place();
  next.offX += speed * g_nCos[static_cast<size_t>(m_Dir)];
  next.offY += speed * g_nSin[static_cast<size_t>(m_Dir)];
  next.walkOn();
  occupy(next);
}

// dx and dy are in 1/1024 units and may span several cells, hence normalize() and not walkOn(). A
// place in no region takes the character off the map, while ServeMove would leave it standing.
void KNpc::MovePos(int dx, int dy) {
  if (m_RegionIdx < 0) return;
  Step next = place();
  next.offX += dx;
  next.offY += dy;
  next.normalize();
  if (!occupy(next)) leaveRegion();
}

int KNpc::NewJump(int x, int y) {
  int ownX = 0, ownY = 0;
  GetMpsPos(&ownX, &ownY);
  if (m_CurrentJumpSpeed <= 0 || (x == ownX && y == ownY)) return 0;
  const int dir = normalized(g_GetNewDirIndex(x - ownX, y - ownY));
  m_Dir = normalized(m_Dir);
  int length = static_cast<int>(std::hypot(x - ownX, y - ownY));
  const auto landAt = [&](int distance) {
    m_DesX = ownX + alongX(dir, distance);
    m_DesY = ownY + alongY(dir, distance);
  };
  const int longest = m_JumpFrames * m_CurrentJumpSpeed;
  // A target out of reach is drawn in along the same line, and the destination moves with it.
  if (length > longest) landAt(length = longest);
  if (length <= 0) {
    NewPath(x, y);
    return 0;
  }

  m_JumpFrameCount = length / m_CurrentJumpSpeed;
  // Tries the landing of each tick. With steps 1 and 2 free, 3 jumpable and 4 a wall, the jump is
  // cut to 2 ticks. A wall before any free step means no jump at all.
  int lastFree = 0;
  for (int step = 1; step <= m_JumpFrameCount; ++step) {
    const int distance = step * m_CurrentJumpSpeed;
    const int stepX = ownX + alongX(dir, distance), stepY = ownY + alongY(dir, distance);
    const int barrier = SubWorld->GetBarrier(stepX, stepY);
    if (barrier == kFree) lastFree = step;
    const bool stopped = barrier == kWall || barrier == kWall2;
    // A trap on the way ends the jump right there, so it isn't flown over.
    if (!stopped && !SubWorld->GetTrap(stepX, stepY)) continue;
    if (stopped && !lastFree) return 0;
    m_JumpFrameCount = stopped ? lastFree : step;
    landAt(m_JumpFrameCount * m_CurrentJumpSpeed);
    break;
  }
  m_JumpDir = dir;
  return 1;
}

int KNpc::ServeJump(int speed) {
  if ((m_Doing != Doing::kJump && m_Doing != Doing::kJumpAttack) || speed <= 0 || m_RegionIdx < 0) return 0;
  speed = std::min(speed, map::kCell - 1);
  m_Height = std::max(0, (m_CurFrame * m_JumpArc - 5 * m_CurFrame * m_CurFrame) / 8);
  const auto dir = static_cast<size_t>(normalized(m_JumpDir));
  Step next = place();
  next.offX += speed * g_nCos[dir];
  next.offY += speed * g_nSin[dir];
  next.walkOn();
  return occupy(next);
}

// x, y and distance go in as wishes and come out as what can be reached. A result of 1 may still
// mean no movement: with the first step blocked, distance is 0 and the point is the character's
// own.
int KNpc::TestMovePos(int& x, int& y, int& distance, int step, int jump) const {
  int ownX = 0, ownY = 0;
  GetMpsPos(&ownX, &ownY);
  if (step < 1 || step > 32 || x < 0 || y < 0 || distance < 1 || (x == ownX && y == ownY)) return 0;
  const int dx = x - ownX, dy = y - ownY;
  const int length =
      std::max(1, static_cast<int>(std::hypot(static_cast<float>(dx), static_cast<float>(dy))));
  const auto along = [&](int axis, int steps) {
    return static_cast<int>(int64_t{step} * 1024 * axis / length * steps / 1024);
  };
  int reachable = 0;
  for (int i = 1; i <= std::min(distance, length) / step; ++i) {
    const int barrier = SubWorld->GetBarrier(ownX + along(dx, i), ownY + along(dy, i));
    if (barrier > kJumpable2) return 0;
    // Only free points count as reached. With `jump`, jumpable ones are passed over, and a free
    // point behind them counts again.
    if (barrier == kFree) {
      reachable = i;
    } else if (!jump || barrier == kWall || barrier == kWall2) {
      break;
    }
  }
  distance = step * reachable;
  x = ownX + along(dx, reachable);
  y = ownY + along(dy, reachable);
  return 1;
}

int KNpc::SetPos(int x, int y) {
  if (m_SubWorldIdx < 0) return 0;
  int ownX = 0, ownY = 0;
  GetMpsPos(&ownX, &ownY);
  // A character in no region must go on even if the point is the same, or it would never enter
  // one.
  if (m_RegionIdx >= 0 && x == ownX && y == ownY) return 1;
  const int regionId = map::regionIdAt(x, y);
  // Only the player may go where the region isn't found; it is looked up again after
  // NpcChangeRegion below.
  if (SubWorld->FindRegion(regionId) < 0 && !IsPlayer()) return 0;

  if (m_RegionIdx >= 0 && !m_ClientOnly)
    SubWorld->region(m_RegionIdx).DecRef(m_MapX, m_MapY, MOVE_OBJ_KIND::Npc);
  if (m_RegionIdx < 0 || m_RegionId != regionId) {
    // m_RegionId may still name the region that leaveRegion took it from, so -1 is passed instead.
    SubWorld->NpcChangeRegion(m_RegionIdx < 0 ? -1 : m_RegionId, regionId, m_Index, false);
    m_RegionIdx = SubWorld->FindRegion(regionId);
    if (m_RegionIdx < 0) return 0;
    m_RegionId = regionId;
  }
  const Step next = Step::at(x, y);
  m_MapZ = m_Height = 0;
  m_MapX = next.mapX;
  m_MapY = next.mapY;
  m_OffX = next.offX;
  m_OffY = next.offY;
  if (!m_ClientOnly) SubWorld->region(m_RegionIdx).AddRef(m_MapX, m_MapY, MOVE_OBJ_KIND::Npc);
  return 1;
}

void KNpc::DoSecMove(int distance) {
  WaitForFrame();
  if (distance <= 0) return;
  if (m_RegionIdx >= map::kRing) return DoStand();
  int x = 0, y = 0;
  GetMpsPos(&x, &y);
  const int length = static_cast<int>(std::hypot(m_DesX - x, m_DesY - y));
  const int dir = normalized(m_JumpDir);
  // Measured back from the destination: with 100 to go and a distance of 30, the new place is 70
  // before it. A distance beyond the rest ends exactly on it.
  const int missing = std::max(length - distance, 0);  // on the line through the destination
  const Step next = Step::at(m_DesX - alongX(dir, missing), m_DesY - alongY(dir, missing));
  if (!occupy(next)) return;
  m_DataRes.CreateBlur(m_Index, static_cast<int>(std::hypot(m_DesX - x, m_DesY - y)), m_Dir);
}

void KNpc::setNpcDir(int x, int y) {
  if (m_Index < 1) return;
  int ownX = 0, ownY = 0;
  GetMpsPos(&ownX, &ownY);
  if (const int dir = g_GetNewDirIndex(x - ownX, y - ownY); dir >= 0) m_Dir = dir;
}

void KNpc::TurnTo(int npc) {
  if (!Npc->isSlot(npc) || Npc[npc].m_Index < 1) return;
  int x = 0, y = 0;
  Npc[npc].GetMpsPos(&x, &y);
  setNpcDir(x, y);
}

void KNpc::OnHurt() {
  if (m_FrameCount > 0 && m_RegionIdx >= 0) {
    // Sinks evenly to 0 at the last frame: a height of 20 over 10 ticks starts at 18.
    m_Height = m_HurtHeight * (m_FrameCount - m_CurFrame - 1) / m_FrameCount;
    int x = 0, y = 0;
    GetMpsPos(&x, &y);
    // `from` is where it stands now, not where it was hit, so frame 5 of 10 covers half of what is
    // left and the movement speeds up.
    const auto onTheWay = [this](int64_t from, int64_t to) {
      return static_cast<int>(from + m_CurFrame * (to - from) / m_FrameCount);
    };
    const Step next = Step::at(onTheWay(x, m_HurtDesX), onTheWay(y, m_HurtDesY));
    if (!occupy(next)) {
      leaveRegion();
      m_RegionId = 0;
    }
  }
  if (!WaitForFrame()) return;
  if (IsPlayer()) {  // the server may know of more life and mana than follows from the gear
    const int life = m_CurrentLifeMax, mana = m_CurrentManaMax, stamina = m_CurrentStaminaMax;
    Player[1].UpdataCurData();
    m_CurrentLifeMax = life;
    m_CurrentManaMax = mana;
    m_CurrentStaminaMax = stamina;
  }
  endAction();
}

void KNpc::HurtAutoMove() {
  if (!IsPlayer() || m_Doing != Doing::kHurt || (m_HurtMove.kind != 1 && m_HurtMove.kind != 9)) return;
  const int region = SubWorld->FindRegion(m_HurtMove.regionId);
  if (region < 0) return;
  const Step target{region, m_HurtMove.mapX, m_HurtMove.mapY, m_HurtMove.offX, m_HurtMove.offY};
  const int left = m_FrameCount - m_CurFrame;
  // The last tick takes the exact target, which also makes up for rounding, and clears the move so
  // that it isn't repeated.
  if (left <= 1) {
    occupy(target);
    m_HurtMove = {};
    return;
  }
  int x = 0, y = 0, targetX = 0, targetY = 0;
  GetMpsPos(&x, &y);
  SubWorld->NewMap2Mps(target.region, target.mapX, target.mapY, target.offX, target.offY, targetX, targetY);
  // A share of the rest gives even steps: 100 units with 4 ticks left make 25, then 75 with 3 left
  // again 25.
  occupy(Step::at(x + (targetX - x) / left, y + (targetY - y) / left));
}

void KNpc::DoSpecial4(int x, int y) {
  WaitForFrame();
  if (m_RegionIdx >= 0 && m_RegionIdx < map::kRing) occupy(Step::at(x, y));
  DoStand();
}

void KNpc::CheckTrap() {
  if (m_Kind != NpcKind::kPlayer || m_Index < 1 || m_RegionIdx < 0) return;
  const uint32_t trap = SubWorld->region(m_RegionIdx).GetTrap(m_MapX, m_MapY);
  // A script runs once on entering its trap and not while the player stays on it. Leaving sets
  // m_CurTrap to 0, so coming back runs it again.
  if (trap == m_CurTrap) return;
  m_CurTrap = trap;
  if (trap) Player[m_PlayerIdx].ExecuteScriptB(trap, "main", 0, "", 0);
}

void KNpc::GetFrontPos(int* x, int* y, int distance) const {
  GetMpsPos(x, y);
  *x += alongX(normalized(m_Dir), distance);
  *y += alongY(normalized(m_Dir), distance);
}
