#pragma once
// The layout of the creation panel: pictures that are placed from the edges or the middle of the screen.
//
//   {"designHeight": 603.2, "elements": [
//     {"id": "goitinh_nam", "image": "UI/denglu/denglu_btn_nan_01.png",
//      "alignX": "center", "x": -310, "y": 420}]}
//
// Also "alignY", "anchorX", "anchorY", "scale", "rotation" and "zorder". Positions, but not sizes, are scaled
// by the screen's height divided by "designHeight".
#include <string>
#include <string_view>
#include <vector>

#include "engine/engine.h"

struct PanelElement {
  std::string id;     // its role; most elements are only decoration
  std::string image;  // a frame of a sheet; never empty
  Vec2 position, anchor;
  float scale = 1, rotation = 0;
  int z = 0;
};

// Returns the elements in file order, or none for an invalid layout. Values of the wrong type are ignored.
std::vector<PanelElement> readPanelLayout(std::string_view json, Size screen);
