/*
 * Checks the chat channels against a shell that records requests and a clock moved by hand, and
 * the price of a chat line against a table. The fixture reads three channels from ini text. A test
 * then opens channels under the name and number a server would give, pushes lines and asks which
 * one is due. Time passes only through wait, so a line's delay can be checked to the millisecond.
 */
#include "older/windows/chat/ChatChannels.h"

#include <gtest/gtest.h>

#include "engine/test/TestApp.h"
#include "older/windows/chat/ChatCost.h"
#include "older/world/Recording.h"
#include "older/world/player/ChatRequests.h"
#include "older/world/player/KPlayerTeam.h"
#include "older/world/player/TeamRequests.h"
#include "older/world/shell/FrameClock.h"

namespace {

struct ChatChannelsTest : testing::Test {
  ChatChannelsTest() {
    KIniFile file;
    // QUIET has no FormatName, so it is the channel that isn't asked for. NEAR's 5000 is the step
    // between waiting lines in LetsLinesWait.
    file.LoadText(
        "[Channels]\nChannel0=NEAR\nChannel1=TEAM\nChannel2=QUIET\nDefaultChannel=TEAM\n"
        "[NEAR]\nFormatName=Nearby\nShortName0=gan\nNeverClose=1\nSendMsgInterval=5000\nSendMsgNum=2\n"
        "[TEAM]\nFormatName=Team<Team#>\n[QUIET]\nMenuText=x\n");
    channels.read(file);
    wait(0);
  }
  // Moves the wall clock and the app's running time by the same amount, then has the frame clock
  // take the new time. wait(5001) sets the wall to 1,005,001 and runs 5.001 seconds.
  void wait(int64_t milliseconds) {
    test.setWall(now += milliseconds);
    test.run(static_cast<float>(milliseconds) / 1000);
    IR_UpdateTime();
  }

  TestApp test;
  RecordingShell shell;
  ChatChannels channels;
  int64_t now = 1'000'000;
};

TEST_F(ChatChannelsTest, AsksForItsChannelsAndListensToThem) {
  channels.QueryAllChannel();
  EXPECT_EQ(shell.count<request::FindChannel>(), 2u)
      << "a channel without a name on the server isn't asked for";
  EXPECT_EQ(shell.last<request::FindChannel>().name, "TeamNULL") << "the player has no team";

  // A channel is opened by its expanded FormatName, while GetChannelIndex below takes the section
  // name. The 7 is the server's number and the 3 comes back as the cost.
  channels.OpenChannel("Nearby", 7, 3);
  EXPECT_EQ(shell.last<request::ListenToChannel>().channel, 7u);
  EXPECT_EQ(channels.GetChannelIndex("NEAR"), 0);
  EXPECT_EQ(channels.GetChannelID(0), 7);
  EXPECT_EQ(channels.GetChannelID(1), -1);
  EXPECT_EQ(channels.FindActivateChannelCost(7), 3);
  EXPECT_EQ(channels.CheckChannel(0, false), 0) << "it can't be closed";
  // This is the place in the configured list, Channel1, and holds although TEAM isn't open.
  EXPECT_EQ(channels.DefaultChannel(), 1);
  EXPECT_EQ(channels.ReplaceChannelName("gan"), "NEAR");
}

TEST_F(ChatChannelsTest, AnotherTeamClosesOnlyTheTeamsChannel) {
  channels.OpenChannel("Nearby", 7, 0);
  channels.OpenChannel("TeamNULL", 8, 0);
  // From here Team<Team#> expands to Team5, so the channel opened as TeamNULL no longer fits its
  // name and is closed by the next query.
  shell.answer<query::Team>(KUiPlayerTeam{.number = 5});
  channels.QueryAllChannel();
  EXPECT_EQ(channels.GetChannelIndex("NEAR"), 0);
  EXPECT_EQ(channels.GetChannelIndex("TEAM"), -1);
  EXPECT_EQ(shell.count<request::FindChannel>(), 2u) << "the server may forget who listens to the other one";
  EXPECT_EQ(shell.last<request::FindChannel>().name, "Team5");
}

TEST_F(ChatChannelsTest, AnOpenChannelTakesAnotherNumber) {
  // The second call finds the channel by its name and replaces 7 with 9. It adds no second entry,
  // but listens again under the new number.
  for (const uint32_t id : {7u, 9u}) channels.OpenChannel("Nearby", id, 0);
  EXPECT_EQ(channels.GetChannelCount(), 1);
  EXPECT_EQ(channels.GetChannelID(0), 9);
  EXPECT_EQ(shell.last<request::ListenToChannel>().channel, 9u);
}

TEST_F(ChatChannelsTest, LetsLinesWait) {
  channels.OpenChannel("Nearby", 7, 0);
  EXPECT_EQ(channels.PushChannelData(9, "a"), -1) << "no such channel";
  EXPECT_LE(channels.PushChannelData(7, "a"), 0);
  ChatChannels::Line line;
  ASSERT_TRUE(channels.GetChannelData(line));
  EXPECT_EQ(line.text, "a");
  // Taking the first line out starts the interval, so the lines after it are due at 5000, 10000
  // and 15000.
  channels.PopChannelData(7);
  EXPECT_EQ(channels.PushChannelData(7, "b"), 5000);
  EXPECT_EQ(channels.PushChannelData(7, "c"), 10000);
  EXPECT_EQ(channels.PushChannelData(7, "d"), 15000);
  EXPECT_EQ(channels.PushChannelData(7, "e"), -1) << "three lines wait already";
  EXPECT_FALSE(channels.GetChannelData(line));
  // Just past the 5000 of "b" and well short of the 10000 of "c".
  wait(5001);
  ASSERT_TRUE(channels.GetChannelData(line));
  EXPECT_EQ(line.text, "b");
}

// A waiting line belongs to the channel and not to its number. "a" was pushed to Nearby as 7,
// stays back while the team holds 7, and comes out under 8 once Nearby is open again.
TEST_F(ChatChannelsTest, AWaitingLineOutlivesALostConnection) {
  channels.OpenChannel("Nearby", 7, 0);
  channels.OpenChannel("TeamNULL", 8, 0);
  channels.PushChannelData(7, "a");
  channels.ReleaseActivateChannelAll();
  wait(5001);
  ChatChannels::Line line;
  channels.OpenChannel("TeamNULL", 7, 0);
  EXPECT_FALSE(channels.GetChannelData(line)) << "the server may give its numbers anew";
  channels.OpenChannel("Nearby", 8, 0);
  ASSERT_TRUE(channels.GetChannelData(line));
  EXPECT_EQ(line.channel, 8u);
  EXPECT_EQ(line.text, "a");
}

// A known field without a value, and an empty one, become NULL. An unknown field leaves its bare
// name, ends the expansion before "b" and returns false. An unclosed bracket drops the rest but
// still counts as known.
TEST(ChatChannels, ExpandsTheFieldsOfItsNames) {
  const struct {
    const char *format, *name;
    bool known;
  } cases[] = {{"World", "World", true},
               {"a<GM>b", "aNULLb", true},
               {"a<>b", "aNULLb", true},
               {"a<Nobody>b", "aNobody", false},
               {"a<GM", "a", true}};
  for (const auto& c : cases) {
    std::string name;
    EXPECT_EQ(ChatChannels::ReplaceSpecialField(name, c.format), c.known) << c.format;
    EXPECT_EQ(name, c.name) << c.format;
  }
}

// On a refusal the amount is what was lacking: kind 2 gives 10 at level 9, which is the level, but
// 50 at level 10 with 49 mana, which is the mana. The level is thus checked before the mana.
TEST(ChatCost, IsTakenByKind) {
  const struct {
    int kind, money, level, mana, maximum;
    bool allowed;
    int amount;
  } cases[] = {
      {0, 0, 0, 0, 100, true, 0},     {1, 9, 99, 99, 100, false, 10},  {1, 10, 1, 0, 100, true, 10},
      {2, 0, 9, 100, 101, false, 10}, {2, 0, 10, 49, 101, false, 50},  {2, 0, 10, 50, 101, true, 50},
      {3, 0, 1, 10, 100, true, 10},   {4, 0, 19, 100, 100, false, 20}, {4, 0, 20, 80, 100, true, 80}};
  for (const auto& c : cases) {
    const ChatCost cost = IsHasCost(c.kind, c.money, c.level, c.mana, c.maximum);
    EXPECT_EQ(cost.allowed, c.allowed) << c.kind << " " << c.level << " " << c.mana;
    EXPECT_EQ(cost.amount, c.amount) << c.kind << " " << c.level << " " << c.mana;
  }
}

}  // namespace
