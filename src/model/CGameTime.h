#pragma once
// The server's clock, and the game's calendar, which runs 122 times as fast.
#include <cstdint>
#include <ctime>
#include <optional>

#include "engine/engine.h"
#include "protocol/Time.h"

// All counted from 0. Every fourth year, beginning with year 0, is a leap year.
struct stGameDateTime {
  uint32_t year, month, day, hour, minute, second;
};

// Main thread.
class CGameTime {
 public:
  CGameTime();  // begins at a random date
  explicit CGameTime(const engine::Clock&);

  // The server's time of day, here. Each keeps its text until its next call.
  virtual const char* GetZSTimeString();  // with the date
  virtual const char* GetQOTimeString();

  virtual uint32_t GetTimestamp();  // milliseconds since InitTimestamp
  virtual void InitTimestamp();
  virtual void SetGameTime(const Message&);  // a stGameTimeTimerUserCmd; a shorter message is ignored
  virtual void Confirm();                    // tells the older client's game server
  virtual void Run();                        // once a frame: brings m_CurDateTime up to date
  virtual uint32_t GetDayNum();              // of the game's year, from 0
  virtual bool IsDayNumChanged();            // since the last call

  uint64_t m_nServerRealTime = 0;
  uint64_t m_nServerGameTime = 0;
  uint32_t m_nSetTimeMs = 0;
  uint32_t m_nTimestampBase = 0;
  stGameDateTime m_CurDateTime;
  uint64_t m_nCurGameSeconds = 0;
  bool m_bTimestampInit = true;

 private:
  uint32_t now() const;
  uint64_t elapsedSeconds() const;
  std::tm serverTime() const;

  const engine::Clock& m_Clock;
  std::optional<uint32_t> m_nLastDay;
};

extern CGameTime g_GameTime;

void timeGetTimeData(stGameDateTime& date, uint64_t seconds);
uint64_t timeGetTimeSecond(const stGameDateTime& date);
void timeGetGameTime(stGameDateTime& date, uint64_t realSeconds);
const char* GetTimeString(
    uint64_t realSeconds);  // of the game's calendar; the text lasts until the next call
stGameDateTime GetRandDateTime();
