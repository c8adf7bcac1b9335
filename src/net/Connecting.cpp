/*
 * Runs one connection attempt on a detached thread, or inside the constructor where threads aren't
 * allowed. The object and the thread share an Attempt, whose lock settles the race between a
 * result and a cancellation: whichever comes second sees the other and closes the unwanted
 * connection.
 */
#include "net/Connecting.h"

#include <mutex>
#include <thread>

#include "engine/base/Async.h"
#include "net/CGameClient.h"

struct Connecting::Attempt {
  explicit Attempt(CGameClient& client) : client(client) {}

  bool isWanted() {
    const std::lock_guard guard(lock);
    return wanted;
  }
  void closeUnwanted() {  // needs the lock
    if (wanted || !connected.value_or(false)) return;
    client.StopConnections();
    client.setBufferEmpty();
    connected = false;
  }

  CGameClient& client;
  std::mutex lock;
  bool wanted = true;
  std::optional<bool> connected;
};

Connecting::Connecting(CGameClient& client, const std::string& address, uint16_t port)
    : m_attempt(std::make_shared<Attempt>(client)) {
  auto connect = [address, port, attempt = m_attempt] {
    std::unique_lock turn(attempt->client.m_ConnectTurn);
    // Asked only when its turn has come, so an attempt abandoned while it waited doesn't connect
    // at all.
    const bool connected = attempt->isWanted() && attempt->client.FsGameServerConnectTo(address, port);
    const std::lock_guard guard(attempt->lock);
    attempt->connected = connected;
    attempt->closeUnwanted();
    turn.unlock();  // while the result is still locked: whoever learns it may delete the client
  };
  if (engine::areThreadsAllowed())
    std::thread(connect).detach();
  else
    connect();
}

Connecting::~Connecting() {
  if (!m_resultReturned) giveUp();
}

std::optional<bool> Connecting::connected() {
  const std::lock_guard guard(m_attempt->lock);
  m_resultReturned = m_attempt->connected.has_value();
  return m_attempt->connected;
}

void Connecting::giveUp() {
  const std::lock_guard guard(m_attempt->lock);
  m_attempt->wanted = false;
  m_attempt->closeUnwanted();
}
