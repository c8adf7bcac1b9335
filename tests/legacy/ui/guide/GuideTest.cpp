// The guide of the older game, over the sample data.
#include <gtest/gtest.h>

#include <algorithm>
#include <utility>

#include "core/text/Translate.h"
#include "engine/widget/Finder.h"
#include "legacy/OlderGame.h"
#include "legacy/ui/guide/KuiCometoMap.h"
#include "protocol/older/PlayerValues.h"
#include "protocol/older/Windows.h"
#include "world/player/KPlayer.h"
#include "world/shell/Globals.h"

namespace {

// Switches the language for the length of a test. GuideTest has it as a base, so it is set before
// the member game is built and put back after game is gone.
struct Vietnamese {
  ~Vietnamese() { _clientlanguage = before; }
  const int32_t before = std::exchange(_clientlanguage, 2);
};

struct GuideTest : testing::Test, Vietnamese {
  GuideTest() { game.enter(); }

  void tap(const char* what) {
    engine::Node* const found = engine::findOnScreen(what);
    ASSERT_TRUE(found) << what << " isn't in\n" << engine::textsOnScreen();
    game.test.tap(*found);
    game.run(0.1f);
  }
  // Takes the sent messages out as it reads them, so the next call sees just the newer ones; other
  // kinds of message are dropped on the way. Two questions for 1 and 4 would give "1 4 ".
  std::string asked() {  // the rankings that the server was asked for since the last time
    std::string rankings;
    for (const std::string& bytes : std::exchange(game.sent, {}))
      if (const auto ask = readRecord<AskRanking>({bytes.data(), bytes.size()});
          ask && bytes[0] == static_cast<char>(AskRanking::kId))
        rankings += std::to_string(ask->value) + " ";
    return rankings;
  }
  OlderSampleGame game;
};

TEST_F(GuideTest, AsksForEachRankingOnce) {
  // Entering the game may have sent messages of its own.
  game.sent.clear();
  g_GameWorld->huodongCallback(nullptr);
  game.run(0.1f);
  EXPECT_EQ(asked(), "1 ");
  RankingReceived levels{.ranking = 1};
  levels.entries[0].name.set("Phong");
  levels.entries[0].value = 80;
  game.feed(levels);
  EXPECT_TRUE(engine::findOnScreen("Cấp 80")) << engine::textsOnScreen();

  tap("Danh vọng");
  EXPECT_EQ(asked(), "4 ");
  // Ranking 1 was answered above, so going back to it shows the 80 again without a question.
  tap("Cấp độ");
  EXPECT_EQ(asked(), "") << "it is known";
  EXPECT_TRUE(engine::findOnScreen("Cấp 80"));
  tap("Bang hội");
  EXPECT_EQ(asked(), "") << "too soon after the last question";
  EXPECT_TRUE(engine::findOnScreen("Thao tác quá nhanh"));
}

TEST_F(GuideTest, ItsKeysAskTheServer) {
  ::Player[1].m_nAwardValue[1] = -1;  // a minute has passed since the first award
  auto* const guide = KuiCometoMap::create(kGuidePages);
  app().scenes.running()->addChild(guide, 1000);
  struct Case {
    size_t page;
    const char* key;
    // The literals contain zeros, so each is given its length of 9; otherwise it would end at the
    // first zero and match far too much.
    std::string begin;  // of the request
  } const cases[] = {{0, "AwardKind0", {"\xAA\0\0\0\0\1\0\0\0", 9}},
                     {1, "Nam Giao", {"\x96\3\0\0\0\3\0\0\0", 9}},
                     {2, "join 2", {"\x96\5\0\0\0\2\0\0\0", 9}}};
  for (const Case& c : cases) {
    guide->showPage(c.page);
    game.run(0.1f);
    // Cleared after the page is shown, so that a request sent by showing it isn't taken for the
    // key's.
    game.sent.clear();
    tap(c.key);
    // Other messages may go out too, and whatever follows the first 9 bytes isn't compared.
    const bool isSent =
        std::ranges::any_of(game.sent, [&c](const std::string& bytes) { return bytes.starts_with(c.begin); });
    EXPECT_TRUE(isSent) << c.key;
  }
}

}  // namespace
