/*
 * Puts states such as riding, sitting and timed effects on figures, ends them, and tells the
 * clients concerned. Most changes go through addState and removeState, which first alter
 * figure.states and then announce it, since the messages are built from the altered figure.
 * Expired states are removed on each tick along the same path. Riding has its own function, which
 * sends the character's data in place of a single state.
 */
#include "sandbox/realm/world/States.h"

#include <algorithm>

#include "protocol/Movement.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/realm/world/Notices.h"
#include "sandbox/realm/world/Npcs.h"
#include "sandbox/realm/world/Stats.h"
#include "sandbox/realm/world/Travel.h"

namespace realm {
namespace {

// Later than any real time, so such a state doesn't expire, and it wins when addState takes the
// later of two ends.
constexpr Clock::time_point kNever = Clock::time_point::max();
// Saved with the character, so that mountAgain can restore riding at the next entry.
constexpr Saved<bool> kRides{"rides"};

// Change is the message for a start or an end, and both have the same fields. Clients with full
// records also get the player's whole list of states, so figure.states must already be up to date.
template <class Change>
void tellOfChange(const Figure& figure, uint16_t state) {
  figure.world.sendToSelfAndOnlookers(figure, Change{{}, entityTypeOf(figure), figure.id, state});
  if (figure.isPlayer() && figure.world.habits.fullRecords)
    figure.world.sendToSelfAndOnlookers(
        figure,
        CharacterStates{.tempId = figure.id, .states = mapDataOf(static_cast<const Player&>(figure)).states});
}

// A player's speed is part of the character's data, so it is sent anew with each state that changes it.
void sendPace(Figure& figure, uint16_t state) {
  if (figure.isPlayer() && (state == buff::Slowed || state == buff::LightFooted))
    figure.world.sendToSelfAndOnlookers(figure,
                                        CharacterData{.data = mapDataOf(static_cast<Player&>(figure))});
}

void expire(Figure& figure) {
  for (auto entry = figure.states.begin(); entry != figure.states.end();) {
    // Copies the entry and moves on before removeState erases it, because erasing invalidates the
    // iterator to that entry.
    const auto [state, end] = *entry++;
    if (end <= Clock::now()) removeState(figure, state);
  }
}

void expireAll(World& world) {
  for (Player& player : world.players) expire(player);
  for (auto& [id, npc] : npcsOf(world)) expire(npc);
}

// No answer is a refusal: the client gets off by itself.
void toggleRiding(Player& player, const MountRequest&) {
  // Getting off is tested first, so it works whatever the player's level, mount or health.
  if (player.hasState(State::Riding)) {
    setRiding(player, false);
  } else if (player.hasState(State::Bike)) {
    refuse(player, "Không thể cưỡi ngựa trong cuộc đua xe đạp.");
  } else if (player.character.mount == 0 || player.character.level < kRidingLevel) {
    refuse(player, "Bạn chưa có ngựa để cưỡi. Mã phu có bán ngựa.");
  } else if (player.isAlive()) {
    setRiding(player, true);
  }
}

// Checks again, since the mount may be gone by now. It writes the state directly and sends nothing
// itself.
void mountAgain(Player& player) {
  if (kRides.of(player) && player.character.mount != 0 && player.isAlive())
    player.states[State::Riding] = kNever;
}

void toggleSitting(Player& player, const SitRequest&) {
  if (player.hasState(State::Seated)) {
    removeState(player, State::Seated);
  } else if (player.hasState(State::Riding)) {
    refuse(player, "Không thể ngồi khi đang cưỡi ngựa.");
  } else if (player.isAlive()) {
    addState(player, State::Seated);
  }
}

// state NAME STATE on|off|SECONDS
void setByCommand(Arguments& words) {
  Player& player = words.player();
  const auto state = static_cast<uint16_t>(words.number());
  if (words.nextIsNumber()) {
    // Clears the old end first. Otherwise addState would keep the longer one, and 10 seconds
    // couldn't replace 60.
    player.states.erase(state);
    return addState(player, state, std::chrono::seconds(words.number()));
  }
  const bool on = words.onOrOff();
  // Riding must pass through setRiding, which also remembers the choice and sends the character's
  // data.
  if (state == State::Riding) return setRiding(player, on);
  if (on) return addState(player, state);
  removeState(player, state);
}

// mount NAME NPC
void setMountByCommand(Arguments& words) {
  Player& player = words.player();
  player.character.mount = words.number();
  characterChanged(player);
}

const Service kStates{
    on<MountRequest>("ride", toggleRiding),
    on<SitRequest>("sit", toggleSitting),
    when(events::tick, expireAll),
    when(events::entered, mountAgain, entry::Prepare),
    when(events::moved, [](Player& player) { removeState(player, State::Seated); }),
    command("state", setByCommand),
    command("mount", setMountByCommand),
};

}  // namespace

// A duration of zero or less means that the state lasts until it is removed.
void addState(Figure& figure, uint16_t state, std::chrono::seconds duration) {
  const bool isTimed = duration > 0s;
  auto& end = figure.states[state];  // a weaker effect doesn't cut a longer one short
  // With 30 seconds left, adding 10 keeps the 30. A new entry starts at the clock's epoch, so the
  // new end wins.
  end = isTimed ? std::max(end, Clock::now() + duration) : kNever;
  tellOfChange<StateStarts>(figure, state);
  sendPace(figure, state);
  // StateStarts carries no duration, so the player's own client gets the remaining times
  // separately.
  if (isTimed && figure.isPlayer()) sendStates(static_cast<Player&>(figure), figure);
}

void removeState(Figure& figure, uint16_t state) {
  // Without this, each step of a player who isn't seated would announce an end of sitting.
  if (!figure.states.erase(state)) return;
  tellOfChange<StateEnds>(figure, state);
  sendPace(figure, state);
}

// Lists the states of a figure with their remaining time. Lasting ones are left out when a player
// looks at himself, and go to others with the highest duration.
void sendStates(Player& viewer, const Figure& figure) {
  std::vector<ReturnedState> states;
  for (const auto& [state, end] : figure.states) {
    if (end == kNever) {
      if (&figure != &viewer) states.push_back({.state = state, .duration = UINT16_MAX});
      continue;
    }
    // Rounded up and at least 1, so a state about to end isn't sent with a duration of 0.
    const auto seconds =
        std::max<int64_t>(std::chrono::ceil<std::chrono::seconds>(end - Clock::now()).count(), 1);
    // Minutes are rounded up as well: 61 seconds give (61 + 59) / 60 = 2.
    states.push_back(
        {.state = state,
         .duration = static_cast<uint16_t>(isTimedInMinutes(state) ? (seconds + 59) / 60 : seconds)});
  }
  viewer.send(MessageBuilder(ReturnedStateList{
                                 {}, entityTypeOf(figure), figure.id, static_cast<uint32_t>(states.size())})
                  .addAll(states));
}

// The client takes its own riding state only from the character's data.
void setRiding(Player& player, bool riding) {
  kRides.of(player) = riding;
  if (riding) {
    // A rider can't sit, so sitting ends first and is announced. Riding itself is written without
    // such a message, and the data sent at the end shows it.
    removeState(player, State::Seated);
    player.states[State::Riding] = kNever;
  } else {
    player.states.erase(State::Riding);
  }
  player.world.sendToSelfAndOnlookers(player, CharacterData{.data = mapDataOf(player)});
}

}  // namespace realm
