#pragma once
// Effects, character states and models, each read once and kept for the whole run. Main thread only.
#include <cstdint>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "res/tables/MagicProperties.h"

class ZELPropertyManager {
 public:
  static ZELPropertyManager* getInstance();

  // Both do nothing once they have worked; after an update, a fresh manager is assigned first.
  bool loadMagicProperty(const std::string& path = "datas/magic/0000.pro");
  bool loadCharacterStateBase(const std::string& path = "datas/tables/characterstatebase.tbl");

  const MagicDataPropertyLayout* getMagicProperty(uint32_t id);     // null: none
  int32_t getMagicPropertyIDByName(const std::string& name) const;  // -1: none
  const CharacterStateBase_t* getCharacterState(uint32_t id) const;
  // States of either skill; a second skill 0 means none.
  void collectStateIDsForSkill(uint32_t skillId, uint32_t secondSkillId, std::vector<uint32_t>& out) const;
  const CharacterDataProperty* getCharacterProperty(uint32_t id);  // never null; all zero without a file

  // From the cast to the impact, with the effects that this one ends in.
  int computeEffectImpactDelayMs(uint32_t magicId, float distance, int depth = 0);

 private:
  std::vector<MagicDataPropertyLayout> m_rows;
  std::unordered_map<uint32_t, MagicDataPropertyLayout> m_single;  // from files of their own
  std::unordered_map<uint32_t, CharacterDataProperty> m_characters;
  std::unordered_map<uint32_t, CharacterStateBase_t> m_states;
  std::unordered_map<std::string, uint32_t> m_rowByName;
  std::unordered_set<uint32_t> m_missing;
  bool m_loaded = false;
};
