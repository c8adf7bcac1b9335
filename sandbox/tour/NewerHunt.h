#pragma once
#include <functional>
#include <string>

#include "sandbox/tour/Player.h"

namespace tour {

// Automatic play of the newer game, for the random player.
class NewerHunt {
 public:
  using Below = std::function<size_t(size_t)>;  // a random number below the given one

  // `companion`: a character of the realm who comes to the field and asks him things.
  NewerHunt(Player& player, std::string companion) : m_player(player), m_companion(std::move(companion)) {}
  void begin(const Below&);       // where he stands, with options chosen by chance
  std::string act(const Below&);  // something by hand, or with others, meanwhile; returns what went wrong
  static bool hasWork();          // it is on, not in town, and he may walk or has a monster in reach
  static std::string deeds();
  static std::string words();
  static std::string situation();

 private:
  bool goesOn() const;
  void arrange(const std::string& command, const std::string& arguments = "");  // about the own character

  // Alone: NewerHuntActs.cpp
  std::string changeOptions(const Below&);
  std::string pressAttack(const Below&);
  std::string drink(const Below&);
  std::string throwAway(const Below&);
  std::string pickUp(const Below&);
  std::string ride(const Below&);
  std::string openWindow(const Below&);
  std::string tapMonster(const Below&);
  std::string walkAway(const Below&);
  std::string leaveMap(const Below&);
  std::string talk(const Below&);

  // With others: NewerHuntMeetings.cpp
  bool bringCompanion();
  std::string follow(const Below&);
  std::string beAttacked(const Below&);
  std::string beAsked(const Below&);

  Player& m_player;
  const std::string m_companion;
};

}  // namespace tour
