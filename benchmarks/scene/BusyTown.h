#pragma once
#include <array>

#include "scene/WindowedGame.h"

namespace bench {

// The character stands in town with the HUD. Other players with differing looks, all on the screen, walk one
// cell east and back, and ten skill effects play among them.
class BusyTown {
 public:
  BusyTown(int figures, Gl);

  void sendMove(int figure);  // its next step
  void frame();
  double medianFrameSeconds(int frames);  // negative: the town isn't as described above

  WindowedGame game;

 private:
  void addFigure(int figure);
  void renewEffects();
  bool isEverybodyWalkingInView();

  std::vector<bool> m_atHome;  // of each figure, once it has taken the steps that were sent
  std::array<WeakPtr<Node>, 10> m_effects;
  int m_frames = 0;
};

}  // namespace bench
