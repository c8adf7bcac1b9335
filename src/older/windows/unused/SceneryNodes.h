#pragma once
// Ground, buildings and what hangs above heads as nodes that stay and are only moved. The game paints
// them in each frame instead, together with the figures among them; see DirectDrawing.h.
#include <array>
#include <map>
#include <span>

#include "engine/engine.h"
#include "older/world/map/KScenePlaceRegionC.h"

struct PlacedFrame;

class SceneryNodes {
 public:
  SceneryNodes(Node& ground, Node& buildings, Node& aboveHead)
      : m_ground(ground), m_buildings(buildings), m_aboveHead(aboveHead) {}

  void DrawPrimitives_map(map::Region, std::span<const KRUImage> tiles);
  // These need a region that has entered the process area.
  void DrawPrimitives_BigMap(KScenePlaceRegionC&);
  // One picture for all houses of a region, or for all trees; they are the ones without corners.
  void DrawPrimitives_BigMap_house(KScenePlaceRegionC& region) { drawFlat(region, true); }
  void DrawPrimitives_BigMap_Tree(KScenePlaceRegionC& region) { drawFlat(region, false); }
  void remove(map::Region);                          // before it leaves
  void DrawAboveHead(std::span<const KBuildinObj>);  // each call creates one node at most

 private:
  struct Pictures {
    RefPtr<Node> node;
    std::vector<Sprite*> sprites;  // its children, by number; null: the picture is missing
  };
  using Place = std::pair<int, int>;
  static void show(Pictures&, size_t number, const PlacedFrame&, int z);
  void drawFlat(KScenePlaceRegionC&, bool houses);

  Node &m_ground, &m_buildings, &m_aboveHead;
  std::map<Place, Pictures> m_tiles, m_regions;
  std::map<Place, std::array<RefPtr<Sprite>, 2>> m_flat;  // trees, houses
  std::map<const KBuildinObj*, RefPtr<Sprite>> m_above;
};
