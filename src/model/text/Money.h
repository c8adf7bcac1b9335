#pragma once
// Money is counted in đồng: 100 đồng are one lượng, 100 lượng one đĩnh.
#include <cstdint>
#include <string>

inline constexpr uint32_t kDongPerLuong = 100;
inline constexpr uint32_t kDongPerDinh = 10000;

struct MoneyParts {
  uint64_t dinh = 0;
  uint32_t luong = 0, dong = 0;
  constexpr uint64_t total() const { return dinh * kDongPerDinh + uint64_t{luong} * kDongPerLuong + dong; }
};

constexpr MoneyParts splitMoney(uint64_t amount) {
  return {amount / kDongPerDinh, static_cast<uint32_t>(amount % kDongPerDinh / kDongPerLuong),
          static_cast<uint32_t>(amount % kDongPerLuong)};
}

// Like "1 đĩnh 5 đồng"; "0" for nothing.
std::string formatMoneyString(uint64_t amount);
