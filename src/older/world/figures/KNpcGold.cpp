/*
 * Turns a character's current values into those of a golden form and back. KNpcGoldTemplate reads
 * the forms into rows by type; `apply` overwrites resistances, multiplies by the row's factors and
 * adds its additions, and RecoverBackData reverses the last two by dividing and subtracting. Both
 * work directly on `Npc[m_NpcIndex]`, so Init has to set the slot first. m_GoldApplied records
 * that a form is in force, and GetGoldType and RecoverBackData depend on it. A small separate
 * class lets shares of experience run out by time or distance.
 */
#include "older/world/figures/KNpcGold.h"

#include "core/Random.h"
#include "core/script/KLuaScript.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/figures/KNpcTemplate.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"

namespace {

using Row = KNpcGoldTemplate::Row;
// m_Rows has 31 entries, 0 to 30, so kTypes is the highest usable type. SetGoldCurrentType accepts
// the narrower range up to kServerTypes.
constexpr int kTypes = 30, kServerTypes = 16;

// Undoing a factor relies on integer division: life 200 with factor 3 becomes 600, and 600 / 3 is
// 200 again. A factor of 0 wipes the value out, so `without` is put there instead, 100 for life.
struct Factor {  // multiplies a value; `without` stands there again after a factor of 0
  const char* column;
  int Row::* factor;
  int& (*value)(KNpc&);
  int without;
};
constexpr Factor kFactors[] = {
    {"Exp", &Row::Exp, [](KNpc& npc) -> int& { return npc.m_Experience; }, 1},
    {"Life", &Row::Life, [](KNpc& npc) -> int& { return npc.m_CurrentLifeMax; }, 100},
    {"LifeReplenish", &Row::LifeReplenish, [](KNpc& npc) -> int& { return npc.m_CurrentLifeReplenish; }, 0},
    {"AttackRating", &Row::AttackRating, [](KNpc& npc) -> int& { return npc.m_CurrentAttackRating; }, 0},
    {"Defense", &Row::Defense, [](KNpc& npc) -> int& { return npc.m_CurrentDefend; }, 0},
    {"MinDamage", &Row::MinDamage, [](KNpc& npc) -> int& { return npc.m_PhysicsDamage.Value[0]; }, 0},
    {"MaxDamage", &Row::MaxDamage, [](KNpc& npc) -> int& { return npc.m_PhysicsDamage.Value[2]; }, 5},
};
struct Addition {
  const char* column;
  int Row::* added;
  int KNpc::* value;
};
// Unlike factors, additions survive other changes made in between: 5 + 3 = 8, raised elsewhere to
// 10, goes back to 7.
constexpr Addition kAdditions[] = {
    {"Treasure", &Row::Treasure, &KNpc::m_CurrentTreasure},
    {"WalkSpeed", &Row::WalkSpeed, &KNpc::m_CurrentWalkSpeed},
    {"RunSpeed", &Row::RunSpeed, &KNpc::m_CurrentRunSpeed},
    {"AttackSpeed", &Row::AttackSpeed, &KNpc::m_CurrentAttackSpeed},
    {"CastSpeed", &Row::CastSpeed, &KNpc::m_CurrentCastSpeed},
};
struct Resisted {
  const char* column;
  const char* maxColumn;
  Element element;
};
// Row::resist and m_ResistBackup are indexed by the position in this list, while `element` is the
// index into the arrays of KNpc. Reordering one without the others would mix up resistances.
constexpr Resisted kResists[] = {{"FireResist", "FireResistMax", Element::Fire},
                                 {"ColdResist", "ColdResistMax", Element::Cold},
                                 {"LightingResist", "LightingResistMax", Element::Lighting},
                                 {"PoisonResist", "PoisonResistMax", Element::Poison},
                                 {"PhycicsResist", "PhycicsResistMax", Element::Physics}};

// The map's number is part of the key: on map 53, "%d_AutoGoldenNpc" looks up "53_AutoGoldenNpc".
int listed(const char* format) {
  int value = 0;
  g_NpcMapDropRate->GetInteger("List", textf(format, SubWorld->m_SubWorldID).c_str(), 0, &value);
  return value;
}

}  // namespace

int KNpcGoldTemplate::Init() {
  KTabFile table;
  if (!table.Load("\\settings\\npc\\NpcGoldTemplate.txt")) return 0;
  // Row 1 holds the column names, so 17 rows give 16 types, and type 1 is in row 2. Further rows
  // than kTypes are ignored because m_Rows has no room for them.
  m_RowCount = std::clamp(table.GetHeight() - 1, 0, kTypes);
  for (int type = 1; type <= m_RowCount; ++type) {
    Row& row = m_Rows[static_cast<size_t>(type)];
    const auto read = [&](const char* column, int absent, int& out) {
      table.GetInteger(type + 1, column, absent, &out);
    };
    // Absent factors read as 1 and absent additions as 0, the numbers that leave a value
    // unchanged.
    for (const Factor& factor : kFactors) read(factor.column, 1, row.*factor.factor);
    for (const Addition& addition : kAdditions) read(addition.column, 0, row.*addition.added);
    read("SkillID", 0, row.SkillID);
    read("SkillLevel", 5, row.SkillLevel);
    for (size_t i = 0; i < row.resist.size(); ++i) {
      read(kResists[i].column, 0, row.resist[i].value);
      read(kResists[i].maxColumn, 0, row.resist[i].max);
    }
  }
  return 1;
}

const Row& KNpcGoldTemplate::row(int type) const {
  return m_Rows[type > 0 && type <= kTypes ? static_cast<size_t>(type) : 0];
}

// Without this reset, a reused slot could keep m_GoldApplied, and RecoverBackData would divide
// values that were never multiplied.
void KNpcGold::Init(int npcIndex) {
  *this = {};
  m_NpcIndex = npcIndex;
}

void KNpcGold::SetGoldType(int capable) { m_GoldCapable = capable != 0; }

// Resistances need a copy because `apply` replaces them; the old numbers cannot be worked out from
// the row.
void KNpcGold::backUp() {
  const KNpc& npc = Npc[m_NpcIndex];
  for (size_t i = 0; i < m_ResistBackup.size(); ++i) {
    const auto element = static_cast<size_t>(kResists[i].element);
    m_ResistBackup[i] = {npc.m_CurrentResist[element], npc.m_CurrentResistMax[element]};
  }
}

// GetGoldType still returns 0 after this, since the character is marked as capable but no form is
// applied.
void KNpcGold::SetGoldTypeAndBackData() {
  m_GoldType = 0;
  m_GoldCapable = true;
  m_GoldApplied = false;
  backUp();
}

void KNpcGold::SetBossTypeAndBackData(int type) {
  m_GoldType = type;
  m_GoldCapable = m_GoldApplied = true;
  backUp();
}

void KNpcGold::SetGoldCurrentType(int type, int) {
  if (type < 1 || type > kServerTypes) return ClientClearState();
  // Has to run while m_GoldType still names the old form, whose row supplies the divisors. Going
  // from life factor 3 to 2 takes 200 to 600, back to 200, then to 400; without this step it would
  // end at 1200.
  RecoverBackData();
  m_GoldType = type;
  m_GoldCapable = m_GoldApplied = true;
  apply(type);
}

void KNpcGold::ClientClearState() { m_GoldCapable = m_GoldApplied = false; }

void KNpcGold::apply(int type) {
  const Row& row = NpcSet->m_GoldTemplate.row(type);
  KNpc& npc = Npc[m_NpcIndex];
  for (size_t i = 0; i < row.resist.size(); ++i) {
    const auto element = static_cast<size_t>(kResists[i].element);
    npc.m_CurrentResist[element] = row.resist[i].value;
    npc.m_CurrentResistMax[element] = row.resist[i].max;
  }
  for (const Factor& factor : kFactors) factor.value(npc) *= row.*factor.factor;
  for (const Addition& addition : kAdditions) npc.*addition.value += row.*addition.added;
  // Set after the factors, so the character has full life by the new maximum.
  npc.m_CurrentLife = npc.m_CurrentLifeMax;
}

void KNpcGold::RecoverBackData() {
  // The flag is cleared below, so a second call does nothing instead of dividing again.
  if (!m_GoldApplied || m_GoldType > kTypes) return;
  m_GoldApplied = false;
  KNpc& npc = Npc[m_NpcIndex];
  for (size_t i = 0; i < m_ResistBackup.size(); ++i) {
    const auto element = static_cast<size_t>(kResists[i].element);
    npc.m_CurrentResist[element] = m_ResistBackup[i].value;
    npc.m_CurrentResistMax[element] = m_ResistBackup[i].max;
  }
  if (m_GoldType < 0 || m_GoldType > NpcSet->m_GoldTemplate.m_RowCount) return;
  const Row& row = NpcSet->m_GoldTemplate.row(m_GoldType);
  for (const Factor& factor : kFactors) {
    int& value = factor.value(npc);
    value = row.*factor.factor > 0 ? value / (row.*factor.factor) : factor.without;
  }
  for (const Addition& addition : kAdditions) npc.*addition.value -= row.*addition.added;
}

void KNpcGold::RandChangeGold(int flag, int type, int) {
  const int rows = NpcSet->m_GoldTemplate.m_RowCount;
  if (type < 0) return ClientClearState();
  if (type > 0) {
    m_GoldType = type;
    if (rows < 1) return;
    m_GoldApplied = true;
    return apply(type);
  }
  if (m_GoldApplied) return;
  const int rate = listed("%d_AutoGoldenNpc");
  int rank = 0;
  g_GameSetTing->GetInteger("SYSTEM", "MapAutoGoldNpcRank", 0, &rank);
  // A negative rate counts as drawn without a random number, and the cast below makes it huge, so
  // it passes the test for rates under 2. Rates 0 and 1 fail that test; a map without an entry
  // reads as 0 and gets no golden form here.
  const bool drawn =
      rate < 0 || g_Random(static_cast<uint32_t>(rate)) >= g_Random(static_cast<uint32_t>(rank));
  int types = 4;
  g_NpcMapDropRate->GetInteger("List", textf("%d_GoldenType", SubWorld->m_SubWorldID).c_str(), 4, &types);
  if (flag != 1 || !drawn || rows < 1 || static_cast<uint32_t>(rate) < 2) return;
  m_GoldType = types < 0 ? 0 : 1 + static_cast<int>(g_Random(static_cast<uint32_t>(types)));
  m_GoldApplied = true;
  apply(m_GoldType);
}

int KNpcGold::GetGoldNpcLevelDataFromScript(KLuaScript* script, const char* key, int series,
                                            const char* value, int level) {
  return KNpcTemplate::GetNpcLevelDataFromScript(script, key, level, value, series);
}

void KNpcDeathCalcExp::Init(int npcIndex) {
  m_NpcIndex = std::max(0, npcIndex);
  Clear();
}

void KNpcDeathCalcExp::Active() {
  if (Npc[m_NpcIndex].m_Kind != NpcKind::kMonster) return;
  int limit = 400;
  g_GameSetTing->GetInteger("SkillsIcon", "ExpDisDistance", limit, &limit);
  // The limit is compared with a squared distance, so the default of 400 stands for 20 map units.
  const bool away = NpcSet->GetDistanceSquare(m_NpcIndex, Player[1].m_nNpcIndex) > limit;
  // The countdown is lowered before the test: a share with 3 left lapses on the third tick, or at
  // once when the player is away.
  for (Share& share : m_Shares)
    if (share.active && (--share.countdown <= 0 || away))
      share = {.active = false, .value = 1, .countdown = 0};
}
