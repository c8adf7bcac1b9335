// The realm's frames and ciphers against the client's own.
#include <future>

#include "model/CGameTime.h"
#include "net/Waiting.h"
#include "protocol/Characters.h"
#include "protocol/Login.h"
#include "protocol/MainData.h"
#include "protocol/Movement.h"
#include "protocol/Time.h"
#include "sandbox/RealmFixture.h"

namespace {

// Plays one client over a real CGameClient and turns replies into short texts that a test can
// compare. A plain message becomes "command,parameter"; refusals, name checks and character lists
// get their own form. A session runs logIn, showTicket, enter, and logIn leaves in `accepted` what
// showTicket needs. There is one connection at a time, since connect drops the previous one.
class Visitor {
 public:
  explicit Visitor(uint16_t loginPort) : m_loginPort(loginPort) { m_client.Startup(); }

  template <class Record>
  std::string ask(const Record& record) {
    m_client.Send(record);
    return hear();
  }

  // Describes the next message, in as much detail as the tests need.
  std::string hear() {
    size_t length = 0;
    const char* bytes = nullptr;
    bool closed = false;
    soon([&] {
      // The flag is read before the fetch. In the other order, a last message arriving between the
      // two steps together with the end of the connection could be missed and reported as
      // "closed".
      closed = !m_client.m_bConnected;
      return (bytes = m_client.GetPackFromServer(length)) || closed;
    });
    // Bytes win over the closed flag, so a refusal sent just before the connection ends is still
    // described. Neither of them means that the wait ran out.
    if (!bytes) return closed ? "closed" : "silence";
    const Message message(bytes, length);
    std::string kind = std::to_string(message.command()) + "," + std::to_string(message.parameter());
    if (kind == "1,3") return "code " + std::to_string(message.as<stLoginFailUserCmd>()->code);
    if (kind == "24,5") return "name " + std::to_string(message.as<stCheckCharNameUserCmd>()->result);
    if (textOf(message).find("không lưu được") != std::string::npos) return "unsaved";
    // Kept for showTicket, which takes the gateway's port, the ticket and the DES key from it. The
    // text returned is still "1,4".
    if (kind == "1,4") accepted = *message.as<stLoginAcceptUserCmd>();
    if (kind != "24,1") return kind;
    std::string names;
    for (const auto& slot : message.as<stCharListUserCmd>()->slots)
      if (slot.charId) names += "[" + slot.name.text() + ", " + slot.countryName.text() + "]";
    return names;
  }

  bool connect(uint16_t port, const std::array<uint8_t, 16>& key, bool toGateway) {
    // What is left of the previous connection is dropped first, so that no old bytes are read as a
    // reply to the new one. Keys and cipher flags are set before connecting, as they apply from
    // the first message.
    m_client.StopConnections();
    m_client.setBufferEmpty();
    m_client.m_RC5Key.assign(key.begin(), key.end());
    m_client.m_bRC5Send = true;
    // The login server uses RC5 both ways and no DES. The gateway starts with RC5 on sending only,
    // with DES switched on.
    m_client.m_bRC5Recv = !toGateway;
    m_client.m_bDES = toGateway;
    return m_client.FsGameServerConnectTo("127.0.0.1", port);
  }

  std::string logIn(const char* account, const char* password = "secret") {
    if (!connect(m_loginPort, settings().connectionKey, false)) return "no server";
    m_client.Send(stLoginHelloUserCmd{{1, 1}, 0, stLoginHelloUserCmd::kLoginServer});
    stLoginRequestUserCmd request{{1, 2}};
    request.account.set(account);
    request.password.set(password);
    return ask(request);
  }

  // Needs a logIn that was accepted; after a refused one, `accepted` still holds the values of an
  // earlier login.
  std::string showTicket(const char* account, const char* password = "secret") {
    // The eight key bytes lie inside the accept record itself, keyOffset bytes after its byte 32.
    const auto* key = reinterpret_cast<const uint8_t*>(&accepted) + 32 + accepted.keyOffset;
    m_client.m_DESKey.assign(key, key + 8);
    connect(accepted.gatewayPort, settings().gatewayKey, true);
    m_client.Send(stLoginHelloUserCmd{{1, 1}, 0, stLoginHelloUserCmd::kGateway});
    // The gateway expects the two halves of the ticket in the reverse of the order in which the
    // login server sent them.
    stGatewayLoginUserCmd login{{1, 5}, {accepted.gatewayTicket[1], accepted.gatewayTicket[0]}};
    login.account.set(account);
    login.password.set(password);
    const std::string first = ask(login);
    // RC5 covers sending only up to the gateway's first reply. After a "1,12" the character list,
    // or the code sent in its place, follows as a second message.
    m_client.m_bRC5Send = false;
    return first == "1,12" ? hear() : first;
  }

  // The comma drops the result of logIn, so a failed login shows only in what the gateway answers.
  std::string arrive(const char* account) { return logIn(account), showTicket(account); }

  std::string create(const char* name, uint16_t country = 1) {
    stCreateCharUserCmd request{{24, 2}, {}, 1, 1, 0, country, 1};
    request.name.set(name);
    return ask(request);
  }

  // Selects the first slot and joins the two replies, giving "2,1 2,2" on success.
  std::string enter() {
    const std::string first = ask(stSelectCharUserCmd{{24, 3}, 0});
    return first + " " + hear();
  }

  // Skips other messages of the game. Returns `kind`, or the refusal or end of connection that came instead.
  std::string await(const std::string& kind) {
    // Kinds such as "5,70" start with a digit and are skipped, while "code 6", "closed", "silence"
    // or "unsaved" start with a letter and end the loop. A message that never comes therefore
    // cannot hang a test.
    std::string heard = hear();
    while (heard != kind && std::isdigit(heard.front())) heard = hear();
    return heard;
  }

  void say(const auto& record) { m_client.Send(withId(record)); }

  // Besides showing that the player is still in the game, the answer tells that the realm has got
  // past what this client sent before.
  std::string ping() {
    say(Ping{});
    return await("2,4");
  }

  // Public so that a test can spoil the ticket between logIn and showTicket.
  stLoginAcceptUserCmd accepted{};

 private:
  static std::string textOf(const Message& message) {
    return {message.bytes().begin(), message.bytes().end()};
  }

  uint16_t m_loginPort;
  CGameClient m_client{2, 2, 65536, 8192, 1};
};

using RealmGame = RealmFixture;

TEST_F(RealmGame, TheFirstPasswordIsKeptAndNotStoredInClear) {
  EXPECT_EQ(Visitor(servers->loginPort()).logIn("an"), "1,4");
  restart();
  EXPECT_EQ(folder.read("home/accounts.xml").find("secret"), std::string::npos);
  Visitor visitor(servers->loginPort());
  EXPECT_EQ(visitor.logIn("an", "guess"), "code 4");
  EXPECT_EQ(visitor.logIn("an"), "1,4");
  // Afterwards the next login sets the password anew: "another" is accepted, and the former
  // "secret" gets code 4.
  tell("forget-password an");
  EXPECT_EQ(visitor.logIn("an", "another"), "1,4");
  EXPECT_EQ(visitor.logIn("an"), "code 4");
  EXPECT_THROW(tell("forget-password binh"), std::runtime_error);
  visitor.connect(servers->loginPort(), settings().connectionKey, false);
  EXPECT_EQ(visitor.ask(stLoginHelloUserCmd{{1, 1}, 0, 1998}), "code 1");
}

TEST_F(RealmGame, ATicketIsValidOnceAndOnlyForItsAccount) {
  Visitor visitor(servers->loginPort());
  // Code 13 is the answer to a good ticket when the account has no characters yet.
  EXPECT_EQ(visitor.arrive("an"), "code 13");
  EXPECT_EQ(visitor.showTicket("an"), "closed");
  // Each wrong attempt below starts from a fresh login, so that a refusal cannot come from a
  // ticket already used. A known ticket with the wrong account or password gets code 4; an unknown
  // one ends the connection.
  visitor.logIn("binh");
  EXPECT_EQ(visitor.showTicket("an"), "code 4");
  visitor.logIn("binh");
  EXPECT_EQ(visitor.showTicket("binh", "guess"), "code 4");
  visitor.logIn("binh");
  ++visitor.accepted.gatewayTicket[1];
  EXPECT_EQ(visitor.showTicket("binh"), "closed");
  visitor.connect(visitor.accepted.gatewayPort, settings().gatewayKey, true);
  EXPECT_EQ(visitor.create("Lẻn"), "closed");  // without any
}

TEST_F(RealmGame, CharactersAreCheckedCreatedKeptAndDeleted) {
  {
    Visitor visitor(servers->loginPort());
    visitor.arrive("an");
    EXPECT_EQ(visitor.create("Lâm"), "[Lâm, Thanh Vân]");
    // The answers are 0 for a free name, 1 for one that is taken or reserved and 2 for one that is
    // malformed, such as a single letter, a name with a space or an empty one.
    const std::pair<const char*, const char*> names[] = {
        {"Hạ", "name 0"},      {"Lâm", "name 1"}, {"Ạ", "name 2"},
        {"a b", "name 2"},     {"", "name 2"},    {"TrầnPhong", "name 1"},  // the head of a sample guild
        {"HùngAnh", "name 1"},                                              // a general
        {"LýThông", "name 1"}};  // on the black list of the prepared characters
    for (const auto& [name, answer] : names) {
      stCheckCharNameUserCmd request{{24, 5}};
      request.name.set(name);
      EXPECT_EQ(visitor.ask(request), answer) << name;
    }
    EXPECT_EQ(visitor.create("Lâm"), "code 12");
    // Country 6 is refused, while country 2 is accepted and fills the second slot. One more
    // character after that is refused too.
    EXPECT_EQ(visitor.create("Hạ", 6), "code 0");
    EXPECT_EQ(visitor.create("Hạ", 2), "[Lâm, Thanh Vân][Hạ, Xích Hà]");
    EXPECT_EQ(visitor.create("Third"), "code 0");
  }
  restart();
  Visitor visitor(servers->loginPort());
  EXPECT_EQ(visitor.arrive("an"), "[Lâm, Thanh Vân][Hạ, Xích Hà]");
  // Slots count from 0, so 2 is past the end of a list of two. Deleting slot 0 moves the next
  // character up, which is why the same request then deletes the second one and leaves the list
  // empty.
  EXPECT_EQ(visitor.ask(stDeleteCharUserCmd{{24, 4}, 2}), "code 0");
  EXPECT_EQ(visitor.ask(stDeleteCharUserCmd{{24, 4}, 0}), "[Hạ, Xích Hà]");
  EXPECT_EQ(visitor.ask(stDeleteCharUserCmd{{24, 4}, 0}), "code 13");
  EXPECT_EQ(visitor.ask(stSelectCharUserCmd{{24, 3}, 0}), "code 0");
}

TEST_F(RealmGame, ADamagedFileCanBeReplacedByTheCopyOfTheLastStart) {
  tell("character an Lâm");
  // The .old copy is made at a start, so one more start is needed after creating the character for
  // the copy to contain it.
  restart();
  servers.reset();
  const std::string file = folder.path() + "home/accounts.xml";
  // Two failed starts in a row must both leave the .old copy alone; otherwise the rename below
  // would bring back the damaged text.
  for (int start = 0; start < 2; ++start) {
    realm::writeFile(file, "<accounts");
    EXPECT_THROW(restart(), std::runtime_error);
  }
  realm::fs::rename(file + ".old", file);
  restart();
  EXPECT_EQ(Visitor(servers->loginPort()).arrive("an"), "[Lâm, Thanh Vân]");
}

TEST_F(RealmGame, WhenAFileCannotBeWrittenPlayersAreToldAndStay) {
  tell("character an Lâm");
  Visitor first(servers->loginPort()), second(servers->loginPort());
  first.arrive("an");
  first.enter();
  EXPECT_EQ(first.ping(), "2,4");
  const std::string home = folder.path() + "home/";
  // A directory of that name makes writing the file fail while the realm keeps running.
  realm::fs::create_directory(home + "accounts.xml.new");  // where the new text is written first
  // Removed so that finding it later proves it was written again after this point, although
  // accounts.xml could not be.
  realm::fs::remove(home + "older-accounts.xml");
  second.arrive("binh");
  // Creation succeeds in memory even though saving fails. The notice reaches the other player, and
  // the character gets to disk once the obstacle is gone.
  EXPECT_EQ(second.create("Hạ"), "[Hạ, Thanh Vân]");
  EXPECT_EQ(first.await("unsaved"), "unsaved");
  EXPECT_EQ(first.ping(), "2,4");
  EXPECT_TRUE(realm::fs::exists(home + "older-accounts.xml"));
  realm::fs::remove(home + "accounts.xml.new");
  restart();
  EXPECT_EQ(Visitor(servers->loginPort()).arrive("binh"), "[Hạ, Thanh Vân]");
}

TEST_F(RealmGame, TwoPlayAtOnceButOneAccountOnlyOnce) {
  tell("character an Lâm");
  tell("character binh Hạ");
  Visitor first(servers->loginPort()), second(servers->loginPort()), twin(servers->loginPort());
  first.logIn("an");
  second.logIn("binh");
  // Both tickets are open at once and are used in the opposite order of the logins, so neither may
  // replace the other.
  EXPECT_EQ(second.showTicket("binh"), "[Hạ, Thanh Vân]");
  EXPECT_EQ(first.showTicket("an"), "[Lâm, Thanh Vân]");
  EXPECT_EQ(first.enter(), "2,1 2,2");
  EXPECT_EQ(second.enter(), "2,1 2,2");
  EXPECT_EQ(tell("count playing"), "2");

  EXPECT_EQ(twin.arrive("an"), "[Lâm, Thanh Vân]");
  // The newcomer wins: the earlier connection of the same account gets code 6, while the other
  // player goes on undisturbed.
  EXPECT_EQ(first.ping(), "code 6");
  EXPECT_EQ(twin.enter(), "2,1 2,2");
  EXPECT_EQ(second.ping(), "2,4");
  tell("drop");
  EXPECT_EQ(second.ping(), "closed");
  EXPECT_EQ(tell("count playing"), "0");
}

TEST_F(RealmGame, AnEnteringClientGetsItsMessagesInOrder) {
  Visitor visitor(servers->loginPort());
  visitor.logIn("beginner", "demo");
  ASSERT_EQ(visitor.showTicket("beginner", "demo"), "[TiểuLong, Thanh Vân]");
  visitor.enter();
  std::string heard, last;
  // Runs of the same kind count once, so "5,10 5,10 4,41" is recorded as "5,10 4,41" and the
  // number of repeats does not matter. Silence or a closed connection also ends the loop, and the
  // comparison then fails.
  while (last != "14,1" && last != "silence" && last != "closed")
    if (const std::string kind = visitor.hear(); std::exchange(last, kind) != kind) heard += kind + " ";
  EXPECT_EQ(heard, "3,28 3,1 4,30 5,10 4,41 4,13 4,12 3,255 14,1 ");
}

TEST_F(RealmGame, ClientsSeeEachOtherComeWalkAndLeave) {
  Visitor first(servers->loginPort()), second(servers->loginPort());
  const auto enter = [&](Visitor& visitor, const std::string& name) {
    tell("character " + name + " " + name);
    tell("place " + name + " dongjiao start");  // no bots are there
    visitor.arrive(name.c_str());
    visitor.enter();
    visitor.say(MapLoaded{});
  };
  enter(first, "an");
  enter(second, "binh");
  EXPECT_EQ(first.await("5,70"), "5,70");
  EXPECT_EQ(second.await("5,70"), "5,70");
  second.say(MoveRequest{.kind = MoveKind::Run, .x = 29, .y = 63});
  EXPECT_EQ(first.await("6,2"), "6,2");
  second.say(LogoutRequest{});
  EXPECT_EQ(first.await("5,11"), "5,11");

  first.say(EmptyMessage<Command::Move, 250>{});
  // The ping's answer comes after the unknown message has been handled, so the count read next is
  // settled.
  first.ping();
  EXPECT_EQ(tell("count unhandled") + " " + tell("unhandled"), "1 6/250");
  restart();
  // The position reached by the run was saved, and it outlives both the logout and the restart.
  EXPECT_EQ(tell("where binh"), "dongjiao 29 63");
}

TEST_F(RealmGame, InjectsFaultsAtLoginServerAndGateway) {
  const struct {
    const char *fault, *atLogin, *atGateway;
  } cases[] = {
      {"refuse 9", "code 9", "code 9"},
      {"cut", "closed", "closed"},
      {"slow 50", "1,4", "code 13"},
      {"flood 3", "255,255", "255,255"},
  };
  Visitor visitor(servers->loginPort());
  for (const auto& one : cases) {
    // "times 1" spends the login fault on the first logIn. The login inside arrive then passes and
    // the ticket meets the gateway's fault.
    tell("login " + std::string(one.fault) + " times 1");
    tell("gateway " + std::string(one.fault));
    EXPECT_EQ(visitor.logIn(one.fault), one.atLogin);
    EXPECT_EQ(visitor.arrive(one.fault), one.atGateway);
  }
  // Two counts joined as text, not a sum: four cases with two logins each make "8", and four
  // visits to the gateway make "4".
  EXPECT_EQ(tell("count login") + tell("count gateway"), "84");
  tell("maintenance on");
  EXPECT_EQ(visitor.logIn("an"), "code 8");
}

TEST_F(RealmGame, ClientsNoticeAtOnceThatItHasStopped) {
  Visitor visitor(servers->loginPort());
  visitor.arrive("an");
  servers->stop();
  EXPECT_EQ(visitor.hear(), "closed");
}

TEST_F(RealmGame, AListenerCanBeClosedOrStalledAndOpensAgain) {
  Visitor visitor(servers->loginPort());
  tell("login-listener closed");
  EXPECT_EQ(visitor.logIn("an"), "no server");
  tell("login-listener stalled");
  // Connecting blocks while the listener is stalled, hence the second thread. The future waits for
  // that thread when destroyed, so "behave" has to come before the test ends.
  auto hanging = std::async(std::launch::async, [&] { return realm::Socket::to(servers->loginPort()); });
  EXPECT_EQ(hanging.wait_for(std::chrono::milliseconds(200)), std::future_status::timeout);
  tell("behave");
  EXPECT_EQ(visitor.logIn("an"), "1,4");
}

}  // namespace
