#pragma once
#include "render/map/MapFile.h"
#include "sandbox/data/SampleMap.h"

// The east field of the sample maps, repeated in both directions and laid out by the sandbox's map writer.
struct LargeMap {
  MapFile file;
  SampleMap::Cell start, goal;  // passable, near the western and the eastern edge
};

LargeMap makeLargeMap(int repeats);
