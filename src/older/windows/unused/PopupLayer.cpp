/*
 * Gathers the pieces of a popup first and adds them to the layer when it is first entered, so
 * setters can still change them until then. The parent of `m_menu` marks that this has happened. A
 * click reports its button to the callback and then removes the popup.
 */
#include "older/windows/unused/PopupLayer.h"

#include "older/windows/kit/SprFrame.h"

bool PopupLayer::init(const std::string& background, bool isSprite) {
  const std::string picture = isSprite ? sprFrame(background, 0) : background;
  if (!Layer::init() || picture.empty()) return false;
  m_background = Sprite::create(picture);
  if (!m_background->frame()) return false;
  m_stretched = Sprite::create(picture);
  m_stretched->setSlices(true);
  m_menu = make<Node>();
  // Claims touches that reach the layer.
  listen({.began = [](const Touch&) { return true; }});
  return true;
}

void PopupLayer::onEnter() {
  Layer::onEnter();
  if (m_menu->parent()) return;  // shown again
  const Vec2 middle{size().width / 2, size().height / 2};
  const bool isStretched = m_panelSize.width > 0 && m_panelSize.height > 0;
  // Both variants exist since `init`; a panel size with two positive sides chooses the stretched
  // one.
  Sprite* const ground = isStretched ? m_stretched : m_background;
  if (isStretched) ground->setSize(m_panelSize);
  const Size panel = ground->size();
  add(ground, middle);
  engine::lineUp(m_menu->children(), false, 10);
  add(m_menu.get(), middle, 1);
  // The title sits 35 below the upper edge: 115 above the middle of a panel 300 high.
  if (m_title) add(m_title.get(), middle + Vec2{0, panel.height / 2 - 35}, 1);
  if (m_text) {
    m_text->setArea({panel.width - m_margins.width, panel.height - m_margins.height});
    add(m_text.get(), middle, 1);
  }
}

void PopupLayer::setTitle(const std::string& text, float letters) {
  // The font is read here, so a derived class must set `m_font` before texts and buttons are made.
  m_title = Label::create(text, {.size = letters, .font = m_font});
}

void PopupLayer::setContentText(const std::string& text, float letters, float side, float top) {
  m_text = Label::create(text, {.size = letters, .font = m_font});
  // The side margin counts twice, the top one once. With a side of 20, a panel 400 wide leaves 360
  // for the text.
  m_margins = {2 * side, top};
}

bool PopupLayer::addButton(const std::string& normal, const std::string& selected, const std::string& title,
                           int tag) {
  Button* const key = Button::create(normal, selected);
  key->setTitle(title, {.size = 20, .color = {0, 0, 0}, .font = m_font});
  key->whenClicked([this, key] { buttonCallback(key); });
  m_menu->addChild(key, 0, tag);
  return true;
}

void PopupLayer::buttonCallback(Node* sender) {
  // The callback may drop the last other reference to the popup; this one keeps it alive for the
  // removal below.
  const RefPtr<Node> keep = this;
  if (m_pressed) m_pressed(sender);
  removeFromParent();
}
