#pragma once
// The tables in tables/. The first line names the columns. Values are separated by spaces; a text with spaces
// goes in double quotes. "-" is an empty value and "#" starts a comment. After its columns, a line may add
// `name=value` for rarely used fields. Errors throw, with file and line.
#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <string>

#include "core/text/FixedText.h"

class Line {
 public:
  Line(std::string place, std::map<std::string, std::string> words);

  std::string text(const std::string& column);  // "" when the line has none
  uint32_t number(const std::string& column);   // 0 if missing; may be negative, or begin with "0x"
  int32_t integer(const std::string& column) { return static_cast<int32_t>(number(column)); }

  template <size_t N>
  FixedText<N> text(const std::string& column) {
    const std::string whole = text(column);
    if (whole.size() >= N) refuse(column + " holds at most " + std::to_string(N - 1) + " bytes");
    FixedText<N> field;
    field.set(whole);
    return field;
  }

  template <class Value>
  Value choice(const std::string& column, const std::map<std::string, Value>& values) {
    const std::string word = text(column);
    if (!values.contains(word)) refuse(column + " can't be \"" + word + "\"");
    return values.at(word);
  }

  const std::map<std::string, std::string>& rest();  // what has not been read; counts as read then

  [[noreturn]] void refuse(const std::string& why) const;
  void refuseUnread() const;  // throws for a value that was never read: its name is misspelled

 private:
  std::string m_place;
  std::map<std::string, std::string> m_words, m_unread, m_rest;
};

void readTable(const std::filesystem::path&, const std::function<void(Line&)>& eachLine);
