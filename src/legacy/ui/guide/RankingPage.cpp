// The rankings of the server: their list on the left, groups that open, and the first ten on the right.
#include "core/text/Translate.h"
#include "gui/kit/SelectableList.h"
#include "legacy/ui/guide/KuiCometoMap.h"
#include "world/shell/ClientValues.h"

namespace {

constexpr engine::Color3B kFirst{252, 185, 0}, kSecond{3, 169, 244}, kThird{76, 175, 80}, kName{252, 235, 59};

class RankingPage : public GuidePage {
 public:
  bool init(Size size) {
    setSize(size);
    const engine::TextStyle text{.size = 15, .color = {252, 235, 200}, .font = _language_FontPath};
    kit::RowStyle style{.height = 32, .gap = 2, .even = {40, 32, 24, 200}};
    style.text = text;
    const float height = size.height - 90;
    m_index = add(kit::SelectableList::create({230, height}, style,
                                              [this](int row) { selectedMainListItemEvent(row); }),
                  {24, 20});
    m_ranks = add(ListView::create({size.width - 290, height}), {266, 20});
    m_ranks->setGap(2);
    ConstructIndexView();
    return true;
  }

  void rankingArrived(int ranking, const KRankMessage* rows, int count) override {
    m_store.NewRankArrive(ranking, rows, count);
    if (m_shown && m_shown->id == ranking) ConstructRankView();
  }

 private:
  void ConstructIndexView() {
    m_index->clearRows();
    m_rows.clear();
    const auto& rankings = m_store.rankings();
    for (size_t i = 0; i < rankings.size(); ++i) {
      const KRankIndexNode& ranking = rankings[i];
      const bool isGroup = ranking.id == KRankIndexNode::kGroup;
      addIndexRow(i, isGroup ? (m_open == static_cast<int>(i) ? "− " : "+ ") : "  ");
      if (isGroup && m_open != static_cast<int>(i)) i += static_cast<size_t>(std::max(0, ranking.count));
    }
    if (!m_shown && !rankings.empty() && rankings[0].id != KRankIndexNode::kGroup)
      selectedMainListItemEvent(0);
  }
  void addIndexRow(size_t ranking, const char* mark) {
    m_index->addRow(mark + translate(m_store.rankings()[ranking].name.c_str()));
    m_rows.push_back(ranking);
  }

  void selectedMainListItemEvent(int row) {
    if (row < 0 || row >= static_cast<int>(m_rows.size())) return;
    const size_t at = m_rows[static_cast<size_t>(row)];
    const KRankIndexNode& ranking = m_store.rankings()[at];
    if (ranking.id == KRankIndexNode::kGroup) {
      m_open = m_open == static_cast<int>(at) ? -1 : static_cast<int>(at);
      return ConstructIndexView();
    }
    if (ranking.id == KRankIndexNode::kInert) return;
    m_shown = &ranking;
    m_index->select(row);
    ConstructRankView();
    m_store.UpdateRankData(ranking.id);
  }

  void ConstructRankView() {
    constexpr engine::Color3B kPlaces[] = {kFirst, kSecond, kThird};
    m_ranks->clear();
    int place = 0;
    for (const KRankMessage& rank : m_store.rowsOf(m_shown->id)) {
      const engine::Color3B color = place < 3 ? kPlaces[place] : kWhite;
      auto* const row = LayerColor::create({40, 32, 24, 200});
      row->setSize({m_ranks->size().width, 44});
      const auto write = [row](const std::string& text, float size, engine::Color3B tone, Vec2 at,
                               float across) {
        Label* const label =
            row->add(Label::create(text, {.size = size, .color = tone, .font = _language_FontPath}), at);
        label->setAnchor({across, 0.5f});
      };
      write(std::to_string(++place), 26, color, {30, 22}, 0.5f);
      write(translate(rank.text.c_str()), 17, kName, {64, 22}, 0);
      write(rankValueText(*m_shown, rank.value), 14, kWhite, {m_ranks->size().width - 16, 22}, 1);
      m_ranks->append(row);
    }
  }

  RankingStore m_store;
  std::vector<size_t> m_rows;  // the ranking of each row
  int m_open = -1;             // the group that is open
  const KRankIndexNode* m_shown = nullptr;
  WeakPtr<kit::SelectableList> m_index;
  WeakPtr<ListView> m_ranks;
};

}  // namespace

GuidePage* makeRankingPage(Size size) { return make<RankingPage>(size); }
