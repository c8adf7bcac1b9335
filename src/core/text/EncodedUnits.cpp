/*
 * Splits texts into units: letters with their length in bytes and their width in half-width cells,
 * and controls. Callers choose the encoding once with lettersOf and pass it to each letterAt or
 * unitAt, so that one text is read in one way throughout. `rest` must not be empty, as its first
 * byte is read at once.
 */
#include "core/text/EncodedUnits.h"

#include <algorithm>

#include "core/text/EncodedText.h"
#include "core/text/Translate.h"

namespace {

// Hangul, Chinese, Japanese, full-width forms and pictures; all else is as narrow as ASCII.
bool isWideLetter(char32_t letter) {
  return (letter >= 0x1100 && letter <= 0x115F) || (letter >= 0x2E80 && letter <= 0xA4CF) ||
         (letter >= 0xAC00 && letter <= 0xD7A3) || (letter >= 0xF900 && letter <= 0xFAFF) ||
         (letter >= 0xFE30 && letter <= 0xFE6F) || (letter >= 0xFF00 && letter <= 0xFF60) ||
         (letter >= 0xFFE0 && letter <= 0xFFE6) || letter >= 0x1F000;
}

int utf8Length(uint8_t lead) {
  if (lead >= 0xC2 && lead <= 0xDF) return 2;
  if (lead >= 0xE0 && lead <= 0xEF) return 3;
  if (lead >= 0xF0 && lead <= 0xF4) return 4;
  return 1;
}

Unit utf8LetterAt(std::string_view rest) {
  const uint8_t lead = rest[0];
  const int length = utf8Length(lead);
  if (length == 1) return {1, 1};
  char32_t letter = lead & (0x7F >> length);
  for (size_t i = 1; i < static_cast<size_t>(length); ++i) {
    // The length can pass the end of `rest`, so callers must allow for that. Outside the Chinese
    // edition, a lone first byte counts as one byte.
    if (i == rest.size()) return {i == 1 && _clientlanguage != kChinese ? 1 : length, 1};  // truncated
    if ((rest[i] & 0xC0) != 0x80) return {1, 1};
    letter = letter << 6 | (rest[i] & 0x3F);
  }
  return {length, isWideLetter(letter) ? 2 : 1};
}

// U+0300 to U+033F: some keyboards write Vietnamese tones and hooks as combining marks after the letter.
bool isMarkAt(std::string_view text, size_t at) {
  return at + 1 < text.size() && text[at] == '\xCC' && (text[at + 1] & 0xC0) == 0x80;
}

int controlLength(uint8_t first) {
  switch (first) {
    case kColorStart:
    case kBorderStart: return 4;
    case kPicture: return 3;
    default: return 1;
  }
}

}  // namespace

std::string_view textView(const char* text, int length) {
  if (!text) return {};
  return length < 0 ? std::string_view(text) : std::string_view(text, length);
}

Letters lettersOf(std::string_view text, bool encoded) {
  int fit = 0, misfit = 0;
  while (!text.empty()) {
    const uint8_t first = text[0];
    int length = 1;
    if (first >= 0x80) {
      length = utf8LetterAt(text).length;
      ++(length > 1 ? fit : misfit);
    } else if (encoded) {
      length = controlLength(first);
    }
    text.remove_prefix(std::min<size_t>(length, text.size()));
  }
  // Ties go to UTF-8, and so does pure ASCII with 0 against 0. Double-byte is only possible in the
  // Chinese edition.
  return fit >= misfit || _clientlanguage != kChinese ? Letters::Utf8 : Letters::DoubleByte;
}

Unit letterAt(std::string_view rest, Letters letters) {
  const uint8_t first = rest[0];
  if (letters == Letters::DoubleByte) return first <= 0x80 ? Unit{1, 1} : Unit{2, 2};
  // An "e" followed by the bytes CC 81 is one letter of 3 bytes and 1 cell, so a cut between
  // letters doesn't separate the mark from it.
  Unit letter = utf8LetterAt(rest);
  while (first >= 0x20 && isMarkAt(rest, letter.length)) letter.length += 2;
  return letter;
}

Unit unitAt(std::string_view rest, Letters letters) {
  const uint8_t first = rest[0];
  // Line breaks and links lie outside this range and come out as one byte and one cell, so
  // outputLength sets the width of a line break to 0 itself.
  if (first >= kColorStart && first <= kPicture) return {controlLength(first), 0};
  return letterAt(rest, letters);
}
