/*
 * Lays out three numeric fields side by side, fills them with the parts that splitMoney() finds in
 * an amount, and adds them up again on demand. The digits live only in the fields, so amount()
 * reads what stands there at that moment. A tap on a box ends keyboard input and opens the number
 * pad, and closing the pad gives the keyboard back to the field.
 */
#include "gui/kit/MoneyFields.h"

#include <algorithm>

#include "gui/kit/Widgets.h"
#include "gui/kit/ZELGuiNumPad.h"
#include "model/text/Money.h"

namespace kit {
namespace {

constexpr const char* kUnits[] = {"đĩnh", "lượng", "đồng"};
constexpr float kPitch = 124;
constexpr Size kBoxSize{74, 36};

// Letters of the usual size, or smaller ones if there are more than five digits.
void fitDigits(EditBox& field) {
  constexpr float kUsual = 19, kOneDigit = 96;
  // An empty field counts as one digit, so there is no division by zero. Five digits keep 19,
  // since 96 / 5 = 19.2; nine get 96 / 9, about 10.7.
  const auto digits = static_cast<float>(std::max<size_t>(field.text().size(), 1));
  field.setStyle({.size = std::min(kUsual, kOneDigit / digits)});
}

}  // namespace

MoneyFields* MoneyFields::create(uint32_t amount, Digits digits, float unitSize) {
  return make<MoneyFields>(amount, digits, unitSize);
}

bool MoneyFields::init(uint32_t amount, Digits digits, float unitSize) {
  setSize({kPitch * std::size(kUnits), kBoxSize.height});
  setAnchor({0.5f, 0.5f});
  const MoneyParts parts = splitMoney(amount);
  // In the order of kUnits and of the indices that amount() reads.
  const uint64_t counts[] = {parts.dinh, parts.luong, parts.dong};
  for (size_t i = 0; i < m_fields.size(); ++i) {
    const std::string unit = kUnits[i];
    Panel* const box = add(Panel::create(kBoxSize), {kPitch * i + 4, 0});
    box->setName(unit);
    addBackground(*box, "UI/comm/common_button_02.png", {0, 0, 0, 190});
    addLabel(*this, unit, {.size = unitSize, .color = {255, 226, 140}},
             box->position() + Vec2{kBoxSize.width + 4, kBoxSize.height / 2}, {0, 0.5f});

    EditBox* const field = m_fields[i] =
        box->add(EditBox::create({kBoxSize.width - 8, kBoxSize.height}), centerOf(*box));
    field->setInput(EditBox::Numeric);
    field->setAlign(Align::Center);
    field->setMaxLength(digits[i]);
    field->setText(std::to_string(counts[i]));
    fitDigits(*field);
    // The tap is meant for the box, whose click handler opens the pad.
    field->setTouchable(false);
    field->whenEdited([this, field](FieldEvent) {
      fitDigits(*field);
      if (m_changed) m_changed();
    });
    box->whenClicked([this, field, unit] {
      field->endEditing();  // the number pad takes the keyboard
      ZELGuiNumPad* const pad = ZELGuiNumPad::showForField(*field, "Nhập số " + unit, "");
      m_pad = pad;
      // The weak pointer covers a field that is gone by the time the pad closes.
      if (pad)
        pad->whenClosed([kept = WeakPtr<EditBox>(field)] {
          if (kept) kept->beginEditing();  // so that Return confirms
        });
    });
  }
  return true;
}

// An open pad works on a field of this row, so it goes when the row leaves the scene.
void MoneyFields::onExit() {
  if (m_pad) m_pad->removeFromParent();
  Node::onExit();
}

void MoneyFields::beginEditing() { m_fields.front()->beginEditing(); }

void MoneyFields::whenConfirmed(std::function<void()> handler) {
  m_fields.back()->whenConfirmed(std::move(handler));
}

void MoneyFields::whenCancelled(const std::function<void()>& handler) {
  for (EditBox* const field : m_fields) field->whenCancelled(handler);
}

uint64_t MoneyFields::amount() const {
  return MoneyParts{numberIn(*m_fields[0]), numberIn(*m_fields[1]), numberIn(*m_fields[2])}.total();
}

}  // namespace kit
