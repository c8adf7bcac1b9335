#pragma once
// Sprites of the older runtime, ".spr".
#include <string>
#include <vector>

#include "engine/engine.h"

struct SprStep {
  engine::Pixels picture;
  int left, top;  // of the picture, in the sprite
};

struct SprDrawing {
  int width, height;
  int centerX, centerY;  // the point that stands on the ground
  int directions;        // the steps of one direction follow each other
  int interval;          // milliseconds per step
  std::vector<SprStep> steps;
};

// All steps share the 256 colors that fit them best.
std::string sprOf(const SprDrawing&);
