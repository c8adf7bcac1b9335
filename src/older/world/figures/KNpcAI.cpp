/*
 * Drives the characters that the client moves by itself: a player goes to ProcessPlayer, an animal
 * with a show mode takes short walks. Activate stores the slot in m_NpcIndex and own() looks it
 * up, so the other methods act on the character activated last. Pacing is kept in the character's
 * own parameters: number 6 counts calls and number 5 is the count to reach before the next
 * decision. Walks are sent as commands to a target point, and waitFor sets the pause that belongs
 * to them.
 */
#include "older/world/figures/KNpcAI.h"

#include <algorithm>
#include <cmath>

#include "core/Random.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/map/Directions.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/map/MapGeometry.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"

Global<KNpcAI> NpcAI;

namespace {

constexpr int kFirstShowMode = 11, kLastShowMode = 17;

int random(int n) { return n > 0 ? static_cast<int>(g_Random(static_cast<uint32_t>(n))) : 0; }

// From one number to the other; both may be negative.
int between(int low, int high) {
  // Two negative bounds are mirrored and the result negated, so between(-3, -5) draws from 3 to 5
  // and returns -3 to -5.
  const bool negative = low < 0 && high < 0;
  if (negative) {
    low = -low;
    high = -high;
  }
  if (high - low < -1) return 0;
  const int value = low + random(high - low + 1);
  return negative ? -value : value;
}

// Parameters are numbered from 1, so number 0 must not be passed.
int& param(KNpc& npc, size_t number) { return npc.m_AIParam[number - 1]; }

void step(KNpc& npc, int length) {
  int x = 0, y = 0;
  npc.GetMpsPos(&x, &y);
  const auto dir = static_cast<size_t>(npc.m_Dir);
  npc.SendSerCommand(NPCCMD::Walk, x + length * g_nCos[dir] / 1024, y + length * g_nSin[dir] / 1024);
}

// The next decision comes when the walk is over.
void waitFor(KNpc& npc, int length, int speed) {
  // A length of 30 at speed 4 gives 7 calls of waiting. Speed 0 gives no wait instead of a
  // division by zero.
  param(npc, 5) = speed > 0 ? length / speed : 0;
  param(npc, 6) = 0;
}

}  // namespace

KNpc& KNpcAI::own() const { return Npc[m_NpcIndex]; }

void KNpcAI::Activate(int slot) {
  m_NpcIndex = slot;
  KNpc& npc = own();
  if (npc.IsPlayer()) {
    g_ScenePlace->setIsPaint(true);  // a new map isn't painted before its player stands in it
    ProcessPlayer();
    return;
  }
  // A mode above kLastShowMode passes here and still keeps its range; ProcessShowNpc then does
  // nothing for it.
  if (npc.m_Kind <= NpcKind::kDialog || npc.m_AIMode < kFirstShowMode) return;
  if (param(npc, 6)++ < param(npc, 5)) return;
  // Half of the decisions are to rest for five more calls. A walk home doesn't reset the count, so
  // the next call decides again.
  if (random(2)) {
    param(npc, 6) = 0;
    param(npc, 5) = 5;
  } else if (!KeepActiveRange()) {
    ProcessShowNpc();
  }
}

void KNpcAI::Activate_New(int slot) {
  m_NpcIndex = slot;
  ProcessPlayer();
}

// Beyond its radius it goes home until it is within half of it.
int KNpcAI::KeepActiveRange() {
  KNpc& npc = own();
  int x = 0, y = 0;
  npc.GetMpsPos(&x, &y);
  const int distance = KSubWorld::GetDistance(x, y, npc.m_OriginX, npc.m_OriginY);
  // With a radius of 400, a distance of 410 lowers the limit to 200. At 300 it still walks home,
  // and at 200 the limit is 400 again. This keeps it from turning back and forth at the edge.
  if (distance > npc.m_ActiveRadius) npc.m_CurrentActiveRadius = npc.m_ActiveRadius / 2;
  if (npc.m_CurrentActiveRadius < distance) {
    npc.SendSerCommand(NPCCMD::Walk, npc.m_OriginX, npc.m_OriginY);
    return 1;
  }
  npc.m_CurrentActiveRadius = npc.m_ActiveRadius;
  return 0;
}

int KNpcAI::IsPlayerCome() const {
  const KPlayer& player = Player[1];
  if (player.m_nNpcIndex <= 0) return 0;
  const KNpc& npc = own();
  const int distance = std::max(NpcSet->GetDistance(player.m_nNpcIndex, m_NpcIndex), 1);
  // A running player is noticed anywhere within the vision radius, a walking one only within a
  // quarter of the current one: below 100 for 400.
  const bool notices = player.m_bRunMode || 4 * distance < npc.m_CurrentVisionRadius;
  return distance < npc.m_VisionRadius && notices ? player.m_nNpcIndex : 0;
}

int KNpcAI::DoShowFlee(int from) {
  KNpc& npc = own();
  // It flees the way the player is facing, not directly away from him.
  npc.m_Dir = normalDirection(Npc[from].m_Dir);
  waitFor(npc, param(npc, 7), npc.m_WalkSpeed);
  step(npc, param(npc, 7));
  return 1;
}

int KNpcAI::ProcessShowNpc() {
  struct Kind {
    bool bobs = false;  // changes its height, such as a butterfly
    bool turns = false;
    bool shies = false;  // runs away from the player
    bool pauses = false;
    bool staysNear = false;
    int drift = 0;  // turns a little to one side
  };
  // One row for each mode from 11 to 17, in order. The mode minus 11 is the index, so a new mode
  // needs its row and a new kLastShowMode.
  constexpr Kind kKinds[] = {
      {.bobs = true, .turns = true},
      {.bobs = true, .turns = true},
      {.shies = true},
      {.turns = true, .pauses = true},
      {.shies = true},
      {.shies = true, .drift = 7},
      {.bobs = true, .turns = true, .staysNear = true},
  };
  KNpc& npc = own();
  if (npc.m_AIMode < kFirstShowMode || npc.m_AIMode > kLastShowMode) return 1;
  const Kind& kind = kKinds[npc.m_AIMode - kFirstShowMode];

  if (kind.pauses) {
    const int roll = random(10);
    if (roll >= 3 && roll <= 5) {
      npc.SendSerCommand(NPCCMD::Stand);
      return 0;
    }
  }
  if (kind.bobs) npc.m_Height = param(npc, 7) < 0 ? 0 : between(param(npc, 7) - 4, param(npc, 7));
  int turn = param(npc, 3);
  // With a least turn of 4 and a most of 10, the turn is 4 to 10; without a least one it is the
  // fixed parameter 3.
  if (const int least = param(npc, 4); least >= 1)
    turn = turn - least < -1 ? 0 : least + random(turn - least + 1);
  if (random(2)) turn = -turn;
  const int length = between(param(npc, 1) - param(npc, 2), param(npc, 1));

  if (kind.shies) {
    if (const int player = IsPlayerCome()) {
      DoShowFlee(player);
      return 0;
    }
  }
  if (npc.m_AIMode != kFirstShowMode || npc.m_CurrentWalkSpeed >= 1)
    waitFor(npc, length, npc.m_CurrentWalkSpeed);
  if (kind.staysNear && KeepActiveRange()) return 0;
  if (kind.turns) npc.m_Dir = normalDirection(npc.m_Dir + turn);
  if (kind.drift) npc.m_Dir = normalDirection(npc.m_Dir + random(kind.drift));
  step(npc, length);
  return 1;
}

void KNpcAI::SetCurpos(int slot, int x, int y) {
  // Moves the home that KeepActiveRange measures from, not the character.
  Npc[slot].m_OriginX = x;
  Npc[slot].m_OriginY = y;
}

void KNpcAI::TriggerMapTrap() { own().CheckTrap(); }
