#pragma once
#include <vector>

#include "engine/backend/gl/Shelves.h"
#include "engine/picture/Picture.h"

namespace engine {

// Many small pictures on few large textures, so that a screen full of text needs few draw calls.
class GlyphPages {
 public:
  struct Place {
    Texture* texture = nullptr;  // null: larger than a page
    int x = 0, y = 0;            // from the top left
  };
  Place add(const Pixels&);
  bool full() const { return m_pages.size() >= kMostPages; }
  void clear() { m_pages.clear(); }

 private:
  static constexpr int kSide = 1024;
  static constexpr size_t kMostPages = 12;
  struct Page {
    RefPtr<Texture> texture;
    gl::Shelves shelves{kSide};
  };
  std::vector<Page> m_pages;
};

}  // namespace engine
