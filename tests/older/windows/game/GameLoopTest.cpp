/*
 * Drives the game loop with made-up time and checks its clock, its patience with a silent server
 * and what outlasts a new connection. Tests of the bare loop use GameLoopTest; those that need a
 * character create OlderSampleGame and call enter(). OpenConnection pretends that a server is
 * connected, which changes how long silence is tolerated. Much of the state lies in globals, so
 * some tests set flags that an earlier one may have changed.
 */
#include <gtest/gtest.h>

#include <set>

#include "core/files/KFile.h"
#include "engine/widget/Finder.h"
#include "net/AppState.h"
#include "net/CGameClient.h"
#include "older/windows/OlderGame.h"
#include "older/windows/OlderPictures.h"
#include "older/windows/chat/ChatBar.h"
#include "older/windows/game/GameLoop.h"
#include "older/windows/login/KuiWarnInfo.h"
#include "older/world/autoplay/AutoOptions.h"
#include "older/world/figures/KNpc.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/player/FriendStore.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/DisplayOptions.h"
#include "older/world/shell/Globals.h"
#include "protocol/older/ChatLines.h"
#include "protocol/older/Figures.h"
#include "protocol/older/Login.h"
#include "protocol/older/Requests.h"
#include "protocol/older/Trades.h"

namespace {

struct GameLoopTest : testing::Test, OlderGame {
  uint32_t ticks() { return shell.GetSubGameTime(); }
  bool offersToConnect() {
    // Plain messages share this slot, so an open box counts only if it offers to connect.
    const auto* const box = world().dialog<KuiWarnInfo>(slot::kMessageBox);
    return box && box->relinks();
  }
};

TEST_F(GameLoopTest, TicksEighteenTimesASecondAndDoesNotCatchUpAfterTheBackground) {
  test.run(0.5f);
  uint32_t before = 0;
  // With 8 frames a second, one frame owes 2.25 ticks; with 240 it owes 0.075, so fractions must
  // be carried over. One second gives 18 ticks either way, give or take one.
  for (const int rate : {8, 60, 240}) {
    before = ticks();
    // Otherwise the silence of the missing character would add up over the three rounds and bring
    // up the offer to reconnect.
    g_ScenePlace->m_nSkippedPaints = 0;
    for (int frame = 0; frame < rate; ++frame) test.frame(1 / static_cast<float>(rate));
    EXPECT_NEAR(ticks() - before, 18, 1) << rate;
  }
  bSkipBreatheOnce = true;
  before = ticks();
  // At 18 a second, this frame of 100 seconds would owe 1800 ticks. The flag makes the loop drop
  // it once, and the next second counts as usual.
  test.frame(100);
  EXPECT_EQ(ticks(), before);
  test.run(1);
  EXPECT_NEAR(ticks() - before, 18, 1);
}

TEST_F(GameLoopTest, ALongSilenceOffersToConnectAgain) {
  // 696 short frames make 2.9 s, and the run below brings it to 3.1 s. The limit is a matter of
  // time and not of frames.
  for (int frame = 0; frame < 240 * 2.9f; ++frame) test.frame(1 / 240.f);
  EXPECT_FALSE(offersToConnect());
  test.run(0.2f);
  EXPECT_TRUE(offersToConnect());
}

TEST_F(GameLoopTest, TheReconnectStandsAlone) {
  world().ccMessageBox_new("Kiếm sắp gãy!", "", false, KgameWorld::kTextBox, 0, 0);
  world().ccMessageBox_new("Kiếm đã gãy!", "", false, KgameWorld::kTextBox, 0, 0);
  // The second round asks again while the box is already there. It must neither add another nor
  // bring back one of the two messages.
  for (int i = 0; i < 2; ++i) {
    world().m_loop->reconnect();
    test.frame();
    const auto children = world().children();
    EXPECT_EQ(std::ranges::count(children, slot::kMessageBox.tag, &Node::tag), 1);
    EXPECT_TRUE(offersToConnect());
  }
}

TEST_F(GameLoopTest, AMessageLeavesTheReconnectAlone) {
  world().ccMessageBox_new("", "", true, KgameWorld::kRelinkBox, 0, 0);
  world().ccMessageBox_new("Kiếm đã gãy!", "", true, KgameWorld::kTextBox, 0, 0);
  test.frame();
  EXPECT_TRUE(world().relinkBox());
}

TEST_F(GameLoopTest, AFailedReconnectIsTriedAgainWhileTheWorldIsShown) {
  world().ccMessageBox_new("", "", true, KgameWorld::kRelinkBox, 0, 0);
  std::set<int> pauses;  // in tenths of a second
  // The box shows the number of the attempt, so the loop counts frames of 0.1 s until the next
  // number appears and gives up after 30 s. Attempts 2 to 7 follow after about 3 to 5 seconds, the
  // eighth after 10 to 20.
  for (int attempt = 2; attempt <= 8; ++attempt) {
    int pause = 0;
    for (; !engine::findOnScreen(std::to_string(attempt)) && pause < 300; ++pause) test.frame(0.1f);
    const bool isLong = attempt > 7;  // the server may be down for hours
    EXPECT_GE(pause, isLong ? 99 : 29) << attempt;
    EXPECT_LE(pause, isLong ? 202 : 52) << attempt;
    pauses.insert(pause);
  }
  // Seven equal pauses would give one value in the set; more than two show that they are spread at
  // random.
  EXPECT_GT(pauses.size(), 2u) << "all players would log in at the same moments";
}

// Stands for a connected server without any network. It must be destroyed before other tests look
// at g_pClient, which is set to null before the client is deleted.
struct OpenConnection {
  OpenConnection() {
    g_pClient = new CGameClient(2, 2, 8192, 1024, 1);
    g_pClient->m_bConnected = true;
    m_bIsGameSevConnecting = 1;
  }
  ~OpenConnection() {
    m_bIsGameSevConnecting = 0;
    delete std::exchange(g_pClient, nullptr);
  }
};

// The game is the first base, so the connection is made after it and ends before it.
struct Connected : GameLoopTest, OpenConnection {
  bool isTold() { return engine::findOnScreen("silent server"); }
  void wait(int halfSeconds) {
    for (int i = 0; i < halfSeconds; ++i) {
      g_ScenePlace->m_nSkippedPaints = 0;  // there is no character, whose silence counts as well
      test.run(0.5f);
    }
  }
};

TEST_F(Connected, ASilentServerIsShownAndAClosedConnectionIsLeft) {
  // 13 half seconds are 6.5 s, and two more make 7.5 s, so the notice comes at about seven
  // seconds. It only tells; connecting again is not offered while the connection counts as open.
  wait(13);
  EXPECT_FALSE(isTold());
  wait(2);
  EXPECT_TRUE(isTold());
  EXPECT_FALSE(offersToConnect()) << "it may come back";
  g_pClient->m_bConnected = false;
  // A closed connection is given about two seconds: nothing after 1.5 s, the offer by 2.5 s.
  wait(3);
  EXPECT_FALSE(offersToConnect());
  wait(2);
  EXPECT_TRUE(offersToConnect());
  test.run(0.1f);
  EXPECT_FALSE(isTold());
}

TEST_F(Connected, ASlowEntryIsGivenAMinute) {
  // The limit of three seconds holds only without a connection. With one open, nothing is offered
  // at 59 s, but it is by 61 s.
  test.run(59);
  EXPECT_FALSE(offersToConnect());
  test.run(2);
  EXPECT_TRUE(offersToConnect());
}

// Another login would end what the server does with the character.
TEST(GameLoop, WhoLeavesHisCharacterToTheServerIsNotLoggedInAgain) {
  // If the connection ends one second after the request, it is taken as the answer and the world
  // is left. After eleven seconds the request is too old, and the loss is treated like any other.
  for (const auto& [seconds, leaves] : {std::pair{1.f, true}, {11.f, false}}) {
    OlderSampleGame game;
    const OpenConnection connection;
    game.enter({.peaceful = true});
    ask(request::PlayOffline{});
    game.run(seconds);
    g_pClient->m_bConnected = false;
    game.run(2.5f);
    EXPECT_EQ(g_GameWorld == nullptr, leaves) << seconds;
  }
}

TEST_F(GameLoopTest, AnOrderToAServerThatIsNotThereOnlyTellsThePlayer) {
  // Connecting to port 0 fails at once. The box that opens is a plain message, since the present
  // connection has not been lost.
  EXPECT_FALSE(world().m_loop->ProcessSwitchGameSvrMsg({.address = {127, 0, 0, 1}, .port = 0}));
  EXPECT_TRUE(world().isOpen(slot::kMessageBox));
  EXPECT_FALSE(offersToConnect());
}

TEST(GameLoop, TheLoadingPictureEndsWithTheEntryAlsoWhereTheMapIsMissing) {
  constexpr uint32_t kMissing = 9999;
  for (const uint32_t map : {uint32_t{OlderEntry::kMap}, kMissing}) {
    OlderSampleGame game;
    const OpenConnection connection;
    game.run(0.1f);
    EXPECT_TRUE(engine::findOnScreen("loading...")) << map;
    // The second pass names a map that has no files; the picture must go away there too, or the
    // player would be stuck behind it.
    game.enter({.map = map, .peaceful = true});
    game.run(1);
    EXPECT_FALSE(engine::findOnScreen("loading...")) << map;
  }
}

// The client may give the connection up, and the line with it.
TEST(GameLoop, NothingIsSaidWhileTheServerIsSilent) {
  OlderSampleGame game;
  const OpenConnection connection;
  game.enter();
  game.world().NotifyChannelID("World", 9, 0);
  game.world().setchatCurChannel("CH_WORLD");
  const auto say = [&game](const char* line) {
    game.world().setchatInputText(line);
    game.world().onsendCallback(nullptr);
    game.run(0.1f);
  };
  game.run(5);
  for (const char* const line : {"bán kiếm 7 sao", "giá rẻ"}) say(line);  // the second one waits for its turn
  // The first line went out at once. The second is held back by the silence, so only one request
  // is counted below.
  game.run(6);
  ASSERT_TRUE(engine::findOnScreen("silent server"));
  say("/Mai: chờ mình chút");
  // The refused line stays in the input, so the player needn't type it again.
  EXPECT_EQ(game.world().getchatInputText(), "/Mai: chờ mình chút");
  EXPECT_TRUE(game.sees("Mất kết nối")) << game.screenTexts();
  EXPECT_EQ(game.requests<SayInChannel>().size(), 1u);
  m_bIsGameSevConnecting = 0;  // ends the silence
  game.run(0.1f);
  // The line that was waiting follows by itself once the silence is over. The whisper was never
  // queued and is not among the two.
  EXPECT_EQ(game.requests<SayInChannel>().size(), 2u);
}

TEST(GameLoop, AutomaticPlayStartsAgainOnlyWhereCharactersFight) {
  OlderSampleGame game;
  game.enter({.peaceful = true});
  game.run(4);
  EXPECT_FALSE(game.world().dialog(slot::kAutoPlay));
  // This state is not peaceful, which is what allows automatic play to start.
  game.feed(OlderEntry::state());
  _clientOperation = false;  // an earlier test may have left it on
  game.run(4);
  EXPECT_TRUE(game.world().dialog(slot::kAutoPlay)) << "its window is made, but hidden";
}

TEST(GameLoop, AutomaticPlayGoesOnAfterALostConnectionAndAtAnotherServer) {
  OlderSampleGame game;
  const OpenConnection connection;
  // Fields left out are false. Play resumes if the server reported it as running, also in town or
  // at another server, but not while he sells and not after the player has pressed the key
  // himself.
  struct {
    bool played, inTown, presses, breaksAgain, changesServer, sells, starts;
  } const cases[] = {{.played = false},
                     {.played = true, .inTown = true, .changesServer = true, .starts = true},
                     {.played = true, .changesServer = true, .sells = true},
                     {.played = true, .starts = true},
                     {.played = true, .inTown = true, .starts = true},
                     {.played = true, .presses = true},
                     {.played = true, .presses = true, .breaksAgain = true}};
  for (const auto& [played, inTown, presses, breaksAgain, changesServer, sells, starts] : cases) {
    game.enter();
    autoOptions->set(Auto::AIFullAutoCK, false);  // who switched it on in town may leave with it
    PlayerState state = OlderEntry::state();
    state.autoPlay = played;
    state.stall = sells;
    game.feed(state);
    if (changesServer) {
      _clientOperation = true;
      game.world().m_loop->ProcessSwitchGameSvrMsg({.address = {127, 0, 0, 1}, .port = 1});
    } else {
      for (int i = 0; i < 2; ++i) game.world().m_loop->reconnect();  // it is asked for until it succeeds
    }
    game.world().close(slot::kMessageBox);
    game.enter({.peaceful = inTown});
    if (presses) game.world().startOpenAuto(nullptr);  // from now on the player decides
    // The player's press has to outlast a second break as well; the loop must not go back to what
    // the server said before it.
    if (breaksAgain) game.world().m_loop->reconnect();
    game.world().close(slot::kMessageBox);
    game.sent.clear();
    game.run(4);
    const auto switched = game.requests<SwitchAutoPlay>();
    // Stops here on a wrong count, because switched[0] exists only if something was sent.
    ASSERT_EQ(switched.size(), starts ? 1u : 0u);
    if (starts) EXPECT_EQ(int{switched[0].mode}, 1);
  }
}

// What was asked of the former server may have got no answer.
TEST(GameLoop, AnotherServerTellsEverythingAnew) {
  const OpenConnection connection;
  OlderSampleGame game;
  game.enter();
  game.run(1);
  AddFriend(0, 0, "Lan");
  Player[1].m_nAwardValue = {1, 2, 3, 4};
  EXPECT_FALSE(engine::findOnScreen("loading..."));
  game.world().m_loop->ProcessSwitchGameSvrMsg({.address = {127, 0, 0, 1}, .port = 1});
  // The friends and the figure belong to the server that is left and are cleared at once, before
  // the new one has answered. The award values belong to the login and stay.
  EXPECT_TRUE(friendStore->m_brothers.empty());
  EXPECT_FALSE(Player[1].hasNpc()) << "a stall could be opened";
  EXPECT_TRUE(engine::findOnScreen("loading...")) << "presses would be lost";
  EXPECT_EQ(Player[1].m_nAwardValue, (std::array{1, 2, 3, 4})) << "it is the same login";
}

TEST(GameLoop, AutomaticPlayStartsByItselfOnlyOnceInAStay) {
  OlderSampleGame game;
  options->nIsOpenAutoPlay = true;
  game.enter({.peaceful = true});
  game.run(1);
  EXPECT_EQ(game.requests<SwitchAutoPlay>().size(), 1u);
  game.feed(OlderEntry::state());  // the player has switched it off
  // A reconnect continues the same stay, so the option must not switch automatic play on a second
  // time.
  game.world().enterAgain();
  game.enter({.peaceful = true});
  game.sent.clear();
  game.run(1);
  EXPECT_TRUE(game.requests<SwitchAutoPlay>().empty()) << "it would sell what he wants to keep";
}

// The server has forgotten the team and who has asked what.
TEST(GameLoop, AnotherConnectionClosesTheTeamAndEndsTheQuestionsOfOthers) {
  OlderSampleGame game;
  game.enter();
  game.world().mTeamCallback(nullptr);
  ChatBar& chat = *game.world().m_chatBar;
  // The third value is the number of questions so far, 0 to 3, which keeps the two requests from
  // Lan apart.
  for (const int kind : {KuiTalkDialog1::TradeRequest, KuiTalkDialog1::TradeRequest,
                         KuiTalkDialog1::TeamInvitation, KuiTalkDialog1::FriendRequest})
    chat.saveMessage({"?", kind, static_cast<uint32_t>(chat.questions().size()), "Lan"});
  game.world().enterAgain();
  EXPECT_FALSE(game.world().isOpen(slot::kTeam));
  ASSERT_EQ(chat.questions().size(), 1u);
  EXPECT_EQ(chat.questions().front().kind, KuiTalkDialog1::FriendRequest) << "it goes by name";
}

TEST(GameLoop, WhoWasTradingReadsThatItIsOver) {
  OlderSampleGame game;
  game.enter();
  game.feed(TradeStateChanged{.answer = 2, .partner = OlderEntry::kOwnId});
  // The connection breaks during the trade. The notice must wait until he is back in the world,
  // where he can read it.
  game.world().ccMessageBox_new("", "", true, KgameWorld::kRelinkBox, 0, 0);
  game.run(1);
  game.world().enterAgain();
  game.enter();
  game.run(1);
  EXPECT_TRUE(game.sees("Giao dịch đã kết thúc")) << game.screenTexts();
}

TEST(GameLoop, WhoWantsToTradeStillDoesAfterAReconnect) {
  OlderSampleGame game;
  game.enter();
  game.run(3);
  Player[1].npc().SetMenuState(MenuState::kTradeOpen);
  game.world().enterAgain();
  game.world().setUpChatChannel();
  game.enter();
  // Only an offer sent after the second entry counts, not the one made before the break.
  game.sent.clear();
  game.run(3);
  EXPECT_EQ(game.requests<OfferTrade>().size(), 1u);
}

TEST(GameLoop, ASellerReadsThatHisStallHasClosedUnlessTheServerKeptIt) {
  for (const bool isKept : {false, true}) {
    OlderSampleGame game;
    game.enter();
    PlayerState seller = OlderEntry::state();
    seller.stall = 1;
    game.feed(seller);
    game.world().enterAgain();
    game.enter();
    // The state with the stall comes only after the entry, so the notice has to wait a little for
    // it instead of appearing at once.
    if (isKept) game.feed(seller);
    game.run(3);
    EXPECT_EQ(game.sees("Sạp hàng đã đóng"), !isKept) << game.screenTexts();
  }
}

// The server leaves the own character out for some seconds, now and then.
TEST(GameLoop, ShortSilencesDoNotAddUp) {
  OlderSampleGame game;
  game.enter();
  for (int i = 0; i < 3; ++i) {
    game.feed(FigureStands{.npc = OlderEntry::kOwnId, .x = OlderEntry::kX, .y = OlderEntry::kY});
    // Three times 12 s are 36 s in all, but the message before each starts the count anew. Five
    // more seconds make 17 in a row, and that is too long.
    game.run(12);
    EXPECT_FALSE(game.world().relinkBox());
  }
  game.run(5);
  EXPECT_TRUE(game.world().relinkBox());
}

// Each server begins with the attack of the weapon.
TEST(GameLoop, TheChosenAttackComesBackAtAnotherServer) {
  constexpr int kFire = 11;
  OlderSampleGame game;
  game.enter({.skills = {{.skill = 1, .level = 1}, {.skill = kFire, .level = 1}}});
  game.run(3);
  fakeSprite("\\fire.spr", {36, 36});
  // Forgets failures from before, so the check below speaks only of saving this attack.
  takeSaveFailure();
  game.world().setattackSprInfo(kFire, 0, "\\fire.spr", true);
  EXPECT_FALSE(takeSaveFailure()) << "a new player's folder has no settings yet";
  game.world().setUpChatChannel();
  // Finishes another entry with the same key. The weapon's attack is active first, and the saved
  // choice replaces it within the next three seconds.
  game.feed(EntryFinished{.result = 1, .key = curMobileKey});
  EXPECT_NE(Player[1].m_nLeftSkill, kFire);
  game.run(3);
  EXPECT_EQ(Player[1].m_nLeftSkill, kFire);
}

}  // namespace
