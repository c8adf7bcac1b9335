#pragma once
#include <array>
#include <cstdint>

#include "older/world/figures/NpcCodes.h"

// Where a character stands, what it does and where it goes. Map units unless stated otherwise.
struct NpcMotion {
  // Position: region, cell and the offset in the cell in 1/1024 units
  int m_SubWorldIdx = 0;
  int m_RegionIdx = -1;  // -1: in no region, so it neither acts nor is shown
  int m_RegionId = 0;    // x in the low 16 bits, y in the high ones
  int m_MapX = 0, m_MapY = 0, m_MapZ = 0;
  int m_OffX = 0, m_OffY = 0;
  int m_Height = 0;  // above the ground: jumps and knock-backs
  int m_Dir = 0;     // 64 to a turn; 0 looks down the map, 16 left, 32 up
  int m_DesX = 0, m_DesY = 0;
  int m_OriginX = 0, m_OriginY = 0, m_OriginSubWorldIdx = 0;  // where the AI belongs
  uint32_t m_CurTrap = 0;  // the script of the cell that the local player last stood on

  // What it does
  int m_Doing = Doing::kNone;
  int m_Action = Motion::kFightStand;
  int m_FrameCount = 0, m_CurFrame = 0;  // ticks of what it does; m_CurFrame begins at 0
  NPCCMD m_Command = NPCCMD::None;       // begins with the next tick in which it is free
  std::array<int, 3> m_CommandParam{};
  int m_FreeForCommand = 1;
  int m_SkipActivate = 0;  // the next tick only clears it
  uint32_t m_LoopTick = 0;
  int m_SyncSignal = 0;  // the tick of the last message about it; a monster's is renewed in every tick

  // Ticks that each takes
  int m_DeathFrames = 15, m_StandFrames = 15, m_HurtFrames = 10, m_AttackFrames = 20, m_CastFrames = 20,
      m_WalkFrames = 12, m_RunFrames = 15, m_StandFrames1 = 0, m_SpecialFrames = 1080, m_SitFrames = 15;
  bool m_HasSpecialFrames = false;

  // Jumps, attacks, knock-backs
  int m_JumpFrames = 40;  // the longest jump
  int m_JumpFrameCount = 0, m_JumpDir = 0, m_JumpArc = 0;
  int m_SkillParam1 = 0, m_SkillParam2 = 0;  // the target: a point, or -1 and a slot
  int m_AttackStage = 0, m_RunAttackFrame = 0;
  int m_HurtHeight = 0, m_HurtDesX = 0, m_HurtDesY = 0;
  struct HurtMove {
    int regionId = 0, mapX = 0, mapY = 0, offX = 0, offY = 0, kind = 0;
  } m_HurtMove;
};
