/*
 * Builds a centered message panel whose title and text take their places from the panel's size at
 * the moment they are set. setPanelSize therefore has to come before setTitle and setContentText.
 * A pressed button reaches the callback first, then the popup is removed.
 */
#include "legacy/vn/kit/PopupLayer.h"

#include "legacy/ui/kit/SprFrame.h"

bool PopupLayer::init(const std::string& picture) {
  if (!Layer::init()) return false;
  m_panel = Sprite::create(picture.ends_with(".spr") ? sprFrame(picture, 0) : picture);
  if (!m_panel->frame()) return false;
  add(m_panel, {size().width / 2, size().height / 2});
  listen({.began = [](const Touch&) { return true; }});
  return true;
}

void PopupLayer::setPanelSize(Size size) {
  m_panel->setSlices(true);
  m_panel->setSize(size);
}

void PopupLayer::setTitle(const std::string& text, float letters) {
  if (m_title) m_title->removeFromParent();
  // A panel 300 high puts the title 150 - 35 = 115 above the center.
  m_title = add(Label::create(text, {.size = letters}),
                {size().width / 2, size().height / 2 + m_panel->size().height / 2 - 35}, 1);
}

void PopupLayer::setContentText(const std::string& text, float letters, float sideMargin,
                                float heightMargin) {
  if (m_text) m_text->removeFromParent();
  m_text = add(Label::create(text, {.size = letters}), {size().width / 2, size().height / 2}, 1);
  const Size panel = m_panel->size();
  // The side margin counts twice, the height margin once: 400 by 300 with margins 20 and 80 leaves
  // 360 by 220.
  m_text->setArea({panel.width - 2 * sideMargin, panel.height - heightMargin});
}

Button* PopupLayer::addButton(const std::string& normal, const std::string& pressed, const std::string& title,
                              int tag) {
  Button* const button = add(Button::create(normal, pressed), {size().width / 2, size().height / 2}, 2);
  button->setTag(tag);
  button->setTitle(title, {.size = 20, .color = {0, 0, 0}});
  button->whenClicked([this, button] { buttonCallback(button); });
  return button;
}

void PopupLayer::buttonCallback(Node* button) {
  // Keeps the popup alive even if the callback removes it.
  const RefPtr<Node> keep = this;
  if (m_pressed) m_pressed(button);
  removeFromParent();
}
