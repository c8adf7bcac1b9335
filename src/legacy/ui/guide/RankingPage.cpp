// The rankings of the server: their list on the left, groups that open, and the best on the right.
#include <algorithm>

#include "core/text/Translate.h"
#include "gui/kit/SelectableList.h"
#include "legacy/ui/guide/KuiCometoMap.h"
#include "legacy/ui/guide/RankingStore.h"

namespace {

constexpr engine::Color3B kFirst{252, 185, 0}, kSecond{3, 169, 244}, kThird{76, 175, 80}, kName{252, 235, 59};

// Keeps the rankings in its own store. Choosing a row on the left shows the rows already stored
// and asks the store to update them; the answer comes in through rankingArrived(), which draws
// them again.
class RankingPage : public GuidePage {
 public:
  bool init(Size size) {
    setSize(size);
    kit::RowStyle look{.height = 32, .gap = 2, .even = {40, 32, 24, 200}};
    look.text = style(15);
    const float height = size.height - 90;
    m_index = add(
        kit::SelectableList::create({230, height}, look, [this](int row) { selectedMainListItemEvent(row); }),
        {24, 20});
    m_ranks = add(ListView::create({size.width - 290, height}), {266, 20});
    m_ranks->setGap(2);
    // Needs both lists in place, as it may show the first ranking at once.
    ConstructIndexView();
    return true;
  }

  void rankingArrived(int ranking, const KRankMessage* rows, int count) override {
    m_store.NewRankArrive(ranking, rows, count);
    // Rows for another ranking are only stored. The test for -1 comes first because shown() uses
    // m_shown as an index.
    if (m_shown >= 0 && shown().id == ranking) ConstructRankView();
  }

 private:
  const KRankIndexNode& shown() const { return m_store.rankings()[static_cast<size_t>(m_shown)]; }

  void ConstructIndexView() {
    m_index->clearRows();
    m_rows.clear();
    const auto& rankings = m_store.rankings();
    for (size_t i = 0; i < rankings.size(); ++i) {
      const KRankIndexNode& ranking = rankings[i];
      const bool isGroup = ranking.id == KRankIndexNode::kGroup;
      addIndexRow(i, isGroup ? (m_open == static_cast<int>(i) ? "− " : "+ ") : "  ");
      // Steps over the members of a closed group, which follow it in the store: a group at 2 with
      // a count of 3 goes on at 6. A negative count skips nothing.
      if (isGroup && m_open != static_cast<int>(i)) i += static_cast<size_t>(std::max(0, ranking.count));
    }
    // Happens only until a ranking has been shown, so opening a group later does not change the
    // right side. Row 0 is ranking 0 here, as nothing can be skipped before it.
    if (m_shown < 0 && !rankings.empty() && isRanking(rankings[0])) {
      show(0);
      m_store.SendGetRankToCore(rankings[0].id);
    }
  }
  static bool isRanking(const KRankIndexNode& row) {
    return row.id != KRankIndexNode::kGroup && row.id != KRankIndexNode::kInert;
  }
  // Adds to the list and to m_rows together; a click is resolved by position, so the two must stay
  // in step.
  void addIndexRow(size_t ranking, const char* mark) {
    m_index->addRow(mark + m_store.rankings()[ranking].name);
    m_rows.push_back(ranking);
  }

  void selectedMainListItemEvent(int row) {
    if (row < 0 || row >= static_cast<int>(m_rows.size())) return;
    const size_t at = m_rows[static_cast<size_t>(row)];
    const KRankIndexNode& ranking = m_store.rankings()[at];
    if (ranking.id == KRankIndexNode::kGroup) {
      // Choosing the open group closes it, and choosing another replaces it, so one group at most
      // is open.
      m_open = m_open == static_cast<int>(at) ? -1 : static_cast<int>(at);
      return ConstructIndexView();
    }
    if (!isRanking(ranking)) return;
    show(row);
    m_store.UpdateRankData(ranking.id);
  }
  // The row must be within m_rows and be a ranking, not a group; both callers check this.
  void show(int row) {
    m_shown = static_cast<int>(m_rows[static_cast<size_t>(row)]);
    m_index->select(row);
    ConstructRankView();
  }

  // Draws everything anew from the store. Places count from 1 in the store's order, and plain rows
  // have none.
  void ConstructRankView() {
    m_ranks->clear();
    int place = 0;
    for (const KRankMessage& rank : m_store.rowsOf(shown().id))
      if (shown().isPlain)
        addPlainRow(rank);
      else
        addRow(++place, rank);
  }

  Node* newRow(float height) {
    auto* const row = LayerColor::create({40, 32, 24, 200});
    row->setSize({m_ranks->size().width, height});
    m_ranks->append(row);
    return row;
  }
  static void writeIn(Node* row, const std::string& text, float size, engine::Color3B color, float x,
                      float across) {
    Label* const label = row->add(Label::create(text, style(size, color)), {x, row->size().height / 2});
    label->setAnchor({across, 0.5f});
  }

  void addRow(int place, const KRankMessage& rank) {
    constexpr engine::Color3B kPlaces[] = {kFirst, kSecond, kThird};
    Node* const row = newRow(44);
    // The test also keeps the index within kPlaces: place 3 takes the last colour, place 4 is
    // white.
    writeIn(row, std::to_string(place), 26, place <= 3 ? kPlaces[place - 1] : kWhite, 30, 0.5f);
    writeIn(row, translate(rank.text.c_str()), 17, kName, 64, 0);
    writeIn(row, rankValueText(shown(), rank.value), 14, kWhite, row->size().width - 16, 1);
  }
  void addPlainRow(const KRankMessage& rank) {  // what follows a tab stands at the right
    Node* const row = newRow(30);
    // Without a tab, find() gives npos and the minimum is the whole length, so all the text stands
    // at the left and the right part is left out.
    const size_t tab = std::min(rank.text.find('\t'), rank.text.size());
    writeIn(row, translate(rank.text.substr(0, tab).c_str()), 14, kText, 16, 0);
    if (tab < rank.text.size())
      writeIn(row, translate(rank.text.substr(tab + 1).c_str()), 14, kText, row->size().width - 16, 1);
  }

  RankingStore m_store;
  // Indexes into the store's rankings. They differ from the row numbers once a closed group hides
  // its members.
  std::vector<size_t> m_rows;  // the ranking of each row
  int m_open = -1;             // the group that is open
  int m_shown = -1;            // the ranking whose rows are on the right
  WeakPtr<kit::SelectableList> m_index;
  WeakPtr<ListView> m_ranks;
};

}  // namespace

GuidePage* makeRankingPage(Size size) { return make<RankingPage>(size); }
