/*
 * Builds a framed field out of nested polygons. A Board's outline is a function that returns its
 * corners for a given inset, and draw() calls it with growing insets to stack ink, gold and the
 * field's own gradient, with thin lines on top. cutCorners() and pointedEnds() supply such
 * functions; both capture their measures by value, so the functions can outlive the call.
 */
#include "engine/widget/Board.h"

#include <cmath>
#include <numbers>

#include "engine/picture/Painter.h"
#include "engine/scene/Shapes.h"

namespace engine {
namespace {

constexpr Color4B kInk{15, 11, 8}, kNone{0, 0, 0, 0}, kGoldLight{246, 222, 156}, kGoldDark{134, 96, 42};

// A shape with a vertical color gradient. It is a triangle fan, so every corner must be visible from its
// center.
class Gradient : public Node {
 public:
  bool init(const std::vector<Vec2>& outline, Size size, Color4B top, Color4B bottom) {
    const auto shadeAt = [&](float y) {
      // 0 is the bottom and 1 the top. Halfway up, a channel that goes from 96 to 222 is 96 + 126
      // * 0.5 = 159.
      const float share = std::clamp(y / size.height, 0.f, 1.f);
      const auto mix = [&](uint8_t low, uint8_t high) {
        return static_cast<uint8_t>(std::lround(low + (high - low) * share));
      };
      return Color4B(mix(bottom.r, top.r), mix(bottom.g, top.g), mix(bottom.b, top.b), mix(bottom.a, top.a));
    };
    m_vertices.push_back({{size.width / 2, size.height / 2}, {}, shadeAt(size.height / 2)});
    for (const Vec2 at : outline) m_vertices.push_back({at, {}, shadeAt(at.y)});
    // Vertex 0 is the center and corner i of the outline is vertex i + 1; the remainder closes the
    // ring. Four corners give 0 1 2, 0 2 3, 0 3 4 and 0 4 1. The indices have 16 bits, which
    // limits an outline to 65535 corners.
    for (size_t i = 0; i < outline.size(); ++i)
      for (const size_t corner : {size_t{0}, i + 1, (i + 1) % outline.size() + 1})
        m_triangles.push_back(static_cast<uint16_t>(corner));
    return true;
  }
  void draw(Painter& painter, const Transform& toScreen) override {
    painter.triangles({.color = shade(), .globalZ = globalZ()}, toScreen, m_vertices, m_triangles);
  }

 private:
  std::vector<Vertex> m_vertices;
  std::vector<uint16_t> m_triangles;
};

}  // namespace

// Later children cover earlier ones. With gold = 3 the insets are 0 for the ink, 0.5 for the gold
// and 4.5 for the field.
Node* Board::draw() const {
  Node* board = make<Node>();
  board->setSize(size);
  auto* under = make<Shapes>();
  under->polygon(outline(0), kInk);
  board->addChild(under);
  board->addChild(make<Gradient>(outline(0.5f), size, kGoldLight, kGoldDark));
  board->addChild(make<Gradient>(outline(gold + 1.5f), size, top, bottom));
  auto* lines = make<Shapes>();  // their smooth edges cover the hard edges of the gradients
  lines->polygon(outline(0.5f), kNone, 1, kInk);
  lines->polygon(outline(gold + 1.5f), kNone, 1, kInk);
  board->addChild(lines);
  return board;
}

Board::Outline cutCorners(Size size, float radius) {
  return [size, radius](float inset) {
    constexpr int kSteps = 6;
    constexpr float kQuarter = std::numbers::pi_v<float> / 2;
    const Vec2 corners[] = {{0, 0}, {size.width, 0}, {size.width, size.height}, {0, size.height}};
    // The arc grows by the inset around the same corner, and edge is the angle at which it meets
    // the sides that have moved inwards. With radius 10 and inset 2, reach is 12 and the first arc
    // runs from (2, 11.83) to (11.83, 2). The radius must be above 0, or inset 0 would divide by
    // zero.
    const float reach = radius + inset, edge = std::asin(inset / reach);
    std::vector<Vec2> points;
    for (int corner = 0; corner < 4; ++corner)
      for (int step = 0; step <= kSteps; ++step) {
        const float share = static_cast<float>(step) / kSteps;
        const float angle =
            static_cast<float>(corner) * kQuarter + (kQuarter - edge) * (1 - share) + edge * share;
        points.push_back(corners[corner] + Vec2{std::cos(angle), std::sin(angle)} * reach);
      }
    return points;
  };
}

Board::Outline pointedEnds(Size size, float length) {
  return [size, length](float inset) {
    const float middle = size.height / 2, low = inset, high = size.height - inset;
    const float slant = std::hypot(length, middle) / middle;  // the offset that keeps the bands equally wide
    // With height 40, length 15 and inset 4, slant is 25 / 20 = 1.25, so tip is 5 and shoulder is
    // 15 + 5 - 3 = 17. The slanted side then goes 12 across and 16 up, parallel to the outer one
    // with 15 and 20.
    const float tip = inset * slant, shoulder = length + tip - inset * length / middle;
    return std::vector<Vec2>{{shoulder, low},
                             {size.width - shoulder, low},
                             {size.width - tip, middle},
                             {size.width - shoulder, high},
                             {shoulder, high},
                             {tip, middle}};
  };
}

}  // namespace engine
