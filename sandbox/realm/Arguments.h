#pragma once
#include <list>
#include <map>
#include <sstream>

#include "sandbox/realm/World.h"

namespace realm {

// The words of a command, read from left to right. A missing or wrong word throws, which the sender of the
// command gets as an error.
class Arguments {
 public:
  Arguments(World& target, const std::string& line) : world(target), m_words(line) {}

  bool atEnd() { return (m_words >> std::ws).eof(); }
  bool nextIsNumber() { return !atEnd() && std::isdigit(m_words.peek()); }
  std::string word();  // in quotation marks it may have blanks
  int number();
  std::string rest();
  Player& player();            // by name; the character needn't be in the game
  OlderPlayer& olderPlayer();  // who must be in the older game

  template <class Value>
  Value choice(const std::map<std::string, Value>& choices) {
    const auto found = choices.find(word());
    if (found != choices.end()) return found->second;
    std::string all;
    for (const auto& [name, value] : choices) all += " " + name;
    throw std::runtime_error("Expected one of:" + all);
  }
  Preset preset() {
    return choice<Preset>(
        {{"beginner", Preset::Beginner}, {"veteran", Preset::Veteran}, {"king", Preset::King}});
  }
  bool onOrOff() { return choice<bool>({{"on", true}, {"off", false}}); }

  World& world;
  std::string answer = "ok";  // one line

 private:
  std::istringstream m_words;
  std::list<Player> m_offline;
};

}  // namespace realm
