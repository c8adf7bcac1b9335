/*
 * Answers what the item windows ask about a single item, mostly from the table row that its
 * `baseId` leads to. Names combine the row with the record, pictures are a pack group plus a frame
 * from the row, and equipment cells come from a constant table that is searched by kind or by
 * cell. A missing row is normal everywhere here and leads to a fallback: kind 0, the record's own
 * name, or a location without a picture.
 */
#include "model/items/ItemUtil.h"

#include "model/items/IdSet.h"
#include "res/tables/ZELTableManager.h"

namespace {

struct CellRow {
  uint16_t cell;
  const char* name;
  IdSet kinds;
};

// Each kind stands in one row only, and each cell number too, so the order of the rows doesn't
// matter. Keep it so when adding a row: the searches stop at the first match, and a repeated kind
// would never reach its second cell. Mind the braces: {{101, 103}} includes 102, while {97, 98} is
// just two kinds.
constexpr CellRow kCells[] = {
    {1, "Đầu", {113}},
    {2, "Thân", {{101, 103}}},
    {3, "Tay phải", {{104, 111}, 120, 136, 137, 155}},
    {4, "Tay trái", {21, 112, 138, {141, 147}, 156}},
    {5, "Cổ", {117}},
    {6, "Cổ tay", {115}},
    {7, "Ngón tay", {118}},
    {8, "Thắt lưng", {114}},
    {9, "Chân", {116}},
    {11, "Túi phụ", {23}},
    {12, "Đạo cụ", {41}},
    {13, "Trang sức", {30, 52, 53, 61, 62, 72, 91}},
    {15, "Thời trang", {119, {124, 126}}},
    {20, "Hộ phù", {80}},
    {31, "Móng ngựa", {130}},
    {32, "Dây cương", {131}},
    {33, "Yên ngựa", {132}},
    {34, "Giáp ngựa", {133}},
    {35, "Bàn đạp", {134}},
    {36, "Thẻ ngựa", {140}},
    {37, "Cánh", {93}},
    {38, "Huân chương", {90}},
    {39, "Thần binh", {{94, 96}}},
    {41, "Thần thú", {97, 98}},
    {42, "Thượng Phương Bảo Kiếm", {88}},
    {43, "Tử Kim Long Bào", {89}},
    {44, "Pháp bảo", {240}},
    {45, "Pháp bảo phù thạch", {241}},
    {46, "Pháp bảo phù thạch", {242}},
    {47, "Pháp bảo phù thạch", {243}},
    {48, "Pháp bảo phù thạch", {244}},
    {49, "Pháp bảo phù thạch", {245}},
    {57, "Pháp bảo phù thạch", {246}},
    {51, "Pháp bảo linh thạch", {247}},
    {52, "Pháp bảo linh thạch", {248}},
    {53, "Pháp bảo linh thạch", {249}},
    {54, "Pháp bảo linh thạch", {250}},
    {55, "Pháp bảo linh thạch", {251}},
    {56, "Pháp bảo linh thạch", {252}},
    {101, "Sơn Trại Bá Vương", {221}},
    {102, "Chí Tôn Bạng Ma", {222}},
    {103, "Ma Đồ", {223}},
    {104, "Ác Ma Thống Lĩnh", {224}},
    {105, "Thiết Trảo Quỷ Vương", {225}},
    {106, "Ác Ma Tôn Chủ", {226}},
    {107, "Huyết Sát Đồ Ma", {227}},
    {108, "Cương Thi Tiểu Tướng", {228}},
    {109, "Hình Thiên", {229}},
    {110, "Nam Sơn Lão Quái", {230}},
    {111, "Thập Nhị Tinh Tú-Bạch Dương", {280}},
    {112, "Thập Nhị Tinh Tú-Kim Ngưu", {281}},
    {113, "Thập Nhị Tinh Tú-Song Tử", {282}},
    {114, "Thập Nhị Tinh Tú-Cự Giải", {283}},
    {115, "Thập Nhị Tinh Tú-Sư Tử", {284}},
    {116, "Thập Nhị Tinh Tú-Xử Nữ", {285}},
    {117, "Thập Nhị Tinh Tú-Thiên Bình", {286}},
    {118, "Thập Nhị Tinh Tú-Thiên Yết", {287}},
    {119, "Thập Nhị Tinh Tú-Nhân Mã", {288}},
    {120, "Thập Nhị Tinh Tú-Ma Kết", {289}},
    {121, "Thập Nhị Tinh Tú-Bảo Bình", {290}},
    {122, "Thập Nhị Tinh Tú-Song Ngư", {291}},
    {123, "Nguyên thần", {260}},
    {124, "Nguyên thần trang", {261}},
    {125, "Nguyên thần trang", {262}},
    {126, "Nguyên thần trang", {263}},
    {127, "Nguyên thần trang", {264}},
    {128, "Nguyên thần trang", {265}},
    {129, "Nguyên thần trang", {266}},
};

// The groups of the item picture pack.
enum PictureGroup { Icon, IconPattern, IconPattern2, Large, LargePattern, LargePattern2 };

// The enumerators serve as the group numbers, so their order counts twice: it must match the pack,
// and the groups before `Large` take the row's `iconFrame`, the others its `pictureFrame`.
// `IconPattern` is group 1 with the icon's frame, `LargePattern` group 4 with the large picture's.
stResourceLocation pictureOf(const _ObjectBase* row, PictureGroup group) {
  if (!row) return {"", -1, -1};
  return {c_szItemGrpPack, group, static_cast<int32_t>(group < Large ? row->iconFrame : row->pictureFrame)};
}

}  // namespace

const _ObjectBase* GetObjectBase(uint32_t baseId) {
  return ZELTableManager::getInstance()->getObjectBase(baseId);
}

uint32_t kindOfItem(uint32_t baseId) {
  const _ObjectBase* row = GetObjectBase(baseId);
  return row ? row->kind : 0;
}

std::string BuildDisplayName(const _Object& item) {
  std::string ownName = item.name.text();
  const _ObjectBase* row = GetObjectBase(item.baseId);
  if (!row) return ownName;
  // A dash counts as the end of a prefix only if the record's name differs from the row's.
  // Otherwise a row name that contains a dash itself, such as "A-B", would become "A-A-B". With
  // the record "Hiếm-X" and the row "Y" the result is "Hiếm-Y": everything up to and including the
  // first dash stays.
  const size_t dash = ownName == row->name.view() ? std::string::npos : ownName.find('-');
  return dash == std::string::npos ? row->name.text() : ownName.substr(0, dash + 1) + row->name.text();
}

std::string plainItemName(const _Object& item) {
  const _ObjectBase* row = GetObjectBase(item.baseId);
  // A row with an empty name is treated like no row, so the record's name gets its turn.
  if (row && !row->name.view().empty()) return row->name.text();
  return item.name.view().empty() ? "Vật phẩm" : item.name.text();
}

std::string nameWithCount(const _Object& item) {
  // Arrows show their `dur` here too, so a single bundle can have a number behind its name. Counts
  // of 0 and 1 add nothing.
  const uint32_t count = shownCount(item);
  return plainItemName(item) + (count > 1 ? " (" + std::to_string(count) + ")" : "");
}

const char* ItemKind2String(uint32_t quality) {
  switch (quality) {
    case 0: return "Phổ thông";
    case ItemQuality::Fine: return "Tinh xảo";
    case ItemQuality::Gold: return "Hoàng kim";
    case ItemQuality::Holy: return "Thần thánh";
    case ItemQuality::SetPiece: return "Bộ trang bị";
    case ItemQuality::Purple: return "Trang bị tím";
    default: return nullptr;
  }
}

uint32_t shownCount(const _Object& item) {
  // Without a row the kind is 0, so even a record with a `dur` shows its `count`.
  return kindOfItem(item.baseId) == ItemKind::Arrows ? uint32_t{item.dur} : uint32_t{item.count};
}

_Object makePreviewItem(uint32_t baseId, uint32_t count, uint8_t upgradeLevel) {
  // The braces initialize the whole record, so the fields that aren't set below have no random
  // contents.
  _Object item{};
  // All previews share this id, so it can't tell one from another or find anything in a store.
  item.thisId = _Object::kPreviewId;
  item.baseId = baseId;
  item.count = count;
  item.upgradeLevel = upgradeLevel;
  item.soulElement = _Object::kNoElement;
  if (const _ObjectBase* row = GetObjectBase(baseId)) item.name = row->name;
  return item;
}

bool IsHandsArm(uint32_t kind) {
  return IdSet{ItemKind::Axe, ItemKind::Hammer, ItemKind::Staff, ItemKind::Stick}.contains(kind);
}

uint16_t IsEquipItem(uint32_t kind) {
  for (const CellRow& row : kCells)
    if (row.kinds.contains(kind)) return row.cell;
  return EquipCell::None;
}

bool IsCellItemType(uint32_t cell, uint32_t kind) {
  // Without the first test, every kind that can't be worn would match the cell `None`, since
  // `IsEquipItem` returns just that for it.
  return cell != EquipCell::None && IsEquipItem(kind) == cell;
}

// Several cells have the same name, so the text doesn't identify the cell. A number without a row,
// such as 10, gives nothing.
std::optional<std::string> GetTableContext(uint32_t cell) {
  for (const CellRow& row : kCells)
    if (row.cell == cell) return std::string(" ") + row.name;
  return std::nullopt;
}

stResourceLocation GetItemPicLocation(const _Object& item) {
  return pictureOf(GetObjectBase(item.baseId), Icon);
}
// The patterns use the same frame number as the icon and differ only in the group, so the pictures
// in these groups must be numbered alike.
stResourceLocation GetItemPatternPicLocation(const _Object& item) {
  return pictureOf(GetObjectBase(item.baseId), IconPattern);
}
stResourceLocation GetItemPattern2PicLocation(const _Object& item) {
  return pictureOf(GetObjectBase(item.baseId), IconPattern2);
}
stResourceLocation GetObjectImageLocation(const _ObjectBase* row) { return pictureOf(row, Icon); }
// From here on the group is `Large` or later, which switches the frame to the row's
// `pictureFrame`.
stResourceLocation GetObjectBasePicLocation(const _ObjectBase* row) { return pictureOf(row, Large); }
stResourceLocation GetObjectBasePatternPicLocation(const _ObjectBase* row) {
  return pictureOf(row, LargePattern);
}
stResourceLocation GetObjectBasePattern2PicLocation(const _ObjectBase* row) {
  return pictureOf(row, LargePattern2);
}

// Goes by the gem's `baseId`, not its kind. Callers have to test for -1 before they use the result
// as a frame.
int gemFrame(uint32_t gemBaseId) {
  switch (gemBaseId) {
    case ItemId::ArmorGem: return 606;
    case ItemId::BeltGem: return 607;
    case ItemId::HelmetGem: return 608;
    case ItemId::JewelryGem: return 609;
    case ItemId::SoulGem: return 610;
    default: return -1;
  }
}
