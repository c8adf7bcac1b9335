/*
 * Shows one guild's facts, members and announcement, and turns presses into requests. Data comes
 * back later: ask() sends a request, and the Update methods fill the window when they are called
 * with the answer. RefeshTongInfo begins the round by asking for facts and rights. UpdateInfo
 * stores the facts in m_guild and, for the player's own guild, asks for members; UpdateMemberList
 * then asks for page after page until one isn't full. Many methods compare m_guild.name with the
 * player's guild, since another guild may be in view. LoadTongFunc runs again when facts, rights,
 * members or the choice change, because the buttons depend on all of them.
 */
#include "older/windows/vn/guild/KuiTongInfoVN.h"

#include "core/UiSound.h"
#include "core/files/Paths.h"
#include "core/text/Translate.h"
#include "older/windows/kit/AmountBox.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/SprFrame.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/windows/vn/guild/GuildBoxes.h"
#include "older/windows/vn/guild/KuiTongListVN.h"
#include "older/windows/vn/guild/KuiTongPowerVN.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/GuildRequests.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Records.h"

namespace {

using request::AskGuild;

constexpr engine::Color3B kText{254, 244, 157}, kTitle{163, 245, 255};
constexpr int kBoxZ = 8;

using namespace panelSize;
constexpr float kColumn = 164;  // in which captions and values are centered
// A width above 0 centers the text in that width; with 0 the text keeps its own size and begins at
// its place.
struct Row {                    // places are lower left corners
  const char* key;
  PanelPlace caption, value;
  float width = kColumn;
};
// The order matters: UpdateInfo writes its seven values to rows 0 to 6 by index, and m_values has
// one label for each of these nine rows.
constexpr Row kRows[] = {{"TONG_NAME", {12, 501}, {203, 501}},
                         {"TONG_FIGURE_MASTER", {12, 478}, {203, 478}},
                         {"TONG_CAMP", {12, 455}, {203, 455}},
                         {"Label_Level_1", {12, 432}, {203, 432}},
                         {"Guild_Members", {12, 409}, {203, 409}},
                         {"Guild_Money_Credit", {12, 386}, {203, 386}},
                         {"Guild_Money_Reserve", {12, 363}, {203, 363}},
                         {"Guild_Self_Money", {20, 172}, {182, 172}, 0},
                         {"Guild_Self_Money_Week", {20, 144}, {182, 144}, 0}};
// Counted from 0, so it comes right after the rows that UpdateInfo fills from the facts.
constexpr size_t kOwnPayments = 7;  // the row that only the list of payments fills
// The title stands over the list's second column: its middle is 575 + 164 / 2 = 657, and the
// column's is 381 + 277 = 658.
constexpr PanelPlace kListTitle{575, 522}, kList{381, 134}, kNews{12, 278}, kFirstRole{4, 102},
    kLowerKeys{407, 19};
constexpr Size kListSize{373, 386};
constexpr char kUnavailable[] = "Việc này không làm được ở đây. Hãy hỏi người quản lý bang hội.";
// The news is anchored at half its height, so at most it reaches from 278 - 75 = 203 to 278 + 75 =
// 353, between the rows at 172 and 363.
constexpr float kNewsWidth = 360, kNewsHeight = 150, kLowerKeyGap = 130;
constexpr float kNameColumn = 92, kTitleColumn = 277;  // their middles in a row of the list

KPlayerTong& guild() { return Player[1].m_cTong; }

// Camps are numbered from 1 to 3; 0 and anything out of range give an empty text, so the array is
// never read beyond its end.
std::string campName(int camp) {
  constexpr const char* kCamps[] = {"", "Guild_Justice", "Guild_Evil", "Guild_Balance"};
  return camp >= 1 && camp <= 3 ? coreText(kCamps[camp]) : "";
}

// Orders that aren't named here, kByRank among them, fall through to the caption for ranks.
std::string listTitle(int search) {
  if (search == AskGuild::ByOnline) return "Online/Offline";
  const char* const key = search == AskGuild::ByPoints  ? "Guild_Self_Money"
                          : search == AskGuild::ByLevel ? "Label_Level"
                                                        : "TONG_ROLE";
  return coreText(key);
}

}  // namespace

// Row by row, six in each. Those without a handler only say so.
const KuiTongInfoVN::RoleButton KuiTongInfoVN::kRoles[] = {
    {GuildRole::HandOver, "master", &KuiTongInfoVN::UseMasterCallback},
    {GuildRole::Kick, "kick", &KuiTongInfoVN::UseKickCallback},
    {GuildRole::Appoint, "appoint", &KuiTongInfoVN::UseChangeCallback},
    {GuildRole::TitleMen, "renboy", &KuiTongInfoVN::UseRenBoyCallback},
    {GuildRole::TitleWomen, "rengirl", &KuiTongInfoVN::UseRenGirlCallback},
    {GuildRole::TitleMember, "renmy", &KuiTongInfoVN::UseRenMyCallback},
    {GuildRole::ChangeCamp, "switchside", &KuiTongInfoVN::UseChangeCamCallback},
    {GuildRole::CreateMap, "createmap"},
    {GuildRole::DeclareWar, "decwar"},
    {GuildRole::GrandOfficer, "daithan"},
    {GuildRole::Dismiss, "dismiss"},
    {GuildRole::PayIn, "savemoney", &KuiTongInfoVN::SaveMoneyCallback},
    {GuildRole::TakeOut, "getmoney", &KuiTongInfoVN::GetMoneyCallback},
    {GuildRole::Leave, "betray", &KuiTongInfoVN::TongBetrayCallback},
    {GuildRole::Rights, "giverole", &KuiTongInfoVN::DecentralizeCallback},
    {GuildRole::Announcement, "diary", &KuiTongInfoVN::TongDiaryCallback},
    {GuildRole::Sort, "search", &KuiTongInfoVN::TongSearchCallback},
    {GuildRole::Online, "onoff", &KuiTongInfoVN::OnOffCallback}};

// Without the panel's picture it gives up before any child is made. The window isn't modal, so the
// list of guilds can be used beside it.
bool KuiTongInfoVN::init() {
  if (!OlderDialog::init({.panel = "\\ui\\tong\\bg.spr", .at = {W / 2 + 12, H / 2}, .modal = false}))
    return false;
  addDialogData();
  return true;
}

void KuiTongInfoVN::addDialogData() {
  const auto addLine = [this](const std::string& text, PanelPlace at, float width) {
    Label* const label = addText(text, at, 14, kText);
    label->setAnchor({0, 0});
    if (width > 0) label->setArea({width, 0}, engine::Align::Center);
    return label;
  };
  // The values show a dash until the first facts arrive.
  for (size_t i = 0; i < std::size(kRows); ++i) {
    addLine(coreText(kRows[i].key), kRows[i].caption, kRows[i].width);
    m_values[i] = addLine("-", kRows[i].value, kRows[i].width);
  }
  m_title = addLine(coreText("TONG_ROLE"), kListTitle, kColumn);
  m_title->setStyle({.size = 16, .color = kTitle, .outline = 2, .font = _language_FontPath});
  kit::RowStyle style{.height = 22, .even = {0, 0, 0, 0}, .selected = {120, 80, 20, 200}};
  style.text = {.size = 14, .color = kText, .font = _language_FontPath};
  // The list reports a row's number, which selectedMainListItemEvent uses as an index into
  // m_members.
  m_list = panel().add(
      make<kit::SelectableList>(kListSize, style, [this](int row) { selectedMainListItemEvent(row); }),
      kList.on(panel().size()), 1);
  m_announcement = panel().add(RichText::create(kNewsWidth), kNews.on(panel().size()), 1);
  m_announcement->setAnchor({0, 0.5f});
  addLowerKeys();
  // This has to come last: for a player without a guild it goes straight to ClearInfo, which
  // writes to the labels, the list and the announcement made above.
  RefeshTongInfo();
}

// A key whose picture is missing is left out of `keys`, so lineUp places only those that exist.
void KuiTongInfoVN::addLowerKeys() {
  Node* const row = panel().add(make<Node>(), kLowerKeys.on(panel().size()), 1);
  std::vector<Node*> keys;
  const auto add = [&](const char* picture, const char* name, std::function<void()> pressed) {
    Button* const key = addButton(picture, {}, std::move(pressed));
    if (!key) return;
    key->setName(name);
    row->addChild(key);
    keys.push_back(key);
  };
  add("\\ui\\tong\\btnentermap.spr", "enter map", [] { tellPlayer(kUnavailable); });
  add("\\ui\\common\\btn_close_4_1.spr", "close", [this] { buttonCallBackFunc(); });
  add("\\ui\\tong\\btntonglist.spr", "guilds", [this] { OpenListCallBackFunc(); });
  engine::lineUp(keys, false, kLowerKeyGap);
}

// Places the buttons from the upper left, six across. Entry 7 of the table, for instance, has
// column 1 and row 1, and so stands at 4 + 125 = 129 and 102 - 30 = 72.
void KuiTongInfoVN::addRoles() {
  constexpr int kAcross = 6;
  constexpr float kPitchX = 125, kPitchY = 30;
  for (int i = 0; i < static_cast<int>(std::size(kRoles)); ++i) {
    const RoleButton& one = kRoles[i];
    const int column = i % kAcross, row = i / kAcross;
    PanelPlace at = kFirstRole;
    at.x = at.x + kPitchX * static_cast<float>(column);
    at.y = at.y - kPitchY * static_cast<float>(row);
    // The reference to the entry may outlive this loop because kRoles is static. While a box is
    // open, buttons with a handler do nothing, which keeps m_box to a single box.
    const auto press = [this, &one] {
      if (!one.pressed)
        tellPlayer(kUnavailable);
      else if (!m_box)
        (this->*one.pressed)();
    };
    Button* const button =
        addButton(textf("\\ui\\tong\\button\\%s.spr", one.name), at, press, {.pressed = 1, .disabled = 1});
    if (!button) continue;
    button->setAnchor({0, 0});
    button->setName(one.name);
    // Stored by role and not by place in the table, so kRoles can be reordered for the layout
    // without disturbing LoadTongFunc.
    m_roles[static_cast<size_t>(one.role)] = button;
  }
  LoadTongFunc();
}

// Looks the member up by name because row numbers change whenever the list is filled anew. It
// gives null when nobody is chosen or the page with that name hasn't come yet. The pointer leads
// into m_members, so don't keep it past a change of that vector.
const KTongMemberItem* KuiTongInfoVN::selected() const {
  const auto found = std::ranges::find(m_members, m_chosen, &KTongMemberItem::name);
  return found == m_members.end() ? nullptr : &*found;
}
// The number is computed from the name as received, not from its translation.
uint32_t KuiTongInfoVN::guildId() const { return g_FileName2Id(m_guild.name.c_str()); }

// Gathers what rolesOf needs to decide on each button. A figure of -1 stands for no guild or
// nobody selected, so that it can't be mistaken for a figure of 0.
void KuiTongInfoVN::LoadTongFunc() {
  const bool isOwn = guild().IsInTong() && m_guild.name == guild().GetTongName();
  const GuildRoles roles = rolesOf({.ownFigure = guild().IsInTong() ? guild().m_nFigure : -1,
                                    .rights = m_rights,
                                    .selectedFigure = selected() ? selected()->figure : -1,
                                    .isOwnGuild = isOwn});
  // Buttons whose picture was missing have no entry and are passed over.
  for (size_t role = 0; role < roles.size(); ++role)
    if (m_roles[role]) m_roles[role]->setEnabled(roles[role]);
}

// ---- What the server says

void KuiTongInfoVN::UpdateInfo(const KClientTongInfo& info) {
  // Stored first, since UpdateTongAnnounce, LoadTongFunc and askNextPage below all read m_guild.
  m_guild = info;
  // The three counts leave out one person, who is added here: 30 members, 4 managers and 2
  // directors make 37.
  const int members = info.members + info.managers + info.directors + 1;
  const std::string values[] = {translate(info.name.c_str()),
                                translate(info.master.c_str()),
                                campName(info.camp),
                                std::to_string(info.level),
                                std::to_string(members),
                                std::to_string(info.money),
                                "-"};
  for (size_t i = 0; i < std::size(values); ++i) m_values[i]->setText(values[i]);
  if (m_search != AskGuild::ByPoints) m_values[kOwnPayments]->setText("-");  // he may have paid again
  // Another guild's facts empty the announcement, because the text shown before belongs to the
  // player's own guild.
  const bool isOwn = guild().IsInTong() && info.name == guild().GetTongName();
  if (!isOwn) UpdateTongAnnounce("");
  LoadTongFunc();
  // The wish for ranks is used up by the first facts that arrive. Until then the old order stays
  // in force, so its pages are still accepted.
  if (std::exchange(m_wantsRanks, false)) m_search = kByRank;
  // By rank the reading begins with the managers (0), in other orders with the first page of
  // members (1). Members are asked for only in the player's own guild.
  m_page = m_search == kByRank ? 0 : 1;
  if (isOwn) askNextPage();
}

// By rank the list comes in three parts: leaders, then one page of managers, then pages of
// members. The other orders consist of member pages only. Each part that is accepted asks for the
// next one, so m_page has to be right before askNextPage is called.
void KuiTongInfoVN::UpdateMemberList(const KTongList& list, std::span<const KTongMemberItem> members,
                                     int search) {
  enum Page { kMembers = 0, kManagers = 1, kLeaders = 2 };
  // The leaders begin a list by rank. What follows them is late if another list has come in between.
  if (search == kByRank && search != m_search && list.kind != kLeaders) return;
  // Only a list by rank tells its part in `kind`; in any other order the page is treated as
  // members.
  const int page = search == kByRank ? list.kind : static_cast<int>(kMembers);
  if (search == kByRank && page == kMembers && m_page == 0) return;  // late: the managers come first
  const bool continues = m_awaitsMore && search == m_search;         // servers may number each page 0
  m_search = search;
  m_title->setText(listTitle(search));
  // Leaders clear the list without condition. In another order a page numbered 0 does so, unless
  // it is the continuation that askNextPage asked for.
  const bool isFresh = page == kLeaders || (search != kByRank && list.value == 0 && !continues);
  if (isFresh) {
    m_members.clear();
    m_list->clearRows();
    if (search != kByRank) m_page = 1;
  }
  // The first page of managers moves m_page from 0 to 1 and asks for the members. A repeated page
  // of managers finds m_page at 1 and doesn't ask again.
  if (page == kManagers && m_page == 0 && m_guild.name == guild().GetTongName()) {
    m_page = 1;
    askNextPage();
  }
  const engine::TextStyle text{.size = 14, .color = kText, .font = _language_FontPath};
  // Compared with the size after the loop to tell whether the page brought anyone new.
  const size_t before = m_members.size();
  for (const KTongMemberItem& member : members) {
    // In the order by points the title holds the amount paid, so the player's own entry also fills
    // the row of payments. It stands before the check for duplicates, so a page that comes twice
    // still renews the amount.
    if (search == AskGuild::ByPoints && Player[1].hasNpc() && member.name == Player[1].npc().m_Name)
      m_values[kOwnPayments]->setText(member.title);
    // Two changes of the guild in quick succession bring each page twice.
    if (std::ranges::find(m_members, member.name, &KTongMemberItem::name) != m_members.end()) continue;
    // m_members and the list's rows grow together, so row n shows m_members[n]. The selection
    // below and selectedMainListItemEvent rely on that.
    m_members.push_back(member);
    engine::Panel* const row = m_list->addRow();
    const float middle = row->size().height / 2;
    row->add(Label::create(translate(member.name.c_str()), text), {kNameColumn, middle});
    row->add(Label::create(translate(member.title.c_str()), text), {kTitleColumn, middle});
    if (member.name == m_chosen) m_list->select(static_cast<int>(m_members.size()) - 1);
  }
  LoadTongFunc();
  // A page without a new name ends the reading; otherwise a server that repeats its last full page
  // would be asked forever.
  if (page != kMembers || m_members.size() == before) return;
  ++m_page;
  // Of two orders chosen quickly, only the second one is read to its end.
  const bool isWanted = search == kByRank || search == m_asked;
  // A full page may have a successor, a shorter one can't. With 45 members the pages hold 20, 20
  // and 5, and the third ends it; with 40 the third is empty and ends it above.
  if (isWanted && members.size() == kPageSize && m_guild.name == guild().GetTongName()) askNextPage();
}

// Pages 0 and 1 both begin at entry 0, the former among the managers and the latter among the
// members. Page 3 begins at (3 - 1) * 20 = 40 and ends at 60.
void KuiTongInfoVN::askNextPage() {
  // True from the second page on, so that UpdateMemberList adds the answer to the list instead of
  // clearing it.
  m_awaitsMore = m_page > 1;
  const int from = std::max(0, m_page - 1) * kPageSize;
  const bool isByRank = m_search == kByRank;
  ask(AskGuild{.what = !isByRank ? AskGuild::SortedMembers
                       : m_page  ? AskGuild::Members
                                 : AskGuild::Managers,
               .guild = guildId(),
               .from = from,
               .to = from + kPageSize,
               .order = isByRank ? 0 : m_search});
}

// The order in view, m_search, stays as it is until the answer comes. Resetting m_awaitsMore makes
// that answer begin the list anew, even if a later page of the same order was still expected.
void KuiTongInfoVN::askSorted(int order) {
  m_asked = order;
  m_awaitsMore = false;
  ask(AskGuild{.what = AskGuild::SortedMembers, .guild = guildId(), .to = kPageSize, .order = order});
}

void KuiTongInfoVN::UpdateTongAnnounce(const std::string& text) {
  // A text that arrives while another guild is in view is dropped. An empty one passes, since
  // UpdateInfo uses it to clear the announcement.
  if (!text.empty() && !m_guild.name.empty() && m_guild.name != guild().GetTongName()) return;  // the own one
  m_news = text;
  m_announcement->clear();
  AddMarkedText(*m_announcement, text, {.color = {255, 255, 0}, .size = 14, .outlined = false});
  // The larger of the two heights keeps short texts at scale 1; a text 300 high is scaled by 150 /
  // 300 = 0.5.
  const float height = std::max(m_announcement->size().height, kNewsHeight);
  m_announcement->setScale(kNewsHeight / height);  // many lines would cover the rows above and below
}

void KuiTongInfoVN::UpdatePlayerPower(const Rights& rights) {
  m_rights = rights;
  LoadTongFunc();
}

// The answer is of use only while the box of rights is open; with another box or none the cast
// gives null and the rights are dropped.
void KuiTongInfoVN::UpdateMemberPower(const Rights& rights) {
  if (auto* const box = dynamic_cast<KuiTongPowerVN*>(m_box.get())) box->UpdateMemberPower(rights);
}

void KuiTongInfoVN::ClearInfo() {
  // Emptied before the announcement is set below, because UpdateTongAnnounce would refuse the text
  // while a guild's name is still stored.
  m_guild = {};
  m_ownGuild.clear();
  m_rights = {};
  for (const auto& value : m_values) value->setText("");
  m_members.clear();
  m_chosen.clear();
  m_list->clearRows();
  UpdateTongAnnounce(coreText("MSG_TONG_GUIDE_TALK"));  // he has no guild
  for (const auto& role : m_roles)
    if (role) role->setEnabled(false);
}

// Safe to call repeatedly: the role buttons are made at the first call that finds the player in a
// guild, and later calls only ask again.
void KuiTongInfoVN::RefeshTongInfo() {
  if (!guild().IsInTong()) return ClearInfo();
  if (!m_roles[0]) addRoles();
  const std::string own = guild().GetTongName();
  // A changed name drops the guild in view, so the window turns to the new one. ClearInfo empties
  // m_ownGuild, so joining the same guild again counts as a change too.
  if (std::exchange(m_ownGuild, own) != own) m_guild = {};  // he has just joined it
  const bool showsOwn = m_guild.name.empty() || m_guild.name == own;
  ask(AskGuild{.guild = showsOwn ? 0 : guildId()});  // by its number, the server answers as to a stranger
  ask(AskGuild{
      .what = AskGuild::Rights, .guild = g_FileName2Id(own.c_str()), .member = Player[1].npc().m_Name});
}

void KuiTongInfoVN::UpdateGuildList(std::span<const KTongMemberItem> guilds) {
  if (auto* const list = dynamic_cast<KuiTongListVN*>(m_guilds.get())) list->UpdateMemberList(guilds);
}

// ---- What the player does

void KuiTongInfoVN::selectedMainListItemEvent(int row) {
  // Members of another guild can't be chosen, which keeps m_chosen a name from the player's own.
  if (row < 0 || row >= static_cast<int>(m_members.size()) || m_guild.name != guild().GetTongName()) return;
  m_chosen = m_members[static_cast<size_t>(row)].name;
  LoadTongFunc();
}

// Takes the result of a `create` directly, so null is expected and leaves everything as it was.
// Nothing here resets m_box later: it has to become empty by itself when the box is gone.
void KuiTongInfoVN::openBox(Node* box) {
  if (!box) return;
  addChild(box, kBoxZ);
  m_box = box;
}

void KuiTongInfoVN::OpenListCallBackFunc() {
  if (m_guilds || m_box) return;
  Node* const list = KuiTongListVN::create();
  if (!list) return;
  // One layer below the boxes, so a box opened while the list is up covers it.
  addChild(list, kBoxZ - 1);
  m_guilds = list;
}

// One box serves both directions, and takesOut picks the title and the request. An empty answer
// sends nothing.
void KuiTongInfoVN::askAmount(bool takesOut) {
  openBox(AmountBox::create({.title = (takesOut ? "Rút quỹ: " : "Góp quỹ: ") + coreText("InputMoney"),
                             .maxLength = 10,
                             .text = "1"},
                            [takesOut](const AmountBox::Answer& answer) {
                              if (answer) ask(request::MoveGuildMoney{takesOut, answer->number()});
                            }));
}

void KuiTongInfoVN::SaveMoneyCallback() { askAmount(false); }
void KuiTongInfoVN::GetMoneyCallback() { askAmount(true); }

// Like the other handlers that concern one member, it checks selected() again when pressed and
// opens nothing if there is nobody.
void KuiTongInfoVN::UseMasterCallback() {
  if (const auto* member = selected())
    openBox(KuiTongMemberChangeVN::create(KuiTongMemberChangeVN::HandOver, *member));
}
void KuiTongInfoVN::UseKickCallback() {
  if (const auto* member = selected())
    openBox(KuiTongMemberChangeVN::create(KuiTongMemberChangeVN::Expel, *member));
}
void KuiTongInfoVN::UseChangeCallback() {
  if (const auto* member = selected()) openBox(KuiTongPositionVN::create(*member, m_members));
}
void KuiTongInfoVN::DecentralizeCallback() {
  if (const auto* member = selected()) openBox(KuiTongPowerVN::create(*member));
}
void KuiTongInfoVN::UseRenMyCallback() {
  if (const auto* member = selected()) openBox(KuiTongNameVN::create(KuiTongNameVN::Member, *member));
}
void KuiTongInfoVN::UseRenBoyCallback() { openBox(KuiTongNameVN::create(KuiTongNameVN::Men, {})); }
void KuiTongInfoVN::UseRenGirlCallback() { openBox(KuiTongNameVN::create(KuiTongNameVN::Women, {})); }
void KuiTongInfoVN::UseChangeCamCallback() { openBox(KuiTongChangeCamVN::create()); }
// The box receives the announcement in view as its present text.
void KuiTongInfoVN::TongDiaryCallback() { openBox(KuiTongDiaryVN::create(m_news)); }
void KuiTongInfoVN::TongSearchCallback() {
  openBox(KuiTongSearchVN::create(
      [this] {
        // Choosing ranks also stops the reading of a sorted list: its next page no longer matches
        // m_asked, so no further one is asked for. The list by rank begins with the facts, hence
        // the request for them instead of askSorted.
        m_asked = kByRank;
        m_wantsRanks = true;
        ask(AskGuild{.what = AskGuild::Facts});
      },
      [this](int order) { askSorted(order); }));
}

void KuiTongInfoVN::OnOffCallback() { askSorted(AskGuild::ByOnline); }
void KuiTongInfoVN::TongBetrayCallback() {
  openBox(KuiTongMemberChangeVN::create(KuiTongMemberChangeVN::Leave, {}));
}

// Opens the guild's window, or leaves it to closeOrRaise if that one has dealt with the press. The
// reward and give slots are closed in either case.
void KgameWorldVN::mFactionCallback(Node*) {
  close(slot::kReward);
  close(slot::kGive);
  if (closeOrRaise(slot::kGuild)) return;
  UiSoundPlay_Ui(kClickSound);
  open(slot::kGuild, KuiTongInfoVN::create());
}
