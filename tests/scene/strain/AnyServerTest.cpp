// Every message id at many lengths, with meaningless content, into a game whose windows are all open. The
// sanitizers do most of the checking.
#include <gtest/gtest.h>

#include "scene/ZELGameScene.h"
#include "support/TownGame.h"

namespace {

// Short messages are tried at each length, because a record may end at any byte. Beyond this, a
// few samples have to do.
constexpr size_t kEveryLengthUpTo = 48;
constexpr size_t kLongerLengths[] = {64, 96, 160, 320, 700, 2000, 30000};  // the last exceeds every record

enum class Content { Zeros, AllBits, OwnIdThenAllBits, Ones };

std::string longestMessage(Content content) {
  const bool allBits = content == Content::AllBits || content == Content::OwnIdThenAllBits;
  // Every shorter message is a prefix of this one, so the last entry of `kLongerLengths` must stay
  // the largest.
  std::string bytes(std::end(kLongerLengths)[-1], allBits ? '\xff' : '\0');
  if (content == Content::OwnIdThenAllBits)
    std::memcpy(&bytes[sizeof(stNullUserCmd)], &TestGame::kOwnId, sizeof TestGame::kOwnId);
  if (content == Content::Ones)
    for (size_t at = sizeof(stNullUserCmd); at < bytes.size(); at += sizeof(uint32_t)) bytes[at] = 1;
  return bytes;
}

// Each in an allocation of its exact size, so that the sanitizer sees a read past the end.
std::vector<std::vector<char>> messagesOfEveryLength(Content content) {
  const std::string longest = longestMessage(content);
  std::vector<std::vector<char>> messages;
  // Starts at the size of an id, as `sendAs` writes the first two bytes of each buffer.
  for (size_t length = sizeof(MessageId); length <= kEveryLengthUpTo; ++length)
    messages.emplace_back(longest.data(), longest.data() + length);
  for (const size_t length : kLongerLengths) messages.emplace_back(longest.data(), longest.data() + length);
  return messages;
}

class AnyServerTest : public testing::Test, public TownGame {
 protected:
  // The buffers are reused for all ids and only their first two bytes are rewritten, which spares
  // building them anew for each command and parameter.
  void sendAs(int command, int parameter, std::vector<std::vector<char>>& messages) {
    const int objectsBefore = test.liveObjects();
    sent.clear();
    for (std::vector<char>& bytes : messages) {
      bytes[0] = static_cast<char>(command);
      bytes[1] = static_cast<char>(parameter);
      scene().processPacket(Message(bytes.data(), bytes.size()));
    }
    // A frame runs only if the messages changed the number of objects or caused a request. Most of
    // the time goes into frames, so ids without such an effect wait for the one at the end of
    // their command.
    if (test.liveObjects() != objectsBefore || !sent.empty()) test.frame(0.1f);
  }

  void prepare() {
    populate();
    openEveryWindow();
  }

  void sendEverything(Content content) {
    auto messages = messagesOfEveryLength(content);
    prepare();
    for (int command = 0; command <= static_cast<int>(Command::OfflineExp); ++command) {
      for (int parameter = 0; parameter <= UINT8_MAX; ++parameter) {
        // An earlier message may have ended the game. The next id then gets a new one, again
        // populated and with its windows open.
        if (!isPlaying()) {
          startNextGame();
          prepare();
        }
        sendAs(command, parameter, messages);
      }
      test.frame(0.1f);
    }
    // After all the nonsense, a normal game must still start, show its map and draw the HUD.
    startNextGame();
    EXPECT_TRUE(scene().isMapShown());
    EXPECT_TRUE(sees("HP:")) << screenTexts();
  }
};

TEST_F(AnyServerTest, SmallNumbersBreakNothing) {
  sendEverything(Content::Zeros);
  sendEverything(Content::Ones);
}

TEST_F(AnyServerTest, AllBitsSetBreakNothing) {
  sendEverything(Content::AllBits);
  sendEverything(Content::OwnIdThenAllBits);
}

}  // namespace
