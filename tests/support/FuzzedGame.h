#pragma once
// For fuzz targets that need a running game.
#include <functional>

#include "support/TownGame.h"

// Calls `play` with a game in town. A replayed file gets a new game. Starting one takes far longer than most
// inputs, so the fuzzer keeps a game for several inputs: if a finding does not come back in the replay, its
// stack trace is all there is.
void playFuzzInput(int inputsPerGame, const std::function<void(TownGame&)>& play);
