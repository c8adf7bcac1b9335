// The last lines of an owned item's tooltip: its description and advice on how to use it.
#include "model/crafting/UpgradeRules.h"
#include "model/items/tooltips/OwnedItemTips.h"

using namespace TipColor;

namespace owned_tips {
namespace {

// writeHints goes through all rows without stopping, so a kind listed in two rows would show both
// lines.
constexpr struct {
  IdSet kinds;
  const char* text;
} kSchoolLines[] = {
    {{{104, 107}}, "\nÁp dụng cho kỹ năng hệ võ thuật"}, {{108}, "\nÁp dụng cho kỹ năng hệ ma pháp"},
    {{109}, "\nÁp dụng cho kỹ năng hệ xạ thuật"},        {{110}, "\nÁp dụng cho kỹ năng hệ tiên thuật"},
    {{111}, "\nÁp dụng cho kỹ năng hệ triệu hồi"},       {{136}, "\nÁp dụng cho kỹ năng hệ thích khách"},
    {{137}, "\nÁp dụng cho kỹ năng hệ vệ sĩ"},           {{155}, "\nÁp dụng cho kỹ năng hệ thương"},
};

// Tells whether the values of a hint are compared with the item's kind or with its row id.
enum Key { Kind, Id };
// Because the search stops at the first match, a row placed early hides later ones. An item of
// kind 17 shows the right-click line even if its id has a row further down, so special cases
// belong above general ones.
struct UsageHint {
  Key key;
  IdSet values;
  uint32_t color;
  const char* text;
  // Null unless a row gives a second line; the default lets the other rows leave it out.
  const char* greenText = nullptr;  // follows the first
};

// The first row that fits is shown.
constexpr UsageHint kUsageHints[] = {
    {Kind, {17, 19, 20, 25, 26, 33, 42, 46, 51, 54, 55, {58, 60}, 63}, Green, "\nNhấn chuột phải để sử dụng"},
    {Id, {756, 757}, Green, "\nNhấn chuột phải để sử dụng"},
    {Kind, {ItemKind::TalentBook}, Green, "\nCó thể sử dụng trong kỹ năng thiên phú tại trang kỹ năng V"},
    {Kind, {ItemKind::MakeToBox, ItemKind::SubBag}, Brown, "\nCó thể cất vào rương để đồ"},
    {Kind, {ItemKind::Package}, Brown, "\n(Nhấn chuột phải có thể mở ra)"},
    {Id,
     {ItemId::FineStarStone},
     Green,
     "\nDùng cho trang bị lục thăng sao, cần kết hợp với Hộp Nguyệt Quang!"},
    {Id,
     {ItemId::PerfectStarStone},
     Magenta,
     "\nDùng cho trang bị tím thăng sao và nâng cấp bùa hộ thân, cần kết hợp với Hộp Nguyệt Quang!"},
    {Id, {1105}, Yellow, "\nLinh dược có thể hồi phục ngay sinh mệnh!"},
    {Id, {1106}, Green, "\nTiên dược có thể hồi phục ngay sinh mệnh!"},
    {Id, {1107}, Magenta, "\nThánh dược có thể hồi phục ngay sinh mệnh!"},
    {Id,
     {{52000, 52004}},
     Magenta,
     "\nNhắc nhở: Đá Bổ Thiên hãy khảm theo thứ tự: Đá Bổ Thiên → Linh Thạch Bổ Thiên → Thần Thạch Bổ Thiên "
     "→ Tiên Thạch Bổ Thiên → Thánh Thạch Bổ Thiên!",
     "\nCó thể dùng Hộp Nguyệt Quang để hợp thành Đá Bổ Thiên cao cấp!"},
    {Kind, {ItemKind::SoulStone}, Red, "\nNhắc nhở: Hồn Phách Thạch cần hợp thành xin đừng chuột phải mở!"},
    {Id, {1100}, Green, "\nChuột phải vào chân dung người yêu để tặng hoa!"},
    {Id, {1140}, Green, "\nDùng cho hệ thống kích hoạt Long Tinh!"},
    {Id, {1141}, Green, "\nDùng cho hệ thống giải phong Long Tinh!"},
    {Id, {1153}, Green, "\nDùng cho hệ thống nâng cấp Long Tinh!"},
    {Id, {1317}, Green, "\nDùng cho hệ thống chúc phúc trang bị!"},
    {Id, {1410, 1411}, Cyan, "\nDùng cho hệ thống thăng cấp thời trang!"},
    {Id, {2329}, Green, "\nDùng cho hệ thống xóa Hồn Phách!"},
    {Id, {{2960, 2974}}, Magenta, "\nDùng cho hệ thống thăng sao Hộp Nguyệt Quang!"},
    {Id, {3809, 3810}, Green, "\nDùng cho hệ thống nâng cấp Đấu Hồn!"},
    {Id, {3812}, Green, "\nDùng cho hệ thống cường hóa Thần Khí!"},
    {Id, {{3831, 3836}}, Green, "\nDùng cho hệ thống nâng cấp Huy Chương!"},
    {Id, {{3838, 3842}}, Cyan, "\nDùng cho hệ thống khảm Thần Thú!"},
    {Id, {3843, 3844}, Magenta, "\nDùng cho hệ thống tinh luyện trang bị!"},
    {Id, {3850}, Magenta, "\nDùng cho hệ thống khảm Rực Rỡ!"},
    {Id, {{3866, 3869}}, Green, "\nDùng cho hệ thống nâng cấp Hàn Băng!"},
    {Id, {3905}, Green, "\nDùng cho hệ thống nâng cấp Cánh!"},
    {Id, {3924}, Green, "\nDùng cho hệ thống nâng cấp Thần Binh!"},
    {Id, {3936}, Green, "\nDùng cho hệ thống nâng cấp Thần Thú!"},
    {Id, {3980}, Green, "\nDùng cho hệ thống cường hóa Đồ Giám Quái Vật!"},
    {Id, {{4101, 4130}}, Green, "\nCó thể dùng vải thời trang để thăng cấp thời trang!"},
    {Id, {{5301, 5307}}, Green, "\nDùng cho hệ thống khảm Thần Long!"},
    {Id, {5310}, Green, "\nDùng cho hệ thống kích hoạt ô trang bị!"},
    {Id, {5311}, Green, "\nDùng cho hệ thống nâng cấp ô trang bị!"},
    {Id, {5312}, Green, "\nDùng cho hệ thống thăng cấp Nghịch Thiên!"},
    {Id, {5313}, Green, "\nDùng cho hệ thống thăng cấp Thần Hồn!"},
    {Id, {5314}, Green, "\nDùng cho hệ thống khảm Bóng Tối!"},
    {Id, {5315}, Green, "\nDùng cho hệ thống nâng cấp Bảo Kiếm Thượng Phương!"},
    {Id, {5316}, Green, "\nDùng cho hệ thống nâng cấp Long Bào Tử Kim!"},
    {Id, {15600}, Green, "\nCó thể tinh luyện cường hóa Thẻ Ngựa!"},
};

// An item that activates a title shows the title's picture.
void writeTitleItem(TipWriter& out, uint32_t id) {
  constexpr uint32_t kBeforeFirstId = 120000, kTitles = 24;
  // Titles count from 1, so 120000 itself is excluded: 120001 is title 1 and 120024 is title 24.
  if (id <= kBeforeFirstId || id > kBeforeFirstId + kTitles) return;
  const int title = static_cast<int>(id - kBeforeFirstId);
  // This is the picture of title 24, the one left over by both tests below.
  TipIcon picture{TipPack::Magic7, 670, 0};
  // Titles 1 to 12 use frames 201 to 212 of the first set. In the second set 13 to 23 start again
  // at 201, since 188 + 13 = 201, and end at 211.
  if (title <= 12)
    picture = {TipPack::Interfaces2, 26, 200 + title};
  else if (title <= 23)
    picture = {TipPack::Interfaces2, 27, 188 + title};
  out.spacer().icon(picture).color(Green).label(
      "\nDùng để kích hoạt danh hiệu chỉ định trong hệ thống danh hiệu!");
}

// The sale line and the line about wearing are independent and can both appear before a hint. Only
// the table search stops at one match.
void writeUsageHints(const Tip& tip) {
  constexpr IdSet kWornByRightClick{30, 52, 53, 61, 62, 119, 120};
  if (kCharacterGearKinds.contains(tip.kind))
    tip.out.color(0xFFFFFF32).label("\nBán vật phẩm này cho tạp hóa sẽ nhận được ngân lượng.");
  if (kWornByRightClick.contains(tip.kind)) tip.out.color(Brown).label("\nNhấn chuột phải để trang bị");
  for (const UsageHint& hint : kUsageHints) {
    // The unary plus makes the id a plain value, so that both branches of the choice have a common
    // type.
    if (!hint.values.contains(hint.key == Kind ? tip.kind : +tip.row.id)) continue;
    tip.out.color(hint.color).label(hint.text);
    if (hint.greenText) tip.out.color(Green).label(hint.greenText);
    // Leaving here also skips writeTitleItem, so a title item gets its picture only if no row of
    // the table fits it.
    return;
  }
  writeTitleItem(tip.out, tip.row.id);
}

}  // namespace

// Writes the school lines, the row's description, the star advice and the usage hints in that
// order. All but the usage hints appear whatever the flags are.
void writeHints(const Tip& tip) {
  for (const auto& line : kSchoolLines)
    if (line.kinds.contains(tip.kind)) tip.out.color(White).label(line.text);
  tip.out.description(tip.row);
  // The advice needs both a kind that takes stars and a required level of at least
  // kFirstHighGearLevel. An item flagged both Purple and Holy gets the Purple line only.
  if (kStarGearKinds.contains(tip.kind) && tip.item.needLevel >= kFirstHighGearLevel) {
    if (tip.item.kindFlags & ItemQuality::Purple)
      tip.out.color(Green).label("\nTrang bị tím có thể dùng Đá nâng cấp vô khuyết để thăng sao");
    else if (tip.item.kindFlags & ItemQuality::Holy)
      tip.out.color(Green).label("\nTrang bị lục này có thể dùng Đá nâng cấp tinh xảo để thăng sao");
  }
  // The caller asks for these through the flag. They come last, after the description and the star
  // advice.
  if (tip.flags & TipFlag::UsageHints) writeUsageHints(tip);
}

}  // namespace owned_tips
