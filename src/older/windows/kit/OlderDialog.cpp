/*
 * Builds a window from a panel and a touch listener, and closes it after telling its opener. The
 * look given to init is kept, since it later decides which touches are taken, whether a drag
 * starts and where the panel ends up. Buttons and texts are placed by the panel's real size, so
 * init has to come before addButton and addText. A touch goes through began, which may start a
 * drag or let a derived window react, and ends in ended.
 */
#include "older/windows/kit/OlderDialog.h"

#include <algorithm>
#include <utility>

#include "core/text/Translate.h"
#include "engine/scene/Touches.h"
#include "gui/kit/Widgets.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"

namespace {

constexpr Size kPlainPanel{420, 400};

// A picture that can't be loaded gives a plain panel of the wanted size, or of 420 x 400 if none
// is given. The caller's color is used just when no picture was named.
Node* makePanel(const std::string& picture, Size size, Color4B color) {
  const std::string frame = picture.ends_with(".spr") ? sprFrame(picture, 0) : picture;
  Sprite* const sprite = Sprite::create(frame);
  if (!sprite->frame()) {
    Panel* const plain = Panel::create(size.width > 0 ? size : kPlainPanel);
    plain->setFill(picture.empty() ? color : kit::kBoxColor);
    return plain;
  }
  if (size.width > 0) sprite->setSize(size);
  return sprite;
}

// Searches the whole tree, as keys may sit in nested nodes. A hidden node hides its children as
// well; a disabled key doesn't count, but what lies on it is still searched.
bool holdsKey(const Node& parent, Vec2 at) {
  return std::ranges::any_of(parent.children(), [at](const Node* node) {
    if (!node->isVisible()) return false;
    const auto* const key = dynamic_cast<const Button*>(node);
    const bool takesTouches = (key && key->isEnabled()) || dynamic_cast<const TextField*>(node);
    return (takesTouches && node->covers(at)) || holdsKey(*node, at);
  });
}

}  // namespace

bool OlderDialog::init(const Look& look) {
  if (!Layer::init()) return false;
  m_look = look;
  Node* const panel = makePanel(look.panel, look.size, look.color);
  const Size own = panel->size();
  // The panel is held by its middle, so the wanted anchor becomes an offset: with anchor (0, 0) a
  // panel of 420 x 400 has its middle 210 to the right of the place and 200 above it.
  m_home = look.at.on(size()) + Vec2{(0.5f - look.anchor.x) * own.width, (0.5f - look.anchor.y) * own.height};
  // Narrow screens have less room beside the middle.
  if (own.width <= size().width) m_home.x = std::clamp(m_home.x, own.width / 2, size().width - own.width / 2);
  panel->setAnchor({0.5f, 0.5f});
  m_panel = add(panel, m_home);
  app().touches.markNew(*this);
  if (look.shade.a > 0) add(engine::LayerColor::create(look.shade), {}, -1);
  listen({.began = [this](const Touch& touch) { return began(touch); },
          .moved =
              [this](const Touch& touch) {
                if (m_canMove) m_drag.move(touch);
              },
          .ended = [this](const Touch&) { ended(); },
          .cancelled = [this](const Touch&) { ended(); },
          .area = look.modal ? this : m_panel});
  startUpdates();
  return true;
}

void OlderDialog::setcoloseButton(std::function<void(Node*)> closed) { m_closed = std::move(closed); }

void OlderDialog::buttonCallBackFunc(Node* sender) {
  // The callback or the removal may drop the last other reference to this dialog.
  const RefPtr<Node> keep = this;
  // Emptied before the call, so that a callback which closes the dialog again isn't called twice.
  if (const auto closed = std::exchange(m_closed, {})) closed(sender);
  removeFromParent();
}

Rect OlderDialog::getRect(const Node* onPanel) const {
  const Rect own = onPanel->box();
  const Vec2 corner = m_panel->toWorld({own.x, own.y});
  return {corner.x, corner.y, own.width, own.height};
}

// Windows that were opened later would cover it. A modal one stays below: it would block them.
void OlderDialog::gained() {
  if (!m_look.modal) bringToFront();
}

bool OlderDialog::hasKeyAt(Vec2 at) const { return holdsKey(*m_panel, at); }

OlderButton* OlderDialog::addButton(const std::string& sprite, PanelPlace at, std::function<void()> clicked,
                                    OlderButton::Frames frames) {
  // Callers that use the result at once must be sure that the sprite's name isn't empty.
  if (sprite.empty()) return nullptr;
  OlderButton* const button = OlderButton::ofSprite(sprite, frames);
  const Size panel = m_panel->size();
  Vec2 place = at.on(panel);
  if (!m_look.panel.empty() && dynamic_cast<Panel*>(m_panel.get())) {  // the places suit the picture's size
    // On the smaller plain panel a key meant for x = 500 would lie outside; with a width of 420 it
    // moves to 420.
    place.x = std::clamp(place.x, 0.f, panel.width);
    place.y = std::clamp(place.y, 0.f, panel.height);
  }
  m_panel->add(button, place, 1);
  button->whenClicked(std::move(clicked));
  return button;
}

Label* OlderDialog::addText(const std::string& text, PanelPlace at, float size, engine::Color3B color) {
  return m_panel->add(Label::create(text, {.size = size, .color = color, .font = _language_FontPath}),
                      at.on(m_panel->size()), 1);
}

void OlderDialog::setAnswers(Node* yes, Node* no) {
  app().touches.addMessage(*this);
  if (yes) yes->setKeys({engine::Key::Return});
  if (no) no->setKeys({engine::Key::Escape});
}

bool OlderDialog::began(const Touch& touch) {
  const RefPtr<Node> keep = this;
  const bool onPanel = isOnPanel(touch.at);
  // Refused, so that the touch can go to what lies behind.
  if (!onPanel && !m_look.modal) return false;
  if (m_look.movable) m_drag.begin(m_panel, touch);
  // This may close the dialog, hence the reference above and the question below whether it is
  // still on the stage.
  touchedBeside(touch);
  // A press that only closes it begins no double click. The last of a quick series may be followed by one too
  // many, which must hit nothing.
  if (!onPanel && !onStage() && !app().touches.followsQuickly()) app().touches.forgetPress();
  return true;
}

void OlderDialog::ended() {
  if (m_look.returns) return m_drag.end(m_home);
  m_drag.end();
}
