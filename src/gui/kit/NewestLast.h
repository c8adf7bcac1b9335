#pragma once
// For a list whose newest line stands last, such as a chat. It follows the lines that come, unless the player
// has scrolled up to read.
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

}  // namespace kit
