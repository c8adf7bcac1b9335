#pragma once
#include <functional>

namespace kit {

// For `whenClicked` of a key that switches something on and off: the second press of a double click does
// nothing, so that it doesn't take back what the first one did.
std::function<void()> oncePerDoubleClick(std::function<void()> act);

}  // namespace kit
