/*
 * Defines the tables of stall requests and stall queries, both empty.
 */
#include "world/shell/Calls.h"

extern const std::span<const CallRow> kStallRequests{};
extern const std::span<const CallRow> kStallQueries{};
