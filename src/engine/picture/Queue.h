#pragma once
// The drawing commands that a painter has collected for the backend.
#include <vector>

#include "engine/picture/Painter.h"

namespace engine {

struct Painter::Queue {
  // A buffer that keeps its capacity and does not initialize new elements.
  template <class T>
  class Store {
   public:
    T* add(size_t count) {
      if (m_count + count > m_items.size())
        m_items.resize(std::max(m_items.size() * 2, m_count + count + 1024));
      T* first = m_items.data() + m_count;
      m_count += count;
      return first;
    }
    void takeBack(size_t count) { m_count -= count; }
    const T* data() const { return m_items.data(); }
    size_t size() const { return m_count; }
    void clear() { m_count = 0; }

   private:
    std::vector<T> m_items;
    size_t m_count = 0;
  };

  struct Command {  // textures and materials live until the frame has ended
    Texture* texture;
    Material* material;
    Blend blend;
    float globalZ;
    int clip;  // −1: none
    uint32_t vertex, vertices;
    uint32_t index, indices;  // 0 indices: four vertices a quad, in reading order
    bool beyond;              // reaches over the texture's edges
  };

  struct Clip {
    int outer;
    Rect box;                     // upright, holds all that shows
    std::vector<Command> shapes;  // empty: a plain rectangular clip
    float alphaAbove = -1;        // pixels of the shapes up to this alpha don't count
    int outerStencil = -1;
  };

  Size visible;
  Store<Vertex> vertices;
  Store<uint16_t> indices;
  std::vector<Command> commands;
  std::vector<size_t> layers;  // with which command each begins
  std::vector<Clip> clips;
  int clip = -1;     // applies to the next commands
  int stencil = -1;  // the clip whose shapes are being recorded
  Rect view;         // outside of it nothing shows

  void begin(Size);
  void add(const Brush&, uint32_t vertices, uint32_t indices, bool beyond);
  void enterClip(Rect box);
  const std::vector<uint32_t>& order();  // command indices, back to front

 private:
  std::vector<uint32_t> m_order, m_spare;
};

}  // namespace engine
