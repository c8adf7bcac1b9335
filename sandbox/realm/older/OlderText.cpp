#include "sandbox/realm/older/OlderText.h"

#include "core/text/Translate.h"
#include "engine/base/Text.h"

namespace realm {

namespace {

bool isLatin(char32_t letter) {
  return (letter >= 0xC0 && letter < 0x250) || (letter >= 0x1E00 && letter < 0x1F00);
}

// Signs such as "★" and "😀". In TCVN3 one of their bytes would be a capital with a mark inside a word.
bool isSign(char32_t letter) {
  constexpr char32_t kColored = 0xFE0F;  // follows a "❤" that was chosen as a picture
  return (letter >= 0x2000 && letter < 0x10000 && !(letter & 0x800)) || letter >> 12 == 0x1F ||
         letter == kColored;
}

// TCVN3 can look like UTF-8: capitals with a mark are control codes, "éĐ" would be a Cyrillic letter, and
// "ổĐạ" a Chinese one.
bool isUtf8(std::string_view name) {
  while (!name.empty()) {
    const bool isQuestionMark = name[0] == '?';  // else that letter stands for damaged bytes
    const char32_t letter = engine::nextLetter(name);
    if (letter < ' ' || (letter == '?' && !isQuestionMark)) return false;
    if (letter >= 0x80 && !isLatin(letter) && !isSign(letter)) return false;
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
