#pragma once
#include <optional>
#include <vector>

#include "engine/picture/Painter.h"
#include "engine/scene/Node.h"

namespace engine {

// Keeps what was added until clear(); cheap to redraw each frame. Edges are smooth.
class Shapes : public Node {
 public:
  void clear();
  void disc(Vec2 center, float radius, Color4B, int segments = 32);
  void ring(Vec2 center, float radius, float width, Color4B, int segments = 32);  // centered on the radius
  void line(Vec2 from, Vec2 to, float width, Color4B);
  void frame(Rect, float width, Color4B);  // inside the rectangle; whole real pixels wide
  void polygon(const std::vector<Vec2>&, Color4B fill, float borderWidth = 0, Color4B border = {});
  void draw(Painter&, const Transform&) override;

 private:
  struct Border {
    Rect box;
    float width;
    Color4B color;
  };
  struct Mesh {
    std::vector<Vertex> vertices = {};
    std::vector<uint16_t> indices = {};
    std::optional<Border> frame = {};  // in their place: it is shaped when it is drawn
  };
  struct Edge {  // `aside`: distance to the left of the path, in points; `alpha`: share of the color
    float aside, alpha;
  };
  Mesh& mesh(size_t vertices);  // reserves space for so many more
  void band(const std::vector<Vec2>& way, bool closed, const std::vector<Edge>&, Color4B);
  void stroke(const std::vector<Vec2>& way, bool closed, float width, Color4B);
  static void drawFrame(Painter&, const Brush&, const Transform&, const Border&);
  void fill(std::vector<Vec2>, Color4B);

  std::vector<Mesh> m_meshes;
};

}  // namespace engine
