/*
 * Turns đồng amounts, point counts and minute counts into display text, and reads money text back
 * into a number. Both duration functions run one helper and differ in the unit words they pass.
 * The money parser relies on the blanks around unit words, which is why the money text ends with
 * one.
 */
#include "model/items/MoneyText.h"

#include <cstdlib>

#include "model/text/Money.h"

namespace {

constexpr uint32_t kMinutesPerHour = 60, kMinutesPerDay = 1440;
constexpr size_t kShortestMoneyText = 8;

constexpr struct {
  std::string_view word;
  uint32_t worth;
} kUnits[] = {{" đĩnh ", kDongPerDinh}, {" lượng ", kDongPerLuong}, {" đồng ", 1}};

std::string durationText(uint32_t minutes, enmDayHourMinuteType smallest, const char* dayWord,
                         const char* hourWord, const char* minuteWord) {
  using enum enmDayHourMinuteType;
  // 3065 minutes give 2 days, 185 left over or 3 hours, and 5 minutes.
  const uint32_t days = minutes / kMinutesPerDay, hours = minutes % kMinutesPerDay / kMinutesPerHour;
  const uint32_t rest = minutes % kMinutesPerHour;
  std::string text;
  if (smallest >= Days && days) text += std::to_string(days) + dayWord;
  if (smallest >= Hours && hours) text += std::to_string(hours) + hourWord;
  // Zero minutes still print when nothing else did, so 0 gives "0 phút" while 1440 gives just the
  // day part.
  if (smallest >= Minutes && (rest || text.empty())) text += std::to_string(rest) + minuteWord;
  return text;
}

}  // namespace

std::string Money2String(uint64_t amount) {
  return amount == 0 ? "0 đồng " : formatMoneyString(amount) + ' ';
}

uint32_t String2Money(std::string_view text) {
  if (text.size() < kShortestMoneyText) return 0;
  // strtol needs a terminating null, which a string_view does not promise.
  const std::string terminated(text);
  uint32_t amount = 0;
  size_t numberAt = 0;
  for (const auto& unit : kUnits) {
    const size_t wordAt = text.find(unit.word);
    if (wordAt == std::string_view::npos) continue;
    // For "2 lượng 5 đồng " the missing đĩnh is skipped, 2 adds 200, and reading resumes behind "
    // lượng " to add 5, giving 205.
    amount += static_cast<uint32_t>(std::strtol(terminated.c_str() + numberAt, nullptr, 10)) * unit.worth;
    numberAt = wordAt + unit.word.size();
  }
  return amount;
}

uint32_t Money2String_ReturnOneNumChr(uint32_t amount, int part) {
  const MoneyParts parts = splitMoney(amount);
  switch (part) {
    case 1: return static_cast<uint32_t>(parts.dinh);
    case 2: return parts.luong;
    case 3: return parts.dong;
    default: return 0;
  }
}

std::string Ticket2String(uint32_t points) { return std::to_string(static_cast<int32_t>(points)) + " điểm"; }

std::string Chongzhi2String(uint32_t points) {
  return std::to_string(static_cast<int32_t>(points)) + " điểm nạp";
}

std::string Minute2DayHourMinute(uint32_t minutes, enmDayHourMinuteType smallest) {
  return durationText(minutes, smallest, " ngày ", " giờ ", " phút");
}

std::string Minute3DayHourMinute(uint32_t minutes, enmDayHourMinuteType smallest) {
  return durationText(minutes, smallest, "ngày", "Giờ", "Phút");
}
