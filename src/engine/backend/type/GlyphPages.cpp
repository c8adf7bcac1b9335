#include "engine/backend/type/GlyphPages.h"

namespace engine {

GlyphPages::Place GlyphPages::add(const Pixels& picture) {
  if (picture.width > kSide || picture.height > kSide) return {};
  while (true) {
    for (Page& page : m_pages) {
      const auto at = page.shelves.take(picture.width, picture.height);
      if (!at) continue;
      page.texture->change(at->x, at->y, picture);
      return {page.texture, at->x, at->y};
    }
    m_pages.push_back({Texture::create(
        {kSide, kSide, 32, true, std::vector<uint8_t>(static_cast<size_t>(kSide) * kSide * 4)})});
  }
}

}  // namespace engine
