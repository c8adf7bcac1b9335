/*
 * Keeps the list of the player's quests up to date from server messages, and reads quest texts
 * with the current variables. Info and variables may arrive in either order: whichever comes first
 * creates the record, and an empty name marks one that still waits for its info. Values stay
 * strings in the record, and the text methods fetch them by quest id while nextRun walks through
 * the run tags. Announcements and clocks leave through the callbacks of QuestNotices, called
 * directly from within the updates.
 */
#include "model/quests/ZELTask.h"

#include <algorithm>
#include <optional>

#include "core/Singleton.h"
#include "core/text/Trim.h"
#include "model/quests/QuestMarkup.h"
#include "model/text/ServerText.h"

namespace {

constexpr size_t npos = std::string_view::npos;
constexpr std::string_view kRunStart = "<n", kRunEnd = "</n>";
constexpr std::string_view kNoValue = "0";

int numberIn(std::string_view text) {
  const std::vector<int> number = markup::readNumbers(text, 1);
  return number.empty() ? 0 : number[0];
}

int numberWithDotsIn(std::string text) {  // "1.000"
  // readNumbers stops at a dot, so "1.000" would otherwise be read as 1 and not as 1000.
  std::erase(text, '.');
  return numberIn(text);
}

// The number behind the first `key`, which may be followed by a quote.
std::optional<int> numberAfter(std::string_view text, std::string_view key) {
  const size_t at = text.find(key);
  if (at == npos) return std::nullopt;
  text.remove_prefix(at + key.size());
  // readNumbers does not skip a quote and would find no number behind it.
  if (text.starts_with('"') || text.starts_with('\'')) text.remove_prefix(1);
  const std::vector<int> number = markup::readNumbers(text, 1);
  return number.empty() ? std::nullopt : std::optional(number[0]);
}

// The opening tag of a run.
struct RunTag {
  // The offsets count from the start of the scanned text, and `variable` is a view into it, so
  // that text must outlive the tag.
  size_t start, end;  // of "<", and behind ">"
  bool selfClosing;
  std::optional<int> questId;
  std::string_view variable;

  // value() reads questId without a check, so this must be true before it is called.
  bool namesVariable() const { return questId && !variable.empty(); }
  std::string value(const ZELTask& quests) const {
    return quests.GetTaskValue(static_cast<uint32_t>(*questId), variable);
  }
};

std::string_view variableIn(std::string_view attributes) {
  constexpr std::string_view kKey = "var=";
  const size_t at = attributes.find(kKey);
  if (at == npos) return {};
  const std::string_view value = attributes.substr(at + kKey.size());
  if (value.starts_with('"') || value.starts_with('\'')) return value.substr(1, value.find(value[0], 1) - 1);
  // Neither a closing slash nor a bracket has to be looked for here, because nextRun has cut both
  // off.
  return value.substr(0, value.find_first_of("\t "));
}

std::optional<RunTag> nextRun(std::string_view text, size_t from) {
  const size_t start = markup::findTag(text, kRunStart, from), close = text.find('>', start);
  if (close == npos) return std::nullopt;
  const bool selfClosing = text[close - 1] == '/';
  // With the slash left in, a bare var=kill/ would name the variable "kill/".
  const std::string_view attributes = text.substr(start, close - start - (selfClosing ? 1 : 0));
  return RunTag{start, close + 1, selfClosing, numberAfter(attributes, "task="), variableIn(attributes)};
}

// The text of the run or link that ends directly before `position`, apart from white space.
std::string labelBefore(std::string_view text, size_t position) {
  text = trimBlanks(text.substr(0, position));
  const bool isLink = text.ends_with("</a>");
  if (!isLink && !text.ends_with(kRunEnd)) return {};
  // The closing tags of a run and a link are both four characters long, so one length serves for
  // either.
  text.remove_suffix(kRunEnd.size());
  // The last opening tag of that kind starts the label, so earlier runs are not part of it.
  const size_t close = text.find('>', text.rfind(isLink ? "<a" : kRunStart));
  return close == npos ? std::string() : std::string(trimBlanks(withoutTags(text.substr(close + 1))));
}

// The text of the run that begins at `position`, apart from white space, if it is a total such as "/10".
std::string_view totalAt(std::string_view text, size_t position) {
  text = trimBlanks(text.substr(position));
  if (!text.starts_with(kRunStart)) return {};
  const size_t close = text.find('>');
  if (close == npos || text[close - 1] == '/') return {};
  text = trimBlanks(text.substr(close + 1));
  // A run that does not begin with a slash is ordinary text behind the counter, not its total.
  const size_t end = text.starts_with('/') ? text.find(kRunEnd) : npos;
  return end == npos ? std::string_view() : trimBlanks(text.substr(0, end));
}

// `total` keeps its slash, as in "/10", and is empty if the value has none.
struct Counter {
  std::string label, value, total;
};

std::vector<Counter> countersIn(std::string_view questText, const ZELTask& quests) {
  // Variables in the announcement are not counters, so that section goes first. The offsets in the
  // tags refer to this shortened copy.
  const std::string text = markup::withoutMessageSection(questText);
  std::vector<Counter> counters;
  for (auto run = nextRun(text, 0); run; run = nextRun(text, run->end)) {
    // A run that encloses text is no counter here, even if it names a variable.
    if (!run->selfClosing || !run->namesVariable()) continue;
    counters.push_back(
        {labelBefore(text, run->start), run->value(quests), std::string(totalAt(text, run->end))});
  }
  return counters;
}

}  // namespace

QuestNotices& QuestNotices::getInstance() { return singleton<QuestNotices>(); }

void ZELTaskShowClock(uint32_t id, const char* text, uint32_t seconds) {
  // A std::string must not be built from a null pointer, hence the empty text.
  if (const auto& showClock = QuestNotices::getInstance().showClock) showClock(id, text ? text : "", seconds);
}

// ---- One quest

int ZELTask::stTaskData::UpdateTaskData(std::string_view variable, std::string_view value) {
  // States that fit neither branch leave `visible` as it was. A record without a name stays unseen
  // until AddQuestVars names it.
  if (variable == "state") {
    state = numberIn(value);
    if (state == QuestState::kHidden) {
      visible = false;
    } else if (state >= QuestState::kStarted || isReady()) {
      visible = !name.empty();
    }
  } else if (variable == "clock") {
    // The callback runs while this record is still in use, so it must not add or remove quests:
    // that could move or destroy the record.
    ZELTaskShowClock(id, name.c_str(), static_cast<uint32_t>(numberIn(value)));
  }

  // "state" and "clock" are stored like other variables. AddQuestVars reads the clock back from
  // here.
  stTaskDataVar stored;
  stored.name.set(variable);
  stored.value.set(value);
  for (stTaskDataVar& known : vars) {
    if (known.name.view() != stored.name.view()) continue;
    known = stored;
    return 1;
  }
  vars.push_back(stored);
  return 0;
}

std::string ZELTask::stTaskData::GetValue(std::string_view variable) const {
  for (const stTaskDataVar& known : vars)
    if (known.name.view() == variable) return known.value.text();
  // A missing variable looks the same as one that is "0", and GetMessageFromXML counts both as no
  // progress.
  return std::string(kNoValue);
}

std::string ZELTask::stTaskData::title() const { return isReady() ? name + "  (Hoàn thành)" : name; }

// ---- The list

int ZELTask::AddQuestVars(const Message& questInfo) {
  const auto* info = questInfo.as<stQuestInfoUserCmd>();
  if (!info || info->name.view().empty()) return 0;
  stTaskData* quest = GetTaskItByID(info->id);
  // A record without a name was made by variables that arrived first. It keeps them.
  const bool isNew = !quest || quest->name.empty();
  // Growing the list may move its records, so pointers obtained earlier must not be used after
  // this.
  if (!quest) quest = &tasks.emplace_back(stTaskData{.id = info->id});

  // From here on the record counts as known, so isNew has to be worked out before the name is set.
  quest->name = info->name.text();
  // A message without a text keeps the old one, and the level is then read from that again.
  if (const std::string_view text = questInfo.text(sizeof *info); !text.empty()) quest->text = text;
  quest->level = static_cast<uint32_t>(GetLevelFromXML(quest->text));
  if (!isNew) return 0;  // its next stage
  // The state may have come before the name, at a time when UpdateTaskData could not make the
  // quest visible.
  quest->visible = quest->state != QuestState::kHidden;
  // A clock that came before the name was shown with an empty text, so it is shown again with the
  // name.
  if (const int seconds = numberIn(quest->GetValue("clock")); seconds > 0)
    ZELTaskShowClock(quest->id, quest->name.c_str(), static_cast<uint32_t>(seconds));
  return 1;
}

int ZELTask::UpdateQuestVars(const Message& variables) {
  const auto* update = variables.as<stQuestVarsUserCmd>();
  if (!update) return 0;
  stTaskData* quest = GetTaskItByID(update->id);
  const bool known = quest != nullptr;
  if (!known) quest = &tasks.emplace_back(stTaskData{.id = update->id});
  for (const QuestVariable& variable : variables.list<QuestVariable>(sizeof *update, update->count))
    quest->UpdateTaskData(variable.name.view(), variable.value.view());
  // A record made just now has no text yet, and so nothing to announce.
  if (!known) return 0;

  // This follows the loop so that the line contains the new values.
  const std::string announcement = GetMessageFromXML(quest->text);
  const auto& announce = QuestNotices::getInstance().announce;
  if (!announcement.empty() && announce) announce(announcement);
  return 1;
}

void ZELTask::RemoveTask(uint32_t id) {
  std::erase_if(tasks, [id](const stTaskData& quest) { return quest.id == id; });
}

ZELTask::stTaskData* ZELTask::GetTaskItByID(uint32_t id) {
  const auto found = std::ranges::find(tasks, id, &stTaskData::id);
  return found == tasks.end() ? nullptr : &*found;
}

const ZELTask::stTaskData* ZELTask::GetTaskItByID(uint32_t id) const {
  const auto found = std::ranges::find(tasks, id, &stTaskData::id);
  return found == tasks.end() ? nullptr : &*found;
}

int ZELTask::GetTaskLevel(uint32_t id) const {
  const stTaskData* quest = GetTaskItByID(id);
  return quest ? static_cast<int>(quest->level) : -1;
}

std::string ZELTask::GetTaskValue(uint32_t id, std::string_view name) const {
  const stTaskData* quest = GetTaskItByID(id);
  return quest ? quest->GetValue(name) : std::string(kNoValue);
}

// ---- Texts

std::string ZELTask::GetMessageFromXML(const std::string& text) const {
  const std::string_view section = markup::messageSection(text);
  std::string line;
  bool hasVariables = false, hasProgress = false;
  size_t at = 0;
  while (const std::optional<RunTag> run = nextRun(section, at)) {
    at = run->end;
    if (!run->selfClosing) {
      // Without a closing tag the text runs to the end of the section. `at` then lies beyond it,
      // and the next search finds nothing.
      const size_t end = std::min(section.find(kRunEnd, at), section.size());
      line += section.substr(at, end - at);
      at = end + kRunEnd.size();
    }
    if (!run->namesVariable()) continue;
    const std::string value = run->value(*this);
    hasVariables = true;
    hasProgress |= value != kNoValue;
    // The value goes behind the run's own text: with the variable at 2, "Wolves: " followed by the
    // run "/3" gives "Wolves: 2/3".
    line += value;
  }
  // If the line has variables and they are all "0", nothing is announced. A line without variables
  // is returned as it is.
  return hasProgress || !hasVariables ? line : "";
}

std::string ZELTask::ExtractProgressText(const std::string& text) const {
  std::string lines;
  for (const Counter& counter : countersIn(text, *this)) {
    if (!lines.empty()) lines += '\n';
    if (!counter.label.empty()) lines += counter.label + ' ';
    // The total brings its own slash: "Wolves", "3" and "/10" give "Wolves 3/10".
    lines += counter.value + counter.total;
  }
  return lines;
}

bool ZELTask::AreCountersComplete(const std::string& text) const {
  bool hasCounters = false;
  for (const Counter& counter : countersIn(text, *this)) {
    if (counter.total.empty()) continue;
    const int required = numberWithDotsIn(counter.total.substr(1));
    // A value of "999" with the total "/1.000" compares 999 with 1000 and ends the check. A total
    // that reads as less than 1 holds nothing back, yet still counts as a counter.
    if (required >= 1 && numberWithDotsIn(counter.value) < required) return false;
    hasCounters = true;
  }
  return hasCounters;
}

bool ZELTask::ParseGotoLink(const std::string& text, int& x, int& y, int index) {
  constexpr std::string_view kGoto = "goto ";
  size_t at = text.find(kGoto);
  // Index 0 means the first link and 1 the second. If there are too few links, or fewer than two
  // numbers follow, x and y stay untouched.
  for (; index > 0 && at != npos; --index) at = text.find(kGoto, at + kGoto.size());
  if (at == npos) return false;
  const std::vector<int> cell = markup::readNumbers(std::string_view(text).substr(at + kGoto.size()), 2);
  if (cell.size() < 2) return false;
  x = cell[0];
  y = cell[1];
  return true;
}

int ZELTask::GetLevelFromXML(const std::string& text) {
  // The texts spell the tag this way, so the search must too. "level=" is looked for behind it,
  // which passes over one that stands earlier in the text.
  const size_t tag = text.find("diffcult");
  return tag == npos ? 0 : numberAfter(std::string_view(text).substr(tag), "level=").value_or(0);
}
