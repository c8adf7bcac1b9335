/*
 * Builds the popup frame, a title at its top and one input line slightly above its middle, then
 * leaves the answer buttons and the confirm callback to the popup kit, which is handed the field
 * to read.
 */
#include "gui/windows/character/CharacterParts.h"

Layer* showFieldBox(const FieldBox& box, std::function<bool(const std::string&)> onConfirm) {
  constexpr float kTitleDrop = 11, kFieldAboveMiddle = 5, kFieldHeight = 36;
  const kit::Popup popup = kit::openPopup(box.style);
  // Null goes back to the caller when no panel could be opened, so a caller must not count on a
  // layer.
  if (!popup.panel) return nullptr;
  const Vec2 middle = kit::centerOf(*popup.panel);
  // Twice the middle is the panel's top edge, so the title hangs 11 below it at any panel height.
  kit::addLabel(*popup.panel, box.title, {.size = box.titleSize}, {middle.x, 2 * middle.y - kTitleDrop},
                {0.5f, 1});

  EditBox* const field =
      popup.panel->add(EditBox::create({box.fieldWidth, kFieldHeight}, "UI/comm/common_button_02.png"),
                       middle + Vec2{0, kFieldAboveMiddle}, 2);
  field->setName("input");
  if (box.numeric) field->setInput(EditBox::Numeric);
  field->setMaxLength(box.maxLength);
  field->setStyle({.size = 16, .font = kit::kPlainFont});
  field->setPlaceholder(box.placeholder, {.size = 16, .color = {180, 180, 180}, .font = kit::kPlainFont});
  field->setAlign(Align::Center);

  kit::addPopupButtons(popup, box.style, *field, std::move(onConfirm));
  return popup.layer;
}
