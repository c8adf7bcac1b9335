/*
 * Turns an id and a level into a skill object and keeps it, so that the same request gets the same
 * object again. Init notes for each id its table row, style and highest level; GetSkill looks
 * among the finished objects and lets InstanceSkill build a missing one. The manager owns the
 * objects, and another Init destroys them, so pointers from before it must not be used afterwards.
 */
#include "older/world/skills/KSkillManager.h"

#include <algorithm>

#include "core/settings/KTabFile.h"
#include "older/world/shell/Core.h"
#include "older/world/skills/KSkill.h"
#include "older/world/skills/KThiefSkill.h"

namespace {

constexpr const char* kThiefFile = "\\SETTINGS\\THIEFSKILL.TXT";
// Levels stay below 64, so two pairs never share a key: id 5 at level 63 gives 383, and id 6 at
// level 1 gives 385.
constexpr int key(int id, int level) { return id * 64 + level; }

}  // namespace

KSkillManager::KSkillManager() = default;
KSkillManager::~KSkillManager() = default;

int KSkillManager::Init() {
  // Set before anything can fail, so an empty table is not read again at each request.
  m_ready = true;
  m_ObjectsById.clear();
  m_InfoById.clear();
  KTabFile& table = *g_OrdinSkillsSetting;
  m_nRowCount = table.GetHeight();
  if (m_nRowCount < 1) return 0;
  for (int row = 2; row <= m_nRowCount; ++row) {
    int id = -1;
    TSkillInfo info{.nTabFileRow = row};
    table.GetInteger(row, "SkillId", -1, &id);
    table.GetInteger(row, "SkillStyle", SkillStyle::kUnusable, &info.nSkillStyle);
    table.GetInteger(row, "MaxLevel", 20, &info.nMaxLevel);
    info.nMaxLevel = std::max(info.nMaxLevel, 0);
    // A row with a bad id or style leaves a blank record, whose row 0 makes InstanceSkill refuse
    // it.
    m_InfoById[id] = id < 1 || info.nSkillStyle < 0 ? TSkillInfo{} : info;
  }
  KTabFile thief;
  int id = 0;
  if (thief.Load(kThiefFile)) thief.GetInteger(2, "SkillId", KThiefSkill::kId, &id);
  if (id > 0) m_InfoById[id] = {.nTabFileRow = 2, .nSkillStyle = SkillStyle::kThief, .nMaxLevel = 1};
  // Ids may be higher than the number of rows, and GetSkill refuses ids above this count.
  for (const auto& [known, info] : m_InfoById) m_nRowCount = std::max(m_nRowCount, known);
  return 1;
}

int KSkillManager::rowCount() {
  if (!m_ready) Init();
  return m_nRowCount;
}

int KSkillManager::maxLevel(int id) {
  if (!m_ready) Init();
  const auto info = m_InfoById.find(id);
  return info == m_InfoById.end() ? 0 : info->second.nMaxLevel;
}

ISkill* KSkillManager::GetSkill(int id, int level) {
  // rowCount also runs Init if needed, so it has to come before the lookup.
  if (!isId(id) || level < 1 || level > kMaxLevel || id > rowCount()) return nullptr;
  const auto found = m_ObjectsById.find(key(id, level));
  return found != m_ObjectsById.end() ? found->second.get() : InstanceSkill(id, level);
}

KSkill* KSkillManager::ordinary(int id, int level) { return dynamic_cast<KSkill*>(GetSkill(id, level)); }

ISkill* KSkillManager::InstanceSkill(int id, int level) {
  const auto found = m_InfoById.find(id);
  if (found == m_InfoById.end() || found->second.nTabFileRow < 1) return nullptr;
  TSkillInfo& info = found->second;

  // Stored under level 1 only, so requests for other levels miss in GetSkill and end here each
  // time.
  if (info.nSkillStyle == SkillStyle::kThief) {  // one object for all levels
    std::unique_ptr<ISkill>& thief = m_ObjectsById[key(id, 1)];
    if (!thief) {
      auto created = std::make_unique<KThiefSkill>();
      created->LoadSetting(kThiefFile);
      thief = std::move(created);
    }
    return thief.get();
  }
  if (info.nSkillStyle > SkillStyle::kLastOrdinary) return nullptr;

  std::unique_ptr<KSkill> skill;
  // The first level requested reads the table row; later ones copy that object and then load their
  // own level's data.
  if (info.nCacheLevel) {
    skill = std::make_unique<KSkill>(static_cast<const KSkill&>(*m_ObjectsById[key(id, info.nCacheLevel)]));
  } else {
    skill = std::make_unique<KSkill>();
    skill->GetInfoFromTabFile(info.nTabFileRow);
    info.nCacheLevel = level;
  }
  skill->SkillId = id;
  skill->m_nLevel = level;
  skill->LoadSkillLevelData(static_cast<unsigned long>(level), info.nTabFileRow);
  return (m_ObjectsById[key(id, level)] = std::move(skill)).get();
}
