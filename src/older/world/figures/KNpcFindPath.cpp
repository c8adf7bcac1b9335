/*
 * Chooses the direction of a character's next step: straight to the destination if that is free,
 * otherwise round the obstacle by main directions. GetDir returns 1 with a direction, 0 to stop,
 * because it has arrived, gives up or finds no way, and -1 if the probe lies outside. Between
 * calls the object remembers the destination and the sense of turning, so avoid continues what
 * beginToAvoid started; arrival or a new destination clears this. Init must come first, as the
 * probes use m_NpcIndex.
 */
#include "older/world/figures/KNpcFindPath.h"

#include "older/world/figures/KNpc.h"
#include "older/world/map/Directions.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr int kOutside = 255;
constexpr int kMain = 8;            // steps between two of the eight main directions
constexpr int kWalkingTicks = 180;  // automatic play gives up after the second time

bool isAutomatic(const KNpc& npc) { return npc.m_AutoFight && __open_autoact && npc.IsPlayer(); }

}  // namespace

void KNpcFindPath::Init(int npcIndex) {
  *this = {};
  m_NpcIndex = npcIndex;
}

void KNpcFindPath::forget() {
  m_TryCount = m_BlockedStart = 0;
  m_Avoiding = false;
}

int KNpcFindPath::CheckBarrierMin(int dx, int dy) const {
  const KNpc& npc = Npc[m_NpcIndex];
  if (npc.m_RegionIdx < 0) return kOutside;
  return SubWorld->TestBarrierMin(npc.m_RegionIdx, npc.m_MapX, npc.m_MapY, npc.m_OffX, npc.m_OffY, dx, dy) &
         255;
}

int KNpcFindPath::probe(int dir, int step) const {
  const auto d = static_cast<size_t>(normalDirection(dir));
  return CheckBarrierMin(step * g_nCos[d], step * g_nSin[d]);
}

int KNpcFindPath::CheckDistance(int x1, int y1, int x2, int y2, int distance) {
  const int64_t dx = x1 - int64_t{x2}, dy = y1 - int64_t{y2};
  // True from the given distance on, comparing squares in 64 bits to need no root.
  return dx * dx + dy * dy >= int64_t{distance} * distance;
}

int KNpcFindPath::GetDir(int x, int y, int, int destX, int destY, int step, int* outDir) {
  KNpc& npc = Npc[m_NpcIndex];
  KPlayer& player = Player[1];
  // The position has ten fractional bits, the destination none: 204800 stands for 200.
  const int64_t dx = destX - int64_t{x >> 10}, dy = destY - int64_t{y >> 10};
  const bool automatic = isAutomatic(npc);
  if (std::abs(dx) < step && std::abs(dy) < step && dx * dx + dy * dy < int64_t{step} * step) {
    if (automatic) player.m_nAutoMoveCount = 0;
    forget();
    return 0;
  }
  if (automatic) {
    const int steps = ++player.m_nAutoMoveCount;
    if (steps > kWalkingTicks && steps % kWalkingTicks == 0) {
      tellPlayer("Auto: Đã hết thời gian di chuyển, thay đổi chế độ thành công!");
      if (npc.m_FightMode) SendClientCmdSunyi(SubWorld->m_SubWorldID, destX, destY, 0, 0);
      player.m_nAutoMoveCount = 0;
      forget();
      return 0;
    }
  }
  if (destX != m_DestX || destY != m_DestY) {
    m_DestX = destX;
    m_DestY = destY;
    forget();
  }

  const int dir = normalDirection(g_GetNewDirIndex(dx, dy));
  if (npc.IsPlayer() && player.m_bFindPathState) {  // the way is already planned
    *outDir = dir;
    return 1;
  }
  const int barrier = probe(dir, step);
  if (barrier == kOutside) return -1;
  // A step of 0 tests the place where the character stands.
  const bool isInside =
      barrier && probe(dir, 0);  // of an obstacle, where the server has put it: it may leave
  if (!barrier || isInside) {
    m_Avoiding = false;
    *outDir = dir;
    return 1;
  }
  return m_Avoiding ? avoid(dir, step, outDir) : beginToAvoid(dir, step, outDir);
}

// Goes on round the obstacle, in the same sense as before.
int KNpcFindPath::avoid(int dir, int step, int* outDir) {
  if (m_TryCount >= m_MaxTry) {
    m_Avoiding = false;
    return 0;
  }
  ++m_TryCount;
  // For direction 21 the nearest main one is 3, that is 24. Turning upwards tries 24, 32 and so
  // on; turning downwards starts at 16 and leaves out 24.
  const int nearest = (dir + 4) / kMain;
  const bool past = dir > kMain * nearest;
  const int first = m_TurnSide ? nearest + past : nearest - !past;
  const int candidates = past == (m_TurnSide != 0) ? 7 : 8;  // the one just passed isn't tried
  for (int i = 0; i < candidates; ++i) {
    const int candidate = normalDirection(kMain * (m_TurnSide ? first + i : first - i));
    if (probe(candidate, step)) continue;
    *outDir = candidate;
    return 1;
  }
  m_TryCount = 0;
  return 0;
}

int KNpcFindPath::beginToAvoid(int dir, int step, int* outDir) {
  // Without a forget() in between, every second start is refused, so the character stops.
  if (m_BlockedStart++ >= 1) {
    m_BlockedStart = 0;
    return 0;
  }
  const auto take = [&](int direction, int side) {
    m_TryCount = 0;
    m_Avoiding = true;
    m_TurnSide = side;
    *outDir = normalDirection(direction);
    return 1;
  };
  const int sector = (dir + 4) / kMain * kMain;
  if (!probe(sector, step)) return take(sector, dir > sector ? 0 : 1);
  // Widens by 8 to both sides in turn, so the smallest detour wins, and the side found sets the
  // sense for avoid.
  for (int offset = kMain; offset < kDirections; offset += kMain) {
    if (!probe(sector + offset, step)) return take(sector + offset, 1);
    if (!probe(sector - offset, step)) return take(sector - offset, 0);
  }
  return 0;
}
