#pragma once
#include "sandbox/realm/older/OlderWorld.h"

namespace realm {

OlderPlayer* tradePartner(const OlderPlayer&);  // null: the player isn't trading
uint32_t& tradePartnerOf(const OlderPlayer&);   // the partner's id; 0: none
void endTrade(OlderPlayer&, bool done);         // for both

}  // namespace realm
