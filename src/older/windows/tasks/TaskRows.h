#pragma once
// The lines about tasks that scripts write into the journal and the tracker. A touch on a line whose task has
// a place sends the player there.
#include "engine/engine.h"
#include "older/world/shell/NoticeRecords.h"

struct TaskPath {  // the values of KTaskPathInfo
  int nTsakType = 0;
  int nMsgidx = 0;           // the number of its line
  int nMapIdx = 0;           // below 1: it has no place
  int nXpos = 0, nYpos = 0;  // in cells of 32 units
  int nFigthModel = 0;
};

// The places of the lines, by their numbers.
class TaskPaths {
 public:
  static constexpr int kMost = 512;
  bool store(const KTaskPathInfo&, int asLine = -1);  // false: there is no such line; the player is told
  void clear() { m_paths.clear(); }
  void goTo(int line) const;  // nothing without a place

 private:
  std::unordered_map<int, TaskPath> m_paths;
};

struct TaskRowStyle {
  engine::Color3B color = kWhite;
  float width = 240;
  float gap = 0;
};
// `touched` may be empty: the line can't be touched.
Button* makeTaskRow(const std::string& text, const TaskRowStyle&, std::function<void()> touched);
