#pragma once
// The sign over a character who leads an open team or wants to trade.
#include "sandbox/realm/older/OlderWorld.h"

namespace realm {

namespace olderSign {
inline constexpr uint8_t kNone = 0, kTeamOpen = 1, kTradeOpen = 2, kTrading = 3;
}
void showSign(OlderPlayer&, uint8_t sign, const std::string& text = "");
uint8_t signOf(const OlderPlayer&);

}  // namespace realm
