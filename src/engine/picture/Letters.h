#pragma once
// From bytes to letters, and from letters to rows.
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/picture/Font.h"

namespace engine {

struct Letter {
  char32_t code = 0;
  uint32_t at = 0;  // its first byte in the text
  float advance = 0;
};
constexpr char32_t kThing = 0xFFFC;  // the placeholder for a node in rich text

Font& fontOf(const TextStyle&);      // the fallback font if the style's is missing
float letterSize(const TextStyle&);  // within what can be drawn

// Letters with their accents, as a font has them: 'e' and two marks are one 'ệ'. Any bytes are legal.
std::vector<Letter> lettersOf(std::string_view text, Font&, float size);

// The same bytes with each accent joined to its letter.
std::string joinAccents(std::string_view text);

struct Row {
  // Indexes of letters. A blank between `end` and the next row's `begin` is the one that the row wrapped at.
  size_t begin = 0, end = 0;
  float width = 0;
};
struct Rows {
  std::vector<Row> rows;  // one at least
  float width = 0;        // of the widest
  bool split = false;     // a word was longer than a row
};
// Rows end at '\n' and, where they would be wider than `width`, at blanks, else between letters. 0: no limit.
Rows breakRows(std::span<const Letter>, float width);

}  // namespace engine
