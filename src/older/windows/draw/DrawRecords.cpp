// Draws the world's records: the bodies of characters, missiles, things on the ground, ground and buildings.
#include "older/windows/draw/DirectDrawing.h"
#include "older/windows/draw/RegionPictures.h"
#include "older/windows/draw/SpriteFrames.h"
#include "older/windows/game/KgameWorld.h"
#include "older/world/shell/ClientValues.h"

namespace {

// kBlur is no color: colorOf gives it the default one, and drawSprite handles it separately.
enum Tint { kNone, kFire, kIce, kPoison, kBlur = 6 };  // of a character's state
constexpr float kTrailStyle = 6;
constexpr Color4B kFaintCyan{0, 255, 255, 130}, kCyan{0, 255, 255, 255};

// Keeps the texture's alpha and softens its colors.
constexpr const char* kBlurProgram = R"(
void main() {
  vec4 sum = texture2D(u_texture, v_uv) * 0.25;
  for (int i = 0; i < 4; ++i) {
    float side = i < 2 ? 1.0 : -1.0;
    vec2 step = (i == 0 || i == 2 ? vec2(1.0, 0.0) : vec2(0.0, 1.0)) * side * 0.02;
    sum += texture2D(u_texture, v_uv + step) * 0.1875;
  }
  gl_FragColor = sum * v_color;
})";

// The fourth number is the alpha, so a tinted sprite also lets some of the ground show through.
Color4B colorOf(int tint) {
  switch (tint) {
    case kFire: return {255, 128, 0, 179};
    case kIce: return {50, 30, 40, 200};
    case kPoison: return {50, 128, 200, 200};
    default: return {};
  }
}

// Needs at least one line, since lines[0] is read below. getIniDataForGame returns early on an
// empty batch.
void drawLines(std::span<const KRepresentUnit> lines, bool local, Color4B color) {
  for (const KRepresentUnit& line : lines)
    drawLine(screenPoint(line.oPosition, local), screenPoint(line.oEndPos, local), color);
  // One larger point marks the first two lines.
  const auto half = [](float a, float b) { return std::floor(std::abs(a - b) / 2); };
  const Vec2 first = screenPoint(lines[0].oPosition, local), firstEnd = screenPoint(lines[0].oEndPos, local);
  // The mark takes its x from the first line and its y from the second. A first line from x 100 to
  // 161 puts it at 130, as the half is rounded down; with a single line, y stays 0.
  Vec2 mark{first.x + half(first.x, firstEnd.x), 0};
  if (lines.size() > 1) {
    const Vec2 second = screenPoint(lines[1].oPosition, local), end = screenPoint(lines[1].oEndPos, local);
    mark.y = second.y + half(second.y, end.y);
  }
  drawPoint(mark, color, 5);
}

void drawBoxes(std::span<const KRepresentUnit> boxes, bool local) {
  for (const KRepresentUnit& box : boxes) {
    const Vec2 a = screenPoint(box.oPosition, local), b = screenPoint(box.oEndPos, local);
    // The two points are opposite corners, the other two mix their coordinates, and the modulo
    // leads the last edge back to the first corner.
    const Vec2 corners[] = {a, {b.x, a.y}, b, {a.x, b.y}};
    for (size_t i = 0; i < 4; ++i) drawLine(corners[i], corners[(i + 1) % 4], kFaintCyan);
  }
}

void drawPicture(const KRUImage& image, bool local) {
  const std::string& name = image.szImage.text();
  // Only names containing one of these endings are looked up as picture files; others draw
  // nothing.
  if (name.find(".jpg") == std::string::npos && name.find(".png") == std::string::npos) return;
  Texture* const texture = _getinidata.getpicPath(name.c_str());
  if (!texture) return;
  // Its position says how far the picture has scrolled away.
  const Vec2 at = screenPoint(image.oPosition, local);
  const Size size = texture->size();
  // Position (0, 0) puts the picture's upper left corner at that of the screen. Position (30, 50)
  // moves it 30 to the left and 50 up; the doubled height makes up for the flip in screenPoint.
  setInRect_temp(
      texture, false, false,
      {-(origin.x + at.x), origin.y + 2 * visibleSize.height - at.y - size.height, size.width, size.height});
}

struct Style {
  bool local;
  int lookupKind, tint;
  bool trails;
};

void drawSprite(const KRUImage& image, const Style& style) {
  SpriteFrame* const frame = spriteFrames->find(image.szImage, image.nFrame, style.lookupKind);
  if (!frame || frame->isLava) return;
  const PlacedFrame placed = placeFrame(*frame, image.oPosition, image.bRenderFlag, style.local);
  // Trails come before any tint or blur: they are drawn in white with the alpha of their own
  // record.
  if (style.trails && image.bRenderStyle == KRUImage::kTrail)
    return setInRect_temp(placed.texture, false, false, placed.rect(), {255, 255, 255, image.Color[3]});
  if (style.tint == kBlur) {
    // One material serves all blurred sprites. The weights in its program add up to 1 (0.25 + 4 *
    // 0.1875), so an even area keeps its brightness.
    static Global<RefPtr<Material>> blur{
        [](RefPtr<Material>& made) { made = Material::create(kBlurProgram); }};
    // Without a blurred copy the sprite is drawn plainly by the last line.
    if (Texture* const copy = SpriteFrames::blurredCopy(*frame, image.szImage, image.nFrame))
      return setInRect_temp(copy, false, false, placed.rect(), {}, *blur);
  }
  setInRect_temp(placed.texture, false, false, placed.rect(), colorOf(style.tint));
}

// Only the visible part of the frame, with its upper left corner where the whole frame's would be.
void drawPart(const KRUImagePart& image, const Style& style, bool hasDefaultCenter) {
  const SpriteFrame* const frame = spriteFrames->find(image.szImage, image.nFrame, style.lookupKind);
  if (!frame) return;
  const PlacedFrame placed =
      placeFrame(*frame, image.oPosition, image.bRenderFlag, style.local, hasDefaultCenter);
  const Size whole = frame->texture->size();
  // Starts with the whole size, so a visible width or height of 0 means everything up to the
  // frame's edge.
  Rect part{static_cast<float>(image.nLeft), static_cast<float>(image.nTop), whole.width, whole.height};
  if (image.nVisibleWidth > 0) part.width = static_cast<float>(image.nVisibleWidth);
  if (image.nVisibleHeight > 0) part.height = static_cast<float>(image.nVisibleHeight);
  // Keeps the part inside the texture: from 40 on, 50 wanted pixels of a 64 wide frame shrink to
  // 24.
  part.width = std::min(part.width, whole.width - part.x);
  part.height = std::min(part.height, whole.height - part.y);
  // Nothing is left if the part starts at or beyond the edge.
  if (part.empty()) return;
  const Rect rect = placed.rect();
  // With y up, the upper edge is rect.y + rect.height. A part 30 high of a frame that reaches from
  // 300 to 400 therefore starts at 370.
  drawPixels(frame->texture, {rect.x, rect.y + rect.height - part.height, part.width, part.height}, part,
             colorOf(style.tint));
}

// T must be the type the array was really made of, because the span steps by its size. The
// caller's `kind` is the only hint to it.
template <class T>
std::span<const T> recordsOf(const KRepresentUnit* first, int count) {
  return {static_cast<const T*>(first), static_cast<size_t>(count)};
}

}  // namespace

void KgameWorld::getIniDataForGame(int count, const KRepresentUnit* first, DrawKind kind, bool local,
                                   int lookupKind, int tint, float trailStyle) {
  if (!first || count <= 0) return;
  const Style style{local, lookupKind, tint, trailStyle == kTrailStyle};
  // Only for points, boxes and lines. The image kinds have larger records and make their own views
  // below.
  const auto units = recordsOf<KRepresentUnit>(first, count);
  switch (kind) {
    case DrawKind::Points:
      for (const KRepresentUnit& unit : units) drawPoint(screenPoint(unit.oPosition, local), kFaintCyan, 4);
      return;
    // Boxes go on to drawLines too, which adds the line between the two given corners and the
    // mark.
    case DrawKind::Boxes: drawBoxes(units, local); [[fallthrough]];
    case DrawKind::Lines: return drawLines(units, local, tint == kNone ? kCyan : Color4B{});
    case DrawKind::Images:
      for (const KRUImage& image : recordsOf<KRUImage>(first, count)) {
        if (image.nType == KRUImage::kPicture) drawPicture(image, local);
        if (image.nType == KRUImage::kSprite) drawSprite(image, style);
      }
      return;
    case DrawKind::OffsetImages:
      // Only sprites count here, and wide ones without a center stay where they are, unlike those
      // of ClippedImages.
      for (const KRUImagePart& image : recordsOf<KRUImagePart>(first, count))
        if (image.nType == KRUImage::kSprite) drawPart(image, style, false);
      return;
    case DrawKind::ClippedImages:
      for (const KRUImagePart& image : recordsOf<KRUImagePart>(first, count)) drawPart(image, style, true);
      return;
  }
}

bool KgameWorld::checkAndPaint_full(map::Region region, int map) {
  return m_regionPictures->paint(region, map);
}

void KgameWorld::Draw_Full_map(std::span<const KRUImage> tiles, map::Region region, int map) {
  // The callback refers to this function's own parameters, so it may only run during this call.
  // The tiles' positions are those of the map, hence `local` is false.
  m_regionPictures->render(region, map, [&] {
    getIniDataForGame(static_cast<int>(tiles.size()), tiles.data(), DrawKind::Images, false, 0, 0, 0);
  });
}

void KgameWorld::Draw_Part_map(std::span<const KRUImagePart> covers, map::Region region, int map) {
  // Covers are KRUImagePart records, so they need OffsetImages; with Images the array would be
  // read in steps of the wrong type.
  m_regionPictures->render(region, map, [&] {
    getIniDataForGame(static_cast<int>(covers.size()), covers.data(), DrawKind::OffsetImages, false, 0, 0, 0);
  });
}
