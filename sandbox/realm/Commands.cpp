// The commands that belong to no service. Those for ports and web are in Realm.cpp; README.md lists all.
#include "sandbox/realm/GameServers.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/Web.h"

namespace realm {
namespace {

template <class Value>
using Choices = std::map<std::string, Value>;

const Choices<Fault::Kind> kFaults = {
    {"well", Fault::None},   {"silent", Fault::Silent},   {"slow", Fault::Slow},
    {"cut", Fault::Cut},     {"garbage", Fault::Garbage}, {"refuse", Fault::Refuse},
    {"flood", Fault::Flood}, {"outside", Fault::Outside}, {"without", Fault::Without}};

void requireStep(const std::string& step) {
  if (!Web::isStep(step) && !isGameStep(step))
    throw std::runtime_error("There is no step or command " + step);
}

// FAULT [NUMBER] [after N] [times N]
Fault readFault(Arguments& words) {
  // "slow 200 after 3 times 2" gives the kind Slow, number 200, after 3 and times 2. The last two
  // may come in either order, and what is left out keeps its default.
  Fault fault{words.choice(kFaults)};
  if (words.nextIsNumber()) fault.number = words.number();
  while (!words.atEnd()) {
    int* const number = words.choice<int*>({{"after", &fault.after}, {"times", &fault.times}});
    *number = words.number();
  }
  return fault;
}

// A step and a command may have the same name; then the second word decides.
bool namesFault(const std::string& line) {
  // Parses the line afresh, so the Arguments keep their place for a service command. Without a
  // second word, fault stays empty and the result is false.
  std::string step, fault;
  std::istringstream(line) >> step >> fault;
  return isGameStep(step) && kFaults.contains(fault);
}

std::string listUnhandled(const World& world) {
  std::string list;
  // The set sorts the ids and drops repeats, so the list can be shorter than the number that
  // "count unhandled" gives.
  for (const MessageId id : std::set(world.unhandled.begin(), world.unhandled.end()))
    list += (list.empty() ? "" : " ") + toText(id);
  return list;
}

}  // namespace

// Tries the commands in this table first, then those of the services, and at last takes the name
// for a step that gets a fault. The answer stays "ok" unless a command replaces it.
std::string GameServers::execute(const std::string& line) {
  Arguments words(world, line);
  const Choices<std::function<void()>> commands = {
      {"count", [&] { words.answer = std::to_string(count(words.word())); }},
      {"recount", [&] { faults.recount(); }},
      {"unhandled", [&] { words.answer = listUnhandled(world); }},
      {"habit",
       [&] {
         bool& isOn =
             world.habits.*words.choice(Choices<bool Habits::*>(std::begin(kHabits), std::end(kHabits)));
         if (words.atEnd())
           words.answer = isOn ? "on" : "off";
         else
           isOn = words.onOrOff();
       }},
      {"line",
       [&] {
         m_delay = std::chrono::milliseconds(words.number());
         for (Session& session : world.sessions) session.connection.delay = m_delay;
       }},
      {"drop",
       [&] {
         for (Session& session : world.sessions) {
           // Must be set before refuse(), so that the refusal is already subject to the cut.
           session.fault = {Fault::Cut};
           session.refuse(kFailed);  // only half of it is sent, to the older client too
         }
       }},
  };
  const std::string name = words.word();
  if (const auto found = commands.find(name); found != commands.end()) {
    found->second();
  } else if (namesFault(line) || !runServiceCommand(name, words)) {
    // Reached if the line names a fault, and then no service command was run, or if no service
    // took the name. Checking the name first reports an unknown one before its other words are
    // read.
    requireStep(name);
    faults.inject(name, readFault(words));
  }
  return words.answer;
}

int GameServers::count(const std::string& what) {
  const auto plays = [](const Session& session) {
    return (session.player || session.olderPlayer) && session.connection.isOpen();
  };
  if (what == "playing") return static_cast<int>(std::ranges::count_if(world.sessions, plays));
  if (what == "unhandled") return static_cast<int>(world.unhandled.size());
  // Makes a misspelt name throw instead of being counted as a step.
  requireStep(what);
  return faults.count(what);
}

}  // namespace realm
