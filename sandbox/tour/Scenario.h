#pragma once
// A file in scenarios/ defines Scenario objects, which register themselves.
#include <string>
#include <vector>

#include "sandbox/tour/Player.h"

namespace tour {

// Window sizes in pixels.
constexpr engine::Size k16By9{1072, 603}, k16By10{1152, 720}, k21By9{1680, 720};

enum class Game { Newer, Older, OlderPlain };  // Older: its Vietnamese edition

// One start of the client: a process, from its launch until `play` returns.
struct Launch {
  std::function<void(Player&)> play;
  std::vector<std::string> commands;  // for the realm, before the client starts
  engine::Size window = k16By9;
  int player = 1;          // each has a folder, which lasts through the scenario
  bool alongside = false;  // starts together with the launch before it
  Game game = Game::Newer;
};

// Without any needs, client and realm take turns in one process, on a clock that only their frames move on.
// All others are played in real time, against a realm with threads and sockets.
enum class Needs {
  Nothing,
  Network,  // web services, closed ports, or launches alongside
  Update    // the same, and the client begins without the data that the update fetches
};

// Launches against a realm of their own, one after the other, until one fails. Scenarios run side by side.
struct Scenario {
  Scenario(int place, std::string name, std::vector<Launch>, Needs = Needs::Nothing);
  static const std::vector<const Scenario*>& all();  // ordered by place

  int place;  // of its pictures among those of the others
  std::string name;
  std::vector<Launch> launches;
  Needs needs;
};

}  // namespace tour
