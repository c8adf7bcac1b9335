#include "model/text/SearchKey.h"

#include "engine/base/Text.h"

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

}  // namespace

std::string foldSearchKey(std::string_view text) {
  std::string folded;
  while (const char32_t letter = engine::nextLetter(text)) {
    if ((letter >= 'a' && letter <= 'z') || (letter >= '0' && letter <= '9'))
      folded += static_cast<char>(letter);
    if (letter >= 'A' && letter <= 'Z') folded += static_cast<char>(letter - 'A' + 'a');
    for (const auto& group : kAccentedLetters)
      if (group.letters.find(letter) != std::u32string_view::npos) folded += group.base;
  }
  return folded;
}
