/*
 * Checks the calendar conversion by itself, and the running game time through a steady clock that
 * the tests set. A server record gives the starting point; after the clock is moved on, the time
 * must follow from both. One server second is 122 game seconds, so 1000 at the start and 10
 * seconds more make 1010 * 122 = 123220.
 */
#include "model/CGameTime.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "net/CGameClient.h"
#include "net/Peer.h"

namespace {

struct SetClock : engine::Clock {
  int64_t steadyMs() const override { return ms; }
  int64_t ms = 0xFFFFFF00;  // just before its low 32 bits begin anew
};

constexpr uint64_t kDay = 86400;

struct GameTime : testing::Test {
  void set(uint64_t gameTime, uint64_t realTime = 0) {
    const stGameTimeTimerUserCmd record{{2, 1, 0}, gameTime, realTime};
    time.SetGameTime({&record, sizeof record});
  }
  SetClock clock;
  // Gets a pointer to the clock, so it is declared, and built, after it.
  CGameTime time{&clock};
};

TEST(Calendar, GoesThereAndBack) {
  const struct Case {
    // The fields count from 0, and year 0 has 366 days: day 59 is still in its February, while day
    // 366 + 59 begins March. Four years are 1461 days or 126230400 seconds.
    uint64_t seconds;
    stGameDateTime date;
  } cases[] = {{0, {0, 0, 0, 0, 0, 0}},          {31 * kDay, {0, 1, 0, 0, 0, 0}},
               {59 * kDay, {0, 1, 28, 0, 0, 0}}, {366 * kDay - 1, {0, 11, 30, 23, 59, 59}},
               {366 * kDay, {1, 0, 0, 0, 0, 0}}, {(366 + 59) * kDay, {1, 2, 0, 0, 0, 0}},
               {731 * kDay, {2, 0, 0, 0, 0, 0}}, {1096 * kDay, {3, 0, 0, 0, 0, 0}},
               {126230400, {4, 0, 0, 0, 0, 0}},  {122000000, {3, 10, 12, 0, 53, 20}}};
  for (const auto& c : cases) {
    stGameDateTime date;
    timeGetTimeData(date, c.seconds);
    EXPECT_EQ(std::memcmp(&date, &c.date, sizeof date), 0) << c.seconds;
    EXPECT_EQ(timeGetTimeSecond(date), c.seconds);
  }
  for (uint64_t seconds = 0; seconds < 3 * 126230400; seconds += 40009) {
    stGameDateTime date;
    timeGetTimeData(date, seconds);
    ASSERT_EQ(timeGetTimeSecond(date), seconds);
  }
  EXPECT_STREQ(GetTimeString(1000000), "00:53 ngày 12/10/0003");
}

TEST_F(GameTime, RunsOnFromTheServersTime) {
  set(1000);
  clock.ms += 10000;
  time.Run();
  EXPECT_EQ(time.m_nCurGameSeconds, 123220u);
  const uint64_t shorter = 5;
  time.SetGameTime({&shorter, sizeof shorter});
  time.Run();
  EXPECT_EQ(time.m_nCurGameSeconds, 123220u);
}

TEST_F(GameTime, NoticesANewDayOnce) {
  set(0);
  time.Run();
  EXPECT_FALSE(time.IsDayNumChanged());
  // 709 * 122 = 86498 game seconds are just over the 86400 of a day; 708 seconds would give 86376.
  clock.ms += 709 * 1000;  // 122 times as much are two seconds more than a day
  time.Run();
  EXPECT_EQ(time.GetDayNum(), 1u);
  EXPECT_TRUE(time.IsDayNumChanged());
  EXPECT_FALSE(time.IsDayNumChanged());
  set(1000000);
  time.Run();
  // 1000000 * 122 seconds are 1412 whole days; the first three years take 1096 of them, which
  // leaves 316.
  EXPECT_EQ(time.GetDayNum(), 316u) << "of its year";
}

TEST_F(GameTime, ShowsTheServersTimeOfDay) {
  setenv("TZ", "ICT-7", 1);
  tzset();
  set(0, 1000000000);
  // The start is 01:46:40 in UTC and 08:46:40 seven hours east; 61 seconds more give 08:47:41,
  // without a call of Run.
  clock.ms += 61000;
  EXPECT_STREQ(time.GetZSTimeString(), "08:47:41 ngày 09/09/2001");
  EXPECT_STREQ(time.GetQOTimeString(), "08:47:41");
  unsetenv("TZ");
  tzset();
}

TEST_F(GameTime, IsConfirmedToTheOlderServer) {
  set(1000);
  clock.ms += 5000;
  time.Confirm();  // to nobody

  Peer peer;
  CGameClient client(2, 2, 8192, 1024, 1);
  client.m_bRC5Send = false;
  ASSERT_TRUE(client.FsGameServerConnectTo("127.0.0.1", peer.port()));
  peer.accept();
  g_pClient = &client;
  time.InitTimestamp();
  clock.ms += 7;
  time.Confirm();
  g_pClient = nullptr;
  const auto frame = peer.receive();
  ASSERT_TRUE(frame);
  // 7 milliseconds since InitTimestamp, then 0x3ED = 1005, the 1000 that was set plus 5 seconds.
  // The length is given because the text holds zeros.
  EXPECT_EQ(frame->body, std::string("\2\3\7\0\0\0\0\0\0\0\xED\3\0\0\0\0\0\0\0\0", 20));
}

}  // namespace
