/*
 * Carries the server's time forward between its messages and converts seconds to calendar dates
 * and back. SetGameTime stores the server's two times with the local moment of arrival, and
 * elapsedSeconds gives what has passed since then, to be added to either. Run scales the game time
 * and splits it into m_CurDateTime, so the day functions see the state of the last Run.
 */
#include "model/CGameTime.h"

#include <array>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <string>

#include "engine/base.h"
#include "net/CGameClient.h"

namespace {

// A calendar day therefore lasts 86400 / 122, or about 708 real seconds.
constexpr uint64_t kGameSecondsPerSecond = 122;
constexpr uint64_t kDay = 86400;
constexpr uint32_t kCycleYears = 4, kCycleDays = 1461;
// Year 0 of a cycle has 366 days and the others 365: 366 + 365 = 731, and 731 + 365 = 1096.
constexpr std::array<uint32_t, kCycleYears> kYearStart{0, 366, 731, 1096};  // days into the cycle

// The month counts from 0, so 1 is February, and must be below 12. The year may also be just the
// place in the cycle, as only its remainder matters.
constexpr uint32_t daysOfMonth(uint32_t month, uint32_t year) {
  constexpr std::array<uint32_t, 12> kDays{31, 28, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31};
  return kDays[month] + (month == 1 && year % kCycleYears == 0);
}

uint64_t firstDay(uint32_t year) {
  return uint64_t{year / kCycleYears} * kCycleDays + kYearStart[year % kCycleYears];
}

using TimeText = char[256];

void log(const char* what, uint64_t time) {
  engine::logLine(engine::LogLevel::Info, "ZEL_DEBUG", what + std::to_string(time));
}

}  // namespace

// Constructed before main begins, so the constructor must not call app(); now() looks up the clock
// on each call instead.
CGameTime g_GameTime;

CGameTime::CGameTime(const engine::Clock* clock) : m_CurDateTime(GetRandDateTime()), m_Clock(clock) {}

uint32_t CGameTime::now() const {
  return static_cast<uint32_t>((m_Clock ? *m_Clock : app().clock).steadyMs());
}
// The 32-bit subtraction survives a wrap of the clock: from 4294967000 to 704 is 1000 ms. It holds
// for gaps below 2^32 ms, about 49 days.
uint64_t CGameTime::elapsedSeconds() const { return (now() - m_nSetTimeMs) / 1000; }

std::tm CGameTime::serverTime() const {
  const auto seconds = static_cast<std::time_t>(m_nServerRealTime + elapsedSeconds());
  std::tm local{};
  localtime_r(&seconds, &local);
  return local;
}

const char* CGameTime::GetZSTimeString() {
  static TimeText text;
  const std::tm time = serverTime();
  std::snprintf(text, sizeof text, "%02u:%02u:%02u ngày %02u/%02u/%04u", time.tm_hour, time.tm_min,
                time.tm_sec, time.tm_mday, time.tm_mon + 1, time.tm_year + 1900);
  return text;
}

const char* CGameTime::GetQOTimeString() {
  static TimeText text;
  const std::tm time = serverTime();
  std::snprintf(text, sizeof text, "%02u:%02u:%02u", time.tm_hour, time.tm_min, time.tm_sec);
  return text;
}

uint32_t CGameTime::GetTimestamp() { return now() - m_nTimestampBase; }
void CGameTime::InitTimestamp() { m_nTimestampBase = now(); }

void CGameTime::SetGameTime(const Message& message) {
  const auto* time = message.as<stGameTimeTimerUserCmd>();
  if (!time) return;
  m_nServerGameTime = time->gameTime;
  m_nServerRealTime = time->realTime;
  m_nSetTimeMs = now();
  log("Thiết lập thời gian game: ", m_nServerGameTime);
}

// m_bTimestampInit starts as true, so the base is reset here only after something has cleared the
// flag. The time sent is in the server's unscaled seconds.
void CGameTime::Confirm() {
  if (!m_bTimestampInit) {
    m_bTimestampInit = true;
    InitTimestamp();
  }
  const auto answer = withId(stGameTimeConfirmUserCmd{.head = {.timeStamp = GetTimestamp()},
                                                      .gameTime = m_nServerGameTime + elapsedSeconds()});
  if (g_pClient) g_pClient->Send(answer);
  log("Gửi lệnh thời gian: ", answer.gameTime);
}

void CGameTime::Run() {
  m_nCurGameSeconds = (m_nServerGameTime + elapsedSeconds()) * kGameSecondsPerSecond;
  timeGetTimeData(m_CurDateTime, m_nCurGameSeconds);
}

// Needs a Run first, because the initial random year doesn't belong to m_nCurGameSeconds.
uint32_t CGameTime::GetDayNum() {
  return static_cast<uint32_t>((m_nCurGameSeconds - firstDay(m_CurDateTime.year) * kDay) / kDay);
}

// The first call only remembers the day and returns false.
bool CGameTime::IsDayNumChanged() {
  const uint32_t day = GetDayNum();
  const bool changed = m_nLastDay && *m_nLastDay != day;
  m_nLastDay = day;
  return changed;
}

void timeGetTimeData(stGameDateTime& date, uint64_t seconds) {
  date.hour = seconds / 3600 % 24;
  date.minute = seconds / 60 % 60;
  date.second = seconds % 60;

  // Day 800 of a cycle lies past 731 but before 1096, so it is in year 2 with 69 days left. Taking
  // off 31 and 28 gives month 2, day 10. The search stops at place 0 at the latest, whose start is
  // 0.
  auto day = static_cast<uint32_t>(seconds / kDay % kCycleDays);
  uint32_t place = kCycleYears - 1;
  while (day < kYearStart[place]) --place;
  day -= kYearStart[place];
  date.year = static_cast<uint32_t>(seconds / (kDay * kCycleDays)) * kCycleYears + place;

  date.month = 0;
  while (day >= daysOfMonth(date.month, place)) day -= daysOfMonth(date.month++, place);
  date.day = day;
}

// Undoes timeGetTimeData: year 2, month 2, day 10 is 731 + 10 + 31 + 28 = day 800.
uint64_t timeGetTimeSecond(const stGameDateTime& date) {
  uint64_t days = firstDay(date.year) + date.day;
  for (uint32_t month = 0; month < date.month && month < 12; ++month) days += daysOfMonth(month, date.year);
  return days * kDay + uint64_t{date.hour} * 3600 + uint64_t{date.minute} * 60 + date.second;
}

void timeGetGameTime(stGameDateTime& date, uint64_t realSeconds) {
  timeGetTimeData(date, realSeconds * kGameSecondsPerSecond);
}

const char* GetTimeString(uint64_t realSeconds) {
  static TimeText text;
  stGameDateTime date;
  timeGetGameTime(date, realSeconds);
  std::snprintf(text, sizeof text, "%02u:%02u ngày %02u/%02u/%04u", date.hour, date.minute, date.day,
                date.month, date.year);
  return text;
}

// The minute and second stay 0.
stGameDateTime GetRandDateTime() {
  stGameDateTime date{};
  date.hour = std::rand() % 24;
  date.day = std::rand() % 30;
  date.year = std::rand() % 2005;
  date.month = std::rand() % 12;
  return date;
}
