#pragma once
// How many there are of each thing and each kind of money. The service Ledger.cpp notes what changed them.
#include <map>
#include <string>

#include "sandbox/realm/Event.h"

namespace realm {

struct World;

using Goods = std::map<std::string, int64_t>;

// A piece with another number of stars is another kind of goods.
inline void addGoods(Goods& goods, const std::string& name, int64_t stars, int64_t count) {
  goods[stars == 0 ? name : name + " +" + std::to_string(stars)] += count;
}

namespace events {
inline constinit Event<World&, Goods&> countingGoods;  // those that no character carries or stores
}

}  // namespace realm
