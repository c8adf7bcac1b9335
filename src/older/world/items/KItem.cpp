/*
 * Answers questions about a single item and looks up the level rows of magic attributes. The class
 * tests combine the grade, the gold number and the attribute arrays, while access by number goes
 * through `attributeAt`. The static lookups read shared tables, which must be loaded first:
 * `GeteventID` finds an attribute's row in the index, `levelRowsOf` turns that into a span of
 * rows, and the two pin checks scan the span.
 */
#include "older/world/items/KItem.h"

#include <algorithm>
#include <numeric>

#include "core/settings/KTabFile.h"
#include "older/world/items/AttributeTables.h"
#include "older/world/shell/Core.h"

namespace {
constexpr int kCellPixels = 25;
constexpr int kCenteredPaint = 18;  // the position given to `Paint` is the item's center

// Both limits are inclusive, and -1 drops the limit on its side.
bool within(int value, int min, int max) {
  return (min == -1 || value >= min) && (max == -1 || value <= max);
}

// An attribute has one row for each level, from the line after START to END.
struct LevelRows {
  // The defaults form an empty span, so a loop from `first` to `last` doesn't run.
  int first = 0, last = -1;
};
LevelRows levelRowsOf(int magicId) {
  const int row = KItem::GeteventID(magicId);
  int start = 0, end = 0;
  if (row > 0) {
    attributeLevelIndex->GetInteger(row, "MAGATTRLVL_START", 0, &start);
    attributeLevelIndex->GetInteger(row, "MAGATTRLVL_END", 0, &end);
  }
  // START 10 and END 14 give rows 11 to 14. A missing or zero bound gives the empty span, and the
  // clamp keeps the scan inside the attribute table.
  return start && end ? LevelRows{start + 1, std::min(end, magicAttribTable->height())} : LevelRows{};
}
}  // namespace

int KItem::getItemKind() const {
  // The gold number decides before the grade, since a gold item may still have grade 0 and would
  // otherwise count as normal.
  if (GoldId > 0) return 1;
  if (Grade == 0 || Grade == 7) return 2;
  return IsPurple() ? 3 : 0;
}

bool KItem::isPrecious() const {
  if (Genre != ItemGenre::kEquipment) return false;
  const bool isSoldForXu = DetailType >= EquipKind::kHorse;
  return isSoldForXu || EnhanceLevel > 0 || IsRong() || IsGold() || IsPurple();
}

std::array<int, 2> KItem::gradePair() const {
  if (IsBlue()) return {1, IsWhere};
  if (IsPurple()) return {2, IsWhere};
  if (GoldId) return {3, Level};
  return {0, 0};
}

int KItem::GetMagicCount() const {
  return static_cast<int>(
      std::ranges::count_if(MagicAttrib, [](const KMagicAttrib& attribute) { return attribute.Type > 0; }));
}

// Counts the rows that are set, from 0 to 12; it doesn't add up levels.
int KItem::GetTotalMagicLevel() const {
  const auto isSet = [](int row) { return row != 0; };
  return static_cast<int>(std::ranges::count_if(MagicAttribRow, isSet) +
                          std::ranges::count_if(RongAttribRow, isSet));
}

const KMagicAttrib* KItem::GetRequirement(int i) const {
  return i >= 0 && i < static_cast<int>(RequireAttrib.size()) ? &RequireAttrib[static_cast<size_t>(i)]
                                                              : nullptr;
}

int KItem::CheckRequirement(int type) const {
  return std::ranges::any_of(RequireAttrib,
                             [type](const KMagicAttrib& requirement) { return requirement.Type == type; });
}

int KItem::GetItemMagicLevel(int i) const {
  const KMagicAttrib* attribute = const_cast<KItem*>(this)->attributeAt(i);
  return attribute ? attribute->Value[0] : 0;
}

void KItem::SetItemMagicLevel(int i, int value) {
  if (KMagicAttrib* attribute = attributeAt(i)) attribute->Value[0] = value;
}

KMagicAttrib* KItem::attributeAt(int i) {
  // A negative number turns into a huge one and stays too big after both subtractions, so it ends
  // in null. With 7 base and 6 required attributes, 15 becomes 8, then 2: `MagicAttrib[2]`.
  auto index = static_cast<size_t>(i);
  if (index < BaseAttrib.size()) return &BaseAttrib[index];
  index -= BaseAttrib.size();
  if (index < RequireAttrib.size()) return &RequireAttrib[index];
  index -= RequireAttrib.size();
  return index < MagicAttrib.size() ? &MagicAttrib[index] : nullptr;
}

int KItem::HaveMaigc(int type, int min1, int max1, int min2, int max2, int min3, int max3) const {
  // Goes through both arrays in step, and the first attribute of the type settles the answer: a
  // later one that would fit isn't looked at.
  for (size_t i = 0; i < MagicAttrib.size(); ++i)
    for (const KMagicAttrib* attribute : {&MagicAttrib[i], &RongAttrib[i]})
      if (attribute->Type == type)
        return within(attribute->Value[0], min1, max1) && within(attribute->Value[1], min2, max2) &&
               within(attribute->Value[2], min3, max3);
  return 0;
}

void KItem::Paint(int x, int y, int, int, int mode) {
  PaintX = x;
  PaintY = y;
  if (mode != kCenteredPaint) return;
  // The division comes first, so the shift is in whole cells: widths 2 and 3 both move it 25
  // pixels left.
  if (Width > 1) PaintX -= Width / 2 * kCellPixels;
  if (Height > 1) PaintY -= Height / 2 * kCellPixels;
}

int KItem::ExtractChars(const char* text, int width, std::string* out) {
  *out = text ? text : "";
  const size_t length = out->size();
  // `width` counts bytes. The result is the length without the inserted line break.
  if (width >= 0 && static_cast<size_t>(width) < length) out->insert(static_cast<size_t>(width), 1, '\n');
  return static_cast<int>(length);
}

int KItem::GeteventID(int magicId) {
  for (int row = 1; row <= attributeLevelIndex->GetHeight(); ++row) {
    int id = 0;
    if (attributeLevelIndex->GetInteger(row, "MAGIC_ID", 0, &id) && id == magicId) return row;
  }
  return 0;
}

int KItem::CheckBluePin(int magicId, int value) {
  const LevelRows rows = levelRowsOf(magicId);
  for (int row = rows.first; row <= rows.last; ++row) {
    const KMACP range = magicAttribTable->rangeAt(row);
    // The first row whose range includes the value wins; 0 means none did.
    if (value >= range.ranges[0].min && value <= range.ranges[0].max) return magicAttribTable->number(row, 6);
  }
  return 0;
}

int KItem::CheckWenPin(int magicId, int value) {
  const LevelRows rows = levelRowsOf(magicId);
  for (int row = rows.first; row <= rows.last; ++row)
    if (magicAttribTable->number(row, 6) == value) return magicAttribTable->number(row, 4);
  return 0;
}

int KItem::CheckItemInfo(int genre, int detail, int particular, const char* column) {
  // The triple lies in three columns side by side, starting at the named one. If that isn't found,
  // the loop doesn't run and the answer is 0.
  const int first = g_ForbitMap->FindColumn(column);
  for (int row = 2; first > 0 && row <= g_ForbitMap->GetHeight(); ++row) {
    std::array<int, 3> listed{};
    for (int i = 0; i < 3; ++i) g_ForbitMap->GetInteger(row, first + i, 0, &listed[static_cast<size_t>(i)]);
    if (listed == std::array{genre, detail, particular}) return 1;
  }
  return 0;
}
