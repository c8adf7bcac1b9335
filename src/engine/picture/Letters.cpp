#include "engine/picture/Letters.h"

#include <algorithm>

#include "engine/base/App.h"
#include "engine/base/InvisibleLetters.h"

namespace engine {
namespace {

// Vietnamese vowels, each with no mark and with the five tones.
constexpr std::u32string_view kVowels =
    U"aàáảãạăằắẳẵặâầấẩẫậeèéẻẽẹêềếểễệiìíỉĩịoòóỏõọôồốổỗộơờớởỡợuùúủũụưừứửữựyỳýỷỹỵ"
    U"AÀÁẢÃẠĂẰẮẲẴẶÂẦẤẨẪẬEÈÉẺẼẸÊỀẾỂỄỆIÌÍỈĨỊOÒÓỎÕỌÔỒỐỔỖỘƠỜỚỞỠỢUÙÚỦŨỤƯỪỨỬỮỰYỲÝỶỸỴ";
constexpr std::u32string_view kTones = U"\x300\x301\x309\x303\x323";  // in that order
constexpr size_t kForms = 6;
static_assert(kVowels.size() == 24 * kForms);

constexpr struct {
  char32_t vowel, mark, result;
} kShapes[] = {{'a', 0x306, U'ă'}, {'a', 0x302, U'â'}, {'e', 0x302, U'ê'}, {'o', 0x302, U'ô'},
               {'o', 0x31B, U'ơ'}, {'u', 0x31B, U'ư'}, {'A', 0x306, U'Ă'}, {'A', 0x302, U'Â'},
               {'E', 0x302, U'Ê'}, {'O', 0x302, U'Ô'}, {'O', 0x31B, U'Ơ'}, {'U', 0x31B, U'Ư'}};

bool isMark(char32_t letter) { return letter >= 0x300 && letter < 0x370; }

// Adds one mark to a letter; returns 0 if there is no such letter. Marks may come in any order.
char32_t composed(char32_t letter, char32_t mark) {
  const size_t place = kVowels.find(letter);
  if (place == kVowels.npos) return 0;
  const size_t form = place % kForms;
  const size_t tone = kTones.find(mark);
  if (tone != kTones.npos) return form ? 0 : kVowels[place + tone + 1];
  for (const auto& shape : kShapes)
    if (shape.vowel == kVowels[place - form] && shape.mark == mark)
      return kVowels[kVowels.find(shape.result) + form];
  return 0;
}

// Older code pages have letters of one byte. At the end of a text such a byte could be a truncated UTF-8
// letter, but those were removed when the text was cut. Some capitals are control codes.
bool isOlderLetter(std::string_view text) {
  const auto first = static_cast<uint8_t>(text[0]);
  return first == 1 || (first >= 0x11 && first <= 0x17) || (first >= 0x80 && text.size() == 1);
}

bool isUtf8(std::string_view text) {
  while (!text.empty()) {
    if (isOlderLetter(text)) return false;
    const bool question = text[0] == '?';
    if (nextLetter(text) == '?' && !question) return false;
  }
  return true;
}

}  // namespace

Font& fontOf(const TextStyle& style) {
  Font* font = app().fonts.find(style.font.empty() ? app().font : style.font);
  return font ? *font : *app().fonts.find("");
}

float letterSize(const TextStyle& style) { return style.size > 1 ? std::min(style.size, 1000.f) : 1; }

std::vector<Letter> lettersOf(std::string_view text, Font& font, float size) {
  std::string repaired;
  if (app().repairText && !isUtf8(text)) text = repaired = app().repairText(text);
  std::vector<Letter> letters;
  letters.reserve(text.size());
  std::string_view rest = text;
  while (true) {
    const auto at = static_cast<uint32_t>(text.size() - rest.size());
    char32_t code = nextLetter(rest);
    if (!code) break;
    if (isMark(code) && !letters.empty()) {
      if (const char32_t whole = composed(letters.back().code, code)) {
        letters.back().code = whole;
        continue;
      }
    }
    if (code == '\t') code = ' ';
    if (code == '\n' || !isInvisible(code)) letters.push_back({code, at, 0});
  }
  for (size_t i = 0; i < letters.size(); ++i) {
    Letter& letter = letters[i];
    if (letter.code == '\n') continue;
    letter.advance = font.advance(letter.code) * size;
    if (i > 0) letters[i - 1].advance += font.kerning(letters[i - 1].code, letter.code) * size;
  }
  return letters;
}

std::string joinAccents(std::string_view text) {
  std::string joined;
  char32_t last = 0;
  while (char32_t letter = nextLetter(text)) {
    const char32_t whole = isMark(letter) ? composed(last, letter) : 0;
    if (last && !whole) appendLetter(joined, last);
    last = whole ? whole : letter;
  }
  if (last) appendLetter(joined, last);
  return joined;
}

Rows breakRows(std::span<const Letter> letters, float limit) {
  Rows result;
  Row row;
  const auto close = [&](size_t next) {
    result.width = std::max(result.width, row.width);
    result.rows.push_back(row);
    row = {next, next, 0};
  };
  constexpr float kSlack = 0.01f;    // so that a text fits a row of its own width
  size_t blank = 0, afterBlank = 0;  // the last wrap point: this row's end and the next row's start
  float widthToBlank = 0;
  for (size_t i = 0; i < letters.size(); ++i) {
    const Letter& letter = letters[i];
    if (letter.code == '\n') {
      row.end = i;
      close(i + 1);
      continue;
    }
    if (letter.code == ' ') {
      if (afterBlank != i || afterBlank <= row.begin) blank = i, widthToBlank = row.width;
      afterBlank = i + 1;
    } else if (letter.code == kThing || (i > 0 && letters[i - 1].code == kThing)) {
      if (afterBlank != i) blank = afterBlank = i, widthToBlank = row.width;
    }
    const auto over = [&] { return limit > 0 && row.width + letter.advance > limit + kSlack; };
    while (letter.code != ' ' && i > row.begin && over()) {
      size_t next = i;
      if (afterBlank > row.begin && blank > row.begin) {
        row.end = blank;
        row.width = widthToBlank;
        next = afterBlank;
      } else {
        row.end = i;
        result.split = true;
      }
      close(next);
      for (size_t k = next; k < i; ++k) row.width += letters[k].advance;
    }
    row.width += letter.advance;
    row.end = i + 1;
  }
  close(letters.size());
  return result;
}

}  // namespace engine
