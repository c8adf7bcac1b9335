#pragma once
// The texts of the character window and the titles window.
#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "protocol/CharacterSheet.h"

const char* attributeName(uint32_t attribute);  // of a PointAttribute

struct ProfessionText {
  const char* name;
  engine::Color3B color;
};
ProfessionText professionText(uint32_t profession);

// The horse of another player. `horse` is null until its record has arrived.
std::string observedMountName(uint32_t npcId, const t_HorseData* horse);
std::vector<std::string> observedMountLines(const t_HorseData&);  // of the bonuses that aren't 0

std::string titleExpiryText(const TitleEntry&);  // empty if the title is not activated
