#pragma once
// The start of the older world and what all its subjects share: texts, settings and the tables that have no
// subject of their own. Every table reads its file at its first use; a missing file leaves it empty.
#include <array>
#include <map>
#include <string>

#include "core/Global.h"
#include "core/settings/KIniFile.h"
#include "core/settings/KTabFile.h"

void g_InitCore();     // the texts, the clock and the connection to the account server
void g_ReleaseCore();  // closes the map; a new one can be entered without another start

// Texts by key; a missing key gives "".
extern std::map<std::string, std::string> strCoreInfo;
extern Global<std::map<std::string, std::string>> strNpcInfo;  // the names of characters and monsters to show

// Shows a message box of the game; nothing outside of it.
void ccMessageBox_new(const char* text, const char* title, bool replace, int kind, int value = 0,
                      int value2 = 0);

// "\update10\gamesetting.ini"
extern Global<KIniFile> g_GameSetTing;
struct KGameglobalSet {
  struct Pair {
    int first, second;
  };
  int loadItemMagic = 1;
  Pair ItemDropRate{0, 0};
  Pair NpcAttackSpeed{100, 100};  // base and bonus
  int ThrowAwayItem = 1;
  int ItemUseLevel = 1;
  int GoldAllActive = 14, EquipAllActive = 13;  // the place of equipment whose sets are active by themselves
  int SeriesTrimMax = 95;
  std::array<int, 5> SeriesTrimParam{1, 1, 1, 1, 1};
  int attackRadius = 400;
  int SamePlayerMaskID = 134;

  void Init();  // reads g_GameSetTing; what is missing there keeps its value

  // Nothing calls this.
  void Release();  // back to the defaults
};
extern Global<KGameglobalSet> _gameGlobalSet;

// States with these skills survive when a character's others are cleared.
struct LastingSkills {
  int nExpSkillIdx = 0, nLuckySkillIdx = 0, nKangkillIdx = 0, nYaoPinSkillIdx = 0;
  bool contains(int skill) const;
};
extern Global<LastingSkills> lastingSkills;

// The plain attack of each kind of weapon, from "\settings\ClientWeaponSkill.txt".
struct WeaponSkills {
  std::array<int, 100> g_nMeleeWeaponSkill{}, g_nRangeWeaponSkill{};
  int g_nHandSkill = 0;
};
extern Global<WeaponSkills> weaponSkills;

extern Global<KTabFile> g_ObjChangeName, g_PlayerTitle, g_MisslesSetting, g_NpcSetting, g_CompAtlas, g_GetMsg,
    g_CompEquip, g_OrdinSkillsSetting, g_SkillLevelSetting, g_StringResourseTabFile, g_RankTabSetting;
extern Global<KTabFile> g_Meridian, g_ForbitMap, nToolItem;  // no files belong to these
bool isForbidden(const char* column, int value);             // whether that column of g_ForbitMap lists it
extern Global<KIniFile> g_NpcMapDropRate, g_MapTraffic, g_GoldItemSuit;
