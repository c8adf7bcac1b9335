/*
 * Feeds the client messages with the ids 65 to 254 at many lengths, filled with four different
 * bytes, and then lets the world run. It expects no particular result: getting through without a
 * crash is the test.
 */
#include "older/world/SampleWorld.h"
#include "older/world/messages/OlderDispatch.h"
#include "older/world/shell/Globals.h"

// No message of the server may harm the client, whatever its bytes.
namespace {

// 190 ids in groups of 19 make ten runs, the last from 236 to 254. Another group size must divide
// 190 too, or the last group runs past kLast.
constexpr int kFirst = 65, kLast = 254, kTogether = 19;

struct EveryMessageTest : SampleWorldTest, testing::WithParamInterface<int> {
  void give(const std::string& bytes) {
    g_ProtocolProcess->ProcessNetMsg({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
  }
};

TEST_P(EveryMessageTest, ManyOfThemAtEveryLengthWithEveryFill) {
  enter();
  constexpr int kLongestVariable = 300;
  for (int id = GetParam(); id < GetParam() + kTogether; ++id) {
    const int size = olderSizeOf(static_cast<uint8_t>(id));
    const int longest = size == OlderHandler::kVariable ? kLongestVariable : size;
    for (const char fill : {'\0', '\1', '\x7F', '\xFF'}) {
      for (int length = 1; length <= longest; length += longest > 400 ? 13 : 1) {
        std::string bytes(static_cast<size_t>(length), fill);
        bytes[0] = static_cast<char>(id);
        if (size == OlderHandler::kVariable && length > 2) {
          // The length leaves out the id and has its low byte first: 300 bytes give 299, stored as
          // 2B 01.
          bytes[1] = static_cast<char>(length - 1);
          bytes[2] = static_cast<char>((length - 1) >> 8);
        }
        give(bytes);
      }
    }
  }
  tick(18);
}

INSTANTIATE_TEST_SUITE_P(Older, EveryMessageTest, testing::Range(kFirst, kLast + 1, kTogether));

}  // namespace
