#pragma once
#include <filesystem>
#include <functional>
#include <string>

#include "engine/widget/Tour.h"

namespace tour {

namespace fs = std::filesystem;

// A launch reports each checkpoint in a line on standard output that begins with one of these.
constexpr char kPassed[] = "passed  ", kFailed[] = "FAILED  ", kNoted[] = "noted   ";

// Operates the client and commands the realm. If something doesn't happen in time, the call throws, which
// ends the launch as failed. `what` is a text or part of one, a node's name or a picture's name; only what is
// really on top counts (engine/widget/Finder.h). For the map and its figures see Steps.h.
class Player {
 public:
  using Command = std::function<std::string(const std::string&)>;

  Player(engine::Tour& input, fs::path data, const fs::path& realmHome);  // of a realm that runs by itself
  Player(engine::Tour& input, fs::path data, fs::path realmHome, Command realm);

  void checkpoint(const std::string& name,
                  const std::string& what);         // passes when it is seen; saves a picture
  void picture(const std::string& name);            // saves one now
  void check(const std::string& name, bool holds);  // a checkpoint without a picture
  void checkSoon(const std::string& name, const std::function<bool()>& holds);  // waits until it holds
  void note(const std::string& what);  // to look through; neither passed nor failed

  void see(const std::string& what);
  bool sees(const std::string& what) const { return input.shows(what); }  // now
  void waitUntilGone(const std::string& what);
  void waitUntil(const std::string& what, const std::function<bool()>& holds);
  bool holdsWithin(float seconds, const std::function<bool()>& holds);  // instead of a failure

  void tap(const std::string& what);  // fails if another window, or nobody, gets the tap
  bool isEnabled(const std::string& button) const;
  void tapWhenEnabled(const std::string& button);  // some rest for a moment after each use
  void tapAt(engine::Vec2 screenPoint);
  void drag(engine::Vec2 from, engine::Vec2 to);
  engine::Vec2 placeOf(const std::string& what);  // its center on the screen
  void scrollTo(const std::string& what);         // turns the wheel over the list that holds it
  void fill(const std::string& field, const std::string& text);  // `field`: its name, hint or present text
  void closeBox();                                               // the system's message box

  std::string tell(const std::string& command) { return m_realm(command); }  // see ../realm/README.md
  int count(const std::string& step);
  void waitFor(const std::string& step, int times);  // until the realm has counted the step so often

  float seconds() const;    // since the program has started
  fs::path folder() const;  // where the client keeps its files

  float patience;                  // seconds until something that doesn't happen is a failure
  float lineSeconds = 0;           // more than usual that `holdsWithin` gives a slow line
  engine::Tour& input;             // for single touches, the wheel, keys and pauses
  const fs::path data, realmHome;  // what the realm hands out, and what it keeps

 private:
  const Command m_realm;
  const int64_t m_startMs;
};

}  // namespace tour
