#pragma once
#include <string>

namespace engine {

// A text with one button, above every scene; several are queued. Main thread.
void showMessageBox(const std::string& text, const std::string& title);
bool isMessageBoxOpen();
bool closeMessageBox();  // as its button does; false: none is open

}  // namespace engine
