/*
 * Keeps the words of several lists in one flat array and finds them by adding an offset to where a
 * list begins. The TipWord constants hold those starts, so adding or removing a word means moving
 * the start of every later list. Lookups outside a list give an empty text or -1, which callers
 * can test instead of checking the range first.
 */
#include "model/items/tooltips/TipWords.h"

// clang-format off
const std::array<std::string_view, 96> c_itemTipWords{
    // Levels
    " Cấp 1", " Cấp 2", " Cấp 3", " Cấp 4", " Cấp 5", " Cấp 6", " Cấp 7", " Cấp 8", " Cấp 9", " Cấp 10",
    " Cấp 11", " Cấp 12", " Cấp 13", " Cấp 14", " Cấp 15",
    // GearTypes
    "Y phục", "Y phục", "Y phục", "Đao", "Kiếm", "Rìu", "Búa", "Trượng", "Cung", "Quạt", "Côn", "Khiên", "Mũ",
    "Thắt lưng", "Hộ uyên", "Giày", "Dây chuyền", "Nhẫn",
    // Elements
    "Phong", "Vũ", "Lôi", "Điện", "Hỏa", "", "",
    // EquipSlots
    "Đầu", "Thân", "Tay phải", "Tay trái", "Cổ", "Cổ tay", "Ngón tay", "Thắt lưng", "Chân",
    // OwnedGearTypes
    "Y phục", "Y phục", "Y phục", "Đao", "Kiếm", "Rìu", "Búa", "Trượng", "Cung", "Quạt", "Côn", "Khiên", "Mũ",
    "Thắt lưng", "Hộ uyển", "Giày", "Dây chuyền", "Nhẫn",
    // DaggerTypes
    "Dao", "Kiếm", "Hộ tâm kính",
    // BannerTypes
    "Chiến kỳ", "Chiến kỳ", "Chiến kỳ", "Chiến kỳ", "Chiến kỳ", "Chiến kỳ", "Chiến kỳ",
    // SpearTypes
    "Trường thương", "Đoản thương",
    // SkillSeries
    "Hệ võ thuật", "Hệ xạ thuật", "Hệ ma pháp", "Hệ triệu hồi", "Hệ tiên thuật", "Trận pháp",
    // ChainBonuses
    "Giảm sát thương vật lý ", "Giảm sát thương ma pháp ", "Tăng sát thương ", "Phản sát thương ",
    " Bỏ qua phòng thủ đối phương", "", "Tăng phòng thủ vật lý ", "Tăng phòng thủ ma pháp ",
    "Tăng công kích vật lý ", "Tăng công kích ma pháp ", "Tăng sinh mệnh "};
// clang-format on

std::string_view levelWord(uint32_t level) {
  return level < TipWord::LevelCount ? c_itemTipWords[TipWord::Levels + level] : "";
}

// The distance from the first kind of a range is also the distance from the first word of its
// list: ShortSpear is one after LongSpear, so it takes word 77 + 1, "Đoản thương". A range must
// not have more kinds than its list has words.
std::string_view gearTypeWord(uint32_t kind, size_t firstGearWord) {
  const struct {
    uint32_t firstKind, lastKind;
    size_t firstWord;
  } lists[] = {{ItemKind::FirstGear, ItemKind::LastGear, firstGearWord},
               {ItemKind::Dagger, ItemKind::GuardMirror, TipWord::DaggerTypes},
               {ItemKind::FirstBanner, ItemKind::LastBanner, TipWord::BannerTypes},
               {ItemKind::LongSpear, ItemKind::ShortSpear, TipWord::SpearTypes}};
  for (const auto& list : lists)
    if (kind >= list.firstKind && kind <= list.lastKind)
      return c_itemTipWords[list.firstWord + kind - list.firstKind];
  return "";
}

int mountLookFrame(uint32_t baseId) {
  constexpr int kFrames[] = {667,  104,  106,  105,  107,  842,  850,  1169, 1075, 877,  1030, 852, 732,
                             108,  853,  713,  714,  1176, 1189, 1026, 979,  390,  109,  934,  991, 1027,
                             1028, 1036, 1052, 1065, 110,  1119, 1139, 1167, 895,  1147, 110,  110, 110};
  // Stops the build when the id range changes but the table doesn't.
  static_assert(std::size(kFrames) == ItemId::LastMountLook - ItemId::FirstMountLook + 1);
  // An id below the first one wraps to a large unsigned index, so the single comparison below
  // covers both ends.
  const uint32_t index = baseId - ItemId::FirstMountLook;
  return index < std::size(kFrames) ? kFrames[index] : -1;
}
