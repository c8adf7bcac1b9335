/*
 * Converts between UTF-8 and one wide unit per character, with no surrogate pairs. Both directions
 * run until the source or the output is used up and return the count written, so a full output
 * silently shortens the text. The caller adds the NUL.
 */
#include "core/unused/WideText.h"

#include <cstdint>
#include <cstring>
#include <cwchar>

size_t _utf_length(const char* text) { return text ? std::strlen(text) : 0; }
size_t _utf_length(const wchar_t* text) { return text ? std::wcslen(text) : 0; }

int _encoded_size(char32_t codePoint) {
  return codePoint < 0x80 ? 1 : codePoint < 0x800 ? 2 : codePoint < 0x10000 ? 3 : 4;
}

size_t Utf8ToUtf16(const char* text, wchar_t* out, size_t outUnits, size_t bytes) {
  if (bytes == 0) bytes = _utf_length(text);
  const auto byteAt = [&](size_t i) { return static_cast<uint8_t>(text[i]); };
  size_t written = 0;
  for (size_t i = 0; i < bytes && written < outUnits;) {
    const uint8_t lead = byteAt(i++);
    // A sequence of four bytes doesn't fit the range; its continuation bytes are skipped so that
    // it gives one '?' and not several.
    if (lead >= 0xF0) {
      while (i < bytes && (byteAt(i) & 0xC0) == 0x80) ++i;
      out[written++] = '?';
      continue;
    }
    const size_t more = lead < 0x80 ? 0 : lead < 0xE0 ? 1 : 2;
    if (more > bytes - i) {  // truncated
      out[written++] = '?';
      break;
    }
    // For C3 A9 the lead leaves 3, and 3 << 6 | 0x29 is 0xE9.
    uint32_t unit = more == 0 ? lead : lead & (more == 1 ? 0x1F : 0x0F);
    for (size_t k = 0; k < more; ++k) unit = unit << 6 | (byteAt(i++) & 0x3F);
    out[written++] = static_cast<wchar_t>(unit);
  }
  return written;
}

size_t Utf16ToUtf8(const wchar_t* text, char* out, size_t outBytes, size_t units) {
  if (units == 0) units = _utf_length(text);
  size_t written = 0;
  for (size_t i = 0; i < units; ++i) {
    const char32_t unit = text[i];
    const size_t size = static_cast<size_t>(_encoded_size(unit));
    // Stops before a character that doesn't fit whole, so the output never ends inside a sequence.
    if (size > outBytes - written) break;
    char* const letter = out + written;
    written += size;
    // All four bytes become '?', which keeps the length equal to what _encoded_size gives.
    if (size == 4) {
      std::memset(letter, '?', 4);
      continue;
    }
    static constexpr uint8_t kLead[] = {0, 0, 0xC0, 0xE0};
    uint32_t rest = unit;
    // Fills from the last byte to the first: 0x20AC gives AC, then 82, and the remaining 2 goes
    // into the lead, E2.
    for (size_t k = size; k-- > 1; rest >>= 6) letter[k] = static_cast<char>(0x80 | (rest & 0x3F));
    letter[0] = static_cast<char>(kLead[size] | rest);
  }
  return written;
}
