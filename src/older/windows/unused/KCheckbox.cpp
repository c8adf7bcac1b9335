/*
 * Shows one of two stacked pictures beside a text and keeps the state only in which picture is
 * visible, so `click` and `getStatus` share no separate flag. A free function below reads numbers
 * from text.
 */
#include "older/windows/unused/KCheckbox.h"

#include <cstdlib>

#include "core/text/Translate.h"
#include "older/world/shell/ClientValues.h"

KCheckbox* KCheckbox::create(const std::string& off, const std::string& on, const std::string& text,
                             bool isOn) {
  KCheckbox* const box = make<KCheckbox>();
  Sprite* const offPicture = Sprite::create(off);
  const Size size = offPicture->size();
  Label* const label =
      Label::create(translate(text.c_str()), {.size = 20, .color = kYellow, .font = _language_FontPath});
  // Fits the text to the height of the off picture: 30 over 24 gives 1.25. The floor of 1 prevents
  // a division by zero when the label has no height.
  const float scale = size.height / std::max(1.f, label->size().height);
  label->setScale(scale);
  label->setAnchor({0, 0.5f});
  box->setSize({2 * size.width + label->size().width * scale, 1.5f * size.height});
  box->m_off = box->add(offPicture, {size.width, size.height / 2});
  box->m_on = box->add(Sprite::create(on), {size.width, size.height / 2});
  box->add(label, {2 * size.width, size.height / 2});
  box->m_off->setVisible(!isOn);
  box->m_on->setVisible(isOn);
  return box;
}

bool KCheckbox::getStatus() const { return m_on->isVisible(); }

bool KCheckbox::click() {
  const bool isOn = !getStatus();
  m_on->setVisible(isOn);
  m_off->setVisible(!isOn);
  return isOn;
}

int CcharToDouble(const char* text, double& value) {
  if (!text) return 0;
  char* end = nullptr;
  const double read = std::strtod(text, &end);
  // `strtod` leaves `end` at the start if it found no number, and `value` then keeps what the
  // caller put there. "12ab" gives 12.
  if (end == text) return 0;
  value = read;
  return 1;
}
