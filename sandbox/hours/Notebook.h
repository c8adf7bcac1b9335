#pragma once
#include <map>
#include <string>
#include <vector>

#include "sandbox/tour/Simulation.h"

// Writes down what a player sees and hears, what his client knows, and what the server gets from it: a line
// for each change, with the seconds since `begin`. What may differ between two clients without any harm, such
// as addresses, isn't noted at all. Main thread.
class Notebook {
 public:
  Notebook();  // one in a process
  void begin();
  static constexpr char kStep[] = " -- ";  // the line of a step has it before the name
  void beginStep(const std::string& name) { note("-- " + name); }
  void look(const engine::TestApp&);  // after each frame
  const std::vector<std::string>& lines() const { return m_lines; }

 private:
  void note(const std::string& what);
  void lookAtScreen();
  void noteChanges(std::map<std::string, int>& former, std::map<std::string, int> now, const char* appears,
                   const char* disappears);

  std::vector<std::string> m_lines;
  bool m_isOpen = false, m_hasListened = false;
  int64_t m_startMs = 0;
  unsigned m_frames = 0;
  size_t m_sounds = 0, m_boxes = 0;
  std::map<std::string, int> m_seen, m_known;  // how many are alike
};
