/*
 * Asks for a number, a text, a name or a price and hands the outcome to one callback. The buttons,
 * and the field's own confirmation unless a price is asked for, lead to `getStringNew`, which
 * trims the text and has `refusalOf` check it. A refused text keeps the box open with the reason
 * shown; an accepted one goes to `answer`, as does a cancellation, but with nothing in it.
 * `answer` uses up the callback and removes the box.
 */
#include "older/windows/kit/AmountBox.h"

#include <algorithm>
#include <charconv>
#include <utility>

#include "core/text/Trim.h"
#include "older/windows/kit/AmountField.h"
#include "older/windows/kit/Markup.h"
#include "older/world/items/Loot.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

using namespace panelSize;

constexpr PanelPlace kTitle{W / 2, H - 30}, kField{W / 2, 120}, kConfirm{W / 2 - 70, 21},
    kCancel{W / 2 + 70, 21};
// The keys of a price.
constexpr PanelPlace kInXu{W / 2 - 100, 21}, kInMoney{W / 2, 21}, kNoPrice{W / 2 + 100, 21};

constexpr const char* kPictures = "\\spr\\ui3\\UiGetStrings\\";

bool isDigit(char c) { return c >= '0' && c <= '9'; }

std::string picture(const char* name) { return kPictures + std::string(name) + ".spr"; }

}  // namespace

uint32_t AmountBox::Entered::number() const {
  // Stays 0 if the text doesn't begin with a digit, as `from_chars` then leaves it alone. Reading
  // stops at the first other character, so "12a" gives 12; whether all are digits is checked in
  // `refusalOf`.
  uint32_t value = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc::result_out_of_range ? UINT32_MAX : value;
}

AmountBox* AmountBox::create(const Question& question, std::function<void(const Answer&)> answered) {
  return make<AmountBox>(question, std::move(answered));
}

bool AmountBox::init(const Question& question, std::function<void(const Answer&)> answered) {
  const bool isPrice = question.kind == Kind::Price;
  if (!OlderDialog::init({.panel = picture(isPrice ? "UiGetStringsType2" : "UiGetStrings"),
                          .at = {W / 2, H / 2 + 100},
                          .modal = false}))
    return false;
  m_question = question;
  m_answered = std::move(answered);

  const float width = panel().size().width;
  Label* const title = addText(withoutMarks(question.title), kTitle);
  title->setStyle(olderText(kWhite, question.titleLetters));
  title->setAnchor({0.5f, 0});
  title->shrinkToWidth(width - 20);
  const bool isText = question.kind == Kind::Text || question.kind == Kind::Name;
  auto* const field =
      panel().add(make<AmountField<EditBox>>(Size{width - 40, 50}, ""), kField.on(panel().size()), 1);
  field->setInput(isText ? EditBox::Any : EditBox::Numeric);
  field->setIsText(isText);
  m_field = field;
  m_field->setStyle(olderText(kWhite, isText ? 16 : 30));
  m_field->setName("amount");
  m_field->setAlign(Align::Center);
  m_field->setMaxLength(static_cast<int>(question.maxLength));
  const std::string usualHint = isText ? "Nhap vao noi dung" : "Nhap vao so luong";
  m_field->setPlaceholder(question.hint.empty() ? usualHint : question.hint, olderText(kWhite, 16));
  m_field->setText(question.text);
  m_field->whenConfirmed([this, isPrice] {
    if (!isPrice) return getStringNew(false);
    m_field->beginEditing();  // its currency is still to be chosen, and more digits may follow
    // Puts the cursor behind the digits, so that the next ones are appended.
    app().keyboard.typing()->pressed(engine::Key::End, false);
  });
  m_field->whenCancelled([this] { answer({}); });
  // The pointer is weak because the box may be gone before the delayed call comes.
  app().later([opened = WeakPtr<AmountField<EditBox>>(field)] {  // it isn't on the screen yet
    if (opened) opened->beginSelected();
  });

  const auto add = [&](const char* name, const char* sprite, PanelPlace at, std::function<void()> pressed) {
    if (Button* const button = addButton(picture(sprite), at, std::move(pressed))) button->setName(name);
  };
  if (isPrice) {
    add("money", "tienvan", kInMoney, [this] { getStringNew(false); });
    add("xu", "tienxu", kInXu, [this] { getStringNew(true); });
    add("cancel", "huybotype2", kNoPrice, [this] { answer({}); });
  } else {
    add("confirm", "xacnhan", kConfirm, [this] { getStringNew(false); });
    add("cancel", "huybo", kCancel, [this] { answer({}); });
  }
  return true;
}

void AmountBox::update(float) {
  if (m_question.kind != Kind::Medicine) return;
  const int space = roomForMedicine();
  // With room for 12, an entered 50 turns into 12 while the player is still typing. An empty field
  // counts as 0 and is left alone. The test for `space > 0` comes first because a negative number
  // would become a huge one in the cast.
  if (space > 0 && Entered{m_field->text()}.number() > static_cast<uint32_t>(space))
    m_field->setText(std::to_string(space));
}

const char* AmountBox::refusalOf(const Question& question, const std::string& text) {
  constexpr size_t kMostOfName = 63;  // bytes that its message holds
  const bool isName = question.kind == Kind::Name;
  const size_t length = isName ? countLetters(text) : text.size();
  // A name has two limits, as its letters may take several bytes: 30 letters of three bytes are 90
  // bytes and are refused, even where 32 letters are allowed.
  if (length < question.minLength || length > question.maxLength || (isName && text.size() > kMostOfName))
    return "G_GET_STRING_INVALID_MIN";
  if (isName) return nullptr;
  // `getStringNew` has already trimmed the ends, so what is refused here are blanks inside the
  // text.
  if (question.kind == Kind::Text)
    return text.find_first_of(" \t\n\v\f\r") == text.npos ? nullptr : "G_GET_STRING_INVALID_STRING";
  // An empty text would pass `all_of`; it is `minLength` that stops it above. A number too large
  // for 32 bits counts as UINT32_MAX here, so it is refused only if `highest` is lower. The usual
  // nine digits can't get that far.
  const bool isNumber = std::ranges::all_of(text, isDigit) && Entered{text}.number() <= question.highest;
  return isNumber ? nullptr : "Input_Invalid_Number";
}

void AmountBox::getStringNew(bool inXu) {
  const std::string text(trimBlanks(m_field->text()));
  if (const char* refusal = refusalOf(m_question, text)) {
    m_field->beginEditing();
    replaceBox(coreText(refusal));
    return;
  }
  answer(Entered{text, inXu});
}

void AmountBox::answer(const Answer& entered) {
  // The callback may remove this box, which must outlive the call for the line at the end.
  const RefPtr<Node> keep = this;
  // The member is emptied before the call, so if the callback leads back here, it isn't called a
  // second time.
  if (const auto answered = std::exchange(m_answered, {})) answered(entered);
  removeFromParent();
}
