#include "model/items/ItemSearch.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "model/items/ItemUtil.h"

namespace {

constexpr struct {
  char base;
  std::u32string_view letters;
} kAccentedLetters[] = {{'a', U"àáảãạăằắẳẵặâầấẩẫậÀÁẢÃẠĂẰẮẲẴẶÂẦẤẨẪẬ"},
                        {'e', U"èéẻẽẹêềếểễệÈÉẺẼẸÊỀẾỂỄỆ"},
                        {'i', U"ìíỉĩịÌÍỈĨỊ"},
                        {'o', U"òóỏõọôồốổỗộơờớởỡợÒÓỎÕỌÔỒỐỔỖỘƠỜỚỞỠỢ"},
                        {'u', U"ùúủũụưừứửữựÙÚỦŨỤƯỪỨỬỮỰ"},
                        {'y', U"ỳýỷỹỵỲÝỶỸỴ"},
                        {'d', U"đĐ"}};

}  // namespace

std::vector<PickerEntry> listItemTypes(const ItemStore& items) {
  std::vector<PickerEntry> entries;
  for (const auto& [id, item] : items) {
    if (!item.location.isInBag() || kindOfItem(item.baseId) == ItemKind::Silver) continue;
    auto entry = std::ranges::find(entries, +item.baseId, &PickerEntry::baseId);
    if (entry == entries.end()) entry = entries.insert(entry, {item.baseId, plainItemName(item), 0});
    entry->total += std::max(shownCount(item), 1u);
  }
  return entries;
}

std::string foldForSearch(std::string_view text) {
  std::string folded;
  while (const char32_t letter = engine::nextLetter(text)) {
    if ((letter >= 'a' && letter <= 'z') || (letter >= '0' && letter <= '9')) folded += static_cast<char>(letter);
    if (letter >= 'A' && letter <= 'Z') folded += static_cast<char>(letter - 'A' + 'a');
    for (const auto& group : kAccentedLetters)
      if (group.letters.find(letter) != std::u32string_view::npos) folded += group.base;
  }
  return folded;
}
