/*
 * Loads the tables for levels, leadership, new characters and founding a guild, and finds players
 * among the used slots. The constructor prepares the slot lists, marks slot 1 as used and then
 * loads the tables. KPlayer::SyncCurPlayer later asks them for the experience and leadership level
 * of the entering character. Levels count from 1 while the arrays count from 0, so the lookups
 * check the level and subtract 1.
 */
#include "older/world/player/KPlayerSet.h"

#include <string_view>

#include "core/settings/KIniFile.h"
#include "core/settings/KTabFile.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"

namespace {

constexpr int kSlots = decltype(Player)::Object::kSize;  // 0 means none

constexpr bool isLevel(int level, size_t count) { return level >= 1 && static_cast<size_t>(level) <= count; }

}  // namespace

// ---- Levels

int KLevelAdd::Init() {
  constexpr int kFirstRow = 2;
  KTabFile experience, added;
  if (!experience.Load("\\settings\\npc\\player\\level_exp.txt")) return 0;
  for (size_t i = 0; i < m_LevelExp.size(); ++i)
    m_LevelExp[i] = numberIn(experience, static_cast<int>(i) + kFirstRow, 2, 0);
  if (!added.Load("\\settings\\npc\\player\\level_add.txt")) return 0;
  // The file has a row for each series and a column for each value, while the array is indexed by
  // value first: value 3 of series 1 comes from row 3, column 5.
  for (size_t column = 0; column < m_Values.size(); ++column)
    for (size_t series = 0; series < m_Values[column].size(); ++series)
      m_Values[column][series] =
          numberIn(added, static_cast<int>(series) + kFirstRow, static_cast<int>(column) + 2, 0);
  return 1;
}

int KLevelAdd::GetLevelExp(int level) const {
  return isLevel(level, m_LevelExp.size()) ? m_LevelExp[static_cast<size_t>(level) - 1] : 0;
}
int KLevelAdd::value(Column column, int series) const {
  return series >= 0 && series < 5 ? m_Values[column][static_cast<size_t>(series)] : 0;
}
int KLevelAdd::resist(Column column, int series, int level) const {
  // The table holds hundredths per level, and the division drops the rest: with 30, level 50 gives
  // 15 and level 3 gives 0.
  return isLevel(level, 499) ? level * value(column, series) / 100 : 0;
}

// ---- Leadership

int KTeamLeadExp::Init() {
  KTabFile table;
  if (!table.Load("\\settings\\npc\\player\\level_lead_exp.txt")) return 0;
  for (size_t i = 0; i < m_Levels.size(); ++i) {
    const int row = static_cast<int>(i) + 2;
    // Going through uint32_t keeps a negative int within 32 bits: -1 becomes 4294967295 instead of
    // filling all 64. GetLevelExp can therefore cast back without loss.
    m_Levels[i] = {static_cast<uint64_t>(static_cast<uint32_t>(numberIn(table, row, 2, 0))),
                   numberIn(table, row, 3, 1)};
  }
  return 1;
}

// Each row holds the experience at which its level ends: with 100, 300 and 600, an experience of
// 299 is level 2 and 300 is level 3. A current level above 0 is a shortcut that tries that level
// and the next one first. It doesn't look lower, so after a loss of experience only 0 finds the
// level anew.
int KTeamLeadExp::GetLevel(uint32_t experience, int currentLevel) const {
  if (!experience) return 1;
  if (currentLevel > 99) return 100;
  if (currentLevel > 0) {
    const auto next = static_cast<size_t>(currentLevel);
    if (m_Levels[next - 1].experience > experience) return currentLevel;
    if (m_Levels[next].experience > experience) return currentLevel + 1;
  }
  for (size_t i = 0; i < m_Levels.size(); ++i)
    if (m_Levels[i].experience > experience) return static_cast<int>(i) + 1;
  return 100;
}
int KTeamLeadExp::GetMemNumFromExp(uint32_t experience) const {
  if (!experience) return m_Levels[0].members;
  for (const Level& level : m_Levels)
    if (level.experience > experience) return level.members;
  // Experience beyond the last threshold gets the last row's team size.
  return m_Levels.back().members;
}
int KTeamLeadExp::GetMemNumFromLevel(int level) const {
  return isLevel(level, m_Levels.size()) ? m_Levels[static_cast<size_t>(level) - 1].members : 1;
}
uint32_t KTeamLeadExp::GetLevelExp(int level) const {
  return isLevel(level, m_Levels.size())
             ? static_cast<uint32_t>(m_Levels[static_cast<size_t>(level) - 1].experience)
             : 0;
}

// ---- New characters

int KNewPlayerAttribute::Init() {
  KIniFile file;
  if (!file.Load("\\settings\\npc\\player\\NewPlayerBaseAttribute.ini")) return 0;
  // The position of a name is the number of its series, from metal as 0 to earth as 4, so the
  // order must stay.
  constexpr const char* kSeries[] = {"metal", "wood", "water", "fire", "earth"};
  for (size_t i = 0; i < std::size(kSeries); ++i) {
    file.GetInteger(kSeries[i], "Strength", 0, &m_nStrength[i]);
    file.GetInteger(kSeries[i], "Dexterity", 0, &m_nDexterity[i]);
    file.GetInteger(kSeries[i], "Vitality", 0, &m_nVitality[i]);
    file.GetInteger(kSeries[i], "Engergy", 0, &m_nEngergy[i]);
    file.GetInteger(kSeries[i], "Lucky", 0, &m_nLucky[i]);
  }
  return 1;
}

// ---- The set

KPlayerSet::KPlayerSet() {
  m_FreeIdx.Init(kSlots);
  m_UseIdx.Init(kSlots);
  m_UseIdx.Insert(1);
  Init();
}

int KPlayerSet::Init() {
  if (!m_cLevelAdd.Init() || !m_cLeadExp.Init() || !m_cNewPlayerAttribute.Init()) return 0;
  KIniFile guild;
  // Unlike the tables above, this file may be absent: the guild values return to their defaults
  // and loading still succeeds. If the file is there, a missing key gets the number given in its
  // call below.
  if (!guild.Load("\\settings\\tong\\TongSet.ini")) {
    m_TongCreate = {};
    return 1;
  }
  guild.GetInteger("TongCreate", "Level", 60, &m_TongCreate.level);
  guild.GetInteger("TongCreate", "LeadLevel", 10, &m_TongCreate.leadLevel);
  guild.GetInteger("TongCreate", "Money", 500'000, &m_TongCreate.money);
  guild.GetInteger("TongCreate", "Item", -1, &m_TongCreate.item);
  guild.GetInteger("TongSet", "CampFee", -1, &m_TongCreate.campFee);
  return 1;
}

template <class Test>
int KPlayerSet::find(Test test) const {
  // GetNext(0) gives the first used slot, and 0 ends the walk, so 0 can also stand for nobody
  // found. The first match wins.
  for (int slot = m_UseIdx.GetNext(0); slot; slot = m_UseIdx.GetNext(slot))
    if (test(Player[slot])) return slot;
  return 0;
}

int KPlayerSet::FindSame(uint32_t id) const {
  return find([&](const KPlayer& player) { return player.m_dwPlayerID == id; });
}
int KPlayerSet::FindPlayerID(int npcIndex) const {
  return find([&](const KPlayer& player) { return player.m_nNpcIndex == npcIndex; });
}
int KPlayerSet::FindClient(int connection) const {
  return find([&](const KPlayer& player) { return player.m_nNetConnectIdx == connection; });
}
int KPlayerSet::FindNameID(const char* name) const {
  return find([&](const KPlayer& player) { return player.npc().m_Name == name; });
}
// The search stops at the first player who has no connection or bears the name. Only one with a
// connection, numbered 0 or more, is returned; stopping at one without gives 0.
int KPlayerSet::CheckLiXian(const char* name) const {
  const int slot =
      find([&](const KPlayer& player) { return player.m_nNetConnectIdx < 0 || player.npc().m_Name == name; });
  return slot && Player[slot].m_nNetConnectIdx >= 0 ? slot : 0;
}
