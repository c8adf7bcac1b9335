#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <unordered_map>

struct TaskIcon {  // a row of the task journal
  std::string text;
  int entry = 0;
  int icon = 0;
  std::string text2;
};
inline constexpr size_t kTaskIcons = 20;
using TaskIcons = std::array<TaskIcon, kTaskIcons>;

namespace TaskValue {
inline constexpr int kFaction = 130;       // one more than a faction whose gear and skills the player may use
inline constexpr int kBattlePoints = 192;  // some shops take them
}  // namespace TaskValue

// Numbered values that the server and scripts use to follow tasks. Ids from 0 to 9999; others read as 0.
class KPlayerTask {
 public:
  int GetSaveVal(int id) const { return get(m_Save, id); }
  void SetSaveVal(int id, int value);  // the task tracker shows it at once

  TaskIcons m_Icons;

  // Nothing calls these.
  int GetClearVal(int id) const { return get(m_Clear, id); }  // temporary ones
  void SetClearVal(int id, int value);
  void ClearTempVar() { m_Clear.clear(); }
  void Release() { *this = {}; }

 private:
  using Values = std::unordered_map<uint32_t, int>;
  static int get(const Values&, int id);
  Values m_Save, m_Clear;
};
