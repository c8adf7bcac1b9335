/*
 * Turns shapes into triangles once, when they are added, so that draw() only hands finished meshes
 * to the painter. Outlines become a band() of parallel edges whose alpha falls to 0 at the rim;
 * fill() triangulates a slightly shrunken polygon and lays such a band around it. Shapes share a
 * mesh while they fit, and m_meshes keeps them in the order of adding. Frames are the exception:
 * just their measures are stored, since their width in real pixels depends on the transform at
 * drawing.
 */
#include "engine/scene/Shapes.h"

#include <numbers>

#include "engine/base/App.h"
#include "engine/system/Screen.h"

namespace engine {
namespace {

constexpr size_t kMostVertices = 65536;  // the limit of 16-bit indices

// Edges fade over one real pixel, half of it on each side.
float softness() { return 0.5f / std::max(app().screen.scale(), 0.1f); }

// Positive when b points to the left of a, the test for counterclockwise turns used below.
float cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }

// Positive for counterclockwise points, negative for clockwise ones; fill() relies on the sign.
float areaOf(const std::vector<Vec2>& points) {
  float twice = 0;
  for (size_t i = 0; i < points.size(); ++i) twice += cross(points[i], points[(i + 1) % points.size()]);
  return twice / 2;
}

// The miter vector at a corner of a path: it points left and keeps both segments equally wide.
Vec2 mitre(Vec2 before, Vec2 at, Vec2 after) {
  // On a straight path both normals agree and the result has length 1. At a right angle left (0,
  // 1) and right (-1, 0) give the sum (-1, 1) and share 1, so the length is about 1.41. In general
  // it is the root of 2 / share, which the limit of 0.15 keeps below 3.7.
  const Vec2 in = (at - before).normalized(), out = (after - at).normalized();
  const Vec2 left{-in.y, in.x}, right{-out.y, out.x};
  const Vec2 sum = left + right;
  const float share = 1 + left.x * right.x + left.y * right.y;
  return share < 0.15f ? left : sum / share;  // sharp corners are cut
}

std::vector<Vec2> circle(Vec2 center, float radius, int segments) {
  // At least a triangle; at most 4096 points, the most that fill() accepts.
  std::vector<Vec2> points(static_cast<size_t>(std::clamp(segments, 3, 4096)));
  for (size_t i = 0; i < points.size(); ++i) {
    const float angle =
        2 * std::numbers::pi_v<float> * static_cast<float>(i) / static_cast<float>(points.size());
    points[i] = center + Vec2{std::cos(angle), std::sin(angle)} * radius;
  }
  return points;
}

// Triangulates a simple counterclockwise polygon by ear clipping.
std::vector<uint16_t> triangulate(const std::vector<Vec2>& points) {
  // `left` holds the indices of the corners not yet clipped. A polygon of n corners yields n - 2
  // triangles.
  std::vector<uint16_t> left(points.size()), triangles;
  for (size_t i = 0; i < left.size(); ++i) left[i] = static_cast<uint16_t>(i);
  const auto isFree = [&](uint16_t a, uint16_t b, uint16_t c) {
    const Vec2 p = points[a], q = points[b], r = points[c];
    // A corner that bends inwards is no ear. One on a straight line passes.
    if (cross(q - p, r - q) < 0) return false;
    for (const uint16_t i : left) {
      const Vec2 at = points[i];
      // Compared by position, not index, so a repeated point does not block its own corner.
      if (at == p || at == q || at == r) continue;
      if (cross(q - p, at - p) >= 0 && cross(r - q, at - q) >= 0 && cross(p - r, at - r) >= 0) return false;
    }
    return true;
  };
  // `tries` counts the refusals since the last clip. Once it reaches the number of corners left,
  // the next one is clipped unchecked, so the loop ends for crossing edges too.
  size_t at = 0, tries = 0;
  while (left.size() > 2) {
    const size_t count = left.size();
    const uint16_t a = left[(at + count - 1) % count], b = left[at % count], c = left[(at + 1) % count];
    if (tries < count && !isFree(a, b, c)) {  // if edges cross, clip any corner
      ++at;
      ++tries;
      continue;
    }
    triangles.insert(triangles.end(), {a, b, c});
    left.erase(left.begin() + static_cast<ptrdiff_t>(at % count));
    tries = 0;
  }
  return triangles;
}

Color4B faded(Color4B color, float share) {
  color.a = static_cast<uint8_t>(std::lround(static_cast<float>(color.a) * share));
  return color;
}

}  // namespace

void Shapes::clear() { m_meshes.clear(); }

Shapes::Mesh& Shapes::mesh(size_t vertices) {
  // A frame in last place also forces a new mesh, or later shapes would be drawn beneath it. The
  // reference holds only until m_meshes grows again.
  if (m_meshes.empty() || m_meshes.back().frame || m_meshes.back().vertices.size() + vertices > kMostVertices)
    m_meshes.emplace_back();
  return m_meshes.back();
}

// Builds strips between edges that run parallel to a path.
void Shapes::band(const std::vector<Vec2>& way, bool closed, const std::vector<Edge>& edges, Color4B color) {
  const size_t count = way.size(), across = edges.size();
  // Vertices of one band cannot be split over two meshes, because its indices are 16 bits wide.
  if (count < 2 || count * across > kMostVertices) return;
  Mesh& to = mesh(count * across);
  const size_t base = to.vertices.size();
  for (size_t i = 0; i < count; ++i) {
    // An open path gets a mirrored neighbor beyond each end, so its ends are cut at a right angle.
    const Vec2 before = i || closed ? way[(i + count - 1) % count] : way[0] * 2 - way[1];
    const Vec2 after = i + 1 < count || closed ? way[(i + 1) % count] : way[i] * 2 - way[i - 1];
    const Vec2 aside = mitre(before, way[i], after);
    for (const Edge& edge : edges)
      to.vertices.push_back({way[i] + aside * edge.aside, {}, faded(color, edge.alpha)});
  }
  // Two triangles between each pair of neighboring edges, from one point of the path to the next;
  // the remainder leads a closed path back to its first point.
  for (size_t i = 0; i < (closed ? count : count - 1); ++i) {
    const size_t here = base + i * across, next = base + (i + 1) % count * across;
    for (size_t edge = 0; edge + 1 < across; ++edge)
      for (const size_t corner :
           {here + edge, next + edge, here + edge + 1, here + edge + 1, next + edge, next + edge + 1})
        to.indices.push_back(static_cast<uint16_t>(corner));
  }
}

void Shapes::stroke(const std::vector<Vec2>& way, bool closed, float width, Color4B color) {
  const float soft = softness(), half = width / 2;
  // At scale 1 `soft` is 0.5. A width of 3 is solid to 1 on each side and gone at 2; a width of
  // 0.5 has no solid core and peaks at half the alpha.
  const float full = std::min(half / soft, 1.f), inner = std::max(half - soft, 0.f);  // thin lines are paler
  band(way, closed, {{-half - soft, 0}, {-inner, full}, {inner, full}, {half + soft, 0}}, color);
}

void Shapes::fill(std::vector<Vec2> points, Color4B color) {
  if (points.size() < 3 || points.size() > 4096) return;
  // Both triangulate() and mitre() need this order: the inside must be on the left.
  if (areaOf(points) < 0) std::reverse(points.begin(), points.end());
  const float soft = softness();
  const size_t count = points.size();
  std::vector<Vec2> inside(count);
  for (size_t i = 0; i < count; ++i)
    inside[i] = points[i] + mitre(points[(i + count - 1) % count], points[i], points[(i + 1) % count]) * soft;
  // Indices found for the original points fit the shrunken ones, as both have the same order. `to`
  // must not be used after band(), which may add a mesh and move the others.
  Mesh& to = mesh(count);
  const size_t base = to.vertices.size();
  for (const Vec2 at : inside) to.vertices.push_back({at, {}, color});
  for (const uint16_t corner : triangulate(points))
    to.indices.push_back(static_cast<uint16_t>(base + corner));
  // From full color just inside the outline to nothing just outside it.
  band(points, true, {{soft, 1}, {-soft, 0}}, color);
}

void Shapes::disc(Vec2 center, float radius, Color4B color, int segments) {
  if (radius > 0) fill(circle(center, radius, segments), color);
}

void Shapes::ring(Vec2 center, float radius, float width, Color4B color, int segments) {
  if (radius > 0 && width > 0) stroke(circle(center, radius, segments), true, width, color);
}

void Shapes::line(Vec2 from, Vec2 to, float width, Color4B color) {
  if (from != to && width > 0) stroke({from, to}, false, width, color);
}

void Shapes::frame(Rect box, float width, Color4B color) {
  // The entry carries no vertices; draw() tells it by its `frame`.
  if (width > 0 && !box.empty()) m_meshes.push_back({.frame = Border{box, width, color}});
}

void Shapes::polygon(const std::vector<Vec2>& points, Color4B color, float borderWidth, Color4B border) {
  if (color.a) fill(points, color);
  if (borderWidth > 0 && points.size() > 2) stroke(points, true, borderWidth, border);
}

void Shapes::draw(Painter& painter, const Transform& toScreen) {
  const Brush brush{.color = shade(), .globalZ = globalZ()};
  for (const Mesh& one : m_meshes) {
    if (one.frame) {
      drawFrame(painter, brush, toScreen, *one.frame);
    } else {
      painter.triangles(brush, toScreen, one.vertices, one.indices);
    }
  }
}

// A whole number of real pixels wide, so that all four sides are alike and none vanishes in a small window.
void Shapes::drawFrame(Painter& painter, const Brush& brush, const Transform& toScreen, const Border& frame) {
  const auto side = [&](Vec2 axis, float space) {
    // Real pixels per unit along this axis. At 0.4 a width of 1 rounds to 0 and is raised to 1
    // pixel, which is 2.5 units; half the box is the limit, so opposite sides do not overlap.
    const float pixels = axis.length() * app().screen.scale();
    return pixels > 0 ? std::min(std::max(std::round(frame.width * pixels), 1.f) / pixels, space / 2) : 0;
  };
  const Rect& box = frame.box;
  const Vec2 width{side({toScreen.a, toScreen.b}, box.width), side({toScreen.c, toScreen.d}, box.height)};
  Vertex corners[8];
  Vertex* to = corners;
  // First the four outer corners, 0 to 3, then the inner ones, 4 to 7, both counterclockwise from
  // the lower left. Each six entries of kSides make one side.
  for (const Vec2 in : {Vec2{}, width}) {
    const float left = box.x + in.x, right = box.x + box.width - in.x;
    const float low = box.y + in.y, high = box.y + box.height - in.y;
    for (const Vec2 at : {Vec2{left, low}, {right, low}, {right, high}, {left, high}})
      *to++ = {at, {}, frame.color};
  }
  constexpr uint16_t kSides[] = {0, 1, 4, 4, 1, 5, 1, 2, 5, 5, 2, 6, 2, 3, 6, 6, 3, 7, 3, 0, 7, 7, 0, 4};
  painter.triangles(brush, toScreen, corners, kSides);
}

}  // namespace engine
