#pragma once
#include <array>
#include <optional>

#include "sandbox/realm/Accounts.h"
#include "sandbox/realm/Line.h"
#include "sandbox/realm/Mischief.h"

namespace realm {

using Rc5Key = std::array<uint8_t, 16>;
using DesKey = std::array<uint8_t, 8>;

// How far a client has come. A message is understood at one stage only.
enum class Stage { AtLoginServer, LoggingIn, AtGateway, ShowingTicket, Choosing, Playing };

// The codes of message (1, 3).
enum Refusal : uint8_t {
  kFailed = 0,
  kWrongVersion = 1,
  kWrongPassword = 4,
  kInUse = 6,
  kStarting = 8,
  kNameTaken = 12,
  kNoCharacters = 13
};

// A client at the login server or the gateway.
class Session {
 public:
  Session(Socket socket, Stage first, const Rc5Key& key)
      : line(std::move(socket)), stage(first), m_key(key) {}

  std::string take();  // the next whole message, with its padding; empty: none. A broken frame ends the line
  void switchTo(const DesKey& key) { m_desKey = key; }  // from the next frame on, both ways

  template <class Record>
  void send(const Record& record) {
    sendBytes(bytesOf(record));
  }
  void sendBytes(const std::string& message);
  void refuse(uint8_t code);
  void turnAway(uint8_t code);  // and ends the line

  Line line;
  Stage stage;
  bool underMaintenance = false;  // the server at which it has arrived
  Account* account = nullptr;     // from Choosing on
  size_t slot = 0;                // of the character that plays
  Clock::time_point timeAsked;
  Deed deed;  // what befalls the messages that are sent now

 private:
  std::string cipher(std::string bytes, bool encipher) const;

  Rc5Key m_key;
  std::optional<DesKey> m_desKey;
};

}  // namespace realm
