#pragma once
// How the realm grows: a file in subjects/ defines one Subject, which is then known by itself.
//
//   const Subject kGuilds{{.handlers = {on(21, 4, Stage::Playing, "members", listMembers)}}};
#include <functional>
#include <string>
#include <vector>

#include "net/Message.h"
#include "sandbox/realm/World.h"

namespace realm {

struct Handler {
  using Function = std::function<void(World&, Session&, const Message&)>;
  uint8_t command, parameter;
  Stage stage;
  std::string step;  // its name in orders
  Function answer;
  Function before;  // what has to happen also when the realm misbehaves; may be empty
};

// Calls the function with the record. A message that is too short for it ends the line.
template <class Record>
Handler::Function reading(void (*function)(World&, Session&, const Record&)) {
  return [function](World& world, Session& session, const Message& message) {
    const auto* record = message.as<Record>();
    record ? function(world, session, *record) : session.line.close();
  };
}

template <class Record>
Handler on(uint8_t command, uint8_t parameter, Stage stage, const char* step,
           void (*function)(World&, Session&, const Record&)) {
  return {command, parameter, stage, step, reading(function)};
}

struct Subject {
  using Event = void (*)(World&, Session&);
  struct Parts {
    std::vector<Handler> handlers;
    Event admitted = nullptr;     // the gateway has taken the ticket
    Event entered = nullptr;      // the character has come into the game
    Event everySecond = nullptr;  // for each who plays
  };
  explicit Subject(Parts);
};

void dispatch(World&, Session&, const Message&, Mischief&);
void announce(Subject::Event Subject::Parts::*, World&, Session&);  // to all subjects
bool isGameStep(const std::string&);

}  // namespace realm
