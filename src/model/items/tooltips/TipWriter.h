#pragma once
// The vocabulary of the tooltip builders. The color stays current until it is set again, across sections too.
#include <algorithm>
#include <array>

#include "engine/base/Text.h"
#include "model/items/tooltips/CToolTips.h"
#include "model/items/tooltips/TipWords.h"
#include "protocol/ItemRecord.h"
#include "res/tables/GameTables.h"

struct TipIcon {
  const char* pack;
  int group, frame;
};

namespace TipPack {
inline constexpr char Interfaces[] = "data\\interfaces.gl", Interfaces1[] = "data\\interfaces1.gl",
                      Interfaces2[] = "data\\interfaces2.gl", Interfaces3[] = "data\\interfaces3.gl",
                      Interfaces4[] = "data\\interfaces4.gl", Icons[] = "data\\icons.gl",
                      Magic7[] = "data\\magic7.gl";
}
// Stars, gems and other small marks.
constexpr TipIcon markIcon(int frame) { return {TipPack::Interfaces, 4, frame}; }

// A line that is shown if its value is not 0.
struct NumberLine {
  uint32_t color;
  const char* format;  // with one %u
  uint32_t value;
};

// The five values that enhancements raise, in the order in which most tooltips list them.
enum Stat { PhysicalAttack, MagicAttack, PhysicalDefense, MagicDefense, Life };
inline constexpr std::array kStats{PhysicalAttack, MagicAttack, PhysicalDefense, MagicDefense, Life};
inline constexpr std::array kStatsLifeFirst{Life, PhysicalAttack, MagicAttack, PhysicalDefense, MagicDefense};
// Which end of an attack range stands for the attack.
enum class Attack { Min, Max };

uint32_t statOf(const ItemBonus& block, Stat stat, Attack attack = Attack::Max);
ItemBonus baseStatsOf(const _Object& item);
inline uint32_t percentOf(uint32_t value, uint32_t percent) {
  return static_cast<uint32_t>(std::min<uint64_t>(uint64_t{value} * percent / 100, UINT32_MAX));
}

using StatNames = std::array<const char*, kStats.size()>;  // by Stat
constexpr StatNames statNames(const char* life) {
  return {"công kích vật lý", "công kích ma pháp", "phòng thủ vật lý", "phòng thủ ma pháp", life};
}
constexpr StatNames capitalStatNames(const char* life) {
  return {"Công kích vật lý", "Công kích ma pháp", "Phòng thủ vật lý", "Phòng thủ ma pháp", life};
}

// One line for each value of a bonus block.
struct StatLines {
  const char* format;  // with %s for the name and %u for the value
  StatNames names;
  Attack attack = Attack::Max;
  bool lifeFirst = false;
  bool showsZero = false;
};

// The entry of a table that is sorted by `from`, for the range in which the value lies; null below the first.
template <class Row, size_t N>
const Row* rangeOf(const Row (&table)[N], int64_t value) {
  const Row* found = nullptr;
  for (const Row& row : table)
    if (value >= row.from) found = &row;
  return found;
}

class TipWriter {
 public:
  using AddIcon = void (CToolTips::*)(const stResourceLocation*, bool);
  // No row is longer, whatever a record says.
  static constexpr int64_t kMaxStars = 30;

  explicit TipWriter(CToolTips& tips);  // clears it and starts in white
  CToolTips* finish();

  TipWriter& color(uint32_t argb);
  TipWriter& text(std::string_view words);
  TipWriter& textIn(uint32_t argb, std::string_view words);  // keeps the current color
  TipWriter& label(std::string_view words);                  // the words and a blank
  TipWriter& spacer() { return label("\n"); }                // a new line that has a height
  TipWriter& lineBreak() { return text("\n"); }
  TipWriter& field(std::string_view name, uint32_t valueColor,
                   std::string_view value);  // behind a white label

  TipWriter& number(const char* format, uint32_t value);  // nothing for 0
  TipWriter& numbers(std::initializer_list<NumberLine> lines);
  TipWriter& stats(const ItemBonus& block, const StatLines& lines);
  TipWriter& description(const _ObjectBase& row);

  TipWriter& icon(TipIcon icon, AddIcon add = &CToolTips::AddAnimation);
  TipWriter& icons(int64_t count, TipIcon icon, AddIcon add = &CToolTips::AddAnimation);
  TipWriter& background(TipIcon picture) { return icon(picture, &CToolTips::AddAnimation1); }
  TipWriter& overlay(TipIcon picture);  // behind the line, without taking room

 private:
  CToolTips& m_tips;
};

std::string starText(int64_t count);
std::string wholeDaysText(uint32_t minutes);  // empty below one day

// Sections that both the item-type and the owned-item tooltip have.
void writeGearTypeAndSlot(TipWriter& out, const _ObjectBase& row, size_t firstGearWord);
void writeSpecialWeaponType(TipWriter& out);
void writeMountLookPictures(TipWriter& out, int frame);
inline constexpr char kMountLookHint[] = "\nChuột phải để đổi thành ngoại hình thú cưỡi này!";
