#pragma once
#include "gui/kit/SelectableList.h"
#include "older/windows/guide/GuidePage.h"
#include "older/windows/guide/RankingStore.h"

// The rankings of the server: on the left their list, in groups that open, and the rows of one on the right.
class RankingPage : public GuidePage {
 public:
  bool init(Size);
  void setRankings(RankingStore&) override;
  void update(float) override;

 protected:
  virtual void ConstructRankView();
  Node* newRankRow(float height, uint8_t opacity = 50);  // of its ground
  void addPlainRow(const std::string& line);             // what follows a tab stands at the right
  static void writeIn(Node* row, const std::string& text, float size, engine::Color3B, Vec2 at,
                      float across = 0);

  RankingStore* m_rankings = nullptr;
  WeakPtr<ListView> RankListView;

 private:
  void ConstructIndexView();
  void addIndexRow(const KRankIndexNode&);
  void selectedMainListItemEvent(int row);
  void removeitems();  // closes all groups

  std::vector<int> m_rows;   // which entry each row of the list shows
  std::vector<bool> m_open;  // for each entry
  int m_opened = -1;         // the group that is to be shown with its first ranking
  WeakPtr<kit::SelectableList> IndexListView;
};

// Puts blanks in place of the line's first tab, so that it is `column` half-width letters wide. A line that
// is too wide stays as it is.
std::string TDrawOutString(std::string line, int column, int fontSize);
constexpr int kRankColumn = 55;
