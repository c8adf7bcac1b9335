/*
 * Feeds server messages for questions, greetings and rewards into a sample game, taps what
 * appears, and compares the bytes sent in return. Most tests go through ask(), which packs a
 * question and its answers into one script message; the reward tests feed OpenReward instead.
 * Several tests depend on time: a press shortly after a page has appeared or closed must have no
 * effect, while a later one must work. Those clear the sent messages first, so that only the press
 * in question is counted.
 */
#include <gtest/gtest.h>

#include "core/text/Translate.h"
#include "engine/widget/Finder.h"
#include "older/windows/OlderGame.h"
#include "protocol/older/Scripts.h"
#include "protocol/older/Windows.h"

namespace {

struct KuiDialogTest : testing::Test {
  KuiDialogTest() { game.enter(); }
  // The data is the question followed by its answers, separated by "|". The count travels apart
  // from the text, so a test with other than two answers has to pass it. The length is in bytes,
  // not letters, which matters for the Vietnamese texts.
  void ask(const std::string& data, uint8_t count = 2) {
    game.feed(PLAYER_SCRIPTACTION_SYNC{.kind = ScriptActionKind::kQuestion,
                                       .count = count,
                                       .answered = 1,
                                       .dataLength = static_cast<int32_t>(data.size())},
              data);
  }
  OlderSampleGame game;
};

TEST_F(KuiDialogTest, TheTappedAnswerIsSentAndTheQuestionCloses) {
  ask("Đi đâu?|Về nhà|Ra đồng");
  ASSERT_TRUE(game.tap("Ra đồng")) << game.screenTexts();
  // Options are numbered from zero, the question not included: "Ra đồng" is the second answer,
  // hence 1.
  EXPECT_EQ(game.sent.back(), olderBytes(PLAYER_SELECTUI_COMMAND{.option = 1}));
  EXPECT_FALSE(game.sees("Ra đồng"));
}

// Who presses again while the answer is on its way must not choose what he can't have read.
TEST_F(KuiDialogTest, AnImpatientPressChoosesNothingOnAPageThatHasJustAppeared) {
  ask("Chuyện gì?|Giải tán bang hội|Thôi");
  ASSERT_TRUE(game.tap("Giải tán bang hội"));
  // The first answer is dropped here, so that the check for an empty list sees only the press on
  // the second page.
  game.sent.clear();
  game.test.run(0.45f);
  ask("Giải tán thật sao?|Giải tán|Thôi");
  // This presses at once, without a frame run by the test since the page arrived. The same key
  // answers when it is tapped afterwards, so the page only ignores the early press.
  game.test.press(engine::centerOf(*game.find("Giải tán")));
  game.test.lift();
  EXPECT_TRUE(game.sent.empty());
  EXPECT_TRUE(game.tap("Giải tán")) << game.screenTexts();
}

TEST_F(KuiDialogTest, APressForAQuestionThatHasJustClosedDoesntReachWhatLiesBelow) {
  int presses = 0;
  // A panel of the world's full size lies below the dialog and counts the clicks that get through.
  g_GameWorld->add(engine::Panel::create(g_GameWorld->size()), {}, 1)->whenClicked([&] { ++presses; });
  KUiQuestionAndAnswer question{.question = "Đi đâu?", .answers = {{"Về nhà"}, {"Ra đồng"}}};
  g_GameWorld->CreatNpcDialog(&question, nullptr, 2);
  // The place has to be taken while the question is open, as the answer can't be found later.
  // Nothing is tapped: the frames run until the question has gone by itself.
  const Vec2 answer = engine::centerOf(*game.find("Ra đồng"));
  while (game.sees("Ra đồng")) game.test.frame();
  // The number is the total of clicks expected so far. The press right after closing is swallowed
  // (0); after 0.2 s more, one at the same place reaches the panel (1).
  for (const int reached : {0, 1}) {
    game.test.press(answer);
    game.test.lift();
    EXPECT_EQ(presses, reached);
    game.run(0.2f);
  }
}

// The server knows an answer only by its number, and by then it means the question's.
TEST_F(KuiDialogTest, AGreetingPressedAwayChoosesNothingOfTheQuestionBehindIt) {
  const std::string greeting = "Chào ngươi.";
  // The third value is how many choices the tap on the greeting may send: one if the text behind
  // it has no answers, none if it offers two.
  for (const auto& [question, answers, sent] :
       {std::tuple{"Trời sắp mưa.", 0, 1u}, {"Mua gì?|Kiếm|Đao", 2, 0u}}) {
    game.feed(PLAYER_SCRIPTACTION_SYNC{.kind = ScriptActionKind::kTalk,
                                       .count = 1,
                                       .answered = 1,
                                       .lastPage = 1,
                                       .dataLength = static_cast<int32_t>(greeting.size())},
              greeting);
    // The question arrives while the greeting is still open, and the greeting must stay in view.
    ask(question, static_cast<uint8_t>(answers));
    ASSERT_TRUE(game.sees(greeting)) << game.screenTexts();
    game.sent.clear();
    game.run(1);
    game.test.tap({3, 3});
    EXPECT_FALSE(game.sees(greeting));
    EXPECT_EQ(game.requests<PLAYER_SELECTUI_COMMAND>().size(), sent) << question;
  }
}

// The tag <enter> becomes a line break, and a tap far from the text is enough to close it.
TEST_F(KuiDialogTest, AQuestionWithoutAnswersClosesAtOneTap) {
  ask("Trời sắp mưa.<enter>Về thôi.", 0);
  ASSERT_TRUE(game.sees("Trời sắp mưa.\nVề thôi.")) << game.screenTexts();
  game.test.tap({3, 3});
  EXPECT_FALSE(game.sees("Trời sắp mưa.\nVề thôi."));
}

TEST_F(KuiDialogTest, TextsInTheOlderCodePageStayWhole) {
  // The language is a global, so the old value is kept for the end of the test.
  const int32_t before = std::exchange(_clientlanguage, 2);  // Vietnamese data
  ask("<color=Red>Ch\xF1 Qu\xB8n Tr\xE4<color>: Mua g\xD7?|Mua \xAE\xE5|Kh\xABng c\xE3 g\xD7");
  // The texts are looked up in their raw bytes, with the colour tags gone. Only the failure
  // message is converted, to be readable.
  for (const char* const text : {"Ch\xF1 Qu\xB8n Tr\xE4: Mua g\xD7?", "Mua \xAE\xE5", "Kh\xABng c\xE3 g\xD7"})
    EXPECT_TRUE(game.sees(text)) << convertText(text, "TCVN", "utf-8") << game.screenTexts();
  // The checks above are EXPECTs: an ASSERT would return before this line and leave the language
  // changed for later tests.
  _clientlanguage = before;
}

TEST_F(KuiDialogTest, LongAndManyAnswersStayWholeAndOnThePanel) {
  const std::string place = "Ta muốn hỏi cách vào Phong Lăng Độ để tham gia chiến đấu ";
  std::string data = "<color=Yellow>Đi đâu?<color>";
  for (int i = 1; i <= 24; ++i) data += "|<c=yellow>" + place + std::to_string(i) + "<c>";
  ask(data, 24);
  // Answers 3 and 24 must share the same centre, so the long list stays in one column.
  const float right = engine::centerOf(*game.find(place + "3")).x;
  EXPECT_EQ(engine::centerOf(*game.find(place + "24")).x, right);
  ASSERT_TRUE(game.tap(place + "24"));
  // Answer 24 is option 23, counted from zero.
  EXPECT_EQ(game.sent.back(), olderBytes(PLAYER_SELECTUI_COMMAND{.option = 23}));
}

TEST_F(KuiDialogTest, TheTappedRewardIsAskedFor) {
  game.feed(OpenReward{.values = {1, 2, 3}, .title = fixedText<256>("Hãy chọn")});
  ASSERT_TRUE(game.tap("reward_2")) << game.screenTexts();
  // The second reward has the value 2, which is sent as first; second stays at -1.
  EXPECT_EQ(game.sent.back(), olderBytes(AnswerReward{.first = 2, .second = -1}));
  EXPECT_FALSE(game.sees("Hãy chọn"));
}

// The choice can't be taken back, and the last answer's key may have lain there.
TEST_F(KuiDialogTest, AnImpatientPressPicksNoReward) {
  ask("Chuyện gì?|Báo đã xong việc|Thôi");
  ASSERT_TRUE(game.tap("Báo đã xong việc"));
  game.sent.clear();
  game.test.run(0.2f);
  game.feed(OpenReward{.values = {1, 2, 3}, .title = fixedText<256>("Hãy chọn")});
  // The press comes 0.45 s after the answer, but only 0.25 s after the rewards appeared, and it
  // must not pick one. The later tap does.
  game.test.run(0.25f);
  game.test.press(engine::centerOf(*game.find("reward_2")));
  game.test.lift();
  EXPECT_TRUE(game.sent.empty());
  EXPECT_TRUE(game.tap("reward_2")) << game.screenTexts();
}

TEST_F(KuiDialogTest, RewardsCanOnlyBeChosenIfAllAreSeen) {
  // One reward without a picture blocks the others too: reward_1 can't be tapped, although its own
  // value is an ordinary one.
  constexpr int kWithoutPicture = 999;
  game.feed(OpenReward{.values = {1, 2, kWithoutPicture}, .title = fixedText<256>("Hãy chọn")});
  ASSERT_TRUE(game.sees("Hãy chọn"));
  EXPECT_FALSE(game.tap("reward_1"));
}

}  // namespace
