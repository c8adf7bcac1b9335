#pragma once
#include <vector>

#include "engine/picture/Picture.h"

namespace engine {

// Many small pictures on few large textures, so that a screen full of text is drawn in a few steps.
class GlyphPages {
 public:
  struct Place {
    Texture* texture = nullptr;  // null: larger than a page
    int x = 0, y = 0;            // from the top left
  };
  Place add(const Pixels&);
  bool full() const { return m_pages.size() >= kMostPages; }
  void clear();  // texts that still show old pages keep them alive
  static constexpr int kSide = 1024;

 private:
  static constexpr size_t kMostPages = 12;
  struct Shelf {
    Texture* texture;
    int y, height, used;
  };
  std::vector<RefPtr<Texture>> m_pages;
  std::vector<Shelf> m_shelves;
  int m_below = 0;  // first free row of the last page
};

}  // namespace engine
