#pragma once
// The picture of the whole map and the part of it that a small map's window shows. One pixel stands for 16 x
// 32 map units.
#include <string>

#include "core/Rect.h"

struct KSceneMapSizePos;

class KScenePlaceMapC {
 public:
  static constexpr int kPixelWidth = 16, kPixelHeight = 32;  // map units

  void Load(const RECT& regions, const std::string& mapFolder);  // the first and the last region

  void SetSize(int width, int height);  // of the window, in pixels
  void SetShowElemsFlag(unsigned flags) { m_shown = flags; }
  void SetFocusPosition(int x, int y);
  void PaintMap(int x, int y);  // with the window's upper left corner there
  void PaintMapPic(int x, int y) const;

  // Nothing calls these.
  bool isLoaded() const { return m_isLoaded; }
  RECT GetMapRect() const;  // map units
  void GetMapSizePos(KSceneMapSizePos&) const;
  // With mode 0, x and y are a touched point of the screen; otherwise a place in units of 16 pixels, and the
  // player runs there at once.
  void SetGreenLine(int x, int y, int mode);
  void MapGoTo() const;  // runs to the place that was touched last
  void DelGreenLine() { m_target = {}; }

 private:
  std::string m_picture;
  bool m_isLoaded = false, m_isDefault = false;
  int m_pictureWidth = 0, m_pictureHeight = 0;
  RECT m_regions;
  int m_left = 0, m_top = 0;  // of the map, map units
  POINT m_focus;
  int m_width = 0, m_height = 0;  // of the window
  POINT m_view;                   // the upper left pixel that it shows
  RECT m_onScreen;
  unsigned m_shown = 0;
  POINT m_target;  // pixels; (0, 0): none
};
