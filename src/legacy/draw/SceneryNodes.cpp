/*
 * Keeps a sprite for each building and each picture above heads, and moves it instead of painting
 * anew. Buildings are grouped under one node for each map region, created at the region's first
 * drawing and taken away as a whole by removeBuildings. Pictures above heads live in a map of
 * their own.
 */
#include "legacy/draw/SceneryNodes.h"

#include "legacy/draw/DirectDrawing.h"

namespace {

PlacedFrame placeOf(const KBuildinObj& building) {
  // Animated objects are placed centered at their base, the others from their first corner.
  const bool isAnimated = building.interval != 0;
  return ccgetTxtData(building.image, building.frame, isAnimated ? building.base : building.corners[0],
                      isAnimated ? KRUImage::kCentered : 0, false);
}

// Null without its picture.
Sprite* newSprite(const PlacedFrame& placed) {
  if (!placed) return nullptr;
  Sprite* const sprite = Sprite::create(placed.texture);
  sprite->setAnchor({});
  return sprite;
}

void move(Sprite& sprite, const PlacedFrame& placed) {
  const Rect rect = placed.rect();
  sprite.setPosition({rect.x, rect.y});
}

}  // namespace

void SceneryNodes::DrawPrimitives_BigMap(KScenePlaceRegionC& region) {
  Region& shown = m_regions[{region.place().column, region.place().row}];
  if (!shown.node) {
    shown.node = make<Node>();
    m_buildings.addChild(shown.node, 1);
  }
  size_t number = 0;
  for (const std::span<KIpotBuildinObj> kind : {region.points(), region.lines(), region.branches()})
    for (const KIpotBuildinObj& object : kind) {
      const PlacedFrame placed = placeOf(*object.building);
      // Pictures are matched to buildings by their running number, so each call must meet them in
      // the same order. A building without a picture stores null to keep the later numbers right.
      if (number == shown.pictures.size()) {
        shown.pictures.push_back(newSprite(placed));
        if (shown.pictures.back()) shown.node->addChild(shown.pictures.back(), object.building->nodeOrder);
      }
      if (Sprite* const sprite = shown.pictures[number++]; sprite && placed) move(*sprite, placed);
    }
}

void SceneryNodes::removeBuildings(map::Region region) {
  const auto found = m_regions.find({region.column, region.row});
  if (found == m_regions.end()) return;
  found->second.node->removeFromParent();
  m_regions.erase(found);
}

void SceneryNodes::DrawAboveHead(std::span<const KBuildinObj> pictures) {
  for (const KBuildinObj& picture : pictures) {
    const PlacedFrame placed = placeOf(picture);
    // The key is the picture's address, so the caller's array has to stay in place between calls.
    RefPtr<Sprite>& sprite = m_above[&picture];
    const bool isNew = !sprite;
    if (isNew) sprite = newSprite(placed);
    if (!sprite) return;
    move(*sprite, placed);
    // Known sprites are moved and the loop goes on, while a new one ends the call: five new
    // pictures take five calls.
    if (!isNew) continue;
    m_aboveHead.addChild(sprite, 1);
    return;
  }
}
