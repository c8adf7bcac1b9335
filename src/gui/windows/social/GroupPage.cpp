// The page of the guild tab and the family tab, with its two menus.
#include "gui/ZELGameGuiManager.h"
#include "gui/chat/ZELGuiChat.h"
#include "gui/popups/ZELGuiMessageBox.h"
#include "gui/windows/social/SocialParts.h"
#include "gui/windows/social/ZELGuiApplyConn.h"
#include "gui/windows/social/ZELGuiWorldConn.h"
#include "model/social/GroupTraits.h"
#include "protocol/GuildDonation.h"
#include "protocol/Send.h"
#include "res/sprites/ZELPakManager.h"

using namespace social;

namespace {

// Used twice: as a share of the table's width in memberColumns and as a length in memberRow, so
// column and icon stay matched.
constexpr float kIconColumn = 30;
// Position of the name among the cells of memberRow. The click handler finds the member through
// it, so it must move along with the column.
constexpr size_t kNameCell = 2;
constexpr int kOnlineIcons = 41, kOfflineIcons = 43;  // sprite groups of "interfaces"

std::vector<kit::Column> memberColumns() {
  // The five text columns share what the icon leaves. Their factors 0.16, 0.22, 0.22, 0.18 and
  // 0.22 add up to 1, so with the icon the table is exactly filled.
  constexpr float kIcon = kIconColumn / kRightWidth, kText = 1 - kIcon;
  return {{"", kIcon},
          {"Gia Tộc", 0.16f * kText, Align::Center},
          {"Nhân Vật", 0.22f * kText, Align::Center},
          {"Danh Hiệu", 0.22f * kText, Align::Center},
          {"Chức Quan", 0.18f * kText, Align::Center},
          {"Độ Cống Hiến", 0.22f * kText, Align::Center}};
}

// The first cell stays empty because the icon is drawn over it by `decorate`. The family column
// shows each member's own family in a guild, and the group's name for everyone in a family.
kit::TableRow memberRow(const Group& group, const GroupMember& member) {
  const auto addIcon = [icons = member.online ? kOnlineIcons : kOfflineIcons,
                        frame = member.iconId](Panel& row) {
    // Without a sprite the row simply has no icon. The sprite is scaled to a width of 26, two less
    // than the column on either side: one 52 wide gets a scale of 0.5. The lower bound of 1
    // prevents a division by zero.
    if (Sprite* const icon = row.add(ZELPakManager::getInstance()->createSprite({"interfaces", icons, frame}),
                                     {kIconColumn / 2, row.size().height / 2}, 1))
      icon->setScale((kIconColumn - 4) / std::max(icon->size().width, 1.f));
  };
  return {.cells = {"", group.kind == GroupKind::Guild ? member.family : group.info.name, member.name,
                    member.title, group.rankLabel(member.name), std::to_string(member.contribution)},
          .color = member.online ? kOnlineColor : kOfflineColor,
          .decorate = addIcon};
}

bool leadsGroup(GroupKind kind) {
  return kind == GroupKind::Guild ? ZELGuiWorldConn::isMainPlayerUnionMaster()
                                  : ZELGuiWorldConn::isMainPlayerSeptMaster();
}

// A leader can only disband the group, with the same request. An election may make the player one, or no
// longer one, while the question is open. Then it is asked anew.
void askToLeave(GroupKind kind) {
  const bool disbands = leadsGroup(kind);
  const std::string question = disbands ? "Bạn thực sự muốn giải tán " : "Bạn thực sự muốn rời ";
  askToConfirm(question + traitsOf(kind).noun + "?", [kind, disbands] {
    // For example, a leader who is voted out before confirming has `disbands` true but no longer
    // leads. Nothing is sent, and the next question speaks of leaving.
    if (leadsGroup(kind) == disbands)
      send(GroupSignal{}, traitsOf(kind).messages.leave);
    else
      askToLeave(kind);
  });
}

// For an answer that comes as a line in the chat, which the social window would cover.
void switchToChat() {
  ZELGameGuiManager& gui = *ZELGameGuiManager::getInstance();
  gui.AddWorldConn()->hide();
  gui.showChatPanel(true);
  if (auto* const chat = gui.window<ZELGuiChat>()) chat->showChannel(ChatType::All);
}

void askForDonation() {
  // An amount that can't be given as a number here brings a toast, and 0 sends nothing. The prompt
  // closes in each case, since promptText doesn't wait for a verdict from its handler.
  promptText("Quyên góp bao nhiêu Bạc?", [](const std::string& text) {
    const std::optional<uint32_t> amount = donationAmount(text);
    if (!amount)
      ZELGameGuiManager::showToast("Số bạc quá lớn!");
    else if (*amount > 0)
      send(GuildDonation{.amount = *amount});
  });
}

}  // namespace

// One page serves both tabs, so the callbacks ask shownKind() when clicked instead of fixing a
// kind now. It holds two views, one for players without a group and one for members, and
// refreshCurrentTabUI shows one and fills in its texts.
void ZELGuiWorldConn::buildGroupContent() {
  constexpr float kMiddle = kPanelSize.width / 2, kListBottom = 138, kButtonY = 95;
  m_unionSeptPage = m_panel->add(make<Node>(), {}, 2);

  Node& empty = *(m_noGroupView = m_unionSeptPage->add(make<Node>(), {}));
  m_noGroupLabel = kit::addTextArea(empty, "", {.size = 15, .color = {220, 220, 220}},
                                    {kMiddle, kTop * 0.62f}, {kPanelSize.width - 80, 80});
  m_noGroupLabel->setName("lblEmptyText");
  makeButton(empty, "Tạo", {kMiddle, kTop * 0.42f}, {220, 44}, 16, [this] { requestFounding(shownKind()); });
  makeButton(empty, "Tìm & Gia nhập", {kMiddle, kTop * 0.26f}, {220, 44}, 16,
             [this] { ZELGameGuiManager::getInstance()->AddApplyConn()->setActiveTab(shownKind()); });

  Node& view = *(m_groupView = m_unionSeptPage->add(make<Node>(), {}));
  makeHeaderBar(view, "Thông Tin", {kLeftX, kTop}, kLeftWidth, 15);
  // The block reaches from kTop - 230 up to kTop - 40, so it starts 40 below the top of its header
  // bar and ends 10 above the next bar. The notice block below keeps the same distance of 40.
  m_groupInfoLabel =
      addTextBlock(view, {kLeftX, kTop - 230, kLeftWidth, 190}, {.size = 15.5f, .color = {235, 225, 200}});
  makeHeaderBar(view, "Công Cáo", {kLeftX, kTop - 240}, kLeftWidth, 15);
  m_groupNoteLabel = addTextBlock(view, {kLeftX, kBottom, kLeftWidth, kTop - 280 - kBottom},
                                  {.size = 16.5f, .color = kNoteColor});
  // The label reacts to everybody's click; editGroupNote turns away those who may not change the
  // notice.
  m_groupNoteLabel->whenClicked([this] { editGroupNote(shownKind()); });

  makeHeaderBar(view, "", {kRightX, kTop}, kRightWidth, 13);
  m_memberList = view.add(kit::Table::create({kRightWidth, kTop - kListBottom}, memberColumns(),
                                             tableStyle(kHeaderBarHeight, 36, 15.5f)),
                          {kRightX, kListBottom}, 1);
  m_memberList->setName("members");
  m_memberList->setEmptyText("Chưa có thành viên nào khác");
  // The rows come from membersBeside, so a row number says nothing about the place in `members`,
  // and the member is found by name. If that name has left the group meanwhile, no menu opens.
  whenRowClicked(*m_memberList, [this](size_t row) {
    const Group& shown = group(shownKind());
    const auto member = shown.members.find(m_memberList->rows()[row].cells[kNameCell].text);
    if (member != shown.members.end()) showMemberMenu(shown.kind, member->first, member->second.headsFamily);
  });
  const Size size{kRightWidth * 0.48f, 46};
  makeButton(view, "Thao Tác", {kRightX + kRightWidth * 0.26f, kButtonY}, size, 15,
             [this] { showSettingsMenu(); });
  makeButton(view, "Rời / Giải Tán", {kRightX + kRightWidth * 0.74f, kButtonY}, size, 15,
             [this] { askToLeave(shownKind()); });
}

// Redraws only if the tab of this kind is in front. The message handlers change the stored group
// first and then call this, so nothing is lost when the tab is hidden.
void ZELGuiWorldConn::refreshGroupUI(GroupKind kind) {
  if (ZELGuiWorldConn* const window = showing(kind == GroupKind::Guild ? TabType::Union : TabType::Sept))
    window->refreshCurrentTabUI();
}

// Without a group only the empty view gets its text; the labels and the table of the other view
// keep their old content while hidden.
void ZELGuiWorldConn::refreshCurrentTabUI() {
  const GroupKind kind = shownKind();
  const Group& shown = group(kind);
  m_noGroupView->setVisible(!shown.joined());
  m_groupView->setVisible(shown.joined());
  if (!shown.joined()) {
    m_noGroupLabel->setText(traitsOf(kind).noGroup);
    return;
  }
  m_groupInfoLabel->setText(shown.infoText());
  m_groupNoteLabel->setText(shown.noteText(mainPlayerName()));
  refreshMemberList();
}

// The player is left out of the rows, so a group with no one else in it shows the table's empty
// text.
void ZELGuiWorldConn::refreshMemberList() {
  const Group& shown = group(shownKind());
  std::vector<kit::TableRow> rows;
  for (const GroupMember* member : shown.membersBeside(mainPlayerName()))
    rows.push_back(memberRow(shown, *member));
  m_memberList->setRows(std::move(rows));
}

// The right is checked here because a click on the notice comes without any check. The board
// starts with the present notice and closes only if sendNote succeeds.
void ZELGuiWorldConn::editGroupNote(GroupKind kind) {
  const Group& edited = group(kind);
  if (!edited.allows(mainPlayerName(), GuildPower::Notice)) return;
  const GroupTraits& traits = traitsOf(kind);
  promptBoard({traits.noun, traits.noteTitle, "Nhập nội dung công cáo...", edited.info.note},
              [kind](const std::string& text) { return sendNote(kind, text); });
}

// The kind is read once, when the menu opens, and copied into the entries. Switching tabs
// afterwards can't turn a guild action into a family one.
void ZELGuiWorldConn::showSettingsMenu() {
  using Entry = WorldConnPopupMenu::Entry;
  const GroupKind kind = shownKind();
  const Group& shown = group(kind);
  const GroupTraits& traits = traitsOf(kind);
  const std::string player = mainPlayerName();

  const auto invite = [kind] {
    promptName(traitsOf(kind).invitePrompt, selectedPlayerName(),
               [kind](const std::string& name) { sendInvite(kind, name); });
  };
  // Returns the action for one menu entry: false asks for the ranking within the country, true for
  // that of the world. It keeps just the message id and the flag. If sending fails, the social
  // window stays open, since no answer will appear in the chat.
  const auto askForRanking = [id = traits.messages.rankingRequest](bool world) {
    return [=] {
      if (send(GuildRankingRequest{.value = world}, id)) switchToChat();
    };
  };
  // The third entry depends on the kind: a donation for a guild, experience for a family. The last
  // entry's caption is chosen now, but askToLeave checks the leadership again for its own
  // question.
  WorldConnPopupMenu::show(
      traits.caption,
      {{"Mời thành viên", invite},
       {"Đặt công cáo", [this, kind] { editGroupNote(kind); }, shown.allows(player, GuildPower::Notice)},
       kind == GroupKind::Guild ? Entry{"Quyên góp quỹ", askForDonation}
                                : Entry{"Nhận kinh nghiệm gia tộc", [] { send(FamilyExperienceRequest{}); }},
       {"Xếp hạng quốc gia", askForRanking(false)},
       {"Xếp hạng thế giới", askForRanking(true)},
       {"Bầu cử", [kind] { ZELGameGuiManager::getInstance()->AddBallot(static_cast<int>(kind)); }},
       {shown.isLedBy(player) ? "Giải tán" : "Rời khỏi", [kind] { askToLeave(kind); }}});
}

// `isSeptHead` matters only for the entry about rights; the other two depend on what the player
// may do.
void ZELGuiWorldConn::showMemberMenu(GroupKind kind, const std::string& name, bool isSeptHead) {
  const Group& shown = group(kind);
  const std::string player = mainPlayerName();
  // The ids and the name are held by value, so the nested handlers can copy them and run long
  // after this method has returned.
  const GroupMessages ids = traitsOf(kind).messages;
  const FixedText<32> member = fixedText<32>(name);

  // promptName accepts no blank text, so a title can be replaced this way but not emptied.
  const auto retitle = [=] {
    promptName("Danh hiệu mới cho " + name, "", [=](const std::string& title) {
      send(GroupMemberTitle{.name = member, .title = fixedText<32>(title)}, ids.title);
    });
  };
  const auto expel = [=] {
    askToConfirm("Khai trừ " + name + " khỏi " + traitsOf(kind).noun + "?",
                 [=] { send(GroupName{.name = member}, ids.expel); });
  };
  std::vector<WorldConnPopupMenu::Entry> entries{
      {"Khai trừ", expel, shown.allows(player, GuildPower::Expel)},
      {"Đổi danh hiệu", retitle, shown.allows(player, GuildPower::Retitle)}};
  // Only the guild's leader may set rights, and only for a member who heads a family. The entry
  // just asks for the present rights; OnUnionMemberPowerRespond passes the reply to the dialog.
  if (kind == GroupKind::Guild)
    entries.push_back({"Phân quyền",
                       [=] { send(stUnionMemberPower{.memberName = member, .op = stUnionMemberPower::Ask}); },
                       shown.isLedBy(player) && isSeptHead});
  WorldConnPopupMenu::show(name, entries);
}
