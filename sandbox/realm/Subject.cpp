/*
 * Keeps the registered subjects and leads each message to the handler whose command, parameter and
 * stage fit. Constructing a Subject adds its parts to one shared list; dispatch searches that list
 * and announce calls one kind of event throughout it.
 */
#include "sandbox/realm/Subject.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace realm {
namespace {

// Made on first use, so that subjects defined as globals in other files can register before main,
// whatever their order.
std::vector<Subject::Parts>& subjects() {
  static std::vector<Subject::Parts> all;
  return all;
}

const Handler* findHandler(const std::function<bool(const Handler&)>& fits) {
  for (const auto& subject : subjects())
    for (const Handler& handler : subject.handlers)
      if (fits(handler)) return &handler;
  return nullptr;
}

}  // namespace

Subject::Subject(Parts parts) { subjects().push_back(std::move(parts)); }

void dispatch(World& world, Session& session, const Message& message, Mischief& mischief) {
  const Handler* const handler = findHandler([&](const Handler& one) {
    return one.command == message.command() && one.parameter == message.parameter() &&
           one.stage == session.stage;
  });
  if (!handler) {
    engine::logLine(engine::LogLevel::Info, "realm",
                    engine::textf("no answer to (%u, %u)", message.command(), message.parameter()));
    if (!session.account) session.line.close();  // strangers keep to the order
    return;
  }
  // Runs before the deed is looked up, so a refused or silent step has it too. It may close the
  // line, hence the next test.
  if (handler->before) handler->before(world, session, message);
  if (!session.line.isOpen()) return;
  session.deed = mischief.reach(handler->step);
  if (session.deed.kind == Deed::Refuse)
    session.refuse(static_cast<uint8_t>(session.deed.number));
  else if (session.deed.kind != Deed::Silent)
    handler->answer(world, session, message);
  // The deed is for this message alone.
  session.deed = {};
}

void announce(Subject::Event Subject::Parts::*event, World& world, Session& session) {
  for (const auto& subject : subjects())
    if (subject.*event) (subject.*event)(world, session);
}

bool isGameStep(const std::string& step) {
  return findHandler([&](const Handler& one) { return one.step == step; }) != nullptr;
}

}  // namespace realm
