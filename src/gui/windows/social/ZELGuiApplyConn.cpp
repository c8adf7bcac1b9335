/*
 * Lets the player apply to a guild or family, in a modal window with one tab for each kind. `show`
 * empties both tabs and requests both directories, so a reply may come for the tab that isn't
 * open. `OnGroupList` therefore stores it under its own kind and redraws only if that tab is
 * shown. Both tabs share one list widget, which `refreshList` rebuilds from the open tab's rows.
 */
#include "gui/windows/social/ZELGuiApplyConn.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/windows/social/SmallWindow.h"
#include "gui/windows/social/SocialParts.h"
#include "model/social/GroupTraits.h"
#include "protocol/Send.h"

using namespace social;

namespace {
constexpr int kZOrder = 9720;
constexpr GroupKind kKinds[] = {GroupKind::Guild, GroupKind::Family};
}  // namespace

ZELGuiApplyConn* ZELGameGuiManager::AddApplyConn() {
  auto* const applications = openWindow<ZELGuiApplyConn>({WindowParent::None});
  applications->show();
  return applications;
}

bool ZELGuiApplyConn::init() {
  if (!Layer::init()) return false;
  Panel& panel = *addModalPanel(*this, {460, 340});
  constexpr Size kTabSize{201, 34};  // both fit beside the close button
  // The first tab's centre is 10 + 201 / 2 = 110.5 and the second's is 110.5 + 205 = 315.5. Their
  // right end is at 416 of 460.
  Vec2 center{10 + kTabSize.width / 2, 317};
  for (const GroupKind kind : kKinds) {
    tab(kind).button = addPlainButton(panel, traitsOf(kind).caption, center, kTabSize, 15,
                                      [this, kind] { setActiveTab(kind); });
    center.x += kTabSize.width + 4;
  }
  addCloseCorner(panel, [this] { hide(); });
  m_list = addRowList(panel, {440, 276});
  return true;
}

void ZELGuiApplyConn::show() {
  for (const GroupKind kind : kKinds) {
    send(GroupDirectory{}, traitsOf(kind).messages.directory);
    tab(kind).rows.clear();
  }
  setActiveTab(GroupKind::Guild);
  ZELGameGuiManager::attach(this, {WindowParent::GameScene, kZOrder});
  setVisible(true);
}

void ZELGuiApplyConn::setActiveTab(GroupKind active) {
  m_activeTab = active;
  for (const GroupKind kind : kKinds)
    tab(kind).button->title()->setStyle(
        {.size = 15, .color = kind == active ? kOpenTabColor : kClosedTabColor});
  refreshList();
}

void ZELGuiApplyConn::refreshList() {
  const float width = m_list->size().width;
  m_list->removeChildren();
  for (const Row& entry : tab(m_activeTab).rows) {
    Panel& row =
        *addListRow(*m_list, entry.name + "  (Chủ: " + entry.leader + ")", entry.description, width - 100);
    // The button keeps its own copy of the name, because the next reply from the server may
    // replace the rows.
    addPlainButton(row, "Gia nhập", {width - 46, kListRowHeight / 2}, {80, 36}, 12,
                   [this, name = entry.name] { requestJoin(name); })
        ->setName("join " + entry.name);
  }
  if (tab(m_activeTab).rows.empty()) addListRow(*m_list, kEmptyList, "", width);
}

void ZELGuiApplyConn::OnGroupList(GroupKind kind, const GroupDirectory& list, const Message& message) {
  std::vector<Row>& rows = tab(kind).rows;
  // A directory may come in several messages: one with `append` set extends the rows, and one
  // without it starts them afresh.
  if (!list.append) rows.clear();
  for (const auto& entry : message.list<GroupDirectory::Entry>(sizeof list, list.count))
    rows.push_back({entry.name.text(), entry.leader.text(), entry.description.text()});
  if (kind == m_activeTab) refreshList();
}

void ZELGuiApplyConn::requestJoin(const std::string& name) {
  if (name.empty()) return;
  if (send(GroupApplication{.name = fixedText<32>(name)}, traitsOf(m_activeTab).messages.application))
    ZELGameGuiManager::tellPlayer("Đã gửi đơn xin gia nhập " + name + ".");
  // The window closes even if nothing was sent; only the confirmation depends on `send`.
  hide();
}
