#include "Gallery.h"

namespace {

// Each tile is a sprite of its own; no seam may show, however large the window is or the land scaled.
void build(Node& room) {
  const auto land = [&](Rect place, float scale, bool smooth) {
    Clip* clip = room.add(Clip::create({place.width, place.height}), {place.x, place.y});
    auto* ground = clip->add(make<Node>(), {-13.3f, -7.7f});
    ground->setScale(scale);
    for (int y = 0; y < 10; ++y) {
      for (int x = 0; x < 12; ++x) {
        Sprite* tile = Sprite::create("gallery/tile-" + std::to_string((x * 7 + y * 3) % 4));
        if (!smooth) tile->frame()->texture()->setSmooth(false);
        tile->setAnchor({});
        ground->add(tile, {static_cast<float>(x) * 64, static_cast<float>(y) * 64});
      }
    }
    gallery::note(room, textf("%.2f", scale), {place.x, place.y + place.height + 4});
  };
  land({40, 280, 480, 210}, 1, true);
  land({550, 280, 480, 210}, 0.87f, true);
  land({40, 30, 480, 210}, 1.37f, true);
  land({550, 30, 480, 210}, 0.75f, true);
}

const gallery::Page page{"Tiles", build};

}  // namespace
