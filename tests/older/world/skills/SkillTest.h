/*
 * Lets a test write its own skill and missile tables, fetch a skill and look at the missiles that
 * a cast has launched. Rows get the ids 1, 2, 3 in the order given, so the text of a row begins
 * with its second column. The tables go into the test's folder, while flying() reads the global
 * missile set.
 */
#pragma once
#include "older/world/SmallMap.h"
#include "older/world/WorldTest.h"
#include "older/world/skills/KMissle.h"
#include "older/world/skills/KMissleSet.h"
#include "older/world/skills/KSkill.h"
#include "older/world/skills/KSkillManager.h"

// Tables of skills and missiles, whose rows each test gives.
class SkillTest : public WorldTest {
 public:
  void skills(const std::string& columns, const std::vector<std::string>& rows) {
    std::string text = "SkillId\t" + columns;
    for (size_t i = 0; i < rows.size(); ++i) text += "\r\n" + std::to_string(i + 1) + "\t" + rows[i];
    folder.write("settings/Skills.txt", text + "\r\n0\r\n");
  }
  void missiles(const std::string& columns, const std::vector<std::string>& rows) {
    std::string text = "MissleId\t" + columns;
    for (size_t i = 0; i < rows.size(); ++i) text += "\r\n" + std::to_string(i + 1) + "\t" + rows[i];
    folder.write("settings/Missles.txt", text + "\r\n");
  }
  static KSkill* skill(int id, int level = 1) {
    return dynamic_cast<KSkill*>(g_SkillManager->GetSkill(id, level));
  }

  // The missiles in flight, the first launched first.
  static std::vector<KMissle*> flying() {
    std::vector<KMissle*> all;
    // Slot 0 is both the start and the end of the walk. The set gives the newest missile first, so
    // each one is put in front of those before it.
    for (int slot = MissleSet->GetNextIdx(0); slot; slot = MissleSet->GetNextIdx(slot))
      all.insert(all.begin(), &Missle[slot]);
    return all;
  }
  static POINT at(const KMissle& missile) {
    int x = 0, y = 0;
    missile.GetMpsPos(&x, &y);
    return {x - SmallMap::kX, y - SmallMap::kY};
  }
};
