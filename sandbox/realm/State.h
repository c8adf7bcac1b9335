#pragma once
// The state of a service. Values are created on first use.
//
//   struct Mailbox { std::vector<Letter> letters; uint32_t lastId = 0; auto fields() { return
//   std::tie(letters, lastId); } }; constexpr Saved<Mailbox> kMailbox{"mailbox"};
//   kMailbox.of(player).letters.push_back(letter);
#include "sandbox/realm/World.h"
#include "sandbox/realm/older/OlderWorld.h"

namespace realm {

// Lasts over a restart. Serialize.h says which types can be saved. The name must be unique within a game.
// The type's memory is the format of the file: after a change of its fields, or of a record in it, everybody
// begins anew without it. Put new data into a Saved value of its own.
template <class T>
struct Saved {
  const char* name;

  T& of(Character& character) const { return character.state.saved<T>(name); }
  T& of(const Player& player) const { return of(player.character); }
  T& of(const OlderPlayer& player) const { return of(player.character); }
  T& of(World& world) const { return world.accounts.worldState.saved<T>(name); }
  T& of(OlderWorld& world) const { return world.accounts.worldState.saved<T>(name); }
};

// Lasts until the player leaves, the NPC is removed or the realm stops. Declare it `inline` in a header.
template <class T>
struct Unsaved {
  T& of(const Figure& figure) const { return figure.serviceState.unsaved<T>(this); }
  T& of(const OlderFigure& figure) const { return figure.serviceState.unsaved<T>(this); }
  T& of(World& world) const { return world.accounts.worldState.unsaved<T>(this); }
};

}  // namespace realm
