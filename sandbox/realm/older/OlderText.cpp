#include "sandbox/realm/older/OlderText.h"

#include "core/text/Translate.h"
#include "engine/base/Text.h"

namespace realm {

namespace {

// TCVN3 can look like UTF-8: capitals with a mark are control codes, "éĐ" would be a Cyrillic letter, and
// "ổĐạ" a Chinese one.
bool isUtf8(std::string_view name) {
  while (!name.empty()) {
    const char32_t letter = engine::nextLetter(name);
    const bool isLatin = (letter >= 0xC0 && letter < 0x250) || (letter >= 0x1E00 && letter < 0x1F00);
    if (letter == '?' || letter < ' ' || (letter >= 0x80 && !isLatin)) return false;
  }
  return true;
}

}  // namespace

std::string toUtf8(const std::string& name) {
  if (isUtf8(name)) return name;
  std::string text = convertText(name, "TCVN", "utf-8");
  while (text.ends_with(' ')) text.pop_back();
  return text;
}

}  // namespace realm
