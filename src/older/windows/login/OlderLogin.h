#pragma once
// The steps of the older login that need no pictures. The login scenes and the reconnect of `KuiWarnInfo`
// share them. Main thread.
#include <functional>
#include <optional>
#include <string>

#include "net/CGameClient.h"
#include "net/Connecting.h"
#include "protocol/older/Login.h"

namespace olderLogin {

inline constexpr uint16_t kAccountPort = 56722;
inline constexpr uint32_t kLoginKind = 5 << 16, kKindBits = 0xFF0000;  // of AccountLogin::type

// ---- The account server

void startReading(CGameClient&);  // after connecting
void closeAccountServer();
bool isAccountServerLost();  // it was connected, and the other side has closed the connection

// Its next messages, without those that no login knows.
void eachAccountMessage(const std::function<void(const Message&)>& take);

// What was chosen is kept with every bit inverted, so that it doesn't lie in the memory as text.
void SetAccountPassword(const std::string& account, const std::string& digest);
struct KeptAccount {
  std::string name, digest;
};
KeptAccount GetAccountPassword();
void ClearAccountPassword();  // the name stays, for the next login

std::string digestOf(const std::string& password);
bool logIn(const std::string& account, const std::string& digest);  // false: nothing was sent
bool isForThisLogin(const AccountReply&);
const char* refusalOf(uint32_t result, const char* other);  // the key of its text; `other`: of an unknown one
bool ProcessRoleListResponse(const Message&);  // into m_RoleList; false: another or a broken message
bool enterWith(const std::string& role);
void rememberRole(int role);  // of m_RoleList: a reconnect enters with it

// ---- The game server

void closeGameServer();
void feedWorld();  // with what the game server has sent; an order to switch servers is dropped

// From the account server's notice to the login at the game server.
class HandOver {
 public:
  enum Result { Entered, Refused, ForAnother, Unreachable, NotSent };
  // nullopt: connecting; `update` has the result. The name of a new character may have been corrected.
  std::optional<Result> begin(const GameServerNotice&, bool isNewRole = false);
  std::optional<Result> update();
  void giveUp() { m_connecting.reset(); }
  bool isConnecting() const { return m_connecting.has_value(); }  // the account server may hang up now

 private:
  std::optional<Connecting> m_connecting;
  GameServerTicket m_ticket{};
};

}  // namespace olderLogin
