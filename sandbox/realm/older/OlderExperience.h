#pragma once
#include "sandbox/realm/older/OlderWorld.h"

namespace realm {

void earnOlder(OlderPlayer&, int experience);  // the character may reach new levels

}  // namespace realm
