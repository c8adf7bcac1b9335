#pragma once
#include <string>

#include "engine/base/Geometry.h"

namespace engine {

// Drives the program through its input. Every call runs frames, and returns at once if the program has ended.
class Tour {
 public:
  virtual ~Tour() = default;

  // `what` is a text, a node's name or a picture's name; see Finder.h.
  bool shows(const std::string& what) const;              // checks now, without running a frame
  bool see(const std::string& what, float seconds = 10);  // false: never seen
  bool tap(const std::string& what,
           float seconds = 10);  // false: never seen, or its window did not get the tap
  void wait(float seconds);      // at least one frame

  virtual void press(Vec2, int finger = 0) = 0;
  virtual void drag(Vec2, int finger = 0) = 0;
  virtual void lift(int finger = 0) = 0;
  virtual void wheel(Vec2, float notches) = 0;  // positive: scrolls down
  virtual void type(const std::string&) = 0;
  virtual void pressReturn() = 0;
  virtual void eraseText() = 0;  // of the field that is being edited
  virtual void resize(Size window) = 0;
  virtual void save(const std::string& name) = 0;  // a screenshot

 protected:
  virtual bool frame() = 0;  // false: the program has ended
};

}  // namespace engine
