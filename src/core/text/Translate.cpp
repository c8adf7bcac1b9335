/*
 * Converts texts between code pages with iconv. The public functions pick the code pages, in most
 * cases by _clientlanguage, and convertText opens a Converter for each call. A failed conversion
 * isn't reported: the caller gets the input back. translate3 and readable go through a text letter
 * by letter, because it may mix encodings.
 */
#include "core/text/Translate.h"

#include <iconv.h>

#include <array>
#include <string_view>

#include "engine/base/Text.h"

// Read anew at each call, so a change affects the next conversion.
int32_t _clientlanguage = kChinese;

namespace {

class Converter {
 public:
  Converter(const char* from, const char* to) : m_handle(iconv_open(to, from)) {}
  ~Converter() {
    if (isOpen()) iconv_close(m_handle);
  }
  Converter(const Converter&) = delete;
  Converter& operator=(const Converter&) = delete;

  // iconv_open reports failure as -1, not as null.
  bool isOpen() const { return reinterpret_cast<intptr_t>(m_handle) != -1; }

  bool run(const std::string& text, std::string& result) {
    // Room for twice the input and two bytes more, so even a single byte can grow to a letter of
    // three. If the result needs more, iconv fails and so does run.
    result.assign(text.size() * 2 + 2, '\0');
    char* in = const_cast<char*>(text.data());  // iconv only reads it
    char* out = result.data();
    size_t inLeft = text.size(), outLeft = result.size();
    if (iconv(m_handle, &in, &inLeft, &out, &outLeft) == kFailed) return false;
    // iconv holds back a last letter that could still take a mark, so flush it.
    if (iconv(m_handle, nullptr, nullptr, &out, &outLeft) == kFailed) return false;
    result.resize(result.size() - outLeft);
    return true;
  }

 private:
  static constexpr size_t kFailed = static_cast<size_t>(-1);
  iconv_t m_handle;
};

std::string fromGB2312(const char* text) { return convertText(text, "gb2312", "utf-8"); }
std::string fromTCVN3(const std::string& text) { return convertText(text, "TCVN", "utf-8"); }

// Converted once: it takes long to open a converter.
const std::string& letterFromTCVN3(uint8_t letter) {
  // Built at the first call, with one converter opened for each of the 256 bytes. A byte that
  // can't be converted stands for itself.
  static const auto letters = [] {
    std::array<std::string, 256> converted;
    for (size_t i = 0; i < converted.size(); ++i)
      converted[i] = fromTCVN3(std::string(1, static_cast<char>(i)));
    return converted;
  }();
  return letters[letter];
}

// The length of the valid multi-byte UTF-8 letter at the front, or 0.
size_t wellFormedLetter(std::string_view text) {
  std::string_view rest = text;
  return engine::nextLetter(rest) >= 0x80 ? text.size() - rest.size() : 0;
}

bool isUtf8(std::string_view text) {
  while (!text.empty()) {
    const size_t length = text[0] < 0x80 ? 1 : wellFormedLetter(text);
    if (length == 0) return false;
    text.remove_prefix(length);
  }
  return true;
}

}  // namespace

std::string convertText(const std::string& text, const char* from, const char* to) {
  Converter converter(from, to);
  std::string result;
  if (!converter.isOpen() || !converter.run(text, result)) return text;
  // Cuts the result at its first NUL. If nothing is left, the input is returned instead.
  result.resize(std::string_view(result.c_str()).size());
  return result.empty() ? text : result;
}

std::string translate(const char* text) { return text ? text : ""; }

std::string translateUTF8ToTCVN3(const char* text) {
  if (!text) return {};
  if (_clientlanguage == kChinese) return fromGB2312(text);
  // The added blank stays at the end of the result; translate_UTF8ToTCVN3 does the same without
  // it. In Chinese both return UTF-8 made from GB2312.
  return convertText(std::string(text) + " ", "utf-8", "TCVN");
}

std::string translate_UTF8ToTCVN3(const char* text) {
  if (!text) return {};
  return _clientlanguage == kChinese ? fromGB2312(text) : convertText(text, "utf-8", "TCVN");
}

std::string translateChinaToUTF8(const char* text) {
  if (!text) return {};
  return _clientlanguage == kChinese ? fromGB2312(text) : convertText(text, "cp1252", "utf-8");
}

std::string translate2(const char* text) {
  if (!text) return {};
  if (_clientlanguage == kChinese) return fromGB2312(text);
  return fromTCVN3(convertText(text, "cp1252", "utf-8"));
}

std::string translate3(const char* text) {
  if (!text) return {};
  if (_clientlanguage == kChinese) return fromGB2312(text);
  std::string result;
  for (std::string_view rest = text; !rest.empty();) {
    size_t length = 1;
    if (rest[0] < 0x80) {
      result += rest[0];
    } else if ((length = wellFormedLetter(rest)) > 0) {
      result += rest.substr(0, length);
    } else {
      // wellFormedLetter has just set this to 0, and the loop would never advance.
      length = 1;
      result += letterFromTCVN3(rest[0]);
    }
    rest.remove_prefix(length);
  }
  return result;
}

std::string readable(std::string_view text) {
  // Chinese text is taken as a whole: either all of it is UTF-8 or all of it is converted.
  if (_clientlanguage == kChinese)
    return isUtf8(text) ? std::string(text) : fromGB2312(std::string(text).c_str());
  std::string result;
  while (!text.empty()) {
    const uint8_t first = text[0], second = text.size() > 1 ? text[1] : 0;
    // At least 1, so that the loop advances past a byte that starts no valid letter.
    size_t length = std::max<size_t>(wellFormedLetter(text), 1);
    if (first == 0xA8 && second >= 0xA1 &&
        second <= 0xBA) {  // "à" in GB2312; TCVN3 has "ă", but no vowel behind it
      length = 2;
      result += fromGB2312(std::string(text.substr(0, length)).c_str());
    } else if (length == 1 && (first >= 0x80 || first == 1 || (first >= 0x11 && first <= 0x17))) {
      result += letterFromTCVN3(first);
    } else {
      result += text.substr(0, length);
    }
    text.remove_prefix(length);
  }
  return result;
}

std::string UTF8To8859_1(const char* text) {
  std::string result;
  if (!text) return result;
  for (; *text; ++text) {
    const uint8_t lead = *text;
    if (lead < 0x80) {
      result += *text;
    } else if (lead >= 0xC0 && lead <= 0xDF && text[1]) {
      // "é" is C3 A9: 3 << 6 | 0x29 = 233, its code in ISO 8859-1. A letter of three bytes ends up
      // as three question marks.
      const int letter = (lead & 0x1F) << 6 | (*++text & 0x3F);
      result += letter >= 160 && letter <= 255 ? static_cast<char>(letter) : '?';
    } else {
      result += '?';
    }
  }
  return result;
}

std::string visualFallbackFix(const char* text) {
  static constexpr struct {
    std::string_view shown, meant;
  } kPairs[] = {{"Ý", "í"}, {"Ê", "ấ"}, {"Ò", "ề"}, {"Õ", "ế"}, {"ñ", "ủ"}};
  // No replacement is itself a letter to be replaced, so the order of the pairs doesn't matter.
  std::string result = text ? text : "";
  for (const auto& pair : kPairs)
    for (size_t at = 0; (at = result.find(pair.shown, at)) != std::string::npos; at += pair.meant.size())
      result.replace(at, pair.shown.size(), pair.meant);
  return result;
}
