#pragma once
// What the windows about characters write, and the rule for spending points. No window is needed.
#include <array>
#include <span>
#include <string>

#include "older/windows/kit/PanelPlace.h"
#include "older/world/player/RoleRecords.h"

struct RoleValues {
  KUiRoleInfo role;
  KUiRuntimeInfo runtime;
  KUiAttributeInfo attributes;
  void UpdateBaseData(uint32_t player = 0);  // who it is; 0: the player's own character
  void BreatheUpdateInfo();                  // the own character's values, which change all the time
};

struct RoleLetters {
  float size;
  engine::Color3B color;
  bool isNumber = false;  // in the font of the game's numbers
};
struct RoleLine {  // a text on a panel that shows a value
  PanelPlace at;   // its middle
  RoleLetters letters;
  std::string (*text)(const RoleValues&);
  const char* name = "";
  bool fromCorner = false;  // `at` is its lower left corner instead
};

// The labels of some lines. Their texts follow the values.
class RoleLines {
 public:
  void build(Node& panel, std::span<const RoleLine>);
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
