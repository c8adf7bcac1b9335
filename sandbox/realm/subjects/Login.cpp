// From the first hello at the login server until the gateway knows the account.
#include <cstring>

#include "protocol/Login.h"
#include "sandbox/realm/Subject.h"

namespace realm {
namespace {

constexpr std::chrono::minutes kTicketLife{1};

void greetLoginServer(World&, Session& session, const stLoginHelloUserCmd& hello) {
  if (hello.version != stLoginHelloUserCmd::kLoginServer) return session.turnAway(kWrongVersion);
  session.stage = Stage::LoggingIn;
}

// Without the ticket the gateway doesn't know the key in which it could say what is wrong.
void greetGateway(World&, Session& session, const stLoginHelloUserCmd& hello) {
  if (hello.version != stLoginHelloUserCmd::kGateway) return session.line.close();
  session.stage = Stage::ShowingTicket;
}

// True: there was such a session.
bool endOtherSessions(World& world, const Account& account, const Session& own) {
  bool found = false;
  for (Session& other : world.sessions) {
    if (&other == &own || other.account != &account || !other.line.isOpen()) continue;
    other.turnAway(kInUse);
    found = true;
  }
  return found;
}

// The key lies among random bytes, anywhere but on the byte that says where.
void handOver(World& world, Session& session, Account& account) {
  constexpr size_t kArea = offsetof(stLoginAcceptUserCmd, keyArea);
  constexpr size_t kWhere = offsetof(stLoginAcceptUserCmd, keyOffset);
  std::string bytes = randomBytes(sizeof(stLoginAcceptUserCmd));
  size_t at = kArea + static_cast<uint8_t>(bytes[kWhere]);
  if (at + sizeof(DesKey) > bytes.size() || (at <= kWhere && kWhere < at + sizeof(DesKey))) at = kArea;

  Ticket ticket{&account, {}, Clock::now() + kTicketLife};
  std::memcpy(ticket.key.data(), &bytes[at], sizeof(DesKey));
  stLoginAcceptUserCmd accept;
  std::memcpy(&accept, bytes.data(), sizeof accept);
  accept.head = {1, 4};
  accept.gatewayTicket[0] = account.id;
  accept.gatewayAddress.set(kHost);
  accept.gatewayPort = world.gatewayPort;
  accept.keyOffset = static_cast<uint8_t>(at - kArea);

  std::erase_if(world.tickets, [](const auto& old) { return old.second.ends < Clock::now(); });
  world.tickets[{account.id, uint32_t{accept.gatewayTicket[1]}}] = ticket;
  session.send(accept);
}

// Who finds the account in use drives the other one out, and gets in at the next try.
void logIn(World& world, Session& session, const stLoginRequestUserCmd& request) {
  if (session.underMaintenance) return session.turnAway(kStarting);
  Account* const account = world.accounts.logIn(request.account.text(), request.password.text());
  if (!account) return session.turnAway(kWrongPassword);
  if (endOtherSessions(world, *account, session)) return session.turnAway(kInUse);
  handOver(world, session, *account);
}

void checkTicket(World& world, Session& session, const stGatewayLoginUserCmd& login) {
  const auto found =
      world.tickets.extract({uint32_t{login.gatewayTicket[1]}, uint32_t{login.gatewayTicket[0]}});
  if (!found || found.mapped().ends < Clock::now()) return session.line.close();
  const Ticket& ticket = found.mapped();
  session.switchTo(ticket.key);
  if (world.accounts.find(login.account.text()) != ticket.account ||
      !ticket.account->hasPassword(login.password.text()))
    session.turnAway(kWrongPassword);
}

void admit(World& world, Session& session, const stGatewayLoginUserCmd& login) {
  session.account = world.accounts.find(login.account.text());
  session.stage = Stage::Choosing;
  endOtherSessions(world, *session.account, session);
  announce(&Subject::Parts::admitted, world, session);
}

void logOut(World&, Session& session, const stNullUserCmd&) { session.line.close(); }

const Subject kLogin{{
    .handlers =
        {
            on(1, 1, Stage::AtLoginServer, "hello", greetLoginServer),
            on(1, 2, Stage::LoggingIn, "login", logIn),
            on(1, 1, Stage::AtGateway, "gateway-hello", greetGateway),
            {1, 5, Stage::ShowingTicket, "gateway", reading(admit), reading(checkTicket)},
            on(1, 10, Stage::Playing, "logout", logOut),
        },
}};

}  // namespace
}  // namespace realm
