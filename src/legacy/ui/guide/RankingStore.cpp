/*
 * Keeps the list of rankings and the rows the server has sent for them. The list starts from the
 * settings file and grows when the server names further ones. UpdateRankData asks only while a
 * ranking has no rows, SendGetRankToCore passes the request on, and NewRankArrive merges the
 * answer into what is known. Two limits in world seconds hold back the asking: one shared by all
 * rankings in UpdateRankData, one kept for each ranking in SendGetRankToCore.
 */
#include "legacy/ui/guide/RankingStore.h"

#include <algorithm>

#include "legacy/ui/guide/GuidePage.h"
#include "legacy/ui/items/MoneyText.h"
#include "world/shell/Core.h"
#include "world/shell/CoreShell.h"
#include "world/shell/PlayerTexts.h"

namespace {

constexpr const char* kFile = "\\update10\\Ui\\排名ID.ini";
constexpr int kMost = 100;

int64_t worldSeconds() {
  int64_t seconds = 0;
  query(Query::WorldSeconds, &seconds);
  return seconds;
}

KRankIndexNode rankingOf(const KIniFile& file, const std::string& section) {
  // Without an ID the default -1 is masked to 65535, which equals kGroup, so such a row counts as
  // a group.
  return {.id = guideNumber(file, section, "ID", -1) & 0xFFFF,
          .name = guideText(file, section, "Name"),
          .unit = guideText(file, section, "Unit"),
          .count = guideNumber(file, section, "Count")};
}

}  // namespace

RankingStore::RankingStore() {
  KIniFile file;
  if (!file.Load(kFile)) return;
  const int count = std::min(guideNumber(file, "Main", "List"), kMost);
  for (int i = 0; i < count; ++i) m_rankings.push_back(rankingOf(file, std::to_string(i)));
}

void RankingStore::NewIndexArrive(std::span<const KRankIndex> rankings) {
  KIniFile file;
  file.Load(kFile);
  for (const KRankIndex& one : rankings) {
    m_rankings.push_back(rankingOf(file, std::to_string(one.ranking)));
    m_rankings.back().isPlain = one.kind == 0;
  }
}

void RankingStore::UpdateRankData(int ranking) {
  constexpr int kPause = 5;  // seconds
  if (!rowsOf(ranking).empty()) return;
  const int64_t now = worldSeconds();
  // The pause is shared by all rankings and includes its last second: after asking at 100, a call
  // at 105 is warned and one at 106 goes on.
  if (m_lastAsked && now - *m_lastAsked <= kPause)
    return ccMessageBox_new("Thao tác quá nhanh, thử lại sau vài giây!", "Warring", false, 1);
  m_lastAsked = now;
  SendGetRankToCore(ranking);
}

void RankingStore::SendGetRankToCore(int ranking) {
  constexpr int kPause = 10;  // seconds
  const int64_t now = worldSeconds();
  const auto asked = m_asked.find(ranking);
  if (asked != m_asked.end() && now - asked->second <= kPause) return;
  m_asked[ranking] = now;
  request(Request::AskRanking, ranking);
}

void RankingStore::NewRankArrive(int ranking, const KRankMessage* rows, int count) {
  std::vector<KRankMessage>& known = m_rows[ranking];
  for (const KRankMessage& row : std::span(rows, static_cast<size_t>(std::max(count, 0)))) {
    const auto isSame = [&row](const KRankMessage& other) {  // of a question that was asked twice
      return other.text == row.text && other.value == row.value;
    };
    // Rows are added to the known ones, not put in their place. Two rows with the same text but
    // different values both stay.
    if (!row.text.empty() && std::ranges::none_of(known, isSame)) known.push_back(row);
  }
}

std::string rankValueText(const KRankIndexNode& ranking, int value) {
  constexpr int kMoney = 0, kXu = 2;  // see MoneyDescType
  const std::string number = std::to_string(value);
  if (ranking.unit == "cấp") return coreText("Label_Level") + " " + number;
  if (ranking.unit == "bạc") return moneyText(value, kMoney);
  if (ranking.unit == "xu") return moneyText(value, kXu);
  if (ranking.unit == "điểm") return number + " " + coreText("Label_Point_0");
  return number;
}
