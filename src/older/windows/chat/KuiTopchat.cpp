#include "older/windows/chat/KuiTopchat.h"

#include "older/windows/kit/Markup.h"

namespace {

constexpr float kMargin = 5, kPerRow = 8;  // above and below the text together

}  // namespace

bool KuiTopchat::init(const std::string& text, Vec2 at) {
  if (!Node::init()) return false;
  m_at = at;
  m_bubble = Sprite::create("img_chat.png");
  if (!m_bubble) return false;
  m_bubble->setSlices(true);
  add(m_bubble.get(), at);
  m_rich = RichText::create(m_bubble->size().width - 2 * kMargin);
  m_rich->setAnchor({0, 0});
  m_bubble->addChild(m_rich, 1);
  Show(text);
  return true;
}

// Rows above the second one raise the bubble, so that it doesn't cover the character.
void KuiTopchat::Show(const std::string& text) {
  if (text == m_shown) return;
  m_shown = text;
  m_rich->clear();
  AddMarkedText(*m_rich, text, {.moving = true});
  const auto rows = static_cast<float>(m_rich->rows());
  m_bubble->setSize({m_bubble->size().width, m_rich->size().height + kPerRow * rows});
  m_rich->setPosition({kMargin, kPerRow * rows / 2});
  m_bubble->setPosition(rows >= 3 ? m_at + Vec2{0, 15 * rows - 30} : m_at);
}

void KuiTopchat::setChatPosition(Vec2 at) { m_bubble->setPosition(at); }
