/*
 * Creates sprites for ground tiles and buildings when a region is first drawn and afterwards only
 * moves them to their current screen positions. The maps are keyed by region, and `remove` takes a
 * region's nodes out of the scene along with its entries. Buildings can be drawn singly or
 * flattened into one picture per kind; pictures above heads are keyed by their address instead.
 */
#include "older/windows/unused/SceneryNodes.h"

#include "older/windows/draw/DirectDrawing.h"

namespace {

PlacedFrame placeOf(const KBuildinObj& building) {
  // An animated object is placed by its base and centred, a still one by its first corner without
  // that flag.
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

template <class Use>
void eachBuilding(KScenePlaceRegionC& region, const Use& use) {
  // The order is fixed: points, lines, branches. `DrawPrimitives_BigMap` numbers its sprites by
  // it, so the order must stay the same between calls.
  const auto [points, lines, branches] = region.GetBuildinObjs();
  for (const std::span<KIpotBuildinObj> kind : {points, lines, branches})
    for (const KIpotBuildinObj& object : kind) use(*object.building);
}

}  // namespace

// Numbers must arrive as 0, 1, 2 and so on, since a new sprite is made only for the number just
// past the end.
void SceneryNodes::show(Pictures& pictures, size_t number, const PlacedFrame& placed, int z) {
  if (number == pictures.sprites.size()) {
    // A null is stored too; without it the sprites after a missing picture would get wrong
    // numbers.
    pictures.sprites.push_back(newSprite(placed));
    if (pictures.sprites.back()) pictures.node->addChild(pictures.sprites.back(), z);
  }
  if (Sprite* const sprite = pictures.sprites[number]; sprite && placed) move(*sprite, placed);
}

void SceneryNodes::DrawPrimitives_map(map::Region place, std::span<const KRUImage> tiles) {
  Pictures& shown = m_tiles[{place.column, place.row}];
  // A region seen for the first time has an empty entry and gets its parent node here.
  if (!shown.node) m_ground.addChild(shown.node = make<Node>(), 1);
  for (size_t i = 0; i < tiles.size(); ++i)
    show(shown, i,
         ccgetTxtData(tiles[i].szImage, tiles[i].nFrame, tiles[i].oPosition, tiles[i].bRenderFlag, false), 1);
}

void SceneryNodes::DrawPrimitives_BigMap(KScenePlaceRegionC& region) {
  Pictures& shown = m_regions[{region.place().column, region.place().row}];
  if (!shown.node) m_buildings.addChild(shown.node = make<Node>(), 1);
  size_t number = 0;
  eachBuilding(region, [&](const KBuildinObj& building) {
    show(shown, number++, placeOf(building), building.nodeOrder);
  });
}

void SceneryNodes::drawFlat(KScenePlaceRegionC& region, bool houses) {
  const Vec2 corner = screenPoint({region.left(), region.top() + map::kRegionHeight, 0});
  // The bool serves as index: 0 for trees, 1 for houses.
  RefPtr<Sprite>& picture = m_flat[{region.place().column, region.place().row}][houses];
  if (!picture) {
    const RefPtr<Node> all = make<Node>();
    eachBuilding(region, [&](const KBuildinObj& building) {
      const PlacedFrame placed = placeOf(building);
      // A nonzero `cornerMode` makes a house. What belongs to the other kind or has no picture is
      // left out.
      if ((building.cornerMode != 0) != houses || !placed) return;
      Sprite* const sprite = newSprite(placed);
      move(*sprite, placed);
      // From screen to canvas coordinates: a sprite at {530, 220} with the corner at {500, 200}
      // goes to {30, 20}. The finished picture is then placed by that corner alone.
      sprite->setPosition(sprite->position() - corner);
      all->addChild(sprite, building.nodeOrder);
    });
    const RefPtr<engine::Canvas> canvas =
        engine::Canvas::create({map::kRegionWidth, map::kRegionHeight / 2.0F});
    canvas->draw(*all);
    picture = Sprite::create(canvas->texture());
    picture->setAnchor({});
    m_buildings.addChild(picture, 1);
  }
  picture->setPosition(corner);
}

void SceneryNodes::remove(map::Region region) {
  const Place place{region.column, region.row};
  for (auto* const pictures : {&m_tiles, &m_regions})
    if (const auto found = pictures->find(place); found != pictures->end()) {
      // Erasing the entry would only drop the reference held here; the parent would go on showing
      // the node.
      found->second.node->removeFromParent();
      pictures->erase(found);
    }
  if (const auto found = m_flat.find(place); found != m_flat.end()) {
    for (const RefPtr<Sprite>& picture : found->second)
      if (picture) picture->removeFromParent();
    m_flat.erase(found);
  }
}

void SceneryNodes::DrawAboveHead(std::span<const KBuildinObj> pictures) {
  for (const KBuildinObj& picture : pictures) {
    const PlacedFrame placed = placeOf(picture);
    // The address is the key, so the objects must stay where they are between calls.
    RefPtr<Sprite>& sprite = m_above[&picture];
    const bool isNew = !sprite;
    if (isNew) sprite = newSprite(placed);
    if (!sprite) return;
    move(*sprite, placed);
    // Known sprites are moved on the way; the first new one ends the call. Three new pictures thus
    // take three calls, which spreads the cost of creation.
    if (!isNew) continue;
    m_aboveHead.addChild(sprite, 1);
    return;
  }
}
