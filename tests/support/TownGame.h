#pragma once
// A game on the town's map that can end and begin again within one process, as it does for a player.
#include "support/TestGame.h"

class TownGame : public TestGame {
 public:
  TownGame();

  void changeMap(const std::string& fileName, uint32_t x, uint32_t y);  // `enterMap` in fewer frames
  void enterTown();
  void populate();  // an NPC and a character, both with small temp ids, and an item in the bag
  void openEveryWindow();
  bool isPlaying() const;  // false once the scene is being left; `scene()` may be gone then
  // Leaves the present game; singletons stay as they are.
  void startNextGame(const std::string& characterName = kOwnName);

  // Without a frame; does nothing unless `isPlaying`.
  void deliver(std::string_view bytes);
};
