#pragma once
// The rankings that the server has told, and which ones exist, from "\update10\Ui\排名ID.ini".
#include <map>
#include <string>
#include <vector>

#include "world/shell/NoticeRecords.h"

struct KRankIndexNode {  // a row of the list of rankings
  static constexpr int kGroup = 65535, kInert = 0;
  int id = kGroup;
  std::string name, unit;
  int count = 0;  // of a group: the rows behind it that belong to it
};

class RankingStore {
 public:
  RankingStore();
  const std::vector<KRankIndexNode>& rankings() const { return m_rankings; }
  const std::vector<KRankMessage>& rowsOf(int ranking) { return m_rows[ranking]; }

  void UpdateRankData(int ranking);  // asks the server, but at most every 10 seconds
  void NewRankArrive(int ranking, const KRankMessage* rows, int count);

 private:
  std::vector<KRankIndexNode> m_rankings;
  std::map<int, std::vector<KRankMessage>> m_rows;
  std::map<int, int> m_asked;  // when, in seconds
};

std::string rankValueText(const KRankIndexNode&, int value);  // "Cấp 80", "1250 bạc"
