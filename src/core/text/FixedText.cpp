#include "core/text/FixedText.h"

#include <cstdint>

std::string_view textIn(std::string_view field) {
  const std::string_view text = field.substr(0, field.find('\0'));
  // A letter has at most four bytes, so a truncated one starts in the last three.
  for (size_t back = 1; back <= std::min<size_t>(3, text.size()); ++back) {
    const auto byte = static_cast<uint8_t>(text[text.size() - back]);
    if ((byte & 0xC0) == 0x80) continue;
    if (byte >= 0xF8) break;  // not a valid first byte; in chat, 0xFE marks a linked item
    const size_t length = byte >= 0xF0 ? 4 : byte >= 0xE0 ? 3 : byte >= 0xC0 ? 2 : 1;
    // Nothing was cut if the field has room left: in older code pages "ú" is one such byte.
    if (back == 1 && text.size() + 1 < field.size()) return text;
    return length > back ? text.substr(0, text.size() - back) : text;
  }
  return text;
}
