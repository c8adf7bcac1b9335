#pragma once
// The HUD's layout file: which pictures, gauges and buttons there are, and where.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Node.h"
#include "res/sprites/ResourceLocation.h"

inline constexpr float kHudDesignWidth = 1024;  // layout units across the screen

struct HudElement {
  enum class Type { Image, PakImage, Progress, Button };

  std::string id;
  Type type = Type::Image;
  std::string image;                     // a sprite frame
  stResourceLocation location;           // of a PakImage
  engine::Vec2 position, anchor, scale;  // already converted to points
  float rotation = 0;
  int z = 0;
  int actionId = 0;  // of a Button; none unless positive
  std::optional<std::string> group;
};

// Skips elements of unknown type; a value of the wrong JSON type counts as absent. Empty for a broken file.
std::vector<HudElement> readHudLayout(std::string_view json, engine::Size screen);

engine::Node* createHudNode(const HudElement&);  // null: its picture is missing
