#pragma once
// An open map: which of its regions are in memory, and what is painted in which order.
#include <array>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "older/world/map/KIpoTree.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/KScenePlaceMapC.h"
#include "older/world/map/KScenePlaceRegionC.h"
#include "older/world/map/LightGrid.h"
#include "older/world/map/RegionLoader.h"
#include "older/world/map/SceneBackground.h"

// The regions around the focus. Those within 3 are read, the nearest first; 5 x 3 are painted, which fill a
// wide screen too.
class SceneRegions {
 public:
  SceneRegions(const std::string& mapFolder, const std::function<void(map::Region)>& callback)
      : m_callback(callback), m_loader(mapFolder) {}

  void SetRegionsToLoad(map::Region focus);
  bool collect();  // takes over what has been read; true: one that is painted has come
  void waitForProcessArea();
  bool isComplete() { return m_loader.isIdle(); }  // everything around the focus has been read
  void PreLoadProcess();
  KScenePlaceRegionC* GetLoadedRegion(map::Region) const;  // null: not loaded
  template <class Use>
  void eachPainted(const Use& use) const {  // row by row from the upper left
    for (int row = m_focus.row - kAhead; row <= m_focus.row + kAhead; ++row)
      for (int column = m_focus.column - kAside; column <= m_focus.column + kAside; ++column)
        if (KScenePlaceRegionC* const region = GetLoadedRegion({column, row})) use(*region);
  }
  map::Region focus() const { return m_focus; }
  static constexpr int kAside = 2, kAhead = 1;  // painted regions on each side of the focus

  // Nothing calls this.
  std::span<const KScenePlaceC::PreLoad> preLoads() const { return m_preLoads; }

 private:
  bool ARegionLoaded(map::Region, std::unique_ptr<RegionData>);  // true: it is painted
  bool isPainted(map::Region) const;
  bool hasProcessArea() const;

  const std::function<void(map::Region)>& m_callback;  // after each region; may be empty
  map::Region m_focus{-1000, -1000};
  std::vector<std::unique_ptr<KScenePlaceRegionC>> m_regions;
  std::vector<map::Region> m_ahead;  // what a further step as the last one would bring beside the focus
  std::vector<KScenePlaceC::PreLoad> m_preLoads;
  RegionLoader m_loader;
};

struct KScenePlaceC::Place {
  Place(int mapId, const std::string& mapFolder, const std::function<void(map::Region)>& callback)
      : id(mapId), folder(mapFolder), regions(mapFolder, callback) {}

  void initMapInfo();      // the obstacles of the whole map, also for the way finder
  void ClearPreprocess();  // before regions go: takes their buildings out of the painting order
  void Preprocess();       // puts the buildings around the focus into the painting order
  void paint(const RECT& view);
  RECT view(int width, int height) const;  // with room for what stands beside the screen

  int id;
  std::string folder, name, type;
  RECT bounds;  // the first and the last region
  int focusX = 0, focusY = 0;
  bool hasFocus = false;
  SceneRegions regions;
  KIpoTree tree;           // after the regions, whose buildings are in it
  bool isChanged = false;  // Preprocess must run before the next painting
  LightGrid light;
  bool isLightKnown = false;  // the grid is filled when somebody asks for it
  std::vector<KBuildinObj*> aboveHead;
  SceneBackground background{nullptr};

  std::vector<std::array<int, map::kCells>> obstacles;  // of the whole map, region by region

  KScenePlaceMapC picture;
  int pictureX = 0, pictureY = 0;  // how far the player has dragged it, map units
  bool followsPicture = false;
  int parkedX = 0, parkedY = 0;  // the focus while the view follows the picture

  map::Region highlightedRegion;
  int highlighted = -1;

 private:
  struct Painted {
    const KIpotBuildinObj* building;  // null: a moving object, see KIpotLeaf
    bool isBranch;
    unsigned descriptor;
    int id;
    POINT at;
    int layers;
    void paint(int layer) const;  // a moving object, if it belongs there
  };
  void addBranches();
  void PaintObjectLayer(const RECT& view) const;  // buildings, and what moves among them
  void PaintNoneObjectLayer(int layer) const;     // what moves below or above them
  std::vector<Painted> m_order;
};
