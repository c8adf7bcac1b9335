#pragma once
// What the windows about characters write, and the rule for spending points. No window is needed.
#include <array>
#include <span>
#include <string>

#include "engine/engine.h"
#include "older/world/player/RoleRecords.h"

struct RoleValues {
  KUiRoleInfo role;
  KUiRuntimeInfo runtime;
  KUiAttributeInfo attributes;
  void UpdateBaseData(uint32_t player = 0);  // who it is; 0: the player's own character
  void BreatheUpdateInfo();                  // the own character's values, which change all the time
};

struct RoleLine {  // a text on a panel that shows a value
  float x, y;
  // Whether x counts from the left or the right edge, and y from the panel's half height or its bottom.
  enum Origin : uint8_t { Middle, Bottom, RightMiddle } origin;
  engine::Color3B color;
  std::string (*text)(const RoleValues&);
  const char* name = "";
  bool leftAligned = false;
};

// The labels of some lines. Their texts follow the values.
class RoleLines {
 public:
  void build(Node& panel, std::span<const RoleLine>, float letters = 14);
  void show(const RoleValues&);

 private:
  std::span<const RoleLine> m_lines;
  std::vector<WeakPtr<Label>> m_labels;
};

// Base attributes, by their numbers.
namespace BaseAttribute {
inline constexpr int kStrength = 0, kDexterity = 1, kVitality = 2, kEnergy = 3, kCount = 4;
}

// The message's key if the points can't be spent; null: they can.
const char* pointsRefusal(std::span<const std::string> typed, int free, int mostAtOnce);
