#pragma once
#include <map>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/picture/Picture.h"

namespace engine {

class Node;

enum class Factor { One, SourceAlpha, SourceColor, OneMinusSourceAlpha, OneMinusSourceColor };
struct Blend {
  Factor source = Factor::SourceAlpha, target = Factor::OneMinusSourceAlpha;
  bool operator==(const Blend&) const = default;
};
inline constexpr Blend kAdd{Factor::SourceAlpha, Factor::One};

// A custom fragment shader (GLSL ES 1.00) with its uniforms. The engine prepends the precision and the
// declarations of v_uv, v_color and u_texture. Each source is compiled once, so one material per tile is
// cheap.
class Material : public Ref {
 public:
  static Material* create(const std::string& fragmentSource);  // null when it doesn't compile
  void set(const std::string& uniform, std::vector<float>);    // unknown names are ignored
  void set(const std::string& uniform, Texture*);

  // Internal to the engine.
  struct Program {  // as the drawing backend keeps it
    virtual ~Program() = default;
  };
  Program* program() const { return m_program.get(); }
  const std::map<std::string, std::vector<float>>& values() const { return m_values; }
  const std::map<std::string, RefPtr<Texture>>& textures() const { return m_textures; }

 private:
  std::shared_ptr<Program> m_program;
  std::map<std::string, std::vector<float>> m_values;
  std::map<std::string, RefPtr<Texture>> m_textures;
};

struct Brush {
  RefPtr<Texture> texture = {};
  Color4B color = {};
  Blend blend = {};
  RefPtr<Material> material = {};
  float globalZ = 0;
};
struct Vertex {
  Vec2 at, uv;  // uv: 0..1 from the texture's top left
  Color4B color;
};

// What draw() gets. All of it is queued, sorted by global z and held until it is shown.
class Painter {
 public:
  Painter();
  ~Painter();
  // A texture's pixels, counted from its top left, at a place; a place of negative width or height mirrors
  // them. Turned: they lie in the texture turned clockwise by 90°, width and height are those of the upright
  // picture.
  void quad(const Brush&, const Transform&, Rect place, Rect pixels, bool turned = false);
  void triangles(const Brush&, const Transform&, std::span<const Vertex>, std::span<const uint16_t> indices);
  void lines(const Brush&, const Transform&, std::span<const Vec2>, float width);  // one through all points
  void points(const Brush&, const Transform&, std::span<const Vec2>, float size);  // upright squares
  bool shows(const Transform&, const Rect& place) const;  // false: off the screen, or outside a clip

  // Internal to the engine.
  void begin(Size visible);  // clears the previous frame's queue
  // What is drawn until endClip shows inside the box only. Clips nest, and hold for any global z.
  void beginClip(const Transform&, Size box);
  // What is drawn until useStencil is the shape; what is drawn from there until endClip shows inside it only.
  void beginStencil(float alphaAbove);
  Rect useStencil();  // the upright box around the shape, on the screen
  void endClip();
  // what follows is drawn above everything so far, whatever its global z
  void nextLayer();
  void reach(Node& node, float globalZ);  // registers a node for touches, in drawing order
  struct Reached {
    Node* node;
    int layer;
    float globalZ;
  };
  const std::vector<Reached>& reached() const { return m_reached; }

  struct Queue;
  Queue& queue() { return *m_queue; }

 private:
  std::unique_ptr<Queue> m_queue;
  std::vector<Reached> m_reached;
  int m_layer = 0;
};

}  // namespace engine
