/*
 * Draws a button from up to three pictures, or as a plain box with a name while there is no normal
 * picture. touched() records whether the finger is over the button; draw() picks the picture from
 * that and from the enabled and bright states, and visit() enlarges the button with its children
 * while it is held. Whatever may change the size must end in centerTitle(), because the title, the
 * picture and the zoom all rely on m_middle.
 */
#include "engine/widget/Button.h"

#include "engine/base/App.h"
#include "engine/widget/Look.h"

namespace engine {
namespace {

constexpr uint8_t kGray = 130;  // brightness of a grayed button that has no disabled picture
constexpr Size kPlainButton{100, 36};
constexpr float kPlainMargin = 4;

}  // namespace

// Drawn with its own color and opacity multiplied by the button's.
class Button::Title : public Label {
 public:
  void draw(Painter& painter, const Transform& toScreen) override {
    // The title has this special shade only while it sits directly in a button; under another
    // parent it is drawn like an ordinary label.
    const auto* button = dynamic_cast<Button*>(parent());
    drawShaded(painter, toScreen, button ? button->shade().tinted({color(), opacity()}) : shade());
  }
};

Button* Button::create() { return make<Button>(); }

Button* Button::create(const std::string& normal, const std::string& pressed, const std::string& disabled) {
  auto* button = make<Button>();
  button->setPictures(normal, pressed, disabled);
  button->setPlainLook(normal);
  return button;
}

void Button::setPlainLook(const std::string& name) {
  if (m_normal) return;
  // find_last_of returns npos when nothing is found, and npos + 1 wraps to 0. "ui/ok.png" gives
  // "ok"; without a dot the length becomes huge and substr takes the rest of the name.
  const size_t begin = name.find_last_of("/\\") + 1;  // 0 without a folder
  m_plainName = Label::create(name.substr(begin, name.rfind('.') - begin), {.size = 14});
  centerTitle();
}

bool Button::init() {
  m_look = Sprite::create();
  bornTouchable();
  return Widget::init();
}

bool Button::setPictures(const std::string& normal, const std::string& pressed, const std::string& disabled) {
  bool all = true;
  // An empty name clears the picture, a found one replaces it, and a missing one keeps the former
  // and makes the result false. Each picture is decided on its own, so the others may change even
  // then.
  const auto find = [&](const std::string& name, const RefPtr<Frame>& former) -> RefPtr<Frame> {
    if (name.empty()) return nullptr;
    if (Frame* frame = app().pictures.picture(name)) return frame;
    all = false;
    return former;
  };
  const auto n = find(normal, m_normal), p = find(pressed, m_pressed), d = find(disabled, m_disabled);
  show(n, p, d);
  return all;
}

void Button::setFrames(Frame* normal, Frame* pressed, Frame* disabled) {
  // Unlike the normal picture, the other two are cleared by null.
  show(normal ? normal : m_normal.get(), pressed, disabled);
}

void Button::show(Frame* normal, Frame* pressed, Frame* disabled) {
  m_normal = normal;
  m_pressed = pressed;
  m_disabled = disabled;
  centerTitle();
}

// A title that was moved keeps its distance from the middle.
void Button::centerTitle() {
  // This must run even without a title, so that setTitle() finds the right middle. If the width
  // grows from 100 to 140, a title at x = 60 was 10 beside the middle and moves to 80.
  const Vec2 before = std::exchange(m_middle, {size().width / 2, size().height / 2});
  if (m_title) m_title->setPosition(m_middle + (m_title->position() - before));
}

void Button::removeChildren() {
  for (Node* node : children())
    if (node != m_title.get() && node->parent() == this) node->removeFromParent();
}

void Button::setSlices(bool on, Rect middle) { m_look->setSlices(on, middle); }
void Button::setFlip(bool x, bool y) { m_look->setFlip(x, y); }

Size Button::size() const {
  // A size that was set wins over the picture's; setting an empty size returns to the picture's.
  if (m_setSize != Size{}) return m_setSize;
  return m_normal ? m_normal->whole() : m_plainName ? kPlainButton : Size{};
}

void Button::setSize(Size size) {
  m_setSize = size;
  centerTitle();
}

void Button::setTitle(const std::string& text, const TextStyle& style) {
  // An existing title keeps its position and its other properties; only a new one is placed in the
  // middle.
  if (m_title) {
    m_title->setText(text);
    m_title->setStyle(style);
    return;
  }
  m_title = add(make<Title>(text, style), m_middle);
}

void Button::touched(TouchPhase phase, const Touch& touch) {
  // A new touch is over the button by definition, a moving one is tested, and any other phase
  // clears the flag. It is set before Widget::touched, so that handlers called there see the new
  // state.
  m_under = phase == TouchPhase::Began || (phase == TouchPhase::Moved && holdsAt(touch.at));
  Widget::touched(phase, touch);
}

void Button::draw(Painter& painter, const Transform& toScreen) {
  const bool gray = !m_bright || (m_grayWhenDisabled && !isEnabled()), down = m_under && isPressed();
  // A disabled picture has priority when gray, then the pressed one while held. Without a disabled
  // picture, the one chosen is darkened to about half, 130 of 255.
  Frame* frame = gray && m_disabled ? m_disabled : down && m_pressed ? m_pressed : m_normal;
  if (!frame && !m_plainName) return;
  Color4B shade = this->shade();
  if (gray && !m_disabled) shade = shade.tinted({kGray, kGray, kGray});
  if (!frame) {
    drawPlainBox(painter, toScreen, size(), shade, globalZ());
    // A title takes the place of the name. Otherwise the name is shrunk to fit, to 92 in a box 100
    // wide, and never to less than 1.
    if (m_title || !m_plainName) return;
    m_plainName->shrinkToWidth(std::max(size().width - 2 * kPlainMargin, 1.f));
    m_plainName->setPosition(m_middle);
    return drawPart(*m_plainName.get(), *this, shade, painter, toScreen);
  }
  m_look->setFrame(frame);
  m_look->setSize(m_setSize);
  m_look->setPosition(m_middle);  // the three pictures may differ in size
  drawPart(*m_look.get(), *this, shade, painter, toScreen);
}

void Button::visit(Painter& painter, const Transform& toScreen) {
  if (!m_under || !isPressed() || m_pressZoom == 0) return Widget::visit(painter, toScreen);
  const float zoom = 1 + m_pressZoom;
  const Vec2 middle = toParent().apply(m_middle);
  // Scaling alone would push the button away from its place, so the shift brings its middle back:
  // with zoom 1.05 and middle.x = 200, 200 * 1.05 - 10 is 200 again.
  const Transform about{zoom, 0, 0, zoom, middle.x * (1 - zoom), middle.y * (1 - zoom)};
  Widget::visit(painter, toScreen * about);
}

// Null entries take up neither room nor a gap. Widths 30 and 50 with gap 10 make 90, so the first
// box spans -45 to -15 and the second -5 to 45. A column starts at the top, hence the negated y.
// Nodes are shifted by the distance between their box and its target, so their anchors don't
// matter.
void lineUp(const std::vector<Node*>& all, bool down, float gap) {
  std::vector<Node*> nodes = all;
  std::erase(nodes, nullptr);
  float length = nodes.empty() ? 0 : gap * static_cast<float>(nodes.size() - 1);
  for (const Node* node : nodes) length += down ? node->box().height : node->box().width;
  float next = -length / 2;
  for (Node* node : nodes) {
    const Rect box = node->box();
    const Vec2 corner = down ? Vec2{-box.width / 2, -next - box.height} : Vec2{next, -box.height / 2};
    node->setPosition(node->position() + corner - Vec2{box.x, box.y});
    next += gap + (down ? box.height : box.width);
  }
}

}  // namespace engine
