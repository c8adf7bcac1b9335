#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

class CGameClient;

// Connects a client in the background, which may take 5 s, while frames keep running. The attempt may outlive
// this object, so the client is never deleted while the program connects with it. A new attempt of the same
// client waits until an abandoned one has ended.
class Connecting {
 public:
  Connecting(CGameClient&, const std::string& address, uint16_t port);
  ~Connecting();  // cancels the attempt, unless `connected` has returned its result
  Connecting(const Connecting&) = delete;
  Connecting& operator=(const Connecting&) = delete;

  std::optional<bool> connected();  // nullopt while the attempt is running
  void giveUp();                    // cancels the attempt and closes any connection that it opens

 private:
  struct Attempt;
  const std::shared_ptr<Attempt> m_attempt;
  bool m_resultReturned = false;
};
