#pragma once
// Values between a minimum and a maximum, as the server draws them: the same limits always cost the same
// number of draws.
#include "older/world/items/KMagicAttrib.h"
#include "older/world/items/generator/PropertyTables.h"

int rolled(int min, int max);  // if the maximum is more than 1 below the minimum: 0, and nothing is drawn
KMagicAttrib rolled(const KMACP&);
