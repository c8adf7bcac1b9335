/*
 * Keeps a ring of loaded regions around the focus, moves figures, objects and missiles between
 * them, and converts between map units, cells and screen positions. Slots of the ring are reused,
 * so a region id is lasting while a slot number may name another region after the next load.
 * LoadMapC fills the ring and then connect links the slots; step and the player counts follow
 * these links. Map units are twice as fine vertically as screen pixels, and offsets inside of a
 * cell count 1/1024 units.
 */
#include "older/world/map/KSubWorld.h"

#include <algorithm>
#include <cmath>

#include "core/Random.h"
#include "core/settings/KIniFile.h"
#include "older/world/autoplay/KScenePlaceCVN.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/figures/OwnMoves.h"
#include "older/world/map/Cells.h"
#include "older/world/map/Directions.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/map/Heights.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/objects/KObj.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/DialogTags.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/skills/KMissle.h"
#include "older/world/skills/KMissleSet.h"

KSubWorld::KSubWorld() {
  for (const int text : {kGuildText1, kGuildText2, kNameText, kOwnerText}) m_MapTexts[text] = "";
}

KSubWorld::~KSubWorld() = default;

KRegion& KSubWorld::region(int slot) {
  // Slots such as -1, and calls before the ring exists, get this one shared region, so callers can
  // follow a missing link without a test. What they write there is shared too.
  static Global<KRegion> none;
  return m_regions && slot >= 0 && slot < map::kRing ? (*m_regions)[static_cast<size_t>(slot)] : *none;
}

const KRegion& KSubWorld::region(int slot) const { return const_cast<KSubWorld*>(this)->region(slot); }

int KSubWorld::FindRegion(int regionId) const {
  for (int slot = 0; m_regions && slot < map::kRing; ++slot)
    if (region(slot).isLoaded() && region(slot).m_RegionID == regionId) return slot;
  return -1;
}

// A slot may be taken once its region isn't beside the wanted focus, so a load for the new focus
// doesn't push out a neighbor that it still needs. The result is -1 if no slot qualifies.
int KSubWorld::FindFreeRegion(int column, int row) const {
  for (int slot = 0; m_regions && slot < map::kRing; ++slot)
    if (!region(slot).isLoaded() || !map::isBeside(region(slot).place(), {column, row})) return slot;
  return -1;
}

// ---- The map and its regions

int KSubWorld::LoadMapC(int mapId, int regionId, bool moveView) {
  if (!m_regions) m_regions = std::make_unique<std::array<KRegion, map::kRing>>();
  if (mapId != m_SubWorldID) openMap(mapId);
  const map::Region focus = map::regionOfId(regionId);
  // A region that is loaded already stays in its slot, so a move to the next region reads only
  // what newly comes into range.
  if (const int slot = FindRegion(regionId); slot >= 0) {
    m_nFocus = slot;
  } else {
    m_nFocus = FindFreeRegion(focus.column, focus.row);
    load(m_nFocus, focus);
  }
  g_ScenePlace->SetFocusPosition(region(m_nFocus).m_nRegionX, region(m_nFocus).m_nRegionY, 0, moveView);
  for (const map::Region step : map::kNeighbors) {
    const map::Region place{focus.column + step.column, focus.row + step.row};
    if (FindRegion(map::regionId(place)) < 0) load(FindFreeRegion(focus.column, focus.row), place);
  }
  connect();
  return 1;
}

void KSubWorld::openMap(int mapId) {
  gameLayer().CloseOpenUI(dialogTag::kWorldMap);  // it shows the name and places of the map that is left
  Close();
  g_ScenePlace->ClosePlace();
  if (!g_ScenePlace->OpenPlace(mapId))
    showBox("Bản đồ này cần bản cập nhật mới, hãy khởi động lại trò chơi.");
  m_szMapPath = g_ScenePlace->folder();
  m_nIndex = 0;
  m_SubWorldID = mapId;
  KIniFile background;
  const std::string name = engine::textf("\\maps\\scrollsetting\\%d_scroll.ini", mapId);
  // background lives only in this method, so LoadIni may use the pointer just during the call;
  // nullptr stands for a file that couldn't be loaded.
  g_ScenePlace->LoadIni(background.Load(name.c_str()) ? &background : nullptr);
  g_ScenePlaceVN->LoadDataMap(mapId);  // for automatic play
  KNpc& own = Player[1].npc();
  // A slot number from the old map would soon name a region of the new one.
  own.m_RegionIdx = -1;
  // The player's targets and waiting orders belong to the map that he has left.
  own.m_TargetNpc = own.m_TargetObj = 0;
  Player[1].m_orders.forgetAll();
}

void KSubWorld::load(int slot, map::Region place) {
  KRegion& loaded = region(slot);
  loaded.Init(map::kColumns, map::kRows);
  loaded.Load(place.column, place.row);
  loaded.m_nIndex = slot;
  loaded.LoadObjectC(0, place.column, place.row, m_szMapPath.c_str());
}

void KSubWorld::connect() {
  for (int slot = 0; slot < map::kRing; ++slot) {
    KRegion& region = this->region(slot);
    // Every slot is linked anew, since a load into one also changes what its old and new neighbors
    // must point to. -1 marks a neighbor that isn't loaded.
    for (size_t i = 0; i < map::kNeighbors.size(); ++i)
      region.m_nConnectRegion[i] = region.isLoaded() ? FindRegion(region.m_nConnectRegionID[i]) : -1;
  }
}

void KSubWorld::Close() {
  if (isOpen())
    for (KRegion& region : *m_regions) region.Close();
  // The array itself stays for the next map; the -1 makes LoadMapC call openMap even if the same
  // map is wanted again.
  m_nIndex = m_SubWorldID = -1;
}

void KSubWorld::Activate() {
  if (!isOpen()) return;
  ++m_dwCurrentTime;
  for (int& ticks : m_nCountdowns) ticks = std::max(0, ticks - 1);
  NpcSet->ClearActivateFlagOfAllNpc();
  for (KRegion& region : *m_regions) region.NewRegActivate();
}

void KSubWorld::NpcChangeRegion(int oldId, int newId, int npc, bool moveView) {
  if (!Npc->isSlot(npc)) return;
  // The figure leaves its old region before LoadMapC, which may put another region into that slot.
  // For the same reason the new slot is looked up only afterwards.
  if (const int old = FindRegion(oldId); old >= 0) region(old).RemoveNpc(npc);
  // The regions around the own character are loaded before it enters one.
  if (npc == Player[1].m_nNpcIndex && oldId != -1) LoadMapC(m_SubWorldID, newId, moveView);
  const int slot = FindRegion(newId);
  if (slot < 0) {
    if (oldId != -1) Npc[npc].m_RegionIdx = -1;
    return;
  }
  region(slot).AddNpc(npc);
  Npc[npc].m_RegionIdx = slot;
  Npc[npc].m_RegionId = newId;
  g_ScenePlace->setIsPaint(true);
}

void KSubWorld::ObjChangeRegion(int oldSlot, int newSlot, int object) {
  if (!Object_->isSlot(object)) return;
  if (oldSlot != -1) region(oldSlot).RemoveObj(object);
  if (newSlot != -1) region(newSlot).AddObj(object);
}

void KSubWorld::MissleChangeRegion(int oldSlot, int newSlot, int missile) {
  if (!Missle->isSlot(missile)) return;
  if (oldSlot >= 0 && Missle[missile].m_SubWorldIdx >= 0) region(oldSlot).RemoveMissle(missile);
  // -1 ends the missile; other negative slots just take it out of its old region.
  if (newSlot == -1)
    MissleSet->Remove(missile);
  else if (newSlot >= 0)
    region(newSlot).AddMissle(missile);
}

int KSubWorld::AddPlayer(int slot, int player) {
  if (!region(slot).AddPlayer(player)) return 0;
  // Two players in adjoining regions give both regions a count of 2: one for their own player and
  // one for the player next door. RemovePlayer has to mirror this.
  ++region(slot).m_nActive;
  for (const int neighbor : region(slot).m_nConnectRegion) ++region(neighbor).m_nActive;
  return 1;
}

int KSubWorld::RemovePlayer(int slot, int player) {
  if (!region(slot).RemovePlayer(player)) return 0;
  // connect may have changed the links since AddPlayer, so the count is kept from falling below 0.
  const auto leave = [this](int left) { region(left).m_nActive = std::max(0, region(left).m_nActive - 1); };
  leave(slot);
  for (const int neighbor : region(slot).m_nConnectRegion) leave(neighbor);
  return 1;
}

// ---- Positions

void KSubWorld::SetFocusPosition(int x, int y, int) { LookAt(x, y, 0); }

// Puts the place in the middle of the window. With 1280 x 720, the place (5000, 8000) and a
// shownHeight of 0, m_nLookX is 4360 and m_nLookY 3640, and GetLocalPositionByMps then yields
// (640, 360).
void KSubWorld::LookAt(int x, int y, int height) {
  m_nLookX = static_cast<int>(static_cast<float>(x) - visibleSize.width / 2);
  const int row = y / 2 - shownHeight(height);
  m_nLookY = static_cast<int>(static_cast<float>(row) - visibleSize.height / 2);
}

void KSubWorld::GetMpsByLocalPosition(int& x, int& y, int height) const {
  x += m_nLookX;
  y = (y + shownHeight(height) + m_nLookY) * 2;
}

void KSubWorld::GetLocalPositionByMps(int& x, int& y, int height) const {
  x -= m_nLookX;
  y = y / 2 - m_nLookY - shownHeight(height);
}

void KSubWorld::NewMap2Mps(int slot, int cellX, int cellY, int offsetX, int offsetY, int& x, int& y) const {
  x = y = 0;
  if (slot < 0 || slot >= map::kRing) return;
  x = region(slot).m_nRegionX + cellX * map::kCell + (offsetX >> 10);
  y = region(slot).m_nRegionY + cellY * map::kCell + (offsetY >> 10);
}

void KSubWorld::Mps2Map(int x, int y, int& slot, int& cellX, int& cellY, int& offsetX, int& offsetY) const {
  // For a place outside of the loaded regions slot is -1 and these stay 0. Otherwise the offsets
  // hold whole units: 5 units into a cell become 5120.
  cellX = cellY = offsetX = offsetY = 0;
  constexpr int kMostRegions =
      0x8000;  // in a row or column; farther places would have the ids of nearer ones
  const bool isOutside =
      x < 0 || y < 0 || x >= kMostRegions * map::kRegionWidth || y >= kMostRegions * map::kRegionHeight;
  slot = isOutside ? -1 : FindRegion(map::regionIdAt(x, y));
  if (slot < 0) return;
  x -= region(slot).m_nRegionX;
  y -= region(slot).m_nRegionY;
  cellX = x / map::kCell;
  cellY = y / map::kCell;
  offsetX = x % map::kCell << 10;
  offsetY = y % map::kCell << 10;
}

void KSubWorld::Mps2MapnRodom(int& slot, int& cellX, int& cellY, int& offsetX, int& offsetY) const {
  constexpr int kTries = 1000;
  const RECT regions = g_ScenePlace->regions();
  const auto random = [](int64_t first, int64_t last, int size) {
    return static_cast<int>(first) * size +
           static_cast<int>(RandomNum(0, static_cast<uint32_t>((last - first + 1) * size)));
  };
  slot = -1;
  for (int i = 0; i < kTries; ++i) {
    const int x = random(regions.left, regions.right, map::kRegionWidth);
    const int y = random(regions.top, regions.bottom, map::kRegionHeight);
    // The first free place ends the search, even if its region isn't loaded and slot becomes -1.
    // After 1000 blocked places slot is -1 as well, and the cell values are untouched.
    if ((g_ScenePlace->GetObstacleInfo(x, y) & 0xFF) == 0)
      return Mps2Map(x, y, slot, cellX, cellY, offsetX, offsetY);
  }
}

std::pair<int, int> KSubWorld::getCellPos(int x, int y) const {
  int slot = 0, cellX = 0, cellY = 0, offsetX = 0, offsetY = 0;
  Mps2Map(x, y, slot, cellX, cellY, offsetX, offsetY);
  return {cellX, cellY};
}

int KSubWorld::GetDistance(int x1, int y1, int x2, int y2) {
  // Doubles, because the difference of two coordinates can exceed an int; the cap keeps the
  // conversion back within range.
  const double distance = std::hypot(static_cast<double>(x1) - x2, static_cast<double>(y1) - y2);
  return static_cast<int>(std::min<double>(distance, INT32_MAX));
}

void KSubWorld::GetMps(int& x, int& y, int distance, int direction) {
  const auto index = static_cast<size_t>(normalDirection(direction));
  // The products count in 1/1024 units, so a distance of 100 and a table value of 512 add 50. The
  // shift rounds down, also below zero: 1 times -512 gives -1.
  x += distance * g_nCos[index] >> 10;
  y += distance * g_nSin[index] >> 10;
}

// ---- Obstacles

namespace {
constexpr int kNoRegion = 255;
}

struct KSubWorld::Place {
  int slot, cellX, cellY, offsetX, offsetY;
  bool operator==(const Place&) const = default;
};

int KSubWorld::GetBarrier(int x, int y) const { return g_ScenePlace->GetObstacleInfo(x, y); }

int KSubWorld::TestBarrier(int x, int y) const {
  int slot = 0, cellX = 0, cellY = 0, offsetX = 0, offsetY = 0;
  Mps2Map(x, y, slot, cellX, cellY, offsetX, offsetY);
  return slot < 0 ? kNoRegion : g_ScenePlace->GetObstacleInfo(x, y) & 0xFF;
}

// Moves a place by less than a cell, in 1/1024 units. False: into a region that isn't loaded.
bool KSubWorld::step(Place& at, int stepX, int stepY) const {
  constexpr int kEdge = map::kCell << 10;
  // Carries an offset that leaves the cell over to the next cell, and a cell that leaves the
  // region over to the linked slot. From cell 0 with offset 100, a step of -300 leads to the last
  // cell of the region before, at offset kEdge - 200. A single carry is enough only because a step
  // is shorter than a cell.
  const auto move = [&](int& offset, int& cell, int step, int cells, size_t back, size_t ahead) {
    offset += step;
    const int moved = offset < 0 ? -1 : offset >= kEdge ? 1 : 0;
    offset -= moved * kEdge;
    cell += moved;
    if (cell >= 0 && cell < cells) return;
    at.slot = region(at.slot).m_nConnectRegion[cell < 0 ? back : ahead];
    cell -= cell < 0 ? -cells : cells;
  };
  move(at.offsetX, at.cellX, stepX, map::kColumns, Neighbor::kLeft, Neighbor::kRight);
  // The second axis starts from the slot that the first one reached, so a step across a region's
  // corner goes by way of the neighbor at the side and fails if that one isn't loaded.
  if (at.slot >= 0) move(at.offsetY, at.cellY, stepY, map::kRows, Neighbor::kAbove, Neighbor::kBelow);
  return at.slot >= 0;
}

int KSubWorld::TestBarrier(int slot, int cellX, int cellY, int offsetX, int offsetY, int stepX,
                           int stepY) const {
  Place at{slot, cellX, cellY, offsetX, offsetY};
  if (!step(at, stepX, stepY)) return kNoRegion;
  int x = 0, y = 0;
  NewMap2Mps(at.slot, at.cellX, at.cellY, at.offsetX, at.offsetY, x, y);
  return g_ScenePlace->GetObstacleInfo(x, y) & 0xFF;
}

int KSubWorld::TestBarrierMin(int slot, int cellX, int cellY, int offsetX, int offsetY, int stepX,
                              int stepY) const {
  Place at{slot, cellX, cellY, offsetX, offsetY};
  if (!step(at, stepX, stepY)) return kNoRegion;
  int x = 0, y = 0;
  NewMap2Mps(at.slot, at.cellX, at.cellY, at.offsetX, at.offsetY, x, y);
  // x and y already hold the whole units, so only the rest below one unit is handed over: of an
  // offset of 5300, 5 units are in x and 180 go along.
  constexpr int kPart = 1023;
  if (const int kind = g_ScenePlace->GetObstacleInfoMin(x, y, at.offsetX & kPart, at.offsetY & kPart) & 0xFF)
    return kind;
  // What the region itself reports counts only on entering another cell, so it can't hold back a
  // step that stays inside of the starting cell.
  const bool isSameCell = at.slot == slot && at.cellX == cellX && at.cellY == cellY;
  return isSameCell ? 0 : region(at.slot).GetBarrierMin(at.cellX, at.cellY, at.offsetX, at.offsetY, 0);
}

void KSubWorld::SetTrap(int x, int y, uint32_t trap) {
  const auto [column, row] = getCellPos(x, y);
  region(FindRegion(map::regionIdAt(x, y))).SetTrap(column, row, trap);
}

uint32_t KSubWorld::GetTrap(int x, int y) const {
  const auto [column, row] = getCellPos(x, y);
  return region(FindRegion(map::regionIdAt(x, y))).GetTrap(column, row);
}

// ---- Free places for dropped objects

int KSubWorld::CanPutObj(int x, int y, int, int extra) const {
  int slot = 0, cellX = 0, cellY = 0, offsetX = 0, offsetY = 0;
  Mps2Map(x, y, slot, cellX, cellY, offsetX, offsetY);
  if (slot < 0) return 0;
  return region(slot).GetNewBarrier(cellX, cellY, offsetX, offsetY, extra) == 0 &&
         region(slot).GetRef(cellX, cellY, MOVE_OBJ_KIND::Object) == 0;
}

// Tries eight points around another one at growing distances.
bool KSubWorld::searchAround(int& x, int& y, const DropSearch& search) const {
  // At each distance the four sides are tried before the corners. x and y change only on success.
  constexpr map::Region kDirections[] = {{1, 0}, {0, 1},  {-1, 0}, {0, -1},
                                         {1, 1}, {-1, 1}, {1, -1}, {-1, -1}};
  for (int distance = 1; distance <= search.rings; ++distance)
    for (const map::Region direction : kDirections) {
      const int x2 = x + direction.column * distance * search.stepX;
      const int y2 = y + direction.row * distance * search.stepY;
      if (!CanPutObj(x2, y2, search.model, search.extra)) continue;
      x = x2;
      y = y2;
      return true;
    }
  return false;
}

void KSubWorld::GetFreePos(int& x, int& y) const {
  // The starting point itself isn't tried, and if none of up to 4088 points is free, x and y are
  // kept.
  searchAround(x, y, {.rings = 511, .stepX = 1, .stepY = 1});
}

void KSubWorld::GetFreeNewObjPos(int& x, int& y) const {
  DropSearch search;
  int triesPoint = 0;
  g_GameSetTing->GetInteger2("Item", "ItemDropCheckNum", &search.rings, &triesPoint);
  g_GameSetTing->GetInteger2("Item", "ItemDropModel", &search.model, &search.extra);
  g_GameSetTing->GetInteger2("Item", "ItemDropPos", &search.stepX, &search.stepY);
  search.rings = std::max(search.rings, 2);
  // The point itself is tried only if the setting is 1; otherwise the search starts beside it at
  // once.
  if (triesPoint != 1 || !CanPutObj(x, y, search.model, search.extra)) searchAround(x, y, search);
}

void KSubWorld::GetFreeObjPos(int& x, int& y) const {
  constexpr int kRings = 9;
  constexpr map::Region kSides[] = {{1, 1}, {-1, 1}, {1, -1}, {-1, -1}};
  for (int ring = 1; ring <= kRings; ++ring)
    for (int i = 0; i <= ring; ++i)
      for (const map::Region side : kSides) {
        // Walks diamonds of growing size, in cells: ring 2 tries 2 cells to the left and right, 1
        // and 1 diagonally, and 2 up and down. If ring 9 has no free place either, the position
        // stays as it was.
        const int x2 = x + side.column * map::kCell * (ring - i), y2 = y + side.row * map::kCell * i;
        if (!CanPutObj(x2, y2, 0, 0)) continue;
        x = x2;
        y = y2;
        return;
      }
}

// More than a question: if nothing speaks against it, goTo sends the player to the place. It has
// to stay the last condition, so that he isn't sent off while he fights automatically, has a
// stall, trades or follows someone.
bool KSubWorld::IsHave(int x, int y) {
  const KNpc& own = Player[1].npc();
  return !own::fightsAutomatically(own) && !own.m_IsStall && !Player[1].CheckTrading() &&
         !g_fp->isFollowing() && g_fp->goTo(x, y, ChosenBy::Ground, false);
}
