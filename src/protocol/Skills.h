#pragma once
// The list of the player's learned skills. Casting them is in Combat.h.
#include "protocol/MessageId.h"

// Skills that need not be learned.
inline constexpr uint32_t kSkillAttackButton = 1;  // asked for by the HUD; sent as one of the next two
inline constexpr uint32_t kSkillPlainAttack = 377;
inline constexpr uint32_t kSkillBowAttack = 378;
inline constexpr uint32_t kSkillGather = 364;  // sent as the plain attack

#pragma pack(push, 1)

struct stAddUserSkillPropertyUserCmd {  // server → client: a skill was learned or changed
  static constexpr MessageId kId{Command::Property, 13};
  stNullUserCmd head;
  uint32_t skillId;
  uint16_t level;
  uint16_t bonusLevel;
  uint64_t extra;  // kept with the skill, not read
};
static_assert(sizeof(stAddUserSkillPropertyUserCmd) == 22);

struct SkillRemoved {  // server → client
  static constexpr MessageId kId{Command::Property, 15};
  stNullUserCmd head;
  uint32_t skillId;
};
static_assert(sizeof(SkillRemoved) == 10);

using AllSkillsRemoved = EmptyMessage<Command::Property, 33>;  // server → client

#pragma pack(pop)
