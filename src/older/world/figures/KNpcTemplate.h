#pragma once
#include <array>
#include <string>

class KLuaScript;

// What a character has by its row of "\settings\NpcS.txt" and its level.
class KNpcTemplate {
 public:
  int InitNpcBaseData(int templateRow);                           // 0: no such row
  int InitNpcLevelData(int templateRow, KLuaScript*, int level);  // 0: not filled
  static int GetNpcKeyDataFromScript(KLuaScript*, const char* key, int level, double p1, double p2, double p3,
                                     int series);

  std::string m_Name;
  int m_Kind = 0, m_Camp = 0, m_Series = 0;
  int m_HeadImage = 0, m_ClientOnly = 0, m_CorpseIdx = 0;
  int m_DeathFrame = 0, m_WalkFrame = 0, m_StandFrame = 0, m_StandFrame1 = 0, m_RunFrame = 0, m_HurtFrame = 0,
      m_AttackFrame = 0, m_CastFrame = 0;
  int m_WalkSpeed = 0, m_RunSpeed = 0;
  int m_Life = 0;  // by level
  int m_ArmorType = 0, m_HelmType = 0, m_WeaponType = 0, m_HorseType = -1, m_RideHorse = 0;
  std::string m_ActionScript, m_LevelScript;
  int m_NpcSettingIdx = 0;
  int m_Stature = 0;
  int m_Level = 0;

  // Nothing calls these.
  static int GetNpcLevelDataFromScript(KLuaScript*, const char* key, int level, const char* param,
                                       int series);
  static int SkillString2Id(const char* skillName);  // 0: no such skill
};

// Short effects that characters show on certain commands, and their sounds.
class KInstantSpecial {
 public:
  void LoadSprName();
  void LoadSoundName();
  std::string GetSprName(int index);  // "": none

  // Nothing calls these.
  void PlaySound(int /*index*/) {}
  const std::string& soundName(int index) const { return m_SoundName[static_cast<size_t>(index)]; }

 private:
  bool m_Loaded = false;
  std::array<std::string, 20> m_SprName;
  std::array<std::string, 30> m_SoundName;
};
