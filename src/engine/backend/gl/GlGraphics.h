#pragma once
#include <map>

#include "engine/backend/gl/GlImage.h"
#include "engine/backend/gl/GlProgram.h"
#include "engine/picture/Queue.h"

namespace engine::gl {

// Draws with OpenGL ES 2 in the current context. Consecutive commands with the same texture, blending and
// program share one draw call.
class GlGraphics : public Graphics {
 public:
  explicit GlGraphics(Size pixels);
  ~GlGraphics() override;
  void setSize(Size pixels);  // of the window
  void drawAside();           // render into an off-screen buffer from now on
  void setClearColor(Color4B color) { m_clearColor = color; }

  bool needsPixels() const override { return true; }
  std::unique_ptr<Image> upload(Pixels&&) override;
  std::unique_ptr<Image> canvas(Size) override;
  void clear(Image& canvas, Color4B) override;
  std::shared_ptr<Material::Program> compile(const std::string& fragmentSource) override;
  void show(Painter&) override;
  void show(Painter&, Image& canvas) override;
  Pixels picture() override;

  struct Figures {
    int calls = 0, quads = 0;
  };
  Figures figures() const { return m_figures; }  // statistics of the last frame

 private:
  using Queue = Painter::Queue;
  struct Batch {  // one draw call
    GLuint texture;
    GlProgram* program;
    Material* material;
    Blend blend;
    bool canvas;  // its texture is a canvas
    int clip;
    uint32_t vertex, index, indices;
  };
  struct Target {  // what is drawn on: the window or a canvas
    int width, height;
    Vec2 zero;             // the origin, in pixels
    float across, upward;  // pixels per point; a canvas is stored upside down, like all textures
  };

  void draw(Queue&, const Target&);
  void gather(Queue&, const Queue::Command&, std::vector<Batch>&, bool shape);
  void call(const Batch&, bool shape);
  void enterClip(const Queue&, int clip);
  void setScissor(Rect points);
  void use(GlProgram&);
  void drawOn(const GlImage* canvas);  // null: the window

  std::shared_ptr<Pages> m_pages = std::make_shared<Pages>();
  std::unique_ptr<GlProgram> m_plain, m_glow, m_shape;
  std::map<std::string, std::shared_ptr<GlProgram>> m_programs;  // by source; null: failed to compile
  std::unique_ptr<GlImage> m_aside;                              // null: the window
  std::unique_ptr<GlImage> m_white, m_whiteAlone;                // for materials
  GLuint m_vertexBuffer = 0, m_indexBuffer = 0, m_canvasBuffer = 0, m_stencilBuffer = 0;
  int m_stencilWidth = 0, m_stencilHeight = 0;
  int m_width, m_height;
  Color4B m_clearColor{0, 0, 0};

  // State of the frame being drawn.
  std::vector<Vertex> m_vertices;
  std::vector<uint16_t> m_indices;
  std::vector<Batch> m_batches;
  std::vector<std::vector<Batch>> m_shapes;  // by clip
  Target m_target{};
  float m_view[4]{};
  GlProgram* m_program = nullptr;
  Material* m_material = nullptr;
  GLuint m_texture = 0;
  uint32_t m_base = 0;
  int m_clip = -2, m_stencil = -2;
  Blend m_blend;
  bool m_blendsCanvas = false, m_blendKnown = false;
  Figures m_figures;
};

}  // namespace engine::gl
