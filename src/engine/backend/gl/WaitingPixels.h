#pragma once
#include "engine/picture/Picture.h"

namespace engine::gl {

// A picture that hasn't been drawn yet, with runs of one color joined. A figure's pictures are mostly
// transparent, and those of other directions may never be drawn.
class WaitingPixels {
 public:
  WaitingPixels() = default;
  explicit WaitingPixels(Pixels&&);
  Pixels take();     // leaves nothing behind
  Pixels& change();  // it stays unpacked from then on

 private:
  void unpack();

  Pixels m_pixels;  // without its bytes while it is packed
  // Blocks of pixels. Each begins with its length; kRun: one pixel follows, which is repeated.
  std::vector<uint32_t> m_packed;
};

}  // namespace engine::gl
