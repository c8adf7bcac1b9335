/*
 * Reads a command's words from one stream, each call taking up where the last one stopped, and
 * turns names into players.
 */
#include "sandbox/realm/Arguments.h"

#include <iomanip>

#include "sandbox/realm/older/OlderWorld.h"

namespace realm {

std::string Arguments::word() {
  std::string value;
  if (!(m_words >> std::quoted(value))) throw std::runtime_error("A word is missing.");
  return value;
}

int Arguments::number() {
  int value = 0;
  if (!(m_words >> value)) throw std::runtime_error("A number is missing.");
  return value;
}

std::string Arguments::rest() {
  std::string value;
  std::getline(m_words >> std::ws, value);
  return value;
}

// A player in the game comes first, as that object has the current values. Otherwise a Player is
// built around the saved character. Since m_offline is a list, the reference survives further
// calls, but not these Arguments.
Player& Arguments::player() {
  const std::string name = word();
  if (Player* const online = world.findPlayer(name)) return *online;
  Character* const character = world.accounts.findCharacter(name);
  if (!character) throw std::runtime_error("There is no character " + name);
  return m_offline.emplace_back(world, *character);
}

OlderPlayer& Arguments::olderPlayer() {
  const std::string name = word();
  OlderPlayer* const found = world.older->findPlayer(name);
  if (!found) throw std::runtime_error(name + " is not in the older game");
  return *found;
}

}  // namespace realm
