/*
 * Stores a picture with alpha as a list of runs and plain blocks until somebody asks for its
 * pixels. The constructor packs, and both ways to the pixels unpack first. Either the bytes or the
 * packed list is filled, not both.
 */
#include "engine/backend/gl/WaitingPixels.h"

#include <cstring>
#include <utility>

namespace engine::gl {
namespace {

constexpr uint32_t kRun = 1u << 31;
// A run costs two words and may force a new block header after it, three in all, so four equal
// pixels are the fewest that surely save space.
constexpr size_t kShortestRun = 4, kPixel = sizeof(uint32_t);

}  // namespace

WaitingPixels::WaitingPixels(Pixels&& pixels) : m_pixels(std::move(pixels)) {
  if (!m_pixels.alpha) return;  // photos and the like have hardly any runs
  // Moved into a local, so the bytes are freed when packing ends.
  const std::vector<uint8_t> rgba = std::exchange(m_pixels.rgba, {});
  const size_t count = rgba.size() / kPixel;
  const auto pixel = [&](size_t i) {
    uint32_t value;
    std::memcpy(&value, rgba.data() + i * kPixel, kPixel);
    return value;
  };
  size_t block = 0;  // where the last one without a run begins
  bool continues = false;
  for (size_t i = 0, end = 0; i < count; i = end) {
    const uint32_t first = pixel(i);
    for (end = i + 1; end < count && pixel(end) == first;) ++end;
    const auto length = static_cast<uint32_t>(end - i);
    if (length >= kShortestRun) {
      m_packed.insert(m_packed.end(), {kRun | length, first});
      continues = false;
      continue;
    }
    // Neighboring short stretches share one block, whose length grows. The colors A A A A A B C
    // become kRun | 5, A, 2, B, C. The block is kept as an index because the vector may move as it
    // grows.
    if (!std::exchange(continues, true)) {
      block = m_packed.size();
      m_packed.push_back(0);
    }
    m_packed[block] += length;
    m_packed.insert(m_packed.end(), length, first);
  }
  m_packed.shrink_to_fit();
}

void WaitingPixels::unpack() {
  // Emptying the list makes a second call do nothing, so changes made to the pixels since then
  // survive.
  const std::vector<uint32_t> packed = std::exchange(m_packed, {});
  if (packed.empty()) return;
  m_pixels.rgba.resize(static_cast<size_t>(m_pixels.width) * m_pixels.height * kPixel);
  uint8_t* to = m_pixels.rgba.data();
  for (size_t i = 0; i < packed.size();) {
    const size_t length = packed[i] & ~kRun;
    if (packed[i++] & kRun) {
      for (size_t k = 0; k < length; ++k) std::memcpy(to + k * kPixel, &packed[i], kPixel);
      ++i;
    } else {
      std::memcpy(to, &packed[i], length * kPixel);
      i += length;
    }
    to += length * kPixel;
  }
}

Pixels WaitingPixels::take() {
  unpack();
  return std::exchange(m_pixels, {});
}

Pixels& WaitingPixels::change() {
  unpack();
  return m_pixels;
}

}  // namespace engine::gl
