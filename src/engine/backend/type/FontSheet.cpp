/*
 * Parses the text of a bitmap font description row by row into a FontSheet. Each row becomes a
 * Line, whose first word selects the fields to read and whose values are then looked up by key in
 * whatever order they stand. Unknown rows and missing keys are passed over; only a result without
 * letters or pages, or with too many pages, is refused. The size and line height that come out are
 * above 0, so callers can divide by them.
 */
#include "engine/backend/type/FontSheet.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdlib>

namespace engine {
namespace {

constexpr float kMost = 16384;     // no picture or letter is larger
constexpr size_t kMostPages = 64;  // each page costs a file lookup

// One line: a word, then KEY=VALUE or KEY="VALUE WITH SPACES".
class Line {
 public:
  explicit Line(std::string_view line) : m_rest(line) { m_kind = word(" \t="); }
  std::string_view kind() const { return m_kind; }

  // Searches from the first key on each call and puts m_rest back afterwards, so calls may come in
  // any order. The first match wins, and a missing key gives a view with null data.
  std::string_view text(std::string_view wanted) {
    std::string_view rest = m_rest;
    std::string_view found;
    while (found.data() == nullptr && !m_rest.empty()) {
      const std::string_view key = word("=");
      if (!m_rest.empty()) m_rest.remove_prefix(1);
      std::string_view value;
      if (m_rest.starts_with('"')) {
        m_rest.remove_prefix(1);
        value = m_rest.substr(0, m_rest.find('"'));
        // Without a closing quote the value is the rest of the row, and the minimum keeps the cut
        // inside it.
        m_rest.remove_prefix(std::min(value.size() + 1, m_rest.size()));
      } else {
        value = word(" \t");
      }
      if (key == wanted) found = value;
    }
    m_rest = rest;
    return found;
  }

  // Reads whole numbers only: "12.5" gives 12, and missing, malformed or overflowing text leaves
  // 0.
  float number(std::string_view key) {
    const std::string_view value = text(key);
    int number = 0;
    std::from_chars(value.data(), value.data() + value.size(), number);
    return std::clamp<float>(static_cast<float>(number), -kMost, kMost);
  }

  char32_t letter(std::string_view key) {
    const std::string_view value = text(key);
    uint32_t number = 0;
    // An unsigned parse takes no minus sign, so an id of -1 becomes 0.
    std::from_chars(value.data(), value.data() + value.size(), number);
    return number;
  }

 private:
  std::string_view word(std::string_view ends) {
    m_rest.remove_prefix(std::min(m_rest.find_first_not_of(" \t"), m_rest.size()));
    const std::string_view word = m_rest.substr(0, m_rest.find_first_of(ends));
    m_rest.remove_prefix(word.size());
    return word;
  }
  std::string_view m_rest, m_kind;
};

}  // namespace

std::optional<FontSheet> readFontSheet(std::string_view text) {
  FontSheet sheet;
  while (!text.empty()) {
    const std::string_view row = text.substr(0, text.find_first_of("\r\n"));
    // "\r\n" yields an extra empty row, whose kind matches nothing.
    text.remove_prefix(std::min(row.size() + 1, text.size()));
    Line line(row);
    if (line.kind() == "info") {
      sheet.size = std::abs(line.number("size"));  // negative: the size excludes the space for accents
    } else if (line.kind() == "common") {
      sheet.lineHeight = line.number("lineHeight");
      sheet.base = line.number("base");
    } else if (line.kind() == "page") {
      sheet.pages[static_cast<int>(line.number("id"))] = line.text("file");
    } else if (line.kind() == "char") {
      sheet.letters[line.letter("id")] = {.x = line.number("x"),
                                          .y = line.number("y"),
                                          .width = line.number("width"),
                                          .height = line.number("height"),
                                          .left = line.number("xoffset"),
                                          .top = line.number("yoffset"),
                                          .advance = line.number("xadvance"),
                                          .page = static_cast<int>(line.number("page"))};
    } else if (line.kind() == "kerning") {
      sheet.kerning[{line.letter("first"), line.letter("second")}] = line.number("amount");
    }
  }
  if (sheet.letters.empty() || sheet.pages.empty() || sheet.pages.size() > kMostPages) return {};
  // The line height must be settled first, since the size falls back on it: 40 and a size of 0
  // give 40 for both, and two zeros give 1 for both.
  if (sheet.lineHeight <= 0) sheet.lineHeight = std::max(sheet.size, 1.f);
  if (sheet.size <= 0) sheet.size = sheet.lineHeight;
  return sheet;
}

}  // namespace engine
