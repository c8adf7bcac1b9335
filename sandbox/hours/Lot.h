#pragma once
// What the nights whose options are chosen by lot have in common. Each game has a table of its own.
#include <random>
#include <string>

#include "engine/base/Geometry.h"

// Chooses by the seed, and keeps in words what it has chosen.
class Lot {
 public:
  explicit Lot(unsigned seed) : m_random(seed) {}

  int number(int least, int most) {
    return least + static_cast<int>(m_random() % static_cast<unsigned>(most - least + 1));
  }
  bool isOneOf(int times) { return number(1, times) == 1; }
  template <class List>
  const auto& of(const List& list) {
    return *std::next(std::begin(list), number(0, static_cast<int>(std::size(list)) - 1));
  }

  void note(const std::string& what) { m_notes += (m_notes.empty() ? "" : ", ") + what; }
  const std::string& notes() const { return m_notes; }

 private:
  std::mt19937 m_random;
  std::string m_notes;
};

// What nobody would put up with, whatever he has chosen. Looks at him once a second.
class LotWatch {
 public:
  explicit LotWatch(int fewestKills) : m_fewestKills(fewestKills) {}  // an hour

  struct Moment {
    engine::Vec2 cell;
    bool isInTown = false, isDead = false;
    int kills = 0;  // so far
  };
  void look(const Moment&);
  // Of the hour since the last call.
  struct Hour {
    std::string numbers;
    std::string failure;  // empty: none
  };
  Hour endHour();

 private:
  struct Counts {
    int seconds = 0, inTown = 0, trips = 0, falls = 0, kills = 0;
    int running = 0;  // the longest time without a kill or a rest
  };
  const int m_fewestKills;
  Counts m_hour;
  Moment m_last;
  int m_running = 0, m_standing = 0;  // seconds until now
};
