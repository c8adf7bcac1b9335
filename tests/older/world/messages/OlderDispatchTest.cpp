/*
 * Covers how messages are cut from a frame, matched to handlers and answered. eachMessage walks a
 * frame from its start, taking each id's size, and stops at the first message it can't use, so
 * what lies behind that one is lost.
 */
#include "older/world/WorldTest.h"
#include "protocol/older/Login.h"
#include "protocol/older/Session.h"

namespace {

TEST_F(WorldTest, AnswersAPingWithBothClocks) {
  test.setWall(12'345);
  feed(ServerPing{.serverTime = 0x01020304});
  ASSERT_EQ(sent.size(), 1u);
  // Both clocks go out with the low byte first: the server's comes back unchanged, and 12345 is
  // 0x3039, hence 39 30 0 0.
  EXPECT_EQ(sent[0], std::string("\x7A\x04\x03\x02\x01\x39\x30\0\0", 9));
}

TEST(OlderDispatch, EachMessageHasOneRow) {
  std::map<int, int> rows;
  // A count starts at 0, so an id's first row gives 1 and a second row, even in another table,
  // gives 2 and fails.
  for (const auto& table :
       {kFigureMessages, kFigureCommands, kObjectMessages, kOwnMessages, kItemMessages, kSocialMessages,
        kTextMessages, kExtensionMessages, kOlderGuildMessages, kSessionMessages, kWindowMessages})
    for (const OlderHandler& row : table) EXPECT_EQ(++rows[row.id], 1) << int{row.id};
}

TEST_F(WorldTest, LeavesOnlyWhenTheServerMeansIt) {
  feed(KickedOut{.leaves = 0});
  EXPECT_EQ(layer.kicks, 0);
  feed(KickedOut{.leaves = 1});
  EXPECT_EQ(layer.kicks, 1);
}

TEST_F(WorldTest, CutsAFrameIntoWholeMessages) {
  const std::string ping = olderBytes(ServerPing{.serverTime = 1}), kick = olderBytes(KickedOut{.leaves = 1}),
                    move = olderBytes(GameServerSwitch{.port = 7});
  struct Case {
    std::string frame;
    std::vector<size_t> sizes;
    const char* why;
  } const cases[] = {
      {ping + kick + ping, {5, 2, 5}, "all are whole"},
      {ping + kick + ping.substr(0, 4), {5, 2}, "the last one is cut off"},
      {ping + move + kick, {5, 23}, "nothing counts behind a switch of servers"},
      {ping + '\xDE' + kick, {5}, "222 is unknown"},
      {'\x40' + ping, {}, "ids begin at 65"},
      {"", {}, "it is empty"},
  };
  for (const Case& c : cases) {
    std::vector<size_t> sizes;
    eachMessage({c.frame.data(), c.frame.size()}, [&](const Message& message) {
      sizes.push_back(message.size());
      return true;
    });
    EXPECT_EQ(sizes, c.sizes) << c.why;
  }
}

}  // namespace
