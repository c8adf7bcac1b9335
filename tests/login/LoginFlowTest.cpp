// The login up to the character list, without network, drawing or waiting: the tests advance the clock.
#include "login/LoginFlow.h"

#include <gtest/gtest.h>

#include <cstring>
#include <numeric>
#include <set>

#include "FakeConnection.h"
#include "engine/test/TestApp.h"
#include "model/safety/ZELSafetyUser.h"
#include "protocol/Characters.h"
#include "scene/connection/ZELAutoReconnect.h"

namespace {

// All the clocks read the same ms, which only the tests change, so 30 seconds pass in an instant.
struct ManualClock : engine::Clock {
  int64_t ms = 1000;
  int64_t wallMs() const override { return ms; }
  int64_t steadyMs() const override { return ms; }
  int64_t steadyMicros() const override { return ms * 1000; }
};

// Keeps what the flow shows or asks for. A new status replaces the old one, while boxes pile up,
// so that a test can also count them.
struct Screen : LoginView {
  std::string status, reconnect;
  std::vector<std::string> boxes;
  bool form = false, notice = false;
  int resumed = 0;
  Account remembered;
  // No value means that the characters were not opened, which differs from opening them with an
  // empty list.
  std::optional<std::vector<MobileLogin::SelectUserInfo>> characters;
  std::string entered;
  std::vector<std::string> kept;

  void setStatus(const std::string& text) override { status = text; }
  void showBox(const std::string& text) override { boxes.push_back(text); }
  void resumeTyping() override { ++resumed; }
  void showLoginFormUI() override { form = true; }
  void showForcedUpdateUI() override { notice = true; }
  void showReconnect(const std::string& text) override { reconnect = text; }
  void hideReconnect() override { reconnect.clear(); }
  Account rememberedAccount() override { return remembered; }
  void rememberAccount(const Account& account) override { remembered = account; }
  void openCharacters(const std::vector<MobileLogin::SelectUserInfo>& list) override { characters = list; }
  void enterGame(const std::string& name) override { entered = name; }
  void keepForGame(const Message& message) override { kept.emplace_back(textOf(message.bytes())); }
};

// The key area holds 100, 101, 102 and so on, so the default offset 10 gives a key of 110 to 117.
std::string acceptance(const char* gateway = "10.0.0.9", uint8_t keyOffset = 10) {
  stLoginAcceptUserCmd record{{1, 4}, {0x04030201, 0x08070605}};
  record.gatewayAddress.set(gateway);
  record.gatewayPort = 7100;
  record.keyOffset = keyOffset;
  std::iota(std::begin(record.keyArea), std::end(record.keyArea), 100);
  return bytesOf(record);
}

struct LoginFlowTest : testing::Test {
  ManualClock clock;
  FakeConnection connection;
  Screen screen;
  // The flow is built from the three members above, so they must be declared before it.
  LoginFlow flow{clock, connection, screen};

  void SetUp() override {
    *ZELSafetyUser::getInstance() = {};
    // The singletons outlive a test, so their state is set anew each time.
    ZELAutoReconnect::getInstance()->rememberCharacter("Lan");
    ZELAutoReconnect::getInstance()->finish();
    flow.server = {"Kim Sơn", "", "10.0.0.1", 7001};
    flow.finishUpdateCheck();
  }
  // An update follows each step of 10 ms, so a deadline is noticed at most one step late.
  void pass(int64_t ms) {
    for (const int64_t end = clock.ms + ms; clock.ms < end;) {
      clock.ms += 10;
      flow.update();
    }
  }
  // 700 ms are enough to connect to the login server and send it the hello and the request.
  void logIn() {
    flow.doLoginWithCredentials({"minh", "bí mật"});
    pass(700);
  }
  void reachGateway() {
    logIn();
    connection.incoming = {acceptance()};
    pass(600);
  }
};

TEST_F(LoginFlowTest, GoesThroughBothServersToTheCharacterList) {
  // The field takes 15 bytes and a zero, so the cut falls inside the letter ủ. The password has to
  // be cut by bytes, not by letters.
  const std::string password = "mật khẩu của tôi";  // a letter begins at its 15th byte
  flow.doLoginWithCredentials({"minh", password});
  EXPECT_EQ(screen.status, "Đang kết nối tới Máy Chủ...");
  EXPECT_EQ(ZELSafetyUser::getInstance()->accountName, "minh");
  EXPECT_EQ(ZELAutoReconnect::getInstance()->m_login, "minh\n10.0.0.1:7001");
  pass(90);
  EXPECT_TRUE(connection.events.empty());
  pass(600);
  connection.incoming = {acceptance()};
  pass(10);
  EXPECT_EQ(screen.status, "Đăng nhập Thành Công!");
  EXPECT_EQ(screen.remembered.name, "minh");
  EXPECT_EQ(ZELSafetyUser::getInstance()->loginId, 0x04030201u);
  pass(600);
  const std::vector<std::string> events = {"login server 10.0.0.1:7001",
                                           "sent 1 1",
                                           "sent 1 2",
                                           "gateway 10.0.0.9:7100",
                                           "sent 1 1",
                                           "sent 1 5",
                                           "gateway's key"};
  EXPECT_EQ(connection.events, events);
  EXPECT_EQ(connection.key, (LoginConnection::DesKey{110, 111, 112, 113, 114, 115, 116, 117}));

  const std::string& hello = connection.sent[0];
  EXPECT_EQ(hello, std::string("\1\1\0\0\0\0\0\0\xCF\x07\0\0", 12));
  const std::string& request = connection.sent[1];
  ASSERT_EQ(request.size(), 94u);
  EXPECT_STREQ(&request[6], "minh");
  EXPECT_EQ(request.substr(54, 16), password.substr(0, 15) + '\0');
  EXPECT_EQ(request.substr(70, 4), std::string("\0\0\x64\0", 4));
  EXPECT_EQ(connection.sent[2].substr(8), std::string("\x01\xA2\x33\x01", 4));
  ASSERT_EQ(connection.sent[3].size(), 78u);
  // The two numbers of the acceptance go back in reverse order: first 0x08070605, then 0x04030201,
  // each with its low byte first.
  EXPECT_EQ(connection.sent[3].substr(6, 8), "\5\6\7\x08\1\2\3\4");
  EXPECT_STREQ(&connection.sent[3][14], "minh");
  EXPECT_EQ(connection.sent[3].substr(62, 16), password.substr(0, 15) + '\0');

  // The first message is kept for the game. The second is shorter than the six bytes of a header
  // and is dropped. The third opens the characters, and there the flow stops reading, so the
  // fourth stays.
  connection.incoming = {std::string("\5\1\0\0\0\0!", 7), "short", characterList("", "Hoa"), "\5\2later"};
  pass(10);
  ASSERT_TRUE(screen.characters);
  // The empty first slot is left out of the list.
  ASSERT_EQ(screen.characters->size(), 1u);
  EXPECT_EQ(screen.characters->front().name.view(), "Hoa");
  EXPECT_EQ(screen.kept, std::vector<std::string>{std::string("\5\1\0\0\0\0!", 7)});
  EXPECT_EQ(connection.incoming.size(), 1u) << "the next scene reads the rest";
  pass(30000);
  EXPECT_TRUE(screen.boxes.empty());
}

TEST_F(LoginFlowTest, UsesTheLoginServersAddressForALocalGateway) {
  // The first two gateways are local. The third has a local prefix in its middle and the fourth
  // only begins like a local address, so both must be used as given.
  const std::pair<const char*, const char*> cases[] = {{"127.0.0.1", "10.0.0.1"},
                                                       {"192.168.7.7", "10.0.0.1"},
                                                       {"1.192.168.9", "1.192.168.9"},
                                                       {"127.0.0.10", "127.0.0.10"}};
  for (const auto& [given, reached] : cases) {
    connection.events.clear();
    logIn();
    connection.incoming = {acceptance(given)};
    pass(600);
    // Events 0 to 2 are the login server's connection and two messages, so the gateway comes at 3.
    EXPECT_EQ(connection.events[3], textf("gateway %s:7100", reached));
  }
}

TEST_F(LoginFlowTest, SaysWhyItWasRefused) {
  const std::pair<uint8_t, const char*> cases[] = {
      {0, "Đăng nhập thất bại! Mã lỗi: 0"}, {1, "Phiên bản Client không đúng!"},
      {4, "Sai tài khoản hoặc mật khẩu!"},  {6, "Tài khoản đang được sử dụng!"},
      {13, "Sai tài khoản hoặc mật khẩu!"}, {255, "Đăng nhập thất bại! Mã lỗi: 255"}};
  for (const auto& [code, text] : cases) {
    screen.form = false;
    logIn();
    // The first refusal lacks its code byte and is passed over; the count of boxes at the end
    // would show it otherwise. The acceptance after the real refusal must have no effect.
    connection.incoming = {std::string("\1\3\0\0\0\0", 6), refusal(code), acceptance()};
    pass(1000);
    EXPECT_EQ(screen.status, text);
    EXPECT_EQ(screen.boxes.back(), text);
    EXPECT_FALSE(connection.open);
    EXPECT_EQ(screen.form, code == 4 || code == 13) << "to type another password";
  }
  EXPECT_EQ(screen.boxes.size(), std::size(cases));
}

TEST_F(LoginFlowTest, RejectsAnAcceptanceWhoseKeyIsOutOfBounds) {
  logIn();
  // A key takes 8 bytes of the 256 in the area. 248 + 8 just fits, while 249 + 8 is one too many
  // and counts as a failed login.
  connection.incoming = {acceptance("10.0.0.9", 248)};
  pass(10);
  EXPECT_EQ(screen.status, "Đăng nhập Thành Công!");
  logIn();
  connection.incoming = {acceptance("10.0.0.9", 249)};
  pass(10);
  EXPECT_EQ(screen.status, "Đăng nhập thất bại! Mã lỗi: 0");
}

TEST_F(LoginFlowTest, KeepsTheSavedAccountOnAnUnrequestedAcceptance) {
  screen.remembered = {"minh", "bí mật"};
  // No login was started, so there is no account that may replace the saved one.
  connection.incoming = {acceptance()};
  pass(10);
  EXPECT_EQ(screen.remembered.name, "minh");
}

TEST_F(LoginFlowTest, CreatesTheFirstCharacterWhenTheGatewayKnowsNone) {
  reachGateway();
  // From the login server this code means a wrong password, but from the gateway it means that
  // there are no characters yet.
  connection.incoming = {refusal(13)};
  pass(10);
  ASSERT_TRUE(screen.characters);
  EXPECT_TRUE(screen.characters->empty());
  EXPECT_TRUE(screen.boxes.empty());
}

TEST_F(LoginFlowTest, ShowsTheFormWhenTheGatewayStaysSilent) {
  logIn();
  connection.incoming = {acceptance()};
  // The wait of 20 seconds begins when the acceptance is read, in these first 10 ms. After 19990
  // more the flow still waits, and one more step reaches the limit.
  pass(10);
  pass(19990);
  EXPECT_TRUE(screen.boxes.empty());
  pass(10);
  EXPECT_TRUE(screen.form);
  EXPECT_EQ(screen.boxes, std::vector<std::string>{"Máy chủ không phản hồi. Vui lòng đăng nhập lại."});
  EXPECT_EQ(screen.status, screen.boxes[0]);
}

TEST_F(LoginFlowTest, SaysThatAServerCannotBeReached) {
  connection.answer = {};
  logIn();
  pass(3000);
  EXPECT_EQ(screen.status, "Đang kết nối tới Máy Chủ...");
  connection.answer = false;
  pass(10);
  EXPECT_EQ(screen.status,
            "Không thể kết nối tới Máy Chủ! Hãy quay lại \"Chọn Server\" để xem danh sách mới.");
  EXPECT_EQ(screen.resumed, 1) << "so that Return tries again";
  connection.answer = true;
  logIn();
  connection.incoming = {acceptance()};
  pass(10);
  connection.answer = false;
  pass(600);
  EXPECT_EQ(screen.status, "Lỗi kết nối máy chủ trò chơi!");
  EXPECT_TRUE(screen.boxes.empty());
}

TEST_F(LoginFlowTest, SaysWhenTheLoginServerGivesNoAnswer) {
  logIn();
  // With the 700 ms of logIn this makes 15.6 seconds without a complaint; by 15.8 it has come.
  pass(14900);
  EXPECT_EQ(screen.status, "Đang kết nối tới Máy Chủ...");
  pass(200);
  EXPECT_EQ(screen.status, "Máy chủ đăng nhập không phản hồi.");
  connection.incoming = {acceptance()};  // late, but not too late
  pass(10);
  EXPECT_EQ(screen.status, "Đăng nhập Thành Công!");

  logIn();
  connection.open = false;
  pass(10);
  EXPECT_EQ(screen.status, "Máy chủ đăng nhập đã đóng kết nối.");
}

// The player stops waiting and tries another account: the first login must have no further effect.
TEST_F(LoginFlowTest, ANewLoginCancelsThePreviousOne) {
  reachGateway();
  connection.events.clear();
  connection.sent.clear();
  // This ends shortly before the gateway's 20 seconds are over. The 1.5 seconds after the new
  // login pass that moment, so a wait left from the first login would show its box.
  pass(19000);
  flow.doLoginWithCredentials({"hoa", "khác"});
  pass(1500);
  EXPECT_EQ(connection.events,
            (std::vector<std::string>{"login server 10.0.0.1:7001", "sent 1 1", "sent 1 2"}));
  EXPECT_STREQ(&connection.sent[1][6], "hoa");
  EXPECT_TRUE(screen.boxes.empty());
}

TEST_F(LoginFlowTest, WaitsForTheUpdateCheck) {
  // Both flows share the connection, but the fixture's own is not updated here and so takes no
  // messages.
  LoginFlow early(clock, connection, screen);
  early.doLoginWithCredentials({"hoa", "1"});
  // Of the logins asked for during the check, the last one counts.
  early.doLoginWithCredentials({"minh", "2"});
  EXPECT_EQ(screen.status, "Đang kiểm tra phiên bản...");
  early.finishUpdateCheck();
  for (int i = 0; i < 100; ++i, clock.ms += 10) early.update();
  ASSERT_EQ(connection.sent.size(), 2u);
  EXPECT_STREQ(&connection.sent[1][6], "minh");

  early.forceUpdate();
  EXPECT_TRUE(screen.notice);
  EXPECT_FALSE(connection.open);
  screen.notice = false;
  connection.events.clear();
  // After a forced update a login only brings the notice back. Even 30 seconds later no connection
  // has been tried.
  early.doLoginWithCredentials({"minh", "2"});
  for (int i = 0; i < 3000; ++i, clock.ms += 10) early.update();
  EXPECT_TRUE(screen.notice);
  EXPECT_TRUE(connection.events.empty());
  EXPECT_TRUE(screen.boxes.empty());
}

// Short, long and random messages, at every step.
TEST_F(LoginFlowTest, SurvivesAnyMessage) {
  const std::pair<char, char> kinds[] = {{1, 3}, {1, 4}, {1, 12}, {24, 1}, {24, 9}, {99, 99}};
  for (const bool passed : {false, true})
    for (const auto& [command, parameter] : kinds)
      for (const size_t length : {0, 1, 5, 6, 7, 8, 141, 142, 287, 288, 629, 630, 70000})
        for (const char filling : {'\0', '\1', '\xFF'}) {
          // Two steps, 6 kinds, 13 lengths and 3 fillings make 936 cases. Each has a new flow, so
          // no case depends on the state left by another.
          LoginFlow another(clock, connection, screen);
          another.finishUpdateCheck();
          another.doLoginWithCredentials({"minh", "1"});
          std::string message = std::string({command, parameter}) + std::string(70000, filling);
          message.resize(length);
          for (int i = 0; i < 100; ++i, clock.ms += 20) {
            // With passed set, the login is accepted after 0.8 seconds, and the message at 1.6
            // seconds meets the gateway's step; otherwise it meets the login server's. It comes
            // twice, so the second copy meets whatever state the first has left.
            if (i == 40 && passed) connection.incoming = {acceptance()};
            if (i == 80) connection.incoming = {message, message};
            another.update();
          }
        }
}

// ---- The automatic reconnect

struct ReconnectTest : LoginFlowTest {
  // The base comes first, because its call of finish would end the reconnect prepared here.
  // Without a spread the waits have fixed lengths.
  void SetUp() override {
    LoginFlowTest::SetUp();
    flow.delaySpread = 0;
    screen.remembered = {"minh", "bí mật"};
    ZELAutoReconnect::getInstance()->m_active = true;
    flow.beginAutoReconnect();
  }
  // However a test ends, the singleton's flag must agree with the flow.
  void TearDown() override { EXPECT_EQ(ZELAutoReconnect::getInstance()->m_active, flow.reconnecting()); }
};

TEST_F(ReconnectTest, TriesEightTimes) {
  connection.answer = false;
  const int64_t begin = clock.ms;
  std::vector<int64_t> attempts;
  std::string text;
  while (flow.reconnecting() && clock.ms < begin + 60000) {
    pass(10);
    // A text that ends in a bracket carries the number of an attempt, so a new one marks its
    // beginning.
    if (screen.reconnect.ends_with(")") && screen.reconnect != text) attempts.push_back(clock.ms - begin);
    text = screen.reconnect;
  }
  // After the first 500 ms the waits are 2, 3, 5, 5, 8, 10 and 10 seconds, each with about 100 ms
  // for the failed attempt before it: 500 + 100 + 2000 is 2600.
  const int64_t expected[] = {500, 2600, 5700, 10800, 15900, 24000, 34100, 44200};
  ASSERT_EQ(attempts.size(), std::size(expected));
  for (size_t i = 0; i < attempts.size(); ++i) EXPECT_NEAR(attempts[i], expected[i], 200) << i;
  EXPECT_EQ(screen.boxes, std::vector<std::string>{"Không thể kết nối lại tới máy chủ.\nVui lòng kiểm tra "
                                                   "mạng rồi bấm \"Vào Game\"."});
}

// After a restart of the server, all clients begin at the same moment.
TEST_F(ReconnectTest, SpreadsTheAttemptsOfManyClients) {
  std::set<int64_t> waits;
  flow.delaySpread = 0.5f;
  for (int client = 0; client < 30; ++client) {
    // Ends the previous client's reconnect, so that the next one begins with attempt 1 again. The
    // old text goes too, or the loop below could stop at once.
    flow.abortReconnect("");
    ZELAutoReconnect::getInstance()->m_active = true;
    screen.reconnect.clear();
    flow.beginAutoReconnect();
    const int64_t begin = clock.ms;
    while (!screen.reconnect.ends_with("(lần 1)") && clock.ms < begin + 1000) pass(10);
    waits.insert(clock.ms - begin);
  }
  // The wait of 500 ms grows by up to half, to 750, and the steps of pass can add 10.
  EXPECT_GE(*waits.begin(), 500);
  EXPECT_LE(*waits.rbegin(), 760);
  EXPECT_GT(waits.size(), 5u);
}

TEST_F(ReconnectTest, NamesTheReasonWhenItGivesUp) {
  for (int attempt = 0; attempt < 8; ++attempt) {
    while (connection.sent.size() < 2 && flow.reconnecting()) pass(10);
    // The loop above counts the hello and the request, so the count has to start from zero for the
    // next attempt.
    connection.sent.clear();
    connection.incoming = {refusal(8)};
    pass(10);
  }
  EXPECT_EQ(screen.boxes, std::vector<std::string>{"Máy chủ đang khởi động, vui lòng thử lại sau ít phút!"});
}

TEST_F(ReconnectTest, ReturnsTheCharacterToTheGame) {
  EXPECT_EQ(screen.reconnect, "Mất kết nối tới máy chủ.\nĐang tự động kết nối lại...");
  pass(1200);
  EXPECT_EQ(screen.reconnect, "Mất kết nối tới máy chủ.\nĐang tự động kết nối lại... (lần 1)");
  connection.incoming = {acceptance()};
  pass(600);
  connection.incoming = {characterList("", "Lan")};
  pass(10);
  EXPECT_EQ(screen.entered, "Lan");
  ASSERT_EQ(connection.sent.back().size(), 17u);
  // Index 1 is the slot in the gateway's record. The empty first slot counts here, although it is
  // left out of the list given to the screen.
  EXPECT_EQ(connection.sent.back().substr(0, 10), std::string("\x18\3\0\0\0\0\1\0\0\0", 10));
  connection.incoming = {"\5\1later"};
  pass(30000);
  EXPECT_EQ(connection.incoming.size(), 1u) << "the game reads on";
}

TEST_F(ReconnectTest, OpensTheCharactersWhenTheRememberedOneIsGone) {
  pass(1200);
  connection.incoming = {acceptance()};
  pass(600);
  // La is only the beginning of Lan: the remembered name has to match as a whole.
  connection.incoming = {characterList("Hoa", "La")};
  pass(10);
  ASSERT_TRUE(screen.characters);
  EXPECT_EQ(screen.characters->size(), 2u);
  EXPECT_TRUE(screen.boxes.empty());
  EXPECT_TRUE(screen.reconnect.empty());
}

TEST_F(ReconnectTest, RetriesTemporaryFailures) {
  const std::pair<uint8_t, const char*> cases[] = {
      {6, "Máy chủ đang giải phóng phiên cũ.\nThử kết nối lại sau 2 giây..."},
      {8, "Máy chủ đang khởi động, vui lòng thử lại sau ít phút!\nThử kết nối lại sau 3 giây..."},
      {15, "Đăng nhập thất bại! Mã lỗi: 15\nThử kết nối lại sau 5 giây..."}};
  pass(1200);
  for (const auto& [code, text] : cases) {
    // The second refusal belongs to a connection that has been given up, and must not use up
    // another attempt.
    connection.incoming = {refusal(code), refusal(code)};
    pass(10);
    EXPECT_EQ(screen.reconnect, text);
    // Six seconds cover the longest wait here, 5, and the time to send the next request.
    pass(6000);
  }
  // Waiting does not help against a wrong password, so this code ends the reconnect instead of
  // starting another wait.
  connection.incoming = {refusal(4)};
  pass(10);
  EXPECT_FALSE(flow.reconnecting());
  EXPECT_EQ(screen.boxes, std::vector<std::string>{"Sai tài khoản hoặc mật khẩu!"});
}

TEST_F(ReconnectTest, RetriesAfterSilence) {
  pass(500);
  // The attempt began at 500 ms. After 14980 more it still runs, and the next 20 reach its limit
  // of 15 seconds.
  pass(14980);
  EXPECT_TRUE(screen.reconnect.ends_with("(lần 1)"));
  pass(20);
  EXPECT_EQ(screen.reconnect, "Máy chủ đăng nhập không phản hồi.\nThử kết nối lại sau 2 giây...");

  pass(3000);
  connection.incoming = {acceptance()};
  pass(2900);
  connection.open = false;
  EXPECT_TRUE(screen.reconnect.ends_with("(lần 2)"));
  pass(110);
  EXPECT_EQ(screen.reconnect, "Cổng vào game đã đóng kết nối.\nThử kết nối lại sau 3 giây...");

  pass(4000);
  connection.incoming = {acceptance()};
  // The gateway gets 20 seconds from the acceptance: at 19.9 the attempt still runs, at 20.01 it
  // has failed.
  pass(19900);
  EXPECT_TRUE(screen.reconnect.ends_with("(lần 3)"));
  pass(110);
  EXPECT_EQ(screen.reconnect, "Cổng vào game không phản hồi.\nThử kết nối lại sau 5 giây...");
}

// Only once: a server that has just started may do so for a while, and the attempts are few.
TEST_F(ReconnectTest, RetriesAtOnceWhenTheLoginServerHangsUp) {
  pass(1200);
  connection.open = false;
  // The same wait counts down: 2 seconds at first, 1 a second later.
  for (const char* text : {"2 giây...", "1 giây..."}) {
    pass(10);
    EXPECT_EQ(screen.reconnect,
              std::string("Máy chủ đăng nhập đã đóng kết nối.\nThử kết nối lại sau ") + text);
    pass(1000);
  }
  pass(1000);
  // This second hang-up does not end attempt 2, whose text is still there 13 seconds later. The
  // attempt ends about 15 seconds after it began, with the text for silence, and the usual 3
  // seconds follow.
  connection.open = false;
  pass(13000);
  EXPECT_TRUE(screen.reconnect.ends_with("(lần 2)"));
  pass(1000);
  EXPECT_EQ(screen.reconnect, "Máy chủ đăng nhập không phản hồi.\nThử kết nối lại sau 3 giây...");
}

TEST_F(ReconnectTest, CanBeCanceledByThePlayer) {
  pass(700);
  flow.abortReconnect("Đã hủy tự động kết nối lại.");
  EXPECT_EQ(screen.status, "Đã hủy tự động kết nối lại.");
  // What was recorded so far belongs to the attempt before the cancellation; after it nothing may
  // be added.
  connection.events.clear();
  pass(30000);
  EXPECT_TRUE(connection.events.empty());
  EXPECT_EQ(screen.boxes.size(), 1u);
}

TEST_F(ReconnectTest, NeedsARememberedPassword) {
  // The saved account is read when the first attempt begins, not when the reconnect is started in
  // SetUp, so clearing it here still has an effect.
  screen.remembered.password.clear();
  pass(500);
  EXPECT_EQ(screen.boxes,
            std::vector<std::string>{"Không tìm thấy tài khoản đã lưu, vui lòng đăng nhập lại."});
  EXPECT_TRUE(connection.events.empty());
}

}  // namespace
