#pragma once
// The part of the game connection that the login uses. Main thread.
#include <array>
#include <cstdint>
#include <optional>
#include <string>

#include "net/Message.h"

class LoginConnection {
 public:
  using DesKey = std::array<uint8_t, 8>;

  virtual ~LoginConnection() = default;

  // Both close the previous connection and return at once. `connected` gives the result, or nullopt while the
  // attempt is running, which may take 5 s.
  virtual void connectToLoginServer(const std::string& address, uint16_t port) = 0;
  virtual void connectToGateway(const std::string& address, uint16_t port, const DesKey&) = 0;
  virtual std::optional<bool> connected() = 0;

  virtual bool isOpen() const = 0;  // false once the peer has closed
  virtual void stop() = 0;          // also discards received messages

  virtual bool send(const void* record, size_t length) = 0;
  virtual void sendWithGatewayKey() = 0;  // switches sending from RC5 to the DES key of connectToGateway
  virtual Message take() = 0;             // the next message, valid until the next call; length 0: none

  template <class Record>
  bool send(const Record& record) {
    return send(&record, sizeof record);
  }
};

LoginConnection& gameConnection();  // wraps the client's shared connection
