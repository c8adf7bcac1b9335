#pragma once
// The eleven factions and how the five series (metal, wood, water, fire, earth) relate.
#include <array>
#include <string>

#include "core/Global.h"

inline constexpr std::array g_nAccrueSeries{2, 3, 1, 4, 0};     // which series it generates
inline constexpr std::array g_nAccruedSeries{4, 2, 0, 1, 3};    // which one generates it
inline constexpr std::array g_nConquerSeries{1, 4, 3, 0, 2};    // which one it overcomes
inline constexpr std::array g_nConqueredSeries{3, 0, 4, 2, 1};  // which one overcomes it

constexpr bool isSeries(int series) { return series >= 0 && series < 5; }
constexpr bool accrues(int series, int other) {  // whether the first generates the second
  return isSeries(series) && g_nAccrueSeries[static_cast<size_t>(series)] == other;
}

class KFaction {
 public:
  static constexpr int kCount = 11;
  struct Record {
    int Id = 0, Series = 0, Camp = 1;
    std::string Name, ShowName;
  };

  KFaction();
  int Init();
  const Record* record(int index) const;  // null: no such faction

  // Nothing calls these.
  static int GetID(int series, int sub);
  int GetID(int series, const char* name) const;
  int GetCamp(int index) const;

 private:
  std::array<Record, kCount> m_factions;
};
inline Global<KFaction> g_Faction;
