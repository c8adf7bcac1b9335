#pragma once
// Buildings and what hangs above heads as nodes that stay and are only moved. The game paints them in each
// frame instead, together with the figures among them; this is for a scene whose figures are nodes, too.
#include <map>
#include <span>

#include "engine/engine.h"
#include "world/map/KScenePlaceRegionC.h"

class SceneryNodes {
 public:
  SceneryNodes(Node& buildings, Node& aboveHead) : m_buildings(buildings), m_aboveHead(aboveHead) {}

  void DrawPrimitives_BigMap(KScenePlaceRegionC&);   // one that has entered the process area
  void removeBuildings(map::Region);                 // before it leaves
  void DrawAboveHead(std::span<const KBuildinObj>);  // each call creates one node at most

 private:
  struct Region {
    RefPtr<Node> node;
    std::vector<Sprite*> pictures;  // its children, by building
  };
  Node &m_buildings, &m_aboveHead;
  std::map<std::pair<int, int>, Region> m_regions;
  std::map<const KBuildinObj*, RefPtr<Sprite>> m_above;
};
