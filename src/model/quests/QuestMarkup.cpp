/*
 * Turns the markup of quest texts into paragraphs of plain runs that carry a colour, a link cell
 * and a counter flag. paragraphs() first cuts out the message section, then hands the inside of
 * one paragraph after another to readRuns, which asks the quest list for variable values as it
 * scans. joinCounters and mapNameOf work on finished runs. The scanners rely on find returning
 * npos when told to start at npos, so a chain of searches needs one check at its end.
 */
#include "model/quests/QuestMarkup.h"

#include <algorithm>
#include <charconv>
#include <utility>

#include "core/text/Trim.h"
#include "model/quests/ZELTask.h"
#include "model/text/ServerText.h"

namespace markup {
namespace {

constexpr size_t npos = std::string_view::npos;
constexpr std::string_view kMessageStart = "<message", kMessageEnd = "</message>";
constexpr size_t kLongestMapName = 48;

// Also of a closing tag.
std::string_view tagName(std::string_view tag) {
  const auto isLetter = [](char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); };
  const auto start = tag.begin() + (tag[1] == '/' ? 2 : 1);
  return {start, std::find_if_not(start, tag.end(), isLetter)};
}

void readTextAttributes(std::string_view tag, const ZELTask* quests, BodyRun& run) {
  // Four numbers are required, and the first is passed over: "255,0,255,0" gives red 0, green 255
  // and blue 0.
  if (const std::vector<int> argb = readNumbers(attribute(tag, "color"), 4); argb.size() == 4)
    run.color = {static_cast<uint8_t>(argb[1]), static_cast<uint8_t>(argb[2]), static_cast<uint8_t>(argb[3])};

  const std::string_view id = attribute(tag, "task"), variable = attribute(tag, "var");
  // Without a value the run is no counter, so the text inside it is shown as usual.
  if (!quests || id.empty() || variable.empty()) return;
  const std::vector<int> number = readNumbers(id, 1);
  run.text = quests->GetTaskValue(number.empty() ? 0 : static_cast<uint32_t>(number[0]), variable);
  run.isCounter = true;
}

void readLinkAttributes(std::string_view tag, BodyRun& run) {
  constexpr std::string_view kGoto = "goto ";
  run.isLink = true;
  const size_t at = tag.find(kGoto);
  if (at == npos) return;
  std::vector<int> cell = readNumbers(tag.substr(at + kGoto.size()), 2);
  // Missing numbers become 0, so "goto 40" leads to cell 40,0.
  cell.resize(2);
  run.linkX = cell[0];
  run.linkY = cell[1];
}

// Text belongs to the innermost run around it.
QuestParagraph readRuns(std::string_view content, const ZELTask* quests) {
  // Runs that are never closed are left out. Knowing the last closing tags saves a search for each of them.
  const size_t lastTextEnd = content.rfind("</n>"), lastLinkEnd = content.rfind("</a>");
  QuestParagraph runs;
  std::vector<BodyRun> around;
  bool goesOn = false;  // the last run does, behind a mark that has no meaning here, such as <b>
  const auto addText = [&](std::string_view text) {
    // Text outside the runs is dropped, and so is text inside a counter, since the value takes its
    // place.
    if (text.empty() || around.empty() || around.back().isCounter) return;
    // The first piece of text after a run or link tag starts a copy of the innermost run, with its
    // colour or link. Later pieces are appended to it, so a word that is partly bold stays one
    // run.
    if (!std::exchange(goesOn, true)) {
      runs.push_back(around.back());
      runs.back().text.clear();
    }
    runs.back().text += withEntities(text);
  };
  for (size_t at = 0;;) {
    const size_t open = findAnyTag(content, at), close = content.find('>', open);
    if (close == npos) return runs;
    addText(content.substr(at, open - at));
    at = close + 1;
    const std::string_view tag = content.substr(open, at - open), name = tagName(tag);
    if (tag[1] >= 'A' && tag[1] <= 'Z') {  // somebody's name, such as <Lan>
      addText(tag);
      continue;
    }
    const bool isLink = name == "a";
    if (name == "br") addText(" ");
    if (name != "n" && !isLink) continue;
    goesOn = false;
    if (tag[1] == '/') {
      // A closing tag of the other kind is ignored, so it cannot end the wrong run.
      if (!around.empty() && around.back().isLink == isLink) around.pop_back();
      continue;
    }

    BodyRun run;
    if (isLink) {
      readLinkAttributes(tag, run);
    } else {
      readTextAttributes(tag, quests, run);
    }
    if (!run.text.empty()) runs.push_back(run);
    const size_t lastEnd = isLink ? lastLinkEnd : lastTextEnd;
    // `at` is already behind this tag, so lastEnd >= at means that a closing tag of its kind is
    // still to come.
    if (!tag.ends_with("/>") && lastEnd != npos && lastEnd >= at) around.push_back(std::move(run));
  }
}

// The map of a text that reads "Map - Name (x,y)", also behind a label and a colon; empty if it names none.
std::string mapNameIn(std::string text) {
  // "Go to: Wolf Hill - Lan (40,52)" is cut at the first dash, then behind the last ": ", and
  // trimmed, which leaves "Wolf Hill". Without the dash, or without bracket, comma and bracket in
  // this order behind it, there is no map.
  const size_t dash = text.find('-');
  if (text.find(')', text.find(',', text.find('(', dash))) == npos) return {};

  text.erase(dash);
  if (const size_t label = text.rfind(": "); label != npos) text.erase(0, label + 1);
  text = std::string(trimBlanks(text));
  // A long text, or one with digits or sentence marks, is taken for prose and not for a map's
  // name.
  if (text.size() > kLongestMapName || text.find_first_of("0123456789.:;!?\"'") != npos) return {};
  return text;
}

}  // namespace

size_t findTag(std::string_view text, std::string_view start, size_t from) {
  // The character behind `start` must end the tag's name, so a search for the tag n passes over
  // one called name.
  for (size_t at = text.find(start, from); at != npos; at = text.find(start, at + start.size())) {
    const size_t next = at + start.size();
    if (next < text.size() && (text[next] == '>' || kWhiteSpace.find(text[next]) != npos)) return at;
  }
  return npos;
}

std::string_view attribute(std::string_view tag, std::string_view name) {
  const size_t at = tag.find(std::string(name) + '=');
  if (at == npos) return {};
  const std::string_view value = tag.substr(at + name.size() + 1);
  // The closing quote's index less one is the length: in "7" it stands at 2, which leaves one
  // character. If it is missing, the value runs to the end of the tag.
  if (value.starts_with('"') || value.starts_with('\'')) return value.substr(1, value.find(value[0], 1) - 1);
  return value.substr(0, value.find_first_of("\t />"));
}

std::vector<int> readNumbers(std::string_view text, size_t count) {
  std::vector<int> numbers;
  while (numbers.size() < count) {
    text = trimBlanks(text);
    // from_chars does not accept a plus sign.
    if (text.starts_with('+')) text.remove_prefix(1);
    // Read in 64 bits, so an unsigned id such as 4000000000 is no range error. The cast to int
    // keeps its low 32 bits, and casting back to uint32_t restores the id.
    int64_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc()) break;
    numbers.push_back(static_cast<int>(number));
    text.remove_prefix(static_cast<size_t>(end - text.data()));
    if (!text.starts_with(',')) break;
    text.remove_prefix(1);
  }
  return numbers;
}

std::string_view messageSection(std::string_view text) {
  // The result is a view into the caller's text, which has to outlive it. A section that is never
  // closed reaches to the end.
  const size_t close = text.find('>', text.find(kMessageStart));
  if (close == npos) return {};
  text.remove_prefix(close + 1);
  return text.substr(0, text.find(kMessageEnd));
}

std::string withoutMessageSection(std::string_view text) {
  const size_t start = text.find(kMessageStart), close = text.find('>', start);
  if (close == npos) return std::string(text);
  std::string rest(text.substr(0, start));
  // If the section is never closed, everything from its start is dropped, which matches what
  // messageSection returns.
  if (const size_t end = text.find(kMessageEnd, close); end != npos)
    rest += text.substr(end + kMessageEnd.size());
  return rest;
}

std::vector<QuestParagraph> paragraphs(std::string_view text, const ZELTask* quests) {
  constexpr std::string_view kEnd = "</p>";
  const std::string shown = withoutMessageSection(text);
  std::vector<QuestParagraph> all;
  for (size_t at = 0;;) {
    // A paragraph without a closing tag ends the scan, and the ones before it are kept.
    const size_t close = shown.find('>', findTag(shown, "<p", at)), end = shown.find(kEnd, close);
    if (end == npos) return all;
    QuestParagraph runs = readRuns(std::string_view(shown).substr(close + 1, end - close - 1), quests);
    if (!runs.empty()) all.push_back(std::move(runs));
    at = end + kEnd.size();
  }
}

void joinCounters(QuestParagraph& paragraph) {
  // "Wolves", "3" and "/10" go through the last two branches and then the first: "Wolves" is
  // pushed, "3" makes it "Wolves 3" and marks it as a counter, and "/10" makes it "Wolves 3/10"
  // and clears the mark. The label and the value must have the same colour, but the total may
  // differ and takes on theirs.
  QuestParagraph joined;
  for (BodyRun& run : paragraph) {
    // Links are neither joined nor added to, so they keep their own text and cell.
    BodyRun* const last = joined.empty() || joined.back().isLink || run.isLink ? nullptr : &joined.back();
    if (last && last->isCounter && trimBlanks(run.text).starts_with('/')) {
      last->text += trimBlanks(run.text);
      last->isCounter = false;
    } else if (last && run.isCounter && !last->isCounter && last->color == run.color) {
      last->text = std::string(trimBlanks(last->text)) + ' ' + run.text;
      last->isCounter = true;
    } else {
      joined.push_back(std::move(run));
    }
  }
  paragraph = std::move(joined);
}

std::string mapNameOf(const BodyRun& link, const QuestParagraph& paragraph) {
  std::string name = mapNameIn(link.text);
  if (!name.empty()) return name;
  std::string before;
  // The link is recognised by its address, so it must be an element of `paragraph` and not a copy.
  size_t at = 0;
  while (at < paragraph.size() && &paragraph[at] != &link) before += paragraph[at++].text;
  if (!trimBlanks(before).ends_with('-')) return {};
  // "Wolf Hill - " before the link "Lan (40,52)" makes the full pattern, from which mapNameIn
  // takes "Wolf Hill".
  for (; at < paragraph.size(); ++at) before += paragraph[at].text;
  return mapNameIn(before);
}

}  // namespace markup
