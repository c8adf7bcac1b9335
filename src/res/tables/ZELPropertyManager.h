#pragma once
// Effects, character states and models, each loaded once and kept until the program ends. Main thread only.
#include <cstdint>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "res/tables/MagicProperties.h"

class ZELPropertyManager {
 public:
  static ZELPropertyManager* getInstance();

  // After one successful load these do nothing. To reload after an update, assign a new manager first.
  bool loadMagicProperty(const std::string& path = "datas/magic/0000.pro");
  bool loadCharacterStateBase(const std::string& path = "datas/tables/characterstatebase.tbl");

  const MagicDataPropertyLayout* getMagicProperty(uint32_t id);     // null: none
  int32_t getMagicPropertyIDByName(const std::string& name) const;  // -1: none
  const CharacterStateBase_t* getCharacterState(uint32_t id) const;
  // Collects the states of both skills. `secondSkillId` 0 means none.
  void collectStateIDsForSkill(uint32_t skillId, uint32_t secondSkillId, std::vector<uint32_t>& out) const;
  const CharacterDataProperty* getCharacterProperty(uint32_t id);  // never null; all zero without a file

  // The time from the cast to the impact, including follow-up effects.
  int computeEffectImpactDelayMs(uint32_t magicId, float distance, int depth = 0);

 private:
  std::vector<MagicDataPropertyLayout> m_rows;
  std::unordered_map<uint32_t, MagicDataPropertyLayout> m_single;  // loaded from individual files
  std::unordered_map<uint32_t, CharacterDataProperty> m_characters;
  std::unordered_map<uint32_t, CharacterStateBase_t> m_states;
  std::unordered_map<std::string, uint32_t> m_rowByName;
  std::unordered_set<uint32_t> m_missing;
  bool m_loaded = false;
};
