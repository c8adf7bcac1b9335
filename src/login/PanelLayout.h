#pragma once
// The layout of the creation panel: pictures that are placed from the edges or the middle of the screen.
//
//   {"designHeight": 603.2, "elements": [
//     {"id": "goitinh_nam", "image": "UI/denglu/denglu_btn_nan_01.png",
//      "alignX": "center", "x": -310, "y": 420}]}
//
// Also "alignY", "anchorX", "anchorY", "scale", "rotation" and "zorder". Places, but not sizes, grow with the
// screen's height over "designHeight".
#include <string>
#include <string_view>
#include <vector>

#include "engine/engine.h"

struct PanelElement {
  std::string id;     // what it does; most are only looked at
  std::string image;  // a frame of a sheet; never empty
  Vec2 position, anchor;
  float scale = 1, rotation = 0;
  int z = 0;
};

// In the order of the text; none when it is no layout. A value of the wrong type counts as absent.
std::vector<PanelElement> readPanelLayout(std::string_view json, Size screen);
