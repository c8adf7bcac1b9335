/*
 * Looks color names up in a fixed table and converts between "red,green,blue" and a packed number
 * with red in bits 16 to 23. GetColor handles a text without an early comma itself and leaves the
 * rest to TGetColor.
 */
#include "core/text/TextColor.h"

#include <strings.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <string_view>

namespace {

// The row number is the result, so the order matters. The first match wins: "Black" gives 0, as
// "black" does.
constexpr char kColorNames[44][11] = {
    "black",   "white",   "red",    "green",   "blue",   "yellow", "pink",    "cyan",    "metal",
    "wood",    "water",   "fire",   "earth",   "dblue",  "hblue",  "dyellow", "hyellow", "purple",
    "dgreen",  "hgreen",  "orange", "gyellow", "Black",  "White",  "Red",     "Blue",    "Yellow",
    "Pink",    "Cyan",    "Metal",  "Wood",    "Water",  "Fire",   "Earth",   "Dblue",   "Hblue",
    "Dyellow", "Hyellow", "Purple", "Dgreen",  "Hgreen", "Orange", "Gyellow", "Green"};

constexpr size_t kLongestPart = 15;

uint32_t number(std::string_view text) {
  return static_cast<uint32_t>(std::strtoll(std::string(text).c_str(), nullptr, 10));
}

}  // namespace

int getColorIndex(const std::string& name) {
  const auto* found = std::find_if(std::begin(kColorNames), std::end(kColorNames),
                                   [&](const char* row) { return strcasecmp(row, name.c_str()) == 0; });
  return found == std::end(kColorNames) ? -1 : static_cast<int>(found - kColorNames);
}

uint32_t TGetColor(const char* text) {
  if (!text) return 0;
  std::string_view rest = text;
  uint32_t color = 0xFF;
  for (int part = 0; part < 3; ++part) {
    const size_t comma = part < 2 ? rest.find(',') : rest.size();
    // Also true if there is no comma, as npos is the largest size_t. Parts not read become 0:
    // "1,2" returns 0xFF010000, without the 2.
    if (comma > kLongestPart) {
      if (part == 0) return number(rest);
      return color << 8 * (3 - part);
    }
    // The initial 0xFF moves up to the top byte: "1,2,3" gives 0xFF01, 0xFF0102, then 0xFF010203.
    color = color << 8 | (number(rest.substr(0, comma)) & 0xFF);
    rest.remove_prefix(std::min(comma + 1, rest.size()));
  }
  return color;
}

uint32_t GetColor(const char* text) {
  constexpr uint32_t kBlack = 0xFF000000;
  return text && std::string_view(text).find(',') > kLongestPart ? kBlack : TGetColor(text);
}

const char* TGetColorStr(uint32_t color) {
  // Fits the longest result, "255,255,255", and its NUL.
  static char text[12];
  std::snprintf(text, sizeof text, "%d,%d,%d", color >> 16 & 0xFF, color >> 8 & 0xFF, color & 0xFF);
  return text;
}
