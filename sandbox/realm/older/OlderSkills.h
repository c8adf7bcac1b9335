#pragma once
#include "sandbox/realm/older/OlderWorld.h"

namespace realm {

struct OlderSkill {  // a row of sandbox/data/tables/older_skills.txt
  enum Kind { Attack, Self, Ally, Passive, Aura };
  struct Attribute {
    int type = 0;
    std::array<int, 3> first{}, step{};  // its numbers at level 1, and what each further level adds
  };
  int id = 0;
  Kind kind = Attack;
  int radius = 0, delay = 0, mana = 0;  // map units, ticks of the client
  enum Cost { Mana, Stamina, Life };    // as the client's column SkillCostType
  Cost cost = Mana;
  uint8_t graphic = 0;         // shown on who is in its state; 0: none
  bool hitsAround = false;     // not only the target
  bool circlesCaster = false;  // it hits around him, not around the target
  bool isPhysical = false;     // the others draw on inner energy
  std::vector<Attribute> attributes;
};

const OlderSkill* findOlderSkill(OlderWorld&, int id);  // null: none

int olderSkillLevel(const OlderPlayer&, int skill);  // 0: not learned
void learnOlderSkill(OlderPlayer&, int skill, int level);
void learnOlderSkillsOfLevel(OlderPlayer&);                     // if he has reached a level that brings some
void sendOwnState(OlderPlayer&, const OlderSkill&, int level);  // its attributes, as long as they last

// What his gear, his passive skills, his aura and the states that he is in add to an attribute.
int olderBonusOf(const OlderPlayer&, const char* attribute);

std::vector<uint8_t> stateGraphicsOf(const OlderPlayer&);  // of his aura and the states that he is in

struct OlderSpeed {
  int walk = 5, run = 10;  // map units a tick of the client
};
OlderSpeed speedOf(const OlderPlayer&);  // with his gear, his horse and his states

}  // namespace realm
