/*
 * Checks the bytes that send() produces and which incoming messages reach a handler. A redirect
 * collects outgoing bytes in place of a connection, and incoming messages are plain strings given
 * to dispatch().
 */
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/test/TestApp.h"
#include "protocol/Handlers.h"
#include "protocol/Send.h"

namespace {

using namespace std::string_literals;

#pragma pack(push, 1)
// Packed, so that it matches the bytes of a message: six of header, then first and second. The
// minimum of 7 allows second to be absent.
struct Sample {
  static constexpr MessageId kId{Command::Union, 4};
  static constexpr bool kStamped = true;
  static constexpr size_t kMinimumSize = 7;
  stNullUserCmd head;
  uint8_t first, second;
};
#pragma pack(pop)

TEST(Protocol, SendFillsTheHeader) {
  TestApp test;
  test.setWall(5000);
  setMessageClockBase(4742);
  std::vector<std::string> sent;
  redirectRequests([&](std::string_view bytes) { return sent.emplace_back(bytes), true; });
  send(MessageBuilder(Sample{.first = 1}).add(uint16_t{0x0302}).addText("ab"));
  send(EmptyMessage<Command::Mail, 5>{});
  redirectRequests({});
  setMessageClockBase(0);
  // The stamp is 5000 - 4742 = 258, which gives the bytes 2 1 0 0. 0x0302 goes out low byte first,
  // and the text keeps its closing zero.
  EXPECT_EQ(sent, (std::vector{"\x15\4\2\1\0\0\1\0\2\3ab\0"s, "\x23\5\0\0\0\0"s}));
  EXPECT_FALSE(send(Sample{})) << "there is no connection";
}

TEST(Protocol, AHandlerGetsOnlyMessagesThatAreLongEnough) {
  std::optional<int> sum;
  const Handler handlers[] = {on<Sample>([&](const Sample& sample) { sum = sample.first + sample.second; })};
  const struct Case {
    std::string bytes;
    std::optional<int> sum;
  } cases[] = {{"\x15\4\0\0\0\0\1\2"s, 3},
               {"\x15\4\0\0\0\0\1"s, 1},
               {"\x15\4\0\0\0\0"s, {}},
               {"\x15\5\0\0\0\0\1\2"s, {}}};
  for (const auto& c : cases) {
    sum.reset();
    // Seven bytes are enough and the absent second counts as 0, so that sum is 1; with six the
    // handler is not called.
    EXPECT_EQ(dispatch(handlers, Message(c.bytes.data(), c.bytes.size())), c.sum.has_value());
    EXPECT_EQ(sum, c.sum);
  }
}

}  // namespace
