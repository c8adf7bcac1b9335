#pragma once
#include <functional>
#include <random>

#include "engine/engine.h"
#include "sandbox/tour/Player.h"

namespace tour {

// Taps, drags and types at random, mostly on controls. It finds crashes, leaks, hangs and requests that the
// realm doesn't know.
class RandomPlayer {
 public:
  // TOUR_SEED and TOUR_STEPS choose another or a longer run.
  struct Run {
    unsigned seed, steps;
    bool isChosen;  // by TOUR_SEED
    std::string text() const;
  };
  static Run run();

  // `withoutControls`: its children are the map, not windows; may be null.
  RandomPlayer(Player& player, unsigned seed, std::function<const engine::Node*()> withoutControls)
      : m_player(player), m_random(seed), m_withoutControls(std::move(withoutControls)) {}

  void step();

 private:
  size_t below(size_t limit) { return m_random() % limit; }
  engine::Vec2 anywhere();
  engine::Vec2 onAControl();

  Player& m_player;
  std::mt19937 m_random;
  std::function<const engine::Node*()> m_withoutControls;
};

}  // namespace tour
