#include "gui/kit/Prompts.h"

#include "gui/kit/MoneyFields.h"
#include "gui/kit/ZOrder.h"

namespace kit {
namespace {

constexpr float kMargin = 24;
constexpr float kTitleDrop = 30;     // from the panel's top to the title's center
constexpr float kButtonRowTop = 64;  // from the panel's bottom
constexpr Size kButtonSize{130, 40};
constexpr Color3B kButtonText{255, 240, 210};

PopupStyle withDefaults(PopupStyle style, const char* name, Size size) {
  if (style.name.empty()) style.name = name;
  if (style.size == Size{}) style.size = size;
  return style;
}

void addTitle(Panel& panel, const std::string& title, Color3B color) {
  const Size size = panel.size();
  addFittedLabel(panel, title, {.size = 18, .color = color, .outline = 1},
                 {size.width / 2, size.height - kTitleDrop}, size.width - 3 * kMargin);
}

ButtonSpec popupButton(const std::string& title, Size size, bool main) {
  return {.picture = main ? "UI/UIcommon/Button_B4_1.png" : "UI/UIcommon/Button_B5_1.png",
          .pressed = main ? "UI/UIcommon/Button_B4_2.png" : "UI/UIcommon/Button_B5_2.png",
          .disabled = "UI/UIcommon/Button_B4_3.png",
          .size = size,
          .title = title,
          .style = {.size = 17, .color = kButtonText}};
}

TextField* addMultilineField(Panel& panel, Rect rect, const TextPrompt& prompt) {
  LayerColor* const background = addFill(panel, {255, 255, 255, 30}, rect);
  EditBox* const box =
      panel.add(EditBox::create(background->size()), background->position() + centerOf(*background), 2);
  box->setName("input");
  box->setInput(EditBox::Lines);
  box->setPlaceholder(prompt.placeholder, {.color = {160, 160, 160}});
  box->setMaxLength(prompt.maxLength);
  setupInputField(*box, background, {});
  return box;
}

}  // namespace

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
    const Size whole = Sprite::create(picture->frame())->size();
    if (whole.height > style.size.height && whole.height > 3 * kCorner)
      picture->setSlices(true, {kCorner, kCorner, whole.width - 2 * kCorner, whole.height - 2 * kCorner});
  }
  return {layer, panel};
}

void addPopupButtons(const Popup& popup, const PopupStyle& style, std::function<bool()> onConfirm) {
  const Vec2 center{popup.panel->size().width / 2, kButtonRowTop - 6 - kButtonSize.height / 2};
  const Vec2 aside{kButtonSize.width / 2 + 6, 0};
  addButton(*popup.panel, popupButton(style.confirm, kButtonSize, true), center - aside,
            [layer = popup.layer, onConfirm = std::move(onConfirm)] {
              if (onConfirm()) layer->removeFromParent();
            });
  addButton(*popup.panel, popupButton(style.cancel, kButtonSize, false), center + aside,
            [layer = popup.layer] { layer->removeFromParent(); });
}

Layer* showTextPrompt(const TextPrompt& prompt, std::function<bool(const std::string&)> onConfirm) {
  const PopupStyle style = withDefaults(prompt.style, "textPrompt", {420, prompt.multiline ? 300.f : 170.f});
  const Popup popup = openPopup(style);
  if (!popup.panel) return nullptr;
  addTitle(*popup.panel, prompt.title, style.titleColor);

  const float room = style.size.height - kButtonRowTop - kTitleDrop - 16;
  const float height = prompt.multiline ? room - 12 : 34;
  const Rect rect{kMargin, kButtonRowTop + (room - height) / 2, style.size.width - 2 * kMargin, height};
  TextField* const field = prompt.multiline
                               ? addMultilineField(*popup.panel, rect, prompt)
                               : addInputField(*popup.panel, rect, prompt.placeholder, prompt.maxLength);
  field->setText(prompt.text);
  const auto confirm = [field, onConfirm = std::move(onConfirm)] {
    return !onConfirm || onConfirm(field->text());
  };
  addPopupButtons(popup, style, confirm);
  if (!prompt.multiline)
    field->whenConfirmed([confirm, layer = popup.layer] {
      if (confirm()) layer->removeFromParent();
    });
  return popup.layer;
}

Layer* showMoneyPrompt(const MoneyPrompt& prompt, std::function<bool(uint64_t)> onConfirm) {
  const PopupStyle style =
      withDefaults(prompt.style, "moneyPrompt", {420, prompt.note.empty() ? 170.f : 190.f});
  const Popup popup = openPopup(style);
  if (!popup.panel) return nullptr;
  const float middle = style.size.width / 2;
  addTitle(*popup.panel, prompt.title, style.titleColor);
  addFittedLabel(*popup.panel, prompt.note, {.size = 14, .color = {235, 225, 195}},
                 {middle, style.size.height - kTitleDrop - 26}, style.size.width - 2 * kMargin);
  MoneyFields* const fields =
      popup.panel->add(MoneyFields::create(prompt.amount), {middle, kButtonRowTop + 30}, 1);
  addPopupButtons(popup, style,
                  [fields, onConfirm = std::move(onConfirm)] { return onConfirm(fields->amount()); });
  return popup.layer;
}

Layer* showQuestion(const std::string& text, std::function<void()> onYes, PopupStyle style) {
  style = withDefaults(style, "question", {380, 180});
  const Popup popup = openPopup(style);
  if (!popup.panel) return nullptr;
  const Size area{style.size.width - 2 * kMargin - 16, style.size.height - kButtonRowTop - kMargin};
  addTextArea(*popup.panel, text, {.color = {235, 225, 195}},
              {style.size.width / 2, kButtonRowTop + 4 + area.height / 2}, area);
  addPopupButtons(popup, style, [layer = popup.layer, onYes = std::move(onYes)] {
    layer->removeFromParent();
    if (onYes) onYes();
    return true;
  });
  return popup.layer;
}

Layer* showMenu(const std::string& title, const std::vector<MenuEntry>& entries, int columns,
                PopupStyle style) {
  constexpr float kRowPitch = 54, kGap = 8, kHeadHeight = 56, kFootHeight = 14, kSide = 20;
  columns = std::max(columns, 1);
  const int rows = (static_cast<int>(entries.size()) + columns - 1) / columns;
  style = withDefaults(
      style, "menu",
      {columns == 1 ? 340.f : 170.f * columns + 2 * kSide, kHeadHeight + kRowPitch * rows + kFootHeight});
  const Popup popup = openPopup(style, true);
  if (!popup.panel) return nullptr;
  popup.panel->setScale(std::min(1.f, (screenSize().height - kGap) / style.size.height));
  addTitle(*popup.panel, title, style.titleColor);

  const float pitch = (style.size.width - 2 * kSide + kGap) / columns;
  const Size buttonSize{pitch - kGap, kRowPitch - kGap};
  const Vec2 first{kSide + buttonSize.width / 2, style.size.height - kHeadHeight - buttonSize.height / 2};
  for (int index = 0; const MenuEntry& entry : entries) {
    const int column = index % columns, row = index / columns;
    ButtonSpec spec = popupButton(entry.label, buttonSize, false);
    if (!entry.enabled) spec.style.color = {120, 120, 120};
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
