/*
 * Builds the bar from two pictures, a background and a gauge one level above it, both stretched to
 * the visible width. Each is optional, and `top` follows what was found.
 */
#include "gui/kit/ZELBottomProgressBar.h"

namespace {

constexpr float kBelowEdge = 5;  // the pictures' shaded rims lie outside the screen

// Without the round ends of its picture, which would look stretched. Null: no picture.
Sprite* straightPart(const std::string& picture, float left, float cut) {
  Frame* const whole = app().pictures.picture(picture);
  if (!whole) return nullptr;
  Rect part = whole->pixels();
  // Keeps the middle: with `left` 5 and `cut` 11, a picture 100 wide loses 5 pixels on the left
  // and 6 on the right. One no wider than `cut` is used whole.
  if (part.width > cut) {
    part.x += left;
    part.width -= cut;
  }
  return Sprite::create(Frame::create(whole->texture(), part));
}

void lay(Node* parent, Node* bar, int z) {
  const Size visible = app().screen.visibleSize();
  const Vec2 origin = app().screen.visibleOrigin();
  bar->setAnchor({0.5f, 0});
  bar->setScale(visible.width / bar->size().width, 1);
  parent->add(bar, {origin.x + visible.width / 2, origin.y - kBelowEdge}, z);
}

}  // namespace

ZELBottomProgressBar ZELBottomProgressBar::build(Node* parent, int z) {
  ZELBottomProgressBar bar;
  if (!parent) return bar;
  const float bottom = app().screen.visibleOrigin().y;
  // Stands if both pictures are missing. Otherwise the fill's height replaces it, and then the
  // background's, if there is one.
  bar.top = bottom + 20;

  if (Sprite* const fill = straightPart("loading_dijindutiao.png", 5, 11)) {
    bar.progress = Gauge::create(fill);
    bar.progress->setPercent(0);
    bar.top = bottom + fill->size().height;
    lay(parent, bar.progress, z + 1);
  }
  bar.background = straightPart("loading_di.png", 3, 8);
  if (bar.background) {
    bar.top = bottom + bar.background->size().height;
    lay(parent, bar.background, z);
  }
  return bar;
}
