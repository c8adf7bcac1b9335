/*
 * Makes the sprite for one tile request: picks a still or animated image, adds the mask of a
 * terrain effect, and places and orders the result. Position and both z orders come from the kind,
 * column and row of the request. The caller gets the sprite without a parent, together with the
 * mask's texture, or an empty result when either image is missing.
 */
#include "render/map/MapTile.h"

#include "render/map/MapGeometry.h"
#include "res/sprites/ZELPakManager.h"

namespace {

constexpr float kEffectFrameSeconds = 0.15f;

// The test against [0, 1] is explicit: the mask texture is clamped, which would smear its edges outwards.
constexpr char kMaskProgram[] = R"(
uniform sampler2D u_alphaTex;
uniform vec4 u_alphaUV;
void main() {
  vec4 color = texture2D(u_texture, v_uv);
  vec2 at = v_uv * u_alphaUV.xy + u_alphaUV.zw;
  vec2 inside = step(vec2(0.0), at) * step(at, vec2(1.0));
  color.a *= texture2D(u_alphaTex, at).r * inside.x * inside.y;
  gl_FragColor = v_color * color;
}
)";

// The corner is measured from the bottom, so the top trim is what remains: a whole height of 128
// with 100 rows of pixels and a corner at 10 leaves 18.
float trimmedFromTop(const Frame& frame) {
  return frame.whole().height - frame.pixels().height - frame.corner().y;
}

// Scale and offset from the texture coordinates of the image to those of the mask. Both are trimmed; their
// untrimmed frames meet at the top left.
std::vector<float> maskMapping(const Frame& image, const Frame& mask) {
  const float width = mask.pixels().width, height = mask.pixels().height;
  // An empty mask frame would divide by zero below; this is the identity mapping.
  if (width <= 0 || height <= 0) return {1, 1, 0, 0};
  // With an image 128 wide and untrimmed, and a mask 64 wide whose corner.x is 32, the scale is 2
  // and the offset -0.5. The mask then spans u from 0.25 to 0.75.
  return {image.pixels().width / width, image.pixels().height / height,
          (image.corner().x - mask.corner().x) / width,
          (trimmedFromTop(image) - trimmedFromTop(mask)) / height};
}

// Returns the mask's texture; null when the mask can't be had.
Texture* applyMask(Sprite& sprite, const TileImage& maskImage) {
  const Sprite* mask = ZELPakManager::getInstance()->createSprite(maskImage.location(), true);
  // One material per sprite, since the mapping depends on how this image and this mask are
  // trimmed.
  auto* material = mask ? engine::Material::create(kMaskProgram) : nullptr;
  if (!material) return nullptr;
  material->set("u_alphaUV", maskMapping(*sprite.frame(), *mask->frame()));
  material->set("u_alphaTex", mask->frame()->texture());
  sprite.setMaterial(material);
  return mask->frame()->texture();
}

Sprite* createImageSprite(const MapTileLoadRequest& request, bool animated) {
  ZELPakManager& factory = *ZELPakManager::getInstance();
  const stResourceLocation location = request.image.location();
  if (animated && request.kind() == TileKind::TerrainEffect)
    return factory.createAnimationSprite(location, kEffectFrameSeconds);
  // An object without an animated form falls through to the still sprite. Terrain and smooth
  // terrain are still in either mode.
  if (animated && isObject(request.kind()))
    if (Sprite* sprite = factory.createMapObjectSprite(location)) return sprite;
  return factory.createSprite(location, true);
}

float globalZOf(const MapTileLoadRequest& request) {
  switch (request.kind()) {
    case TileKind::Terrain: return kTerrainZ;
    case TileKind::SmoothTerrain: return kSmoothTerrainZ;
    case TileKind::TerrainEffect: return kTerrainEffectZ;
    // Both object kinds share the cell order, which lets entities stand in front of or behind them
    // by row.
    default: return cellGlobalZ(request.column, request.row);
  }
}

}  // namespace

Vec2 MapTileLoadRequest::corner() const {
  // Terrain effects keep the cell size, as their column and row count cells, not terrain tiles.
  Size tile{kMapCellWidth, kMapCellHeight};
  if (kind() == TileKind::Terrain) tile = {kTerrainTileSize, kTerrainTileSize};
  if (kind() == TileKind::SmoothTerrain) tile = {kSmoothTileSize, kSmoothTileSize};
  // Node y points up, so rows go negative: terrain tile (3, 2) has its corner at (384, -256).
  return {tile.width * static_cast<float>(column), -tile.height * static_cast<float>(row)};
}

int MapTileLoadRequest::order() const {
  // Indexed by TileKind, so the entries must follow the order of that enum. An object at column 5,
  // row 3 gets 3005, and a placed object on the same cell 3006, just above it.
  constexpr int kOffsetByKind[] = {-1'000'000, -500'000, 0, -800'000, 1};
  return 1000 * row + column + kOffsetByKind[static_cast<size_t>(kind())];
}

TileSprite createTileSprite(const MapTileLoadRequest& request, bool animated) {
  TileSprite tile{createImageSprite(request, animated)};
  if (!tile.sprite) return {};
  if (!request.mask.pack.empty()) {
    tile.mask = applyMask(*tile.sprite, request.mask);
    // Without its mask the effect would show its whole image, so the tile counts as missing.
    if (!tile.mask) return {};
  }
  // An object stands on the bottom edge of its cell.
  const float lift = isObject(request.kind()) ? tile.sprite->size().height - kMapCellHeight : 0;
  // With the anchor at the top left, lift raises a tall object: 96 pixels high in row 2, it has
  // its top at -64 + 64 = 0 and its bottom at -96, the lower edge of that row.
  tile.sprite->setAnchor({0, 1});
  tile.sprite->setPosition(request.corner() + Vec2{0, lift});
  tile.sprite->setGlobalZ(globalZOf(request));
  return tile;
}
