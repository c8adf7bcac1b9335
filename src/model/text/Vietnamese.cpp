/*
 * Joins base letters and combining marks into single letters, for the marks in its table.
 * composeNFC() decodes UTF-8 into code points, lets compose() merge each with the letter before it
 * where the table has the pair, and writes the result back as UTF-8. displayName() does the same
 * for a name in a buffer of limited size.
 */
#include "model/text/Vietnamese.h"

#include <bit>
#include <cstring>

#include "engine/base.h"

namespace zeltext {
namespace {

// A base and its composed letter share an index, so both strings must keep the same length and
// order.
struct Mark {
  char32_t code;
  std::u32string_view bases, composed;
};

constexpr std::u32string_view kVowels = U"aăâeêioôơuưyAĂÂEÊIOÔƠUƯY";
constexpr Mark kMarks[] = {
    {0x0300, kVowels, U"àằầèềìòồờùừỳÀẰẦÈỀÌÒỒỜÙỪỲ"},
    {0x0301, kVowels, U"áắấéếíóốớúứýÁẮẤÉẾÍÓỐỚÚỨÝ"},
    {0x0303, kVowels, U"ãẵẫẽễĩõỗỡũữỹÃẴẪẼỄĨÕỖỠŨỮỸ"},
    {0x0309, kVowels, U"ảẳẩẻểỉỏổởủửỷẢẲẨẺỂỈỎỔỞỦỬỶ"},
    {0x0323, kVowels, U"ạặậẹệịọộợụựỵẠẶẬẸỆỊỌỘỢỤỰỴ"},
    {0x0302, U"aeoAEO", U"âêôÂÊÔ"},
    {0x0306, U"aA", U"ăĂ"},
    {0x031B, U"ouOU", U"ơưƠƯ"},
};

// Returns 0 if the two don't form one letter.
char32_t compose(char32_t base, char32_t code) {
  for (const Mark& mark : kMarks)
    if (mark.code == code)
      if (const size_t index = mark.bases.find(base); index != std::u32string_view::npos)
        return mark.composed[index];
  return 0;
}

std::u32string decode(std::string_view text) {
  std::u32string letters;
  for (size_t at = 0; at < text.size();) {
    const auto first = static_cast<uint8_t>(text[at]);
    const auto length = static_cast<size_t>(std::countl_one(first));
    if (length < 2 || length > 4) {
      // No leading ones means ASCII; a stray continuation byte or an impossible length is skipped.
      if (length == 0) letters += first;
      ++at;
      continue;
    }
    // A letter cut off at the end of the text is dropped.
    if (at + length > text.size()) break;
    char32_t letter = first & (0x7Fu >> length);
    size_t taken = 1;
    for (; taken < length && (text[at + taken] & 0xC0) == 0x80; ++taken)
      letter = letter << 6 | (text[at + taken] & 0x3F);
    if (taken == length) letters += letter;
    // After a broken sequence only its first byte is skipped, so a letter that begins right behind
    // it isn't lost.
    at += taken == length ? length : 1;
  }
  return letters;
}

}  // namespace

std::string composeNFC(std::string_view text) {
  std::u32string letters;
  for (const char32_t letter : decode(text)) {
    // Merging in place lets marks stack: "a", U+0302, U+0301 becomes "â" and then "ấ".
    const char32_t composed = letters.empty() ? 0 : compose(letters.back(), letter);
    if (composed)
      letters.back() = composed;
    else
      letters += letter;
  }
  std::string result;
  for (const char32_t letter : letters) engine::appendLetter(result, letter);
  return result;
}

std::string displayName(const char* name, size_t max) {
  // strnlen stops at `max`, so the buffer may lack a terminator.
  return name ? composeNFC({name, strnlen(name, max)}) : "";
}

}  // namespace zeltext
