#pragma once
// What the services of countries, cities, wars and armies share.
#include "protocol/MessageBuilder.h"
#include "sandbox/realm/Event.h"
#include "sandbox/realm/State.h"
#include "sandbox/realm/world/Countries.h"
#include "sandbox/realm/world/Notices.h"
#include "sandbox/realm/world/Talk.h"

namespace realm {

inline constexpr Unsaved<std::set<uint32_t>> kCountriesAtWar;

inline constexpr char kCityLordTitle[] = "Thành chủ";

inline bool isKing(const Player& player) { return player.character.title.ends_with("Quốc vương"); }

// Tells the player if not.
inline bool checkKing(Player& player) {
  return isKing(player) || refuse(player, "Bạn không phải Quốc vương.");
}

// The player, who leads no group, has changed its country.
namespace events {
inline constinit Event<Player&> countryChanged;
}

// Null for the player's own country and the neutral one.
const Country* rivalOf(const Player&, uint32_t countryId);
// Null, and the player is told, unless a king names a rival.
const Country* targetOfOrder(Player&, uint32_t countryId);

// The players in the game who can be given an office: those of the ruler's country who have no title. Bots
// come last.
std::vector<std::string> officeCandidates(const Player& ruler);
// Whether the office is vacant and that player still a candidate. Tells the ruler if not.
bool mayAppoint(Player& ruler, const std::string& holder, const std::string& name);
inline constexpr char kNoCandidates[] = "Hiện không còn ai đang rảnh.";
void offerToResign(Dialog&, const std::string& office, void (*resign)(Player&));
// A character keeps a title that it has, and loses only the named one. Unknown names are ignored.
void grantTitle(World&, const std::string& name, const std::string& title);
void revokeTitle(World&, const std::string& name, const std::string& title);

// The record with its `count` set, followed by the rows.
template <class List, class Row>
MessageBuilder listOf(List head, const std::vector<Row>& rows) {
  head.count = static_cast<decltype(head.count)>(rows.size());
  MessageBuilder message(head);
  message.addAll(rows);
  return message;
}

}  // namespace realm
