/*
 * Sends system texts to players as chat lines whose code selects the way they are shown. The
 * helpers for the various kinds all go through sendNotice. A notice for a character who isn't in
 * the game is saved with the character and shown in a box after the next entry.
 */
#include "sandbox/realm/world/Notices.h"

#include "protocol/Chat.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/world/Maps.h"

namespace realm {
namespace {

constexpr uint32_t kPlainLine = 1, kRedToast = 11, kGain = 12, kBox = 19, kToast = 31;

void sendNotice(Player& player, uint32_t kind, std::string_view text) {
  player.send(buildChatLine({.type = ChatType::System, .code = kind}, "", text));
}

// The first line also makes the client create its chat window.
void greet(Player& player) {
  systemLine(player, "Chào mừng " + player.name() + " đến với " + mapOf(player).displayName + "!");
}

constexpr Saved<std::vector<std::string>> kMissed{"missed-notices"};  // while the character was away

// In boxes, which wait for the map and for each other.
void sendMissed(Player& player) {
  // The exchange empties the saved list as it is read, so a notice isn't shown again at the
  // following entry.
  for (const std::string& text : std::exchange(kMissed.of(player), {})) sendNotice(player, kBox, text);
}

// notice NAME KIND TEXT
void sendByCommand(Arguments& words) {
  // The words are consumed in order, so name and kind must be read before the rest is taken as
  // text.
  Player& player = words.player();
  const int kind = words.number();
  sendNotice(player, kind, words.rest());
}

const Service kNotices{when(events::entered, greet, entry::Ready + 1), when(events::entered, sendMissed),
                       command("notice", sendByCommand)};

}  // namespace

void systemLine(Player& player, std::string_view text) { sendNotice(player, kPlainLine, text); }

void gainLine(Player& player, std::string_view text) { sendNotice(player, kGain, text); }

void notice(Player& player, std::string_view text) { sendNotice(player, kToast, text); }

// A player in the game sees the text at once, while for a known character who is away it joins the
// saved list. A name that belongs to nobody is passed over silently.
void notice(World& world, const std::string& name, const std::string& text) {
  if (Player* const player = world.findPlayer(name))
    notice(*player, text);
  else if (Character* const character = world.accounts.findCharacter(name))
    kMissed.of(*character).push_back(text);
}

bool refuse(Player& player, std::string_view text) {
  sendNotice(player, kRedToast, text);
  return false;
}

}  // namespace realm
