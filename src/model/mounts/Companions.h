#pragma once
#include <optional>

#include "protocol/Mounts.h"

// The player's horse, pet and bodyguard, as the server last described them.
struct Companions {
  std::optional<t_HorseData> horse;
  std::optional<t_PetData> pet, bodyguard;
};
