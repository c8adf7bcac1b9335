/*
 * Shows the candidates of a guild or family election with their votes, and lets the player sign
 * for one or withdraw. `show` sets the kind, drops the old rows and requests the candidates, which
 * `OnVoteList` collects from one or more messages. `sign` just sends a request; `OnVoteResult`
 * changes the count later. Both handlers redraw from `m_rows`.
 */
#include "gui/windows/social/ZELGuiBallot.h"

#include "engine/scene/Touches.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/windows/social/SmallWindow.h"
#include "model/social/GroupTraits.h"
#include "protocol/Send.h"

using namespace social;

namespace {
constexpr int kZOrder = 9730;
}

ZELGuiBallot* ZELGameGuiManager::AddBallot(int kind) {
  auto* const ballot = openWindow<ZELGuiBallot>({WindowParent::None});
  // A number other than that of `Family` opens the guild election.
  ballot->show(kind == static_cast<int>(GroupKind::Family) ? GroupKind::Family : GroupKind::Guild);
  return ballot;
}

bool ZELGuiBallot::init() {
  if (!Layer::init()) return false;
  Panel& panel = *addModalPanel(*this, {440, 340});
  m_title = kit::addLabel(panel, "Bầu cử", kSmallTitleStyle, {220, 320});
  addCloseCorner(panel, [this] { hide(); });
  m_list = addRowList(panel, {420, 280});
  return true;
}

void ZELGuiBallot::show(GroupKind kind) {
  m_kind = kind;
  m_rows.clear();
  m_title->setText(traitsOf(kind).election);
  send(GroupCandidateList{}, traitsOf(kind).messages.candidates);
  refreshList();
  ZELGameGuiManager::attach(this, {WindowParent::GameScene, kZOrder});
  setVisible(true);
}

void ZELGuiBallot::refreshList() {
  const float width = m_list->size().width;
  kit::refill(*m_list, [&] {
    for (const Row& candidate : m_rows) {
      const std::string& name = candidate.name;
      // The text leaves 168 units free for the buttons, which cover `width - 155` to `width - 85`
      // and `width - 77` to `width - 7`.
      Panel& row = *addListRow(
          *m_list, name + " - Chủ: " + candidate.owner + "  (" + std::to_string(candidate.votes) + " phiếu)",
          "", width - 168);
      // `name` is a reference into `m_rows`, but this capture copies the string, so the button
      // still works after the rows change.
      addPlainButton(row, "Ký tên", {width - 120, kListRowHeight / 2}, {70, 36}, 11, [this, name] {
        sign(name, true);
      })->setName("sign " + name);
      addPlainButton(row, "Rút", {width - 42, kListRowHeight / 2}, {70, 36}, 11, [this, name] {
        sign(name, false);
      })->setName("withdraw " + name);
    }
    if (m_rows.empty()) addListRow(*m_list, kEmptyList, "", width);
  });
}

void ZELGuiBallot::OnVoteList(GroupKind kind, std::span<const GroupCandidate> candidates, bool clear) {
  if (kind != m_kind) return;
  if (clear) m_rows.clear();
  // Tested after the clearing, so it covers a first list and a replaced one, but not a part that
  // is added to rows already shown.
  if (m_rows.empty()) app().touches.markNew(*m_list);  // an impatient press would sign for somebody
  for (const GroupCandidate& candidate : candidates)
    m_rows.push_back({candidate.name.text(), candidate.owner.text(), candidate.votes});
  refreshList();
}

void ZELGuiBallot::OnVoteResult(GroupKind kind, const GroupVote& result) {
  if (kind != m_kind) return;
  const auto row = std::ranges::find(m_rows, result.candidate.text(), &Row::name);
  if (row == m_rows.end()) return;
  if (result.value == GroupVote::kAdded) ++row->votes;
  // The count is unsigned: taking one from 0 would give 4294967295.
  if (result.value == GroupVote::kRemoved && row->votes > 0) --row->votes;
  refreshList();
}

void ZELGuiBallot::sign(const std::string& name, bool support) {
  send(
      GroupVote{.candidate = fixedText<32>(name), .value = support ? GroupVote::kSign : GroupVote::kWithdraw},
      traitsOf(m_kind).messages.vote);
}
