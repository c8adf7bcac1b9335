/*
 * Turns channel rows read from the settings into channels opened on the server, and holds back
 * typed lines until their channel's interval has passed. Rows are read first; a query sends each
 * row's expanded name, and the server's answer, matched by that same name, adds an entry to
 * `m_open` that points back to its row by index. Lines then queue in that entry: one call pushes,
 * one shows the next due line, one removes it. Channel arguments are positions in `m_open` and
 * change when entries are erased, while ids come from the server.
 */
#include "older/windows/chat/ChatChannels.h"

#include <algorithm>
#include <utility>

#include "engine/base/Text.h"
#include "older/world/player/ChatRequests.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/KPlayerTeam.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/player/RoleRecords.h"
#include "older/world/player/TeamRequests.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/FrameClock.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "protocol/older/ChatLines.h"

namespace {

constexpr char kFile[] = "\\Ui\\Ui3\\UiPlayerFunVN.ini", kList[] = "Channels";
constexpr int kMostSlots = 10;
constexpr size_t kLongestLine = 1012;
// The fields of a channel's name on the server, in the order of `SelfChannel` and beyond.
constexpr std::string_view kFields[] = {"Team#", "Faction#", "Tong#", "\\S", "Msgr#", "GM", "TongUnion#", ""};

// A missing key gives an empty text, which the callers treat as no name.
std::string textOf(const KIniFile& file, const std::string& section, const std::string& key) {
  const char* const value = file.FindValue(section.c_str(), key.c_str());
  return std::string(engine::cutText(value ? value : "", 31));
}

std::string numberOr(bool known, int value) { return known ? std::to_string(value) : "NULL"; }

// Fields without a case, and values the player lacks, become the word "NULL". The expanded name is
// then still not empty, so it is asked for all the same.
std::string valueOf(size_t field) {
  const KUiRoleInfo role = ask(query::Role{});
  switch (field) {
    case 0: {
      const auto team = ask(query::Team{});
      return numberOr(team.has_value(), team ? team->number : 0);
    }
    case 1: return numberOr(role.faction >= 0, role.faction);
    case 2: return role.guildNameId ? std::to_string(static_cast<uint32_t>(role.guildNameId)) : "NULL";
    case 3: return numberOr(role.mission >= 0, role.mission);
    case 4: return numberOr(role.roleValue2 >= 0, role.roleValue2);
    default: return "NULL";
  }
}

}  // namespace

// ---- The data

void ChatChannels::load() {
  KIniFile file;
  if (!file.Load(kFile)) replaceBox((coreText("G_ERROR_LOAD") + " File UiPlayerFunVN Miss"), "Warning");
  read(file);
}

// Rows end at the first missing "ChannelN" key, so a gap in the numbering hides the rows behind
// it.
void ChatChannels::read(const KIniFile& file) {
  m_rows.clear();
  while (m_rows.size() < kMostChannels) {
    const std::string key = engine::textf("Channel%zu", m_rows.size());
    if (!file.FindValue(kList, key.c_str())) break;
    Row row;
    row.name = textOf(file, kList, key);
    row.format = textOf(file, row.name, "FormatName");
    for (size_t i = 0; i < row.shortNames.size(); ++i)
      row.shortNames[i] = textOf(file, row.name, engine::textf("ShortName%zu", i));
    int neverClose = 0, slots = 0;
    file.GetInteger(row.name.c_str(), "NeverClose", 0, &neverClose);
    file.GetInteger(row.name.c_str(), "SendMsgInterval", 0, &row.interval);
    file.GetInteger(row.name.c_str(), "SendMsgNum", 0, &slots);
    row.neverClose = neverClose != 0;
    // The setting counts the lines beyond the first: 0 gives 1 slot and 3 gives 4. -1 also gives
    // 1, while anything lower, or 10 and more, gives 10.
    row.slots = slots == -1 ? 1 : slots < -1 || slots >= kMostSlots ? kMostSlots : slots + 1;
    m_rows.push_back(std::move(row));
  }
  // Looks among the rows just read, so it has to come after the loop.
  m_default = FindChannelResourceIndex(textOf(file, kList, "DefaultChannel"));
}

int ChatChannels::FindChannelResourceIndex(const std::string& name) const {
  const auto found = std::ranges::find(m_rows, name, &Row::name);
  return name.empty() || found == m_rows.end() ? -1 : static_cast<int>(found - m_rows.begin());
}

// ---- With the server

void ChatChannels::QueryAllChannel() {
  const auto isRenamed = [&](const Opened& opened) {
    std::string name;
    return !ReplaceSpecialField(name, m_rows[opened.row].format) || name != opened.name;
  };
  // The server is told before the entries are erased, since the id is known only from them. Lines
  // still waiting in a renamed channel go with it.
  for (const Opened& opened : m_open)
    if (isRenamed(opened)) ask(request::ListenToChannel{opened.id, false});
  std::erase_if(m_open, isRenamed);
  for (int row = 0; row < static_cast<int>(m_rows.size()); ++row) SendQueryChannelID(row);
}

void ChatChannels::SendQueryChannelID(int row) {
  if (row < 0 || row >= static_cast<int>(m_rows.size())) return;
  std::string name;
  if (!ReplaceSpecialField(name, m_rows[row].format) || name.empty()) return;
  ask(request::FindChannel{name});
}

// The answer carries no row, so each row is expanded again and the first equal name wins. An
// answer to a name that has since changed, such as that of a former team, matches nothing and is
// ignored.
void ChatChannels::OpenChannel(const char* name, uint32_t id, uint8_t cost) {
  if (!name || id == kPrivateChannel) return;
  for (int row = 0; row < static_cast<int>(m_rows.size()); ++row) {
    std::string expanded;
    if (!ReplaceSpecialField(expanded, m_rows[row].format) || expanded.empty() || expanded != name) continue;
    return SendChannelSubscribe(AddActivateChannel(id, cost, row, expanded), true);
  }
}

int ChatChannels::AddActivateChannel(uint32_t id, uint8_t cost, int row, const std::string& name) {
  if (const auto open = std::ranges::find(m_open, name, &Opened::name); open != m_open.end()) {
    open->id = id;  // the server may have given it another number
    open->cost = cost;
    return static_cast<int>(open - m_open.begin());
  }
  if (const int known = FindActivateChannelIndex(id); known >= 0) {
    m_open[known].cost = cost;
    return known;
  }
  // Setting the last sending one interval back lets the first line go out without a wait. Lines
  // kept from an earlier release under this name move in with their old due times.
  m_open.push_back({id, cost, true, row, name, IR_GetCurrentTime() - m_rows[row].interval,
                    std::exchange(m_unsent[name], {})});
  return GetChannelCount() - 1;
}

// Returns 1 also when nothing changes, but tells the server only of a change. A channel marked
// never to close gives 0 for both directions.
int ChatChannels::CheckChannel(int channel, bool subscribe) {
  if (!at(channel) || IsNeverCloseActivateChannel(channel)) return 0;
  Opened& opened = m_open[channel];
  if (opened.subscribed != subscribe) {
    opened.subscribed = subscribe;
    SendChannelSubscribe(channel, subscribe);
  }
  return 1;
}

void ChatChannels::SendChannelSubscribe(int channel, bool subscribe) const {
  if (const Opened* const opened = at(channel)) ask(request::ListenToChannel{opened->id, subscribe});
}

int ChatChannels::ReleaseActivateChannelAll() {
  const int count = GetChannelCount();
  // Keyed by server name, because ids and positions don't outlast the release.
  for (Opened& opened : m_open)
    if (!opened.lines.empty()) m_unsent[opened.name] = std::move(opened.lines);
  m_open.clear();
  return count;
}

// ---- Opened channels

const ChatChannels::Opened* ChatChannels::at(int channel) const {
  return channel >= 0 && channel < GetChannelCount() ? &m_open[channel] : nullptr;
}

// Wider than an id, so that -1 can't be mistaken for one.
int64_t ChatChannels::GetChannelID(int channel) const { return at(channel) ? at(channel)->id : int64_t{-1}; }
int ChatChannels::GetChannelResourceIndex(int channel) const { return at(channel) ? at(channel)->row : -1; }
bool ChatChannels::GetChannelSubscribe(int channel) const { return at(channel) && at(channel)->subscribed; }

const char* ChatChannels::GetChannelTitle(int channel) const {
  return at(channel) ? m_rows[at(channel)->row].name.c_str() : nullptr;
}
bool ChatChannels::IsNeverCloseActivateChannel(int channel) const {
  return at(channel) && m_rows[at(channel)->row].neverClose;
}

int ChatChannels::FindActivateChannelIndex(uint32_t id) const {
  const auto found = std::ranges::find(m_open, id, &Opened::id);
  return found == m_open.end() ? -1 : static_cast<int>(found - m_open.begin());
}

int ChatChannels::GetChannelIndex(const std::string& name) const {
  const auto isIt = [&](const Opened& opened) { return m_rows[opened.row].name == name; };
  const auto found = std::ranges::find_if(m_open, isIt);
  return name.empty() || found == m_open.end() ? -1 : static_cast<int>(found - m_open.begin());
}

int ChatChannels::FindActivateChannelResourceIndex(const std::string& name) const {
  return GetChannelResourceIndex(GetChannelIndex(name));
}

// Searches the unexpanded format, where the field's name still stands; the first opened channel
// containing it wins.
int ChatChannels::FindActivateChannelIndexByKey(std::string_view key) const {
  const auto has = [&](const Opened& opened) {
    return m_rows[opened.row].format.find(key) != std::string::npos;
  };
  const auto found = std::ranges::find_if(m_open, has);
  return found == m_open.end() ? -1 : static_cast<int>(found - m_open.begin());
}

int ChatChannels::FindActivateChannelCost(uint32_t id) const {
  const int channel = FindActivateChannelIndex(id);
  return channel < 0 ? 255 : m_open[channel].cost;
}

bool ChatChannels::IsChannelType(int channel, SelfChannel kind) const {
  return at(channel) && channel == FindActivateChannelIndexByKey(kFields[static_cast<size_t>(kind)]);
}

// ---- Names

bool ChatChannels::ReplaceSpecialField(std::string& out, std::string_view format) {
  out.clear();
  while (!format.empty()) {
    const size_t open = format.find('<');
    for (const char c : format.substr(0, open))
      if (c != '>') out += c;
    if (open == format.npos) return true;
    format.remove_prefix(open + 1);
    const size_t end = format.find('>');
    const std::string_view field = format.substr(0, end);
    const auto found = std::ranges::find(kFields, field);
    if (end == format.npos) return true;
    if (found == std::end(kFields)) {
      out += field;
      return false;
    }
    out += valueOf(static_cast<size_t>(found - std::begin(kFields)));
    format.remove_prefix(end + 1);
  }
  return true;
}

std::string ChatChannels::ReplaceChannelName(const std::string& typed) const {
  for (const Row& row : m_rows)
    if (!typed.empty() && std::ranges::count(row.shortNames, typed) > 0) return row.name;
  return typed;
}

// ---- Lines that wait

int ChatChannels::PushChannelData(uint32_t id, const std::string& text) {
  // Taken before the checks, so that a refused line uses up its link too and the next line can't
  // inherit it.
  const int link = std::exchange(Player[1].m_nChatLinkItem, 0);
  const int channel = FindActivateChannelIndex(id);
  if (channel < 0 || text.empty() || text.size() > kLongestLine) return -1;
  Opened& opened = m_open[channel];
  const Row& row = m_rows[opened.row];
  const auto waiting = static_cast<int>(opened.lines.size());
  if (waiting >= row.slots) return -1;
  const uint32_t now = IR_GetCurrentTime(), elapsed = now - opened.lastSent;
  const auto interval = static_cast<uint32_t>(std::max(row.interval, 0));
  // One interval for each line ahead, plus what is left since the last sending. With an interval
  // of 5000, two lines waiting and 2000 elapsed, that is 10000 + 3000 = 13000.
  const uint32_t wait = waiting * interval + (elapsed <= interval ? interval - elapsed : 0);
  opened.lines.push_back({now + wait, link, text});
  return static_cast<int>(wait);
}

// Only copies the line: until `PopChannelData` is called with its channel, the same line comes
// back. Channels opened earlier go first.
bool ChatChannels::GetChannelData(Line& line) const {
  const uint32_t now = IR_GetCurrentTime();
  for (const Opened& opened : m_open) {
    // The signed difference keeps the comparison right when the 32-bit clock wraps around.
    if (opened.lines.empty() || static_cast<int32_t>(now - opened.lines.front().due) < 0) continue;
    line = {opened.id, opened.cost, opened.lines.front().link, opened.lines.front().text};
    return true;
  }
  return false;
}

bool ChatChannels::PopChannelData(uint32_t id) {
  for (Opened& opened : m_open) {
    if (opened.id != id || opened.lines.empty()) continue;
    opened.lines.pop_front();
    // The next push counts its interval from here; lines already queued keep their due times.
    opened.lastSent = IR_GetCurrentTime();
    return true;
  }
  return false;
}
