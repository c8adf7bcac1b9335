/*
 * Lays grass tiles edge to edge on four cards at different scales and keeps them slowly moving, so
 * that gaps between neighbors would show up.
 */
#include "Gallery.h"

namespace {

// Each tile is a separate sprite; no seam may show at any window size or scale.
void land(Node& area, gallery::Cells cells, float scale) {
  Node& card = gallery::card(area, textf("Tiles at a scale of %.2f", scale), cells);
  // The uneven offset puts tile edges between whole pixels, where seams are likeliest.
  auto* ground = card.add(Clip::create(card.size()), {})->add(make<Node>(), {-13.3f, -7.7f});
  ground->setScale(scale);
  for (int y = 0; y < 6; ++y) {
    for (int x = 0; x < 12; ++x) {
      Sprite* tile = Sprite::create("gallery/tile-" + std::to_string((x * 7 + y * 3) % 4));
      // Anchored at the lower left, so that steps of 64, the tile's size, make neighbors touch
      // exactly.
      tile->setAnchor({});
      ground->add(tile, {static_cast<float>(x) * 64, static_cast<float>(y) * 64});
    }
  }
  ground->run(act::forever(act::sequence({act::moveBy(6, {-40, -20}), act::moveBy(6, {40, 20})})));
}

void build(Node& area) {
  land(area, {0, 0, 6, 6}, 1);
  land(area, {6, 0, 6, 6}, 0.87f);
  land(area, {0, 6, 6, 6}, 1.37f);
  land(area, {6, 6, 6, 6}, 0.75f);
}

const gallery::Page page{"Tiles", build};

}  // namespace
