/*
 * Defines the tables of trade requests and trade queries, both empty.
 */
#include "world/shell/Calls.h"

extern const std::span<const CallRow> kTradeRequests{};
extern const std::span<const CallRow> kTradeQueries{};
