#pragma once
// The table of the older game's dialogs. A row here puts a new one under the general checks of
// game/EveryDialogTest.cpp and into the benchmark of a long evening.
#include <span>

#include "older/windows/game/KgameWorld.h"

struct DialogCase {
  const char* name;
  const DialogSlot& slot;
  void (*open)(KgameWorld&);
};

std::span<const DialogCase> everyDialog();
