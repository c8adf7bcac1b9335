#pragma once
// The rankings of the guide. All rows that the server sends while the guide is open are kept in a file, so
// that each ranking is asked for once.
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "core/memory/KLinkStruct.h"
#include "core/settings/KIniFile.h"
#include "older/world/shell/NoticeRecords.h"

struct KRankIndexNode {  // a ranking, or a group of rankings
  static constexpr int kGroup = 65535, kInert = 0;
  uint8_t Appened = 1, SortFlag = 1;  // see KRankIndex
  uint16_t ID = kGroup;
  std::string Name, Unit;
  int Node = 0;
  int Count = 0;     // of a group: the entries behind it that belong to it
  int RowIndex = 0;  // in the list

  bool isGroup() const { return ID == kGroup; }
  bool isRanking() const { return ID != kGroup && ID != kInert; }
  bool hasColumns() const { return Appened || SortFlag; }
};
using KRankNode = KRankMessage;

class RankingStore {
 public:
  RankingStore() { RemoveTempFile(); }
  ~RankingStore() { RemoveTempFile(); }

  void ArrangeDefaultData();  // reads the list of rankings anew
  void NewIndexArrive(std::span<const KRankIndex>, bool fromServer);
  void NewRankArrive(int ranking, std::span<const KRankMessage>);

  void choose(KRankIndexNode*);         // shows its rows, known ones or those that the server sends
  void UpdateRankData(int ranking);     // warns a player who asks the server too often
  void SendGetRankToCore(int ranking);  // asks for each ranking at most every 10 seconds, without a word

  KLinkStruct<KRankIndexNode> IndexList;
  KLinkStruct<KRankNode> RankList;                 // the rows of `CurrentIndex`
  KRankIndexNode* CurrentIndex = nullptr;          // in `IndexList`
  bool IndexChanged = false, RankChanged = false;  // cleared by who shows the lists

  // Nothing calls this.
  void StoreTempIni();  // writes what is shown into the file

 private:
  void AddIndex(std::span<const KRankIndex>, bool fromServer);
  void AddRank(int ranking, std::span<const KRankMessage>);
  static void StoreNewIndexToTempFile(std::span<const KRankIndex>);
  static void StoreNewDataToTempFile(int ranking, std::span<const KRankMessage>);
  bool LoadRankIni(const KIniFile&, int ranking);
  static bool AttachTempFile();  // false: it can't be created
  static bool RemoveTempFile();

  KIniFile RankIndexIni;
  int CurrentIndexPos = 0;             // of `CurrentIndex` in the list
  std::vector<uint32_t> RequestTimes;  // for each entry, in milliseconds; 0: never
  std::optional<uint32_t> LastRequestSecond;
};
