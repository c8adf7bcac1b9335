/*
 * Builds the controls that the settings pages are made of and gives them a common look. A function
 * here takes a position, a parent and the texts or sizes, and does the styling itself, so that the
 * pages only hook up callbacks and values. Check boxes build on one another: the disabled and the
 * automatic kind both start from the plain one. Apart from the section header, which is returned
 * loose for its caller to place, the controls are already in the parent when they are returned.
 */
#include "gui/settings/SettingsWidgets.h"

#include "gui/kit/LabeledCheckBox.h"
#include "gui/kit/Widgets.h"

namespace settings {
namespace {

constexpr float kFieldHeight = 22;

// The anchor makes `at` the middle of the left edge. The node comes back with its own type, so a
// caller can go on to configure it.
template <class T>
T* addLeft(Node& parent, T* node, Vec2 at, int z = 1) {
  node->setAnchor(kLeftMiddle);
  return parent.add(node, at, z);
}

}  // namespace

Label* addText(Node& parent, const std::string& text, Vec2 at, float maxWidth, const TextStyle& style) {
  return kit::addFittedLabel(parent, text, style, at, maxWidth, kLeftMiddle);
}

Node* createSectionHeader(const std::string& title) {
  Node* const header = make<Node>();
  addLeft(*header, Sprite::create("UI/UIcommon/Header_C04_03.png"), {}, 0);
  addText(*header, title, {22, 0}, kAnyWidth, {.size = 15, .color = kHeaderColor});
  return header;
}

void addHeader(Node& parent, const std::string& title, Vec2 at) {
  parent.add(createSectionHeader(title), at, 1);
}

CheckBox* createCheckbox(const std::string& label, Vec2 at, Node& parent, float maxWidth, Color3B color) {
  CheckBox* const box = kit::LabeledCheckBox::add(parent, at, label, maxWidth, {.size = 15, .color = color});
  box->setName("box " + label);
  return box;
}

// The color passed on is for the label, and setColor then tints the box itself. A caller may still
// tick the box from code.
CheckBox* addDisabledCheckbox(const std::string& label, Vec2 at, Node& parent, float maxWidth) {
  CheckBox* const box = createCheckbox(label, at, parent, maxWidth, kDisabledColor);
  box->setColor(kDisabledColor);
  box->setEnabled(false);
  return box;
}

// The first state is set before the callback is attached, so opening a page doesn't run onChange.
CheckBox* createAutoCheckbox(const std::string& label, Vec2 at, Node& parent, bool initial,
                             std::function<void(bool)> onChange, float maxWidth) {
  CheckBox* const box = createCheckbox(label, at, parent, maxWidth);
  box->setChecked(initial);
  box->whenChanged(std::move(onChange));
  return box;
}

Slider* createSlider(Vec2 at, float width, Node& parent) {
  Slider* const slider = Slider::create("UI/UIcommon/Loading_B75_1.png", "UI/UIcommon/Loading_B75_2.png",
                                        "UI/UIcommon/role_blood_09.png");
  slider->setSize({width, 12});
  slider->setPercent(100);
  return addLeft(parent, slider, at);
}

EditBox* createNumberEdit(Vec2 at, float width, Node& parent, int value, int maxLength) {
  Sprite* const background = addLeft(parent, Sprite::create(kFieldPicture), at, 0);
  background->setSlices(true);
  background->setSize({width, kFieldHeight});
  // The box and its background are siblings, and only the box is returned. It is 4 narrower and
  // starts 2 further right: a field of width 60 gets a box from 2 to 58.
  EditBox* const box = addLeft(parent, EditBox::create({width - 4, kFieldHeight - 2}), at + Vec2{2, 0});
  box->setStyle({.size = 15});
  box->setMaxLength(maxLength);
  box->setInput(EditBox::Numeric);
  box->setText(std::to_string(value));
  return box;
}

Button* createPickerButton(Vec2 at, float width, Node& parent, const std::string& title) {
  return addLeft(parent,
                 kit::createButton({.picture = kFieldPicture,
                                    .size = {width, kFieldHeight},
                                    .title = title,
                                    .style = {.size = 15, .color = kHeaderColor}}),
                 at);
}

Button* addScaledButton(Node& parent, const std::string& title, Vec2 at, const char* normal,
                        const char* pressed, float scale, float titleSize, std::function<void()> onClick) {
  // The scale set below also shrinks the title, so its size is divided by it first: 14 / 0.75 is
  // about 18.7, which shows as 14 again. `scale` must not be 0.
  Button* const button = kit::addButton(
      parent, {.picture = normal, .pressed = pressed, .title = title, .style = {.size = titleSize / scale}},
      at, std::move(onClick), 2);
  button->setScale(scale);
  return button;
}

}  // namespace settings
