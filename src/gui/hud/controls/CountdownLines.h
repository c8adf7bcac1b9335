#pragma once
#include <string>
#include <vector>

#include "engine/engine.h"

// Named timers, one below the other at the right edge of the screen.
class CountdownLines {
 public:
  explicit CountdownLines(Node& hud) : m_hud(hud) {}

  void add(uint32_t id, const std::string& text, uint32_t seconds);  // the same id restarts its line
  void remove(uint32_t id);
  void drawTaskTimeMessage();  // every frame; removes the lines that have run out

  static std::string format(const std::string& caption, int seconds);

 private:
  struct TaskTimeMessage {
    uint32_t id = 0;
    std::string text = {};
    uint32_t seconds = 0;
    int64_t startMs = 0;
    Label* label = nullptr;
  };

  Node& m_hud;
  std::vector<TaskTimeMessage> m_lines;
};
