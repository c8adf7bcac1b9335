// The edition's rankings: each row has its place, and a value is written as what it is.
#include <string_view>

#include "core/text/Translate.h"
#include "older/windows/guide/KuiCometoMap.h"
#include "older/windows/guide/RankingPage.h"
#include "older/windows/items/MoneyText.h"
#include "older/world/shell/PlayerTexts.h"
#include "protocol/older/Login.h"

namespace {

// The units in the file of the rankings.
constexpr std::string_view rank_level = "cấp", rank_money = "bạc", rank_gold = "xu", rank_point = "điểm";

// Compares the unit from the rankings with the four known ones and picks the wording. A level of
// 90 becomes the level label, a blank and "90"; points put the number first. An unknown unit is
// written after the number as it stands.
std::string valueText(std::string_view unit, int value) {
  constexpr int kMoney = 0;  // see MoneyDescType
  // For an empty or blank unit the search finds nothing and returns npos. The minimum limits that
  // to the unit's length, so the unit becomes empty and the bare number is returned.
  unit.remove_prefix(std::min(unit.find_first_not_of(' '), unit.size()));
  std::string number = std::to_string(value);
  if (unit == rank_level) return coreText("Label_Level") + " " + number;
  if (unit == rank_money) return moneyText(value, kMoney);
  if (unit == rank_gold) return moneyText(value, coreText("Label_Gold_0"));
  if (unit == rank_point) return number + " " + coreText("Label_Point_0");
  return unit.empty() ? number : number + " " + std::string(unit);
}

// Rebuilds the whole list from m_rankings on each call. Places are counted from 1 in the order of
// the list, not worked out from the values, so equal values still get different places.
class RankingPageVN : public RankingPage {
  void ConstructRankView() override {
    RankListView->clear();
    const KRankIndexNode* const ranking = m_rankings->CurrentIndex;
    KLinkStruct<KRankNode>& rows = m_rankings->RankList;
    int place = 0;
    // The list itself keeps the position that GetNext() moves on from, so nothing inside the loop
    // may walk the same list.
    for (const KRankNode* row = rows.GetFirst(); row; row = rows.GetNext())
      if (ranking->hasColumns())
        addPlace(++place, *row, ranking->Unit);
      else
        addPlainRow(std::string(rawText(row->Text)));
  }

  void addPlace(int place, const KRankNode& rank, const std::string& unit) {
    constexpr engine::Color3B kPlaces[] = {{252, 185, 0}, {3, 169, 244}, {76, 175, 80}};
    constexpr engine::Color3B kName{252, 235, 59};
    Node* const row = newRankRow(50, 255);
    // The test for the first three also guards the array: place 1 reads kPlaces[0], place 3 reads
    // kPlaces[2], and place 4 is white.
    writeIn(row, std::to_string(place), 36, place <= 3 ? kPlaces[place - 1] : kWhite, {34, 25}, 0.5f);
    writeIn(row, translate(std::string(rawText(rank.Text)).c_str()), 20, kName, {74, 33});
    writeIn(row, valueText(unit, rank.Value), 16, kWhite, {74, 11});
  }
};

}  // namespace

GuidePage* makeRankingPageVN(engine::Size size) { return make<RankingPageVN>(size); }
