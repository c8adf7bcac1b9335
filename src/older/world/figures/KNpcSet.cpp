/*
 * Manages the slots of `Npc`: hands out free ones, fills them with characters and takes them back.
 * One linked list holds the free slot numbers and another those in use, and adding or removing a
 * character moves its number between them. AddServerNpcB does the common work of adding; its
 * callers turn a map position into region and cell, then set what is particular to their sort of
 * character. CheckBalance drops characters and pending requests that have grown old. Templates are
 * built on demand by row and level and kept until Release.
 */
#include "older/world/figures/KNpcSet.h"

#include <set>

#include "core/files/NameHash.h"
#include "core/files/Paths.h"
#include "core/script/KLuaScript.h"
#include "core/text/Strings.h"
#include "engine/base/Text.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/NpcFields.h"
#include "older/world/looks/KNpcResList.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"

namespace {

constexpr int kSlots = decltype(Npc)::Object::kSize, kRequests = 200;
constexpr int kTemplates = 3000, kLevels = 300;
constexpr uint32_t kForgottenAfter = 1000, kStaleAfter = 100;  // ticks

// For templates without a script of their own.
Global<KLuaScript> sharedLevelScript{[](KLuaScript& script) {
  script.InitForData();
  script.Load("\\script\\npclevelscript\\npclevelscript.lua", 0);
}};

// Mps2Map fills the fields through references. Callers give up on a region below 0 before any slot
// is touched.
struct MapPlace {
  int region = -1, mapX = 0, mapY = 0, offX = 0, offY = 0;
  MapPlace(int x, int y) { SubWorld->Mps2Map(x, y, region, mapX, mapY, offX, offY); }
};

}  // namespace

KNpcSet::KNpcSet() { Init(); }

KNpcSet::~KNpcSet() = default;

void KNpcSet::Init() {
  m_GoldTemplate.Init();
  GenRelationTable();
  m_FreeIdx.Init(kSlots);
  m_UseIdx.Init(kSlots);
  // The list gives back the newest entry first, so inserting from the top down makes slot 1 the
  // first to be handed out. Slot 0 is left out because 0 means none.
  for (int slot = kSlots - 1; slot > 0; --slot) m_FreeIdx.Insert(slot);
  LoadPlayerBaseValue("\\settings\\npc\\player\\BaseValue.ini");
  m_ShowFlags = 1;
  m_Request = {};
  m_RequestFreeIdx.Init(kRequests);
  m_RequestUseIdx.Init(kRequests);
  for (int entry = kRequests - 1; entry > 0; --entry) m_RequestFreeIdx.Insert(entry);
}

// Destroys the templates, so pointers obtained from GetTemplate must not be used afterwards.
int KNpcSet::Release() {
  m_TemplateMap.clear();
  return 1;
}

void KNpcSet::LoadPlayerBaseValue(const char* path) {
  KIniFile file;
  file.Load(path);
  PlayerBaseValue& base = m_PlayerBaseValue = {};
  // The present value is also the default, so a key missing from the file keeps the number from
  // PlayerBaseValue.
  const auto read = [&file](const char* section, const char* key, int& value) {
    file.GetInteger(section, key, value, &value);
  };
  for (size_t woman : {0, 1}) {
    const char* const section = woman ? "Female" : "Male";
    read(section, "StandFrame", base.StandFrame[woman]);
    read(section, "WalkFrame", base.WalkFrame[woman]);
    read(section, "RunFrame", base.RunFrame[woman]);
  }
  read("Common", "WalkSpeed", base.WalkSpeed);
  read("Common", "RunSpeed", base.RunSpeed);
  read("Common", "AttackFrame", base.AttackFrame);
  read("Common", "HurtFrame", base.HurtFrame);
}

void KNpcSet::SetID(int slot) {
  if (Npc->isSlot(slot)) Npc[slot].m_ID = static_cast<uint32_t>(m_NpcIdCounter++);
}

bool KNpcSet::IsNpcExist(int slot, uint32_t id) const { return Npc[slot].m_ID == id; }

int KNpcSet::GetNPCBaiTan(int slot) const { return Npc[slot].m_IsStall; }

// `region` has to be a valid index, since it is used here without a test; the callers in this
// class check it first.
int KNpcSet::AddServerNpcB(int templateAndLevel, int subWorld, int region, int mapX, int mapY, int offX,
                           int offY, int goldType) {
  // The upper half is the template and the lower 16 bits are the level: 327700 is 5 << 16 | 20,
  // template 5 at level 20.
  const int templateRow = templateAndLevel >> 16;
  // This merely looks at the head of the free list. The slot is taken further down, once the
  // character is filled in, so the early returns leave both lists as they were.
  const int slot = FindFreeNpcSet();
  // Template n is in row n + 2, after the row of column names. A table of 102 rows therefore ends
  // with template 100.
  if (templateRow > g_NpcSetting->GetHeight() - 2) {
    static std::set<int> reported;  // the server names such figures again and again
    if (reported.insert(templateRow).second)
      engine::logLine(engine::LogLevel::Error, "figures", textf("no row %d in the table", templateRow));
    return 0;
  }
  if (!slot) return 0;
  KNpc& npc = Npc[slot];
  npc.Remove();
  // The skill list and the region node carry their own copies of the slot number, which must agree
  // with m_Index.
  npc.m_Index = npc.m_SkillList.m_nOwnerNpc = npc.m_RegionNode.m_index = slot;
  npc.m_Gold.Init(slot);
  npc.Load(templateRow, templateAndLevel & 0xFFFF, subWorld, goldType);
  npc.m_SubWorldIdx = subWorld;
  npc.m_RegionIdx = region;
  npc.m_RegionId = SubWorld->region(region).m_RegionID;
  npc.m_MapX = mapX;
  npc.m_MapY = mapY;
  npc.m_OffX = offX;
  npc.m_OffY = offY;
  // Called once the position fields are set, so that the origin is the place where the character
  // was added.
  npc.GetMpsPos(&npc.m_OriginX, &npc.m_OriginY);
  m_FreeIdx.Remove(slot);
  m_UseIdx.Insert(slot);
  SubWorld->region(region).AddNpc(slot);
  if (!npc.m_ClientOnly) SubWorld->region(region).AddRef(mapX, mapY, MOVE_OBJ_KIND::Npc);
  return slot;
}

int KNpcSet::AddServerNpcA(int templateAndLevel, int subWorld, int x, int y, int goldType) {
  const MapPlace place(x, y);
  if (subWorld != 0 || place.region < 0) return 0;
  const int slot = AddServerNpcB(templateAndLevel, subWorld, place.region, place.mapX, place.mapY, place.offX,
                                 place.offY, goldType);
  if (!slot) return 0;
  KNpc& npc = Npc[slot];
  // Has to follow AddServerNpcB, whose m_Gold.Init would wipe out a form set earlier. The form
  // also scales values that the character must already have.
  if (goldType > 0 && npc.m_Kind == NpcKind::kMonster) npc.m_Gold.SetGoldCurrentType(goldType, 0);
  npc.m_DataRes.Init(npc.m_ResType, *g_NpcResList, slot);
  return slot;
}

int KNpcSet::AddMapNpc(int subWorld, const MapNpc& from) {
  const MapPlace place(from.x, from.y);
  if (subWorld != 0 || place.region < 0) return 0;
  const int slot = AddServerNpcB(from.templateRow << 16 | from.level, 0, place.region, place.mapX, place.mapY,
                                 place.offX, place.offY, 0);
  if (!slot) return 0;
  KNpc& npc = Npc[slot];
  npc.m_DataRes.Init(npc.m_ResType, *g_NpcResList, slot);
  npc.m_CurTrap = 0;
  npc.m_Name = from.name;
  npc.SetSeries(from.series);
  // These ranges are the dimensions of m_RelationTable, 6 kinds and 9 camps. A number outside them
  // leaves the field as it was.
  if (from.kind >= 0 && from.kind <= 5) npc.m_Kind = from.kind;
  if (from.camp >= 0 && from.camp <= 8) npc.m_Camp = npc.m_CurrentCamp = from.camp;
  npc.loadMapFlags();
  if (from.golden) {
    npc.m_Gold.SetGoldTypeAndBackData();
  } else {
    npc.m_Gold.SetGoldType(0);
  }
  // Drops the dot of a relative path: ".\script\a.lua" becomes "\script\a.lua".
  std::string script = from.script.starts_with('.') ? from.script.substr(1) : from.script;
  if (script.empty()) {
    npc.m_ActionScriptId = 0;
  } else if (!CheckThisNpc(npc.m_NpcSettingIdx, "NoScript")) {
    // Lower case comes before the hash, so the id does not depend on how the map data writes the
    // path. For a template listed under "NoScript" this branch is skipped and m_ActionScriptId
    // keeps its value.
    g_StrLower(script.data());
    npc.m_ActionScriptId = nameHash(script);
    npc.SetstrInfo(NpcText::kScript, script);
  }
  return slot;
}

int KNpcSet::AddClientNpc(int templateRow, int regionX, int regionY, int x, int y, int number) {
  const MapPlace place(x, y);
  if (place.region < 0) return 0;
  const int slot = AddServerNpcB(templateRow << 16 | 1, 0, place.region, place.mapX, place.mapY, place.offX,
                                 place.offY, 0);
  if (!slot) return 0;
  KNpc& npc = Npc[slot];
  npc.m_ClientId = {static_cast<uint32_t>(map::regionId({regionX, regionY})), static_cast<uint32_t>(number)};
  npc.setClientOnly(true);
  // Starts the age that CheckBalance measures at zero.
  npc.m_SyncSignal = static_cast<int>(SubWorld->m_dwCurrentTime);
  npc.m_DataRes.Init(npc.m_ResType, *g_NpcResList, slot);
  return slot;
}

// Common part of Addyabiao and AddTongBan, which pass different marks. The owner is remembered by
// id and name, which still fit after the owner's slot has passed to somebody else.
int KNpcSet::addOwned(int templateAndLevel, int subWorld, int x, int y, int ownerSlot, int mark) {
  const MapPlace place(x, y);
  if (subWorld != 0 || place.region < 0) return 0;
  const int slot =
      AddServerNpcB(templateAndLevel, 0, place.region, place.mapX, place.mapY, place.offX, place.offY, -1);
  if (ownerSlot < 1 || !slot) return 0;
  KNpc& npc = Npc[slot];
  const KNpc& owner = Npc[ownerSlot];
  npc.SetRankFF(mark);
  npc.m_Camp = owner.m_Camp;
  npc.m_IsRevive = static_cast<int>(g_FileName2Id(owner.m_Name.c_str()));
  npc.m_Kind = NpcKind::kCompanion;
  npc.setClientOnly(false);
  npc.m_OwnerId = owner.m_ID;
  npc.SetstrInfo(NpcText::kOwner, owner.m_Name);
  return slot;
}

int KNpcSet::Addyabiao(int templateAndLevel, int subWorld, int x, int y, int, int, int ownerSlot, int) {
  const int slot = addOwned(templateAndLevel, subWorld, x, y, ownerSlot, HonorMark::kCart);
  // The text behind the owner's name is stored damaged.
  if (slot) Npc[slot].m_Name = engine::cutText(Npc[ownerSlot].m_Name + "\uFFFD\uFFFD(\uFFFDڳ\uFFFD)", 31);
  return slot;
}

int KNpcSet::AddTongBan(int templateAndLevel, int subWorld, int x, int y, int, int, int ownerSlot, int) {
  return addOwned(templateAndLevel, subWorld, x, y, ownerSlot, HonorMark::kCompanion);
}

void KNpcSet::InsertNpcToRegion(int region) {
  if (region < 0 || region >= map::kRing) return;
  KRegion& place = SubWorld->region(region);
  for (int slot = GetNextIdx(0); slot; slot = GetNextIdx(slot)) {
    KNpc& npc = Npc[slot];
    // Characters without a region in their client id are skipped. For the others m_RegionId names
    // the region itself, while m_RegionIdx is its present place in the ring and is set anew below.
    if (!npc.m_ClientId.region || npc.m_RegionId != place.m_RegionID) continue;
    place.AddNpc(slot);
    npc.m_RegionIdx = region;
    npc.m_SyncSignal = static_cast<int>(SubWorld->m_dwCurrentTime);
    npc.SendSerCommand(NPCCMD::Stand);
  }
}

void KNpcSet::Remove(int slot, int) {
  // The test for IsLinked makes a second call for the same slot do nothing; otherwise its number
  // would enter the free list twice.
  if (!Npc->isSlot(slot) || !m_UseIdx.IsLinked(slot)) return;
  KNpc& npc = Npc[slot];
  // The next character in this slot is somebody else.
  if (Player[1].hasNpc() && Player[1].npc().m_TargetNpc == slot) Player[1].npc().m_TargetNpc = 0;
  npc.ClearNpcState();
  npc.m_SkillList.m_Skills = {};
  npc.Remove();
  m_UseIdx.Remove(slot);
  // Goes to the front of the free list, so the next character added gets this very slot.
  m_FreeIdx.Insert(slot);
}

void KNpcSet::RemoveAll() {
  while (const int slot = GetNextIdx(0)) Remove(slot);
}

int KNpcSet::DelNpcInNpcSet(int templateRow) {
  int count = 0;
  for (int next, slot = GetNextIdx(0); slot; slot = next) {
    next = GetNextIdx(slot);
    if (Npc[slot].m_NpcSettingIdx != templateRow) continue;
    Npc[slot].leaveRegion();
    Remove(slot);
    ++count;
  }
  return count;
}

void KNpcSet::CheckBalance() {
  const uint32_t now = SubWorld->m_dwCurrentTime;
  for (int next, slot = GetNextIdx(0); slot; slot = next) {
    next = GetNextIdx(slot);
    KNpc& npc = Npc[slot];
    // Unsigned subtraction stays right when the tick counter wraps: 5 - 4294967291 gives 10.
    const uint32_t age = now - static_cast<uint32_t>(npc.m_SyncSignal);
    // A player is not removed here however old the last signal is; painting is switched off after
    // 100 ticks and on again with a fresh signal. Others go at an age of 1001, not yet at 1000.
    if (npc.IsPlayer()) {
      gameLayer().setIsPaint(age <= kStaleAfter);
    } else if (age > kForgottenAfter) {
      npc.leaveRegion();
      Remove(slot);
    }
  }
  for (int next, entry = m_RequestUseIdx.GetNext(0); entry; entry = next) {
    next = m_RequestUseIdx.GetNext(entry);
    // Dropping an unanswered request lets the same id be entered again, which InsertNpcRequest
    // refuses while the old entry exists.
    if (now - m_Request[static_cast<size_t>(entry)].tick > kStaleAfter)
      RemoveNpcRequest(m_Request[static_cast<size_t>(entry)].id);
  }
}

void KNpcSet::ClearActivateFlagOfAllNpc() {
  for (int slot = GetNextIdx(0); slot; slot = GetNextIdx(slot)) Npc[slot].m_SkipActivate = 0;
}

int KNpcSet::GetRequestIndex(uint32_t id) const {
  int entry = m_RequestUseIdx.GetNext(0);
  while (entry && m_Request[static_cast<size_t>(entry)].id != id) entry = m_RequestUseIdx.GetNext(entry);
  return entry;
}

// A repeated id keeps its first tick, so asking again does not prolong the wait. When all 199
// usable entries are taken, the request is dropped silently.
void KNpcSet::InsertNpcRequest(uint32_t id) {
  const int entry = m_RequestFreeIdx.GetNext(0);
  if (!entry || GetRequestIndex(id)) return;
  m_Request[static_cast<size_t>(entry)] = {id, SubWorld->m_dwCurrentTime};
  m_RequestFreeIdx.Remove(entry);
  m_RequestUseIdx.Insert(entry);
}

void KNpcSet::RemoveNpcRequest(uint32_t id) {
  const int entry = GetRequestIndex(id);
  if (!entry) return;
  m_Request[static_cast<size_t>(entry)] = {};
  m_RequestUseIdx.Remove(entry);
  m_RequestFreeIdx.Insert(entry);
}

// Looks for a row whose first `count` numbers in the column equal `values`. Cells default to 0, so
// a value of 0 also matches an empty cell.
bool KNpcSet::CheckForBit(const int* values, const char* column, int count) {
  if (!values || count < 1 || count > 3) return false;
  KTabFile& table = *g_ForbitMap;
  for (int row = 2; row <= table.GetHeight(); ++row) {
    std::array<int, 3> cell{};
    if (count == 1) table.GetInteger(row, column, 0, &cell[0]);
    if (count == 2) table.GetInt2s(row, column, cell.data());
    if (count == 3) table.GetInt3s(row, column, cell.data());
    if (std::equal(values, values + count, cell.begin())) return true;
  }
  return false;
}

bool KNpcSet::CheckThisNpc(int value, const char* column) { return isForbidden(column, value); }

KNpcTemplate* KNpcSet::GetTemplate(int templateRow, int level) {
  if (templateRow < 0 || templateRow >= kTemplates || level < 0 || level >= kLevels) return nullptr;
  // The limits above keep keys distinct: template 2 at level 5 gives 605, and the next template
  // begins at 900. Level 0 is the key of the data that does not depend on the level.
  const auto key = [templateRow](int ofLevel) {
    return static_cast<uint32_t>(templateRow * kLevels + ofLevel);
  };
  if (const auto found = m_TemplateMap.find(key(level)); found != m_TemplateMap.end())
    return found->second.get();
  std::unique_ptr<KNpcTemplate>& base = m_TemplateMap[key(0)];
  if (!base) {
    base = std::make_unique<KNpcTemplate>();
    base->InitNpcBaseData(templateRow);
  }
  if (level == 0) return base.get();

  // Starts from a copy, so the base stays free of level data and serves the other levels too.
  auto made = std::make_unique<KNpcTemplate>(*base);
  KLuaScript own;
  // The shared script steps in when the template names none, and also when its own cannot be set
  // up or loaded. `own` lives until the end of this call, so it is loaded again for each new
  // level.
  const bool hasOwn =
      !base->m_LevelScript.empty() && own.InitForData() && own.Load(base->m_LevelScript.c_str(), 0);
  if (!made->InitNpcLevelData(templateRow, hasOwn ? &own : &*sharedLevelScript, level)) return nullptr;
  return (m_TemplateMap[key(level)] = std::move(made)).get();
}
