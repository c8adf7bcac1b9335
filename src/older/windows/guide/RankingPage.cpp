/*
 * Shows the list of rankings in groups and the rows of the chosen one, both taken from a
 * RankingStore. The store and the click handlers raise IndexChanged or RankChanged; update sees
 * the flags and rebuilds the list concerned. setRankings must follow init, as it draws into the
 * lists that init makes. Entries are known by RowIndex, their place in IndexList, which m_open
 * uses as its index and m_rows holds for each row on view.
 */
#include "older/windows/guide/RankingPage.h"

#include <algorithm>
#include <utility>

#include "core/text/EncodedText.h"
#include "core/text/Translate.h"
#include "older/windows/guide/KuiCometoMap.h"
#include "protocol/older/Login.h"

namespace {

constexpr struct {
  Vec2 at;
  Size size;
} kRankings{{20, 26}, {240, 333}}, kRows{{270, 26}, {350, 333}};
constexpr float kGroupHeight = 32, kRankingHeight = 25;
constexpr Color4B kListGround{0, 30, 19, 50};

}  // namespace

bool RankingPage::init(Size size) {
  setSize(size);
  const kit::RowStyle look{.height = kGroupHeight, .gap = 2, .even = rowColor()};
  IndexListView = add(
      kit::SelectableList::create(kRankings.size, look, [this](int row) { selectedMainListItemEvent(row); }),
      kRankings.at);
  RankListView = add(ListView::create(kRows.size), kRows.at);
  for (ListView* const list : {static_cast<ListView*>(IndexListView.get()), RankListView.get()})
    list->setFill(kListGround);
  RankListView->setGap(2);
  startUpdates();
  return true;
}

// A new page has to draw what the store already holds, so both flags are raised whether or not
// something changed.
void RankingPage::setRankings(RankingStore& rankings) {
  m_rankings = &rankings;
  rankings.IndexChanged = rankings.RankChanged = true;
  m_open.assign(static_cast<size_t>(rankings.IndexList.GetCount()), false);
  if (const KRankIndexNode* const shown = rankings.CurrentIndex) {
    if (rankings.RankList.GetCount() == 0) rankings.SendGetRankToCore(shown->ID);
    // Goes back to the nearest group above: with groups at 0 and 4, entry 6 opens group 4.
    int group = shown->RowIndex;
    while (group > 0 && !rankings.IndexList.GetItem(group)->isGroup()) --group;
    m_open[static_cast<size_t>(group)] = true;
  }
  update(0);
}

void RankingPage::update(float) {
  if (!m_rankings) return;
  // The flag is cleared before the rebuild, so a change raised during it isn't lost but handled
  // next time.
  if (std::exchange(m_rankings->IndexChanged, false)) ConstructIndexView();
  if (std::exchange(m_rankings->RankChanged, false)) ConstructRankView();
}

// ---- The list of rankings

void RankingPage::ConstructIndexView() {
  KLinkStruct<KRankIndexNode>& entries = m_rankings->IndexList;
  // How far the list is scrolled down from its top. The offset counts from the bottom and would
  // mean another place once rows come or go. With 333 in view of 500, an offset of -167 gives 0
  // and -100 gives 67.
  const float belowTop =
      IndexListView->offset() - IndexListView->size().height + IndexListView->inner().size().height;
  IndexListView->clearRows();
  m_rows.clear();
  m_open.resize(static_cast<size_t>(entries.GetCount()));
  // A group holds the `Count` entries below it; others are off the list, unless there is no group at all.
  int openUntil = entries.GetCount();
  for (int i = 0; const KRankIndexNode* const entry = entries.GetItem(i); ++i)
    if (entry->isGroup()) openUntil = 0;
  // An open group at 2 with a Count of 3 sets openUntil to 6, so 3, 4 and 5 are shown; closed, it
  // sets 2 and they are left out. The clamp keeps the sum from overflowing on a wild Count.
  for (int i = 0; const KRankIndexNode* const entry = entries.GetItem(i); ++i) {
    if (entry->isGroup())
      openUntil =
          m_open[static_cast<size_t>(i)] ? i + 1 + std::clamp(entry->Count, 0, entries.GetCount()) : i;
    if (entry->isGroup() || i < openUntil) addIndexRow(*entry);
  }
  IndexListView->toTop();
  IndexListView->setOffset(IndexListView->offset() + belowTop);
  const int first = std::exchange(m_opened, -1) + 1;
  const auto row = std::ranges::find(m_rows, first);
  if (first > 0 && row != m_rows.end())
    IndexListView->scrollTo(*IndexListView->row(static_cast<int>(row - m_rows.begin())));
}

void RankingPage::addIndexRow(const KRankIndexNode& entry) {
  engine::Panel* const row = IndexListView->addRow();
  if (entry.isGroup()) {
    writeIn(row, (m_open[static_cast<size_t>(entry.RowIndex)] ? "− " : "+ ") + entry.Name, 16, kYellow,
            {12, row->size().height / 2});
  } else {
    row->setSize({row->size().width, kRankingHeight});
    writeIn(row, entry.Name, 14, kWhite, {28, kRankingHeight / 2});
  }
  addRowPicture(*row);
  // Before push_back, m_rows.size() is the index of the row just added.
  if (&entry == m_rankings->CurrentIndex) IndexListView->select(static_cast<int>(m_rows.size()));
  m_rows.push_back(entry.RowIndex);
}

// A click on a closed group opens it beside those already open; a click on an open one, or on one
// without entries, closes them all.
void RankingPage::selectedMainListItemEvent(int row) {
  KRankIndexNode* const entry = m_rankings->IndexList.GetItem(m_rows[static_cast<size_t>(row)]);
  if (!entry || entry->ID == KRankIndexNode::kInert) return;
  if (entry->isRanking()) return m_rankings->choose(entry);
  const auto at = static_cast<size_t>(entry->RowIndex);
  if (m_open[at] || entry->Count < 1) return removeitems();
  m_open[at] = true;
  m_opened = entry->RowIndex;
  // The rebuild waits for update, so the clicked row isn't removed within its own handler.
  m_rankings->IndexChanged = true;
}

void RankingPage::removeitems() {
  m_open.assign(m_open.size(), false);
  m_rankings->IndexChanged = true;
}

// ---- The rows of one

void RankingPage::ConstructRankView() {
  RankListView->clear();
  const KRankIndexNode* const ranking = m_rankings->CurrentIndex;
  KLinkStruct<KRankNode>& rows = m_rankings->RankList;
  for (const KRankNode* row = rows.GetFirst(); row; row = rows.GetNext()) {
    std::string line(rawText(row->Text));
    if (ranking->hasColumns()) line += '\t';
    if (ranking->Appened) line += std::to_string(row->Value) + ranking->Unit;
    addPlainRow(line);
  }
}

Node* RankingPage::newRankRow(float height, uint8_t opacity) {
  constexpr char kPicture[] = "ui/btn_sel.png";
  const bool hasPicture = app().pictures.picture(kPicture);
  Node* const row = LayerColor::create(hasPicture ? Color4B{0, 0, 0, 0} : kPlainRow);
  row->setSize({RankListView->size().width, height});
  if (hasPicture) {
    Sprite* const ground = row->add(Sprite::create(kPicture), {});
    ground->setAnchor({});
    ground->setSlices(true);
    ground->setSize(row->size());
    ground->setOpacity(opacity);
  }
  RankListView->append(row);
  return row;
}

void RankingPage::writeIn(Node* row, const std::string& text, float size, engine::Color3B color, Vec2 at,
                          float across) {
  Label* const label = row->add(Label::create(text, style(size, color)), at);
  label->setAnchor({across, 0.5f});
}

void RankingPage::addPlainRow(const std::string& text) {
  const std::string line = TDrawOutString(text, kRankColumn, 12);
  Node* const row = newRankRow(30);
  // TDrawOutString changes nothing before the tab, so its place in `text` holds for `line` too.
  // Without a tab both places become the line's length and the right side is empty.
  const size_t gap = std::min(text.find('\t'), line.size());
  const size_t rest = std::min(line.find_first_not_of("\t ", gap), line.size());
  writeIn(row, translate(line.substr(0, gap).c_str()), 14, kWhite, {16, row->size().height / 2});
  writeIn(row, translate(line.substr(rest).c_str()), 14, kWhite,
          {row->size().width - 16, row->size().height / 2}, 1);
}

std::string TDrawOutString(std::string line, int column, int fontSize) {
  const int length = static_cast<int>(line.size());
  const int tab = TFindSpecialCtrlInEncodedText(line.c_str(), length, 0, '\t');
  int width = 0;
  TGetEncodedTextLineCount(line.c_str(), length, 0, width, fontSize);
  // A text 50 wide gets 55 - 50 + 1 = 6 blanks for its tab. A tab at the very start is left alone.
  if (tab > 0 && width < column)
    line.replace(static_cast<size_t>(tab), 1, static_cast<size_t>(column - width + 1), ' ');
  return line;
}

GuidePage* makeRankingPage(engine::Size size) { return make<RankingPage>(size); }
