/*
 * Sorts craftable items into the categories of the crafting window. makeKeyOf reads the key from
 * an item's table row, getGroupIdForMakeType looks it up in kGroups, and getGroupName turns the id
 * into a label: key 102 gives group 1, "Áo".
 */
#include "model/crafting/CraftGroups.h"

#include "res/tables/GameTables.h"

namespace {

// The order is that of the list, not of the ids: 19 stands before 18. The entry for kOtherGroup
// must stay last, because getGroupName falls back on it.
constexpr CraftGroup kGroups[] = {
    {1, "Áo", {101, 102, 103}},
    {2, "Mũ", {113}},
    {3, "Vũ khí", {{104, 111}, 136, 137}},
    {4, "Khiên", {112, 138}},
    {5, "Thắt lưng", {114}},
    {6, "Hộ uyển", {115}},
    {7, "Giày", {116}},
    {8, "Dây chuyền", {117}},
    {9, "Nhẫn", {118}},
    {10, "Nguyên liệu", {16}},
    {11, "Đá quý", {27, 34}},
    {12, "Hấp", {51}},
    {13, "Kho", {52}},
    {14, "Luộc", {53}},
    {15, "Nướng", {54}},
    {16, "Dược phẩm", {17}},
    {17, "Túi", {23}},
    {19, "Cuốn trục", {292}},
    {18, "Thời trang", {119}},
    {21, "Chiến mã giáp", {121}},
    {20, "Thời trang cao cấp", {124}},
    {22, "Móng ngựa", {130}},
    {23, "Dây cương", {131}},
    {24, "Yên ngựa", {132}},
    {25, "Giáp bảo vệ ngựa", {133}},
    {26, "Bàn đạp", {134}},
    {27, "Mã bài", {140}},
    {28, "Chiến kỳ (Pháp sư)", {141}},
    {29, "Chiến kỳ (Cung thủ)", {142}},
    {30, "Chiến kỳ (Tiên thuật)", {143}},
    {31, "Chiến kỳ (Triệu hồi)", {144}},
    {32, "Chiến kỳ (Chiến sĩ)", {145}},
    {33, "Chiến kỳ (Thích khách)", {146}},
    {34, "Chiến kỳ (Vệ sĩ)", {147}},
    {35, "Trường thương", {155}},
    {36, "Đoản thương", {156}},
    {37, "Thần binh", {94, 95, 96}},
    {38, "Thần thú", {97, 98}},
    {39, "Cánh", {93}},
    {kOtherGroup, "Khác", {}},
};

}  // namespace

std::span<const CraftGroup> craftGroups() { return kGroups; }

// The column has a second meaning for quest items, after which it is named.
uint32_t makeKeyOf(const _ObjectBase& row) { return row.questUseKind; }

// The first group that has the key wins. A key that no group has, such as 500, gives kOtherGroup.
int getGroupIdForMakeType(uint32_t makeKey) {
  for (const CraftGroup& group : kGroups)
    if (group.makeKeys.contains(makeKey)) return group.id;
  return kOtherGroup;
}

const char* getGroupName(int groupId) {
  for (const CraftGroup& group : kGroups)
    if (group.id == groupId) return group.name;
  return craftGroups().back().name;
}
