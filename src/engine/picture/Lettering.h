#pragma once
#include <vector>

#include "engine/picture/Letters.h"
#include "engine/picture/Painter.h"

namespace engine {

// Placed letters of one style, ready to be drawn: what labels, flows of text and fields have in common. Sharp
// at any size of the window; sizes and places are in the node's own points.
class Lettering {
 public:
  struct Line {
    size_t begin, end;  // letters
    Vec2 pen;           // where the first one begins, on the baseline
    float width;
  };
  // What follows is set by the owner, who calls changed() then.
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
  float m_scale = 0;    // pixels a point that the quads are made for; 0: they aren't
  float m_madeFor = 1;  // the node's part in that
  float m_zoom = 0;     // what the node was last drawn with
  int m_steady = 0;     // for how many frames
  int m_generation = 0;
};

}  // namespace engine
