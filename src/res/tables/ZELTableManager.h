#pragma once
// The game's tables, kept until the program ends. Main thread only.
#include <cstdint>
#include <string>
#include <unordered_map>
#include <vector>

#include "res/tables/GameTables.h"

class ZELTableManager {
 public:
  static ZELTableManager* getInstance();
  static void destroyInstance();

  // Each loads one file. On failure it returns false, sets m_strLastError and leaves the table unchanged.
  bool loadObjectBase(const std::string& path);
  bool loadHairStyle(const std::string& path);
  bool loadHairColor(const std::string& path);
  bool loadHeadList(const std::string& path);
  bool loadNpcBase(const std::string& path);
  bool loadKnight(const std::string& path);
  bool loadSkillBase(const std::string& path);
  bool loadSkillLevelBase(const std::string& path);

  // Null when there is no such row; valid until its table is loaded again.
  const _ObjectBase* getObjectBase(uint32_t id) const;
  const _HairStyle* getHairStyle(uint32_t id) const;
  const _HairColor* getHairColor(uint32_t id) const;
  const _HeadList* getHeadInfo(uint32_t id) const;
  const _NpcBase* getNpcBase(uint32_t id) const;
  const _SkillBase* getSkillBase(uint32_t id) const;
  const _SkillBase* getSkillLevelBase(uint32_t skillId, uint32_t level) const;
  const _SkillBase* getSkillLevelByUpItemID(uint32_t itemId) const;  // the level that this book teaches

  int32_t getSkillMagicID(uint32_t skillId) const;  // -1: none
  std::string getKnightName(uint32_t number) const;
  static const CharTypeInfo* getCharTypeInfo(int type);  // never null

  template <class Row>
  using Table = std::unordered_map<uint32_t, Row>;
  Table<_ObjectBase> objects;
  Table<_HairStyle> hairStyles;
  Table<_HairColor> hairColors;
  Table<_HeadList> heads;
  std::vector<_HairStyle> hairStyleList;  // the lists are in file order
  std::vector<_HairColor> hairColorList;
  std::vector<_HeadList> headList;
  Table<_NpcBase> npcs;
  Table<_SkillBase> skills;
  std::vector<_SkillBase> skillLevels;  // by skill, then level
  std::vector<KnightTitle> knightTitles;
  std::string m_strLastError;
};
