/*
 * Defines the tables of player requests and player queries, both empty.
 */
#include "world/shell/Calls.h"

extern const std::span<const CallRow> kPlayerRequests{};
extern const std::span<const CallRow> kPlayerQueries{};
