#pragma once
#include <array>
#include <optional>

#include "protocol/MessageId.h"
#include "protocol/older/OlderMessage.h"
#include "sandbox/realm/Accounts.h"
#include "sandbox/realm/Connection.h"
#include "sandbox/realm/FaultInjector.h"

namespace realm {

class Player;
class OlderPlayer;

using Rc5Key = std::array<uint8_t, 16>;
using DesKey = std::array<uint8_t, 8>;

// The progress of a client's login. Each handler accepts its message at one stage only.
enum class Stage {
  AtLoginServer,
  LoggingIn,
  AtGateway,
  ShowingTicket,
  Choosing,
  Playing,
  // The older game: at its account server before and after the login, then at its game server.
  OlderLogin,
  OlderChoosing,
  OlderTicket,
  OlderPlaying
};
inline bool isOlder(Stage stage) { return stage >= Stage::OlderLogin; }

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
      : connection(std::move(socket)), stage(first), m_key(key) {}

  // The next whole message with its padding, or an empty string. A broken frame closes the connection.
  std::string take();
  void switchTo(const DesKey& key) { m_desKey = key; }  // from the next frame on, both ways

  template <class Record>
    requires(!OlderRecord<Record>)
  void send(const Record& record) {
    sendBytes(bytesOf(withId(record)));
  }
  template <OlderRecord Record>
  void send(const Record& record, std::string_view rest = {}) {
    sendBytes(olderBytes(record, rest));
  }
  void sendBytes(const std::string& message);
  void refuse(uint8_t code);
  void reject(uint8_t code);  // refuses and closes the connection

  Connection connection;
  Stage stage;
  bool underMaintenance = false;       // of the server that the client connected to
  Account* account = nullptr;          // from Choosing on
  Player* player = nullptr;            // while Playing
  OlderPlayer* olderPlayer = nullptr;  // while OlderPlaying
  Fault fault;                         // applied to the messages that are sent now

 private:
  std::string cipher(std::string bytes, bool encipher) const;
  bool isLeftOut(const std::string& message);

  Rc5Key m_key;
  std::optional<DesKey> m_desKey;
};

}  // namespace realm
