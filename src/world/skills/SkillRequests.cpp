/*
 * Defines the tables of skill requests and skill queries, both empty.
 */
#include "world/shell/Calls.h"

extern const std::span<const CallRow> kSkillRequests{};
extern const std::span<const CallRow> kSkillQueries{};
