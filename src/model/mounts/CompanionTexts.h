#pragma once
// The lines that describe a horse, a pet or a bodyguard.
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "protocol/Mounts.h"

struct HorseInfoLines {
  std::string tier, timeLeft, speedBonus;
};
HorseInfoLines horseInfoLines(const t_HorseData&);
std::vector<std::string> horseStatLines(const t_HorseData&);  // of the values that aren't 0

struct PetStatLine {
  std::string text;
  bool hasBonus = false;
};
inline constexpr size_t kPetStatCount = 12;
std::array<PetStatLine, kPetStatCount> petStatLines(int kind, const t_PetData&);

std::string Second2String(int32_t seconds);  // like "4 giờ 12 phút 0 giây"; empty if negative

// The training time that this much gold buys. None: the seconds would not fit into 31 bits.
std::optional<int32_t> trainingSecondsFor(uint64_t gold);
