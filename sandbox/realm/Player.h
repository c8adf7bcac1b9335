#pragma once
#include <functional>
#include <set>

#include "protocol/MessageBuilder.h"
#include "sandbox/realm/Figure.h"
#include "sandbox/realm/Session.h"

namespace realm {

// The bytes of a record with its id filled in, or those of a MessageBuilder.
template <class Record>
std::string messageBytes(const Record& record) {
  return bytesOf(withId(record));
}
inline std::string messageBytes(const MessageBuilder& builder) { return builder.bytes(); }

// A character in the game, played by a client or by the realm (a bot). To change a character that is not in
// the game, make a temporary Player for it: what is sent to that one is dropped.
class Player : public Figure {
 public:
  Player(World&, Character&);
  ~Player() { store(); }
  void store() const;  // copies place, HP and MP into the character

  const std::string& name() const { return character.name; }
  bool isOnline() const { return session || isBot; }

  // Each takes a record or a MessageBuilder.
  void send(const auto& message) { sendBytes(messageBytes(message)); }
  void request(const auto& message) { requestBytes(messageBytes(message)); }  // as if the client had sent it
  void sendBytes(const std::string& message);
  void requestBytes(const std::string& message);

  // The function isn't called if the player has left by then.
  void after(Clock::duration delay, std::function<void(Player&)>);

  Character& character;
  Session* session = nullptr;  // null for bots
  bool isBot = false;
  bool hasLoadedMap = false;
  int mp = 0;
  std::set<uint32_t> inSight;  // the ids of the players, NPCs and ground items that the client knows
};

}  // namespace realm
