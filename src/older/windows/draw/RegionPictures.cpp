/*
 * Keeps pictures of map regions in canvases, found by map, column and row. render() runs the
 * caller's drawing into a canvas, and paint() puts that canvas on the screen at the region's
 * present place. Both note the time of use, by which dropUnused() lets pictures go.
 */
#include "older/windows/draw/RegionPictures.h"

#include "older/windows/draw/DirectDrawing.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/FrameClock.h"

namespace {

constexpr Size kSize{map::kRegionWidth, map::kRegionHeight / 2.0F};  // pixels
constexpr uint32_t kKept = 5000;                                     // ms after their last use

Vec2 lowerLeftOf(map::Region region) {
  // The lower edge is where the next row begins: row 2 ends at 3 region heights.
  return screenPoint({region.column * map::kRegionWidth, (region.row + 1) * map::kRegionHeight, 0});
}

// Holds only a pointer to the caller's function, so it must not outlive the render() call that
// made it.
class Drawing : public Node {
 public:
  bool init(map::Region region, const std::function<void()>& draw) {
    m_region = region;
    m_draw = &draw;
    return true;
  }
  void draw(Painter& painter, const Transform&) override {
    const Vec2 corner = lowerLeftOf(m_region) + origin;
    // Shifts the region's lower left corner to the canvas's origin: a corner at (300, 200) gives
    // (-300, -200).
    const DirectDrawing drawing(painter, {.x = -corner.x, .y = -corner.y});
    (*m_draw)();
  }

 private:
  map::Region m_region;
  const std::function<void()>* m_draw = nullptr;
};

}  // namespace

bool RegionPictures::paint(map::Region region, int map) {
  const auto found = m_pictures.find({map, region.column, region.row});
  if (found == m_pictures.end()) return false;
  found->second.lastUse = IR_GetCurrentTime();
  const Vec2 corner = lowerLeftOf(region) + origin;
  setInRect_temp(found->second.canvas->texture(), false, false,
                 {corner.x, corner.y, kSize.width, kSize.height});
  return true;
}

void RegionPictures::render(map::Region region, int map, const std::function<void()>& draw) {
  const uint32_t now = IR_GetCurrentTime();
  const Key key{map, region.column, region.row};
  // Only new pictures have to wait; existing ones can still be redrawn.
  if (now == m_lastCreated && !m_pictures.contains(key)) return;
  Picture& picture = m_pictures[key];
  if (!picture.canvas) {
    m_lastCreated = now;
    picture.canvas = engine::Canvas::create(kSize);
    picture.canvas->texture()->setSmooth(false);
  }
  picture.lastUse = now;
  const RefPtr<Node> drawing = make<Drawing>(region, draw);
  picture.canvas->draw(*drawing);
}

void RegionPictures::dropUnused() {
  const uint32_t now = IR_GetCurrentTime();
  // Unsigned subtraction gives the right age even when the clock wraps around to 0.
  std::erase_if(m_pictures, [now](const auto& picture) { return now - picture.second.lastUse > kKept; });
}
