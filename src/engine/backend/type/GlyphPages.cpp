#include "engine/backend/type/GlyphPages.h"

namespace engine {
namespace {
constexpr int kGap = 1;  // clear pixels between neighbours, for when they are drawn larger or turned
}

GlyphPages::Place GlyphPages::add(const Pixels& picture) {
  const int width = picture.width + kGap, height = picture.height + kGap;
  if (width + kGap > kSide || height + kGap > kSide) return {};
  Shelf* best = nullptr;
  for (Shelf& shelf : m_shelves) {
    const bool fits = shelf.height >= height && shelf.used + width <= kSide;
    if (fits && (!best || shelf.height < best->height)) best = &shelf;
  }
  const int tall = (height + 3) / 4 * 4;
  const bool room = !m_pages.empty() && m_below + tall <= kSide;
  if (!best || (best->height > tall + tall / 4 && room)) {
    if (!room) {
      m_pages.push_back(Texture::create(
          {kSide, kSide, 32, true, std::vector<uint8_t>(static_cast<size_t>(kSide) * kSide * 4)}));
      m_below = kGap;
    }
    m_shelves.push_back({m_pages.back(), m_below, std::min(tall, kSide - m_below), kGap});
    best = &m_shelves.back();
    m_below += tall;
  }
  const Place place{best->texture, best->used, best->y};
  best->used += width;
  if (place.texture) place.texture->change(place.x, place.y, picture);
  return place;
}

void GlyphPages::clear() {
  m_pages.clear();
  m_shelves.clear();
  m_below = 0;
}

}  // namespace engine
