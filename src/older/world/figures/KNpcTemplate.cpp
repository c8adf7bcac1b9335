/*
 * Gathers the data that characters of one sort share from the settings table and from Lua scripts.
 * A KNpcTemplate is filled in two steps: InitNpcBaseData reads a table row, then InitNpcLevelData
 * asks a script for the life at a level and passes on the series read in the first step. Calls
 * into Lua go through callNumber, which turns failures into 0. KInstantSpecial separately loads
 * lists of picture and sound names on first demand.
 */
#include "older/world/figures/KNpcTemplate.h"

#include "core/script/KLuaScript.h"
#include "older/world/looks/NpcResFiles.h"
#include "older/world/shell/Core.h"

namespace {

std::string text(int row, const char* column) {
  char value[128];
  g_NpcSetting->GetString(row, column, "", value, sizeof value);
  return value;
}

// Calls a function of a script that returns a number. A missing result counts as 0.
template <class... Arguments>
int callNumber(KLuaScript& script, const char* function, const char* format, Arguments... arguments) {
  lua_State* const state = script.state();
  if (!state) return 0;
  // Comparing with this height shows whether the call left a result, and restoring it below keeps
  // the stack from growing with each call.
  const int top = lua_gettop(state);
  double result = 0;
  if (script.CallFunction(function, 1, format, arguments...) && lua_gettop(state) > top)
    result = lua_tonumber(state, -1);
  lua_settop(state, top);
  // Fractions are cut off, so 12.9 gives 12. NaN fails both comparisons and becomes 0, as do
  // numbers too large for an int.
  return result >= INT32_MIN && result <= INT32_MAX ? static_cast<int>(result) : 0;
}

}  // namespace

int KNpcTemplate::InitNpcBaseData(int templateRow) {
  if (templateRow < 0) return 0;
  // Templates count from 0, but row 1 holds the column names, so template 0 is in row 2.
  const int row = templateRow + 2;
  m_Name = text(row, "Name");
  m_ActionScript = text(row, "ActionScript");
  m_LevelScript = text(row, "LevelScript");
  struct Column {
    const char* name;
    int KNpcTemplate::* field;
    int absent;
  };
  // The last number stands in for an absent cell. The columns "AttackSpeed" and "CastSpeed" go
  // into fields that hold frames, unlike "WalkSpeed" and "RunSpeed".
  constexpr Column kColumns[] = {
      {"Kind", &KNpcTemplate::m_Kind, 0},
      {"Camp", &KNpcTemplate::m_Camp, 0},
      {"Series", &KNpcTemplate::m_Series, 0},
      {"HeadImage", &KNpcTemplate::m_HeadImage, 0},
      {"ClientOnly", &KNpcTemplate::m_ClientOnly, 0},
      {"CorpseIdx", &KNpcTemplate::m_CorpseIdx, 0},
      {"DeathFrame", &KNpcTemplate::m_DeathFrame, 12},
      {"WalkFrame", &KNpcTemplate::m_WalkFrame, 15},
      {"StandFrame", &KNpcTemplate::m_StandFrame, 15},
      {"StandFrame1", &KNpcTemplate::m_StandFrame1, 15},
      {"RunFrame", &KNpcTemplate::m_RunFrame, 15},
      {"HurtFrame", &KNpcTemplate::m_HurtFrame, 10},
      {"WalkSpeed", &KNpcTemplate::m_WalkSpeed, 5},
      {"AttackSpeed", &KNpcTemplate::m_AttackFrame, 20},
      {"CastSpeed", &KNpcTemplate::m_CastFrame, 20},
      {"RunSpeed", &KNpcTemplate::m_RunSpeed, 10},
      {"ArmorType", &KNpcTemplate::m_ArmorType, 0},
      {"HelmType", &KNpcTemplate::m_HelmType, 0},
      {"WeaponType", &KNpcTemplate::m_WeaponType, 0},
      {"HorseType", &KNpcTemplate::m_HorseType, -1},
      {"RideHorse", &KNpcTemplate::m_RideHorse, 0},
      {"Stature", &KNpcTemplate::m_Stature, 0},
  };
  for (const Column& column : kColumns)
    g_NpcSetting->GetInteger(row, column.name, column.absent, &(this->*column.field));
  return 1;
}

// Relies on m_Series from InitNpcBaseData; GetTemplate ensures this by copying a base template
// first.
int KNpcTemplate::InitNpcLevelData(int templateRow, KLuaScript* script, int level) {
  if (!script || templateRow < 0 || level < 1) return 0;
  m_Level = level;
  m_NpcSettingIdx = templateRow;
  std::array<double, 3> values{};
  for (size_t i = 0; i < values.size(); ++i)
    g_NpcSetting->GetDouble(templateRow + 2, textf("LifeParam%zu", i + 1).c_str(), 0, &values[i]);
  m_Life = GetNpcKeyDataFromScript(script, "Life", level, values[0], values[1], values[2], m_Series);
  // A failed script call gives 0, so this also keeps a character from starting without life.
  if (m_Life < 1) m_Life = 100;
  return 1;
}

int KNpcTemplate::GetNpcKeyDataFromScript(KLuaScript* script, const char* key, int level, double p1,
                                          double p2, double p3, int series) {
  if (!script || level < 1) return 0;
  // The script receives series and level before the key, another order than the parameters here.
  return callNumber(*script, "GetNpcKeyData", "ddsnnn", series, level, key, p1, p2, p3);
}

int KNpcTemplate::GetNpcLevelDataFromScript(KLuaScript* script, const char* key, int level, const char* param,
                                            int series) {
  // An empty parameter gives 0 without a call to the script.
  if (!script || !param || !*param) return 0;
  return callNumber(*script, "GetNpcLevelData", "ddss", series, level, key, param);
}

// Compares names exactly, including case, and takes the first match. 0 means that no row has the
// name.
int KNpcTemplate::SkillString2Id(const char* skillName) {
  if (!skillName || !*skillName) return 0;
  KTabFile& skills = *g_OrdinSkillsSetting;
  for (int row = 2; row <= skills.GetHeight(); ++row) {
    char name[101];
    skills.GetString(row, "SkillName", "", name, sizeof name);
    if (std::strcmp(name, skillName) != 0) continue;
    int id = 0;
    skills.GetInteger(row, "SkillId", 0, &id);
    return id;
  }
  return 0;
}

void KInstantSpecial::LoadSprName() {
  m_SprName = {};
  KTabFile table;
  if (!table.Load(npcres::kInstantEffects)) return;
  for (size_t i = 0; i < m_SprName.size(); ++i) {
    char name[256];
    // Entry 0 comes from row 2, below the column names; the name is found by the column's number,
    // 3.
    table.GetString(static_cast<int>(i) + 2, 3, "", name, sizeof name);
    m_SprName[i] = name;
  }
}

void KInstantSpecial::LoadSoundName() {
  m_SoundName = {};
  KIniFile sounds;
  if (!sounds.Load("\\settings\\SoundList.txt")) return;
  for (size_t i = 0; i < m_SoundName.size(); ++i) {
    char name[256];
    sounds.GetString("Game", textf("%zu", i).c_str(), "", name, sizeof name);
    m_SoundName[i] = name;
  }
}

std::string KInstantSpecial::GetSprName(int index) {
  if (index < 0 || index >= static_cast<int>(m_SprName.size())) return {};
  // An index out of range returns before this and loads nothing. m_Loaded is set even if a file
  // could not be read, so a failed load leaves empty names and is not tried again.
  if (!m_Loaded) {
    LoadSprName();
    LoadSoundName();
    m_Loaded = true;
  }
  return m_SprName[static_cast<size_t>(index)];
}
