// Finding characters, by name, by place on the screen and by distance.
#include <cmath>

#include "core/files/Paths.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/figures/NpcFields.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/KPlayerTeam.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Notices.h"
#include "older/world/shell/Records.h"

namespace {

// Finds characters by walking the list of used slots, which GetNextIdx starts and ends with 0, so
// 0 also serves as the answer for nobody found. Searches by id, name or owner hand a test to
// firstWhere or countWhere, and SearchID remembers its last finds in m_FoundAt. The search at a
// screen point converts the point to the map, then weighs relation and distance. The lists of
// players around share isOtherPlayer and itemOf, and the distance methods compare positions or map
// cells.
constexpr int kReach = 120;  // how far above its feet a character can be touched

template <class Test>
int firstWhere(Test test) {
  for (int slot = NpcSet->GetNextIdx(0); slot; slot = NpcSet->GetNextIdx(slot))
    if (test(Npc[slot])) return slot;
  return 0;
}
template <class Test>
int countWhere(Test test) {
  int count = 0;
  for (int slot = NpcSet->GetNextIdx(0); slot; slot = NpcSet->GetNextIdx(slot)) count += test(Npc[slot]);
  return count;
}

bool isOn(const KNpc& npc, int mapId) { return npc.m_SubWorldIdx == 0 && SubWorld->m_SubWorldID == mapId; }

KUiPlayerItem itemOf(const KNpc& npc) {
  KUiPlayerItem item;
  std::snprintf(item.name, sizeof item.name, "%s", npc.m_Name.c_str());
  item.id = npc.m_ID;
  item.index = npc.m_Index;
  return item;
}

bool isOtherPlayer(const KNpc& npc) {
  return npc.m_Kind == NpcKind::kPlayer && !npc.IsPlayer() && npc.m_RegionIdx >= 0;
}

bool isInTeam(uint32_t id) {
  const KTeam& team = g_Team[0];
  const int number = static_cast<int>(id);
  return team.m_Captain.id == number ||
         std::ranges::any_of(team.m_Member, [number](const auto& member) { return member.id == number; });
}

struct Point {
  int x = 0, y = 0;
  explicit Point(const KNpc& npc) { npc.GetMpsPos(&x, &y); }
};

}  // namespace

int KNpcSet::SearchID(uint32_t id) const {
  const auto find = [id] { return firstWhere([id](const KNpc& npc) { return npc.m_ID == id; }); };
  if (!id) return find();  // many have none: the newest
  // Ids with the same remainder share one place, so a remembered slot counts only while it is
  // still in use and holds this very id. A failed search stores 0, and the next one walks the list
  // again.
  int& slot = m_FoundAt[id % m_FoundAt.size()];
  if (slot && m_UseIdx.IsLinked(slot) && Npc[slot].m_ID == id) return slot;
  return slot = find();
}

int KNpcSet::SearchClientID(const KClientNpcID& id) const {
  return firstWhere([&id](const KNpc& npc) { return npc.m_ClientId == id; });
}

int KNpcSet::SearchName(const char* name, int kind) const {
  if (!name) return 0;
  return firstWhere(
      [&](const KNpc& npc) { return (kind == -1 || npc.m_Kind == kind) && npc.m_Name == name; });
}

int KNpcSet::SearchNameID(uint32_t nameId) const {
  return firstWhere([nameId](const KNpc& npc) {
    // The kind is tested first, so an id is worked out from the names of players only.
    return npc.m_Kind == NpcKind::kPlayer && g_FileName2Id(npc.m_Name.c_str()) == nameId;
  });
}

int KNpcSet::SearchNpcSettingID(const char* name) const {
  const int slot = SearchName(name, -1);
  return slot ? Npc[slot].m_NpcSettingIdx : 0;
}

int KNpcSet::SearchGSName(const char* ownerName) const {
  return firstWhere([ownerName](const KNpc& npc) {
    const std::string* const owner = npc.GetstrInfo(NpcText::kOwner);
    return ownerName && owner && *owner == ownerName;
  });
}

int KNpcSet::SearchGSNameInMap(const char* ownerName, int mapId) const {
  return countWhere([&](const KNpc& npc) {
    const std::string* const owner = npc.GetstrInfo(NpcText::kOwner);
    return npc.m_Kind == NpcKind::kMonster && ownerName && owner && *owner == ownerName && isOn(npc, mapId);
  });
}

int KNpcSet::SearchNameInMap(const char* name, int mapId, int mode) const {
  const auto test = [&](const KNpc& npc) { return name && npc.m_Name == name && isOn(npc, mapId); };
  return mode == 1 ? firstWhere(test) : countWhere(test);
}

// A body is as wide as its feet, but reaches up the screen, where the same points lie further up the map.
int KNpcSet::SearchNpcAt(int screenX, int screenY, int relationMask, int range) const {
  const int x = screenX - static_cast<int>(origin.x), y = screenY - static_cast<int>(origin.y);
  int groundX = x, groundY = y, headX = x, headY = y;
  // The same screen point is converted twice, at the feet and at kReach above them; the difference
  // gives the slant of an upright body on the map.
  SubWorld->GetMpsByLocalPosition(groundX, groundY, 0);
  SubWorld->GetMpsByLocalPosition(headX, headY, kReach);
  const int dx = groundX - headX, dy = groundY - headY;  // dy is negative: up the map
  int best = 0, bestDistance = range;
  for (int slot = GetNextIdx(0); slot; slot = GetNextIdx(slot)) {
    const KNpc& npc = Npc[slot];
    if (npc.m_RegionIdx < 0 || npc.IsPlayer() || npc.m_ClientOnly ||
        !(GetRelation(Player[1].m_nNpcIndex, slot) & relationMask))
      continue;
    if (npc.m_Kind == NpcKind::kMonster && isGone(npc)) continue;
    const Point feet(npc);
    if (feet.y + static_cast<int>(origin.y) < groundY || groundY < feet.y + dy) continue;
    // Shifts the sideways distance in proportion to how far up the body the point lies. With dx
    // 20, dy -100 and a point 50 up the map from the feet, the shift is -50 * 20 / -100 = 10. A dy
    // of 0 would divide by zero.
    const int distance = std::abs(groundX - feet.x + (dy ? (groundY - feet.y) * dx / dy : 0));
    // Keeps the first of two equally near, and leaves out whoever is exactly `range` away.
    if (distance >= bestDistance) continue;
    best = slot;
    bestDistance = distance;
  }
  return best;
}

int KNpcSet::GetDistance(int a, int b) const {
  const int square = GetDistanceSquare(a, b);
  return square < 0 ? -1 : static_cast<int>(std::sqrt(square));
}

int KNpcSet::GetDistanceSquare(int a, int b) const {
  const KNpc &first = Npc[a], &second = Npc[b];
  if (first.m_SubWorldIdx != second.m_SubWorldIdx) return -1;
  const Point from(first), to(second);
  const int64_t dx = from.x - to.x, dy = from.y - to.y;
  // The sum is taken in 64 bits and capped: 50000 points apart on one axis make 2500000000, more
  // than an int holds, so GetDistance then answers 46340.
  return static_cast<int>(std::min<int64_t>(dx * dx + dy * dy, INT32_MAX));
}

int KNpcSet::GetMapDisX(int a, int b) const {
  const KNpc &first = Npc[a], &second = Npc[b];
  if (first.m_RegionIdx < 0 || second.m_RegionIdx < 0 || first.m_SubWorldIdx != second.m_SubWorldIdx)
    return INT32_MAX;
  const int regions = map::regionOfId(first.m_RegionId).column - map::regionOfId(second.m_RegionId).column;
  // Cells are numbered within a region, so the regions between are added: cell 1 against cell
  // kColumns - 1 of the region one column lower gives 1 + kColumns - (kColumns - 1) = 2.
  return std::abs(first.m_MapX + map::kColumns * regions - second.m_MapX);
}

int KNpcSet::GetMapDisY(int a, int b) const {
  const KNpc &first = Npc[a], &second = Npc[b];
  if (first.m_RegionIdx < 0 || second.m_RegionIdx < 0 || first.m_SubWorldIdx != second.m_SubWorldIdx)
    return INT32_MAX;
  const int regions = map::regionOfId(first.m_RegionId).row - map::regionOfId(second.m_RegionId).row;
  return std::abs(first.m_MapY + map::kRows * regions - second.m_MapY);
}

int KNpcSet::GetAroundPlayer(KUiPlayerItem* list, int max) const {
  // Without room for entries it only counts, so a caller can learn the size first.
  if (max <= 0) return countWhere(isOtherPlayer);
  int count = 0;
  for (int slot = GetNextIdx(0); list && slot && count < max; slot = GetNextIdx(slot)) {
    if (!isOtherPlayer(Npc[slot])) continue;
    list[count] = itemOf(Npc[slot]);
    list[count++].data = Npc[slot].GetMenuState();
  }
  return count;
}

int KNpcSet::GetAroundPlayerForTeamInvite(KUiPlayerItem* list, int mode) const {
  const int ownCamp = Npc[Player[1].m_nNpcIndex].m_Camp;
  const auto canBeInvited = [ownCamp](const KNpc& npc) {
    // With camp 0 the player can invite only others of camp 0; with another camp, the camp of the
    // other does not matter.
    return isOtherPlayer(npc) && !isInTeam(npc.m_ID) && (ownCamp != 0 || npc.m_Camp == 0);
  };
  if (mode == 0) return countWhere(canBeInvited);
  int count = 0;
  // There is no limit here, so the list needs room for as many as mode 0 counts.
  for (int slot = GetNextIdx(0); list && slot; slot = GetNextIdx(slot))
    if (canBeInvited(Npc[slot])) list[count++] = itemOf(Npc[slot]);
  return count;
}

void KNpcSet::GetAroundOpenCaptain(int campFilter) const {
  std::vector<KUiPlayerItem> captains;
  for (int slot = GetNextIdx(0); slot; slot = GetNextIdx(slot)) {
    const KNpc& npc = Npc[slot];
    // The filter is not compared with the camp; a nonzero value just leaves out captains of camp
    // 0.
    if (isOtherPlayer(npc) && (!campFilter || npc.m_Camp) && npc.GetMenuState() == MenuState::kTeamOpen)
      captains.push_back(itemOf(npc));
  }
  if (!captains.empty()) notify(notice::TeamsNearby{captains});
}
