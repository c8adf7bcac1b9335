/*
 * Shows a keypad for a number or for a hidden code and hands the result to a callback.
 * `showForField` leads to `showNumber`, which like `show` ends in `build`, where the nodes are
 * made and the pad is added to the running scene. Keys on the panel and the keyboard share
 * `appendDigit` and `backspace`, which change `m_digits` through `setDigits`, so the display
 * follows. `m_isProposal` marks a suggested number that the first digit replaces, and `m_composed`
 * counts the trailing digits that an input method may still change.
 */
#include "gui/kit/ZELGuiNumPad.h"

#include <cstdlib>

#include "gui/kit/BoxRim.h"
#include "gui/kit/Widgets.h"
#include "gui/kit/ZOrder.h"

namespace {

constexpr size_t kMaxCodeDigits = 8;
constexpr int kMaxFieldDigits = 9;
constexpr Size kPanelSize{300, 440}, kKeySize{74, 46};

// An empty string gives 0. The 64-bit result lets a number of ten digits be compared with the
// maximum before it is narrowed.
uint64_t valueOf(const std::string& digits) { return std::strtoull(digits.c_str(), nullptr, 10); }

uint32_t largestNumberFor(const TextField& field) {
  const int length = field.maxLength();
  // A field of 3 letters allows 999. Fields without a limit, or with more than 9 letters, get
  // 999999999, which still fits in 32 bits.
  const int digits = length >= 1 && length <= kMaxFieldDigits ? length : kMaxFieldDigits;
  return static_cast<uint32_t>(valueOf(std::string(static_cast<size_t>(digits), '9')));
}

void addKey(Node& panel, const std::string& title, Vec2 at, Size size, const TextStyle& style,
            std::function<void()> onClick) {
  kit::addButton(panel,
                 {.picture = "UI/UIcommon/Frame_C07_04.png", .size = size, .title = title, .style = style},
                 at, std::move(onClick));
}

}  // namespace

ZELGuiNumPad* ZELGuiNumPad::show(const std::string& title, const std::string& hint, Done onDone,
                                 int minDigits, const std::string& extraLabel,
                                 std::function<void()> onExtra) {
  auto* const pad = make<ZELGuiNumPad>();
  return pad->build(title, hint, std::move(onDone), minDigits, extraLabel, std::move(onExtra)) ? pad
                                                                                               : nullptr;
}

ZELGuiNumPad* ZELGuiNumPad::showNumber(const std::string& title, const std::string& hint,
                                       std::function<void(uint32_t)> onValue, uint32_t maxValue,
                                       uint32_t initial, bool withMaxButton, bool allowZero) {
  if (maxValue == 0) return nullptr;
  auto* const pad = make<ZELGuiNumPad>();
  pad->m_numberMode = true;
  pad->m_allowZero = allowZero;
  pad->m_maxValue = maxValue;
  // An initial value outside 1 to the maximum is not proposed, and the pad starts at 0.
  pad->m_isProposal = initial >= 1 && initial <= maxValue;
  if (pad->m_isProposal) pad->m_digits = std::to_string(initial);
  // Calling an empty `std::function` throws, and both callbacks below call this one without a
  // test.
  if (!onValue) onValue = [](uint32_t) {};
  const auto onDone = [onValue](const std::string& digits) {
    onValue(static_cast<uint32_t>(valueOf(digits)));
  };
  const auto onMaximum = [onValue, maxValue] { onValue(maxValue); };
  // The 1 has no effect here, because `confirm` checks the number of digits only for codes. The
  // extra key delivers the maximum directly, whatever has been typed.
  return pad->build(title, hint, onDone, 1, withMaxButton ? "Tối đa" : "", onMaximum) ? pad : nullptr;
}

ZELGuiNumPad* ZELGuiNumPad::showForField(TextField& field, const std::string& title, const std::string& hint,
                                         uint32_t maxValue, bool withMaxButton) {
  // Has to come before `showNumber`, which refuses a maximum of 0.
  if (maxValue == 0) maxValue = largestNumberFor(field);
  // The field may be removed while the pad is open; then the value is dropped.
  const auto write = [target = WeakPtr<TextField>(&field)](uint32_t value) {
    if (target) target->enterText(std::to_string(value));
  };
  // A field with 500 and a maximum of 200 proposes 200. An empty field reads as 0 and gives no
  // proposal, and confirming then writes "0", as zero is allowed here.
  return showNumber(title, hint, write, maxValue, std::min(maxValue, kit::numberIn(field)), withMaxButton,
                    true);
}

bool ZELGuiNumPad::build(const std::string& title, const std::string& hint, Done onDone, int minDigits,
                         const std::string& extraLabel, std::function<void()> onExtra) {
  Scene* const scene = app().scenes.running();
  if (!scene) return false;
  m_minDigits = minDigits;
  m_onDone = std::move(onDone);
  kit::addDimmer(*this, 170);

  Panel& panel = *kit::addBox(*this, kPanelSize, kit::screenCenter(), {24, 20, 16, 245}, 1);
  panel.setScale(1.2f);
  kit::addBorder(panel, kit::kGoldBorder, 2);
  kit::addBoxRim(panel);
  kit::addFittedLabel(panel, title, {.size = 19, .color = {255, 230, 160}}, {150, 415}, 280);
  kit::addTextArea(panel, hint, {.size = 14, .color = {190, 185, 170}}, {150, 380}, {270, 40});
  kit::addFill(panel, {255, 255, 255, 30}, {30, 320, 240, 34});
  m_displayLabel = panel.add(Label::create("", {.size = 22}), {150, 337}, 2);
  m_displayLabel->setName("display");
  m_messageLabel = panel.add(Label::create("", {.size = 13, .color = {235, 110, 90}}), {150, 308}, 2);
  buildKeys(panel, extraLabel, std::move(onExtra));
  // A proposal was put into `m_digits` before the labels existed, so it has not been shown yet.
  refreshDisplay();
  // A box may lie above an earlier pad, and so above `kNumberPad`.
  scene->addChild(this, std::max(zorder::kNumberPad, zorder::forBox(*scene)), "numberPad");
  return true;
}

void ZELGuiNumPad::buildKeys(Node& panel, const std::string& extraLabel, std::function<void()> onExtra) {
  for (int digit = 0; digit < 10; ++digit) {
    // Digits 1 to 9 fill three rows from the top. Digit 5 has place 4, so column 1 and row 1, at
    // (150, 215). Zero takes place 10, the middle of the fourth row, at height 107 between the two
    // keys added below.
    const int place = digit == 0 ? 10 : digit - 1, column = place % 3, row = place / 3;
    addKey(panel, std::to_string(digit), {62 + 88.f * column, 269 - 54.f * row}, kKeySize,
           {.size = 22, .color = {240, 235, 220}}, [this, digit] {
             // Must come before the digit is added. It ends the unfinished word, so that the next
             // text from the input method does not cut away digits entered here.
             openKeyboard();
             appendDigit(digit);
           });
  }
  addKey(panel, "Xóa", {62, 107}, kKeySize, {.size = 17, .color = {235, 200, 150}}, [this] {
    openKeyboard();
    backspace();
  });
  addKey(panel, "Xác nhận", {238, 107}, kKeySize, {.size = 15, .color = {180, 240, 180}},
         [this] { confirm(); });

  constexpr Color3B kPlain{235, 225, 195};
  const bool hasExtra = !extraLabel.empty();
  if (hasExtra)
    addKey(panel, extraLabel, {76, 42}, {132, 40}, {.size = 14, .color = kPlain},
           [this, onExtra = std::move(onExtra)] {
             closeSelf();
             if (onExtra) onExtra();
           });
  addKey(panel, "Hủy", {hasExtra ? 224.f : 150.f, 42}, {hasExtra ? 132.f : 140.f, 40},
         {.size = 16, .color = kPlain}, [this] { closeSelf(); });
}

void ZELGuiNumPad::onEnter() {
  Layer::onEnter();
  openKeyboard();
}

// Closing it first makes an input method forget its unfinished word.
void ZELGuiNumPad::openKeyboard() {
  // The digits typed so far stay and now count as final.
  m_composed = 0;
  app().keyboard.close(this);
  app().keyboard.open(this, {0, 0, kit::screenSize().width, kit::screenSize().height});
}

void ZELGuiNumPad::onExit() {
  app().keyboard.close(this);
  // Taken out of the member as it is handed over, so that leaving the scene again does not run it
  // twice. It is passed to `later` instead of being called in the middle of the removal.
  app().later(std::exchange(m_onClosed, nullptr));
  Layer::onExit();
}

void ZELGuiNumPad::typed(const std::string& text) {
  // The final text replaces the unfinished one in the same way; clearing the count afterwards
  // makes it permanent.
  composing(text, 0);
  m_composed = 0;
}

void ZELGuiNumPad::composing(const std::string& text, int) {
  // Each call brings the whole unfinished word, so its previous digits are removed first. After
  // "5", composing "1" gives "51" and a count of 1; composing "12" then cuts back to "5" and gives
  // "512" with a count of 2.
  if (m_composed > 0) setDigits(m_digits.substr(0, m_digits.size() - m_composed));
  // A proposal is cleared by the first digit, so counting starts from 0: typing 7 over 250 leaves
  // "7" and a count of 1. Measuring the length shows how many digits were accepted, as
  // `appendDigit` may refuse some.
  const size_t before = m_isProposal ? 0 : m_digits.size();
  for (const char letter : text)
    if (letter >= '0' && letter <= '9') appendDigit(letter - '0');
  m_composed = m_isProposal ? 0 : m_digits.size() - before;
}

void ZELGuiNumPad::pressed(engine::Key key, bool withShift) {
  if (key == engine::Key::Return) return confirm();
  if (key == engine::Key::Backspace) return backspace();
  if (key == engine::Key::Escape) return closeSelf();
  if (key != engine::Key::Tab || !m_onClosed) return;
  // The field takes the keyboard again after the pad has closed, and then moves on to the next one.
  confirm();
  app().later([withShift] {
    if (engine::Typing* const field = app().keyboard.typing()) field->pressed(engine::Key::Tab, withShift);
  });
}

void ZELGuiNumPad::appendDigit(int digit) {
  if (std::exchange(m_isProposal, false)) setDigits("");
  const std::string candidate = m_digits + std::to_string(digit);
  if (!m_numberMode) {
    // Further digits are ignored without a message. Leading zeros stay, since a code is text.
    if (m_digits.size() < kMaxCodeDigits) setDigits(candidate);
    return;
  }
  // A leading zero is refused, which keeps numbers free of them; the display shows 0 for no digits
  // anyway. With a maximum of 250, a fourth digit is ignored silently, while 251 brings the
  // message and leaves "25".
  if (candidate == "0" || candidate.size() > std::to_string(m_maxValue).size()) return;
  if (valueOf(candidate) > m_maxValue)
    m_messageLabel->setText(textf("Tối đa %u", m_maxValue));
  else
    setDigits(candidate);
}

void ZELGuiNumPad::backspace() {
  // The proposal becomes ordinary input: after 250 is cut to 25, the next digit is appended and
  // does not replace it.
  m_isProposal = false;
  if (!m_digits.empty()) setDigits(m_digits.substr(0, m_digits.size() - 1));
}

uint32_t ZELGuiNumPad::currentValue() const { return static_cast<uint32_t>(valueOf(m_digits)); }

void ZELGuiNumPad::setDigits(const std::string& digits) {
  m_digits = digits;
  // A message therefore stays until the next change that is accepted.
  m_messageLabel->setText("");
  refreshDisplay();
}

void ZELGuiNumPad::refreshDisplay() {
  m_displayLabel->setText(m_numberMode ? std::to_string(currentValue()) : std::string(m_digits.size(), '*'));
}

void ZELGuiNumPad::confirm() {
  if (m_numberMode && !m_allowZero && currentValue() == 0)
    return m_messageLabel->setText("Hãy nhập số lớn hơn 0");
  // `cmp_less` compares the unsigned size with the signed minimum by value; a plain `<` would turn
  // a negative minimum into a huge one.
  if (!m_numberMode && std::cmp_less(m_digits.size(), m_minDigits))
    return m_messageLabel->setText(textf("Mã phải có ít nhất %d chữ số", m_minDigits));
  // The pad closes before the callback runs. The members are still read after this call, so
  // `closeSelf` must not destroy the pad at once.
  closeSelf();
  if (m_onDone) m_onDone(m_digits);
}
