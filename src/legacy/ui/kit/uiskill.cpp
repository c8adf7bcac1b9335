#include "legacy/ui/kit/uiskill.h"

#include "legacy/ui/kit/Markup.h"

void uiskill::setTitle(const std::string& text, float letters) {
  addText(text, {panel().size().width / 2, panel().size().height - 35}, letters);
}

void uiskill::setContentText(const std::string& text, float letters, float side, float top) {
  const Size size = panel().size();
  addText(text, {size.width / 2, size.height / 2}, letters)
      ->setArea({size.width - 2 * side, size.height - top});
}

bool uiskill::addButton(const std::string& normal, const std::string& selected, const std::string& title,
                        int tag) {
  Button* const key = Button::create(normal, selected);
  key->setTitle(title, olderText({0, 0, 0}, 20));
  key->whenClicked([this, tag] {
    if (m_pressed) m_pressed(tag);
    buttonCallBackFunc();
  });
  const Vec2 middle{panel().size().width / 2, panel().size().height / 2};
  m_keys.push_back(panel().add(key, middle, 1));
  engine::lineUp(m_keys, false, 10);  // beside each other, where the first one stood
  for (Node* const each : m_keys) each->setPosition(each->position() + middle);
  return true;
}
