/*
 * Lets characters enter and leave the game, finds them, passes bytes to those who see a figure,
 * and runs timers. A Player lives in the list from enter() to leave(), and its session points back
 * to it for that time.
 */
#include "sandbox/realm/World.h"

#include "sandbox/realm/Events.h"

namespace realm {

Player& World::enter(Character& character, Session* session) {
  // A character is in the game once at most, so an earlier player leaves first.
  if (Player* const previous = findPlayer(character.id)) leave(*previous);
  Player& player = players.emplace_back(*this, character);
  player.session = session;
  player.isBot = !session;
  if (session) session->player = &player;
  if (habits.entryOrder)
    events::entered.backwards(player);
  else
    events::entered(player);
  return player;
}

Character& createCharacter(World& world, Account& account, Character values, Preset preset) {
  Character& character = world.accounts.add(account, std::move(values));
  // Lives only for this call, so that services can equip the character; it never joins the list.
  Player player(world, character);
  events::created(player, preset);
  return character;
}

void World::leave(Player& player) {
  // Comes first, while handlers still find the player, the session and the timers in place.
  events::leaving(player);
  if (player.session) player.session->player = nullptr;
  std::erase_if(timers, [&](const auto& timer) { return timer.second.owner == &player; });
  players.remove_if([&](const Player& other) { return &other == &player; });
}

Player* World::findPlayer(uint32_t id) {
  const auto found = std::ranges::find(players, id, &Player::id);
  return found == players.end() ? nullptr : &*found;
}

Player* World::findPlayer(std::string_view name) {
  const auto found = std::ranges::find(players, name, &Player::name);
  return found == players.end() ? nullptr : &*found;
}

void World::broadcast(uint32_t id, bool includingSelf, const std::string& message) {
  for (Player& player : players)
    if (player.id == id ? includingSelf : player.inSight.contains(id)) player.sendBytes(message);
}

void World::after(Clock::duration delay, std::function<void()> function) {
  timers.emplace(Clock::now() + delay, Timer{std::move(function)});
}

void World::runTimers() {
  // Taken out before it runs, so the function may itself add or remove timers.
  const Clock::time_point now = Clock::now();
  while (!timers.empty() && timers.begin()->first <= now) timers.extract(timers.begin()).mapped().function();
}

void World::save() {
  for (const Player& player : players) player.store();
  accounts.save();
}

}  // namespace realm
