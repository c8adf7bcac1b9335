#pragma once
#include <string>

namespace engine {

// One line to standard error. Any thread, also before main and without an App.
enum class LogLevel { Debug, Info, Error };
void logLine(LogLevel, const std::string& tag, const std::string& text);  // the text is not a format string

}  // namespace engine
