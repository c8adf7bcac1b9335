/*
 * Provides the settings tables and texts that the older game layer shares, and starts and resets
 * that layer. Most tables are Global objects that are given the function that fills them, while
 * g_InitCore fills strCoreInfo itself, starts the clock and creates the network client.
 * g_ReleaseCore closes the map and ends the walk. The file in g_GameSetTing feeds both
 * _gameGlobalSet and lastingSkills, whose loaders read from it.
 */
#include "older/world/shell/Core.h"

#include <cstdlib>

#include "core/text/Translate.h"
#include "engine/base/App.h"
#include "engine/base/Clock.h"
#include "net/CGameClient.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/KSubWorldSet.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"

namespace {

using Texts = std::map<std::string, std::string>;

// A key that occurs twice keeps its first row.
void readTexts(Texts& texts, const char* file, const char* keyColumn, const char* valueColumn,
               const char* missingKey, const char* missingValue) {
  // If the file doesn't load, `texts` stays as it was. Rows start at 2, below the headings, and an
  // empty cell is replaced by the fallback texts.
  KTabFile table;
  if (!table.Load(file)) return;
  for (int row = 2; row <= table.GetHeight(); ++row) {
    char key[64], value[256];
    table.GetString(row, keyColumn, missingKey, key, sizeof key);
    table.GetString(row, valueColumn, missingValue, value, sizeof value);
    texts.emplace(key, value);
  }
}

// Exclusive: readWeaponSkills accepts skills 1 to 1999.
constexpr int kMostSkills = 2000;

// The columns are kind, weapon and skill. Kind -1 sets the skill of the bare hand, 0 a melee
// weapon's and 1 a ranged weapon's: the row 1, 5, 300 sets g_nRangeWeaponSkill[5] to 300. If a
// weapon occurs twice, the last row counts, unlike in readTexts.
void readWeaponSkills(WeaponSkills& skills) {
  KTabFile table;
  table.Load("\\settings\\ClientWeaponSkill.txt");
  for (int row = 2; row <= table.GetHeight(); ++row) {
    int kind = -1, weapon = -1, skill = -1;
    table.GetInteger(row, 1, -1, &kind);
    table.GetInteger(row, 2, -1, &weapon);
    table.GetInteger(row, 3, -1, &skill);
    if (skill < 1 || skill >= kMostSkills) continue;
    if (kind == -1) skills.g_nHandSkill = skill;
    // Keeps the index below within 0 to 99, and ends the row of a bare hand, which has no weapon
    // to index.
    if ((kind != 0 && kind != 1) || weapon < 0 || weapon >= 100) continue;
    (kind == 0 ? skills.g_nMeleeWeaponSkill : skills.g_nRangeWeaponSkill)[static_cast<size_t>(weapon)] =
        skill;
  }
}

// A missing key leaves 0, which LastingSkills::contains never matches.
void readLastingSkills(LastingSkills& skills) {
  g_GameSetTing->GetInteger("SkillsIcon", "ExpSkillIdx", 0, &skills.nExpSkillIdx);
  g_GameSetTing->GetInteger("SkillsIcon", "LuckySkillIdx", 0, &skills.nLuckySkillIdx);
  g_GameSetTing->GetInteger("SkillsIcon", "KangkillIdx", 0, &skills.nKangkillIdx);
  g_GameSetTing->GetInteger("SkillsIcon", "YaoPinSkillIdx", 0, &skills.nYaoPinSkillIdx);
}

}  // namespace

// A plain map, empty until g_InitCore fills it.
Texts strCoreInfo;
// Stays empty when the client's language is Chinese, so a lookup finds no other name then.
Global<Texts> strNpcInfo{[](Texts& names) {
  if (_clientlanguage == kChinese) return;
  readTexts(names, "\\settings\\vn\\npc.txt", "sourcename", "targetname", "no npc name", "no npc name");
}};

Global<KTabFile> g_ObjChangeName{[](KTabFile& table) { table.Load("\\settings\\vn\\ObjData.txt"); }};
Global<KTabFile> g_PlayerTitle{[](KTabFile& table) { table.Load("\\Settings\\playertitle.txt"); }};
Global<KTabFile> g_MisslesSetting{[](KTabFile& table) { table.Load("\\settings\\Missles.txt"); }};
Global<KTabFile> g_NpcSetting{[](KTabFile& table) { table.Load("\\settings\\NpcS.txt"); }};
Global<KTabFile> g_CompAtlas{[](KTabFile& table) { table.Load("\\Settings\\item\\atlas_compound.txt"); }};
Global<KTabFile> g_GetMsg{[](KTabFile& table) { table.Load("\\Settings\\EducationMessage.txt"); }};
Global<KTabFile> g_CompEquip{[](KTabFile& table) { table.Load("\\Settings\\item\\other_compound.txt"); }};
Global<KTabFile> g_OrdinSkillsSetting{[](KTabFile& table) { table.Load("\\settings\\Skills.txt"); }};
Global<KTabFile> g_StringResourseTabFile{
    [](KTabFile& table) { table.Load("\\settings\\StringResource.txt"); }};
Global<KTabFile> g_RankTabSetting{[](KTabFile& table) { table.Load("\\settings\\RankSetting.txt"); }};
// These have no loader here and start empty. g_ForbitMap has to be loaded before isForbidden can
// find anything.
Global<KTabFile> g_SkillLevelSetting, g_Meridian, g_ForbitMap, nToolItem;

// Searches the column from row 2 down. An empty cell reads as 0 and is skipped, so 0 is never
// forbidden.
bool isForbidden(const char* column, int value) {
  for (int row = 2; row <= g_ForbitMap->GetHeight(); ++row) {
    int listed = 0;
    if (g_ForbitMap->GetInteger(row, column, 0, &listed) && listed == value) return true;
  }
  return false;
}

Global<KIniFile> g_GameSetTing{[](KIniFile& file) { file.Load("\\update10\\gamesetting.ini"); }};
Global<KIniFile> g_NpcMapDropRate{[](KIniFile& file) { file.Load("\\Settings\\mapList.ini"); }};
Global<KIniFile> g_MapTraffic{[](KIniFile& file) { file.Load("\\settings\\MapTraffic.ini"); }};
Global<KIniFile> g_GoldItemSuit{[](KIniFile& file) { file.Load("\\settings\\itemGoldItemSuit.ini"); }};

Global<KGameglobalSet> _gameGlobalSet{[](KGameglobalSet& set) { set.Init(); }};
Global<LastingSkills> lastingSkills{readLastingSkills};
Global<WeaponSkills> weaponSkills{readWeaponSkills};

// Can be called again: the random numbers and the clock start anew and the texts are reread, but
// an existing network client is kept.
void g_InitCore() {
  std::srand(static_cast<unsigned>(engine::app().clock.wallMs() / 1000));
  timerStart.Start();
  if (!nAcclient) nAcclient = new CGameClient(2, 2, 262144, 8192, 0);
  // readTexts doesn't overwrite keys, so without this the old texts would survive a second call,
  // even in another language.
  strCoreInfo.clear();
  readTexts(strCoreInfo,
            _clientlanguage == kChinese ? "\\settings\\lang\\zh\\stringtable_core.txt"
                                        : "\\update10\\stringtable_core.txt",
            "key", "value", "no key", "no value");
}

// Leaves the network client and the texts alone; only the map and the walk end here.
void g_ReleaseCore() {
  g_SubWorldSet->Close();
  g_ScenePlace->ClosePlace();
  g_fp->reSet(false);  // until the next map is open, he would go on to the old goal
}

void ccMessageBox_new(const char* text, const char* title, bool replace, int kind, int value, int value2) {
  gameLayer().ccMessageBox_new(text, title, replace, kind, value, value2);
}

// Each number passes its present value as the default, so a key missing from the file leaves the
// member as it was.
void KGameglobalSet::Init() {
  const KIniFile& file = *g_GameSetTing;
  const auto number = [&](const char* section, const char* key, int& value) {
    file.GetInteger(section, key, value, &value);
  };
  const auto pair = [&](const char* key, Pair& value) {
    file.GetInteger2("SYSTEM", key, &value.first, &value.second);
  };
  number("Item", "loadItemMagic", loadItemMagic);
  pair("ItemDropRate", ItemDropRate);
  pair("NpcAttackSpeed", NpcAttackSpeed);
  number("SYSTEM", "ThrowAwayItem", ThrowAwayItem);
  number("SYSTEM", "ItemUseLevel", ItemUseLevel);
  number("SYSTEM", "GoldAllActive", GoldAllActive);
  number("SYSTEM", "EquipAllActive", EquipAllActive);
  number("SKILLSET", "SeriesTrimMax", SeriesTrimMax);
  // The keys count from 1 and the array from 0: SeriesTrimParam1 goes to element 0.
  for (size_t i = 0; i < SeriesTrimParam.size(); ++i)
    number("SKILLSET", textf("SeriesTrimParam%zu", i + 1).c_str(), SeriesTrimParam[i]);
  number("Gameconfig", "attackRadius", attackRadius);
  number("Gameconfig", "SamePlayerMaskID", SamePlayerMaskID);
}

// Puts the members back to their initial values. Init falls back on the present ones, so without
// this a second Init would keep old numbers for missing keys.
void KGameglobalSet::Release() { *this = {}; }

// The check for more than 0 is needed because a skill that isn't configured is stored as 0, and
// skill 0 would otherwise match it.
bool LastingSkills::contains(int skill) const {
  return skill > 0 && (skill == nExpSkillIdx || skill == nLuckySkillIdx || skill == nKangkillIdx ||
                       skill == nYaoPinSkillIdx);
}
