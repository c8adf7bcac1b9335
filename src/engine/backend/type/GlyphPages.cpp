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
    // Not marked as transparent: packing an empty page and coloring its edges would only take time, and
    // letters bring their edges along.
    constexpr bool kAlpha = false;
    m_pages.push_back({Texture::create(
        {kSide, kSide, 32, kAlpha, std::vector<uint8_t>(static_cast<size_t>(kSide) * kSide * 4)})});
  }
}

}  // namespace engine
