#pragma once
#include "engine/scene/Widget.h"
#include "net/Awaited.h"

namespace kit {

// Enables the button, or makes it fade, words and all, so that nobody takes it for one that works.
inline void setUsable(engine::Widget& button, bool usable) {
  button.setEnabled(usable);
  button.setOpacity(usable ? 255 : 120);
}

// Disables the button until the answer to its request is here or missing. Not for keys over the map: a press
// on a disabled one goes through to it.
inline void restUntilAnswered(engine::Widget& button, const Awaited& answer) {
  button.setEnabled(!answer.isOpen());
  if (answer.isOpen())
    button.tasks().after(0, "answer", [&button, &answer] { restUntilAnswered(button, answer); });
}

}  // namespace kit
