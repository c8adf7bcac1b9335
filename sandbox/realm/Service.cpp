/*
 * Keeps the table of what services handle and passes messages to it. Services fill the registry
 * through the functions that add routes, interceptors, observers and commands; checkServices
 * reports duplicates. A client's message enters at handleMessage, which picks the route by id and
 * stage, applies check and fault and calls the handler; in-game requests go on through
 * handleRequest, where interceptors come first. Player::request enters there directly.
 */
#include "sandbox/realm/Service.h"

#include "engine/base/Log.h"

namespace realm {
namespace {

// The size is tested before the function runs, as the function reads a whole record from the
// message.
template <class Result, class Who = Player>
struct Reader {
  size_t minimumSize;
  std::function<Result(Who&, const Message&)> function;
};

// Several services may intercept or observe one id, hence the multimaps. Commands must be unique,
// but a map would silently drop the second one, and checkServices couldn't report it.
struct Registry {
  std::vector<Route> routes;
  std::multimap<MessageId, Reader<bool>> interceptors;
  std::multimap<MessageId, Reader<void>> observers;
  std::multimap<MessageId, Reader<void, OlderPlayer>> olderObservers;
  std::multimap<std::string, std::function<void(Arguments&)>> commands;
};

// Created on first use, so services defined as globals in other files can register whatever the
// order in which those are initialized.
Registry& registry() {
  static Registry all;
  return all;
}

const Route* findRoute(MessageId id, Stage stage) {
  for (const Route& route : registry().routes)
    if (route.id == id && route.stage == stage) return &route;
  return nullptr;
}

bool isIntercepted(Player& player, const Message& message) {
  const auto [first, last] = registry().interceptors.equal_range(idOf(message));
  // Stops at the first interceptor that returns true, so later ones don't see a consumed request.
  // Messages too short for one pass it by.
  return std::any_of(first, last, [&](const auto& entry) {
    return message.size() >= entry.second.minimumSize && entry.second.function(player, message);
  });
}

// What the older client sends without waiting for an answer.
bool isNews(MessageId id, Stage stage) {
  static const std::set<int> kNews{83, 92, 93, 124, 149, 154, 162, 171, 175, 176, 182, 186, 187, 188};
  return stage == Stage::OlderPlaying && kNews.contains(static_cast<int>(id.command));
}

void noteUnhandled(World& world, MessageId id) {
  engine::logLine(engine::LogLevel::Info, "realm", "no handler for request " + toText(id));
  world.unhandled.push_back(id);
}

}  // namespace

std::string toText(MessageId id) {
  return std::to_string(static_cast<int>(id.command)) + "/" + std::to_string(id.parameter);
}

// Nothing is registered yet: the constructor of Service calls the returned function.
Registration addRoute(Route route) {
  return [route = std::move(route)] { registry().routes.push_back(route); };
}

Registration addInterceptor(MessageId id, size_t minimumSize,
                            std::function<bool(Player&, const Message&)> function) {
  return
      [=, function = std::move(function)] { registry().interceptors.insert({id, {minimumSize, function}}); };
}

Registration addObserver(MessageId id, size_t minimumSize,
                         std::function<void(Player&, const Message&)> function) {
  return [=, function = std::move(function)] { registry().observers.insert({id, {minimumSize, function}}); };
}

Registration addOlderObserver(MessageId id, size_t minimumSize,
                              std::function<void(OlderPlayer&, const Message&)> function) {
  return [=, function = std::move(function)] {
    registry().olderObservers.insert({id, {minimumSize, function}});
  };
}

MessageId olderIdOf(const Message& message) {
  constexpr uint8_t kFirstFamily = 250;
  constexpr size_t kKindAt = 3;
  // A message of command 251 with 7 in its fourth byte gives the id 251/7. If it has three bytes
  // or fewer, the kind is 0, as it is for commands below 250.
  const bool hasKind = message.command() >= kFirstFamily && message.size() > kKindAt;
  return {Command{message.command()}, hasKind ? message.bytes()[kKindAt] : uint8_t{0}};
}

Registration command(const char* name, std::function<void(Arguments&)> function) {
  return [=, function = std::move(function)] { registry().commands.emplace(name, function); };
}

void checkRoutes(std::span<const Route> routes) {
  std::map<std::pair<MessageId, Stage>, std::string> steps;
  for (const Route& route : routes) {
    const auto [other, isNew] = steps.emplace(std::pair(route.id, route.stage), route.step);
    if (!isNew)
      throw std::runtime_error("Request " + toText(route.id) + " has two handlers: " + other->second +
                               " and " + route.step);
  }
}

void checkServices() {
  checkRoutes(registry().routes);
  for (const auto& [name, function] : registry().commands)
    if (registry().commands.count(name) > 1)
      throw std::runtime_error("Two services have the command " + name);
}

void handleMessage(World& world, Session& session, const Message& message, FaultInjector& faults) {
  const MessageId id = isOlder(session.stage) ? olderIdOf(message) : idOf(message);
  const Route* const route = findRoute(id, session.stage);
  if (!route) {
    // No route at this stage, but the player may still have an interceptor or a Playing route for
    // it.
    if (session.player) return handleRequest(*session.player, message);
    if (isNews(id, session.stage)) return;
    noteUnhandled(world, id);
    if (!session.account) session.connection.close();  // the login must follow its sequence
    return;
  }
  if (message.size() < route->minimumSize) {
    noteUnhandled(world, route->id);
    return session.connection.close();
  }
  // The check may close the connection; then the step isn't reached, so neither fault nor handler
  // applies.
  if (route->check) route->check(world, session, message);
  if (!session.connection.isOpen()) return;
  // Handlers can see the fault in the session while they run, so it is reset at the end. Refuse is
  // answered here without the handler, except for the older game, whose handler runs with the
  // fault set. Silent skips handler and events.
  session.fault = faults.reach(route->step);
  if (session.fault.kind == Fault::Refuse && !isOlder(session.stage)) {
    session.refuse(static_cast<uint8_t>(session.fault.number));
  } else if (session.fault.kind != Fault::Silent) {
    events::handling(world);
    if (route->beforeGame) route->beforeGame(world, session, message);
    if (route->inGame && session.player) handleRequest(*session.player, message);
    if (route->inOlderGame && session.olderPlayer) route->inOlderGame(*session.olderPlayer, message);
    events::handled(world, {route->step, &session, {message.bytes().begin(), message.bytes().end()}});
  }
  session.fault = {};
}

// Also called for Player::request, where the route's check and faults don't apply. A request that
// is too short is noted, but unlike in handleMessage the connection stays open.
void handleRequest(Player& player, const Message& message) {
  if (isIntercepted(player, message)) return;
  const Route* const route = findRoute(idOf(message), Stage::Playing);
  if (!route || message.size() < route->minimumSize) return noteUnhandled(player.world, idOf(message));
  route->inGame(player, message);
}

void handleRequest(OlderPlayer& player, const Message& message) {
  const Route* const route = findRoute(olderIdOf(message), Stage::OlderPlaying);
  if (!route || message.size() < route->minimumSize)
    return noteUnhandled(player.world.base, olderIdOf(message));
  route->inOlderGame(player, message);
}

bool isObservedOlder(const Message& message) {
  return registry().olderObservers.contains(olderIdOf(message));
}

void notifyOlderObservers(OlderPlayer& bot, const Message& message) {
  // Observers of the same id run one after another; those that need a longer message are skipped.
  for (auto [entry, last] = registry().olderObservers.equal_range(olderIdOf(message)); entry != last; ++entry)
    if (message.size() >= entry->second.minimumSize) entry->second.function(bot, message);
}

bool isObserved(const Message& message) { return registry().observers.contains(idOf(message)); }

void notifyObservers(Player& bot, const Message& message) {
  for (auto [entry, last] = registry().observers.equal_range(idOf(message)); entry != last; ++entry)
    if (message.size() >= entry->second.minimumSize) entry->second.function(bot, message);
}

bool runServiceCommand(const std::string& name, Arguments& arguments) {
  // One match is enough, as checkServices rejects a name registered twice.
  const auto found = registry().commands.find(name);
  if (found == registry().commands.end()) return false;
  events::handling(arguments.world);
  found->second(arguments);
  events::handled(arguments.world, {name});
  return true;
}

bool isGameStep(const std::string& step) {
  return std::ranges::any_of(registry().routes, [&](const Route& route) { return route.step == step; });
}

}  // namespace realm
