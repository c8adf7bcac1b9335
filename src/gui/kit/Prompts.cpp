/*
 * Builds modal popups in steps: a style is completed with defaults, openPopup() puts a dimmed
 * layer with a panel on the running scene, then the content and the buttons go onto the panel. The
 * text and money prompts share addButtonsFor(), which ties the field's keys to the same confirm
 * step as the button. A confirm callback answers whether the popup closes, and the handler that
 * called it then removes the layer.
 */
#include "gui/kit/Prompts.h"

#include "engine/scene/Touches.h"
#include "gui/kit/MoneyFields.h"
#include "gui/kit/ZOrder.h"

namespace kit {
namespace {

constexpr float kMargin = 20;
constexpr Color3B kHintColor{160, 160, 160};
constexpr float kFieldDrop = 70;  // from the panel's top to the center of a one-line field

// Fills in only what the caller left open. The shared default name makes a second prompt of the
// same kind replace the first, as openPopup() removes the layer of that name.
PopupStyle withDefaults(PopupStyle style, const char* name, Size size) {
  if (style.name.empty()) style.name = name;
  if (style.size == Size{}) style.size = size;
  return style;
}

void addTitle(const Popup& popup, const std::string& title, const PopupStyle& style) {
  addFittedLabel(*popup.panel, title, style.title,
                 {style.size.width / 2, style.size.height - style.titleDrop}, style.size.width - 30);
}

TextField* addMultilineField(Panel& panel, Rect rect, const TextPrompt& prompt) {
  LayerColor* const background = addFill(panel, {255, 255, 255, 30}, rect);
  EditBox* const box =
      panel.add(EditBox::create(background->size()), background->position() + centerOf(*background), 2);
  box->setName("input");
  box->setInput(EditBox::Lines);
  box->setMaxLength(prompt.maxLength);
  setupInputField(*box, background, {});
  return box;
}

// Keys in the field do what the buttons do. A refused input can be changed at once.
template <class Field>
void addButtonsFor(Field& field, const Popup& popup, const PopupStyle& style,
                   std::function<bool()> onConfirm) {
  // Runs onConfirm for both the button and the key. The field is captured by reference, so an
  // onConfirm that returns false must leave the popup in place: the field is used right after.
  const auto confirm = [&field, onConfirm = std::move(onConfirm)] {
    const bool closes = onConfirm();
    if (!closes) field.beginEditing();
    return closes;
  };
  addPopupButtons(popup, style, confirm);
  field.whenConfirmed([confirm, layer = popup.layer] {
    if (confirm()) layer->removeFromParent();
  });
  field.whenCancelled([layer = popup.layer] { layer->removeFromParent(); });
  field.beginEditing();
}

}  // namespace

ButtonSpec smallButton(SmallButton color, Size size) {
  const std::string picture =
      color == SmallButton::Red ? "UI/UIcommon_01/button_small_red" : "UI/UIcommon_01/button_small_yellow";
  return {.picture = picture + "_normal.png", .pressed = picture + "_press.png", .size = size};
}

PopupStyle smallPopupStyle(const std::string& name, int z) {
  PopupStyle style{.name = name, .z = z, .size = {320, 160}, .confirm = "Đồng ý", .buttonsAt = {60, 35}};
  style.confirmButton = smallButton(SmallButton::Yellow, {88, 32});
  style.cancelButton = smallButton(SmallButton::Red, {88, 32});
  // Set after smallButton(), which replaces the whole spec and would drop the text style.
  style.confirmButton.style = style.cancelButton.style = {.size = 12.8f};
  return style;
}

PopupStyle silverPopupStyle(const std::string& name, int z) {
  PopupStyle style{
      .name = name,
      .z = z,
      .background = "UI/UIcommon/Background_E16.png",
      .title = {.size = 14, .color = {120, 235, 120}, .outline = 1, .outlineColor = {0, 0, 0, 200}},
      .titleDrop = 26,
      .buttonsAt = {62, 30}};
  style.confirmButton.size = {90, 34};
  style.confirmButton.style = {.size = 15, .color = {255, 245, 220}};
  style.cancelButton = style.confirmButton;
  return style;
}

PopupStyle menuStyle(const std::string& name, int z) {
  PopupStyle style{.name = name, .z = z, .dimmer = 140, .titleDrop = 26};
  style.title.size = 21;
  style.cancelButton.style = {.size = 19, .color = kButtonTextColor};
  return style;
}

// Returns an empty Popup if no scene runs, so callers test the panel before they add anything.
// Without a name in the style, no open popup is replaced.
Popup openPopup(const PopupStyle& style, bool closeOnOutsideTap) {
  Scene* const scene = app().scenes.running();
  if (!scene) return {};
  if (!style.name.empty()) scene->removeChild(style.name);
  auto* const layer = make<Layer>();
  scene->addChild(layer, style.z ? style.z : zorder::forBox(*scene), style.name);
  addDimmer(*layer, style.dimmer, [layer, closeOnOutsideTap] {
    if (closeOnOutsideTap) layer->removeFromParent();
  });
  Panel* const panel = addBox(*layer, style.size, screenCenter(), {0, 0, 0, 0});
  if (auto* const picture = dynamic_cast<Sprite*>(addBackground(*panel, style.background))) {
    // The corners of a large window's picture would be squeezed, and its title band with them.
    constexpr float kCorner = 64;
    // A fresh sprite tells the picture's own size, whatever size the one in the panel has. A 400 x
    // 300 picture in a 320 x 160 box gets a middle slice of 272 x 172 and keeps corners of 64. The
    // limit of 3 * 64 = 192 leaves small pictures alone.
    const Size whole = Sprite::create(picture->frame())->size();
    if (whole.height > style.size.height && whole.height > 3 * kCorner)
      picture->setSlices(true, {kCorner, kCorner, whole.width - 2 * kCorner, whole.height - 2 * kCorner});
  }
  return {layer, panel};
}

// onConfirm must be set, as it is called unchecked. For a panel 320 wide and buttonsAt {60, 35}
// the centers are at x = 100 for confirming and x = 220 for cancelling, both at y = 35.
Button* addPopupButtons(const Popup& popup, const PopupStyle& style, std::function<bool()> onConfirm) {
  const auto add = [&](ButtonSpec spec, const std::string& title, float side, std::function<void()> onClick) {
    spec.title = title;
    return addButton(*popup.panel, spec, {popup.panel->size().width / 2 + side, style.buttonsAt.y},
                     std::move(onClick));
  };
  Button* const confirm = add(style.confirmButton, style.confirm, -style.buttonsAt.x,
                              [layer = popup.layer, onConfirm = std::move(onConfirm)] {
                                if (onConfirm()) layer->removeFromParent();
                              });
  add(style.cancelButton, style.cancel, style.buttonsAt.x, [layer = popup.layer] {
    layer->removeFromParent();
  })->setKeys({engine::Key::Escape});
  return confirm;
}

void addPopupButtons(const Popup& popup, const PopupStyle& style, TextField& field,
                     std::function<bool(const std::string&)> onConfirm) {
  // An empty onConfirm is allowed here and closes the popup.
  addButtonsFor(field, popup, style,
                [&field, onConfirm = std::move(onConfirm)] { return !onConfirm || onConfirm(field.text()); });
}

void addPopupButtons(const Popup& popup, const PopupStyle& style, MoneyFields& fields,
                     std::function<bool(uint64_t)> onConfirm) {
  addButtonsFor(fields, popup, style,
                [&fields, onConfirm = std::move(onConfirm)] { return onConfirm(fields.amount()); });
}

Layer* showTextPrompt(const TextPrompt& prompt, std::function<bool(const std::string&)> onConfirm) {
  const PopupStyle style = withDefaults(prompt.style, "textPrompt", {420, prompt.multiline ? 300.f : 170.f});
  const Popup popup = openPopup(style);
  if (!popup.panel) return nullptr;
  addTitle(popup, prompt.title, style);

  // At the usual size a one-line field spans y = 83 to 117 of 170, so its center is 70 below the
  // top. The multiline one spans 70 to 250 of 300 and leaves 50 for the title.
  const float width = style.size.width - 2 * kMargin;
  TextField* const field =
      prompt.multiline
          ? addMultilineField(*popup.panel, {kMargin, 70, width, style.size.height - 120}, prompt)
          : addInputField(*popup.panel, {kMargin, style.size.height - kFieldDrop - 17, width, 34},
                          prompt.placeholder, prompt.maxLength);
  field->setPlaceholder(prompt.placeholder, {.size = prompt.multiline ? 16.f : 18.f, .color = kHintColor});
  field->setText(prompt.text);
  // Editing begins in here, so selecting the proposal has to come later, and so does clearing the
  // cancel handler that this call sets.
  addPopupButtons(popup, style, *field, std::move(onConfirm));
  if (prompt.multiline) field->whenCancelled({});  // Esc must not throw away a long text
  // Typing replaces a proposal.
  if (!prompt.multiline && field->isEditing())
    app().keyboard.typing()->pressed(engine::Key::SelectAll, false);
  return popup.layer;
}

Layer* showMoneyPrompt(const MoneyPrompt& prompt, std::function<bool(uint64_t)> onConfirm) {
  const PopupStyle style =
      withDefaults(prompt.style, "moneyPrompt", {420, prompt.note.empty() ? 165.f : 185.f});
  const Popup popup = openPopup(style);
  if (!popup.panel) return nullptr;
  const float middle = style.size.width / 2;
  addTitle(popup, prompt.title, style);
  addFittedLabel(*popup.panel, prompt.note, {.size = 14, .color = {235, 225, 195}},
                 {middle, style.size.height - style.titleDrop - 30}, style.size.width - 2 * kMargin);
  // With the usual style the row's center is at y = 34 + 60 = 94, clear of the buttons, whose tops
  // are at 55.
  MoneyFields* const fields = popup.panel->add(MoneyFields::create(prompt.amount, {9, 9, 9}, prompt.unitSize),
                                               {middle, style.buttonsAt.y + 60}, 1);
  addPopupButtons(popup, style, *fields, std::move(onConfirm));
  return popup.layer;
}

Layer* showQuestion(const std::string& text, std::function<void()> onYes, PopupStyle style) {
  style = withDefaults(style, "question", {380, 180});
  const Popup popup = openPopup(style);
  if (!popup.panel) return nullptr;
  app().touches.addMessage(*popup.layer);
  // In the usual 380 x 180 box the text gets 320 x 90, from y = 68 above the buttons up to 22
  // below the top.
  const float bottom = style.buttonsAt.y + 34;
  const Size area{style.size.width - 60, style.size.height - bottom - 22};
  addTextArea(*popup.panel, text, {.color = {235, 225, 195}},
              {style.size.width / 2, bottom + area.height / 2}, area);
  addPopupButtons(popup, style, [layer = popup.layer, onYes = std::move(onYes)] {
    layer->removeFromParent();
    if (onYes) onYes();
    return true;
  })->setKeys({engine::Key::Return});
  return popup.layer;
}

Layer* showMenu(const std::string& title, const std::vector<MenuEntry>& entries, int columns,
                PopupStyle style) {
  constexpr float kRowPitch = 54, kGap = 8, kHeadHeight = 56, kFootHeight = 14, kSide = 20;
  // Keeps zero or a negative count from reaching the divisions below.
  columns = std::max(columns, 1);
  // Rounded up: five entries in two columns give (5 + 1) / 2 = 3 rows and a height of 56 + 162 +
  // 14 = 232.
  const int rows = (static_cast<int>(entries.size()) + columns - 1) / columns;
  style = withDefaults(
      style, "menu",
      {columns == 1 ? 340.f : 170.f * columns + 2 * kSide, kHeadHeight + kRowPitch * rows + kFootHeight});
  const Popup popup = openPopup(style, true);
  if (!popup.panel) return nullptr;
  popup.panel->setScale(std::min(1.f, (screenSize().height - kGap) / style.size.height));
  addTitle(popup, title, style);

  // The last column has no gap after it, hence the added kGap: 380 wide with two columns gives a
  // pitch of 174 and buttons of 166, which end at 360.
  const float pitch = (style.size.width - 2 * kSide + kGap) / columns;
  const Size buttonSize{pitch - kGap, kRowPitch - kGap};
  const Vec2 first{kSide + buttonSize.width / 2, style.size.height - kHeadHeight - buttonSize.height / 2};
  for (int index = 0; const MenuEntry& entry : entries) {
    const int column = index % columns, row = index / columns;
    ButtonSpec spec = style.cancelButton;
    spec.title = entry.label;
    spec.size = buttonSize;
    if (!entry.enabled) spec.style.color = {120, 120, 120};
    // onSelect is copied, as the caller's list may be gone when the button is clicked.
    addButton(*popup.panel, spec, first + Vec2{pitch * column, -kRowPitch * row},
              [layer = popup.layer, onSelect = entry.onSelect] {
                layer->removeFromParent();
                if (onSelect) onSelect();
              })
        ->setEnabled(entry.enabled);
    ++index;
  }
  return popup.layer;
}

}  // namespace kit
