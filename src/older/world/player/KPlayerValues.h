#pragma once
// Values that the server decides.
#include <algorithm>
#include <array>
#include <cstdint>
#include <cstring>

struct RankValues;

// Values from 0 to 100,000.
struct KPlayerRepute {
  void SetReputeValue(int value) { m_nValue = std::clamp(value, 0, 100000); }
  int m_nValue = 0;

  // Nothing calls this.
  void AddReputeValue(int value) {
    m_nValue = static_cast<int>(std::clamp(int64_t{m_nValue} + value, int64_t{0}, int64_t{100000}));
  }
};
struct KPlayerFuYuan {  // fortune
  void SetFuYuanValue(int value) { m_nValue = std::clamp(value, 0, 100000); }
  int m_nValue = 0;

  // Nothing calls this.
  void AddFuYuanValue(int value) {
    m_nValue = static_cast<int>(std::clamp(int64_t{m_nValue} + value, int64_t{0}, int64_t{100000}));
  }
};

struct KPlayerRank {
  void set(const RankValues&);

  int m_nValue = 0;
  std::array<uint8_t, 16> m_Block{};
  std::array<int, 4> m_Values{};
  int m_nLast = 0;

  // Only for functions that nothing calls
  void add(int value);
};
struct KPlayerReBorn : KPlayerRank {
  void SetReBornValue(const RankValues& values) { set(values); }
  int resistMaxBonus() const { return m_Values[0]; }
  int lifeAndManaPercent() const { return m_Values[1]; }

  // Nothing calls this.
  void AddReBornValue(int value) { add(value); }
};
struct KPlayerVip : KPlayerRank {
  void SetRoleVipValue(const RankValues& values) { set(values); }
  int ofLevel() const {  // what the level is worth, as the character window shows it
    int32_t value = 0;
    std::memcpy(&value, m_Block.data(), sizeof value);
    return value;
  }

  // Nothing calls this.
  void AddRoleVipValue(int value) { add(value); }
};
