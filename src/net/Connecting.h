#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

class CGameClient;

// Connects a client, which may take 5 s, while the picture goes on. The client must outlive the attempt,
// which may outlive this object.
class Connecting {
 public:
  Connecting(CGameClient&, const std::string& address, uint16_t port);
  ~Connecting();  // gives up, unless `connected` has told the outcome
  Connecting(const Connecting&) = delete;
  Connecting& operator=(const Connecting&) = delete;

  std::optional<bool> connected();  // nothing: the attempt still runs
  void giveUp();                    // what it has opened, or still opens, is closed: it ends as failed

 private:
  struct Attempt;
  const std::shared_ptr<Attempt> m_attempt;
  bool m_told = false;
};
