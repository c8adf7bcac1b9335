#pragma once
// One drawable tile of a map, and how its sprite is made.
#include <string>

#include "engine/engine.h"
#include "res/sprites/ResourceLocation.h"

enum class TileKind : uint8_t {
  Terrain,
  SmoothTerrain,
  Object,         // of a cell record
  TerrainEffect,  // of a placed-object record
  OtherObject,    // of a placed-object record
};

// The kind in bits 61-63, the index in the kind's grid in bits 24-60, and below that what tells the tiles of
// one cell apart.
using TileKey = uint64_t;
constexpr TileKey tileKey(TileKind kind, size_t index, uint32_t detail = 0) {
  return uint64_t{static_cast<uint8_t>(kind)} << 61 | uint64_t{index} << 24 | (detail & 0xFFFFFF);
}
constexpr TileKind kindOf(TileKey key) { return static_cast<TileKind>(key >> 61); }
constexpr bool isObject(TileKind kind) { return kind == TileKind::Object || kind == TileKind::OtherObject; }

struct TileImage {
  std::string pack;
  uint32_t value = 0;

  stResourceLocation location() const {
    return {pack, static_cast<int32_t>(value / 100), static_cast<int32_t>(value % 100)};
  }
};

struct MapTileLoadRequest {
  TileKey key = 0;
  int column = 0, row = 0;  // in the grid of its kind
  TileImage image, mask;    // only terrain effects have a mask

  TileKind kind() const { return kindOf(key); }
  Vec2 corner() const;  // node position of the top-left corner
  int order() const;    // local z order
};

struct TileSprite {
  Sprite* sprite = nullptr;  // placed and ordered, without a parent; null: an image is missing
  Texture* mask = nullptr;
};
TileSprite createTileSprite(const MapTileLoadRequest&, bool animated);
