#pragma once
// How the tour grows: a file in scenarios/ defines scenarios, which are then known by themselves.
#include <string>
#include <vector>

#include "sandbox/tour/Player.h"

namespace tour {

// One start of the client: a process, from its launch until `play` returns.
struct Launch {
  void (*play)(Player&);
  std::vector<std::string> orders;  // for the realm, before the client starts
  engine::Size window;              // pixels; empty: the usual one, 16:9
  int player = 1;                   // each has a folder, which lasts through the scenario
  bool alongside = false;           // starts together with the visit before it
};

// Visits to a realm of their own, one after the other, until one fails. Scenarios run side by side.
struct Scenario {
  Scenario(int place, std::string name, std::vector<Launch>);
  static const std::vector<const Scenario*>& all();  // by their places

  int place;  // of its pictures among those of the others
  std::string name;
  std::vector<Launch> visits;
};

}  // namespace tour
