/*
 * Steers automatic play around the current map. Loading a map's text file fills the service
 * places, the patrol graph's nodes and a matrix of edge lengths, while the player's own route
 * comes from separate text or single points. Choosing the nearest and then the next place writes
 * indexes to the shared autoState, and the accessors turn those into coordinates to walk to.
 * Walking to a service and talking to its NPC take repeated calls: each call does one step and
 * returns at once.
 */
#include "older/world/autoplay/KScenePlaceCVN.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "core/Random.h"
#include "engine/base/App.h"
#include "engine/system/Files.h"
#include "older/world/autoplay/AutoFiles.h"
#include "older/world/autoplay/AutoState.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/AskedSwitch.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"

namespace {

constexpr size_t kMostNodes = 128, kMostRoutePoints = 64, kMostAIPoints = 15, kMostChoices = 8;
constexpr int kNarrowMap = 342;  // there it always makes a detour

POINT focus() {
  int x = 0, y = 0, height = 0;
  g_ScenePlace->GetFocusPosition(x, y, height);
  return {x, y};
}

// Reads "x,y" lines up to the first one without a comma.
template <class Take>
void readBlock(std::string_view& text, Take take) {
  // A line counts once its newline is found, so text after the last newline is not read. The
  // closing line without a comma is taken off too, which leaves the view at the start of the next
  // block.
  for (size_t end; (end = text.find('\n')) != std::string_view::npos;) {
    const std::string line(text.substr(0, end));
    text.remove_prefix(end + 1);
    const size_t comma = line.find(',');
    if (comma == std::string::npos) return;
    take(std::atoi(line.c_str()), std::atoi(line.c_str() + comma + 1));
  }
}

void addPoint(std::vector<POINT>& points, size_t most, int x, int y) {
  // Zero in either coordinate is a command to start over, not a place. Once the list is full,
  // further points are dropped without notice.
  if (!x || !y) {
    points.clear();
  } else if (points.size() < most) {
    points.push_back({x, y});
  }
}

// Ties go to the earlier point, and an empty list gives -1.
int nearest(const std::vector<POINT>& points, POINT to) {
  const auto found =
      std::ranges::min_element(points, {}, [&](const POINT& p) { return KScenePlaceCVN::__distance(p, to); });
  return found == points.end() ? -1 : static_cast<int>(found - points.begin());
}

}  // namespace

// Both -1 and an index past the end give (0, 0), so the index in autoState can be passed as it is.
POINT KScenePlaceCVN::at(const std::vector<POINT>& points, int index) {
  return index >= 0 && index < static_cast<int>(points.size()) ? points[static_cast<size_t>(index)] : POINT{};
}

int KScenePlaceCVN::__distance(POINT a, POINT b) {
  return static_cast<int>(std::hypot(static_cast<double>(a.x - b.x), static_cast<double>(a.y - b.y)));
}

int KScenePlaceCVN::__distance(int x1, int y1, int x2, int y2) {
  return __distance(POINT{x1, y1}, POINT{x2, y2});
}

// Twice the triangle's area divided by its base: for a (0,0), b (10,0) and p (3,4) that is 40 / 10
// = 4. When a and b coincide there is no line, and the result is 0 wherever p is.
int KScenePlaceCVN::__getheight(POINT a, POINT b, POINT p) {
  const double dx = static_cast<double>(b.x - a.x), dy = static_cast<double>(b.y - a.y);
  const double length = std::hypot(dx, dy);
  if (length == 0) return 0;
  return static_cast<int>(
      std::abs(dx * static_cast<double>(a.y - p.y) - static_cast<double>(a.x - p.x) * dy) / length);
}

int KScenePlaceCVN::LoadDataMap(int mapId) {
  ResetAuto();
  m_mapId = mapId;
  m_nodes.clear();
  m_edges.clear();
  // The menu stays loaded once it has its section, so later map changes don't read it again.
  if (!m_menu.IsSectionExist("Map_File")) m_menu.LoadText(engine::app().files.readText("maps/MapMenu.ini"));
  const std::string cityFile = textf("maps/CityMaps/City%d.map", mapId);
  const char* const named = m_menu.FindValue("Map_File", std::to_string(mapId).c_str());
  std::string file = named && *named ? std::string("maps/") + named : cityFile;
  std::string text = engine::app().files.readText(file);
  // A listed file that is missing or empty gives way to the numbered one. `file` must change with
  // it, because its path decides below whether a block of services comes first.
  if (text.empty()) text = engine::app().files.readText(file = cityFile);
  if (text.empty()) return 0;
  parse(text, file.find("/CityMaps/") != std::string::npos);
  return 1;
}

void KScenePlaceCVN::parse(const std::string& file, bool hasServices) {
  std::string_view text = file;
  m_services = {};
  if (hasServices)
    readBlock(text, [this, i = size_t{0}](int x, int y) mutable {
      // The order in the file is the service number: the second line becomes place 1, the first
      // driver. Lines beyond the array are read and ignored.
      if (i < m_services.size()) m_services[i++] = {x, y};
    });
  readBlock(text, [this](int x, int y) {
    if (m_nodes.size() < kMostNodes) m_nodes.push_back({x, y});
  });
  const size_t count = m_nodes.size();
  // Row `from`, column `to`. With three nodes the edge 0,2 fills cells 2 and 6, so it can be
  // walked both ways.
  m_edges.assign(count * count, NO_EDGE);
  for (size_t i = 0; i < count; ++i) m_edges[i * count + i] = 0;
  readBlock(text, [&](int a, int b) {
    const auto from = static_cast<size_t>(a), to = static_cast<size_t>(b);
    // Nodes over the limit weren't stored, so edges that name them are dropped here too.
    if (a < 0 || b < 0 || from >= count || to >= count) return;
    m_edges[from * count + to] = m_edges[to * count + from] = __distance(m_nodes[from], m_nodes[to]);
  });
}

bool KScenePlaceCVN::IsCity() const {
  constexpr int kCities[] = {1, 11, 37, 78, 80, 162, 180};
  return std::ranges::find(kCities, m_mapId) != std::end(kCities);
}

int KScenePlaceCVN::distance(int from, int to) const {
  const int count = static_cast<int>(m_nodes.size());
  if (from < 0 || to < 0 || from >= count || to >= count) return NO_EDGE;
  return m_edges[static_cast<size_t>(from) * m_nodes.size() + static_cast<size_t>(to)];
}

int KScenePlaceCVN::longestEdgeOf(int node) const {
  int longest = 0;
  for (int i = 0; i < static_cast<int>(m_nodes.size()); ++i)
    if (const int length = distance(node, i); length != NO_EDGE) longest = std::max(longest, length);
  return longest;
}

// Starts from the direct edges and keeps settling the nearest unvisited node. With edges 0-1 and
// 1-2 of length 5 each, node 2 begins at NO_EDGE, then gets 10 with predecessor 1. The way itself
// is read backwards from `to` through m_predecessor.
bool KScenePlaceCVN::Dijkstra(int from, int to) {
  const int count = static_cast<int>(m_nodes.size());
  if (from < 0 || to < 0 || from >= count || to >= count) return false;
  std::vector<int> length(m_nodes.size());
  std::vector<bool> visited(m_nodes.size());
  m_predecessor.assign(m_nodes.size(), from);
  for (int i = 0; i < count; ++i) length[static_cast<size_t>(i)] = distance(from, i);
  while (true) {
    int next = -1;
    for (int i = 0; i < count; ++i)
      if (const auto at = static_cast<size_t>(i);
          !visited[at] && length[at] < NO_EDGE &&
          (next < 0 || length[at] < length[static_cast<size_t>(next)]))
        next = i;
    // With no candidate left, `to` was never reached and its length is still NO_EDGE.
    if (next < 0 || next == to) return length[static_cast<size_t>(to)] < NO_EDGE;
    visited[static_cast<size_t>(next)] = true;
    for (int i = 0; i < count; ++i) {
      const auto at = static_cast<size_t>(i);
      // A missing edge adds NO_EDGE, so the sum can't beat any stored length, and two such values
      // still fit in an int.
      const int through = length[static_cast<size_t>(next)] + distance(next, i);
      if (visited[at] || through >= length[at]) continue;
      length[at] = through;
      m_predecessor[at] = next;
    }
  }
}

void KScenePlaceCVN::GetCurNode(bool graph) {
  autoState->m_nCurNodeStep = -1;
  autoState->m_nCurNode = nearest(graph ? m_nodes : m_route, focus());
}

void KScenePlaceCVN::GetNextNode(bool graph) {
  AutoState& state = *autoState;
  state.m_nCurNodeStep = -1;
  const int current = state.m_nCurNode;
  if (!graph) {
    state.m_nPreNode = current;
    // The route is a ring: after the last point comes the first. A current index of -1 gives 0,
    // the start.
    if (!m_route.empty()) state.m_nCurNode = (current + 1) % static_cast<int>(m_route.size());
    return;
  }
  std::vector<int> choices;
  // Leaves out the place it just came from, so the patrol turns back only at a dead end.
  for (int i = 0; i < static_cast<int>(m_nodes.size()) && choices.size() < kMostChoices; ++i)
    if (i != current && i != state.m_nPreNode && distance(i, current) != NO_EDGE) choices.push_back(i);
  int next = state.m_nPreNode;  // the way back
  // The sync signal serves as the dice: 7 with three choices takes index 1.
  if (!choices.empty()) next = choices[static_cast<size_t>(Player[1].npc().m_SyncSignal) % choices.size()];
  if (next < 0) return;  // it has no neighbor
  state.m_nPreNode = current;
  state.m_nCurNode = next;
}

void KScenePlaceCVN::LoadNode(const std::string& text) {
  m_route.clear();
  for (const std::string& piece : split_str(text, " ")) {
    const std::vector<std::string> numbers = split_str(piece, ",");
    if (numbers.size() < 2) return;
    const int x = std::atoi(numbers[0].c_str()), y = std::atoi(numbers[1].c_str());
    // Pairs with a zero are skipped here, since passing one on would empty the route read so far.
    if (x && y) PharseNode(x, y);
  }
}

void KScenePlaceCVN::PharseNode(int x, int y) { addPoint(m_route, kMostRoutePoints, x, y); }
void KScenePlaceCVN::PharseNodeAI(int x, int y) { addPoint(m_aiPoints, kMostAIPoints, x, y); }

std::string KScenePlaceCVN::routeText() const {
  std::string text;
  for (const POINT& p : m_route) text += std::to_string(p.x) + "," + std::to_string(p.y) + " ";
  return text;
}

// The first call orders the local figure and sends nothing; the second tells the server. Both are
// needed to keep the two together.
void KScenePlaceCVN::MoveTo(int x, int y) {
  Player[1].npc().SendSerCommand(NPCCMD::Run, x, y);
  SendClientCmdRun(x, y, 0);
}

bool KScenePlaceCVN::IsLagMoving(int x, int y, int left) {
  constexpr int kStep = 32, kPatience = 3, kMostDetours = 5;
  AutoState& state = *autoState;
  // Progress under 32 units since the last call counts as lag: from 200, 169 left counts and 168
  // doesn't. Good progress doesn't lower the count, and the fourth lag triggers the steps below.
  if (left > state.m_nLastdZ - kStep) ++state.m_nLagCount;
  state.m_nLastdZ = left;
  if (state.m_nLagCount <= kPatience) return false;
  state.m_nLagCount = 0;
  state.m_nCurNodeStep = state.m_nCurNode = -1;
  // After five detours the sixth time just starts the count again, with the current node already
  // forgotten. On the narrow map the total isn't even counted.
  if (m_mapId != kNarrowMap && state.m_nTotalLagCount++ >= kMostDetours) {
    state.m_nTotalLagCount = 0;
    return true;
  }
  MoveTo(x + static_cast<int>(RandomNum(0, 512)) - 256, y + static_cast<int>(RandomNum(0, 1024)) - 512);
  return true;
}

void KScenePlaceCVN::NearestDriver() {
  m_driver = -1;
  int shortest = NO_EDGE;
  for (int i = FirstDriver; i <= LastDriver; ++i) {
    const POINT place = m_services[static_cast<size_t>(i)];
    if (!place.x || !place.y || __distance(place, focus()) >= shortest) continue;
    shortest = __distance(place, focus());
    m_driver = i;
  }
}

bool KScenePlaceCVN::RunningToPos(int service) {
  constexpr size_t kArrived = 2, kNear = 5;  // cells of the way
  if (service < 0 || service >= static_cast<int>(m_services.size())) return false;
  // A way already being followed is left alone unless it came from a click on the ground, which
  // automatic play replaces.
  if (g_fp->isFollowing() && g_fp->chosenBy() != ChosenBy::Ground) return true;
  const POINT place = m_services[static_cast<size_t>(service)], from = focus();
  const int x = static_cast<int>(place.x), y = static_cast<int>(place.y);
  const auto target = g_ScenePlace->checkPos(x, y);
  if (target.first == -1) return true;
  g_fp->reSet(false);
  const size_t cells =
      g_fp->getFaceBook(g_ScenePlace->checkPos(static_cast<int>(from.x), static_cast<int>(from.y)), target)
          .size();
  // The length of the found way decides: up to two cells is arrival, three to five are run
  // straight, and more are followed along the path.
  if (cells <= kArrived) return false;
  if (cells <= kNear) {
    MoveTo(x, y);
  } else {
    g_fp->goTo(x, y, ChosenBy::AutoPlay);
  }
  return true;
}

// True means the NPC was addressed in this call. False also covers still walking up to it, so the
// caller tries again.
bool KScenePlaceCVN::ClickToNpc(int service) {
  constexpr int kAround = 64, kReach = 32, kPause = 800;
  // While the last NPC may still answer, nobody else is addressed.
  if (!m_answer.isOver()) return false;
  if (service < 0 || service >= static_cast<int>(m_services.size())) return false;
  const POINT place = m_services[static_cast<size_t>(service)];
  KPlayer& player = Player[1];
  for (int slot = NpcSet->GetNextIdx(0); slot; slot = NpcSet->GetNextIdx(slot)) {
    const KNpc& npc = Npc[slot];
    if (npc.m_RegionIdx < 0 || slot == player.m_nNpcIndex || npc.m_ClientOnly ||
        !(NpcSet->GetRelation(player.m_nNpcIndex, slot) & Relation::kDialog))
      continue;
    int x = 0, y = 0;
    npc.GetMpsPos(&x, &y);
    if (__distance(place, {x, y}) > kAround) continue;
    if (__distance(focus(), {x, y}) > kReach) {
      MoveTo(x, y);
      return false;
    }
    player.m_nSelectedNpc = slot;
    if (g_pCoreShell) g_pCoreShell->LockSomeoneAction(slot);
    m_answer.start(longestAnswer(kPause));
    return true;
  }
  return false;
}

int KScenePlaceCVN::CheckBarrier(int dx, int dy) {
  const KNpc& npc = Player[1].npc();
  // Off the map there is nothing to test, so the result is the highest value the mask below
  // allows.
  if (npc.m_RegionIdx < 0) return 255;
  return SubWorld->TestBarrierMin(npc.m_RegionIdx, npc.m_MapX, npc.m_MapY, npc.m_OffX, npc.m_OffY, dx, dy) &
         255;
}
