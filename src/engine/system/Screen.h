#pragma once
#include "engine/base/Geometry.h"

namespace engine {

// How the design is shown whole in a window.
struct Fit {
  float scale = 1;  // real pixels that a point takes
  Vec2 corner;      // its lower left one, in whole pixels from the window's
};

// A scale close to one pixel per point is rounded to it, so that pictures stay sharp.
inline Fit fitWhole(Size pixels, Size points) {
  const float fit = std::min(pixels.width / points.width, pixels.height / points.height);
  const float whole = std::round(fit);
  const float scale = whole > 0 && std::abs(fit - whole) < whole * 0.002f ? whole : fit;
  return {scale,
          {std::round((pixels.width - points.width * scale) / 2),
           std::round((pixels.height - points.height * scale) / 2)}};
}

// The window. Its points are 603.2 high however many pixels it has; bars fill what the design doesn't cover.
class Screen {
 public:
  virtual ~Screen() = default;
  virtual Size frameSize() const = 0;    // real pixels of the window
  virtual void setDesignSize(Size) = 0;  // points, shown whole
  virtual Size visibleSize() const = 0;  // the design size
  Vec2 visibleOrigin() const { return {}; }
  float scale() const { return fitWhole(frameSize(), visibleSize()).scale; }  // real pixels a point takes
  virtual Rect safeArea() const = 0;                                          // in points, free of notches
  virtual void setFrameRate(float perSecond) = 0;
  virtual float frameRate() const = 0;
  virtual float measuredFrameRate() const = 0;
  virtual void setClearColor(Color4B) = 0;
  virtual void setStatistics(bool) = 0;
  virtual void setFullScreen(bool) = 0;
};

}  // namespace engine
