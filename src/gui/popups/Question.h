#pragma once
// Message boxes for what comes by itself, from the server or from other players. They leave everything beside
// them free, and their buttons work only after a moment, so that a press meant for something else doesn't
// answer them. Esc refuses a question, and Return never accepts it. The newest is shown, and those before it
// come back when it is closed. It waits only for a box that the player himself has opened, and for questions
// with a time limit, which are shown first. What the player has just asked for is answered by
// `ZELGameGuiManager::AddMessageBox`.
#include <functional>
#include <string>

struct QuestionTerms {
  float seconds = 0;                          // on the screen, after which it counts as refused; 0: no limit
  std::function<bool()> stillOpen = nullptr;  // once false, the question goes without an answer
};

// Asks something that another player waits on; the button with id 1 accepts. Asked again, it is shown once.
// `answer` is not called if the game is left. Returns false if there is no game scene.
bool askQuestion(const std::string& text, std::function<void(bool accepted)> answer, const char* buttons,
                 QuestionTerms = {});

// A text with "OK", without a time limit. It replaces an older one that differs from it only in digits.
void showInBox(const std::string& text);
