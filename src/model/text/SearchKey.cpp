/*
 * Builds two kinds of keys for comparing text. foldSearchKey() drops accents, blanks and signs
 * altogether, while nameKey() keeps the letters' shapes and moves the tones to the end. Both go
 * through the text letter by letter until engine::nextLetter() returns 0.
 */
#include "model/text/SearchKey.h"

#include "engine/base/Text.h"
#include "engine/picture/Letters.h"

namespace {

constexpr struct {
  char base;
  std::u32string_view letters;
} kAccentedLetters[] = {{'a', U"àáảãạăằắẳẵặâầấẩẫậÀÁẢÃẠĂẰẮẲẴẶÂẦẤẨẪẬäåÄÅ"},
                        {'e', U"èéẻẽẹêềếểễệÈÉẺẼẸÊỀẾỂỄỆëË"},
                        {'i', U"ìíỉĩịÌÍỈĨỊîïÎÏ"},
                        {'o', U"òóỏõọôồốổỗộơờớởỡợÒÓỎÕỌÔỒỐỔỖỘƠỜỚỞỠỢöÖ"},
                        {'u', U"ùúủũụưừứửữựÙÚỦŨỤƯỪỨỬỮỰûüÛÜ"},
                        {'y', U"ỳýỷỹỵỲÝỶỸỴÿ"},
                        {'c', U"çÇ"},
                        {'n', U"ñÑ"},
                        {'d', U"đĐ"}};

// Each vowel without a tone and with the five tones; the capitals follow in the same order.
constexpr std::u32string_view kVowels =
    U"aàáảãạăằắẳẵặâầấẩẫậeèéẻẽẹêềếểễệiìíỉĩịoòóỏõọôồốổỗộơờớởỡợuùúủũụưừứửữựyỳýỷỹỵ"
    U"AÀÁẢÃẠĂẰẮẲẴẶÂẦẤẨẪẬEÈÉẺẼẸÊỀẾỂỄỆIÌÍỈĨỊOÒÓỎÕỌÔỒỐỔỖỘƠỜỚỞỠỢUÙÚỦŨỤƯỪỨỬỮỰYỲÝỶỸỴ";
// nameKey() counts on this layout: six letters to a vowel, the plain one first, and 72 small
// letters before the same 72 capitals.
constexpr size_t kTones = 6, kSmallVowels = kVowels.size() / 2;

}  // namespace

std::string nameKey(std::string_view name) {
  std::string key, tones;
  // kVowels holds only whole letters, so accents written separately have to be joined first.
  const std::string joined = engine::joinAccents(name);
  for (std::string_view rest = joined; char32_t letter = engine::nextLetter(rest);) {
    if (const size_t place = kVowels.find(letter); place != kVowels.npos) {
      // "Ý" stands at 140: its tone is 2, and (140 − 2) % 72 = 66 is "y".
      const size_t tone = place % kTones;
      letter = kVowels[(place - tone) % kSmallVowels];
      if (tone) tones += static_cast<char>('0' + tone);
    } else if (letter >= 'A' && letter <= 'Z') {
      letter += 'a' - 'A';
    } else if (letter == U'Đ') {
      letter = U'đ';
    }
    engine::appendLetter(key, letter);
  }
  // "ThúyKiều" and "ThuýKiều" both give "thuykiêu|21". The bar keeps a name's own digits apart
  // from the tones: "An2" gives "an2|", "Án" gives "an|2".
  return key + "|" + tones;
}

std::string foldSearchKey(std::string_view text) {
  std::string folded;
  while (const char32_t letter = engine::nextLetter(text)) {
    if ((letter >= 'a' && letter <= 'z') || (letter >= '0' && letter <= '9'))
      folded += static_cast<char>(letter);
    if (letter >= 'A' && letter <= 'Z') folded += static_cast<char>(letter - 'A' + 'a');
    // Plain letters aren't in these groups, so nothing is added twice; a letter found nowhere is
    // dropped.
    for (const auto& group : kAccentedLetters)
      if (group.letters.find(letter) != std::u32string_view::npos) folded += group.base;
  }
  return folded;
}
