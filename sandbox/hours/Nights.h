#pragma once
// Whole nights of automatic play. Each game has a table of its own; what both share is here.
#include <functional>
#include <memory>

#include "sandbox/tour/Simulation.h"

// A night that is being played. Main thread.
class Night {
 public:
  struct Hour {
    std::string numbers;  // printed in one line
    std::string failure;  // why the night has failed in this hour; empty: it hasn't
  };
  virtual ~Night() = default;
  virtual std::vector<std::string> commands() const { return {}; }  // for the realm, before the client starts
  virtual void begin(tour::Player&) = 0;  // enters the game and switches automatic play on
  virtual void watch(tour::Player&) {}    // once a second
  virtual Hour endHour(tour::Player&, unsigned minutes) = 0;  // the last hour may have less than 60
};

// A row of a game's table.
struct NightRow {
  std::string name, group;  // `night=` takes either
  std::function<std::unique_ptr<Night>(unsigned seed)> create;
};
inline constexpr char kLot[] = "lot";  // the seed chooses everything; played only if it is asked for
std::vector<NightRow> newerNights();
std::vector<NightRow> olderNights(bool isPlain);  // of the plain edition

// Prints a line an hour. Returns whether nothing has failed.
bool playNight(const NightRow&, tour::Simulation, engine::Application&, unsigned minutes);
