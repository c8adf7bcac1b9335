#include "older/windows/game/PlainBar.h"

#include <algorithm>

PlainBar::PlainBar(Size screen) {
  constexpr float kLeftOfMiddle = 60;
  constexpr float kStick = 290;   // so much belongs to the stick and the keys beside it
  constexpr float kSkills = 443;  // the skill keys, and what stands between them and the bar
  const float own = Sprite::create(kPicture)->size().width;
  const float right = std::min(screen.width / 2 - kLeftOfMiddle + own / 2, screen.width - kSkills);
  left = std::max(right - own, kStick);
  width = std::max(right - left, 1.f);
  isNarrow = width < own;
}
