#include "sandbox/realm/older/OlderText.h"

#include "core/text/Translate.h"
#include "engine/base/Text.h"

namespace realm {

namespace {

bool isLatin(char32_t letter) {
  return (letter >= 0xC0 && letter < 0x250) || (letter >= 0x1E00 && letter < 0x1F00);
}

// Signs such as "★", "龍" and "😀". Of the letters that TCVN3 has for their second byte, only "Đ" and "đ" can
// stand inside a name, as in "CổĐại".
bool isSign(char32_t letter) {
  constexpr char32_t kCapital = 0xA7 & 0x3F, kSmall = 0xAE & 0x3F;
  const char32_t second = letter >> 6 & 0x3F;
  return (letter >= 0x800 && letter < 0x10000 && second != kCapital && second != kSmall) ||
         letter >> 12 == 0x1F;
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
