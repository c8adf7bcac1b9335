#pragma once
#include "engine/engine.h"

// A TextField or EditBox with a suggested number. The tap that begins the input selects it, so that "5"
// replaces the 1 and doesn't make it 15.
template <class Field>
class AmountField : public Field {
  void touched(engine::TouchPhase phase, const Touch& touch) override {
    const bool wasEditing = this->isEditing();
    Field::touched(phase, touch);
    if (this->isEditing() && !wasEditing) app().keyboard.typing()->pressed(engine::Key::SelectAll, false);
  }
};
