/*
 * Hands out rectangles from a square by keeping a list of free gaps for each shelf. Taking prefers
 * a shelf of about the right height, then a new one, then whatever is tall enough. Giving back
 * merges gaps and drops a shelf that is wholly free, so its height can be used for other sizes.
 */
#include "engine/backend/gl/Shelves.h"

#include <algorithm>

namespace engine::gl {

std::optional<Shelves::Place> Shelves::take(int width, int height) {
  if (width > m_side || height > m_side) return std::nullopt;
  // Cuts the place from the left of the first gap that is wide enough. A gap that is used up is
  // removed.
  const auto put = [&](Shelf& shelf) -> std::optional<Place> {
    for (size_t i = 0; i < shelf.gaps.size(); ++i) {
      Gap& gap = shelf.gaps[i];
      if (gap.width < width) continue;
      const Place place{gap.x, shelf.y, width, height};
      gap.x += width;
      gap.width -= width;
      if (!gap.width) shelf.gaps.erase(shelf.gaps.begin() + static_cast<ptrdiff_t>(i));
      return place;
    }
    return std::nullopt;
  };
  const auto fitting = [&](int most) -> std::optional<Place> {
    for (Shelf& shelf : m_shelves)
      if (shelf.height >= height && shelf.height <= most)
        if (const auto place = put(shelf)) return place;
    return std::nullopt;
  };
  // Rounded up to a multiple of 8, with an eighth of tolerance: a height of 60 takes shelves from
  // 60 to 72 or opens one of 64.
  const int step = (height + 7) / 8 * 8;
  if (const auto place = fitting(step + step / 8)) return place;
  if (Shelf* shelf = open(step)) return put(*shelf);
  return fitting(m_side);
}

Shelves::Shelf* Shelves::open(int height) {
  int y = 0;
  size_t at = 0;
  // Stops at the first hole between shelves that is high enough, or after the last shelf.
  // Inserting at `at` keeps the list sorted by y.
  for (; at < m_shelves.size() && m_shelves[at].y - y < height; ++at)
    y = m_shelves[at].y + m_shelves[at].height;
  if (m_side - y < height) return nullptr;
  return &*m_shelves.insert(m_shelves.begin() + static_cast<ptrdiff_t>(at), {y, height, {{0, m_side}}});
}

void Shelves::give(const Place& place) {
  // Shelves don't overlap, so y alone identifies one.
  const auto shelf =
      std::find_if(m_shelves.begin(), m_shelves.end(), [&](const Shelf& one) { return one.y == place.y; });
  if (shelf == m_shelves.end()) return;
  auto& gaps = shelf->gaps;
  auto next = std::find_if(gaps.begin(), gaps.end(), [&](const Gap& gap) { return gap.x > place.x; });
  next = gaps.insert(next, {place.x, place.width});
  // The gap behind is merged first, because erasing it leaves `next` valid for the merge with the
  // one before.
  if (const auto after = next + 1; after != gaps.end() && next->x + next->width == after->x) {
    next->width += after->width;
    gaps.erase(after);
  }
  if (next != gaps.begin() && (next - 1)->x + (next - 1)->width == next->x) {
    (next - 1)->width += next->width;
    gaps.erase(next);
  }
  if (gaps.size() == 1 && gaps[0].width == m_side) m_shelves.erase(shelf);
}

}  // namespace engine::gl
