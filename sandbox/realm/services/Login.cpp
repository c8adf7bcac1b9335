// The login, from the first hello at the login server until the gateway knows the account.
#include <cstring>

#include "protocol/Login.h"
#include "sandbox/realm/Service.h"

namespace realm {
namespace {

// Counted from the answer to the login server's request. checkTicket refuses a ticket presented
// later than that.
constexpr std::chrono::minutes kTicketLife{1};

void greetLoginServer(World&, Session& session, const stLoginHelloUserCmd& hello) {
  if (hello.version != stLoginHelloUserCmd::kLoginServer) return session.reject(kWrongVersion);
  session.stage = Stage::LoggingIn;
}

// Without a valid ticket the gateway has no key with which to encrypt an error message.
void greetGateway(World&, Session& session, const stLoginHelloUserCmd& hello) {
  if (hello.version != stLoginHelloUserCmd::kGateway) return session.connection.close();
  session.stage = Stage::ShowingTicket;
}

// Compares accounts, so the caller must have set own.account first. The session itself is left out
// by address, since it matches its own account too.
void endOtherSessions(World& world, const Session& own) {
  for (Session& other : world.sessions)
    if (&other != &own && other.account == own.account && other.connection.isOpen()) other.reject(kInUse);
}

// The key is a run of the message's random bytes. It must not overlap the byte that holds its offset.
void handOver(World& world, Session& session, Account& account) {
  constexpr size_t kArea = offsetof(stLoginAcceptUserCmd, keyArea);
  constexpr size_t kWhere = offsetof(stLoginAcceptUserCmd, keyOffset);
  std::string bytes = randomBytes(sizeof(stLoginAcceptUserCmd));
  // The offset is a single byte, so the key starts 0 to 255 bytes into the area.
  size_t at = kArea + static_cast<uint8_t>(bytes[kWhere]);
  // A key that would run past the message, or cover the offset byte that is rewritten below, moves
  // to the start of the area. If the key has 8 bytes and the offset byte lies at kArea + 10,
  // offsets 3 to 10 are the ones that would cover it.
  if (at + sizeof(DesKey) > bytes.size() || (at <= kWhere && kWhere < at + sizeof(DesKey))) at = kArea;

  Ticket ticket{&account, {}, Clock::now() + kTicketLife};
  std::memcpy(ticket.key.data(), &bytes[at], sizeof(DesKey));
  stLoginAcceptUserCmd accept;
  // Fills the whole message with the random bytes, so the real fields have to be set after it.
  // What isn't set stays random, and that includes gatewayTicket[1], the half of the ticket that
  // can't be derived from the account.
  std::memcpy(&accept, bytes.data(), sizeof accept);
  accept.head = {};
  accept.gatewayTicket[0] = account.id;
  accept.gatewayAddress.set(kHost);
  accept.gatewayPort = world.gatewayPort;
  accept.keyOffset = static_cast<uint8_t>(at - kArea);

  // checkTicket removes just the tickets that are presented. Those that nobody redeems would pile
  // up without this.
  std::erase_if(world.tickets, [](const auto& old) { return old.second.ends < Clock::now(); });
  world.tickets[{account.id, uint32_t{accept.gatewayTicket[1]}}] = ticket;
  session.send(accept);
}

void logIn(World& world, Session& session, const stLoginRequestUserCmd& request) {
  if (session.underMaintenance) return session.reject(kStarting);
  Account* const account = world.accounts.logIn(request.account.text(), request.password.text());
  if (!account) return session.reject(kWrongPassword);
  world.saveSoon();  // it may be new
  handOver(world, session, *account);
}

// Taking the ticket out of the map makes it good for one attempt, even if the password then turns
// out wrong. The client sends the two halves in reverse: an accept message with {7, 99} is stored
// under {7, 99}, and the login must carry {99, 7}.
void checkTicket(World& world, Session& session, const stGatewayLoginUserCmd& login) {
  const auto found =
      world.tickets.extract({uint32_t{login.gatewayTicket[1]}, uint32_t{login.gatewayTicket[0]}});
  if (!found || found.mapped().ends < Clock::now()) return session.connection.close();
  const Ticket& ticket = found.mapped();
  // Comes before the password check so that a rejection can already use the key the client was
  // given.
  session.switchTo(ticket.key);
  // The name must lead to the account the ticket was issued for, so a ticket can't be used to
  // enter another account.
  if (world.accounts.find(login.account.text()) != ticket.account ||
      !ticket.account->hasPassword(login.password.text()))
    session.reject(kWrongPassword);
}

// If the account is in use, perhaps by a session whose line is dead, that one ends.
void admit(World& world, Session& session, const stGatewayLoginUserCmd& login) {
  // Must come before endOtherSessions, which looks for sessions with this same account.
  session.account = world.accounts.find(login.account.text());
  session.stage = Stage::Choosing;
  endOtherSessions(world, session);
  events::admitted(world, session);
}

void logOut(Player& player, const LogoutRequest&) { player.session->connection.close(); }

void expel(Arguments& words) {
  const Player& player = words.player();
  // A player can exist without a session, and then there is no connection to end.
  if (!player.session) throw std::runtime_error("That character isn't in the game");
  player.session->reject(kInUse);
}

// The same hello message has two routes; the stage of the session decides which greeting handles
// it.
const Service kLogin{
    on<stLoginHelloUserCmd>(Stage::AtLoginServer, "hello", greetLoginServer),
    on<stLoginRequestUserCmd>(Stage::LoggingIn, "login", logIn),
    on<stLoginHelloUserCmd>(Stage::AtGateway, "gateway-hello", greetGateway),
    addRoute({.id = stGatewayLoginUserCmd::kId,
              .stage = Stage::ShowingTicket,
              .step = "gateway",
              .minimumSize = sizeof(stGatewayLoginUserCmd),
              .beforeGame = reading<stGatewayLoginUserCmd, World, Session>(admit),
              .check = reading<stGatewayLoginUserCmd, World, Session>(checkTicket)}),
    on<LogoutRequest>("logout", logOut),
    command("expel", expel),
    command("forget-password",
            [](Arguments& words) {
              words.world.accounts.forgetPassword(words.word());
              words.world.saveSoon();
            }),
};

}  // namespace
}  // namespace realm
