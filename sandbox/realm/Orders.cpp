// What the realm can be told over its control connection. README.md lists it for people.
#include <sstream>

#include "sandbox/realm/Realm.h"
#include "sandbox/realm/Subject.h"

namespace realm {
namespace {

template <class Value>
using Choices = std::map<std::string, Value>;

const Choices<Deed::Kind> kDeeds = {
    {"well", Deed::None},       {"silent", Deed::Silent}, {"slow", Deed::Slow},   {"cut", Deed::Cut},
    {"garbage", Deed::Garbage}, {"refuse", Deed::Refuse}, {"flood", Deed::Flood}, {"outside", Deed::Outside}};
const Choices<Door::State> kDoorStates = {
    {"open", Door::Open}, {"shut", Door::Shut}, {"jammed", Door::Jammed}};
const Choices<bool> kSwitch = {{"on", true}, {"off", false}};

// Reads the next word as the wanted type; text that doesn't convert fails like a missing word.
template <class Value = std::string>
Value next(std::istream& words) {
  Value value;
  if (!(words >> value)) throw std::runtime_error("A word or a number is missing.");
  return value;
}

// Reads a word and returns its value from the table. An unknown word throws an error that lists
// the possible ones, in the map's alphabetical order.
template <class Value>
Value choose(std::istream& words, const Choices<Value>& choices) {
  const auto found = choices.find(next(words));
  if (found != choices.end()) return found->second;
  std::string all;
  for (const auto& [word, value] : choices) all += " " + word;
  throw std::runtime_error("Say one of:" + all);
}

void requireStep(const std::string& step) {
  if (!Web::isStep(step) && !isGameStep(step)) throw std::runtime_error("There is no step or order " + step);
}

}  // namespace

// Carries out one order and returns "ok", or the number for "count"; bad input throws. The table
// is built anew for each call because its functions refer to this call's stream, and each reads
// its arguments only when it is run.
std::string Realm::obey(const std::string& order) {
  std::istringstream words(order);
  const Choices<std::function<void()>> orders = {
      {"behave",
       [&] {
         // The counts of steps survive this; "recount" clears them.
         m_mischief.behave();
         m_web.maintenance = m_web.forcedUpdate = false;
         for (Door* door : {&m_login, &m_gateway}) door->set(Door::Open);
         trust(m_web.certificate());
       }},
      {"recount", [&] { m_mischief.recount(); }},
      {"login-door", [&] { m_login.set(choose(words, kDoorStates)); }},
      {"gateway-door", [&] { m_gateway.set(choose(words, kDoorStates)); }},
      {"maintenance", [&] { m_web.maintenance = choose(words, kSwitch); }},
      {"forced-update", [&] { m_web.forcedUpdate = choose(words, kSwitch); }},
      {"changed-update", [&] { m_web.changed = choose(words, kSwitch); }},
      {"untrusted", [&] { trust(choose(words, kSwitch) ? Certificate().text() : m_web.certificate()); }},
      {"drop",
       [&] {
         for (Session& session : m_world.sessions) {
           session.deed = {Deed::Cut};
           session.send(stNullUserCmd{2, 2});
         }
       }},
      {"character",
       [&] {
         Account& account = m_world.accounts.named(next(words));
         // The face follows from the number of characters already there: the third one gets face
         // 3.
         const Character character{.name = next(words),
                                   .face = 1 + static_cast<uint32_t>(account.characters.size())};
         if (account.characters.size() >= Account::kMostCharacters ||
             m_world.accounts.isTaken(character.name))
           throw std::runtime_error("The account is full or the name taken.");
         m_world.accounts.add(account, character);
       }},
  };
  const std::string first = next(words);
  if (first == "count") return std::to_string(count(next(words)));
  const auto found = orders.find(first);
  // A first word that isn't in the table is taken as the step to set a deed for.
  found != orders.end() ? found->second() : orderDeed(first, words);
  return "ok";
}

// STEP DEED [NUMBER] [after N] [times N]
void Realm::orderDeed(const std::string& step, std::istream& words) {
  requireStep(step);
  // With "slow 500 after 2 times 1", the step goes normally twice, has the deed with number 500
  // the third time, and goes normally from then on.
  Deed deed{choose(words, kDeeds)};
  // The number is optional and read only if a digit comes next; anything else is left for the loop
  // below, which accepts just its two option words.
  if (std::isdigit((words >> std::ws).peek())) deed.number = next<int>(words);
  while (!(words >> std::ws).eof()) {
    int* const number = choose<int*>(words, {{"after", &deed.after}, {"times", &deed.times}});
    *number = next<int>(words);
  }
  // Stored only once the whole order has been read, so a mistake in it leaves the step's earlier
  // deed in force.
  m_mischief.order(step, deed);
}

int Realm::count(const std::string& what) {
  const auto plays = [](const Session& one) { return one.stage == Stage::Playing && one.line.isOpen(); };
  if (what == "playing") return static_cast<int>(std::ranges::count_if(m_world.sessions, plays));
  // Checked first, because counting an unknown name would answer 0 and add an entry for it.
  requireStep(what);
  return m_mischief.count(what);
}

}  // namespace realm
