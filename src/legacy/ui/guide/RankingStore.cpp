#include "legacy/ui/guide/RankingStore.h"

#include "core/settings/KIniFile.h"
#include "core/text/Translate.h"
#include "world/shell/CoreShell.h"

namespace {

constexpr const char* kFile = "\\update10\\Ui\\排名ID.ini";
constexpr int kMost = 100;

std::string textOf(const KIniFile& file, const std::string& section, const char* key) {
  const char* const value = file.FindValue(section.c_str(), key);
  return value ? value : "";
}

}  // namespace

RankingStore::RankingStore() {
  KIniFile file;
  int count = 0;
  if (!file.Load(kFile)) return;
  file.GetInteger("Main", "List", 0, &count);
  for (int i = 0; i < std::min(count, kMost); ++i) {
    const std::string section = std::to_string(i);
    KRankIndexNode& ranking = m_rankings.emplace_back();
    ranking.name = textOf(file, section, "Name");
    ranking.unit = textOf(file, section, "Unit");
    file.GetInteger(section.c_str(), "ID", -1, &ranking.id);
    file.GetInteger(section.c_str(), "Count", 0, &ranking.count);
    ranking.id &= 0xFFFF;
  }
}

void RankingStore::UpdateRankData(int ranking) {
  constexpr int kPause = 10;  // seconds
  const int now = query(Query::WorldSeconds);
  const auto asked = m_asked.find(ranking);
  if (asked != m_asked.end() && now - asked->second < kPause) return;
  m_asked[ranking] = now;
  request(Request::AskRanking, ranking);
}

void RankingStore::NewRankArrive(int ranking, const KRankMessage* rows, int count) {
  std::vector<KRankMessage>& known = m_rows[ranking];
  known.clear();
  for (int i = 0; i < count; ++i)
    if (!rows[i].text.empty()) known.push_back(rows[i]);
}

std::string rankValueText(const KRankIndexNode& ranking, int value) {
  const std::string unit = translate(ranking.unit.c_str());
  return unit == "cấp" ? "Cấp " + std::to_string(value) : std::to_string(value) + " " + unit;
}
