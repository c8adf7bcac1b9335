#pragma once
#include <span>
#include <vector>

namespace tour {

// A situation of the older game that taps alone hardly ever lead to, and the presses by which players go on.
// NAME is the own character, OTHER the partner.
struct OlderOccasion {
  const char* name;
  const char* addressed;              // a townsperson, by his spot on the map; a player; null: nobody
  std::vector<const char*> commands;  // for the realm, before
  std::vector<const char*> presses;   // as `RandomGame::pressSoon` takes them
};

std::span<const OlderOccasion> olderOccasions();

}  // namespace tour
