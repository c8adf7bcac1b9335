/*
 * Keeps, for one region, lists of the slots that stand in it and two grids with a count per cell.
 * The list nodes of characters, missiles and the player are members of the pooled entries, while
 * those of objects are allocated here, so the two sorts are taken out in different ways. Load
 * starts with Close and leaves the region empty; LoadObjectC then fills it. Loops over a list run
 * on a copy of its slots, because what they call may change the list. Init has to come first, as a
 * grid without an extent refuses each count.
 */
#include "older/world/map/KRegion.h"

#include <algorithm>

#include "core/files/DataFile.h"
#include "core/packs/KPakFile.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/map/RegionData.h"
#include "older/world/map/RegionFormat.h"
#include "older/world/objects/KObj.h"
#include "older/world/objects/KObjSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KMissle.h"
#include "older/world/skills/KMissleSet.h"

namespace {

std::vector<int> slotsIn(const KList& list) {
  std::vector<int> slots;
  for (KNode* node = list.GetHead(); node; node = node->GetNext())
    slots.push_back(static_cast<KIndexNode*>(node)->m_index);
  return slots;
}

// A node that is in a list already stays there with its old index, so a move to another region
// must begin with removal from the first.
void link(KList& list, KIndexNode& node, int index) {
  if (node.IsLinked()) return;
  node.m_index = index;
  node.m_links = 1;
  list.AddTail(&node);
}

// The state is read before Remove, since afterwards it is lost; RemovePlayer reports it to its
// caller.
bool unlink(KIndexNode& node) {
  const bool wasLinked = node.IsLinked();
  node.Remove();
  node.m_links = 0;
  return wasLinked;
}

}  // namespace

// Also drops earlier counts. The cells lie row by row: with a width of 16, column 3 of row 2 is
// entry 35.
void KGridData::Init(int width, int height) {
  m_width = width;
  m_height = height;
  m_counts.assign(static_cast<size_t>(width * height), 0);
}
void KGridData::Clear() { std::ranges::fill(m_counts, 0); }

bool KGridData::has(int column, int row) const {
  return column >= 0 && column < m_width && row >= 0 && row < m_height;
}

bool KGridData::IncData(int column, int row) {
  if (!has(column, row)) return false;
  ++m_counts[at(column, row)];
  return true;
}

// GetData gives 0 for an empty cell and for one outside, so one test covers both and no count
// falls below zero.
bool KGridData::DecData(int column, int row) {
  if (!GetData(column, row)) return false;
  --m_counts[at(column, row)];
  return true;
}

int KGridData::GetData(int column, int row) const { return has(column, row) ? m_counts[at(column, row)] : 0; }

KRegion::KRegion() {
  m_nConnectRegion.fill(-1);
  m_nConnectRegionID.fill(-1);
}

// Only the nodes of objects belong to the region. The others are parts of pooled entries and must
// not be deleted.
KRegion::~KRegion() { m_ObjList.Delete(); }

int KRegion::Init(int width, int height) {
  m_nWidth = width;
  m_nHeight = height;
  for (KGridData& grid : m_Grids) grid.Init(width, height);
  return 1;
}

int KRegion::Load(int column, int row) {
  // Has to come before the fields are set, since it resets them. It also sets m_nIndex to -1, so
  // the caller must assign the slot after Load and before LoadObjectC, which passes it on.
  Close();
  m_nRegionX = column * map::kRegionWidth;
  m_nRegionY = row * map::kRegionHeight;
  m_RegionID = map::regionId({column, row});
  for (size_t i = 0; i < map::kNeighbors.size(); ++i)
    m_nConnectRegionID[i] = map::regionId({column + map::kNeighbors[i].column, row + map::kNeighbors[i].row});
  return 1;
}

// The grids are emptied as a whole, so nothing is counted down one by one. Characters keep their
// slots in the pool and merely lose their region.
void KRegion::Close() {
  for (KGridData& grid : m_Grids) grid.Clear();
  for (const int npc : slotsIn(m_NpcList)) {
    unlink(Npc[npc].m_RegionNode);
    Npc[npc].RemoveRes();
    Npc[npc].m_RegionIdx = -1;
  }
  for (const int missile : slotsIn(m_MissleList)) {
    unlink(Missle[missile].m_RegionNode);
    Missle[missile].m_RegionIdx = -1;
    MissleSet->Remove(missile);
  }
  // The slots are copied before Delete destroys the nodes that hold them. With the list already
  // empty, a RemoveObj for one of these objects finds no node and returns.
  const std::vector<int> objects = slotsIn(m_ObjList);
  m_ObjList.Delete();
  for (const int object : objects) Object_[object].Remove(0, 0);
  m_PlayerList.Unlink();
  m_nActive = 0;
  m_nIndex = m_RegionID = -1;
  m_nConnectRegion.fill(-1);
  m_nConnectRegionID.fill(-1);
}

// Returns 0 only without a folder. The characters are placed before the file is opened, so a
// missing or malformed file costs just the objects and still gives 1.
int KRegion::LoadObjectC(int, int column, int row, const char* folder) {
  if (!folder || !*folder) return 0;
  NpcSet->InsertNpcToRegion(m_nIndex);
  KPakFile file;
  if (!file.Open(regionFile(folder, {column, row}).c_str())) return 1;
  uint32_t count = 0;
  StoredPart part{};
  constexpr uint32_t kObjects = RegionParts::Objects;
  // The file begins with a count and a table of that many parts. Dividing the file size, rather
  // than multiplying the count, keeps a huge count from wrapping around and passing the test.
  if (file.Read(&count, sizeof count) != sizeof count || count <= kObjects ||
      count > (file.Size() - sizeof count) / sizeof part)
    return 1;
  file.Seek(kObjects * sizeof part, SEEK_CUR);
  const uint32_t data = sizeof count + count * sizeof part;
  // Offsets count from the end of the table. The offset is tested first, so that the last
  // subtraction can't go below zero.
  if (file.Read(&part, sizeof part) != sizeof part || part.offset > file.Size() - data ||
      part.length > file.Size() - data - part.offset)
    return 1;
  file.Seek(static_cast<int>(data + part.offset), SEEK_SET);
  LoadClientObj(&file, part.length);
  return 1;
}

void KRegion::LoadClientObj(KPakFile* file, unsigned length) { ObjSet->ClientAddRegionObj(file, length); }

// Each list is copied just before its own loop: a character that comes in during the first loop
// waits for the next call, while a missile that one of them adds here still acts in this one.
void KRegion::NewRegActivate() {
  // What acts may take others out, or bring new ones in.
  for (const int npc : slotsIn(m_NpcList))
    if (Npc[npc].m_RegionNode.IsLinked()) Npc[npc].Activate();
  for (const int object : slotsIn(m_ObjList))
    if (GetObjNode(object)) Object_[object].Activate();
  for (const int missile : slotsIn(m_MissleList))
    if (Missle[missile].m_RegionNode.IsLinked()) Missle[missile].Activate();
  // A closed region has the index -1, which would match a character without a region; hence the
  // test for isLoaded.
  if (isLoaded() && Player[1].hasNpc() && Player[1].npc().m_RegionIdx == m_nIndex) Player[1].Active();
}

void KRegion::Paint() {
  for (const int npc : slotsIn(m_NpcList)) Npc[npc].Paint();
}

void KRegion::AddNpc(int npc) {
  if (Npc->isSlot(npc)) link(m_NpcList, Npc[npc].m_RegionNode, npc);
}

// Leaves the grid alone: characters are counted by separate calls of AddRef and DecRef, unlike
// objects, which AddObj and RemoveObj count themselves.
void KRegion::RemoveNpc(int npc) {
  if (!Npc->isSlot(npc)) return;
  unlink(Npc[npc].m_RegionNode);
  Npc[npc].RemoveRes();
}

void KRegion::AddMissle(int missile) {
  if (Missle->isSlot(missile)) link(m_MissleList, Missle[missile].m_RegionNode, missile);
}

void KRegion::RemoveMissle(int missile) {
  if (Missle->isSlot(missile)) unlink(Missle[missile].m_RegionNode);
}

// The object's cell must not change while it is in here, or RemoveObj would lower the count of a
// different cell.
void KRegion::AddObj(int object) {
  if (!Object_->isSlot(object) || GetObjNode(object)) return;
  auto* const node = new KIndexNode;  // freed by RemoveObj and Close
  link(m_ObjList, *node, object);
  AddRef(Object_[object].m_MapX, Object_[object].m_MapY, MOVE_OBJ_KIND::Object);
}

void KRegion::RemoveObj(int object) {
  KIndexNode* const node = GetObjNode(object);
  if (!node) return;
  delete node;
  DecRef(Object_[object].m_MapX, Object_[object].m_MapY, MOVE_OBJ_KIND::Object);
}

int KRegion::AddPlayer(int player) {
  if (player != 1 || Player[player].m_RegionNode.IsLinked()) return 0;
  link(m_PlayerList, Player[player].m_RegionNode, player);
  return 1;
}

int KRegion::RemovePlayer(int player) { return player == 1 && unlink(Player[player].m_RegionNode); }

bool KRegion::AddRef(int column, int row, MOVE_OBJ_KIND kind) {
  return m_Grids[static_cast<size_t>(kind)].IncData(column, row);
}
bool KRegion::DecRef(int column, int row, MOVE_OBJ_KIND kind) {
  return m_Grids[static_cast<size_t>(kind)].DecData(column, row);
}
int KRegion::GetRef(int column, int row, MOVE_OBJ_KIND kind) const {
  return m_Grids[static_cast<size_t>(kind)].GetData(column, row);
}

// The offsets have no influence: a character blocks its whole cell, and two in one cell still give
// 4. Objects don't block.
int KRegion::GetBarrierMin(int column, int row, int, int, int characters) const {
  constexpr int kCharacter = 4;
  return characters && GetRef(column, row, MOVE_OBJ_KIND::Npc) > 0 ? kCharacter : 0;
}

int KRegion::SearchNpc(uint32_t id) const {
  for (const int npc : slotsIn(m_NpcList))
    if (Npc[npc].m_ID == id) return npc;
  return 0;
}

int KRegion::SearchNpc(const char* name) const {
  for (const int npc : slotsIn(m_NpcList))
    if (name && Npc[npc].m_Name == name) return npc;
  return 0;
}

int KRegion::FindObject(int id) const {
  for (const int object : slotsIn(m_ObjList))
    if (Object_[object].m_WorldID == id) return object;
  return 0;
}

// An object has no node of its own to ask, so the list is searched from the head.
KIndexNode* KRegion::GetObjNode(int object) const {
  for (KNode* node = m_ObjList.GetHead(); node; node = node->GetNext())
    if (auto* const index = static_cast<KIndexNode*>(node); index->m_index == object) return index;
  return nullptr;
}

// Writes map::kCells numbers, so `out` needs room for that many; if it or the folder is null,
// nothing is written.
void KRegion::LoadLittleMapData(int column, int row, const char* folder, int* out) {
  if (!out || !folder) return;
  const auto file = readDataFile(regionFile(folder, {column, row}).c_str());
  if (!file) {
    std::fill_n(out, map::kCells, 1);
    return;
  }
  RegionData region;
  LoadObstacle(region, RegionParts(*file)[RegionParts::Obstacles]);
  // The stored cells run column by column, the result row by row: entry kRows + 2 is row 2 of
  // column 1 and goes to 2 * kColumns + 1.
  for (int i = 0; i < map::kCells; ++i)
    out[i % map::kRows * map::kColumns + i / map::kRows] = region.obstacles[static_cast<size_t>(i)];
}
