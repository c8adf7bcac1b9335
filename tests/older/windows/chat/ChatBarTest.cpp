// A line that is typed, from the chat bar to the server.
#include <gtest/gtest.h>

#include "older/windows/OlderGame.h"
#include "older/world/shell/PlayerTexts.h"
#include "protocol/older/ChatLines.h"
#include "protocol/older/PlayerItems.h"

namespace {

struct ChatGame : OlderSampleGame {
  ChatGame() { enter(); }
  void say(const char* text) {
    world().setchatInputText(text);
    world().onsendCallback(nullptr);
    run(0.1f);
  }
};

TEST(ChatBar, ALineIsSentOnlyIfThePlayerCanPayForIt) {
  constexpr uint8_t kForMoney = 1;  // a line costs 10
  for (const auto& [money, lines] : {std::pair{9u, 0u}, {10u, 1u}}) {
    ChatGame game;
    game.world().NotifyChannelID("World", 9, kForMoney);
    game.world().setchatCurChannel("CH_WORLD");
    game.feed(MoneyChanged{.money = money});
    game.say("xin chào");
    const auto sent = game.requests<SayInChannel>();
    ASSERT_EQ(sent.size(), lines) << money;
    if (lines) EXPECT_EQ(int{sent[0].cost}, kForMoney);
    if (lines) EXPECT_TRUE(game.sent.back().ends_with("xin chào.[U]"));
  }
}

TEST(ChatBar, WordsBehindAnOpenPictureMarkAreShown) {
  ChatGame game;
  const std::string text = "hello (: bạn ơi";
  game.feed(PrivateLine{.kind = PrivateLine::kKind,
                        .sender = fixedText<64>("Mai"),
                        .size = static_cast<uint8_t>(text.size())},
            text);
  game.run(0.1f);
  EXPECT_TRUE(game.sees("bạn ơi")) << game.screenTexts();
}

TEST(ChatBar, ALineOfTheGamePassesByWhileTheLastLinesAreHidden) {
  ChatGame game;
  game.world().hidechatCallback(nullptr);
  tellPlayer("Chưa đủ bạc!");
  game.run(0.1f);
  EXPECT_TRUE(game.sees("Chưa đủ bạc!")) << game.screenTexts();
  game.run(5);
  EXPECT_FALSE(game.sees("Chưa đủ bạc!")) << game.screenTexts();
}

TEST(ChatBar, AChosenTabEndsThePrivateLine) {
  ChatGame game;
  game.world().playerfunCallback(nullptr);
  game.run(0.1f);
  game.world().setchatInputText("/Mai: xin chào");
  ASSERT_TRUE(game.tap("KuiChatList/todoi.png")) << game.screenTexts();
  EXPECT_EQ(game.world().getchatInputText(), "xin chào");
}

TEST(ChatBar, NobodyWritesToHimself) {
  ChatGame game;
  game.say("/LạcHà: xin chào");
  EXPECT_TRUE(game.requests<SayPrivately>().empty());
  game.say("/Mai: xin chào");
  EXPECT_EQ(game.requests<SayPrivately>().size(), 1u);
}

}  // namespace
