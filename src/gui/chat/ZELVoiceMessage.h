#pragma once
#include <string>

// Voice clips in chat. A clip is announced by a line whose whole text is a token such as "[v:abc:12]".
class ZELVoiceMessage {
 public:
  static constexpr int kMaxSeconds = 30;

  static std::string makeToken(const std::string& id, int seconds);
  // Also fills in `id` and `seconds` of a well-formed token whose clip is too long, but returns false then.
  static bool parseToken(const std::string& text, std::string& id, int& seconds);
  static std::string tokenPlainText(int seconds);
};
