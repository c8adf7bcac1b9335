// The commands of the control connection that don't belong to a service. README.md lists them.
#include "sandbox/realm/Realm.h"
#include "sandbox/realm/Service.h"

namespace realm {
namespace {

template <class Value>
using Choices = std::map<std::string, Value>;

const Choices<Fault::Kind> kFaults = {{"well", Fault::None},       {"silent", Fault::Silent},
                                      {"slow", Fault::Slow},       {"cut", Fault::Cut},
                                      {"garbage", Fault::Garbage}, {"refuse", Fault::Refuse},
                                      {"flood", Fault::Flood},     {"outside", Fault::Outside}};
const Choices<Listener::State> kListenerStates = {
    {"open", Listener::Open}, {"closed", Listener::Closed}, {"stalled", Listener::Stalled}};

void requireStep(const std::string& step) {
  if (!Web::isStep(step) && !isGameStep(step))
    throw std::runtime_error("There is no step or command " + step);
}

// FAULT [NUMBER] [after N] [times N]
Fault readFault(Arguments& words) {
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
  std::string step, fault;
  std::istringstream(line) >> step >> fault;
  return isGameStep(step) && kFaults.contains(fault);
}

std::string listUnhandled(const World& world) {
  std::string list;
  for (const MessageId id : std::set(world.unhandled.begin(), world.unhandled.end()))
    list += (list.empty() ? "" : " ") + toText(id);
  return list;
}

}  // namespace

std::string Realm::execute(const std::string& line) {
  Arguments words(m_world, line);
  const Choices<std::function<void()>> commands = {
      {"behave",
       [&] {
         m_faults.clear();
         m_web.maintenance = m_web.forcedUpdate = false;
         for (Listener* listener : {&m_login, &m_gateway, &m_olderLogin, &m_olderGame})
           listener->set(Listener::Open);
         trust(m_web.certificate());
       }},
      {"count", [&] { words.answer = std::to_string(count(words.word())); }},
      {"recount", [&] { m_faults.recount(); }},
      {"unhandled", [&] { words.answer = listUnhandled(m_world); }},
      {"login-listener", [&] { m_login.set(words.choice(kListenerStates)); }},
      {"gateway-listener", [&] { m_gateway.set(words.choice(kListenerStates)); }},
      {"older-login-listener", [&] { m_olderLogin.set(words.choice(kListenerStates)); }},
      {"older-game-listener", [&] { m_olderGame.set(words.choice(kListenerStates)); }},
      {"maintenance", [&] { m_web.maintenance = words.onOrOff(); }},
      {"forced-update", [&] { m_web.forcedUpdate = words.onOrOff(); }},
      {"changed-update", [&] { m_web.changed = words.onOrOff(); }},
      {"untrusted", [&] { trust(words.onOrOff() ? Certificate().text() : m_web.certificate()); }},
      {"line",
       [&] {
         const std::chrono::milliseconds delay(words.number());
         for (Session& session : m_world.sessions) session.connection.delay = delay;
       }},
      {"drop",
       [&] {
         for (Session& session : m_world.sessions) {
           session.fault = {Fault::Cut};
           session.refuse(kFailed);  // only half of it is sent, to the older client too
         }
       }},
  };
  const std::string name = words.word();
  if (const auto found = commands.find(name); found != commands.end()) {
    found->second();
  } else if (namesFault(line) || !runServiceCommand(name, words)) {
    requireStep(name);
    m_faults.inject(name, readFault(words));
  }
  return words.answer;
}

int Realm::count(const std::string& what) {
  const auto plays = [](const Session& session) {
    return (session.player || session.olderPlayer) && session.connection.isOpen();
  };
  if (what == "playing") return static_cast<int>(std::ranges::count_if(m_world.sessions, plays));
  if (what == "unhandled") return static_cast<int>(m_world.unhandled.size());
  requireStep(what);
  return m_faults.count(what);
}

}  // namespace realm
