/*
 * Defines the table of automatic play's requests, which has no rows.
 */
#include "world/shell/Calls.h"

extern const std::span<const CallRow> kAutoPlayRequests{};
