/*
 * Holds one vector per ranking, filled row by row and read by position. A new copy of a ranking
 * has to start with its Clear method, because the Add methods neither replace old rows nor look
 * for duplicates. The loong pearl list is sorted on insertion; the others keep the order of the
 * calls, so their rows have to be added from the best rank down. Choosing a tab through curRank
 * changes no list.
 */
#pragma once
// The last copy of each ranking that the server sent. Row i has rank i + 1. Main thread.
#include <vector>

#include "protocol/Rankings.h"

// The tabs of the ranking board.
enum RANK_TYPE : uint32_t {
  RANK_LEVELUP,
  RANK_ZHANLI,
  RANK_HERO_T,
  RANK_HERO_Y,
  RANK_TICKETUP,
  RANK_LIANZHAN,
  RANK_FLOWER
};
// Kept by hand: the enumerators run from 0 to 6, so an eighth tab has to raise this to 8.
inline constexpr uint32_t kRankTypeCount = 7;

class ZELRanksMgr {
 public:
  void SetCurRank(RANK_TYPE rank) { curRank = rank; }

  void AddLoongPearlInfo(const LoongAltarInfo&);  // keeps the list sorted by bricks, highest first
  void ClearLoongPearlList() { loongPearlList.clear(); }

  void AddLevelupInfo(const LevelupAltarInfo& row) { levelupList.push_back(row); }
  void ClearLevelupList() { levelupList.clear(); }

  void AddZhanLiInfo(const ZhanLiAltarInfo& row) { zhanLiList.push_back(row); }
  void ClearZhanLiList() { zhanLiList.clear(); }

  void AddLianZhanInfo(const LianZhanAltarInfo& row) { lianZhanList.push_back(row); }
  void ClearLianZhanList() { lianZhanList.clear(); }

  void AddTicketupInfo(const TicketupAltarInfo& row) { ticketupList.push_back(row); }
  void ClearTicketupList() { ticketupList.clear(); }

  void AddFlowerInfo(const FlowerAltarInfo& row) { flowerList.push_back(row); }
  void ClearFlowerList() { flowerList.clear(); }

  // `today` picks heroListT, otherwise heroListY. Clearing one leaves the other as it is, so a
  // refill needs the same flag in both calls.
  void AddHeroInfo(const HeroAltarInfo& row, bool today) { (today ? heroListT : heroListY).push_back(row); }
  void ClearHeroList(bool today) { (today ? heroListT : heroListY).clear(); }

  RANK_TYPE curRank = RANK_LEVELUP;
  std::vector<LevelupAltarInfo> levelupList;
  std::vector<LoongAltarInfo> loongPearlList;
  std::vector<ZhanLiAltarInfo> zhanLiList;
  std::vector<HeroAltarInfo> heroListT, heroListY;
  std::vector<TicketupAltarInfo> ticketupList;
  std::vector<FlowerAltarInfo> flowerList;
  std::vector<LianZhanAltarInfo> lianZhanList;

  // Nothing calls these. `Get…Info` returns false and leaves `row` unchanged if there is no such index.
  RANK_TYPE GetCurRank() const { return curRank; }
  bool GetLoongPearlInfo(int index, LoongAltarInfo& row) const { return get(loongPearlList, index, row); }
  int GetLoongPearlNum() const { return count(loongPearlList); }
  bool GetLevelupInfo(int index, LevelupAltarInfo& row) const { return get(levelupList, index, row); }
  int GetLevelupNum() const { return count(levelupList); }
  bool GetZhanLiInfo(int index, ZhanLiAltarInfo& row) const { return get(zhanLiList, index, row); }
  int GetZhanLiNum() const { return count(zhanLiList); }
  bool GetLianZhanInfo(int index, LianZhanAltarInfo& row) const { return get(lianZhanList, index, row); }
  int GetLianZhanNum() const { return count(lianZhanList); }
  bool GetTicketupInfo(int index, TicketupAltarInfo& row) const { return get(ticketupList, index, row); }
  int GetTicketupNum() const { return count(ticketupList); }
  bool GetFlowerInfo(int index, FlowerAltarInfo& row) const { return get(flowerList, index, row); }
  int GetFlowerNum() const { return count(flowerList); }
  bool GetHeroInfo(int index, HeroAltarInfo& row, bool today) const {
    return get(today ? heroListT : heroListY, index, row);
  }
  int GetHeroNum(bool today) const { return count(today ? heroListT : heroListY); }

 private:
  template <class Row>
  static int count(const std::vector<Row>& rows) {
    // Signed like the index that `get` compares it with, which avoids a mixed comparison.
    return static_cast<int>(rows.size());
  }
  // Copies the row out, so the caller's copy outlives a later clear. With 3 rows, the indexes 0 to
  // 2 succeed, and -1 and 3 fail.
  template <class Row>
  static bool get(const std::vector<Row>& rows, int index, Row& row) {
    if (index < 0 || index >= count(rows)) return false;
    row = rows[index];
    return true;
  }
};

ZELRanksMgr* GetRanksMgr();
