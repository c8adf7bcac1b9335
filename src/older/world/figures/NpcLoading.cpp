// A character's values from its template and the settings, and how its look changes.
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/figures/NpcFields.h"
#include "older/world/looks/KNpcResList.h"
#include "older/world/looks/NpcResFiles.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/DisplayOptions.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"

namespace {

// Gives a character its values, either from the base values of players or from a template and the
// settings, and rebuilds its look when it transforms. Load chooses the way by the template's
// number; LoadDataFromTemplate takes everything, LoadFrameFromTemplate only looks and ticks, which
// is all that a transformation borrows. updateTransformation compares the wanted m_BianShen with
// m_BianShenApplied and leaves the change to ReSetRes, which sets m_ResType before it builds
// m_DataRes from it.
constexpr int kMan = -1, kWoman = -2;  // templates of players
bool isPlayerTemplate(int row) { return row == kMan || row == kWoman; }

constexpr char kDefaultBody[] = "enemy003";

std::string text(KTabFile& table, int row, const char* column, const char* absent) {
  char value[128];
  table.GetString(row, column, absent, value, sizeof value);
  return value;
}

// `absent` is both the starting value and the default, so the result is defined whatever the table
// holds.
int setting(int row, const char* column, int absent) {
  int value = absent;
  g_NpcSetting->GetInteger(row, column, absent, &value);
  return value;
}

// The body that the settings name, else that of a row of the table of kinds.
std::string bodyOf(int row, const char* absent, int kindRow) {
  std::string body = text(*g_NpcSetting, row, "NpcResType", absent);
  return body.empty() ? text(*g_NpcKindFile, kindRow, "人物名称", kDefaultBody) : body;
}

// The format takes the number of the current map, which makes the key in the section List; a
// missing key counts as 0.
int mapFlag(const char* format) {
  int value = 0;
  g_NpcMapDropRate->GetInteger("List", textf(format, SubWorld->m_SubWorldID).c_str(), 0, &value);
  return value;
}

}  // namespace

void KNpc::Load(int settingIdx, int level, int, int) {
  m_PathFinder.Init(m_Index);
  // GetNpcCopyFromTemplate ignores levels below 1, and the character would keep its old values.
  level = std::max(1, level);
  if (isPlayerTemplate(settingIdx)) {
    m_Level = level;
    loadPlayerValues(settingIdx);
  } else {
    // Must come before the settings are read, since the template sets m_ClientOnly too and the
    // settings have the last word.
    GetNpcCopyFromTemplate(settingIdx, level);
    // Rows of the settings lie two below the template numbers: template 0 is in row 2.
    const int row = settingIdx + 2;
    m_ResType = bodyOf(row, kDefaultBody, 2);
    m_AIMode = setting(row, "AIMode", 12);
    for (size_t i = 0; i < 9; ++i) m_AIParam[i] = setting(row, textf("AIParam%zu", i + 1).c_str(), 12);
    m_ActiveRadius = setting(row, "ActiveRadius", 12);
    m_ClientOnly = setting(row, "ClientOnly", 0) > 0;
    m_IsRevive = setting(row, "IsRevive", 0);
    loadMapFlags();
    // These modes carry their own number in the seventh parameter, in place of the AIParam7 just
    // read.
    if (m_AIMode == 11 || m_AIMode == 12 || m_AIMode == 17) m_AIParam[6] = m_AIMode;
  }
  // Players need this, because loadPlayerValues doesn't touch the camp.
  m_CurrentCamp = m_Camp;
}

void KNpc::loadMapFlags() {
  m_IsScript = static_cast<uint8_t>(mapFlag("%d_IsScript"));
  m_IsCreat = static_cast<uint8_t>(mapFlag("%d_IsCreat"));
}

void KNpc::loadPlayerValues(int settingIdx) {
  const PlayerBaseValue& base = NpcSet->m_PlayerBaseValue;
  // Serves as an index into the arrays of frames: 0 for a man, 1 for a woman.
  const size_t woman = settingIdx == kWoman;
  m_NpcSettingIdx = settingIdx;
  m_Sex = settingIdx == kWoman;
  m_ResType = woman ? "MainLady" : "MainMan";
  m_WalkFrames = base.WalkFrame[woman];
  m_RunFrames = base.RunFrame[woman];
  m_StandFrames = base.StandFrame[woman];
  m_WalkSpeed = base.WalkSpeed;
  m_RunSpeed = base.RunSpeed;
  m_HurtFrames = base.HurtFrame;
  m_AttackFrames = base.AttackFrame;
}

void KNpc::GetNpcCopyFromTemplate(int settingIdx, int level) {
  if (settingIdx >= 0 && level >= 1) LoadDataFromTemplate(NpcSet->GetTemplate(settingIdx, level));
}

void KNpc::GetFrameCopyFromTemplate(int settingIdx, int level) {
  if (settingIdx >= 0 && level >= 1) LoadFrameFromTemplate(NpcSet->GetTemplate(settingIdx, level));
}

void KNpc::LoadDataFromTemplate(const KNpcTemplate* from) {
  if (!from) return;
  LoadFrameFromTemplate(from);
  m_Name = from->m_Name;
  m_Kind = from->m_Kind;
  m_Camp = m_CurrentCamp = from->m_Camp;
  m_Series = from->m_Series;
  m_Level = std::max(1, from->m_Level);
  m_ClientOnly = from->m_ClientOnly;
  m_AttackFrames = from->m_AttackFrame;
  m_CastFrames = from->m_CastFrame;
  m_WalkSpeed = from->m_WalkSpeed;
  m_RunSpeed = from->m_RunSpeed;
  m_NpcSettingIdx = from->m_NpcSettingIdx;
  m_Stature = from->m_Stature;
  m_LifeMax = from->m_Life;
  m_HorseType = from->m_HorseType;
  m_RideHorse = from->m_RideHorse;
  SetstrInfo(NpcText::kScript, from->m_ActionScript);
  // Comes last, when the template's values are all in place.
  RestoreNpcBaseInfo();
}

void KNpc::LoadFrameFromTemplate(const KNpcTemplate* from) {
  if (!from) return;
  m_HeadImage = from->m_HeadImage;
  m_CorpseIdx = from->m_CorpseIdx;
  m_DeathFrames = from->m_DeathFrame;
  m_WalkFrames = from->m_WalkFrame;
  m_HurtFrames = from->m_HurtFrame;
  m_StandFrames = from->m_StandFrame;
  m_RunFrames = from->m_RunFrame;
  m_StandFrames1 = from->m_StandFrame1;
  m_HelmType = from->m_HelmType;
  m_ArmorType = from->m_ArmorType;
  m_WeaponType = from->m_WeaponType;
}

// A nonzero `own` brings back the character's own look, 0 puts on that of m_BianShen.
void KNpc::ReSetRes(int own) {
  if (own) {
    m_ResType.clear();
    if (isPlayerTemplate(m_NpcSettingIdx)) {
      loadPlayerValues(m_NpcSettingIdx);
    } else {
      // Reloads all the data and not just the look, so name, camp and greatest life are the
      // template's again.
      GetNpcCopyFromTemplate(m_NpcSettingIdx, m_Level);
      m_ResType = bodyOf(m_NpcSettingIdx + 2, kDefaultBody, 2);
    }
  } else {
    GetFrameCopyFromTemplate(m_BianShen, m_Level);
    m_ResType = bodyOf(m_BianShen + 2, "", 4);
  }
  const int sign = GetMenuState();  // over the head: an open team or trade outlasts a mask
  m_DataRes.Remove(m_Index);
  m_DataRes.Init(m_ResType, *g_NpcResList, m_Index);
  if (sign) SetMenuState(sign);
  // Gear shows on the character's own body only.
  if (own) m_DataRes.ChangeFeature(m_ResType, m_HelmType, m_ArmorType, m_WeaponType, m_HorseType, m_PiFeng);
  gameLayer().setBuWeiHide(m_Index, own != 0, 1);
}

// Changing from one look to another takes two calls: from 5 to 7, the first restores the own look
// and sets m_BianShenApplied to 0, the second puts on 7. A wanted 0 stops after the first. A
// negative m_BianShen starts no change.
void KNpc::updateTransformation() {
  if (options->nIsShowSamePlayer) m_BianShen = _gameGlobalSet->SamePlayerMaskID;
  if (m_BianShen > 0 && m_BianShenApplied == 0) {
    ReSetRes(0);
    m_BianShenApplied = m_BianShen;
  } else if (m_BianShenApplied != 0 && m_BianShen >= 0 && m_BianShen != m_BianShenApplied) {
    ReSetRes(1);  // the new look follows in the next tick
    m_BianShenApplied = 0;
  }
  // Repeated in each call while a look is worn, so ticks set elsewhere in between don't last.
  if (m_BianShenApplied > 0) GetFrameCopyFromTemplate(m_BianShen, m_Level);
}
