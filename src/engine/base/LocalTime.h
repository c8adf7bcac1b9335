#pragma once
#include <ctime>
#include <string>

namespace engine {

// The local time at a moment, in a format of strftime. At most 79 bytes; a longer text is "".
inline std::string localTime(std::time_t seconds, const char* format) {
  char text[80];
  std::tm parts{};
  const bool known = localtime_r(&seconds, &parts) != nullptr;
  return {text, known ? std::strftime(text, sizeof text, format, &parts) : 0};
}

}  // namespace engine
