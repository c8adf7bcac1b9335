/*
 * Assembles labels, buttons, surfaces and text fields from engine nodes and returns each one for
 * further changes. The plain functions are steps of the larger ones: `addFittedLabel` starts from
 * `addLabel`, `addButton` from `createButton`, and `addInputField` joins `addFill` with
 * `setupInputField`. Nodes from the `create…` functions have no parent yet, so the caller has to
 * add them. No state is kept here between calls; what a handler needs later is captured when it is
 * set. Backgrounds and borders read the parent's size once, so the parent must have its final size
 * before they are added.
 */
#include "gui/kit/Widgets.h"

#include "engine/scene/Touches.h"

#include <charconv>
#include <numbers>

namespace kit {
namespace {

// Added to an opacity of 0 to 255 and capped there: 220 becomes 255. Without the cap, 275 would
// wrap to 19 in a `uint8_t`, and the field would turn darker when edited.
constexpr int kEditingOpacityGain = 55;

}  // namespace

Size screenSize() { return app().screen.visibleSize(); }

Vec2 screenCenter() { return {screenSize().width / 2, screenSize().height / 2}; }

Vec2 centerOf(const Node& node) { return {node.size().width / 2, node.size().height / 2}; }

Label* addLabel(Node& parent, const std::string& text, const TextStyle& style, Vec2 at, Vec2 anchor, int z) {
  Label* const label = parent.add(Label::create(text, style), at, z);
  label->setAnchor(anchor);
  return label;
}

Label* addFittedLabel(Node& parent, const std::string& text, const TextStyle& style, Vec2 at, float width,
                      Vec2 anchor, int z) {
  Label* const label = addLabel(parent, text, style, at, anchor, z);
  label->shrinkToWidth(width);
  return label;
}

Label* addTextArea(Node& parent, const std::string& text, const TextStyle& style, Vec2 at, Size area,
                   Align across, Align down, int z) {
  Label* const label = parent.add(Label::create(text, style), at, z);
  label->setArea(area, across, down);
  label->setShrink(true);
  return label;
}

Button* createButton(const ButtonSpec& spec, std::function<void()> onClick) {
  Button* const button = Button::create(spec.picture, spec.pressed, spec.disabled);
  // The size has to be set before the title, because the title's width limit is taken from the
  // button. A button 100 wide with the default margin of 8 leaves 84 for the words. Without a size
  // in the spec, the limit comes from the size that the button already has.
  if (spec.size != Size{}) {
    button->setSlices(true);
    button->setSize(spec.size);
  }
  if (!spec.title.empty()) {
    button->setTitle(spec.title, spec.style);
    button->title()->shrinkToWidth(button->size().width - 2 * spec.titleMargin);
  }
  button->setName(spec.name);
  if (onClick) button->whenClicked(std::move(onClick));
  return button;
}

Button* addButton(Node& parent, const ButtonSpec& spec, Vec2 center, std::function<void()> onClick, int z) {
  return parent.add(createButton(spec, std::move(onClick)), center, z);
}

Button* addCloseButton(Node& parent, Vec2 center, std::function<void()> onClick, Size size, int z) {
  Button* const button = Button::create("UI/UIcommon/Button_close_1.png", "UI/UIcommon/Button_close_2.png");
  // Without its picture the button becomes a 32 by 32 box with an X. A size passed by the caller
  // is applied after this and so wins in both cases.
  if (!button->hasPicture()) {
    button->setSize({32, 32});
    button->setTitle("X", {.size = 18});
  }
  if (size != Size{}) button->setSize(size);
  button->setName("close");
  button->whenClicked(std::move(onClick));
  return parent.add(button, center, z);
}

Button* createCommonButton(const std::string& title) {
  Button* const button = createButton({.picture = "UI/UIcommon/Button_B5_1.png",
                                       .pressed = "UI/UIcommon/Button_B5_2.png",
                                       .disabled = "UI/UIcommon/Button_B5_2.png"});
  // Set here and not through the spec, so the `shrinkToWidth` step of `createButton` does not run
  // for this title. The scale below applies to the picture and the words together.
  button->setTitle(title, {.size = 20, .font = kFont});
  button->setScale(0.7f);
  return button;
}

Widget* addBackground(Node& parent, const std::string& picture, Color4B fallback, int z) {
  // An empty name and a picture that cannot be found both end in the plain fill, which covers the
  // same area. The return type is the common base because the two cases give different classes.
  Frame* const frame = picture.empty() ? nullptr : app().pictures.picture(picture);
  if (!frame) return addFill(parent, fallback, {0, 0, parent.size().width, parent.size().height}, z);
  Sprite* const sprite = parent.add(Sprite::create(frame), centerOf(parent), z);
  sprite->setSlices(true);
  sprite->setSize(parent.size());
  return sprite;
}

Shapes* addBorder(Node& parent, Color4B color, float width, int z) {
  Shapes* const border = parent.add(make<Shapes>(), {}, z);
  border->frame({0, 0, parent.size().width, parent.size().height}, width, color);
  return border;
}

LayerColor* addFill(Node& parent, Color4B color, Rect rect, int z) {
  LayerColor* const fill = parent.add(LayerColor::create(color), {rect.x, rect.y}, z);
  fill->setSize({rect.width, rect.height});
  return fill;
}

Panel* addBox(Node& parent, Size size, Vec2 center, Color4B fill, int z) {
  Panel* const box = parent.add(Panel::create(size), center, z);
  box->setAnchor({0.5f, 0.5f});
  box->setFill(fill);
  swallowTouches(*box);
  return box;
}

LayerColor* addDimmer(Node& parent, uint8_t alpha, std::function<void()> onTap, int z) {
  LayerColor* const dimmer = parent.add(LayerColor::create({0, 0, 0, alpha}), {}, z);
  dimmer->setName("dimmer");
  // Accepts a touch wherever it begins, without testing the position. A tap is therefore swallowed
  // even if there is no `onTap`; the handler is looked at only when the touch ends.
  dimmer->listen({.began = [](const Touch&) { return true; },
                  .ended =
                      [onTap = std::move(onTap)](const Touch&) {
                        if (onTap) app().touches.closePopup(onTap);
                      }});
  dimmer->whenWheel([](Vec2, float) { return true; });
  return dimmer;
}

void swallowTouches(Node& node) {
  // Returning false for a position outside the node leaves that touch or wheel turn to others. The
  // handlers refer to the node itself, on which they are registered, and ask for its area at each
  // event, so a later move or resize counts.
  node.listen({.began = [&node](const Touch& touch) { return node.covers(touch.at); }});
  node.whenWheel([&node](Vec2 at, float) { return node.covers(at); });
}

void setupInputField(TextField& field, LayerColor* background, Size touchSize,
                     std::function<void(FieldEvent)> onEvent) {
  field.setTouchable(true);
  field.setCursor(true);
  // An area of 1 or less in either direction counts as not given, and the field keeps the touch
  // area it has.
  if (touchSize.width > 1 && touchSize.height > 1) field.setTouchArea(touchSize);
  if (!background) {
    if (onEvent) field.whenEdited(std::move(onEvent));
    return;
  }
  Shapes* const border = addBorder(*background, kFocusBorder, 1, 1);
  border->setVisible(false);
  // The handler belongs to the field, which may outlive the background and its border, hence the
  // weak pointers. The resting opacity is read once, here. Beginning twice therefore does not
  // brighten the background twice, and ending restores exactly this value, even if someone changed
  // the opacity in between.
  field.whenEdited([background = WeakPtr<Node>(background), border = WeakPtr<Node>(border),
                    opacity = background->opacity(), onEvent = std::move(onEvent)](FieldEvent event) {
    const bool editing = event == FieldEvent::Began;
    // Events other than the beginning and the end leave the look as it is, but they still reach
    // `onEvent` below.
    if (background && border && (editing || event == FieldEvent::Ended)) {
      background->setOpacity(editing ? static_cast<uint8_t>(std::min(opacity + kEditingOpacityGain, 255))
                                     : opacity);
      border->setVisible(editing);
    }
    if (onEvent) onEvent(event);
  });
}

TextField* addInputField(Node& parent, Rect rect, const std::string& placeholder, int maxLength,
                         const TextStyle& style) {
  LayerColor* const background = addFill(parent, {255, 255, 255, 40}, rect);
  TextField* const field =
      parent.add(TextField::create(style), {rect.x + rect.width / 2, rect.y + rect.height / 2}, 2);
  field->setName("input");
  field->setPlaceholder(placeholder, {.size = style.size, .color = {150, 150, 150}, .font = style.font});
  // A negative length becomes 0, which means no limit.
  field->setMaxLength(std::max(maxLength, 0));
  setupInputField(*field, background, {rect.width, rect.height});
  return field;
}

void refill(ListView& list, const std::function<void()>& fill) {
  // Measured again after `fill`, as the height of the content may have changed. With a view 300
  // high, content 1000 high and an offset of -500, 700 - 500 = 200 is hidden above the view. If
  // the new content is 1200 high, the offset becomes 200 - 900 = -700, and 200 is hidden again.
  // The first reading must come before `clear`, which takes the old content away.
  const auto aboveView = [&] { return list.inner().size().height - list.size().height; };
  const float hidden = aboveView() + list.offset();  // above the view's top
  list.clear();
  fill();
  list.setOffset(hidden - aboveView());
}

Shapes* createSpinner(const std::string& name) {
  constexpr int kDots = 8;
  constexpr float kDotRadius = 4, kRingRadius = 20;
  Shapes* const spinner = make<Shapes>();
  for (int i = 0; i < kDots; ++i) {
    const float angle = static_cast<float>(i) * 2 * std::numbers::pi_v<float> / kDots;
    // Rises from 0.2 for the first dot to 1 for the last. Dividing by `kDots - 1` is what lets the
    // last one reach full opacity. The dots are 45 degrees apart.
    const float opacity = 0.2f + 0.8f * static_cast<float>(i) / (kDots - 1);
    spinner->disc(Vec2{std::cos(angle), std::sin(angle)} * kRingRadius, kDotRadius,
                  Color4B::floats(1, 1, 1, opacity));
  }
  spinner->setName(name);
  spinner->run(act::forever(act::rotateBy(1, 360)));
  return spinner;
}

uint32_t numberIn(const TextField& field) {
  const std::string text = field.wholeText();
  uint32_t value = 0;
  // `from_chars` stops at the first character that is no digit, so "12a" gives 12, and it leaves
  // `value` at 0 if there is no leading digit. It also leaves it untouched when the number is too
  // large, so without this test "5000000000" would read as 0 and not as the largest value.
  const bool tooLarge =
      std::from_chars(text.data(), text.data() + text.size(), value).ec == std::errc::result_out_of_range;
  return tooLarge ? UINT32_MAX : value;
}

}  // namespace kit
