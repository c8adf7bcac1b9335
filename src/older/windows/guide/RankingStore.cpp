/*
 * Keeps the list of rankings and the rows of the chosen one, with a copy in a temporary file.
 * ArrangeDefaultData fills the list from the index file and picks the first ranking. choose
 * empties the rows and takes them from the temporary file, or else asks the server; the answer
 * comes later through NewRankArrive, which adds it to the rows and to the file. CurrentIndex
 * points into IndexList, so it must be set again when that list is emptied.
 */
#include "older/windows/guide/RankingStore.h"

#include <algorithm>
#include <cstdio>

#include "core/files/KFile.h"
#include "older/windows/guide/GuidePage.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/FrameClock.h"
#include "older/world/shell/PlayerTexts.h"
#include "protocol/older/Login.h"

namespace {

constexpr const char* kIndexFile = "\\update10\\Ui\\排名ID.ini";
constexpr const char* kTempFile = "index_and_rank_datatmp.ini";  // in the storage folder

uint32_t worldSeconds() { return static_cast<uint32_t>(ask(query::WorldSeconds{})); }

void storeIndex(KIniFile& file, int number, const KRankIndex& index) {
  const auto store = [&](const char* key, int value) {
    file.WriteInteger("Index", (std::to_string(number) + key).c_str(), value);
  };
  store("_ID", index.ID);
  store("_Appened", index.Appened);
  store("_SortFlag", index.SortFlag);
}

// The bytes of the struct are the file's format, so after a change to KRankMessage the stored rows
// would no longer match what LoadRankIni reads.
void storeRank(KIniFile& file, const std::string& section, int number, const KRankMessage& row) {
  file.WriteStruct(section.c_str(), std::to_string(number).c_str(), &row, sizeof row);
}

}  // namespace

// ---- The list of rankings

void RankingStore::ArrangeDefaultData() {
  constexpr int kMost = 100;
  KIniFile file;
  // Returns before the lists are emptied, so a missing file leaves them as they were.
  if (!file.Load(kIndexFile)) return;
  IndexList.RemoveAll();
  RankList.RemoveAll();
  std::vector<KRankIndex> entries(
      static_cast<size_t>(std::clamp(guideNumber(file, "Main", "List"), 0, kMost)));
  for (size_t i = 0; i < entries.size(); ++i)
    entries[i].ID = static_cast<uint16_t>(guideNumber(file, std::to_string(i), "ID", -1));
  NewIndexArrive(entries, false);
  // Skips the entries that aren't rankings; without one, CurrentIndex ends up null.
  CurrentIndex = IndexList.GetFirst();
  while (CurrentIndex && !CurrentIndex->isRanking()) CurrentIndex = IndexList.GetNext();
  CurrentIndexPos = CurrentIndex ? CurrentIndex->RowIndex : 0;
  RankChanged = true;
}

void RankingStore::NewIndexArrive(std::span<const KRankIndex> entries, bool fromServer) {
  AddIndex(entries, fromServer);
  // Follows AddIndex, since there is one time for each entry of the longer list. The zeros lift
  // the pause that SendGetRankToCore keeps for each ranking.
  RequestTimes.assign(static_cast<size_t>(IndexList.GetCount()), 0);
  StoreNewIndexToTempFile(entries);
}

// The server names a ranking by its id, the file by its row.
void RankingStore::AddIndex(std::span<const KRankIndex> entries, bool fromServer) {
  if (!RankIndexIni.IsSectionExist("Main")) RankIndexIni.Load(kIndexFile);
  for (size_t i = 0; i < entries.size(); ++i) {
    const std::string section = std::to_string(fromServer ? entries[i].ID : i);
    // RowIndex is the count before the entry is added, thus its place in the list.
    IndexList.AddItem({.Appened = entries[i].Appened,
                       .SortFlag = entries[i].SortFlag,
                       .ID = static_cast<uint16_t>(guideNumber(RankIndexIni, section, "ID", -1)),
                       .Name = guideText(RankIndexIni, section, "Name"),
                       .Unit = guideText(RankIndexIni, section, "Unit"),
                       .Node = fromServer ? 1 : guideNumber(RankIndexIni, section, "Node"),
                       .Count = guideNumber(RankIndexIni, section, "Count"),
                       .RowIndex = IndexList.GetCount()});
  }
  IndexChanged = true;
}

// ---- Rows

void RankingStore::choose(KRankIndexNode* ranking) {
  // Both are set before the rows are fetched: AddRank drops rows of a ranking that isn't current,
  // and SendGetRankToCore finds its time by CurrentIndexPos.
  CurrentIndex = ranking;
  CurrentIndexPos = ranking->RowIndex;
  UpdateRankData(ranking->ID);
}

void RankingStore::UpdateRankData(int ranking) {
  constexpr uint32_t kPause = 5;  // seconds
  RankList.RemoveAll();
  RankChanged = true;
  KIniFile file;
  if (file.Load(kTempFile) && LoadRankIni(file, ranking)) return;
  const uint32_t now = worldSeconds();
  // This pause holds across rankings and concerns just those not in the file. After a request at
  // second 100, one at 105 is refused and one at 106 goes on.
  if (LastRequestSecond && now - *LastRequestSecond <= kPause)
    return showBox("Thao tác quá nhanh, thử lại sau vài giây!", "Warring");
  LastRequestSecond = now;
  SendGetRankToCore(ranking);
}

void RankingStore::SendGetRankToCore(int ranking) {
  constexpr uint32_t kPause = 10'000;
  if (static_cast<size_t>(CurrentIndexPos) >= RequestTimes.size()) return;
  uint32_t& last = RequestTimes[static_cast<size_t>(CurrentIndexPos)];
  const uint32_t now = IR_GetCurrentTime();
  // 0 means not asked yet, which is why the time is stored as at least 1. The unsigned difference
  // stays right when the clock wraps round.
  if (last && now - last <= kPause) return;
  last = std::max(now, 1u);
  ask(request::AskRanking{ranking});
}

// Rows of a ranking no longer on view still go to the file, though AddRank leaves them out of the
// list.
void RankingStore::NewRankArrive(int ranking, std::span<const KRankMessage> rows) {
  AddRank(ranking, rows);
  StoreNewDataToTempFile(ranking, rows);
}

void RankingStore::AddRank(int ranking, std::span<const KRankMessage> rows) {
  if (!CurrentIndex || CurrentIndex->ID != ranking) return;
  // GetFirst and GetNext keep their place in the list itself, so this must not be called inside a
  // loop over RankList.
  const auto isShown = [this](const KRankMessage& row) {  // the answer to a second question
    for (const KRankNode* known = RankList.GetFirst(); known; known = RankList.GetNext())
      if (known->Value == row.Value && rawText(known->Text) == rawText(row.Text)) return true;
    return false;
  };
  for (const KRankMessage& row : rows)
    if (row.Text[0] && !isShown(row)) RankList.AddItem(row);
  RankChanged = true;
}

// ---- The file

bool RankingStore::LoadRankIni(const KIniFile& file, int ranking) {
  constexpr int kMost = 1000;
  const std::string section = std::to_string(ranking);
  const int count = guideNumber(file, section, "Count");
  if (count == 0) return false;
  std::vector<KRankMessage> rows(static_cast<size_t>(std::clamp(count, 0, kMost)));
  for (size_t i = 0; i < rows.size(); ++i)
    file.GetStruct(section.c_str(), std::to_string(i + 1).c_str(), &rows[i], sizeof rows[i]);
  AddRank(ranking, rows);
  return true;
}

void RankingStore::StoreNewDataToTempFile(int ranking, std::span<const KRankMessage> rows) {
  KIniFile file;
  file.Load(kTempFile, 1);
  const std::string section = std::to_string(ranking);
  // The new rows follow the old: with a Count of 10, three more become rows 11 to 13 and Count
  // becomes 13.
  int count = guideNumber(file, section, "Count");
  file.WriteInteger(section.c_str(), "Count", count + static_cast<int>(rows.size()));
  for (const KRankMessage& row : rows) storeRank(file, section, ++count, row);
  file.Save(kTempFile);
}

void RankingStore::StoreNewIndexToTempFile(std::span<const KRankIndex> entries) {
  KIniFile file;
  file.Load(kTempFile, 1);
  int count = guideNumber(file, "Index", "Count");
  file.WriteInteger("Index", "Count", count + static_cast<int>(entries.size()));
  for (const KRankIndex& index : entries) storeIndex(file, ++count, index);
  file.Save(kTempFile);
}

// Unlike the two above, this writes over the stored entries from number 1 and sets Count to what
// is held now. An empty list leaves its stored part alone.
void RankingStore::StoreTempIni() {
  KIniFile file;
  file.Load(kTempFile, 1);
  if (IndexList.GetCount()) file.WriteInteger("Index", "Count", IndexList.GetCount());
  int number = 0;
  for (const KRankIndexNode* index = IndexList.GetFirst(); index; index = IndexList.GetNext())
    storeIndex(file, ++number, {index->Appened, index->SortFlag, index->ID});
  if (CurrentIndex && RankList.GetCount()) {
    const std::string section = std::to_string(CurrentIndex->ID);
    file.WriteInteger(section.c_str(), "Count", RankList.GetCount());
    number = 0;
    for (const KRankNode* row = RankList.GetFirst(); row; row = RankList.GetNext())
      storeRank(file, section, ++number, *row);
  }
  file.Save(kTempFile);
}

bool RankingStore::AttachTempFile() {
  KFile file;
  return file.Open(kTempFile) || file.Create(kTempFile);
}

bool RankingStore::RemoveTempFile() {
  // AttachTempFile creates the file if needed, so its absence isn't taken for a failure. Its KFile
  // is gone before the removal.
  return AttachTempFile() && std::remove(diskPath(kTempFile).c_str()) == 0;
}
