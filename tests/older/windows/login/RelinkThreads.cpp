// Reconnecting to the older game, checked byte by byte against an account server and a game server on
// loopback.
#include <gtest/gtest.h>

#include "login/Account.h"
#include "net/Peer.h"
#include "net/Waiting.h"
#include "older/windows/login/KuiWarnInfo.h"
#include "older/windows/login/OlderClient.h"
#include "older/windows/login/OlderLogin.h"
#include "older/windows/login/RedirectedClient.h"
#include "protocol/older/SendOlder.h"
#include "protocol/older/Session.h"

namespace {

// Overwrites bytes in place, so the length stays the same as long as the part ends within the
// string. A part that reaches past the end would lengthen it.
std::string with(std::string bytes, size_t offset, const std::string& part) {
  return bytes.replace(offset, part.size(), part);
}
// Takes the first bytes of the value as they lie in memory, at most four. On a little-endian
// machine 146 in two bytes becomes 92 00.
std::string number(uint32_t value, size_t bytes = 4) {
  return {reinterpret_cast<const char*>(&value), bytes};
}

// The head takes 7 bytes: the letter, a two-byte size and a four-byte number with 5 in its upper
// half, so code 1 gives 0x50001. The size leaves out the letter, hence 146 for 147 bytes. The
// three numbers at 107 come back as m_LeftTime, m_VipType and m_ExtPiont, and the version fills
// the last four bytes.
std::string reply(uint32_t code, uint32_t version = 1, uint32_t size = 146) {
  const std::string head = "A" + number(size, 2) + number(5 << 16 | code);
  return with(with(with(std::string(147, '\0'), 0, head), 107, number(3600) + number(1) + number(25)), 143,
              number(version));
}

// The count lies at offset 14 and each name starts a record of 67 bytes from offset 15 on. The
// count is independent of the names, so that a test can claim more roles than it sends.
std::string roles(char count, const std::vector<std::string>& names) {
  std::string bytes = "7" + std::string(13, '\0') + count;
  for (const std::string& name : names) bytes += with(std::string(67, '\0'), 0, name);
  return bytes;
}

// The key fills bytes 1 to 16, so the role starts at 17. The last seven bytes, from 177, are a
// flag, a four-byte address and two bytes that hold the port, or the reason if no server is
// assigned. On a little-endian machine 0x0100007F is written as 7F 00 00 01, which is 127.0.0.1.
std::string notice(const std::string& role, const std::string& account, bool assigned,
                   uint32_t portOrReason) {
  const std::string server =
      (assigned ? "\1" + number(0x0100007F) : number(0) + '\0') + number(portOrReason, 2);
  return with(with(with(std::string(184, '\0'), 0, "4sixteen-byte-key" + role), 81, account), 177, server);
}

struct Relink : testing::Test, OlderClient {
  Relink() {
    for (Peer* server : {&accountServer, &gameServer}) {
      // Both servers encipher in both directions with the client's own key; say therefore
      // enciphers each frame before it is sent.
      server->reads = server->writes = Peer::kRc5;
      server->rc5Key = settings().connectionKey;
    }
    nAcclient = &connection;
    // The numbers 3 and 7 reappear in the login request. The saved name is looked for first in the
    // list of roles, and index 2 counts only if it is missing.
    m_ClientChoices = {.nServer = 3, .nServerValue = 7, .szRoleName = "Lan", .nRole = 2};
    olderLogin::SetAccountPassword("minh", olderLogin::digestOf("abc"));
    // A second remembered account shows that a notice for mai is not accepted while minh logs in.
    rememberAccount({"mai", "of a second client"});
  }
  // The body runs before the members are destroyed, so nAcclient never points to a dead
  // connection. The exchange clears g_pClient before the client is deleted, so nothing finds it
  // through the global meanwhile.
  ~Relink() override {
    delete std::exchange(g_pClient, nullptr);
    nAcclient = nullptr;
    m_bIsGameSevConnecting = m_bIsClientConnecting = 0;
  }

  // Draws a frame before each check, so what the box does in its frames goes on while the test
  // waits.
  template <class Condition>
  bool wait(Condition condition) {
    return soon([&] {
      player.frame();
      return condition();
    });
  }
  bool reads(const char* text) {
    return wait([&] { return seen(text) != nullptr; });
  }
  static void say(Peer& server, const std::string& message) {
    server.send(server.enciphered(Peer::frame(message)));
  }
  // If nothing arrives the body is empty, and the comparison in the test fails instead of an
  // access to an empty optional.
  static std::string heard(Peer& server) { return server.receive().value_or(Peer::Frame{}).body; }

  // Replaces a box left from an earlier round, accepts the new connection and waits for the client
  // to notice it before reading the request.
  std::string logIn() {  // returns the request
    if (box) box->removeFromParent();
    show(box = KuiWarnInfo::create("", [this](Node*) { ++closings; }, KuiWarnInfo::Relinks));
    accountServer.accept();
    EXPECT_TRUE(wait([] { return m_bIsClientConnecting == 1; }));
    return heard(accountServer);
  }
  // The count is first set to 9, which none of the lists here yields, so any change shows that the
  // list was read. The reply with code 1 has to precede the list.
  std::string chooseFrom(const std::string& list) {  // returns the chosen role
    constexpr int kNone = 9;
    m_nNumRole = kNone;
    say(accountServer, reply(1));
    say(accountServer, list);
    EXPECT_TRUE(wait([] { return m_nNumRole != kNone; }));
    player.frame();
    // Going through c_str() cuts the message at its first zero byte, which leaves the letter l and
    // the role's name.
    return heard(accountServer).c_str();
  }

  // The servers must be declared before the connection, which takes the account server's port when
  // it is built.
  Peer accountServer, gameServer;
  RedirectedClient connection{accountServer.port()};
  WeakPtr<KuiWarnInfo> box;
  int closings = 0;
};

TEST_F(Relink, ReturnsToTheGame) {
#ifdef ZEL_WITHOUT_WINDOWS
  GTEST_SKIP() << "the game layer needs the windows";
#endif
  enterWorld();
  player.setWall(1000);
  const std::string request = logIn();
  EXPECT_EQ(connection.wantedPort, 56722);
  ASSERT_GE(request.size(), 147u);
  // The filler byte is not fixed, so it is taken from the request itself; the test only demands
  // that the same byte fills both gaps. The parts add up to 7 + 4 + 32 + 33 + 59 + 12 = 147 bytes.
  const std::string filler(59, request[7]);
  EXPECT_EQ(request.substr(0, 147), "A" + number(146, 2) + number(0x50000) + filler.substr(0, 4) + "minh" +
                                        std::string(28, '\0') + "900150983CD24FB0D6963F7D28E17F72" + '\0' +
                                        filler + number(3) + number(7) + number(1));

  // None of these is a valid reply.
  for (const std::string& other : {reply(2, 1, 145), reply(2).substr(0, 130), with(reply(2), 0, "Z")})
    say(accountServer, other);
  // Lan is second in the list, while the saved index 2 would mean Mai, so the name decides. Five
  // roles are announced, but m_nNumRole ends at 3.
  EXPECT_EQ(chooseFrom(roles(5, {"Hoa", "Lan", "Mai", "Cúc", "Đào"})), "lLan");
  EXPECT_EQ((std::array<int, 4>{m_LeftTime, m_VipType, m_ExtPiont, m_nNumRole}),
            (std::array{3600, 1, 25, 3}));

  // Cut to 170 bytes, the notice ends before the server's fields at 177 and must have no effect.
  // The complete one counts although it spells the account with a capital letter.
  say(accountServer, notice("Lan", "minh", true, gameServer.port()).substr(0, 170));
  say(accountServer, notice("Lan", "Minh", true, gameServer.port()));  // as the server writes it
  ASSERT_TRUE(wait([&] { return closings > 0; }));
  gameServer.accept();
  EXPECT_EQ(heard(gameServer).substr(0, 17), "Bsixteen-byte-key");
  EXPECT_EQ(g_GameWorld->m_nTongNameCountdown, 90);
  EXPECT_TRUE(m_bIsGameSevConnecting && !m_bIsClientConnecting && !box);
  EXPECT_FALSE(accountServer.receive()) << "the client hangs up";
}

// La is only the beginning of Lan and must not match, so index 2 selects the third role, Mai.
TEST_F(Relink, FallsBackToTheSavedRoleIndexWhenTheNameIsGone) {
  logIn();
  EXPECT_EQ(chooseFrom(roles(3, {"Hoa", "La", "Mai"})), "lMai");
}

// Three announced roles with one record give 1, a count byte of FF gives 0, and an empty name ends
// the list even though Lan follows it.
TEST_F(Relink, ReadsNoMoreRolesThanTheMessageHolds) {
  const std::pair<std::string, int> cases[] = {
      {roles(3, {"Hoa"}), 1}, {roles('\xFF', {"Hoa"}), 0}, {roles(3, {"Hoa", "", "Lan"}), 1}};
  for (const auto& [list, count] : cases) {
    logIn();
    m_nNumRole = 9;
    say(accountServer, reply(1));
    say(accountServer, list);
    EXPECT_TRUE(wait([] { return m_nNumRole != 9; }));
    EXPECT_EQ(m_nNumRole, count);
    box->coloseAccServer();
  }
}

// After a refusal marked isRepeated, relinkAgain removes the text and connects anew; after the
// others the text stays. The unlisted code 77 counts as a busy server. Version 2 spoils even the
// accepting code 1, while code 3 is reported as a wrong account whatever its version.
TEST_F(Relink, SaysWhyTheLoginWasRefused) {
  const struct {
    std::string answer;
    const char* text;
    bool isRepeated;
  } cases[] = {{reply(2), "G_LOGIN_FAIL", true},         {reply(3, 0), "G_LOGIN_INVALID_ACCOUNT", false},
               {reply(8), "G_LOGIN_INVALID_IP", true},   {reply(11), "G_LOGIN_FREEZE", false},
               {reply(77), "G_LOGIN_SERVER_BUSY", true}, {reply(1, 2), "G_TEXT_WRONG_VERSION", false}};
  for (const auto& c : cases) {
    logIn();
    say(accountServer, c.answer);
    EXPECT_TRUE(reads(c.text)) << c.text;
    box->relinkAgain();
    EXPECT_EQ(seen(c.text) == nullptr, c.isRepeated) << c.text;
    if (!c.isRepeated) continue;
    accountServer.accept();
    EXPECT_TRUE(wait([] { return m_bIsClientConnecting == 1; }));
    box->coloseAccServer();
  }
  EXPECT_EQ(closings, 0);
}

TEST_F(Relink, ShowsWhyNoGameServerIsAvailable) {
  // Only the last notice fits both role and account, and it fails because this server refuses. The
  // two with a wrong name carry the account server's port, which does listen, so their failure
  // must come from the name.
  gameServer.refuse();
  const std::pair<std::string, const char*> cases[] = {
      {notice("Lan", "minh", false, 1), "G_LOGIN_ACCOUNT_LOGGED"},
      {notice("Lan", "minh", false, 2), "G_LOGIN_SERVER_OFF"},
      {notice("Lan", "minh", false, 4), "G_LOGIN_ACCOUNT_LOCKED"},
      {notice("Hoa", "minh", true, accountServer.port()), "G_TEXT_CANNOT_CONNECT"},
      {notice("Lan", "mai", true, accountServer.port()), "G_TEXT_CANNOT_CONNECT"},
      {notice("Lan", "minh", true, gameServer.port()), "G_TEXT_CANNOT_CONNECT"}};
  for (const auto& [answer, text] : cases) {
    logIn();
    chooseFrom(roles(1, {"Lan"}));
    say(accountServer, answer);
    EXPECT_TRUE(reads(text)) << text;
    EXPECT_FALSE(m_bIsClientConnecting || m_bIsGameSevConnecting);
  }
}

TEST_F(Relink, GivesUpASilentServerAndTriesAgain) {
  logIn();
  // The two runs enclose the time limit: after 59 seconds the client still waits, after 61 it has
  // given up.
  player.run(59);
  EXPECT_TRUE(m_bIsClientConnecting);
  player.run(2);
  EXPECT_FALSE(m_bIsClientConnecting);
  EXPECT_TRUE(reads("WARM_INFO_CONNECT_FAIL"));
  box->relinkAgain();
  accountServer.accept();
  EXPECT_TRUE(wait([] { return m_bIsClientConnecting == 1; }));
}

TEST_F(Relink, CountsItsTriesInTheVietnameseEdition) {
  accountServer.refuse();
  // The other texts equal their keys and have no room for numbers, so this one gets placeholders
  // to make the count visible.
  strCoreInfo["WARM_INFO_RECONNECT"] = "try %d of %d";
  show(KuiWarnInfoVN::ccMessageBox_new("", "", KuiWarnInfo::Relinks, 0, 0));
  EXPECT_TRUE(seen("try 1 of 5"));
  EXPECT_TRUE(reads("WARM_INFO_CONNECT_FAIL"));
}

TEST_F(Relink, PassesOnlyCompleteMessagesToTheWorld) {
  m_ClientChoices.nServer = 0;
  show(KuiWarnInfo::create("", {}, KuiWarnInfo::Relinks));
  // The destructor of the fixture deletes this client.
  g_pClient = new CGameClient(2, 2, 8192, 1024, 1);
  g_pClient->Startup();
  ASSERT_TRUE(g_pClient->FsGameServerConnectTo("127.0.0.1", gameServer.port()));
  gameServer.accept();
  EXPECT_FALSE(canSendOlder()) << "the login comes first";
  m_bIsGameSevConnecting = 1;
  EXPECT_TRUE(canSendOlder());
  const std::string ping = olderBytes(ServerPing{}), kick = olderBytes(KickedOut{});
  // A ping has 5 bytes and a kick 2, so the first block splits into 5, 2 and 5. A cut-off ping or
  // an unknown first byte ends its block after the kick. The third case also shows that the byte
  // left over from the second is not put in front of the next block.
  const std::pair<std::string, std::vector<size_t>> cases[] = {
      {ping + kick + ping, {5, 2, 5}}, {kick + ping.substr(0, 1), {2}}, {kick + "\x40 is no message", {2}}};
  for (const auto& [block, sizes] : cases) {
    core.sizes.clear();
    say(gameServer, block);
    // The wait ends with the first recorded size, so the whole block must have been passed on by
    // then.
    EXPECT_TRUE(wait([&] { return !core.sizes.empty(); }));
    EXPECT_EQ(core.sizes, sizes);
  }
}

}  // namespace
