#pragma once
#include <string>

namespace engine {

// What the desktop shows of the window: its title, and a picture file as its icon. "" keeps the present one.
// Without a window it does nothing.
void setWindowTitle(const std::string& title, const std::string& icon);

}  // namespace engine
