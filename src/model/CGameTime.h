#pragma once
// The server's clock, and the game's calendar, which runs 122 times as fast.
#include <cstdint>
#include <ctime>
#include <optional>

#include "engine/base.h"
#include "protocol/Time.h"

// All counted from 0. Every fourth year, beginning with year 0, is a leap year.
struct stGameDateTime {
  uint32_t year, month, day, hour, minute, second;
};

// Main thread.
class CGameTime {
 public:
  // Begins at a random date. Without a clock it takes the program's, once it is asked for the time.
  explicit CGameTime(const engine::Clock* = nullptr);

  virtual uint32_t GetTimestamp();  // milliseconds since InitTimestamp
  virtual void InitTimestamp();
  virtual void SetGameTime(const Message&);  // a stGameTimeTimerUserCmd; a shorter message is ignored
  virtual void Confirm();                    // tells the older client's game server
  virtual void Run();                        // once a frame: brings m_CurDateTime up to date

  uint64_t m_nServerRealTime = 0;
  uint64_t m_nServerGameTime = 0;
  uint32_t m_nSetTimeMs = 0;
  uint32_t m_nTimestampBase = 0;
  stGameDateTime m_CurDateTime;
  uint64_t m_nCurGameSeconds = 0;
  bool m_bTimestampInit = true;

  // Nothing calls these.
  virtual const char*
  GetZSTimeString();  // the server's date and time of day, here; lasts until the next call
  virtual const char* GetQOTimeString();  // the same without the date
  virtual uint32_t GetDayNum();           // of the game's year, from 0
  virtual bool IsDayNumChanged();         // since the last call

 private:
  uint32_t now() const;
  uint64_t elapsedSeconds() const;
  std::tm serverTime() const;

  const engine::Clock* const m_Clock;
  std::optional<uint32_t> m_nLastDay;
};

extern CGameTime g_GameTime;

void timeGetTimeData(stGameDateTime& date, uint64_t seconds);
stGameDateTime GetRandDateTime();

// Nothing calls these.
uint64_t timeGetTimeSecond(const stGameDateTime& date);
void timeGetGameTime(stGameDateTime& date, uint64_t realSeconds);
const char* GetTimeString(uint64_t realSeconds);  // of the game's calendar; lasts until the next call
