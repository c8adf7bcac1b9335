/*
 * Picks the picture of a map, works out which part of it a small window shows around a focus, and
 * turns a touched point into a run to that place. Load comes first: SetFocusPosition derives
 * m_view from the picture's size and the map's origin. PaintMap records where the window stands on
 * the screen, and SetGreenLine needs that rectangle and m_view to turn a touch into m_target.
 * MapGoTo then turns m_target into map units.
 */
#include "older/world/map/KScenePlaceMapC.h"

#include <algorithm>

#include "core/packs/Kgetinidata.h"
#include "core/text/Strings.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/MapGeometry.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr const char* kDefaultPicture = "map/default_vn.png";
constexpr int kLargest = 512;  // of the window

}  // namespace

void KScenePlaceMapC::Load(const RECT& regions, const std::string& mapFolder) {
  m_picture = mapFolder + "24.jpg";
  std::string name = m_picture;
  // Only the lookup uses lower case; m_picture keeps its spelling for drawing. Without a texture
  // the size becomes 0, which SetFocusPosition takes as unknown.
  g_StrLower(name.data());
  const Texture* const texture = _getinidata.getpicPath(name.c_str());
  m_isDefault = !texture;
  if (m_isDefault) m_picture = kDefaultPicture;
  m_pictureWidth = texture ? static_cast<int>(texture->size().width) : 0;
  m_pictureHeight = texture ? static_cast<int>(texture->size().height) : 0;
  m_regions = regions;
  m_isLoaded = true;
  m_left = static_cast<int>(m_regions.left) * map::kRegionWidth;
  m_top = static_cast<int>(m_regions.top) * map::kRegionHeight;
}

void KScenePlaceMapC::SetSize(int width, int height) {
  m_width = std::clamp(width, 0, kLargest);
  m_height = std::clamp(height, 0, kLargest);
  SetFocusPosition(static_cast<int>(m_focus.x), static_cast<int>(m_focus.y));
}

void KScenePlaceMapC::SetFocusPosition(int x, int y) {
  // The window doesn't show what is beside the picture, if that is larger than the window.
  const auto within = [](int value, int start, int pixels, int window, int unit) {
    // The focus is the window's middle, so it keeps half a window away from the edges: with a
    // window of 128 pixels, a picture of 512 and start 0, x lies between 1024 and 7168, and
    // m_view.x between 0 and 384. A picture smaller than the window leaves just one value, first.
    const int first = start + window * unit / 2;
    return std::clamp(value, first, std::max(first, first + (pixels - window) * unit));
  };
  const bool isKnown = m_pictureWidth > 0;
  m_focus = {within(x, m_left, isKnown ? m_pictureWidth : 0x10000, m_width, kPixelWidth),
             within(y, m_top, isKnown ? m_pictureHeight : 0x10000, m_height, kPixelHeight)};
  m_view = {m_focus.x / kPixelWidth - m_width / 2, m_focus.y / kPixelHeight - m_height / 2};
}

void KScenePlaceMapC::PaintMap(int x, int y) {
  m_onScreen = {x, y, x + m_width, y + m_height};
  PaintMapPic(x, y);
}

void KScenePlaceMapC::PaintMapPic(int x, int y) const {
  if (!m_picture.empty()) gameLayer().DrawPrimitives_minmap(x, y, m_regions, m_picture.c_str(), m_isDefault);
}

RECT KScenePlaceMapC::GetMapRect() const {
  return {m_left, m_top, m_left + m_pictureWidth * kPixelWidth, m_top + m_pictureHeight * kPixelHeight};
}

void KScenePlaceMapC::GetMapSizePos(KSceneMapSizePos& position) const {
  position = {static_cast<int>(m_view.x), static_cast<int>(m_view.y)};
}

void KScenePlaceMapC::SetGreenLine(int x, int y, int mode) {
  if (mode == 0) {
    const bool isInside =
        x > m_onScreen.left && x < m_onScreen.right && y > m_onScreen.top && y < m_onScreen.bottom;
    m_target =
        isInside ? POINT{x - m_onScreen.left + m_view.x + 1, y - m_onScreen.top + m_view.y + 1} : POINT{};
    return;
  }
  // Pixels here, map units in MapGoTo: y = 10 becomes pixel 160 and then 5120 units.
  m_target = {x * kPixelWidth, y * kPixelWidth};
  MapGoTo();
  tellPlayer(coreText("MSG_CAN_NOT_PK_SUNYI"));
}

void KScenePlaceMapC::MapGoTo() const {
  if (m_target == POINT{}) return;
  g_fp->goTo(static_cast<int>(m_target.x) * kPixelWidth, static_cast<int>(m_target.y) * kPixelHeight);
}
