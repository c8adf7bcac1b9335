#pragma once
// The table of the game screen's windows. A row here puts a new window under the general checks in
// tests/scene/strain/, under the fuzz target `game` and into the benchmark of a long evening.
#include <span>

struct WindowCase {
  const char* name;
  void (*open)();  // in the running game scene
};

std::span<const WindowCase> everyWindow();
