#pragma once
// A file in scenarios/ defines Scenario objects, which register themselves.
#include <string>
#include <vector>

#include "sandbox/tour/Player.h"

namespace tour {

// Window sizes in pixels. The default is 16:9.
constexpr engine::Size k16By10{1152, 720}, k21By9{1680, 720};

enum class Game { Newer, Older, OlderPlain };  // Older: its Vietnamese edition

// One start of the client: a process, from its launch until `play` returns.
struct Launch {
  std::function<void(Player&)> play;
  std::vector<std::string> commands;  // for the realm, before the client starts
  engine::Size window;                // pixels; empty: the default
  int player = 1;                     // each has a folder, which lasts through the scenario
  bool alongside = false;             // starts together with the launch before it
  Game game = Game::Newer;
  bool currentData = false;  // the player's folder already holds what the update would fetch
};

// Launches against a realm of their own, one after the other, until one fails. Scenarios run side by side.
struct Scenario {
  Scenario(int place, std::string name, std::vector<Launch>);
  static const std::vector<const Scenario*>& all();  // ordered by place

  int place;  // of its pictures among those of the others
  std::string name;
  std::vector<Launch> launches;
};

}  // namespace tour
