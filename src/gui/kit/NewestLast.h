#pragma once
// For a list whose newest line stands last, such as a chat. It follows the lines that come, unless the player
// has scrolled up to read.
#include <functional>

#include "engine/engine.h"

namespace kit {

// Ask before a line is appended; if so, `toBottom` afterwards.
inline bool showsNewest(const ListView& list) {
  constexpr float kAlmost = 20;  // points
  return list.offset() > -kAlmost;
}

// The lines below it stay where they are on the screen.
inline void removeOldLine(ListView& list, int row) {
  const float offset = list.offset();
  list.remove(row);
  list.setOffset(offset);
}

// Whether a press on a part of a line is complete. It also counts if new lines have pushed that part away
// from under the finger.
inline bool isTapped(const Node& pressed, TouchPhase phase, const Touch& touch) {
  if (phase != TouchPhase::Cancelled) return phase == TouchPhase::Ended;
  constexpr float kScrolls = 10;  // points; a finger that moves further scrolls the list
  return touch.start.distance(touch.at) <= kScrolls && !pressed.covers(touch.at);
}

inline void whenTapped(engine::Widget& part, std::function<void(const Touch&)> tapped) {
  part.whenTouched([&part, tapped = std::move(tapped)](TouchPhase phase, const Touch& touch) {
    if (isTapped(part, phase, touch)) tapped(touch);
  });
}

}  // namespace kit
