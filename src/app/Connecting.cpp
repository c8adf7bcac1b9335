/*
 * Runs the blocking connect on a detached thread while the owner polls for the result. Both hold
 * the shared Attempt, so it outlives whichever ends first.
 */
#include "app/Connecting.h"

#include <mutex>
#include <thread>

#include "net/CGameClient.h"

struct Connecting::Attempt {
  std::mutex lock;
  bool wanted = true;
  std::optional<bool> connected;
};

Connecting::Connecting(CGameClient& client, const std::string& address, uint16_t port)
    : m_attempt(std::make_shared<Attempt>()) {
  std::thread([&client, address, port, attempt = m_attempt] {
    const bool connected = client.FsGameServerConnectTo(address, port);
    const std::lock_guard guard(attempt->lock);
    attempt->connected = connected;
    // The lock makes this exclusive with the destructor: if the owner left first, the new
    // connection is closed here.
    if (connected && !attempt->wanted) client.StopConnections();
  }).detach();
}

Connecting::~Connecting() {
  const std::lock_guard guard(m_attempt->lock);
  m_attempt->wanted = false;
}

std::optional<bool> Connecting::connected() {
  const std::lock_guard guard(m_attempt->lock);
  return m_attempt->connected;
}
