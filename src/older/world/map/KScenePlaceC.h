#pragma once
// The part of the current map that is drawn: ground, buildings and, among them, everything that moves. It
// also knows the map's obstacles. The global is `g_ScenePlace`. It takes no memory until a map opens.
//
// Regions are read on a thread of their own, which only hands over finished ones: all else, and so every
// operation here, is the main thread's.
#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>

#include "core/Rect.h"
#include "core/text/SharedText.h"
#include "older/world/map/EnvironmentLight.h"
#include "older/world/map/KIpotLeaf.h"
#include "older/world/map/MapGeometry.h"

class KIniFile;
class KScenePlaceRegionC;

struct KSceneMapInfo {  // what a map's window needs; map units
  int cellWidth = 16, cellHeight = 32;
  int left = 0, top = 0, right = 0, bottom = 0;
  int focusX = 0, focusY = 0;
  int offsetX = 0, offsetY = 0;  // how far the player has dragged the picture
};

struct KSceneMapSizePos {
  int left = 0, top = 0;  // pixels of the map's picture
};

class KScenePlaceC {
 public:
  KScenePlaceC();
  ~KScenePlaceC();

  // ---- The map
  bool OpenPlace(int mapId);  // false: there is no such map; then none is open
  void ClosePlace();
  bool isOpen() const { return m_place != nullptr; }
  void LoadIni(const KIniFile* background);  // the pictures behind and above the map; null: none
  struct SceneName {
    std::string name, type;  // type: "City", "Field", …
    int mapId = -1;
    int x = 0, y = 0;  // the focus in cells of 32 x 64
  };
  SceneName GetSceneNameAndFocus() const;
  const std::string& folder() const;  // "\maps\" and the map's own; "" if none is open

  // ---- The view. It shows the map around its focus, in map units.
  void SetFocusPosition(int x, int y, int height = 0, bool = false);
  void FocusToPlayer();
  void GetSceneFocus(int& mapId, int& x, int& y) const;
  void GetFocusPosition(int& x, int& y, int& height) const;
  void SetRepresentAreaSize(int width, int height);  // of the screen
  void RepresentShellReset() {}
  void ViewPortCoordToSpaceCoord(int& x, int& y, int height) const;  // screen to map

  // ---- The pictures of the buildings that come into view if the focus goes on the same way
  struct PreLoad {
    SharedText image;
    int frame;
  };
  void PreLoadProcess();  // lists them now; `Breathe` does so once all regions have been read

  // ---- Each tick and each frame
  void Breathe();
  void Paint();
  // Off from a map's opening until the own character stands in it.
  void setIsPaint(bool on) { m_paints = on; }
  bool isPaint() const { return m_paints; }
  int m_nSkippedPaints = 0;  // frames in a row that weren't painted

  // ---- Obstacles: 0 free, 1 also for what isn't loaded
  int GetObstacleInfo(int x, int y) const;
  int GetObstacleInfoMin(int x, int y, int offsetX, int offsetY) const;  // offsets in 1/1024 units
  const int* GetBarrierBuf(int column, int row) const;  // a region's cells row by row; null: outside the map
  // The cell of the way finder that holds a position; -1 left of or above the map.
  std::pair<int, int> checkPos(int x, int y) const;
  tagRECT regions() const;  // the first and the last region of the map

  // ---- Whatever moves, see SceneObject and SceneLayer. Without layers it leaves the view.
  void MoveObject(unsigned descriptor, int id, int x, int y, int param, SceneLeaf&, int layers);
  void RemoveObject(unsigned, int, SceneLeaf& leaf) { leaf.reset(); }

  // ---- The picture of the whole map: 1 pixel for 16 x 32 units
  void PaintMap(int x, int y);
  // The size in pixels: width, height << 16; ignored if nothing is shown. Both hold for later maps, too.
  void SetMapParam(unsigned shown, int size);

  // ---- Nothing calls these
  void Terminate() { ClosePlace(); }
  void ClearBgInfo() { LoadIni(nullptr); }
  static void ProjectDistToSpaceDist(int&, int& y) { y *= 2; }
  static void GetRegionLeftTopPos(int column, int row, int& x, int& y) {
    x = column * map::kRegionWidth;
    y = row * map::kRegionHeight;
  }
  std::span<const PreLoad> preLoads() const;
  int GetObstacleByMap(int, int) const { return 0; }
  int GetCellObstacle(int column, int row) const;  // of cells of 256 x 512
  // Called after each region that has been read, on the main thread.
  void SetRegionLoadedCallback(std::function<void(map::Region)> callback) {
    m_regionLoaded = std::move(callback);
  }
  SceneLeaf AddObject(unsigned descriptor, int id, int x, int y, int param, int layers);  // null: out of view
  void SetHightLightSpecialObject(int column, int row, int number);                       // one building
  void UnsetHightLightSpecialObject() { SetHightLightSpecialObject(0, 0, -1); }
  void SetMapFocusPositionOffset(int dx, int dy);
  void FollowMapMove(bool on);            // the view follows the dragged picture
  bool GetMapInfo(KSceneMapInfo&) const;  // false: there is no picture
  bool GetMapSizePosInfo(KSceneMapSizePos&) const;
  void DrawGreenLine(int x, int y, int mode);  // runs to a touched point of the picture
  void FindPos(int x, int y, int mode) { DrawGreenLine(x, y, mode); }
  void DelGreenLine();
  // Light by the time of day, which isn't drawn
  void SetCurrentTime(unsigned ms) { m_minute = static_cast<int>(ms / 100 % EnvironmentLight::kMinutes); }
  void SetEnvironmentLight(int key, KLColor color) { m_light.SetLight(color, key); }
  uint32_t GetEnvironmentLight() const { return m_light.GetEnvironmentLight(m_minute); }
  void SetAmbient(uint32_t color) { m_ambient = color; }  // 0xAARRGGBB
  uint32_t GetAmbient() const { return m_ambient; }
  void EnableBioLights(bool on) { m_hasBioLights = on; }  // that buildings bear
  bool hasBioLights() const { return m_hasBioLights; }
  void EnableDynamicLights(bool on) { m_hasDynamicLights = on; }
  // Whether light from the first point reaches the second past the buildings around the focus.
  bool CanLighting(int x1, int y1, int x2, int y2) const;

 private:
  struct Place;  // the open map

  bool isInProcessArea(int x, int y) const;
  void moveView(int x, int y);

  std::function<void(map::Region)> m_regionLoaded;
  std::unique_ptr<Place> m_place;
  bool m_paints = false;
  int m_width = 0, m_height = 0;  // of the screen
  unsigned m_shownOnMap = 0;
  int m_mapWidth = 0, m_mapHeight = 0;  // of the window that shows the map's picture, pixels
  EnvironmentLight m_light;
  int m_minute = 0;
  uint32_t m_ambient = EnvironmentLight::kBlack;
  bool m_hasBioLights = true, m_hasDynamicLights = true;
};
