/*
 * Makes a picture fill the screen, leaving one that already does, or has no area, as it is.
 */
#include "login/Backdrop.h"

#include <algorithm>

void cover(Sprite& picture) {
  const Rect box = picture.box();
  const Size screen = app().screen.visibleSize();
  const bool covers =
      box.x <= 0 && box.y <= 0 && box.x + box.width >= screen.width && box.y + box.height >= screen.height;
  if (covers || box.width <= 0 || box.height <= 0) return;
  picture.setPosition({screen.width / 2, screen.height / 2});
  // The larger ratio fills both directions: 960 by 640 on 1280 by 720 gives max(1.33, 1.125, 1) =
  // 1.33.
  picture.setScale(std::max({screen.width / box.width, screen.height / box.height, 1.f}));
}
