#pragma once
#include <cstdint>

#include "core/Global.h"

enum class AutoStatus : int {
  Free = 0,
  Going = 1,    // to a patrol point, or after the captain
  Chosen = 2,   // a patrol point, and on the way
  Reached = 3,  // the patrol point
  Fighting = 5,
  Staying = 6,  // it has picked something up
  Fetching = 7  // on the way to loot
};

// What the steps of automatic play share. Each new map sets it back. Counters are in frames.
struct AutoState {
  uint32_t g_RunningTimer = 0;
  AutoStatus m_nStatus = AutoStatus::Free;
  int m_nLastSceneId = 0;  // the town whose errands are known
  int m_nLastdZ = 8'388'607, m_nLagCount = 0, m_nTotalLagCount = 0;
  int m_nPreNode = -1, m_nCurNode = -1, m_nCurNodeStep = -1;
  bool m_hasNoWayToRoute = false;
  bool m_bDoingBuff = false, m_bDoingBuffNM = false;
  int m_nNMBuffCount = 30;
  int m_nCurSkillBuff = 0, m_nCurSkillBuffCount = 0, m_nCurSkillAura = 0, m_nCurSkillAuraCount = 0;
  int m_nDefenceRange = 400, m_nEnemyIdx = 0;
  int m_captainNpc = 0;  // whom it follows; 0: he isn't near
};
inline Global<AutoState> autoState;
inline bool m_bDoingQuest = false;  // lasts from map to map

inline void ResetAuto() { *autoState = {}; }
