/*
 * Splits each line of a table into words, takes the first line that has any as the column names,
 * and turns each later one into a Line that finds its values by name. readTable lends that Line to
 * the callback and then throws if a value was not read, so a misspelled field is caught at its own
 * line. Skipped lines still count, which keeps the numbers in error messages right.
 */
#include "sandbox/data/TextTable.h"

#include <cstdlib>
#include <sstream>
#include <stdexcept>
#include <utility>
#include <vector>

#include "sandbox/data/DataBundle.h"

namespace {

std::vector<std::string> wordsOf(const std::string& line, const std::string& place) {
  std::vector<std::string> words;
  bool quoted = false, inWord = false;
  for (const char c : line) {
    if (!quoted && c == '#') break;
    const bool blank = !quoted && (c == ' ' || c == '\t' || c == '\r');
    // A quote begins a word too, so "" is a word with no letters. Quotes may also stand inside a
    // word: a"b c"d is read as ab cd.
    if (!blank && !inWord) words.emplace_back();
    inWord = !blank;
    if (c == '"')
      quoted = !quoted;
    else if (inWord)
      words.back() += c;
  }
  if (quoted) throw std::runtime_error(place + ": a quote is left open");
  return words;
}

Line lineOf(const std::vector<std::string>& columns, const std::vector<std::string>& words,
            const std::string& place) {
  if (words.size() < columns.size()) throw std::runtime_error(place + ": no " + columns[words.size()]);
  std::map<std::string, std::string> named;
  for (size_t i = 0; i < columns.size(); ++i) named[columns[i]] = words[i] == "-" ? "" : words[i];
  for (size_t i = columns.size(); i < words.size(); ++i) {
    const size_t sign = words[i].find('=');
    // emplace fails for a name that is already there, so an added field can neither repeat nor
    // override a column.
    if (sign == std::string::npos ||
        !named.emplace(words[i].substr(0, sign), words[i].substr(sign + 1)).second)
      throw std::runtime_error(place + ": one word too many: " + words[i]);
  }
  return {place, std::move(named)};
}

}  // namespace

Line::Line(std::string place, std::map<std::string, std::string> words)
    : m_place(std::move(place)), m_words(words), m_unread(std::move(words)) {}

std::string Line::text(const std::string& column) {
  m_unread.erase(column);
  return m_words[column];
}

uint32_t Line::number(const std::string& column) {
  const std::string word = text(column);
  char* end = nullptr;
  const long long value = std::strtoll(word.c_str(), &end, word.starts_with("0x") ? 16 : 10);
  // Spans both signed and unsigned 32-bit numbers: -96 is stored as 4294967200, which integer()
  // turns back into -96. An empty word passes as 0.
  if (*end || value < INT32_MIN || value > UINT32_MAX) refuse(column + " is not a number: " + word);
  return static_cast<uint32_t>(value);
}

const std::map<std::string, std::string>& Line::rest() {
  // The next call overwrites the map that the returned reference points to.
  m_rest = std::exchange(m_unread, {});
  return m_rest;
}

void Line::refuse(const std::string& why) const { throw std::runtime_error(m_place + ": " + why); }

void Line::refuseUnread() const {
  if (!m_unread.empty()) refuse("unknown field " + m_unread.begin()->first);
}

void readTable(const std::filesystem::path& path, const std::function<void(Line&)>& eachLine) {
  std::istringstream file(readFile(path));
  std::vector<std::string> columns;
  int number = 0;
  for (std::string text; std::getline(file, text);) {
    const std::string place = path.string() + ":" + std::to_string(++number);
    const std::vector<std::string> words = wordsOf(text, place);
    if (words.empty()) continue;
    if (columns.empty()) {
      columns = words;
      continue;
    }
    Line line = lineOf(columns, words, place);
    eachLine(line);
    line.refuseUnread();
  }
}
