#pragma once
// What the services of countries, wars and armies share.
#include "protocol/MessageBuilder.h"
#include "sandbox/realm/world/Notices.h"

namespace realm {

inline bool isKing(const Player& player) { return player.character.title.ends_with("Quốc vương"); }

// Tells the player if not.
inline bool checkKing(Player& player) {
  return isKing(player) || refuse(player, "Bạn không phải Quốc vương.");
}

// The record with its `count` set, followed by the rows.
template <class List, class Row>
MessageBuilder listOf(List head, const std::vector<Row>& rows) {
  head.count = static_cast<decltype(head.count)>(rows.size());
  MessageBuilder message(head);
  message.addAll(rows);
  return message;
}

}  // namespace realm
