#pragma once
#include <string>

// What was typed, but not sent, when the chat window was destroyed. It outlasts a reconnect; see `singleton`.
struct ChatDraft {
  std::string text;
};
