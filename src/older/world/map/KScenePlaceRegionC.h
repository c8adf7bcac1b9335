#pragma once
// A region of the map as it is drawn: ground, buildings and obstacles.
#include <memory>
#include <span>
#include <vector>

#include "older/world/map/KIpoTree.h"
#include "older/world/map/RegionData.h"

class KScenePlaceRegionC {
 public:
  KScenePlaceRegionC(map::Region place, std::unique_ptr<RegionData>);

  map::Region place() const { return m_place; }
  int left() const { return m_place.column * map::kRegionWidth; }  // map units
  int top() const { return m_place.row * map::kRegionHeight; }

  // Both get a copy of the ground pictures that reach over from the other one.
  static void introduce(KScenePlaceRegionC&, KScenePlaceRegionC&);

  // While it is beside the focus, its buildings have a place in the painting order.
  void EnterProcessArea();
  void LeaveProcessArea();
  struct BuildinObjs {  // with a base point, with a short base line, with one that divides the ground
    std::span<KIpotBuildinObj> points, lines, branches;
  };
  BuildinObjs GetBuildinObjs();  // empty outside of that area
  std::span<KBuildinObj> GetAboveHeadLayer();
  std::span<const KBuildinObj> GetBIOSBuildinObjs() const { return m_data->buildings; }  // all of them

  // The kind of obstacle at a position inside of the region; 0: free. The offsets are 1/1024 units.
  int GetObstacleInfoMin(int x, int y, int offsetX, int offsetY) const;
  void SetHightLightSpecialObject(unsigned number, bool on);

  void PaintGround(const RECT& view);  // draws what is in view

  // Nothing calls these.
  uint32_t GetTrap(int x, int y) const;
  std::span<const KBuildInLightInfo> GetBuildinLights() const { return m_data->lights; }
  int GetObstacleInfo(int x, int y) const { return GetObstacleInfoMin(x, y, 0, 0); }
  // The same from a picture of the region that is drawn once. Measured without a graphics card, that is
  // slower, so the scene doesn't use it.
  void PaintGroundDirect_full(const RECT& view, int map);
  void PaintObstacle() const;  // their outlines, to look for mistakes in a map
  static void GetFliePath(const char* map, const char* place, int limit);  // logs a place in a file

 private:
  void SetNestRegion(const KScenePlaceRegionC& other);
  void AddGrundCoverObj(const KSPRCoverGroundObj&);
  void prepareGround();

  map::Region m_place;
  std::unique_ptr<RegionData> m_data;
  std::vector<KIpotBuildinObj> m_objects;  // only in the process area
  // The drawing records of the ground. They never change, so they are made once.
  std::vector<KRUImage> m_ground;
  std::vector<KRUImagePart> m_covers;
  bool m_isPrepared = false;
};
