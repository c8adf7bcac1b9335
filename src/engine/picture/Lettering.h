#pragma once
#include <vector>

#include "engine/picture/Letters.h"
#include "engine/picture/Painter.h"

namespace engine {

// Laid-out letters of one style, shared by labels, rich text and text fields. Sharp at any window size; sizes
// and positions are in the node's own points.
class Lettering {
 public:
  struct Line {
    size_t begin, end;  // letters
    Vec2 pen;           // where the first one begins, on the baseline
    float width;
  };
  // The owner sets the following members and then calls changed().
  Font* font = nullptr;
  TextStyle style;
  float size = 16;  // of the letters; style.size unless they were made smaller
  std::vector<Letter> letters;
  std::vector<Line> lines;

  void changed() { m_scale = 0; }
  void draw(Painter&, const Transform& toScreen, Color4B shade, float globalZ);

 private:
  struct Quad {
    Texture* texture;
    Rect place, pixels;  // place: in pixels from m_origin
    float margin;
    Color4B color;
  };
  void build(float scale);
  void put(const Glyph&, Vec2 pen, Color4B);

  std::vector<Quad> m_quads;
  Vec2 m_origin;        // the first line's pen
  float m_scale = 0;    // pixels per point that the quads are built for; 0: not built
  float m_madeFor = 1;  // the zoom that m_scale was computed from; follows m_zoom once that is stable
  float m_zoom = 0;     // what the node was last drawn with
  int m_steady = 0;     // frames since the zoom last changed
  int m_generation = 0;
};

}  // namespace engine
