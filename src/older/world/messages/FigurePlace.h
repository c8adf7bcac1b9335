#pragma once
// Puts characters where the server says.
#include <optional>

#include "older/world/figures/KNpc.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/shell/Globals.h"

struct FigurePlace {  // in a loaded region
  int region = -1;    // its slot
  int cellX = 0, cellY = 0, offX = 0, offY = 0;
};
std::optional<FigurePlace> figurePlaceAt(int x, int y);  // map units; nothing: the region isn't loaded

// The cells count who stands in them, so every change of place is between these two.
void leaveCell(const KNpc&);
void takeCell(KNpc&, const FigurePlace&);

KNpc* figureOf(uint32_t id);  // null: unknown
bool isOwnFigure(const KNpc&);
void stampRefresh(KNpc&);  // the server has mentioned it
