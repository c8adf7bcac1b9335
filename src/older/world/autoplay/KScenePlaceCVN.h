#pragma once
#include <array>
#include <string>
#include <vector>

#include "core/Global.h"
#include "core/Rect.h"
#include "core/settings/KIniFile.h"
#include "older/world/shell/Deadline.h"

// What automatic play knows about the current map: who serves players in a town, a graph of places to patrol,
// and the player's own route. Map units.
class KScenePlaceCVN {
 public:
  static constexpr int NO_EDGE = 8'388'607;
  enum Service { Chest = 0, FirstDriver = 1, LastDriver = 4, Grocer = 5, Pharmacist = 6, Reputation = 7 };

  int LoadDataMap(int mapId);  // 0: the map has no file
  int mapId() const { return m_mapId; }
  bool IsCity() const;
  bool hasService(int service) const { return m_services[static_cast<size_t>(service)].x > 0; }

  // The patrol. `graph`: along the map's graph, else along the route.
  void GetCurNode(bool graph);   // chooses the nearest place
  void GetNextNode(bool graph);  // and the next one
  bool hasGraph() const { return !m_nodes.empty(); }
  POINT node(int index) const { return at(m_nodes, index); }  // (0, 0): none
  POINT routePoint(int index) const { return at(m_route, index); }
  int distance(int from, int to) const;  // NO_EDGE: they aren't connected

  void LoadNode(const std::string& text);  // a route such as "100,200 300,400"
  void PharseNode(int x, int y);           // adds a place to it; a 0 empties it
  std::string routeText() const;
  bool hasRoute() const { return !m_route.empty(); }

  // Walking
  static void MoveTo(int x, int y);
  bool IsLagMoving(int x, int y, int left);  // it doesn't get nearer, and goes somewhere else first
  void NearestDriver();
  int nearestDriver() const { return m_driver; }  // -1: none
  bool RunningToPos(int service);                 // true: still on the way
  bool ClickToNpc(int service);                   // talks to who stands there

  static int __distance(int x1, int y1, int x2, int y2);
  static int __distance(POINT a, POINT b);

  // Nothing calls these.
  bool Dijkstra(int from, int to);  // whether there is a way
  void PharseNodeAI(int x, int y);  // the same for the points of scripts
  static int CheckBarrier(int dx, int dy);
  int longestEdgeOf(int node) const;
  static int __getheight(POINT a, POINT b, POINT p);  // from p to the line through a and b

 private:
  static POINT at(const std::vector<POINT>&, int index);
  void parse(const std::string& text, bool hasServices);

  std::array<POINT, 15> m_services{};
  std::vector<POINT> m_route, m_nodes, m_aiPoints;
  std::vector<int> m_edges;        // a square of lengths
  std::vector<int> m_predecessor;  // on the way that `Dijkstra` found
  int m_driver = -1;
  int m_mapId = 0;
  Deadline m_answer;  // until then, who was asked may still answer
  KIniFile m_menu;
};
inline Global<KScenePlaceCVN> g_ScenePlaceVN;
