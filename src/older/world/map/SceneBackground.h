#pragma once
// Pictures behind a map that has holes, such as a mountain top, and clouds below and above everything.
#include <vector>

#include "older/world/looks/KRUImage.h"
#include "older/world/map/MapGeometry.h"

class KIniFile;

class SceneBackground {
 public:
  explicit SceneBackground(const KIniFile* settings);  // null: nothing

  bool PaintBackGround(map::Region focus) const;  // true: it drew something
  void PaintBackGroundCloud(map::Region focus) { paint(m_lower, focus); }
  void PaintOverCloud(map::Region focus) { paint(m_upper, focus); }

 private:
  struct Area {  // regions; 0: no limit on that side, which the focus must pass
    int left = 0, top = 0, right = 0, bottom = 0;
    bool contains(map::Region) const;
  };
  struct Picture {
    Area area;
    KRUImage image;
  };
  struct Clouds {
    Area area;
    std::vector<KRUImage> images;
  };
  static Area areaOf(const KIniFile&, const char* section);
  static void add(Clouds&, const KIniFile&, const char* section);
  static void paint(Clouds&, map::Region focus);

  std::vector<Picture> m_pictures;
  Clouds m_lower, m_upper;
};
