/*
 * Draws a background, a progress bar and a percent text across the screen and takes the touches.
 * init creates the label and the bar that setPercent changes together, so it must have run first.
 */
#include "older/windows/login/LoadingPicture.h"

#include "older/world/shell/ClientValues.h"

bool LoadingPicture::init() {
  if (!Layer::init()) return false;
  const Vec2 middle{size().width / 2, size().height / 2};
  Sprite* const ground = Sprite::create("transence.png");
  if (ground->size().width > 0) ground->setScale(size().width / ground->size().width);
  add(ground, middle);
  const Vec2 at{middle.x, size().height / 4 - 50};
  Sprite* const strip = Sprite::create("loadingStart.png");
  // A strip without a width keeps the factor 1, which avoids dividing by zero.
  const float stretch = strip->size().width > 0 ? size().width / strip->size().width : 1;
  strip->setScale(stretch, 2);
  add(strip, at, 1);
  const float below = at.y - strip->size().height - 12;  // the strip is drawn twice as high
  const TextStyle letters{.size = 15, .outline = 1, .font = _language_FontPath};
  add(Label::create("loading...", letters), {middle.x, below}, 1);
  m_percent = add(Label::create("%0", letters), {middle.x + 60, below}, 1);
  m_bar = engine::Gauge::create(Sprite::create("loadingEnd.png"));
  m_bar->setAnchor({0.5f, 0.5f});
  m_bar->setScale(stretch, 2);
  m_bar->setPercent(1);
  add(m_bar, at, 2);
  listen({.began = [](const Touch&) { return true; }, .area = this});
  return true;
}

void LoadingPicture::setPercent(int percent) {
  // The doubled sign prints one percent sign, in front of the number: 45 becomes "%45".
  m_percent->setText(textf("%%%d", percent));
  m_bar->setPercent(static_cast<float>(percent));
}
