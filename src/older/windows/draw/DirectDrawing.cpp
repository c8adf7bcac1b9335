/*
 * Draws textures, lines and points straight through a painter, and works out where a sprite's
 * frame belongs on the screen. The painter and its transform are shared by the whole file: a
 * DirectDrawing object sets them and puts the former ones back when it goes, and without a painter
 * the drawing functions do nothing. placeFrame yields a place with y down, which PlacedFrame::rect
 * turns into the y up that the painter is given.
 */
#include "older/windows/draw/DirectDrawing.h"

#include <utility>

#include "older/windows/draw/SpriteFrames.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Globals.h"

namespace {

constexpr float kUnderAllNodes = -1000000;

Painter* painter = nullptr;
Transform toScreen;

}  // namespace

// The former pair is saved as the new one is set, so such objects can be nested, provided they end
// in reverse order, as scopes do.
DirectDrawing::DirectDrawing(Painter& with, const Transform& transform)
    : m_outer(std::exchange(painter, &with)), m_outerToScreen(std::exchange(toScreen, transform)) {}

DirectDrawing::~DirectDrawing() {
  painter = m_outer;
  toScreen = m_outerToScreen;
}

void setInRect_temp(Texture* texture, bool flipX, bool flipY, const Rect& rect, Color4B color,
                    Material* material) {
  if (!texture || !painter) return;
  Rect place = rect;
  // A negative width from the opposite edge mirrors the picture in place: x 10 and width 30 become
  // x 40 and width -30.
  if (flipX) place = {place.x + place.width, place.y, -place.width, place.height};
  if (flipY) place = {place.x, place.y + place.height, place.width, -place.height};
  const Size size = texture->size();
  painter->quad({.texture = texture, .color = color, .material = material, .globalZ = kUnderAllNodes},
                toScreen, place, {0, 0, size.width, size.height});
}

void drawPixels(Texture* texture, const Rect& place, const Rect& pixels, Color4B color) {
  if (painter)
    painter->quad({.texture = texture, .color = color, .globalZ = kUnderAllNodes}, toScreen, place, pixels);
}

void drawLine(Vec2 from, Vec2 to, Color4B color, float width) {
  const Vec2 points[] = {from, to};
  if (painter) painter->lines({.color = color, .globalZ = kUnderAllNodes}, toScreen, points, width);
}

void drawPoint(Vec2 at, Color4B color, float size) {
  if (painter) painter->points({.color = color, .globalZ = kUnderAllNodes}, toScreen, {&at, 1}, size);
}

Rect PlacedFrame::rect() const {
  const Size size = texture ? texture->size() : Size{};
  // Uses the texture's height, as `height` is that of the whole sprite, which may be larger than
  // this frame.
  return {origin.x + static_cast<float>(left),
          origin.y + visibleSize.height - static_cast<float>(top) - size.height, size.width, size.height};
}

PlacedFrame placeFrame(const SpriteFrame& frame, MapPoint3 at, int flags, bool local, bool hasDefaultCenter) {
  const SPRFRAMSINFO& info = frame.info;
  if (!local) SubWorld->GetLocalPositionByMps(at.x, at.y, at.z);
  if (flags & KRUImage::kCentered) {
    // A sprite 320 wide with center (0, 0), standing at (500, 400), moves to (340, 208) with the
    // default center and stays put without it.
    const bool noCenter = info.centerX == 0 && info.centerY == 0 && info.width > 160;
    at.x -= noCenter && hasDefaultCenter ? 160 : info.centerX;
    at.y -= noCenter && hasDefaultCenter ? 192 : info.centerY;
  }
  // The frame's offset within the sprite is added whether or not the sprite was centered.
  if (!(flags & KRUImage::kWithoutOffset)) {
    at.x += info.offsetX;
    at.y += info.offsetY;
  }
  return {frame.texture, at.x, at.y, info.width, info.height};
}

PlacedFrame ccgetTxtData(const SharedText& sprite, int frame, MapPoint3 at, int flags, bool local,
                         int lookupKind) {
  const SpriteFrame* const found = spriteFrames->find(sprite, frame, lookupKind);
  return found ? placeFrame(*found, at, flags, local) : PlacedFrame{};
}

PlacedFrame ccgetTxtData_p(const SharedText& sprite, int frame, MapPoint3 at, int flags, bool local,
                           int lookupKind) {
  const SpriteFrame* const found = spriteFrames->find(sprite, frame, lookupKind);
  return found ? placeFrame(*found, at, flags, local, false) : PlacedFrame{};
}

Vec2 screenPoint(MapPoint3 at, bool local) {
  if (!local) SubWorld->GetLocalPositionByMps(at.x, at.y, at.z);
  return {static_cast<float>(at.x), visibleSize.height - static_cast<float>(at.y)};
}
