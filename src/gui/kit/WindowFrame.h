#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/engine.h"

namespace kit {

// The defaults are those of the large standard window. Positions count from the panel's lower left corner.
struct FrameSpec {
  std::string title;
  std::string picture = "UI/UIcommon/Background_E17.png";  // stretched in nine slices if it has another size
  Size size{795, 478};
  float screenShare = 0.92f;            // scaled to this share of the screen's width or height; 0: not scaled
  std::optional<uint8_t> dimmer = 120;  // its opacity; none: touches beside the panel pass through
  bool closeOnOutsideTap = false;
  float titleSize = 20;
  Color3B titleColor{255, 226, 140};
  float titleOutline = 1;
  std::optional<Vec2> titleAt = {};  // none: centered, 21 below the top
  std::optional<Vec2> closeAt = {};  // none: 40 from the right, 21 below the top
  float closeScale = 0.9f;
  std::string closePicture = "UI/UIcommon/Close_c1.png";
};

// Adds a centered panel with a background, a label named "title" and a button named "close". The panel is
// scaled as a whole, so its children use design units. It swallows the touches on it.
Panel* addWindowFrame(Node& window, const FrameSpec&, std::function<void()> onClose);

// The scale at which something of that size takes the given share of the screen's width or height.
float scaleToScreen(Size, float share);

}  // namespace kit
