#pragma once
// What logging in needs of the game connection. Main thread.
#include <array>
#include <cstdint>
#include <optional>
#include <string>

#include "net/Message.h"

class LoginConnection {
 public:
  using DesKey = std::array<uint8_t, 8>;

  virtual ~LoginConnection() = default;

  // Both end the former connection and return at once; what comes of them is told by `connected`, which
  // answers nothing while it isn't known. That may take 5 s.
  virtual void connectToLoginServer(const std::string& address, uint16_t port) = 0;
  virtual void connectToGateway(const std::string& address, uint16_t port, const DesKey&) = 0;
  virtual std::optional<bool> connected() = 0;

  virtual bool isOpen() const = 0;  // false once the peer has closed
  virtual void stop() = 0;          // also forgets what has come

  virtual bool send(const void* record, size_t length) = 0;
  virtual void sendWithGatewayKey() = 0;  // from now on; before, the built-in one holds
  virtual Message take() = 0;             // the next message, until the next call; of length 0: none

  template <class Record>
  bool send(const Record& record) {
    return send(&record, sizeof record);
  }
};

LoginConnection& gameConnection();  // over the one connection of the client
