#pragma once
// How many there are of each thing and each kind of money. The service Ledger.cpp notes what changed them.
#include <map>
#include <string>

#include "sandbox/realm/Event.h"

namespace realm {

struct World;

using Goods = std::map<std::string, int64_t>;

namespace events {
inline constinit Event<World&, Goods&> countingGoods;  // those that no character carries or stores
}

}  // namespace realm
