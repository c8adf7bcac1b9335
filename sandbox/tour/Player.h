#pragma once
#include <chrono>
#include <filesystem>
#include <functional>
#include <string>

#include "engine/backend/sdl/Tour.h"

namespace tour {

namespace fs = std::filesystem;

// How a visit tells its outcome: a line on standard output for each checkpoint, beginning with one of these.
constexpr char kPassed[] = "passed  ", kFailed[] = "FAILED  ";

// Eyes and input at the client, and a wire to the realm. What doesn't come about in time is thrown, which
// ends the visit as failed. `what` is part of a text on screen or a picture's name.
class Player {
 public:
  static constexpr float kPatience =
      60;  // seconds; only a failure waits so long, so a busy machine may be slow
  using Time = std::chrono::steady_clock::time_point;

  Player(engine::Tour& input, fs::path data, fs::path realmHome, Time launch);

  void checkpoint(const std::string& name, const std::string& what);  // passes when it is seen; takes a picture
  void check(const std::string& name, bool holds);                 // a checkpoint with nothing to look at

  void see(const std::string& what);
  bool sees(const std::string& what) const { return input.shows(what); }  // now
  void waitUntil(const std::string& what, const std::function<bool()>& holds);
  void tap(const std::string& what);
  void fill(const std::string& field, const std::string& text);  // the field: its hint, or what it holds
  void closeBox();                                               // the message box

  void tell(const std::string& order);  // see ../realm/README.md
  int count(const std::string& step);
  void waitFor(const std::string& step, int times);  // until the realm has come there so often

  float seconds() const;    // since the launch
  fs::path folder() const;  // where the client keeps its files

  engine::Tour& input;             // for single fingers, the wheel, pauses
  const fs::path data, realmHome;  // what the realm input out, and what it keeps

 private:
  Time m_launch;
};

}  // namespace tour
