#include "protocol/older/SendOlder.h"

#include "net/CGameClient.h"

namespace {

std::function<bool(std::string_view)> redirection;

}  // namespace

bool sendOlderBytes(std::string_view message) {
  if (redirection) return redirection(message);
  return g_pClient && g_pClient->SendPackToServer(message.data(), message.size());
}

bool canSendOlder() { return redirection || (g_pClient && g_pClient->m_bConnected); }

void redirectOlder(std::function<bool(std::string_view)> sink) { redirection = std::move(sink); }
