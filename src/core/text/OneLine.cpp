#include "core/text/OneLine.h"

#include <algorithm>

#include "engine/base/InvisibleLetters.h"
#include "engine/base/Text.h"

namespace {

bool isBlank(char32_t letter) {
  constexpr char32_t kWide[] = {0x7F, 0xA0, 0x1680, 0x202F, 0x205F, 0x223C, 0x2800, 0x3000, 0x3164};
  return letter <= ' ' || (letter >= 0x2000 && letter <= 0x200A) || std::ranges::count(kWide, letter) > 0;
}

}  // namespace

std::string oneLine(std::string_view text) {
  std::string line;
  bool afterBlank = false;
  while (!text.empty()) {
    const std::string_view before = text;
    const char32_t letter = engine::nextLetter(text);
    if (!letter && before[0]) return line.append(before);  // a letter of an older code page, such as "ú"
    const bool blank = isBlank(letter);
    if (!blank && engine::isInvisible(letter)) continue;  // blanks around it would stand side by side
    if (!blank) line += before.substr(0, before.size() - text.size());  // also bytes that aren't UTF-8
    if (blank && !afterBlank) line += ' ';
    afterBlank = blank;
  }
  return line;
}
