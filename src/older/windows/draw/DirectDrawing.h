#pragma once
// Drawing without nodes: what is drawn here lies under every node of the frame, in the order of the calls.
// It shows only while the game layer is drawn. Main thread.
#include "core/text/SharedText.h"
#include "engine/engine.h"
#include "older/world/looks/KRUImage.h"

using engine::Material, engine::Painter, engine::Transform;

struct SpriteFrame;

class DirectDrawing {  // while it exists, the functions below draw; the newest one counts
 public:
  DirectDrawing(Painter&, const Transform&);
  ~DirectDrawing();
  DirectDrawing(const DirectDrawing&) = delete;
  DirectDrawing& operator=(const DirectDrawing&) = delete;

 private:
  Painter* m_outer;
  Transform m_outerToScreen;
};

// A texture stretched over a rectangle (y up). Flipped upwards, it shows a canvas's picture upright.
void setInRect_temp(Texture*, bool flipX, bool flipY, const Rect&, Color4B = {}, Material* = nullptr);
void drawPixels(Texture*, const Rect& place, const Rect& pixels, Color4B = {});  // from its top left
void drawLine(Vec2 from, Vec2 to, Color4B, float width = 1);
void drawPoint(Vec2 at, Color4B, float size);

struct PlacedFrame {           // a sprite's frame and where it belongs
  Texture* texture = nullptr;  // null: missing, nothing to draw
  int left = 0, top = 0;       // of the frame on the screen, y down
  int width = 0, height = 0;   // of the whole sprite
  explicit operator bool() const { return texture != nullptr; }
  Rect rect() const;  // on the screen, y up
};

// Where a frame lies when its sprite stands at a place of the map, or of the screen (y down) if `local`.
// `flags` are those of KRUImage::bRenderFlag. Without a default center, which is for ground and buildings, a
// wide sprite that has no center isn't moved.
PlacedFrame placeFrame(const SpriteFrame&, MapPoint3 at, int flags, bool local, bool hasDefaultCenter = true);

Vec2 screenPoint(MapPoint3 at, bool local = false);  // y up

// Nothing calls these: placeFrame by a sprite's name. The second one is for ground and buildings: a wide
// sprite without a center isn't moved.
PlacedFrame ccgetTxtData(const SharedText& sprite, int frame, MapPoint3 at, int flags, bool local,
                         int lookupKind = 0);
PlacedFrame ccgetTxtData_p(const SharedText& sprite, int frame, MapPoint3 at, int flags, bool local,
                           int lookupKind = 0);
