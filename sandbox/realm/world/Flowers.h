/*
 * Declares the saved number of roses received, under its storage key.
 */
#pragma once
#include "sandbox/realm/State.h"

namespace realm {

inline constexpr Saved<uint32_t> kRosesReceived{"roses-received"};

}  // namespace realm
