#pragma once
#include <atomic>
#include <string>

#include "net/CGameClient.h"

// Redirects the account server's fixed port to the test's port.
class RedirectedClient : public CGameClient {
 public:
  explicit RedirectedClient(uint16_t port) : CGameClient(2, 2, 262144, 8192, 0), m_port(port) {}
  ~RedirectedClient() override { EndThreads(); }
  std::atomic<uint16_t> wantedPort{0};
  std::string wantedAddress;  // once it is connected

 private:
  int CreateConnectionSocket(const std::string& address, uint16_t port) override {
    wantedAddress = address;
    wantedPort = port;
    return CGameClient::CreateConnectionSocket("127.0.0.1", m_port);
  }
  const uint16_t m_port;
};
