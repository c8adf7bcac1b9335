#pragma once
// The table of the game screen's windows. A row here puts a new window under the general checks in
// tests/scene/strain/ and under the fuzz target `game`.
#include <span>

class TestGame;

struct WindowCase {
  const char* name;
  void (*open)(TestGame&);
};

std::span<const WindowCase> everyWindow();
