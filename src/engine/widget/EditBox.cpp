/*
 * Adds a stretched background, a filter on letters and a delegate to the plain text field. Events
 * come in through `notify` and `ended`, which let the base class act first and then tell the
 * delegate, if one is set. Drawing runs the other way round: the background first, then the base
 * class with the text.
 */
#include "engine/widget/EditBox.h"

#include "engine/widget/Look.h"

namespace engine {
namespace {
constexpr int kEndedElsewhere = 0, kReturnKey = 3;
constexpr float kInset = 4;

}  // namespace

EditBox* EditBox::create(Size size, const std::string& background) { return make<EditBox>(size, background); }

bool EditBox::init(Size size, const std::string& background) {
  setSize(size);
  setInset(kInset);
  if (!background.empty()) {
    m_background = Sprite::create(background);
    // The zero anchor puts the picture's lower-left corner on the field's own origin.
    m_background->setAnchor({});
    m_background->setSlices(true);
  }
  return TextField::init();
}

void EditBox::setInput(Input input) {
  m_input = input;
  setLines(input == Lines);
}

// Only ASCII digits count as digits, so those of other scripts are refused by Numeric and Decimal.
bool EditBox::accepts(char32_t letter) {
  const bool digit = letter >= '0' && letter <= '9';
  if (m_input == Numeric) return digit;
  if (m_input == Decimal) return digit || letter == ',' || letter == '.' || letter == ' ';
  return true;
}

void EditBox::setDelegate(EditBoxDelegate* delegate) { m_delegate = delegate; }

void EditBox::notify(FieldEvent event) {
  TextField::notify(event);
  if (!m_delegate) return;
  if (event == FieldEvent::Began) {
    m_delegate->editBoxEditingDidBegin(this);
  } else if (event == FieldEvent::Inserted || event == FieldEvent::Deleted) {
    m_delegate->editBoxTextChanged(this, text());
  }
}

void EditBox::ended(bool byReturn) {
  TextField::ended(byReturn);
  // Each call may reset the delegate.
  if (m_delegate) m_delegate->editBoxEditingDidEndWithAction(this, byReturn ? kReturnKey : kEndedElsewhere);
  if (m_delegate) m_delegate->editBoxEditingDidEnd(this);
  if (m_delegate && byReturn) m_delegate->editBoxReturn(this);
}

void EditBox::draw(Painter& painter, const Transform& toScreen) {
  if (m_background) {
    // Copied at each draw, so the background follows a resized field without an override of
    // `setSize`.
    m_background->setSize(size());
    drawPart(*m_background.get(), *this, shade(), painter, toScreen);
  }
  TextField::draw(painter, toScreen);
}

}  // namespace engine
