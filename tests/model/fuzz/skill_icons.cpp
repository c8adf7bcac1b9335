// An icon file of any bytes: a skill has a real place or none.
#include <cstdlib>

#include "model/skills/SkillTrees.h"
#include "res/tables/GameTables.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  const auto places = SkillIconPlaces::parse({reinterpret_cast<const char*>(data), size});
  _SkillBase skill{};
  skill.branch = kBasicTree;
  for (const uint32_t school : {0u, 1u, 9u, UINT32_MAX}) {
    skill.school = school;
    for (skill.id = 0; skill.id < 10; ++skill.id)
      if (places.find(skill) == SkillIconPlaces::Place{}) std::abort();
  }
  return 0;
}
