#pragma once
// The shortcut keys that the server keeps for each character.
#include "protocol/MessageId.h"

// What a key is bound to. The server also sends other types up to `kLastShortcutType`.
inline constexpr uint32_t kShortcutNone = 0, kShortcutItem = 1, kShortcutSkill = 2, kLastShortcutType = 5;

// Skill keys are the key codes from 112 on in group 0; item keys are '1' to '5' in group 255.
inline constexpr uint8_t kFirstSkillKey = 112, kSkillKeyGroup = 0;
inline constexpr uint8_t kFirstItemKey = '1', kItemKeyGroup = 255;

#pragma pack(push, 1)
struct ShortcutEntry {
  uint32_t key;  // only the low byte counts
  uint32_t type;
  uint32_t id;  // of the skill or item
  uint8_t group;
};

struct ShortcutList {  // both directions; `count` entries follow
  static constexpr MessageId kId{Command::Property, 12};
  stNullUserCmd head;
  uint16_t count;
  uint8_t mark;  // the server's own value; the client sends it back unchanged
};
#pragma pack(pop)
static_assert(sizeof(ShortcutEntry) == 13 && sizeof(ShortcutList) == 9);
