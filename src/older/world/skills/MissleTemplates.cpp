/*
 * Reads the table of missile settings into templates and copies a template into a missile when it
 * is launched. The library goes through the rows once and keeps one template per id, which is
 * looked up by that id afterwards. Plain numbers are read through a list of columns and fields;
 * texts, heights and the images and sounds of the states need their own code. A missile takes a
 * copy of the settings, so what changes in flight leaves the template as it is.
 */
#include <cstring>

#include "core/Random.h"
#include "core/settings/KTabFile.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/skills/KMissle.h"

namespace {

// Ties a column to its field. absent is the value handed on for a missing entry; a flag is stored
// as 1 if the number is above 0, otherwise as 0.
struct Number {
  const char* column;
  int MissleSettings::* value;
  int absent = 0;
  bool isFlag = false;
};
using M = MissleSettings;
constexpr Number kNumbers[] = {
    {"LifeTime", &M::m_LifeTime},
    {"Speed", &M::m_Speed},
    {"CollidRange", &M::m_CollidRange},
    {"ColVanish", &M::m_ColVanish, 0, true},
    {"CanColFriend", &M::m_CanColFriend, 0, true},
    {"CanSlow", &M::m_CanSlow, 0, true},
    {"IsRangeDmg", &M::m_IsRangeDmg, 0, true},
    {"DmgRange", &M::m_DmgRange},
    {"MoveKind", &M::m_MoveKind},
    {"FollowKind", &M::m_FollowKind},
    {"Zacc", &M::m_Zacc},
    {"Zspeed", &M::m_Zspeed},
    {"Param1", &M::m_Param1},
    {"Param2", &M::m_Param2},
    {"Param3", &M::m_Param3},
    {"AutoExplode", &M::m_AutoExplode, 0, true},
    {"DmgInterval", &M::m_DmgInterval},
    {"RedLum", &M::m_RedLum, 255},
    {"GreenLum", &M::m_GreenLum, 255},
    {"BlueLum", &M::m_BlueLum, 255},
};

std::string text(KITabFile& table, int row, const std::string& column) {
  char value[128];
  table.GetString(row, column.c_str(), "", value, sizeof value);
  // The length is bounded by the buffer, so a text that fills all 128 bytes without a closing zero
  // is still read correctly.
  return {value, strnlen(value, sizeof value)};
}

}  // namespace

Global<KMisslesLib> g_MisslesLib{[](KMisslesLib& templates) { templates.load(*g_MisslesSetting); }};

void KMisslesLib::load(KITabFile& table) {
  for (int row = 2; row <= table.GetHeight(); ++row) {
    const int id = numberIn(table, row, "MissleId", -1);
    // Ids outside 1 to kSize - 1 have no place and are skipped. If an id occurs twice, the later
    // row replaces the earlier one.
    if (id < 1 || id >= kSize) continue;
    auto& missile = m_templates[static_cast<size_t>(id)];
    missile = std::make_unique<KMissleTemplate>();
    missile->GetInfoFromTabFile(&table, row);
    missile->m_Id = id;
  }
}

const KMissleTemplate& KMisslesLib::operator[](int id) const {
  // An unknown id yields this shared empty template, so the caller gets a valid reference in any
  // case.
  static const KMissleTemplate none;
  const bool exists = id > 0 && id < kSize && m_templates[static_cast<size_t>(id)];
  return exists ? *m_templates[static_cast<size_t>(id)] : none;
}

int KMissleTemplate::GetInfoFromTabFile(int row) { return GetInfoFromTabFile(&*g_MisslesSetting, row); }

int KMissleTemplate::GetInfoFromTabFile(KITabFile* table, int row) {
  if (!table || row < 1) return 0;
  for (const Number& n : kNumbers) {
    const int value = numberIn(*table, row, n.column, n.absent);
    this->*n.value = n.isFlag ? value > 0 : value;
  }
  m_MissleName = text(*table, row, "MissleName");
  // Kept in 1024ths for the flight: 10 in the table becomes 10240, which take() turns back into 10
  // for m_Height.
  m_MissleHeight = numberIn(*table, row, "MissleHeight") * 1024;
  m_ResponseSkill = numberIn(*table, row, "ResponseSkill");
  m_LightRadius = static_cast<uint16_t>(numberIn(*table, row, "LightRadius", 50));
  m_MultiShow = numberIn(*table, row, "MultiShow") > 0;
  m_ColFollowTarget = numberIn(*table, row, "ColFollowTarget");
  loop.m_LoopPlay = numberIn(*table, row, "LoopPlay") > 0;
  loop.m_SubLoop = numberIn(*table, row, "SubLoop") > 0;
  loop.m_SubStart = numberIn(*table, row, "SubStart");
  loop.m_SubStop = numberIn(*table, row, "SubStop");

  for (size_t set = 0; set < states.size(); ++set) {
    // The second set has a B before the number: the first image is in AnimFile1 for one set and in
    // AnimFileB1 for the other.
    const char* const suffix = set ? "B" : "";
    for (size_t i = 0; i < states[set].size(); ++i) {
      KMissleResEntry& state = states[set][i];
      const std::string end = suffix + std::to_string(i + 1);
      state.image = text(*table, row, "AnimFile" + end);
      state.sound = text(*table, row, "SndFile" + end);
      state.readInfo(text(*table, row, "AnimFileInfo" + end).c_str());
    }
  }
  return 1;
}

void KMissle::take(const KMissleTemplate& model) {
  // Copies only the settings part. The counters of the flight are not in it and must be cleared,
  // or a used slot would start with old values.
  static_cast<MissleSettings&>(*this) = model;
  m_MoveCounter = m_TurnFrame = m_CurrentFrame = m_CircleDir = 0;
  m_Height = m_MissleHeight >> 10;
  // With m_MultiShow chance picks one of the two sets of images for the whole flight.
  m_Res.take(model.states[model.m_MultiShow && g_Random(2) ? 1 : 0], model.loop);
}
