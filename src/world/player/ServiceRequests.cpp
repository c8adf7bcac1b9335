/*
 * Defines the tables of service requests and service queries, both empty.
 */
#include "world/shell/Calls.h"

extern const std::span<const CallRow> kServiceRequests{};
extern const std::span<const CallRow> kServiceQueries{};
