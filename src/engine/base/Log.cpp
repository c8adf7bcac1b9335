#include "engine/base/Log.h"

#include <cstdio>
#include <ctime>

namespace engine {

void logLine(LogLevel level, const std::string& tag, const std::string& text) {
  static const char* const names[] = {"debug", "info", "error"};
  char time[16] = "";
  const std::time_t now = std::time(nullptr);
  std::tm parts{};
  if (localtime_r(&now, &parts)) std::strftime(time, sizeof time, "%H:%M:%S", &parts);
  // Line breaks inside the text would look like separate log lines.
  std::string line = text;
  for (char& c : line)
    if (static_cast<unsigned char>(c) < ' ' && c != '\t') c = ' ';
  std::fprintf(stderr, "%s %s %s: %s\n", time, names[static_cast<int>(level)], tag.c_str(), line.c_str());
}

}  // namespace engine
