#pragma once
#include <atomic>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

class CGameClient;

// Connects a client, which may take 5 s, while the picture goes on. The client must live as long as the
// program.
class Connecting {
 public:
  Connecting(CGameClient&, const std::string& address, uint16_t port);
  ~Connecting();  // a connection that nobody asked for any more is closed
  Connecting(const Connecting&) = delete;
  std::optional<bool> connected();  // null: not known yet

 private:
  struct Attempt;
  std::shared_ptr<Attempt> m_attempt;
};
