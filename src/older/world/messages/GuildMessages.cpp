// What the server says about the player's guild and others, for the guild's windows.
#include "older/world/figures/KNpc.h"
#include "older/world/messages/OlderDispatch.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/NoticeRecords.h"
#include "older/world/shell/Notices.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Records.h"
#include "protocol/older/Guilds.h"

namespace {

// The upper limit for entries read from one page, whatever count the record states.
constexpr size_t kMostMembers = 20;

using Entries = std::vector<KTongMemberItem>;

template <class Notice>
void showList(KTongList list, const Entries& entries) {
  // The count is taken from the entries themselves, so a caller leaves it out and the two can't
  // disagree.
  list.count = static_cast<int>(entries.size());
  notify(Notice{list, entries});
}

Entries entriesOf(std::span<const GuildMember> members) {
  Entries entries;
  for (const GuildMember& member : members)
    entries.push_back({.name = member.name.text(),
                       .figure = member.figure,
                       .index = member.index,
                       .title = member.title.text()});
  return entries;
}

// A stated count of 35 becomes 20; one of 7 stays 7.
size_t cut(size_t count) { return std::min(count, kMostMembers); }

// ---- Becoming a member

void notFounded(const GuildNotFounded& refused) {
  struct Reason {
    int error;
    const char* key;
  };
  constexpr Reason kReasons[] = {
      {2, "MSG_TONG_CREATE_ERROR01"},  {3, "MSG_TONG_CREATE_ERROR04"},  {4, "MSG_TONG_CREATE_ERROR05"},
      {5, "MSG_TONG_CREATE_ERROR04"},  {6, "MSG_TONG_CREATE_ERROR07"},  {7, "MSG_TONG_CREATE_ERROR08"},
      {8, "MSG_TONG_CREATE_ERROR09"},  {9, "MSG_TONG_CREATE_ERROR10"},  {10, "MSG_TONG_CREATE_ERROR11"},
      {11, "MSG_TONG_CREATE_ERROR12"}, {12, "MSG_TONG_CREATE_ERROR13"},
  };
  constexpr int kFirstOther = 14;
  // The general line comes first for any error; a second line with the reason follows only where
  // one is known.
  tellPlayer(coreText("MSG_TONG_CREATE_ERROR02"));
  // Several errors share a text, such as 3 and 5. Error 13 and those below 2 have no row and are
  // less than kFirstOther, so the player sees just the general line.
  for (const Reason& reason : kReasons)
    if (reason.error == refused.error) return tellPlayer(coreText(reason.key));
  // From 14 up, errors get the same text as error 9.
  if (refused.error >= kFirstOther) tellPlayer(coreText("MSG_TONG_CREATE_ERROR10"));
}

// Asks the player about somebody whose name follows the record.
void askPlayer(const char* key, int subKind, uint32_t id, std::string_view name) {
  KUiPlayerItem asker;
  // string_view::copy writes no terminator, so the text is cut one byte shorter than the field.
  // The cut name is also the one put into the question, so both show the same.
  name = engine::cutText(name, sizeof asker.name - 1);
  name.copy(asker.name, sizeof asker.name - 1);
  // The server's id of the asking character travels in the index field, beside the name.
  asker.index = static_cast<int>(id);
  tellPlayer(coreText(key, std::string(name)),
             {.kind = 6, .subKind = subKind, .third = 3, .parameter = MessageStyle::kAnswered}, &asker);
}
void applied(const GuildApplication& application, const Message& message) {
  // Bytes that follow the name at the end of the message and don't belong to it.
  constexpr size_t kAfterName = 4;
  std::string_view name = engine::textOf(message.bytes()).substr(sizeof application);
  // remove_suffix must not be given more than there is, hence the min. With 20 bytes after the
  // record the name lies in the first 16, and with 3 bytes it comes out empty.
  name.remove_suffix(std::min(name.size(), kAfterName));
  // The name ends at the first zero byte; without one, find gives npos and substr takes all that
  // is left.
  askPlayer("MSG_TONG_TRANSFER_ADD_APPLY", 14, application.npc, name.substr(0, name.find('\0')));
}
void invited(const GuildInvitation& invitation, const Message& message) {
  // Here nothing follows the name, so the text after the record is used as it comes.
  askPlayer("MSG_TONG_TRANSFER_ADD_INVITE", 17, invitation.npc, message.text(sizeof invitation));
}

void joined(const GuildJoined& guild) {
  // The player's own guild record is filled before the two notices go out, so a window that reads
  // it on their arrival finds the new guild.
  player().m_cTong.AddTong(guild.camp, guild.name.text().c_str(), guild.title.text().c_str(),
                           guild.master.text().c_str());
  notify(notice::GroupsChanged{});
  notify(notice::OwnGuild{});
}

void ownState(const TONG_SELF_INFO_SYNC& state) { player().m_cTong.SetSelfInfo(state); }

// ---- Lists

void guildInfo(const GuildInfoReceived& received) {
  // The first of the leaders is the master. Money arrives unsigned and is capped before the cast:
  // 3000000000 becomes 2147483647 instead of a negative sum.
  KClientTongInfo info{.name = received.name.text(),
                       .master = received.leaders[0].name.text(),
                       .camp = received.camp,
                       .money = static_cast<int>(std::min<uint32_t>(+received.money, INT32_MAX)),
                       .directors = received.directors,
                       .managers = received.managers,
                       .members = static_cast<int>(received.members),
                       .level = received.level};
  // The message may be about a foreign guild, so the player's own money changes only if he is in a
  // guild and its name is the same.
  if (KPlayerTong& own = player().m_cTong; own.IsInTong() && info.name == own.GetTongName())
    own.m_nMoney = info.money;
  notify(notice::GuildInfo{info});
  notify(notice::Announcement{received.announcement.text()});
  // The master stands before the directors, so three directors make four entries. The array's size
  // is the limit if the record states more than it can hold.
  const size_t leaders = std::min<size_t>(received.directors + 1u, std::size(received.leaders));
  showList<notice::GuildMembers>({.name = info.name, .kind = 2}, entriesOf({received.leaders, leaders}));
}

void managers(const GuildManagersPage& page, const Message& message) {
  // The entries start right after the page's record, and cut limits how many of them are read.
  showList<notice::GuildMembers>({.name = page.name.text(), .kind = 1, .value = page.value},
                                 entriesOf(message.list<GuildMember>(sizeof page, cut(page.count))));
}

#pragma pack(push, 1)
// One guild in the system list. The list is walked in steps of this record's size, so the unused
// bytes and the packing have to stay, or each name after the first would be read from the wrong
// place.
struct NamedOnly {
  FixedText<64> name;
  uint8_t unused[6];
};
#pragma pack(pop)

void members(const GuildMembersPage& page, const Message& message) {
  Entries entries;
  // These records carry no title of their own; the page has one title, which is given to each
  // entry.
  for (const auto& member : message.list<PlainMember>(sizeof page, cut(page.count)))
    entries.push_back({.name = member.name.text(), .index = member.index, .title = page.title.text()});
  showList<notice::GuildMembers>({.name = page.name.text(), .value = page.value}, entries);
}

void newFigure(const GuildNewFigure& changed) {
  // No entries come with this message, so the count is the one the server states and not the size
  // of a list. The kind is set to 1 here, while oldFigure leaves it at its default.
  KTongList list{.name = changed.name.text(),
                 .caption = changed.caption.text(),
                 .kind = 1,
                 .value = changed.listValue,
                 .count = changed.count};
  notify(notice::OwnGuild{list, changed.value});
}
void oldFigure(const GuildOldFigure& changed) {
  KTongList list{.name = changed.name.text(), .value = changed.listValue, .count = changed.count};
  notify(notice::OwnGuild{list, changed.value});
}

void systemList(const GuildSystemList& list, const Message& message) {
  constexpr int kGuildFigure = 5;
  constexpr const char* kSystem =
      "\xCF\xB5\xCD\xB3\xCF\xB5\xCD\xB3";  // "system" twice, in the data's code page
  Entries entries;
  // The records hold names only; figure and title are the same for each row.
  for (const auto& guild : message.list<NamedOnly>(sizeof list, cut(list.count)))
    entries.push_back({.name = guild.name.text(), .figure = kGuildFigure, .title = "Bang hội"});
  showList<notice::GuildList>({.name = kSystem, .kind = static_cast<int>(list.listKind), .value = list.value},
                              entries);
}

// The list's kind decides how the number reads: 250 is "250" and the point label for kind 0, the
// level label and "250" for kind 1, and "Online" for kind 2, where only 0 means offline. Any other
// kind gives an empty title.
std::string valueTitle(int kind, uint32_t value) {
  constexpr int kPoints = 0, kLevels = 1, kOnline = 2;
  if (kind == kOnline) return value ? "Online" : "Offline";
  if (kind == kLevels) return textf("%s %d", coreText("Label_Level").c_str(), static_cast<int>(value));
  if (kind == kPoints) return textf("%d %s", static_cast<int>(value), coreText("Label_Point").c_str());
  return {};
}

void memberValues(const GuildMemberValues& values, const Message& message) {
  Entries entries;
  for (const auto& member : message.list<GuildMemberValue>(sizeof values, cut(values.count)))
    entries.push_back({.name = member.name.text(),
                       .figure = member.value1,
                       .index = member.value2,
                       .title = valueTitle(values.listKind, member.value3)});
  // The list gets no name, and its kind is the one that also chose the titles.
  showList<notice::MoreMembers>({.kind = values.listKind, .value = values.value}, entries);
}

// ---- Notices and rights

void notice(const GuildNotice& message) {
  constexpr const char* kNotices[] = {"Bang hội đã ghi nhận yêu cầu.", "Bang hội đã từ chối yêu cầu.",
                                      "Không tìm thấy bang hội."};
  // Numbers 0 to 2 have a text; a higher one is passed over in silence.
  if (message.number < std::size(kNotices)) tellPlayer(kNotices[message.number]);
}

void announcement(const GuildAnnouncement& message) { notify(notice::Announcement{message.text.text()}); }

// Serves two records with the same fields. Only GuildPositionChanged tells the player of a new
// role; GuildPositionShown just passes the rights on.
template <class Record>
void position(const Record& changed) {
  KTongPosition rights;
  std::copy(std::begin(changed.rights), std::end(changed.rights), rights.rights.begin());
  // The record has no id, so the name decides whether these are the player's own rights or those
  // of another member.
  const bool own = changed.name.view() == player().npc().m_Name;
  if (own && Record::kKind == GuildPositionChanged::kKind) tellPlayer(coreText("MSG_TONG_CHANGE_ROLE"));
  if (own) {
    notify(notice::OwnRights{rights});
  } else {
    notify(notice::MemberRights{rights});
  }
}

// Pairs a handler with its record's kind, taken from the record type so that the two can't be
// mismatched in the table.
template <class Record, auto function>
constexpr std::pair<uint8_t, OlderHandler> onGuild() {
  return {Record::kKind, onOlder<Record, function>()};
}
constexpr std::pair<uint8_t, OlderHandler> kKinds[] = {
    onGuild<GuildNotFounded, notFounded>(),
    onGuild<GuildApplication, applied>(),
    onGuild<GuildJoined, joined>(),
    onGuild<GuildInfoReceived, guildInfo>(),
    onGuild<TONG_SELF_INFO_SYNC, ownState>(),
    onGuild<GuildManagersPage, managers>(),
    onGuild<GuildMembersPage, members>(),
    onGuild<GuildNewFigure, newFigure>(),
    onGuild<GuildOldFigure, oldFigure>(),
    onGuild<GuildNotice, notice>(),
    onGuild<GuildSystemList, systemList>(),
    onGuild<GuildInvitation, invited>(),
    onGuild<GuildMemberValues, memberValues>(),
    onGuild<GuildAnnouncement, announcement>(),
    onGuild<GuildPositionChanged, position<GuildPositionChanged>>(),
    onGuild<GuildPositionShown, position<GuildPositionShown>>(),
};

// All guild messages share one id. Byte 0 is that id, bytes 1 and 2 are the length and byte 3 is
// the kind, so anything shorter than four bytes has no kind to look up. The handler gets the whole
// message, header included, and a kind without a row is dropped.
void s2cExtendTong(const Message& message) {
  if (message.size() < 4) return;
  for (const auto& [kind, handler] : kKinds)
    if (kind == message.bytes()[3]) return handler.handle(message);
}

constexpr OlderHandler kRows[] = {
    {.id = 254, .size = OlderHandler::kVariable, .handle = s2cExtendTong},
};

}  // namespace

extern const std::span<const OlderHandler> kOlderGuildMessages = kRows;
