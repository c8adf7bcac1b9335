#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>

namespace engine {

// The content of a ".fnt" file: pre-rendered glyphs, in pixels, y down.
struct FontSheet {
  struct Letter {
    float x = 0, y = 0, width = 0, height = 0;  // in the page
    float left = 0, top = 0, advance = 0;       // from the pen and from the top of the row
    int page = 0;
  };
  float size = 0, lineHeight = 0, base = 0;  // base: from the top of the row to the baseline
  std::map<int, std::string> pages;
  std::unordered_map<char32_t, Letter> letters;
  std::map<std::pair<char32_t, char32_t>, float> kerning;
};
std::optional<FontSheet> readFontSheet(std::string_view text);  // nothing without letters or pages

}  // namespace engine
