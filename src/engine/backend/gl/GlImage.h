#pragma once
#include <GLES2/gl2.h>

#include <memory>
#include <optional>

#include "engine/backend/gl/Shelves.h"
#include "engine/backend/gl/WaitingPixels.h"
#include "engine/picture/Graphics.h"

namespace engine::gl {

// Side of the largest picture that shares a page. Nearly every ground tile is its own texture; shared pages
// save thousands of texture switches.
inline constexpr int kLargestShared = 256;
// A page takes all its memory at once: 4 MB for smooth pictures, those of the interface, and 8 MB for sharp
// ones. No side is a power of two, because such rows evict each other from the CPU cache, which costs 5 %
// with software rendering.
constexpr int pageSide(bool smooth) { return smooth ? 1016 : 1432; }

GLuint makeTexture(int width, int height, const uint8_t* rgba, bool smooth);

// Shared pages, for smooth and for sharp pictures.
class Pages {
 public:
  struct Place {
    GLuint texture;
    Shelves::Place at;  // with an edge of one pixel all around
  };
  ~Pages();
  std::optional<Place> put(const Pixels&, bool smooth);
  void free(const Place&);  // deferred: the current frame may still use the space
  void reuse();             // makes the freed space available again

 private:
  struct Page {
    GLuint texture;
    bool smooth;
    Shelves shelves{pageSide(smooth)};
  };
  std::vector<Page> m_pages;
  std::vector<Place> m_freed;
};

// Uploaded to the GPU when it is first drawn.
class GlImage : public Image {
 public:
  GlImage(const std::shared_ptr<Pages>& pages, const Graphics* maker, Pixels pixels);
  GlImage(const std::shared_ptr<Pages>& pages, const Graphics* maker, Size canvas, float scale);
  ~GlImage() override;
  const Graphics* maker() const override { return m_pages.expired() ? nullptr : m_maker; }
  void change(int x, int y, const Pixels& part) override;
  void setSmooth(bool) override;

  void prepare(bool whole);  // whole: give it its own texture
  GLuint texture() const { return m_texture; }
  Vec2 from() const { return m_from; }  // the texture position of its uv (0, 0), and the extent of uv 1
  Vec2 reach() const { return m_reach; }

  // Canvases hold colors multiplied by their alpha.
  bool isCanvas() const { return m_scale > 0; }
  float scale() const { return m_scale; }  // real pixels per point
  int width() const { return m_width; }    // in real pixels
  int height() const { return m_height; }

 private:
  void leavePage();

  std::weak_ptr<Pages> m_pages;  // expired: the GL context is gone too
  const Graphics* m_maker;
  std::optional<Pages::Place> m_shared;
  GLuint m_texture = 0;
  int m_width, m_height;
  WaitingPixels m_waiting;
  float m_scale = 0;
  Vec2 m_from, m_reach{1, 1};
  bool m_smooth = true;
};

}  // namespace engine::gl
