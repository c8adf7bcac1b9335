#pragma once
#include <array>
#include <map>
#include <memory>
#include <unordered_map>

#include "older/world/skills/ISkill.h"

class KSkill;

// All skills, each created at its first use.
class KSkillManager {
 public:
  static constexpr int kMaxId = 1999, kMaxLevel = 63;
  static constexpr bool isId(int id) { return id > 0 && id <= kMaxId; }
  KSkillManager();
  ~KSkillManager();

  int Init();                           // reads the table of skills; `GetSkill` does it at its first use
  ISkill* GetSkill(int id, int level);  // null: no such skill
  KSkill* ordinary(int id, int level);  // null also for robbing
  int rowCount();                       // the highest id that it serves
  int maxLevel(int id);

 private:
  struct TSkillInfo {
    int nTabFileRow = 0;  // 0: can't be created
    int nSkillStyle = SkillStyle::kUnusable;
    int nCacheLevel = 0;  // the level that was read from the table; others are copied from it
    int nMaxLevel = 0;
  };
  ISkill* InstanceSkill(int id, int level);

  bool m_ready = false;
  int m_nRowCount = 0;
  std::unordered_map<int, TSkillInfo> m_InfoById;
  std::unordered_map<int, std::unique_ptr<ISkill>> m_ObjectsById;  // by id and level
};
