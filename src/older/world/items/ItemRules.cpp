// Wear, repair, stacks, enhancement and expiry.
#include <algorithm>
#include <ctime>

#include "core/Random.h"
#include "core/settings/KTabFile.h"
#include "engine/base/App.h"
#include "engine/base/Clock.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemSet.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"

namespace {

// Both limits are inclusive: a stack of exactly 200 is full but still valid, and level 30 is still
// applied.
constexpr int kMostPieces = 200, kMostEnhance = 30;

bool isLeapYear(int year) { return year % 4 == 0; }

// Months past December wrap, so SetTime can count on beyond the year: month 13 gives (13 + 11) %
// 12 = 0, January's 31 days.
int daysIn(int month, bool leapYear) {
  constexpr std::array kDays{31, 28, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31};
  return month == 2 && leapYear ? 29 : kDays[static_cast<size_t>((month + 11) % 12)];
}

}  // namespace

// -1 means the item has no durability attribute; GetRepairPrice then charges nothing.
int KItem::GetMaxDurability() const {
  const auto found = std::ranges::find(BaseAttrib, Attribute::kDurability, &KMagicAttrib::Type);
  return found == BaseAttrib.end() ? -1 : found->Value[0];
}

// A negative rate takes a point at every call, a positive one only when g_Random gives 0.
// Durability stops at 0, while -1 marks an item that does not wear and is left alone.
int KItem::Abrade(int rate) {
  if (rate == 0 || Durability == -1) return -1;
  if (Durability > 0 && (rate < 0 || g_Random(static_cast<uint32_t>(rate)) == 0)) --Durability;
  return Durability;
}

int KItem::CanBeRepaired() const {
  if (Genre != ItemGenre::kEquipment || Durability == -1 || Durability == 0) return 0;
  return Durability != GetMaxDurability();
}

// Each step divides in whole numbers, so the order matters, and 64 bits keep the products from
// overflowing. Price 1000 at scale 50 gives 500; with 10 of 40 points left, 500 * 30 / 40 = 375;
// magic level 20 on scale 100 makes 450; level 3 at 5 each adds 15, so 465.
int KItem::GetRepairPrice() const {
  const int scale = ItemSet->m_nMagicPriceScale, max = GetMaxDurability();
  if (scale == 0 || Genre != ItemGenre::kEquipment || Durability == -1 || Durability == 0 || max < 1)
    return 0;
  int64_t price = int64_t{ItemSet->m_nItemPriceScale} * Price / 100;
  price = price * (max - Durability) / max;
  price = price * (scale + GetTotalMagicLevel()) / scale;
  return static_cast<int>(price + int64_t{ItemSet->m_nLevelPriceScale} * Level);
}

// Tells whether the stack in `otherSlot` can take more of this kind. Level and series count only
// where CheckItemInfo asks for them. The sum of both stacks is not looked at here; Stack reports
// that.
int KItem::CanStack(int otherSlot) const {
  const KItem& other = Item[otherSlot];
  if (!Stackable || other.Genre != Genre || other.DetailType != DetailType ||
      other.ParticularType != ParticularType || other.StackCount >= kMostPieces)
    return 0;
  if (CheckItemInfo(Genre, DetailType, ParticularType, "NeedLevel") && other.Level != Level) return 0;
  if (CheckItemInfo(Genre, DetailType, ParticularType, "NeedSeries") && other.Series != Series) return 0;
  return 1;
}

// The pieces are added even when the answer is 0: 190 plus 20 leaves 210, so the caller must act
// on the result.
int KItem::Stack(int count) {
  StackCount += count;
  return StackCount <= kMostPieces;
}

int KItem::CheckEnChance(const char* column, int value) { return isForbidden(column, value); }

void KItem::enhance(std::array<KMagicAttrib, 6>& attributes, const std::array<KMagicAttrib, 6>& backup,
                    int level) {
  for (size_t i = 0; i < attributes.size(); ++i) {
    KMagicAttrib& attribute = attributes[i];
    if (attribute.Type == 0 || attribute.Value[0] < 4 || !CheckEnChance("ForBitEn", attribute.Type)) continue;
    // Starting from the backup keeps repeated calls from compounding. Each level adds a quarter,
    // rounded down, and a result with remainder 3 by four goes up by one: 20 at level 2 becomes
    // 25, then 31, stored as 32.
    int value = backup[i].Value[0];
    for (int step = 0; step < level; ++step) value += value >> 2;
    attribute.Value[0] = (value & 3) == 3 ? value + 1 : value;
  }
}

int KItem::EnChance(int level) {
  EnhanceLevel = std::min(level, kMostEnhance);
  if (level <= kMostEnhance) enhance(MagicAttrib, MagicAttribBackup, level);
  return 1;
}

// EnChance runs first, so EnhanceLevel and the ordinary attributes follow the same level as the
// Rong ones.
int KItem::EnChanceRong(int level) {
  EnChance(level);
  if (level <= kMostEnhance) enhance(RongAttrib, RongAttribBackup, level);
  return 1;
}

// Parts may exceed their ranges and are carried upwards. 2024-12-31 23:90 becomes minute 30 and
// hour 24, then day 32 and hour 0, then month 13 and day 1, stored as 2025-01-01 00:30. A year
// below 1 leaves zeros, which CheckItemTime takes as no expiry.
void KItem::SetTime(int year, int month, int day, int hour, int minute) {
  ExpireYear = ExpireMonth = ExpireDay = ExpireHour = ExpireMinute = 0;
  if (year < 1) return;
  constexpr int kMost = 1'000'000;  // keeps a wrong date from the server from taking long
  for (int* part : {&month, &day, &hour, &minute}) *part = std::min(*part, kMost);
  // Minutes must be carried before hours, and both before the loop over months, since each can
  // raise the next part.
  if (minute >= 60) hour += minute / 60, minute %= 60;
  if (hour >= 24) day += hour / 24, hour %= 24;
  const bool leapYear = isLeapYear(year);
  month = std::max(month, 1);
  while (day > daysIn(month, leapYear)) day -= daysIn(month++, leapYear);
  ExpireYear = year + (month - 1) / 12;
  ExpireMonth = (month - 1) % 12 + 1;
  ExpireDay = std::max(day, 1);
  ExpireHour = hour < 0 ? 1 : hour;
  ExpireMinute = std::max(minute, 0);
}

int KItem::GetTimeItem(int field) const {
  const std::array fields{ExpireYear, ExpireMonth, ExpireDay, ExpireHour, ExpireMinute};
  return field >= 0 && field < 5 ? fields[static_cast<size_t>(field)] : 0;
}

int KItem::CheckItemTime() const {
  if (ExpireYear == 0) return 1;
  const auto seconds = static_cast<time_t>(engine::app().clock.wallMs() / 1000);
  std::tm now{};
  localtime_r(&seconds, &now);
  // Arrays compare from the left, so the order year to minute must match the one below. tm counts
  // years from 1900 and months from 0. The item has already ended in the very minute of its
  // expiry.
  const std::array current{now.tm_year + 1900, now.tm_mon + 1, now.tm_mday, now.tm_hour, now.tm_min};
  return current < std::array{ExpireYear, ExpireMonth, ExpireDay, ExpireHour, ExpireMinute};
}
