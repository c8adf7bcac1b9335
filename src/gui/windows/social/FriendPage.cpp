// The friends tab: friends, enemies and blocked players. Its fourth list is in AdoptionPage.cpp.
#include "gui/ZELGameGuiManager.h"
#include "gui/chat/ZELGuiChat.h"
#include "gui/popups/ZELGuiMessageBox.h"
#include "gui/windows/social/SocialParts.h"
#include "gui/windows/social/ZELGuiWorldConn.h"
#include "gui/windows/team/ZELGuiTeam.h"
#include "model/PlayerOptions.h"
#include "model/countries/CCountry.h"
#include "protocol/Properties.h"
#include "protocol/Send.h"
#include "res/tables/ZELTableManager.h"

using namespace social;

namespace {

// In relationRow this colour takes precedence over the presence colours, so a spouse's row looks
// the same online and offline.
constexpr Color3B kSpouseColor{255, 130, 190};

struct RelationList {
  RelationType type;
  const char* removeTitle;
};
// Indexed by the numeric value of FriendSubTab, so the entries must keep the order of that enum
// and of the tab titles in buildFriendContent. The last entry keeps the index in range for the
// adoption tab, which has no relation type of its own.
constexpr RelationList kLists[] = {  // by sub-tab
    {RelationType::Friend, "Xóa hảo hữu"},
    {RelationType::Enemy, "Xóa cừu nhân"},
    {RelationType::Blacklist, "Xóa khỏi sổ đen"},
    {RelationType::None, ""}};

const RelationList& listOf(ZELGuiWorldConn::FriendSubTab tab) { return kLists[static_cast<size_t>(tab)]; }

// An id the country table has no name for is shown as a number, so 7 gives "#7". An id of 0
// without a name gives an empty cell.
std::string countryText(uint32_t id) {
  const std::string name = CCountry::Singleton->nameOf(id);
  return name.empty() && id != 0 ? "#" + std::to_string(id) : name;
}

// The cells must follow the column order set in buildFriendContent. The name has to stay first,
// because the click handler reads it back from the front cell.
kit::TableRow relationRow(const stRelation& relation) {
  const Color3B presence = relation.online ? kOnlineColor : kOfflineColor;
  return {.cells = {relation.name.text(), countryText(relation.countryId), relation.unionName.text(),
                    ZELTableManager::getInstance()->getKnightName(relation.knightScore),
                    getConnGrade(relation.type, relation.intimacy)},
          .color = relation.type == RelationType::Spouse ? kSpouseColor : presence};
}

// Adding, asking and removing all go out as this one message and differ only in `status`. The
// result is that of send(), which sendRelationQuestion uses to choose what it tells the player.
bool sendRelation(RelationStatus status, RelationType type, const std::string& name) {
  return send(stRelationStatusCmd{.name = fixedText<32>(name), .type = type, .status = status});
}

void inviteToTeam(const std::string& name) { ZELGuiTeam::ToAddTeamMember(name, TeamMode::Normal); }

// The chat lies below the social window, which has to make way for it.
void beginPrivateChat(const std::string& name) {
  // The chat is looked up before anything is hidden, so the social window stays open when there is
  // no chat to make way for.
  ZELGameGuiManager& gui = *ZELGameGuiManager::getInstance();
  auto* const chat = gui.window<ZELGuiChat>();
  if (!chat) return;
  gui.AddWorldConn()->hide();
  chat->beginPrivateChat(name);
}

// The request needs the temporary id, not the name. A result of 0 means none was found, and the
// player is told how to get one. Without a connection the method ends silently before the lookup,
// so that advice isn't given for the wrong reason.
void viewPlayer(const std::string& name) {
  if (!isConnected()) return;
  if (const uint32_t tempId = ZELGameGuiManager::resolvePlayerTempID(name))
    send(ViewCharacterRequest{.id = tempId});
  else
    ZELGameGuiManager::tellPlayer(
        "Chưa tra được mã nhân vật của người này. Hãy thử khi họ ở gần, trong tổ đội, hoặc sau khi họ nói "
        "một câu trong khung chat.");
}

}  // namespace

// Builds the page once and leaves the choice of what is visible to setFriendSubTab. That call must
// stay last, since it uses the tab row, both tables and both buttons.
void ZELGuiWorldConn::buildFriendContent() {
  constexpr float kMiddle = kPanelSize.width / 2, kListTop = kTop - 30, kListBottom = kBottom + 72;
  constexpr Size kTabSize{93, 30}, kButtonSize{154, 58};
  Node& page = *(m_friendPage = m_panel->add(make<Node>(), {}, 2));
  // With four tabs 93 wide, 1.5 widths is 139.5, the distance from the middle of the row to the
  // centre of its first tab. Another number of tabs needs another factor. The callback casts the
  // tab's index straight to FriendSubTab, so titles and enum must stay in step.
  m_friendSubTabs =
      page.add(kit::TabRow::create({"Hảo Hữu", "Cừu Nhân", "Sổ Đen", "Nhận Nuôi"}, tabStyle(kTabSize),
                                   [this](int tab) { setFriendSubTab(static_cast<FriendSubTab>(tab)); }),
               {kMiddle - 1.5f * kTabSize.width, kTop - kTabSize.height / 2}, 2);

  makeHeaderBar(page, "", {kLeftX, kListTop}, kPageWidth, 0);
  // Both tables fill the same rectangle, and setFriendSubTab shows one of them at a time. The
  // alignment is set here so that callers give just a title and a width, and the widths of each
  // list add up to 1.
  const auto addList = [&](const char* name, std::vector<kit::Column> columns) {
    for (kit::Column& column : columns) column.align = Align::Center;
    kit::TableStyle style = tableStyle(kHeaderBarHeight, 34, 14.5f);
    style.header.size = 15.5f;
    kit::Table* const list =
        kit::Table::create({kPageWidth, kListTop - kListBottom}, std::move(columns), style);
    list->setName(name);
    return page.add(list, {kLeftX, kListBottom}, 1);
  };
  m_relationList = addList("relations", {{"Nhân Vật", 0.22f},
                                         {"Quốc Gia", 0.16f},
                                         {"Bang Hội", 0.22f},
                                         {"Chức Quan", 0.2f},
                                         {"Độ Thân Thiết", 0.2f}});
  m_relationList->setEmptyText("Chưa có ai trong danh sách");
  // The name is copied out of the row because the menu outlives the click and the rows may be
  // replaced meanwhile. The type is looked up by name, not taken from the sub-tab, so a removal
  // carries the relation's own type.
  whenRowClicked(*m_relationList, [this](size_t row) {
    const std::string name = m_relationList->rows()[row].cells.front().text;
    showRelationMenu(name, ties().GetRelationType(name));
  });
  m_adoptList = addList(
      "waitingPets", {{"Chủ Nhân Bảo Bối", 0.34f}, {"Loại Bảo Bối", 0.33f}, {"Thời Hạn Nhận Nuôi", 0.33f}});
  // Row n stands for entry n of m_waitingPets, counted from 0, so the table has to be filled in
  // the order of that container.
  whenRowClicked(*m_adoptList, [](size_t row) {
    showAdoptMenu(std::next(ties().m_waitingPets.begin(), static_cast<ptrdiff_t>(row))->first);
  });

  // Each button lies 0.55 of its width from the middle: 84.7 for a width of 154. The centres are
  // thus 169.4 apart, which leaves a gap of 15.4.
  const Vec2 center{kMiddle, kBottom + 33}, aside{0.55f * kButtonSize.width, 0};
  m_friendAddButton = makeButton(page, "Thêm", center - aside, kButtonSize, 15, [this] { addToOpenList(); });
  m_friendDeleteButton =
      makeButton(page, "Xóa", center + aside, kButtonSize, 15, [this] { removeFromOpenList(); });
  setFriendSubTab(FriendSubTab::Friends);
}

// Stores the new tab before anything is redrawn, because refreshRelationList reads m_friendSubTab
// to choose the relations.
void ZELGuiWorldConn::setFriendSubTab(FriendSubTab tab) {
  const bool adopting = tab == FriendSubTab::Adopt;
  m_friendSubTab = tab;
  m_friendSubTabs->select(static_cast<int>(tab));
  m_relationList->setVisible(!adopting);
  m_adoptList->setVisible(adopting);
  // Enemies can't be added by hand, so the button goes away there. On the adoption tab the same
  // button reloads the list, hence the changed title, and addToOpenList makes the matching choice.
  m_friendAddButton->setVisible(tab != FriendSubTab::Enemies);
  m_friendAddButton->title()->setText(adopting ? "Làm Mới" : "Thêm");
  m_friendDeleteButton->setVisible(!adopting);
  if (adopting) {
    // The adoption list is asked for anew at each visit, while the other lists are drawn from the
    // relations already held.
    requestWaitingPets();
  } else {
    refreshRelationList();
    m_relationList->scrollTo(0);
  }
}

// Works on the window that showing() returns and not on `this`, so message handlers can call it
// whatever is open. With another tab in front nothing is drawn, and setFriendSubTab draws the list
// when a sub-tab is chosen.
void ZELGuiWorldConn::refreshRelationList() {
  const ZELGuiWorldConn* const window = showing(TabType::Friend);
  if (!window || window->m_friendSubTab == FriendSubTab::Adopt) return;
  std::vector<kit::TableRow> rows;
  for (const stRelation* relation : listedRelations(ties().m_relations, listOf(window->m_friendSubTab).type))
    rows.push_back(relationRow(*relation));
  window->m_relationList->setRows(std::move(rows));
}

// The entries run after this method has returned, so they hold copies of the name and type.
// Enemies and blocked players are removed at once, friends only after a confirmation.
void ZELGuiWorldConn::showRelationMenu(const std::string& name, RelationType type) {
  const auto remove = [name, type] { sendRelationRemove(type, name); };
  if (m_friendSubTab != FriendSubTab::Friends) return WorldConnPopupMenu::show(name, {{"Xóa", remove}});
  const auto askToRemove = [name, remove] {
    askToConfirm("Xóa " + name + " khỏi danh sách hảo hữu?", remove);
  };
  WorldConnPopupMenu::show(name, {{"Mời tổ đội", [name] { inviteToTeam(name); }},
                                  {"Chat riêng", [name] { beginPrivateChat(name); }},
                                  {"Thông tin", [name] { viewPlayer(name); }},
                                  {"Xóa", askToRemove}});
}

// A friendship needs the other side's consent and goes out as a question, whereas blocking takes
// effect as a plain add. Both prompts propose the selected player's name, which may be empty.
void ZELGuiWorldConn::addToOpenList() {
  switch (m_friendSubTab) {
    case FriendSubTab::Friends:
      promptName("Mời kết bạn", selectedPlayerName(),
                 [](const std::string& name) { sendRelationQuestion(RelationType::Friend, name); });
      break;
    case FriendSubTab::Blacklist:
      promptName("Thêm vào sổ đen", selectedPlayerName(),
                 [](const std::string& name) { sendRelationAdd(RelationType::Blacklist, name); });
      break;
    case FriendSubTab::Adopt: requestWaitingPets(); break;
    case FriendSubTab::Enemies: break;
  }
}

// The type is copied into the handler, so the removal still applies to the list that was open when
// the prompt appeared.
void ZELGuiWorldConn::removeFromOpenList() {
  const RelationList& list = listOf(m_friendSubTab);
  promptName(list.removeTitle, "",
             [type = list.type](const std::string& name) { sendRelationRemove(type, name); });
}

void ZELGuiWorldConn::sendRelationAdd(RelationType type, const std::string& name) {
  sendRelation(RelationStatus::Add, type, name);
}

// The waiting line appears only if the question was really sent; otherwise a toast reports the
// missing connection.
void ZELGuiWorldConn::sendRelationQuestion(RelationType type, const std::string& name) {
  if (!sendRelation(RelationStatus::Ask, type, name))
    return ZELGameGuiManager::showToast("Chưa kết nối máy chủ!");
  ZELGameGuiManager::tellPlayer("Đang chờ đối phương chấp nhận lời mời kết bạn!");
}

void ZELGuiWorldConn::sendRelationRemove(RelationType type, const std::string& name) {
  sendRelation(RelationStatus::Remove, type, name);
}

// The message replaces the whole list, so relations it doesn't name disappear, and a count of 0
// empties it. Entries are keyed by name, and of two with the same name the later one stays.
void ZELGuiWorldConn::OnRelationList(const stSendRelationListCmd& list, const Message& message) {
  ties().m_relations.clear();
  for (const stRelation& relation : message.list<stRelation>(sizeof list, list.count))
    ties().m_relations[relation.name.text()] = relation;
  refreshRelationList();
}

// A question or a refusal changes no relation and returns early. The other states alter
// m_relations and then reach the redraw at the end.
void ZELGuiWorldConn::OnRelationStatus(const stRelationStatusCmd& record) {
  const std::string name = record.name.text();
  const bool isProposal = record.type == RelationType::Spouse;
  switch (record.status) {
    case RelationStatus::Ask:
      // The option covers friend invitations only; a marriage proposal is still put to the player.
      if (!isProposal && option::kRejectFriends.get()) {
        // The reply is the received record with another status, so name and type go back as they
        // came.
        stRelationStatusCmd refusal = record;
        refusal.status = RelationStatus::Refuse;
        send(refusal);
        return;
      }
      askToAgree(isProposal ? "[" + name + "] cầu hôn với bạn. Đồng ý?"
                            : "Bạn được [" + name + "] mời kết bạn. Đồng ý?",
                 [reply = record](bool agreed) mutable {
                   // The answer comes after the handler has returned, so the lambda owns a copy of
                   // the record. It is mutable because it writes the status into that copy.
                   reply.status = agreed ? RelationStatus::Accept : RelationStatus::Refuse;
                   send(reply);
                 });
      return;
    case RelationStatus::Refuse:
      ZELGameGuiManager::tellPlayer(isProposal ? name + " từ chối lời cầu hôn của bạn."
                                               : "Đối phương từ chối lời mời kết bạn với " + name + ".");
      return;
    case RelationStatus::Remove: ties().m_relations.erase(name); break;
    default: applyRelationStatus(ties().m_relations, record); break;
  }
  refreshRelationList();
}
