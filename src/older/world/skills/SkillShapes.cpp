// Where the missiles of a skill start, and where they fly.
#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <optional>

#include "core/text/Format.h"
#include "engine/base/Log.h"
#include "older/world/figures/KNpc.h"
#include "older/world/map/Directions.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/map/MapGeometry.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KMissle.h"
#include "older/world/skills/Volley.h"

namespace {

using Vector = Volley::Vector;

// Values of MisslesForm. Any other value, 4 included, casts nothing.
constexpr int kWall = 0, kLine = 1, kSpread = 2, kCircle = 3, kZone = 5, kFixed = 6, kRound = 7;
constexpr int kQuarterTurn = kDirections / 4;

struct Aim {
  TOrdinSkillParam who;
  int x = 0, y = 0;              // of the launcher
  int targetX = 0, targetY = 0;  // for a missile its own position
  int dir = 0;                   // to the target; for a missile its own; -1: none
  bool hasTarget = false;        // a character or a point, aimed at by a character
};

// Takes any direction, also negative or past a full turn, since it is normalized first. The result
// is scaled by 1024, which is why callers shift by 10 after multiplying.
Vector unit(int dir) {
  const auto d = static_cast<size_t>(normalDirection(dir));
  return {g_nCos[d], g_nSin[d]};
}

// Nothing: the launcher can't cast, or the shape has no such target.
std::optional<Aim> aimAt(int launcher, int param1, int param2, int waitTime, eSkillLauncherType type,
                         int form) {
  // param1 decides how param2 is read: with -2 it is a direction, with -1 a character, and
  // otherwise both are a point on the map.
  const bool free = param1 == -2;  // into a direction instead of at a target
  if (free && form != kLine && form != kSpread) return {};
  Aim aim;
  aim.who.nDelay = waitTime;
  if (type == LauncherMissile) {
    if (!Missle->isSlot(launcher)) return {};
    const KMissle& m = Missle[launcher];
    // The launcher must still be the character that fired the missile, not a later one in the same
    // slot.
    if (!Npc->isSlot(m.m_Launcher) || Npc[m.m_Launcher].m_ID != m.m_LauncherId ||
        (free && param2 > kDirections))
      return {};
    m.GetMpsPos(&aim.x, &aim.y);
    // A missile counts as its own target, so shapes placed at the target appear where it is now.
    aim.targetX = aim.x;
    aim.targetY = aim.y;
    aim.dir = free ? param2 : m.m_Dir;
    aim.who.nOwnerNpc = m.m_Launcher;
    aim.who.nSourceMissile = launcher;
    aim.who.eSourceType = LauncherMissile;
    aim.who.nFollowNpc = m.m_FollowTarget;
    return aim;
  }
  if (type != LauncherNpc || !Npc->isSlot(launcher)) return {};
  aim.who.nOwnerNpc = launcher;
  Npc[launcher].GetMpsPos(&aim.x, &aim.y);
  if (free) {
    aim.dir = param2;
    return aim;
  }
  aim.hasTarget = true;
  if (param1 == -1) {
    aim.who.nFollowNpc = param2;
    Npc[param2].GetMpsPos(&aim.targetX, &aim.targetY);
  } else {
    aim.targetX = param1;
    aim.targetY = param2;
  }
  // Such a target is only logged and the cast goes on; launch rejects the single points that turn
  // out negative.
  if (aim.targetX < 0 || aim.targetY < 0)
    engine::logLine(engine::LogLevel::Info, "skills",
                    textf("target off the map: nParam1 ,nParam2 [%d,%d]", param1, param2));
  aim.dir = g_GetNewDirIndex(aim.targetX - aim.x, aim.targetY - aim.y);
  return aim;
}

// A skill with one missile that flies on a line sends it exactly at the target, not in one of 64 directions.
bool fliesExactly(const KSkill& skill, int form) {
  const int move = g_MisslesLib[skill.ChildSkillId].m_MoveKind;
  // Arcs qualify only in the line form. Several missiles never do, since they need the shape to
  // spread them.
  return skill.BaseSkill && skill.ChildSkillNum == 1 &&
         (move == MissleMove::kLine || (form == kLine && move == MissleMove::kArc));
}

// Scales the way to the target to length 1024: for 300 and 400 at distance 500 the flight is 614
// and 819. A distance of at least 1 avoids dividing by zero when both stand on one spot, and 64
// bits keep the product from overflowing.
int castExactly(const KSkill& skill, const Aim& aim, int extra) {
  const int distance = std::max(KSubWorld::GetDistance(aim.x, aim.y, aim.targetX, aim.targetY), 1);
  const int vx = static_cast<int>(int64_t{aim.targetX - aim.x} * 1024 / distance);
  const int vy = static_cast<int>(int64_t{aim.targetY - aim.y} * 1024 / distance);
  if (std::abs(vx) > 1024 || std::abs(vy) > 1024) return 0;
  return skill.CastExtractiveLineMissle(aim.who, aim.dir, aim.x, aim.y, vx, vy, aim.targetX, aim.targetY,
                                        extra);
}

// Every shape checks this first. It also guarantees CastCircle a divisor above zero.
bool canLaunch(const KSkill& skill, const TOrdinSkillParam& who) {
  return skill.ChildSkillNum > 0 && Npc->isSlot(who.nOwnerNpc);
}

}  // namespace

// Finds out who casts, from where and in which direction, then hands over to the shape. The result
// is 1 even if there was no aim or nothing was launched, so callers can't learn the number of
// missiles from it.
int KSkill::CastMissles(int launcher, int param1, int param2, int waitTime, eSkillLauncherType type,
                        int extra) const {
  const std::optional<Aim> aim = aimAt(launcher, param1, param2, waitTime, type, MisslesForm);
  if (!aim) return 1;
  const TOrdinSkillParam& who = aim->who;
  switch (MisslesForm) {
    case kWall: {
      const bool atCaster = Param1 && Param2;
      // A quarter turn puts the wall across the line of aim. It stands at the target unless both
      // parameters are set.
      CastWall(who, normalDirection(aim->dir + kQuarterTurn), atCaster ? aim->x : aim->targetX,
               atCaster ? aim->y : aim->targetY, extra);
      break;
    }
    case kLine:
    case kSpread:
      if (aim->hasTarget && fliesExactly(*this, MisslesForm)) {
        castExactly(*this, *aim, extra);
      } else if (MisslesForm == kLine) {
        CastLine(who, normalDirection(aim->dir), aim->x, aim->y, extra);
      } else {
        CastSpread(who, normalDirection(aim->dir), aim->x, aim->y, extra);
      }
      break;
    case kCircle:
      // Param1 chooses the center: the target if set, otherwise the launcher.
      CastCircle(who, normalDirection(aim->dir), Param1 ? aim->targetX : aim->x,
                 Param1 ? aim->targetY : aim->y, extra);
      break;
    case kZone: CastZone(who, normalDirection(aim->dir), aim->x, aim->y, extra); break;
    case kFixed: {
      const int dir = aim->hasTarget ? g_GetNewDirIndex(aim->targetX, aim->targetY) : aim->dir;
      CastZone(who, normalDirection(dir), aim->targetX, aim->targetY, extra);
      break;
    }
    case kRound: {
      TOrdinSkillParam alone = who;
      // Missiles cast at a target by a character follow nobody here. Those cast by a missile keep
      // the target they inherited, hence the copy.
      if (aim->hasTarget) alone.nFollowNpc = -1;
      const int dir = aim->hasTarget ? g_GetNewDirIndex(-aim->x, -aim->y) : aim->dir;
      CastZone(alone, normalDirection(dir), aim->x, aim->y, extra);
      break;
    }
    default: break;
  }
  return 1;
}

// Sets missiles Param1 apart along dir: with 5 of them and 40 between, the offsets are -100, -60,
// -20, 20 and 60. The offset moves on only after a launch, so a failed one leaves no gap.
int KSkill::CastWall(const TOrdinSkillParam& who, int dir, int x, int y, int extra) const {
  if (!canLaunch(*this, who)) return 0;
  Volley volley(*this, who, extra);
  const Vector along = unit(dir);
  // dir came in turned along the wall. With Param2 the turn is taken back and the missiles fly the
  // way the caster aimed; without it they fly along the wall.
  const int flight = Param2 ? dir - kQuarterTurn : dir;
  int offset = -(Param1 * ChildSkillNum) / 2;
  for (int i = 0; i < ChildSkillNum && !volley.isOver(); ++i)
    if (volley.launch(x + (along.x * offset >> 10), y + (along.y * offset >> 10), i, flight))
      offset += Param1;
  return volley.count();
}

int KSkill::CastLine(const TOrdinSkillParam& who, int dir, int x, int y, int extra) const {
  if (!canLaunch(*this, who)) return 0;
  Volley volley(*this, who, extra);
  const Vector along = unit(Param2 ? dir + kQuarterTurn : dir);  // behind or beside each other
  for (int i = 0; i < ChildSkillNum && !volley.isOver(); ++i) {
    // Used when Param2 puts them side by side: with Param1 20 and 3 missiles the step is 30, and
    // the offsets are 0, 30 and -30. Otherwise they line up ahead at 20, 40 and 60.
    const int side = (i + 1) / 2 * (Param1 * ChildSkillNum / 2);
    const int offset = !Param2 ? Param1 * (i + 1) : i % 2 ? side : -side;
    volley.launch(x + (along.x * offset >> 10), y + (along.y * offset >> 10), i, dir);
  }
  return volley.count();
}

// Fans missiles out by Param1 directions each, starting Param2 away from the center. With 5
// missiles and Param1 2 the angles are 4, 2, 0, -2 and -4, so the middle one keeps the aimed
// direction.
int KSkill::CastSpread(const TOrdinSkillParam& who, int dir, int x, int y, int extra) const {
  if (!canLaunch(*this, who)) return 0;
  Vector toTarget;
  const bool follows = Npc->isSlot(who.nFollowNpc) && Npc[who.nFollowNpc].m_Index > 0;
  if (follows) {
    int tx = 0, ty = 0;
    Npc[who.nFollowNpc].GetMpsPos(&tx, &ty);
    const int distance = std::max(KSubWorld::GetDistance(x, y, tx, ty), 1);
    toTarget = {(tx - x) * 1024 / distance, (ty - y) * 1024 / distance};
    // If the exact line already starts off the map, the whole fan is dropped, not just single
    // missiles.
    if (x + toTarget.x * Param2 / 1024 < 0 || y + toTarget.y * Param2 / 1024 < 0) return 0;
  }
  Volley volley(*this, who, extra);
  int angle = Param1 * (ChildSkillNum / 2);
  for (int i = 0; i < ChildSkillNum && !volley.isOver(); ++i) {
    Vector flight = unit(dir - angle);
    if (follows) {  // turned from the exact direction
      const Vector turn = unit(angle + 3 * kQuarterTurn);
      // Both factors are scaled by 1024, so each sum is shifted by 10 to return to that scale.
      flight = {(toTarget.x * turn.x + toTarget.y * turn.y) >> 10,
                (toTarget.y * turn.x - toTarget.x * turn.y) >> 10};
    }
    // A failed launch leaves the angle as it is, and the next index tries the same direction
    // again. dir - angle is the nearest table direction, while flight carries the exact course.
    if (volley.launch(x + (flight.x * Param2 >> 10), y + (flight.y * Param2 >> 10), i, dir - angle, &flight))
      angle -= Param1;
  }
  return volley.count();
}

int KSkill::CastCircle(const TOrdinSkillParam& who, int dir, int x, int y, int extra) const {
  if (!canLaunch(*this, who)) return 0;
  Volley volley(*this, who, extra);
  for (int i = 0; i < ChildSkillNum && !volley.isOver(); ++i) {
    // The division is whole: with 64 directions and 5 missiles the step is 12, giving 0, 12, 24,
    // 36 and 48 and a wider last gap. More missiles than directions make the step 0, and all fly
    // the same way.
    const int outward = dir + i * (kDirections / ChildSkillNum);
    const Vector offset = unit(outward);
    volley.launch(x + (offset.x * Param2 >> 10), y + (offset.y * Param2 >> 10), i, outward);
  }
  return volley.count();
}

// Here ChildSkillNum is the side of a square, so 5 means up to 25 missiles, one per cell.
int KSkill::CastZone(const TOrdinSkillParam& who, int dir, int x, int y, int extra) const {
  if (!canLaunch(*this, who)) return 0;
  const int n = ChildSkillNum;
  const bool isDisc = BaseSkill && Param1 == 1;
  // Moves the start to the corner, half a side back, to center the square on the point. A single
  // missile stays exactly on it.
  if (n != 1) {
    x -= n * map::kCell / 2;
    y -= n * map::kCell / 2;
  }
  Volley volley(*this, who, extra);
  for (int row = 0; row < n && !volley.isOver(); ++row) {
    for (int column = 0; column < n && !volley.isOver(); ++column) {
      const int dx = column - n / 2, dy = row - n / 2;
      // A disc leaves out the corners: for n = 5 the limit is 25 / 4 = 6, so offset (2, 2) with 8
      // is dropped and (2, 1) with 5 stays, 21 cells in all. Skipped cells still use up their
      // index, which keeps the start time of a cell the same in both shapes.
      if (!isDisc || dx * dx + dy * dy <= n * n / 4)
        volley.launch(x + column * map::kCell, y + row * map::kCell, column + n * row, dir);
    }
  }
  return volley.count();
}
