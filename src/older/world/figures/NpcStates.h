#pragma once
#include <array>
#include <cstdint>

#include "core/memory/KNode.h"
#include "older/world/figures/NpcCodes.h"
#include "older/world/items/KMagicAttrib.h"

inline constexpr int kStateAttributes = 18;  // of one skill state; also the number of state graphics

// A timed state that a skill or an item caused. Its attributes are stored negated: applying them once more
// takes the effect back.
class KStateNode : public KNode {
 public:
  int m_SkillId = 0, m_Level = 0;
  int m_LeftTime = 0;  // ticks; negative: without end
  std::array<KMagicAttrib, kStateAttributes> m_State{};
  int m_StateGraphics = 0;  // shown on the body
  bool m_Keep = false;      // stays at time 0
};

struct NpcNormalState {
  int Type = 0;
  std::array<int, 3> Value{};
  int Time = 0;  // ticks left; not 0: active
};

struct NpcStates {
  std::array<NpcNormalState, NormalState::kCount> m_NormalState{};
  int m_ShownState = ShownState::kPlain;
  std::array<uint8_t, kStateAttributes> m_StateFlags{};  // state graphics from the server; 0: none
  int m_ProcessState = 1;                                // 0: states stand still
};
