#pragma once
// The ground of each region as one picture, for KScenePlaceRegionC::PaintGroundDirect_full, which nothing
// calls: KgameWorld keeps one of these and clears it out, but nothing draws with it. A picture that wasn't
// drawn for 5 seconds is let go.
#include <functional>
#include <map>

#include "engine/engine.h"
#include "older/world/map/MapGeometry.h"

class RegionPictures {
 public:
  bool paint(map::Region, int map);  // false: there is no picture yet
  // Draws onto the region's picture, which is created at the first call. While `draw` runs, the functions of
  // DirectDrawing.h draw there instead of on the screen. At most one picture is created in each frame.
  void render(map::Region, int map, const std::function<void()>& draw);
  void dropUnused();  // about once a second

 private:
  struct Key {
    int map, column, row;
    auto operator<=>(const Key&) const = default;
  };
  struct Picture {
    RefPtr<engine::Canvas> canvas;
    uint32_t lastUse = 0;  // IR_GetCurrentTime()
  };
  std::map<Key, Picture> m_pictures;
  uint32_t m_lastCreated = 0;
};
