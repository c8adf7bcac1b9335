/*
 * Defines the tables of item requests and item queries, both empty.
 */
#include "world/shell/Calls.h"

extern const std::span<const CallRow> kItemRequests{};
extern const std::span<const CallRow> kItemQueries{};
