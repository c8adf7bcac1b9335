#pragma once
// The tables behind ZELEquipSuit.
#include <array>
#include <span>
#include <vector>

#include "engine/base/Geometry.h"
#include "protocol/ItemRecord.h"

struct SuitTier {
  uint32_t grade;  // what a piece must reach
  const char* title;
  std::array<int, 4> values;  // one for each line
};

struct SuitRule {
  // Which pieces count. All but album cards must be soul-locked.
  enum class Pieces { Any, PurpleOrHoly, PurpleOrHolyNoHorse, Purple, PurpleNoHorse, AlbumCards };

  Pieces pieces;
  int piecesNeeded;
  std::span<const char* const> lineNames;
  engine::Color3B color;
  bool (*reaches)(const _Object&, uint32_t grade);
  std::vector<SuitTier> tiers;  // lowest first
  bool inPercent = false;       // the values; otherwise they are points
};

const std::vector<SuitRule>& suitRules();
// Its tiers are the levels of `ZELEquipSuit::makerSetLevel`.
const SuitRule& qualitySuitRule();
