#pragma once
// Texts of money, points and durations. One đĩnh is 100 lượng, one lượng is 100 đồng; amounts count đồng.
#include <cstdint>
#include <string>
#include <string_view>

std::string Money2String(uint64_t amount);  // "123 đĩnh 45 lượng 67 đồng ", with a blank at the end

std::string Ticket2String(uint32_t points);    // "5 điểm"
std::string Chongzhi2String(uint32_t points);  // "5 điểm nạp"

// The smallest unit that a duration text shows.
enum class enmDayHourMinuteType { Nothing = -1, Days, Hours, Minutes };

// "2 ngày 3 giờ 5 phút"
std::string Minute2DayHourMinute(uint32_t minutes, enmDayHourMinuteType = enmDayHourMinuteType::Minutes);
// "2ngày3Giờ5Phút"
std::string Minute3DayHourMinute(uint32_t minutes, enmDayHourMinuteType = enmDayHourMinuteType::Minutes);

// Nothing calls these.
uint32_t String2Money(std::string_view text);                      // reads what Money2String writes
uint32_t Money2String_ReturnOneNumChr(uint32_t amount, int part);  // part 1: đĩnh, 2: lượng, 3: đồng
inline uint32_t Ticket2String_ReturnOneNumChr(uint32_t points, int part) { return part == 1 ? points : 0; }
inline uint32_t Chongzhi2String_ReturnOneNumChr(uint32_t points, int part) { return part == 1 ? points : 0; }
