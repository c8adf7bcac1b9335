#pragma once
#include "engine/base/Geometry.h"

namespace engine {

// The window. Its points are 603.2 high however many pixels it has; bars fill what the design doesn't cover.
class Screen {
 public:
  virtual ~Screen() = default;
  virtual Size frameSize() const = 0;    // real pixels of the window
  virtual void setDesignSize(Size) = 0;  // points, shown whole
  virtual Size visibleSize() const = 0;  // the design size
  Vec2 visibleOrigin() const { return {}; }
  virtual Rect safeArea() const = 0;  // in points, free of notches
  virtual void setFrameRate(float perSecond) = 0;
  virtual float frameRate() const = 0;
  virtual float measuredFrameRate() const = 0;
  virtual void setClearColor(Color4B) = 0;
  virtual void setStatistics(bool) = 0;
  virtual void setFullScreen(bool) = 0;
};

}  // namespace engine
