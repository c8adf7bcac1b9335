#pragma once
// The rankings that the server has told while the guide is open, and which ones exist.
#include <map>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "world/shell/NoticeRecords.h"

struct KRankIndexNode {  // a row of the list of rankings
  static constexpr int kGroup = 65535, kInert = 0;
  int id = kGroup;
  std::string name, unit;
  int count = 0;         // of a group: the rows behind it that belong to it
  bool isPlain = false;  // its rows are only texts
};

class RankingStore {
 public:
  RankingStore();  // with the list of "\update10\Ui\排名ID.ini"
  const std::vector<KRankIndexNode>& rankings() const { return m_rankings; }
  const std::vector<KRankMessage>& rowsOf(int ranking) { return m_rows[ranking]; }

  // Asks the server for rows that aren't known yet, and warns a player who does so too often.
  void UpdateRankData(int ranking);
  void SendGetRankToCore(int ranking);  // without a warning; each ranking at most every 10 seconds
  void NewRankArrive(int ranking, const KRankMessage* rows, int count);
  void NewIndexArrive(std::span<const KRankIndex>);  // further rankings, which the server names

 private:
  std::vector<KRankIndexNode> m_rankings;
  std::map<int, std::vector<KRankMessage>> m_rows;
  std::map<int, int64_t> m_asked;  // when, in seconds
  std::optional<int64_t> m_lastAsked;
};

std::string rankValueText(const KRankIndexNode&, int value);  // "Cấp 80", "2 vạn 500 lượng"
