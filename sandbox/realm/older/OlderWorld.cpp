/*
 * Holds the life cycle of the older game's figures: players enter from a saved character and leave
 * again, NPCs are added and removed, and all take their ids from one counter. Figures live in
 * lists, so a pointer to one stays valid until that one is removed. A player works on his own
 * copies of level, place and life, which store() writes back to the character before the accounts
 * are saved. Messages go to a session or, for a player without one, to the observers of bots.
 */
#include "sandbox/realm/older/OlderWorld.h"

#include <climits>

#include "sandbox/realm/Service.h"
#include "sandbox/realm/State.h"
#include "sandbox/realm/older/OlderPlaces.h"

namespace realm {
namespace {

constexpr Saved<OlderSheet> kSheet{"sheet"};

template <class List>
auto* find(List& list, uint32_t id) {
  const auto found = std::ranges::find(list, id, [](const auto& figure) { return figure.id; });
  return found == list.end() ? nullptr : &*found;
}

// A client that is still there after a restart of the realm must not find an id that it knows.
uint32_t firstId() {
  // 2^30 ms are about 12 days, after which the start value wraps. Within that span, a restart ten
  // seconds later begins 10000 ids higher, which is enough unless more than one id a millisecond
  // was given out.
  constexpr uint32_t kSpan = 1 << 30;
  return static_cast<uint32_t>(Clock::source->wallMs() % kSpan) + 1000;
}

}  // namespace

int distance(const OlderPlace& a, const OlderPlace& b) {
  if (a.map != b.map) return INT_MAX;
  // The longer of the two axes counts, so (0, 0) and (30, 40) are 40 apart. The subtraction is
  // done in 64 bits because the difference of two ints may not fit into an int.
  const int64_t x = std::abs(int64_t{a.x} - b.x), y = std::abs(int64_t{a.y} - b.y);
  return static_cast<int>(std::min<int64_t>(std::max(x, y), INT_MAX));
}

OlderSheet& sheetOf(Character& character) { return kSheet.of(character); }

// ---- Players

OlderPlayer::OlderPlayer(OlderWorld& owner, uint32_t figure, Account& its, Character& played)
    : OlderFigure(owner, figure, Person), account(its), character(played), sheet(sheetOf(played)) {
  name = played.name;
  level = static_cast<int>(played.level);
  series = sheet.series;
  // A saved map number may be unknown, and nearestWalkable would throw for it; such a character
  // begins at the start.
  place = goal = isOlderMap(sheet.place.map) ? nearestWalkable(world.base, sheet.place) : kOlderStart;
  life = sheet.life;
  maxLife = sheet.maxLife;
  if (isAlive()) return;
  life = maxLife;  // the player left while dead
  place = goal = kOlderStart;
}

void OlderPlayer::store() const {
  character.level = static_cast<uint32_t>(level);
  sheet.place = place;
  sheet.life = life;
  sheet.maxLife = maxLife;
}

// A bot gets the message a moment later, so that its reaction never runs inside the sender's handler.
void OlderPlayer::sendBytes(const std::string& message) {
  if (session) return session->sendBytes(message);
  // The check comes first so that no timer is set for a message that nobody observes. The lambda
  // keeps its own copy, as the sender's string may be gone by then.
  if (isObservedOlder(Message(message.data(), message.size())))
    after({}, [message](OlderPlayer& bot) {
      notifyOlderObservers(bot, Message(message.data(), message.size()));
    });
}

void OlderPlayer::requestBytes(const std::string& message) {
  handleRequest(*this, Message(message.data(), message.size()));
}

void OlderPlayer::after(Clock::duration delay, std::function<void(OlderPlayer&)> function) {
  // The id is kept, not the player: he may leave before the time is up, and then the function is
  // dropped.
  world.after(delay, [&all = world, player = id, function = std::move(function)] {
    if (OlderPlayer* const found = all.findPlayer(player)) function(*found);
  });
}

OlderNpc::OlderNpc(OlderWorld& owner, uint32_t figure, const OlderNpcInfo& values)
    : OlderFigure(owner, figure, values.kind), info(values) {
  name = info.name;
  camp = info.camp;
  series = info.series;
  level = info.level;
  place = goal = info.home;
  life = maxLife = info.life;
}

// ---- The world

OlderWorld::OlderWorld(World& realmWorld, const fs::path& accountsFile)
    : base(realmWorld), accounts(accountsFile, kMostCharacters), m_lastId(firstId()) {}

OlderPlayer& OlderWorld::enter(Account& account, Character& character, Session* session) {
  // A character is in the world at most once. The earlier player leaves completely before the new
  // one is built from the same character.
  if (OlderPlayer* const previous = findPlayer(character.name)) {
    if (previous->session) previous->session->connection.close();
    leave(*previous);
  }
  OlderPlayer& player = players.emplace_back(*this, newId(), account, character);
  player.place = player.goal = freePlaceNear(player, player.place);
  // The session is linked both ways before the event, so that what its handlers send reaches the
  // client and isn't taken for a bot's message.
  player.session = session;
  if (session) session->olderPlayer = &player;
  if (base.habits.entryOrder)
    events::older::entered.backwards(player);
  else
    events::older::entered(player);
  return player;
}

void OlderWorld::leave(OlderPlayer& player) {
  // The handlers run while he is still in the list and linked to his session. After remove_if the
  // reference is dead.
  events::older::leaving(player);
  if (player.session) player.session->olderPlayer = nullptr;
  players.remove_if([&](const OlderPlayer& other) { return &other == &player; });
}

void OlderWorld::leaveAll() {
  while (!players.empty()) leave(players.back());
}

OlderNpc& OlderWorld::addNpc(const OlderNpcInfo& info) { return npcs.emplace_back(*this, newId(), info); }

void OlderWorld::removeNpc(uint32_t id) {
  npcs.remove_if([&](const OlderNpc& npc) { return npc.id == id; });
}

OlderPlayer* OlderWorld::findPlayer(uint32_t id) { return find(players, id); }
OlderNpc* OlderWorld::findNpc(uint32_t id) { return find(npcs, id); }

OlderPlayer* OlderWorld::findPlayer(std::string_view name) {
  const auto found = std::ranges::find(players, name, [](const OlderPlayer& player) { return player.name; });
  return found == players.end() ? nullptr : &*found;
}

OlderFigure* OlderWorld::findFigure(uint32_t id) {
  // Players and NPCs share one counter, so an id can't match both.
  if (OlderPlayer* const player = findPlayer(id)) return player;
  return findNpc(id);
}

// For the player who has this id, includingSelf alone decides; for the others, whether the id is
// in their sight.
void OlderWorld::broadcast(uint32_t id, bool includingSelf, const std::string& message) {
  for (OlderPlayer& player : players)
    if (player.id == id ? includingSelf : player.inSight.contains(id)) player.sendBytes(message);
}

void OlderWorld::save() {
  for (const OlderPlayer& player : players) player.store();
  accounts.save();
}

Character& createCharacter(OlderWorld& world, Account& account, const std::string& name,
                           const OlderSheet& sheet, Preset preset, uint32_t level) {
  Character& character = world.accounts.add(account, {.name = name, .level = level});
  sheetOf(character) = sheet;
  // This player reads the sheet, so it must be filled in before. He is never put into the list:
  // findPlayer and broadcasts don't reach him, and he ends with this function.
  OlderPlayer player(world, world.newId(), account, character);
  events::older::created(player, preset);
  player.life = player.maxLife;  // with his gear and skills
  return character;
}

}  // namespace realm
