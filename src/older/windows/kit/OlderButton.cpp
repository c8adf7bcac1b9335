/*
 * Builds keys from pictures or from the frames of a sprite, and puts a yellow title and a sound in
 * front of what Button does with a touch. The touch's beginning decides whether it counts; a
 * second half of a double click never reaches Button.
 */
#include "older/windows/kit/OlderButton.h"

#include "engine/scene/Touches.h"
#include "older/windows/kit/SprFrame.h"

OlderButton* OlderButton::create() { return make<OlderButton>(); }

OlderButton* OlderButton::create(const std::string& normal, const std::string& pressed,
                                 const std::string& disabled) {
  OlderButton* const button = create();
  button->setPictures(normal, pressed, disabled);
  button->setPlainLook(normal);
  return button;
}

OlderButton* OlderButton::ofSprite(const std::string& sprite, Frames frames) {
  OlderButton* const button = create(sprFrame(sprite, 0), sprFrame(sprite, frames.pressed),
                                     frames.disabled < 0 ? "" : sprFrame(sprite, frames.disabled));
  button->setPlainLook(sprite);
  button->setName(sprite);
  return button;
}

void OlderButton::touched(engine::TouchPhase phase, const Touch& touch) {
  // Decided at the beginning and kept until the next one, so the end of a dropped touch is dropped
  // too.
  if (phase == engine::TouchPhase::Began) m_isSecondHalf = !m_isRepeated && app().touches.followsQuickly();
  if (m_isSecondHalf) return;
  const auto colorTitle = [this](engine::Color3B color) {
    if (!title()) return;
    TextStyle style = title()->style();
    // Swaps the colors: the press stores the title's own color, and the release hands it back.
    m_titleColor = std::exchange(style.color, color);
    title()->setStyle(style);
  };
  if (phase == engine::TouchPhase::Began) colorTitle(kYellow);
  if (phase == engine::TouchPhase::Ended || phase == engine::TouchPhase::Cancelled) colorTitle(m_titleColor);
  if (phase == engine::TouchPhase::Ended) UiSoundPlay_Ui(m_sound);
  Button::touched(phase, touch);
}
