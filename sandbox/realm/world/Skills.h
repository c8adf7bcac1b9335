#pragma once
// The skills that a character has learned, and its shortcut keys.
#include "protocol/Shortcuts.h"
#include "sandbox/realm/State.h"
#include "sandbox/realm/world/Tables.h"

namespace realm {

inline constexpr Saved<std::map<uint32_t, uint16_t>> kSkills{"skills"};  // levels by skill id
inline constexpr Saved<std::vector<ShortcutEntry>> kShortcuts{"shortcuts"};

uint16_t skillLevel(const Player&, uint32_t skillId);           // 0: not learned
void setSkillLevel(Player&, uint32_t skillId, uint16_t level);  // 0 removes it; tells the client
bool isOfOwnSchool(const Player&, const _SkillBase&);           // whether he can learn it with points

}  // namespace realm
