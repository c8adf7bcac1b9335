/*
 * Offers two address fields that differ in how they convert typed letters, and two keys that both
 * end in `finish`. That sets the button's tag before the close callback runs, and the callback's
 * owner then asks `address` for the text.
 */
#include "older/windows/unused/KuiInPutIp.h"

#include "core/text/EncodedText.h"
#include "core/text/Strings.h"
#include "older/windows/kit/OlderButton.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr int kMostLetters = 64;

}  // namespace

KuiInPutIp* KuiInPutIp::create(std::function<void(Node*)> closed) {
  KuiInPutIp* const box = make<KuiInPutIp>();
  // `make` gives null when `init` fails, for instance without the panel picture.
  if (box) box->setcoloseButton(std::move(closed));
  return box;
}

bool KuiInPutIp::init() {
  if (!OlderDialog::init({.panel = "temp/inputip.png", .shade = {112, 128, 144, 150}, .anchor = {0.5f, 1}}))
    return false;
  const float middle = panel().size().width / 2;
  m_upper = addField({middle + 16, 135}, g_StrUpper);
  m_lower = addField({middle + 16, 100}, g_StrLower);
  m_upper->setName("upper");
  m_lower->setName("lower");
  const auto addKey = [this](const char* picture, int tag, Vec2 at) {
    Button* const button = OlderButton::create(picture, picture);
    button->setTag(tag);
    button->setName(tag == kOk ? "confirm" : "cancel");
    // The tag travels with the handler, so `finish` can set it again even if it was changed on the
    // button.
    button->whenClicked([this, button, tag] { finish(button, tag); });
    panel().add(button, at, 2);
  };
  addKey("temp/ok.png", kOk, {middle - 75, 40});
  addKey("temp/c.png", kCancel, {middle + 75, 40});
  return true;
}

EditBox* KuiInPutIp::addField(Vec2 at, char* (*convert)(char*)) {
  EditBox* const field = panel().add(EditBox::create({200, 24}), at, 5);
  field->setStyle({.size = 16, .font = _language_FontPath});
  field->setPlaceholder("Input Server Ip",
                        {.size = 16, .color = {160, 160, 160}, .font = _language_FontPath});
  field->setMaxLength(kMostLetters);
  // Converts the whole text in place, in a copy, and writes it back. `convert` must therefore not
  // lengthen it. Events other than insertions leave the text alone.
  field->whenEdited([field, convert](FieldEvent event) {
    if (event != FieldEvent::Inserted) return;
    std::string text = field->text();
    convert(text.data());
    field->setText(text);
  });
  return field;
}

std::string KuiInPutIp::address() const {
  // With both fields filled, the lower one is ignored.
  return m_upper->text().empty() ? m_lower->text() : m_upper->text();
}

void KuiInPutIp::editBoxEditingDidBegin(EditBox*) {
  constexpr const char* kNote = "Hãy nhập địa chỉ máy chủ";
  showBox(kNote, kNote);
}

void KuiInPutIp::finish(Node* button, int tag) {
  // Must come before the callback, which tells the buttons apart by it; `mianCancelCallback` may
  // bring a node with another tag.
  button->setTag(tag);
  buttonCallBackFunc(button);
}

uint16_t KuiInPutIp::FilterTextColor(char* text, uint16_t length) {
  int left = length;
  // Each pass removes one code and hands the remaining length to the next.
  for (const char code : {10, 2, 3, 4, 5, 6, 7}) left = TClearSpecialCtrlInEncodedText(text, left, code);
  return static_cast<uint16_t>(left);
}
