/*
 * Holds a character's working state while it is in the game: the constructor copies place, HP and
 * MP out of the record, and store writes them back. Messages to the player go to its session and,
 * for a bot, to observers, while requests enter through handleRequest.
 */
#include "sandbox/realm/Player.h"

#include "sandbox/realm/Service.h"

namespace realm {

Player::Player(World& owner, Character& played) : Figure(owner, played.id, true), character(played) {
  map = character.map;
  cell = {static_cast<int>(character.x), static_cast<int>(character.y)};
  hp = static_cast<int>(character.hp);
  mp = static_cast<int>(character.mp);
}

void Player::store() const {
  character.map = map;
  character.x = static_cast<uint32_t>(cell.x);
  character.y = static_cast<uint32_t>(cell.y);
  character.hp = static_cast<uint32_t>(hp);
  character.mp = static_cast<uint32_t>(mp);
}

// A bot gets the message a moment later, so that its reaction never runs inside the sender's handler.
void Player::sendBytes(const std::string& message) {
  if (session) session->sendBytes(message);
  if (isBot && isObserved(Message(message.data(), message.size())))
    after({}, [message](Player& bot) { notifyObservers(bot, Message(message.data(), message.size())); });
}

void Player::requestBytes(const std::string& message) {
  handleRequest(*this, Message(message.data(), message.size()));
}

void Player::after(Clock::duration delay, std::function<void(Player&)> function) {
  // The player is stored beside the function because the lambda keeps a bare pointer to it.
  world.timers.emplace(Clock::now() + delay,
                       World::Timer{[this, function = std::move(function)] { function(*this); }, this});
}

}  // namespace realm
