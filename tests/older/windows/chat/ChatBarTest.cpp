// A line that is typed, from the chat bar to the server.
#include <gtest/gtest.h>

#include "engine/widget/Finder.h"
#include "older/windows/OlderGame.h"
#include "older/windows/chat/AskPlayer.h"
#include "older/windows/chat/ChatBar.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Records.h"
#include "protocol/older/ChatLines.h"
#include "protocol/older/Friends.h"
#include "protocol/older/PlayerItems.h"
#include "protocol/older/Requests.h"
#include "protocol/older/Teams.h"

namespace {

struct ChatGame : OlderSampleGame {
  ChatGame() { enter(); }
  // Takes the same way as the sending key. Afterwards the field holds the refused text, nothing,
  // or the start of the next private line.
  void say(const char* text) {
    world().setchatInputText(text);
    world().onsendCallback(nullptr);
    run(0.1f);
  }
};

// The size is a global that outlives the test, so it is put back at the end. The tests declare
// this before their game, which is thus built with the new size and gone before the old one
// returns.
struct Letters {  // as the client's start sets them
  int before = std::exchange(__FontSize, 14);
  ~Letters() { __FontSize = before; }
};

// The length counts bytes and not letters, and has to fit into one byte: "bạn ơi" has six
// characters but takes nine bytes.
void hear(OlderSampleGame& game, const std::string& text) {  // privately
  game.feed(PrivateLine{.kind = PrivateLine::kKind,
                        .sender = fixedText<64>("Mai"),
                        .size = static_cast<uint8_t>(text.size())},
            text);
}

// Of the layer's child that holds it.
int depthOf(OlderSampleGame& game, const std::string& text) {
  // Climbs until the parent is the world itself, since only the order of the world's own children
  // tells what covers what. A text that isn't found counts as 0.
  const Node* line = game.find(text);
  while (line && line->parent() != &OlderSampleGame::world()) line = line->parent();
  return line ? line->z() : 0;
}

// With 9 the line stays in the field and nothing goes out. With 10, exactly the price, it is sent
// and the field is empty.
TEST(ChatBar, ALineIsSentOnlyIfThePlayerCanPayForIt) {
  constexpr uint8_t kForMoney = 1;  // a line costs 10
  for (const auto& [money, lines] : {std::pair{9u, 0u}, {10u, 1u}}) {
    ChatGame game;
    game.world().NotifyChannelID("World", 9, kForMoney);
    game.world().setchatCurChannel("CH_WORLD");
    game.feed(MoneyChanged{.money = money});
    game.say("xin chào");
    const auto sent = game.requests<SayInChannel>();
    // Ends the round if the count is wrong, because the first request is read below.
    ASSERT_EQ(sent.size(), lines) << money;
    EXPECT_EQ(game.world().getchatInputText(), lines ? "" : "xin chào");
    if (lines) EXPECT_EQ(int{sent[0].cost}, kForMoney);
    if (lines) EXPECT_TRUE(game.sent.back().ends_with("xin chào.[U]"));
  }
}

TEST(ChatBar, WordsBehindAnOpenPictureMarkAreShown) {
  ChatGame game;
  // The mark is never closed, so the text behind it must not be taken for the name of a picture.
  const std::string text = "hello (: bạn ơi";
  hear(game, text);
  game.run(0.1f);
  EXPECT_TRUE(game.sees("bạn ơi")) << game.screenTexts();
}

TEST(ChatBar, LinesForThePlayerPassByWhileTheLastLinesAreHidden) {
  ChatGame game;
  game.world().hidechatCallback(nullptr);
  tellPlayer("Chưa đủ bạc!");
  const std::string text = "bạn ơi";
  hear(game, text);
  game.run(0.1f);
  EXPECT_TRUE(game.sees("Chưa đủ bạc!") && game.sees(text)) << game.screenTexts();
  // Passing lines go away by themselves after a while, unlike those in the window.
  game.run(5);
  EXPECT_FALSE(game.sees("Chưa đủ bạc!")) << game.screenTexts();
}

TEST(ChatBar, LinesOfTheGameDoNotPushOutWhatAFriendSays) {
  ChatGame game;
  game.world().hidechatCallback(nullptr);
  const std::string text = "bạn ơi";
  // The friend speaks before all the loot. By age alone his line would be the first to go, but the
  // earlier lines of the game give way instead.
  hear(game, text);
  for (const char* const loot : {"Kiếm", "Đao", "Thương", "Côn", "Chùy"}) tellPlayer(loot);
  game.run(0.1f);
  EXPECT_TRUE(game.sees(text) && game.sees("Thương") && game.sees("Chùy")) << game.screenTexts();
  EXPECT_FALSE(game.sees("Đao")) << "the oldest ones make room";
}

// The line belongs into the chat window if that is in sight and its tab shows private lines. In
// the other cases it passes by above the windows, so that it is never missed.
TEST(ChatBar, APrivateLineIsSeenWhateverTheChatWindowShows) {
  constexpr const char *kWorld = "KuiChatList/thegioi.png", *kPrivate = "KuiChatList/mat.png";
  const struct {
    const char* tab;  // null: the one that shows all lines
    bool isCovered, passesBy;
  } cases[] = {
      {nullptr, false, false}, {nullptr, true, true}, {kWorld, false, true}, {kPrivate, false, false}};
  for (const auto& c : cases) {
    OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
    game.enter({.peaceful = true});
    game.world().playerfunCallback(nullptr);
    game.run(0.1f);
    if (c.tab) ASSERT_TRUE(game.tap(c.tab)) << game.screenTexts();
    if (c.isCovered) game.world().mQizCallback(nullptr);
    const std::string text = "bạn ơi";
    hear(game, text);
    game.run(0.1f);
    EXPECT_TRUE(game.sees(text)) << game.screenTexts();
    // Lines within the chat window lie no higher than the market, and those that pass by lie above
    // it. The depth therefore tells which way the line took.
    EXPECT_EQ(depthOf(game, text) > slot::kMarket.z, c.passesBy) << (c.tab ? c.tab : "all") << c.isCovered;
  }
}

// Above a window that covers the chat, else among its last lines.
TEST(ChatBar, WhatTheGameSaysIsSeenBesideEachWindow) {
  // The openers below hold these by reference and run much later, so both have to live as long as
  // the table.
  KUiPlayerItem partner{.name = "Mai", .id = OlderEntry::kOwnId, .index = 1};
  KUiQuestionAndAnswer question{.question = "?"};
  const struct {
    std::function<void(KgameWorld&)> open;
    bool coversPlainChat;
  } windows[] = {{[](KgameWorld& world) { world.openStorebox(); }, false},
                 {[&](KgameWorld& world) { world.OpenPlayerTradeDialog(&partner); }, false},
                 {[](KgameWorld& world) { world.mTaskCallback(nullptr); }, false},
                 {[](KgameWorld& world) { world.autoCallback(&world, false); }, true},
                 {[&](KgameWorld& world) { world.CreatNpcDialog(&question, nullptr, 0); }, true},
                 {[](KgameWorld& world) { world.caveCallback(nullptr); }, true}};
  KgameWorld* (*const editions[])() = {[]() -> KgameWorld* { return make<KgameWorldVN>(); },
                                       [] { return make<KgameWorld>(); }};
  for (const auto& edition : editions) {
    for (const auto& window : windows) {
      // A new game for each pair, so that no window of an earlier round covers anything.
      OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, edition);
      game.enter();
      window.open(game.world());
      tellPlayer("Chưa đủ bạc!");
      game.run(0.1f);
      ASSERT_TRUE(game.sees("Chưa đủ bạc!")) << game.screenTexts();
      // The Vietnamese edition lets the line pass above the windows in each case. The plain one
      // does so only where the window would hide the last lines of its chat.
      EXPECT_EQ(depthOf(game, "Chưa đủ bạc!") > slot::kTrade.z,
                edition == editions[0] || window.coversPlainChat);
    }
  }
}

TEST(ChatBar, PassingLinesNeverCoverEachOther) {
  const Letters letters;
  ChatGame game;
  game.world().hidechatCallback(nullptr);
  tellPlayer("Hành trang đã đầy, hãy cất bớt đồ vào rương ở Thủ kho rồi quay lại đây nhặt tiếp nhé!");
  tellPlayer("Chưa đủ bạc!");
  game.run(0.1f);
  // Climbs from the text to the colored ground behind it, as the grounds and not the letters must
  // be kept apart.
  const auto groundOf = [&](const char* text) {
    const Node* node = game.find(text);
    while (node && !dynamic_cast<const engine::LayerColor*>(node)) node = node->parent();
    return node;
  };
  const Node *const above = groundOf("Hành trang đã đầy"), *const below = groundOf("Chưa đủ bạc!");
  ASSERT_TRUE(above && below) << game.screenTexts();
  // Makes sure that the long line was really broken into two rows. With one row each, lines set at
  // a fixed distance would pass as well.
  ASSERT_GT(above->size().height, below->size().height) << "two rows and one";
  // Heights grow upwards: the lower edge of the older line may touch the upper edge of the newer
  // one but not go below it.
  EXPECT_GE(above->position().y, below->position().y + below->size().height);
}

// Whatever name or channel stands in front is exchanged for the chosen person, and the words
// behind it stay.
TEST(ChatBar, APersonIsChosenForWhatIsTyped) {
  ChatGame game;
  for (const auto& [typed, left] : {std::pair{"hẹn ở bến", "/Lan: hẹn ở bến"},
                                    {"/Mai: hẹn ở bến", "/Lan: hẹn ở bến"},
                                    {"&the gioi: hẹn ở bến", "/Lan: hẹn ở bến"},
                                    {"/Mai: ", "/Lan: "}}) {
    game.world().setchatInputText(typed);
    writeTo("Lan");
    EXPECT_EQ(game.world().getchatInputText(), left) << typed;
  }
}

TEST(ChatBar, AChosenTabEndsOnlyAPrivateLineWithoutWords) {
  ChatGame game;
  game.world().playerfunCallback(nullptr);
  game.run(0.1f);
  // Only the last row loses its text: a name without words, and a tab that isn't the private one.
  // The second row has no colon, so everything behind the slash may be words and is kept.
  for (const auto& [typed, tab, left] : {std::tuple{"/Mai: xin chào", "todoi", "/Mai: xin chào"},
                                         {"/Mai chào nhé", "thegioi", "/Mai chào nhé"},
                                         {"/Mai: ", "mat", "/Mai: "},
                                         {"/Mai: ", "todoi", ""}}) {
    game.world().setchatInputText(typed);
    ASSERT_TRUE(game.tap("KuiChatList/" + std::string(tab) + ".png")) << game.screenTexts();
    EXPECT_EQ(game.world().getchatInputText(), left) << typed << tab;
    EXPECT_TRUE(game.world().m_chatBar->input()->isEditing()) << "he goes on typing";
  }
}

TEST(ChatBar, ANameIsPressedAlsoIfANewLinePushesItAway) {
  const Letters letters;
  ChatGame game;
  game.world().playerfunCallback(nullptr);
  // From here on each new line drops the oldest one and moves the others, also under a finger that
  // is already down.
  for (int i = 0; i < 25; ++i) hear(game, "bạn ơi");  // the list is full
  // The third value is how far the finger slides before it is lifted. 9 still counts as a press,
  // while 20 is a drag and chooses nobody.
  const struct {
    bool isNewLine;
    float moves;
    const char* typed;
  } cases[] = {{false, 0, "/Mai: "}, {true, 0, "/Mai: "}, {true, 9, "/Mai: "}, {true, 20, ""}};
  for (const auto& c : cases) {
    game.world().setchatInputText("");
    const Node* const name = game.find("Mai:");
    ASSERT_TRUE(name) << game.screenTexts();
    // A fixed point of the screen, because the new line may move the name away between press and
    // lift.
    const Vec2 at = name->toWorld({name->size().width / 2, name->size().height / 2});
    // Otherwise the press of the round before could turn this one into the second half of a double
    // click.
    game.test.endDoubleClick(at);
    game.test.press(at);
    if (c.isNewLine) hear(game, "ở bến đò nhé");
    game.run(0.1f);
    game.test.drag(at - Vec2{0, c.moves});
    game.test.lift();
    // The distance between the pointers is the number of the row.
    EXPECT_EQ(game.world().getchatInputText(), c.typed) << &c - cases;
  }
}

TEST(ChatBar, ALinkIsPressedAlsoIfItsLineIsPushedOut) {
  const Letters letters;
  ChatGame game;
  const std::string linked = "bán <c=yellow>[Kiếm]<c>";
  game.feed(PrivateLine{.kind = PrivateLine::kKind,
                        .sender = fixedText<64>("Mai"),
                        .link = 7,
                        .size = static_cast<uint8_t>(linked.size())},
            linked);
  // With the linked line these make five, which is as many as are shown. The next one pushes the
  // link out.
  for (int i = 0; i < 4; ++i) hear(game, "bạn ơi");
  game.run(0.1f);
  ASSERT_TRUE(game.find("[Kiếm]")) << game.screenTexts();
  // The finger goes down while the link is there, and the line disappears before it is lifted. The
  // request must go out all the same.
  game.test.press(engine::centerOf(*game.find("[Kiếm]")));
  hear(game, "ở bến đò nhé");
  game.test.lift();
  EXPECT_FALSE(game.find("[Kiếm]"));
  EXPECT_EQ(game.requests<LinkItem>().size(), 1u);
}

TEST(ChatBar, WhoHasScrolledUpIsNotDisturbedByNewLines) {
  const Letters letters;
  ChatGame game;
  game.world().playerfunCallback(nullptr);
  // The text is long enough to take several rows, so that the list becomes higher than its window
  // and can be scrolled.
  const auto hearSome = [&game](int lines) {
    for (int i = 0; i < lines; ++i)
      hear(game, "bạn ơi, tối nay cả bọn hẹn nhau ở bến đò, nhớ mang theo thuốc, đừng đến muộn nhé");
    game.run(0.1f);
  };
  hearSome(25);  // as many as are kept
  // The text lies somewhere inside a row, so the way leads up to the list that holds the rows.
  const Node* lines = game.find("bạn ơi");
  while (lines && !dynamic_cast<const ListView*>(lines)) lines = lines->parent();
  ASSERT_TRUE(lines) << game.screenTexts();
  // The search hands out constant nodes, but the test has to scroll the list.
  ListView& list = *const_cast<ListView*>(dynamic_cast<const ListView*>(lines));
  // 0 is the end with the newest lines, and below 0 lies what was said earlier.
  ASSERT_EQ(list.offset(), 0);
  list.setOffset(-50);
  // Three more lines drop the three oldest of the 25. This row is far enough from both ends to
  // remain.
  const Node* const read = list.row(15);
  const float before = read->toWorld({}).y;
  hearSome(3);
  // The offset itself may change with the new lines. What must stay is the place of the text on
  // the screen.
  EXPECT_NEAR(read->toWorld({}).y, before, 0.5f);
  // Writing something oneself leads back to the newest line, even for someone who had scrolled up.
  game.say("/Mai: tớ đây");
  EXPECT_EQ(list.offset(), 0);
}

// The key that opens it may lie under a window.
TEST(ChatBar, AnInvitationIsAlsoReadAsALine) {
  ChatGame game;
  ChatBar& chat = *game.world().m_chatBar;
  // Goes in where invitations of others arrive, so the queue of questions and the line in the chat
  // are both at work.
  const auto invite = [&](const char* text, uint32_t asker) {
    chat.saveMessage({text, KuiTalkDialog1::TeamInvitation, asker, ""});
    game.run(0.1f);
  };
  game.world().mItemsCallback(nullptr);
  invite("Mai mời bạn vào đội", 5);
  EXPECT_TRUE(game.sees("Mai mời")) << game.screenTexts();

  game.world().hidechatCallback(nullptr);  // now lines pass by above the windows
  tellPlayer("Đã mua.");
  hear(game, "chờ tớ nhé");
  // The same invitation from the same person takes up one line only. Four lines would have pushed
  // out what was said before.
  for (int i = 0; i < 4; ++i) invite("Lan mời bạn vào đội", 6);  // all would push out the others
  EXPECT_TRUE(game.sees("Đã mua.")) << game.screenTexts();
  // Takes away what the game itself has said, while lines that come from other people stay.
  ChatBar::hidePassing();
  game.run(0.1f);
  EXPECT_FALSE(game.sees("Đã mua.")) << game.screenTexts();
  for (const char* const said : {"chờ tớ nhé", "Lan mời"}) EXPECT_TRUE(game.sees(said)) << said;
  // Long enough for the first line to have gone. The repeated invitation must then be shown once
  // more.
  game.run(10);
  invite("Lan mời bạn vào đội", 6);
  EXPECT_TRUE(game.sees("Lan mời")) << "he may have overlooked the first one";
}

TEST(ChatBar, WhatCannotBeSentStaysInTheField) {
  // An empty second text means that no particular answer is expected. For the unknown channel it
  // is enough that the line stays and nothing is sent.
  const struct {
    const char* why;
    std::string typed, said;
    bool connected = true;
  } cases[] = {{"no colon", "/Mai chào nhé", "/Tên: nội dung"},
               {"too long", "/Mai: " + std::string(254, 'x'), "quá dài"},
               {"no connection", "/Mai: chào", "Mất kết nối", false},
               {"no such channel", "&xyz: chào", ""}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.why);
    ChatGame game;
    // Removes the receiver that the game's layer has set up, so that there is nobody to send to.
    if (!c.connected) redirectOlder({});
    game.say(c.typed.c_str());
    // Compares the whole text: the player should be able to correct it or try again without typing
    // it anew.
    EXPECT_EQ(game.world().getchatInputText(), c.typed);
    EXPECT_TRUE(c.said.empty() || game.sees(c.said)) << game.screenTexts();
    EXPECT_TRUE(game.requests<SayPrivately>().empty());
  }
}

TEST(ChatBar, LinesThatWaitForTheirTurnOpenNoBoxes) {
  ChatGame game;
  game.world().NotifyChannelID("World", 9, 0);
  game.world().setchatCurChannel("CH_WORLD");
  game.world().hidechatCallback(nullptr);
  // The layer clears these texts when the game ends, so the sentence is there for this test only.
  strCoreInfo["CHAT_SENDING"] = "gửi sau %d giây";
  // The first line goes out at once. The second has to wait for the channel, and the notice about
  // it passes by instead of opening a box.
  for (const char* line : {"bán kiếm 7 sao", "giá rẻ"}) game.say(line);
  EXPECT_TRUE(game.sees("5 giây")) << game.screenTexts();
  EXPECT_FALSE(game.world().isOpen(slot::kMessageBox));
  // Outlasts the announced five seconds, after which the waiting line is sent without another
  // press.
  game.run(6);
  EXPECT_EQ(game.requests<SayInChannel>().size(), 2u);
}

TEST(ChatBar, TypingGoesOnAfterAnAnswerAndAfterABox) {
  ChatGame game;
  EditBox& line = *game.world().m_chatBar->input();
  // Called only this once. The field has to get the typing back by itself after the question and
  // after the box, or the later words would be lost.
  line.beginEditing();
  game.test.type("hẹn ");
  askPlayer("Vứt bỏ?", "Vứt bỏ", [] {});
  game.run(0.1f);
  ASSERT_TRUE(game.tap("refuse")) << game.screenTexts();
  game.test.type("ở ");
  showBox("Hết chỗ!");
  game.run(0.1f);
  ASSERT_TRUE(game.tap("Hết chỗ!"));
  game.run(0.1f);
  EXPECT_FALSE(game.sees("Hết chỗ!"));
  game.test.type("bến");
  EXPECT_EQ(line.text(), "hẹn ở bến");
}

TEST(ChatBar, QuestionsOfOthersWaitForEachOther) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false,
                       [] { return make<KgameWorld>(); });  // the plain edition
  game.enter();
  ChatBar& chat = *game.world().m_chatBar;
  const auto invite = [&](const char* text, uint32_t who) {
    chat.saveMessage({text, KuiTalkDialog1::TeamInvitation, who, ""});
    game.run(0.1f);
  };
  // The player's own question holds the box, so the invitations behind it have to queue.
  askPlayer("Vứt bỏ?", "Vứt bỏ", [] {});
  invite("An mời", 5);
  invite("Mai mời", 6);
  // The same asker with the same question adds nothing to the queue.
  invite("An mời", 5);
  EXPECT_EQ(chat.questions().size(), 2u) << "he has pressed twice";
  EXPECT_TRUE(game.sees("Vứt bỏ?") && !game.sees("An mời"));
  ASSERT_TRUE(game.tap("refuse"));
  game.run(0.1f);
  ASSERT_TRUE(game.sees("An mời")) << game.screenTexts();
  // Closed without an answer, the question must come back. If it were dropped here, its asker
  // would never hear anything and only one answer would be counted below.
  game.world().close(slot::kConfirmation);  // not by an answer
  game.run(0.1f);
  ASSERT_TRUE(game.sees("An mời"));
  ASSERT_TRUE(game.tap("agree"));
  game.run(0.1f);
  ASSERT_TRUE(game.sees("Mai mời"));
  ASSERT_TRUE(game.tap("refuse"));
  const auto answers = game.requests<AnswerTeamInvitation>();
  ASSERT_EQ(answers.size(), 2u);
  EXPECT_EQ(+answers[0].npc, 5);
  EXPECT_EQ(+answers[1].npc, 6);
}

// In a fight, the player goes on with everything beside it.
TEST(ChatBar, AQuestionThatOpensByItselfTakesOnlyPressesOnItsPanel) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
  game.enter();
  game.world().m_chatBar->saveMessage({"An mời", KuiTalkDialog1::TeamInvitation, 5, ""});
  // Long enough for the question to take presses, so that it isn't its first moment that keeps
  // Return from answering.
  game.run(1);
  ASSERT_TRUE(game.sees("An mời")) << game.screenTexts();
  game.test.pressKey(engine::Key::Return);
  game.run(0.1f);
  EXPECT_TRUE(game.sees("An mời")) << "Return may be meant for the chat";
  // The key lies beside the question's panel. The tap fails if the question takes presses over the
  // whole screen.
  ASSERT_TRUE(game.tap("chat"));
  game.run(0.1f);
  EXPECT_TRUE(game.world().isOpen(slot::kChat));
}

TEST(ChatBar, TheOwnQuestionIsKeptUntilItIsAnswered) {
  ChatGame game;
  std::string done;
  askPlayer("Rời đội?", "Rời", [&done] { done += "left "; });
  // The second question must neither replace the first nor bring its own action under the first
  // one's text.
  askPlayer("Bán kiếm?", "Bán", [&done] { done += "sold "; });
  game.run(0.1f);
  EXPECT_TRUE(game.sees("Rời đội?") && !game.sees("Bán kiếm?")) << game.screenTexts();
  // The question about his death comes up and is closed again, and the open question has to
  // survive both.
  game.world().m_chatBar->takeMessage({.text = "", .kind = 2, .subKind = 3}, nullptr);  // he dies
  game.world().close(slot::kDeath);
  ASSERT_TRUE(game.tap("Thôi")) << game.screenTexts();
  EXPECT_EQ(done, "");
  askPlayer("Bán kiếm?", "Bán", [&done] {
    done += "sold ";
    // Asked from within an answer, while the box that was answered is still about to close. That
    // closing must not take the new question with it.
    askPlayer("Bán nốt đao?", "Bán", [&done] { done += "sold "; });
  });
  for (const char* const question : {"Bán kiếm?", "Bán nốt đao?"}) {
    game.run(0.6f);
    ASSERT_TRUE(game.sees(question)) << game.screenTexts();
    ASSERT_TRUE(game.tap("agree"));
  }
  EXPECT_EQ(done, "sold sold ");
}

// These boxes open in the middle of the screen, where the player may be clicking to walk or to fight.
TEST(ChatBar, ABoxThatOpensByItselfTakesNoPressThatWasMeantForTheGround) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
  game.enter();
  ChatBar& chat = *game.world().m_chatBar;
  chat.saveMessage({"An mời", KuiTalkDialog1::TeamInvitation, 5, ""});
  game.run(0.1f);
  // Presses and lifts without the help of game.tap, which gets through to the same keys below. The
  // box has been open for only a tenth of a second and must ignore this.
  const auto pressAtOnce = [&](const char* key) {
    game.test.press(engine::centerOf(*game.find(key)));
    game.test.lift();
  };
  for (const char* const key : {"agree", "refuse"}) pressAtOnce(key);
  EXPECT_TRUE(game.requests<AnswerTeamInvitation>().empty());
  ASSERT_TRUE(game.tap("refuse"));
  EXPECT_EQ(game.requests<AnswerTeamInvitation>().size(), 1u);

  game.feed(FigureDies{.npc = OlderEntry::kOwnId});
  game.run(3);
  chat.takeMessage({.text = "", .kind = 2, .subKind = 3}, nullptr);
  game.run(0.1f);
  // Forgets the earlier answer, so that whatever is found after the press was caused by it.
  game.sent.clear();
  pressAtOnce("agree");
  EXPECT_TRUE(game.sent.empty()) << "he may want to wait for a healer";
  ASSERT_TRUE(game.tap("agree"));
  EXPECT_FALSE(game.sent.empty());

  game.run(1);
  // A box with nothing but a text is also closed by a press on it, so the same rule has to protect
  // it.
  showBox("Trang bị sắp hỏng!");
  game.run(0.1f);
  pressAtOnce("Trang bị sắp hỏng!");
  EXPECT_TRUE(game.sees("Trang bị sắp hỏng!")) << "nobody can have read it";
  ASSERT_TRUE(game.tap("Trang bị sắp hỏng!"));
  EXPECT_FALSE(game.sees("Trang bị sắp hỏng!"));
}

TEST(ChatBar, TheDeathQuestionIsAnsweredAboveTheOpenMenu) {
  ChatGame game;
  game.world().hideListBoxMenu(nullptr);
  // Makes sure that the menu is open, as the tap below proves nothing without it.
  ASSERT_TRUE(game.sees("Ẩn hộp thoại")) << game.screenTexts();
  game.feed(FigureDies{.npc = OlderEntry::kOwnId});
  game.run(3);
  game.world().m_chatBar->takeMessage({.text = "", .kind = 2, .subKind = 3}, nullptr);
  game.run(0.1f);
  game.sent.clear();
  ASSERT_TRUE(game.tap("agree")) << game.screenTexts();
  EXPECT_FALSE(game.sent.empty());
}

TEST(ChatBar, TheDeathQuestionStaysUntilTheCharacterLives) {
  ChatGame game;
  game.feed(FigureDies{.npc = OlderEntry::kOwnId});
  game.run(3);
  const auto wait = [&game](int seconds) {  // while the server goes on telling of him
    for (; seconds > 0; --seconds) {
      // The life is left at 0, so these messages keep him dead while time passes. They must
      // neither close the question for good nor bring it back at once.
      game.feed(OwnVitals{.lifeMax = 500});
      game.run(1);
    }
  };
  for (const char* const press : {"the first", "again, as nobody has answered"}) {
    // Each round counts its own presses: one press means one request, in the second round too.
    game.sent.clear();
    ASSERT_TRUE(game.tap("agree")) << press;
    EXPECT_EQ(game.requests<Revive>().size(), 1u) << press;
    wait(1);
    EXPECT_FALSE(game.sees("agree")) << "meanwhile he can write or look at the map";
    // After about half a minute without an answer the question is back, which the tap at the head
    // of the next round needs.
    wait(30);
  }
  EXPECT_TRUE(game.sees("agree"));
  // Only this ends the question, and no further press is needed for it.
  game.feed(FigureRevives{.npc = OlderEntry::kOwnId});
  game.run(1);
  EXPECT_FALSE(game.sees("agree"));
}

TEST(ChatBar, AsksAgainForAChannelThatNobodyHasOpened) {
  ChatGame game;
  // Entering the game may have sent such requests already. Those must not count.
  game.sent.clear();
  game.say("&team: chào");
  EXPECT_FALSE(game.requests<AskChannel>().empty());
}

TEST(ChatBar, ThePlainEditionAsksForFriendshipToo) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
  game.enter();
  // The name takes 64 bytes, three letters and 61 zeros, behind one byte for the group.
  game.feed(FriendMessage{.kind = FriendMessage::kKind, .action = FriendAction::kApply},
            "\xFF"
            "Mai" +
                std::string(61, '\0'));  // any group, and a name
  game.run(0.1f);
  ASSERT_TRUE(game.tap("agree")) << game.screenTexts();
  EXPECT_EQ(game.requests<FriendRequest>().size(), 1u);
}

TEST(ChatBar, EachTabSpeaksOnItsChannel) {
  ChatGame game;
  // Two channels are known, so that the 8 found below can only come from the tab and not from
  // there being no other choice.
  game.world().NotifyChannelID("System", 8, 0);
  game.world().NotifyChannelID("Nearby", 9, 0);
  game.world().playerfunCallback(nullptr);
  game.run(0.1f);
  ASSERT_TRUE(game.tap("KuiChatList/hethong.png")) << game.screenTexts();
  game.say("tối nay ở bến nhé");
  ASSERT_EQ(game.requests<SayInChannel>().size(), 1u);
  EXPECT_EQ(+game.requests<SayInChannel>()[0].channel, 8u);
  EXPECT_TRUE(game.world().m_chatBar->input()->isEditing()) << "the next line follows";
}

TEST(ChatBar, NewsOfOneMomentPassInTheirOrder) {
  ChatGame game;
  const std::string first = "Chiến trường sắp mở.", second = "Hãy gặp Lễ quan.";
  for (const std::string& text : {first, second}) {
    // Lives for one round of the loop only, while the second text is shown much later. The world
    // has to keep a copy of its own.
    KNewsMessage news{.text = text};
    game.world().OpenFlyNewsDialog_a(&news, nullptr);
  }
  // Both came in the same moment. The second must wait for the first one to pass and not be drawn
  // over it or instead of it.
  game.run(2);
  EXPECT_TRUE(game.sees(first) && !game.sees(second)) << game.screenTexts();
}

TEST(ChatBar, WhatTheGameHasSaidCanBeReadAgain) {
  ChatGame game;
  tellPlayer("Chưa đủ bạc!");
  // Five newer lines fill the last lines, so the first one can now be found only in the window's
  // tab for the game's own lines.
  for (int i = 0; i < 5; ++i) tellPlayer("Đã mua.");  // no more are among the last lines
  game.world().playerfunCallback(nullptr);
  game.run(0.1f);
  EXPECT_FALSE(game.sees("Chưa đủ bạc!")) << game.screenTexts();
  ASSERT_TRUE(game.tap("KuiChatList/hethong.png")) << game.screenTexts();
  game.run(0.1f);
  EXPECT_TRUE(game.sees("Chưa đủ bạc!")) << game.screenTexts();
}

TEST(ChatBar, TheWindowOpenedLastLiesOnTop) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
  game.enter({.peaceful = true});
  KgameWorld& world = game.world();
  // Compares the places of both windows among the world's children, where the later one is drawn
  // above the earlier one.
  const auto isChatOnTop = [&] {
    const auto drawn = world.children();
    return std::ranges::find(drawn, world.dialog(slot::kChat)) >
           std::ranges::find(drawn, world.dialog(slot::kMarket));
  };
  world.playerfunCallback(nullptr);
  world.mQizCallback(nullptr);
  ASSERT_TRUE(world.isOpen(slot::kMarket));
  EXPECT_FALSE(isChatOnTop());
  // An even number of presses, so the chat is open again at the end and has moved above the
  // market.
  for (int i = 0; i < 2; ++i) world.playerfunCallback(nullptr);  // hidden, and shown again
  EXPECT_TRUE(isChatOnTop());
}

TEST(ChatBar, AServersCopyOfAnOwnPrivateLineIsNotShown) {
  ChatGame game;
  game.say("/Mai: xin chào");
  // Everything on the screen is kept for comparison, as a mere search for the text couldn't tell
  // one copy from two.
  const std::string shown = game.screenTexts(), text = "xin chào";
  ASSERT_TRUE(game.sees(text)) << shown;
  std::string rest = "Mai";
  rest.resize(64);
  // The answer carries the receiver's name filled up to 64 bytes, then one byte with the length,
  // then the words.
  game.feed(OwnLineSent{.kind = OwnLineSent::kKind, .channel = kPrivateChannel},
            rest + static_cast<char>(text.size()) + text);
  game.run(0.1f);
  EXPECT_EQ(game.screenTexts(), shown);
}

TEST(ChatBar, NobodyWritesToHimself) {
  ChatGame game;
  // The own name is refused before anything is sent. The line to Mai shows that private lines work
  // otherwise.
  game.say("/LạcHà: xin chào");
  EXPECT_TRUE(game.requests<SayPrivately>().empty());
  game.say("/Mai: xin chào");
  EXPECT_EQ(game.requests<SayPrivately>().size(), 1u);
}

TEST(ChatBar, BlanksAroundANameDoNotBelongToIt) {
  ChatGame game;
  // The blank stands once before the name and once behind it. Left in place, either would address
  // somebody else.
  for (const char* const line : {"/ Mai: xin chào", "/Mai : xin chào"}) {
    game.sent.clear();
    game.say(line);
    ASSERT_EQ(game.requests<SayPrivately>().size(), 1u) << line;
    EXPECT_EQ(game.requests<SayPrivately>()[0].receiver.text(), "Mai") << line;
  }
  game.sent.clear();
  // Nothing remains once the blank is taken off, so there is no one to send to.
  game.say("/ : xin chào");
  EXPECT_TRUE(game.requests<SayPrivately>().empty()) << "to nobody";
}

TEST(ChatBar, ANameTypedBehindTheSuggestedOneReplacesIt) {
  ChatGame game;
  game.say("/Mai: xin chào");
  // After the first line the field already offers "/Mai: ", so the whole text is "/Mai: /Lan: em
  // đâu rồi". The last name counts, and it is the one offered next.
  game.say((game.world().getchatInputText() + "/Lan: em đâu rồi").c_str());
  EXPECT_EQ(game.world().getchatInputText(), "/Lan: ");
  EXPECT_TRUE(game.sent.back().ends_with("em đâu rồi"));
}

}  // namespace
