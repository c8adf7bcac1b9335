/*
 * Turns laid-out letters into textured quads and paints them. draw picks a scale in pixels per
 * point and calls build when that scale, the text or the font store's generation has changed;
 * otherwise it reuses the quads. build places them in whole pixels relative to the first line's
 * pen, so moving the node needs no new glyphs. The quads are painted in the order they were added,
 * which decides what covers what.
 */
#include "engine/picture/Lettering.h"

#include <algorithm>
#include <cmath>

#include "engine/base/App.h"
#include "engine/system/Screen.h"

namespace engine {
namespace {

constexpr float kLargest = 200;  // pixels; larger letters are scaled up

constexpr int kSteady = 12;  // frames

// Subpixel positions per pixel: small letters would be unevenly spaced on whole pixels.
float fractions(float pixels) { return pixels < 24 ? 4 : 2; }

// The tolerance is relative to b: 0.004 for 2. With b = 0 nothing is alike, so a first draw never
// counts as steady.
bool alike(float a, float b) { return std::abs(a - b) < 0.002f * b; }

Rect grown(const Rect& r, float by) { return {r.x - by, r.y - by, r.width + 2 * by, r.height + 2 * by}; }

}  // namespace

void Lettering::put(const Glyph& glyph, Vec2 pen, Color4B color) {
  if (!glyph.texture) return;
  m_quads.push_back({glyph.texture,
                     {pen.x + glyph.place.x, pen.y + glyph.place.y, glyph.place.width, glyph.place.height},
                     glyph.pixels,
                     glyph.margin,
                     color});
}

void Lettering::build(float scale) {
  m_quads.clear();
  m_scale = scale;
  // Scale and generation are noted before the early return, so that a missing font doesn't cause a
  // new build on every draw.
  m_generation = app().fonts.generation();
  if (lines.empty() || !font) return;
  m_origin = lines[0].pen;

  struct Stand {
    char32_t code;
    Vec2 pen;
    float fraction;
  };
  std::vector<Stand> stands;
  stands.reserve(letters.size());
  Sharpness sharpness{
      .size = size * scale, .outline = std::min(style.outline, size) * scale, .ink = Ink::Fill};
  const float parts = fractions(sharpness.size);
  for (const Line& line : lines) {
    const Vec2 from{std::round((line.pen.x - m_origin.x) * scale),
                    std::round((line.pen.y - m_origin.y) * scale)};
    float x = 0;
    for (size_t i = line.begin; i < line.end; ++i) {
      // With 4 parts, a pen at 10.3 pixels becomes 10.25: whole 10, fraction 0.25. x itself adds
      // up unrounded advances, so rounding errors don't grow along the line.
      const float exact = std::round(x * scale * parts) / parts, whole = std::floor(exact);
      if (letters[i].code != ' ')
        stands.push_back({letters[i].code, {from.x + whole, from.y}, exact - whole});
      x += letters[i].advance;
    }
  }

  const Color4B color{style.color, style.opacity};
  const Color4B around{style.outlineColor.rgb(),
                       static_cast<uint8_t>(style.outlineColor.a * style.opacity / 255)};
  const auto draw = [&](Ink ink, Color4B tint) {
    sharpness.ink = ink;
    for (const Stand& stand : stands) {
      sharpness.fraction = stand.fraction;
      put(font->glyph(stand.code, sharpness), stand.pen, tint);
    }
  };
  // The underline is below the dots of 'ạ' and 'ợ'.
  const auto underline = [&](float border, Color4B tint) {
    const float thick = std::max(1.f, std::round(sharpness.size / 14));
    for (const Line& line : lines) {
      const Vec2 pen = (line.pen - m_origin) * scale;
      const float top = std::round(pen.y) - std::max(2.f, std::round(sharpness.size * 0.19f));
      Glyph glyph = app().fonts.solid();
      // At 28 pixels the line is 2 thick and its top 5 below the baseline, so it spans -7 to -5. A
      // border widens it on all sides.
      glyph.place = {-border, top - thick - border, std::round(line.width * scale) + 2 * border,
                     thick + 2 * border};
      put(glyph, {std::round(pen.x), 0}, tint);
    }
  };

  const bool bordered = style.outline > 0;
  // The underline's border goes in before the letters, so that it can't cover them.
  if (bordered && style.underline) underline(std::round(sharpness.outline), around);
  if (!bordered) {
    draw(Ink::Fill, color);
  } else {
    // A letter and its black outline are one glyph, unless the outline would overlap the previous letter.
    bool together = style.outlineColor.rgb() == Color3B{0, 0, 0};
    if (together) {
      sharpness.outlineOpacity = style.outlineColor.a;
      const size_t first = m_quads.size();
      draw(Ink::Both, color);
      for (size_t i = first + 1; i < m_quads.size() && together; ++i) {
        const Rect &before = m_quads[i - 1].place, &here = m_quads[i].place;
        // A quad that isn't to the right of the one before starts a new row. Otherwise, after a
        // quad at 0 that is 20 wide with outline 3, the next must begin beyond 16. A single
        // failure drops the joined glyphs, and all outlines are then drawn before all fills.
        const bool sameRow = here.x > before.x;
        together = !sameRow || before.x + before.width - sharpness.outline < here.x + 1;
      }
      if (!together) m_quads.resize(first);
    }
    if (!together) {
      draw(Ink::Outline, around);
      draw(Ink::Fill, color);
    }
  }
  if (style.underline) underline(0, color);
}

void Lettering::draw(Painter& painter, const Transform& toScreen, Color4B shade, float globalZ) {
  if (lines.empty() || !shade.a) return;
  const float pixels = app().screen.scale();
  const float zoom = std::max(std::hypot(toScreen.a, toScreen.b), std::hypot(toScreen.c, toScreen.d));
  const float seen = zoom * pixels;
  if (!(seen > 0) || !std::isfinite(seen)) return;

  // Glyphs are rendered again only once the zoom is stable, not on each step of a popup or button animation.
  m_steady = alike(zoom, m_zoom) ? std::min(m_steady + 1, kSteady) : 0;
  m_zoom = zoom;
  // A popup that starts at zoom 0.1 is built for 1 rather than for a tiny size. After a jump from
  // 1 to 1.5 the old quads are stretched until 12 more draws in a row have had a like zoom.
  if (m_scale == 0) m_madeFor = zoom > 0.5f ? zoom : 1;
  if (m_steady == kSteady) m_madeFor = zoom;
  // At size 50 this allows 4 pixels per point at most; beyond that the quads are enlarged.
  const float wanted = std::min(m_madeFor * pixels, kLargest / std::max(size, 1.f));
  // The quads hold plain texture pointers and must not be used after the generation has changed.
  if (m_scale == 0 || !alike(wanted, m_scale) || m_generation != app().fonts.generation()) build(wanted);

  const Transform own = toScreen * Transform{1, 0, 0, 1, m_origin.x, m_origin.y};
  Transform t = own * Transform{1 / m_scale, 0, 0, 1 / m_scale, 0, 0};
  const bool upright = own.b == 0 && own.c == 0 && own.a > 0 && alike(own.a, own.d);
  const bool exact = upright && alike(seen, m_scale);
  // With 2 pixels per point, an origin at 10.3 moves to 21 pixels, or 10.5. The quads lie on whole
  // pixels from there, so they stay sharp.
  if (exact)  // align glyph pixels with screen pixels
    t = {1 / pixels,
         0,
         0,
         1 / pixels,
         std::round(own.x * pixels) / pixels,
         std::round(own.y * pixels) / pixels};

  Brush brush{.globalZ = globalZ};
  for (const Quad& quad : m_quads) {
    if (brush.texture.get() != quad.texture) brush.texture = quad.texture;
    brush.color = shade == Color4B{} ? quad.color : quad.color.tinted(shade);
    // Off the pixel grid, the clear margin is drawn too, which gives the smoothed edges room to
    // fade out.
    const float more = exact ? 0 : quad.margin;
    painter.quad(brush, t, grown(quad.place, more), grown(quad.pixels, more));
  }
}

}  // namespace engine
