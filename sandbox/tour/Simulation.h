#pragma once
#include "engine/test/TestApp.h"
#include "sandbox/tour/Player.h"

namespace tour {

// Runs the client and a realm of its own in turns, one frame after the other, on a clock that only the frames
// move on. There is no screen, no thread and no socket of the system, so the same seed always plays the same
// game, as fast as the machine can.
struct Simulation {
  static constexpr unsigned kFrameRate = 60;

  fs::path data;  // laid out as build/data/
  unsigned seed = 1;
  std::vector<std::string> commands = {};  // for the realm, before the client starts
  fs::path pictures = {};                  // empty: nothing is drawn
  engine::Size window{1280, 720};          // pixels
  unsigned frameRate = kFrameRate;         // of the client; the realm always keeps its own pace
  // Drawing takes most of the time, but what has appeared can only be found and pressed once it is drawn.
  unsigned framesPerDrawing = 6;
  // The files of the realm and of the client, for later launches. Empty: deleted at the end.
  fs::path home = {}, player = {};
  std::function<void(const engine::TestApp&)> watch = {};  // called after each frame

  // Returns the program's exit code. Besides the realm's commands, the player may tell it "restart": then it
  // begins anew, with the same seed and `commands`, and without what it has saved.
  int run(engine::Application&, const std::function<void(Player&)>& play) const;
};

// Commands for the realm, from the names of its habits: "bag-splits,low-numbers". Throws if there is no such
// habit.
std::vector<std::string> habitCommands(const std::string& names);

}  // namespace tour
