#pragma once
// Texts about skills that several windows show.
#include <string>

#include "older/world/skills/KSkill.h"

std::string weaponLimitText(const KSkill&, const char* absent = "null data");
int skillExperiencePercent(const KSkill&, int experience);  // towards the next level
