#include "protocol/older/SendOlder.h"

#include "net/CGameClient.h"

namespace {

std::function<bool(std::string_view)> redirection;

}  // namespace

bool sendOlderBytes(std::string_view message) {
  if (redirection) return redirection(message);
  return canSendOlder() && g_pClient->SendPackToServer(message.data(), message.size());
}

// Not before the login, which must be the first message of a new connection.
bool canSendOlder() {
  return redirection || (m_bIsGameSevConnecting && g_pClient && g_pClient->m_bConnected);
}

void redirectOlder(std::function<bool(std::string_view)> sink) { redirection = std::move(sink); }
