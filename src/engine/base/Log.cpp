#include "engine/base/Log.h"

#include <cstdio>

#include "engine/base/LocalTime.h"

namespace engine {

void logLine(LogLevel level, const std::string& tag, const std::string& text) {
  static const char* const names[] = {"debug", "info", "error"};
  const std::string time = localTime(std::time(nullptr), "%H:%M:%S");
  // Line breaks inside the text would look like separate log lines.
  std::string line = text;
  for (char& c : line)
    if (static_cast<unsigned char>(c) < ' ' && c != '\t') c = ' ';
  std::fprintf(stderr, "%s %s %s: %s\n", time.c_str(), names[static_cast<int>(level)], tag.c_str(),
               line.c_str());
}

}  // namespace engine
