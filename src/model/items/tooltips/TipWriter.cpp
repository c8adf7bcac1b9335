/*
 * Fills a CToolTips through calls that can be chained. The constructor clears the tooltip, the
 * calls append in order, and finish() must come last to size the result. The color is state kept
 * in the tooltip: it applies to all later text until it is changed again, so the order of color
 * and text calls matters.
 */
#include "model/items/tooltips/TipWriter.h"

#include <algorithm>

using engine::textf;

namespace {
// The limit for one call of text(), in bytes and not in characters; Vietnamese letters can take
// several bytes in UTF-8.
constexpr size_t kMaxTextBytes = 511;
constexpr uint32_t kMinutesPerDay = 1440;
}  // namespace

// `attack` picks the lower or upper value for the two attack stats and has no effect on the
// others.
uint32_t statOf(const ItemBonus& block, Stat stat, Attack attack) {
  switch (stat) {
    case PhysicalAttack: return attack == Attack::Max ? +block.pAtkMax : +block.pAtkMin;
    case MagicAttack: return attack == Attack::Max ? +block.mAtkMax : +block.mAtkMin;
    case PhysicalDefense: return block.pDef;
    case MagicDefense: return block.mDef;
    case Life: return block.hp;
  }
  return 0;
}

ItemBonus baseStatsOf(const _Object& item) {
  // The values are matched by position, so this order must follow the fields of ItemBonus.
  return {item.hp, item.pAtkMin, item.pAtkMax, item.mAtkMin, item.mAtkMax, item.pDef, item.mDef};
}

TipWriter::TipWriter(CToolTips& tips) : m_tips(tips) {
  tips.Clear();
  color(TipColor::White);
}

CToolTips* TipWriter::finish() {
  m_tips.Resize();
  return &m_tips;
}

TipWriter& TipWriter::color(uint32_t argb) {
  m_tips.textColour = argb;
  return *this;
}

TipWriter& TipWriter::text(std::string_view words) {
  m_tips.AddText(engine::cutText(words, kMaxTextBytes));
  return *this;
}

// Puts the earlier color back, so the text after it isn't affected.
TipWriter& TipWriter::textIn(uint32_t argb, std::string_view words) {
  const uint32_t current = m_tips.textColour;
  return color(argb).text(words).color(current);
}

TipWriter& TipWriter::label(std::string_view words) {
  // Cuts one byte earlier than text() does, so that the added space still fits within the limit.
  return text(std::string(engine::cutText(words, kMaxTextBytes - 1)) + ' ');
}

// The value's color stays set afterwards, so a number() that follows an empty value appears in it.
TipWriter& TipWriter::field(std::string_view name, uint32_t valueColor, std::string_view value) {
  return color(TipColor::White).label(name).color(valueColor).text(value);
}

TipWriter& TipWriter::number(const char* format, uint32_t value) {
  // A value of 0 writes nothing at all, not even the words in the format.
  return value ? text(textf(format, value)) : *this;
}

TipWriter& TipWriter::numbers(std::initializer_list<NumberLine> lines) {
  for (const NumberLine& line : lines) color(line.color).number(line.format, line.value);
  return *this;
}

TipWriter& TipWriter::stats(const ItemBonus& block, const StatLines& lines) {
  for (const Stat stat : lines.lifeFirst ? kStatsLifeFirst : kStats)
    if (const uint32_t value = statOf(block, stat, lines.attack); value || lines.showsZero)
      text(textf(lines.format, lines.names[stat], value));
  return *this;
}

TipWriter& TipWriter::description(const _ObjectBase& row) {
  const std::string words = row.description.text();
  // "Không" stands in the data for an item without a description.
  if (!words.empty() && words != "Không") color(TipColor::White).text("\n" + words);
  return *this;
}

TipWriter& TipWriter::icon(TipIcon icon, AddIcon add) {
  const stResourceLocation location(icon.pack, icon.group, icon.frame);
  (m_tips.*add)(&location, false);
  return *this;
}

TipWriter& TipWriter::icons(int64_t count, TipIcon picture, AddIcon add) {
  // Shows at most kMaxStars pictures; a count of 0 or less shows none.
  for (int64_t i = 0; i < std::min(count, kMaxStars); ++i) icon(picture, add);
  return *this;
}

TipWriter& TipWriter::overlay(TipIcon picture) {
  const stResourceLocation location(picture.pack, picture.group, picture.frame);
  m_tips.AddAnimation1s(&location);
  return *this;
}

std::string starText(int64_t count) {
  std::string stars;
  for (int64_t i = 0; i < std::min(count, TipWriter::kMaxStars); ++i) stars += "★";
  return stars;
}

std::string wholeDaysText(uint32_t minutes) {
  // Part of a day is dropped: 3000 minutes give "2 ngày ", 1439 give an empty text.
  return minutes < kMinutesPerDay ? "" : textf("%u ngày ", minutes / kMinutesPerDay);
}

void writeGearTypeAndSlot(TipWriter& out, const _ObjectBase& row, size_t firstGearWord) {
  // This test also keeps the index into the EquipSlots words within their list.
  if (row.equipSlot < EquipCell::Head || row.equipSlot > EquipCell::Feet) return;
  // A kind without a type word loses only this line; the slot is still written.
  if (const std::string_view type = gearTypeWord(row.kind, firstGearWord); !type.empty())
    out.color(TipColor::White).label("\nLoại hình trang bị: ").color(TipColor::PriceGreen).label(type);
  out.color(TipColor::White).label("\nVị trí trang bị: ");
  out.color(TipColor::PriceGreen)
      .label(c_itemTipWords[TipWord::EquipSlots + row.equipSlot - EquipCell::Head]);
}

void writeSpecialWeaponType(TipWriter& out) {
  out.color(TipColor::White).label("\nLoại hình trang bị: ").color(TipColor::PriceGreen).label("Đặc biệt");
  out.color(TipColor::White).label("\nVị trí trang bị: ").color(TipColor::PriceGreen).label("Tay phải");
}

// Rule out the -1 of mountLookFrame before the call, as `frame` is used here without a test.
void writeMountLookPictures(TipWriter& out, int frame) {
  out.spacer().icon({TipPack::Interfaces, 2, 0}).spacer().icon({TipPack::Icons, 20, frame});
}
