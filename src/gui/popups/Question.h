#pragma once
#include <functional>
#include <string>

class ZELGuiMessageBox;

// Asks something that another player waits on; the button with id 1 accepts. A box that goes without a press,
// as when another one replaces it, counts as a refusal. `answer` is not called if the same question is asked
// again or the game is left. Returns null if there is no game scene.
ZELGuiMessageBox* askQuestion(const std::string& text, std::function<void(bool accepted)> answer,
                              const char* buttons);
