#pragma once
#include <array>
#include <cstddef>
#include <cstdint>

#include "core/Global.h"

#pragma pack(push, 1)
struct LadderEntry {
  char name[20];
  int32_t value;
  uint8_t extra;
};
#pragma pack(pop)
using LadderList = std::array<LadderEntry, 10>;

// The server's rankings: of all players, and of each faction, -1 (none) to 9. The guide has its own, in
// older/windows/guide/RankingStore.h.
class KLadder {
 public:
  int Init(const void* data, size_t size);  // 0: it has another size, and nothing changes
  const LadderList* TopTenRich() const { return &m_block.rich; }
  const LadderList* TopTenXu() const { return &m_block.xu; }
  const LadderList* TopTenMasterHand() const { return &m_block.masters; }
  const LadderList* TopTenKiller() const { return &m_block.killers; }
  const LadderList* TopTenFacRich(int faction) const;  // null: no such faction
  const LadderList* TopTenFacXu(int faction) const;
  const LadderList* TopTenFacMasterHand(int faction) const;
  int GetFacMemberCount(int faction) const;
  int GetFacMoneyPercent(int faction) const;
  int GetFacMasterHandPercent(int faction) const;
  const LadderList* GetTopTen(uint32_t kind) const;

 private:
  static constexpr size_t kFactions = 11;
#pragma pack(push, 1)
  struct Block {
    LadderList rich, xu, masters, killers;
    std::array<LadderList, kFactions> factionRich, factionXu, factionMasters;
    std::array<int32_t, kFactions> members, moneyPercent, unused, masterPercent;
  };
#pragma pack(pop)
  static_assert(sizeof(Block) == 9426);
  Block m_block{};
};
inline Global<KLadder> Ladder;
