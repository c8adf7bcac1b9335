#pragma once
// A service is a file in services/ that lists what it handles. It registers itself. See README.md.
//
//   const Service kMail{
//       on<MailListRequest>("mail-list", sendList),
//       when(events::entered, announceNewMail),
//       command("mail", sendTestMail),
//   };
#include <functional>
#include <span>

#include "protocol/Handlers.h"
#include "sandbox/realm/Arguments.h"
#include "sandbox/realm/Events.h"
#include "sandbox/realm/State.h"
#include "sandbox/realm/older/OlderEvents.h"

namespace realm {

using namespace std::chrono_literals;

using Registration = std::function<void()>;

struct Service {
  Service(std::initializer_list<Registration> registrations) {
    for (const Registration& registration : registrations) registration();
  }
};

// One kind of request at one stage.
struct Route {
  MessageId id;
  Stage stage;
  std::string step;  // its name in commands that count it or inject a fault
  size_t minimumSize;
  std::function<void(Player&, const Message&)> inGame;
  std::function<void(World&, Session&, const Message&)> beforeGame;
  std::function<void(World&, Session&, const Message&)> check;  // runs even if a fault is injected
  std::function<void(OlderPlayer&, const Message&)> inOlderGame;
};

Registration addRoute(Route);
Registration addInterceptor(MessageId, size_t minimumSize, std::function<bool(Player&, const Message&)>);
Registration addObserver(MessageId, size_t minimumSize, std::function<void(Player&, const Message&)>);
Registration addOlderObserver(MessageId, size_t minimumSize,
                              std::function<void(OlderPlayer&, const Message&)>);

// Messages of the older game are found by their id, those of the families from 250 on by their kind too.
template <class Record>
constexpr MessageId routeIdOf() {
  if constexpr (OlderRecord<Record>) {
    uint8_t kind = 0;
    if constexpr (requires { Record::kKind; }) kind = Record::kKind;
    return {Command{static_cast<uint8_t>(Record::kId)}, kind};
  } else {
    return Record::kId;
  }
}
MessageId olderIdOf(const Message&);

// Adapts a function of (context..., record) or (context..., record, message) to a message that is long
// enough.
template <class Record, class... Context>
auto reading(auto function) {
  return [function](Context&... context, const Message& message) {
    const Record record = readRecord<Record>(message).value();
    if constexpr (std::is_invocable_v<decltype(function), Context&..., const Record&, const Message&>) {
      return function(context..., record, message);
    } else {
      return function(context..., record);
    }
  };
}

// The one handler of a request: void(Player&, const Record&), optionally with the Message as third parameter.
// Pass an id for a record that serves several messages.
template <class Record>
Registration on(const char* step, auto function, MessageId id = Record::kId) {
  return addRoute({id, Stage::Playing, step, minimumSizeOf<Record>(), reading<Record, Player>(function)});
}

// The same before the game is entered: void(World&, Session&, const Record&). For Stage::OlderPlaying:
// void(OlderPlayer&, const Record&), optionally with the Message as third parameter.
template <class Record>
Registration on(Stage stage, const char* step, auto function) {
  Route route{routeIdOf<Record>(), stage, step, minimumSizeOf<Record>()};
  if constexpr (std::is_invocable_v<decltype(function), OlderPlayer&, const Record&> ||
                std::is_invocable_v<decltype(function), OlderPlayer&, const Record&, const Message&>) {
    route.inOlderGame = reading<Record, OlderPlayer>(function);
  } else {
    route.beforeGame = reading<Record, World, Session>(function);
  }
  return addRoute(std::move(route));
}

// Sees a request before its handler, which belongs to another service. Return true to consume the request.
template <class Record>
Registration intercept(auto function, MessageId id = Record::kId) {
  return addInterceptor(id, minimumSizeOf<Record>(), reading<Record, Player>(function));
}

// Sees a message that was sent to a bot: void(Player& bot, const Record&). It can answer with `bot.request`.
template <class Record>
Registration observe(auto function, MessageId id = routeIdOf<Record>()) {
  if constexpr (OlderRecord<Record>) {
    return addOlderObserver(id, minimumSizeOf<Record>(), reading<Record, OlderPlayer>(function));
  } else {
    return addObserver(id, minimumSizeOf<Record>(), reading<Record, Player>(function));
  }
}

// Adds a function to an event or a hook. Lower orders run first; the sequence within one order is
// unspecified.
template <class Result, class... Parameters>
Registration when(Listeners<Result, Parameters...>& event, auto function, int order = 0) {
  return [&event, function, order] { event.add(function, order); };
}

// A command of the control connection.
Registration command(const char* name, std::function<void(Arguments&)>);

// ---- For the realm itself

void checkRoutes(std::span<const Route>);  // throws if two handle the same message
void checkServices();                      // the same for the registered routes and commands
void handleMessage(World&, Session&, const Message&, FaultInjector&);
void handleRequest(Player&, const Message&);
void handleRequest(OlderPlayer&, const Message&);
bool isObserved(const Message&);
bool isObservedOlder(const Message&);
void notifyObservers(Player& bot, const Message&);
void notifyOlderObservers(OlderPlayer& bot, const Message&);
bool runServiceCommand(const std::string& name, Arguments&);  // false if there is no such command
bool isGameStep(const std::string&);
std::string toText(MessageId);  // "4/12"

}  // namespace realm
