/*
 * Holds the fixed table of countries and looks one up by its id, giving null for an unknown id.
 */
#pragma once
#include <algorithm>
#include <cstdint>

namespace realm {

struct Country {
  const char* name;
  uint32_t id;
  // Also decides in rivalOf() whether the country can be named as a rival.
  bool forNewCharacters;
};

inline constexpr Country kCountries[] = {
    {"Thanh Vân", 1, true},
    {"Xích Hà", 2, true},
    {"Bạch Sơn", 3, true},
    {"Khu Trung Lập", 6, false},
};

inline constexpr uint8_t kTaxPercent = 5;  // on crafting, in every country

inline const Country* findCountry(uint32_t id) {
  const auto* found = std::ranges::find(kCountries, id, &Country::id);
  return found == std::end(kCountries) ? nullptr : found;
}

}  // namespace realm
