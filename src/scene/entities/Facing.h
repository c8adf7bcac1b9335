#pragma once
// The two rules by which a figure picks one of its eight directions: 0 is north, then clockwise. `way` must
// not be (0, 0).
#include "engine/base/Geometry.h"

int directionOnGround(engine::Vec2 way);  // for turning: cells are half as high as wide, so y counts twice
int directionOnScreen(engine::Vec2 way);  // for walking: the plain angle
