/*
 * Compares each label's row height with that of a fresh label in the same style, and applies the
 * smallest ratio to all.
 */
#include "gui/kit/SameLetters.h"

#include <algorithm>

namespace kit {

void setSameLetters(const std::vector<Label*>& names) {
  const auto rowHeight = [](const Label& label) {
    return label.textSize().height / static_cast<float>(label.rows());
  };
  float share = 1;  // of the size that was asked for
  for (const Label* name : names)
    share = std::min(share, rowHeight(*name) / rowHeight(*Label::create("", name->style())));
  for (Label* name : names) {
    TextStyle style = name->style();
    // With a share of 0.5, a size of 18 becomes 12.
    style.size *= std::max(share, 2 / 3.f);
    name->setStyle(style);
  }
}

}  // namespace kit
