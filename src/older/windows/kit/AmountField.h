#pragma once
#include "engine/engine.h"

// A TextField or EditBox with a suggested number or text. As long as nothing is typed, a number stays
// selected, so that "5" replaces the 1 and doesn't make it 15. In a text, a tap places the cursor.
template <class Field>
class AmountField : public Field {
 public:
  void setIsText(bool is) { m_isText = is; }
  void beginSelected() {
    m_suggested = this->text();
    this->beginEditing();
    if (this->isEditing()) selectAll();
  }

 private:
  void touched(engine::TouchPhase phase, const Touch& touch) override {
    const bool isNew = !this->isEditing() || (!m_isText && this->wholeText() == m_suggested);
    Field::touched(phase, touch);
    if (this->isEditing() && isNew) selectAll();
  }
  void selectAll() { app().keyboard.typing()->pressed(engine::Key::SelectAll, false); }

  std::string m_suggested;
  bool m_isText = false;
};
