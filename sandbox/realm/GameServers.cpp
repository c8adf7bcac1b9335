/*
 * Drives both worlds step by step: the caller hands sockets to `accept` and calls `run`
 * repeatedly, also when `nextWork` is reached. Each `run` serves the sessions, removes ended ones,
 * runs timers and a due tick, and saves last, so that changes from all these steps are included.
 * Most steps go through `logFailure`, so an exception in one doesn't keep the others from running.
 */
#include "sandbox/realm/GameServers.h"

#include "engine/base/Log.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderTalk.h"
#include "sandbox/realm/world/Notices.h"

namespace realm {
namespace {

constexpr auto kSaveInterval = 15s, kWarningInterval = 60s;

const Rc5Key& keyOf(Stage stage, const Settings& settings) {
  return stage == Stage::AtGateway ? settings.gatewayKey : settings.connectionKey;
}

}  // namespace

// Catches only what derives from std::exception; anything else passes through to the caller.
bool logFailure(const std::function<void()>& function) {
  try {
    function();
    return true;
  } catch (const std::exception& problem) {
    engine::logLine(engine::LogLevel::Error, "realm", problem.what());
    return false;
  }
}

GameServers::GameServers(const fs::path& data, const fs::path& home)
    : world{Accounts(home / "accounts.xml"), data},
      older(world, home / "older-accounts.xml"),
      m_settings(readFile(data / "packaged/client.ini")) {
  world.older = &older;
}

void GameServers::start() {
  checkServices();
  events::started(world);
  events::older::started(older);
}

void GameServers::stop() {
  logFailure([&] {
    while (!world.players.empty()) world.leave(world.players.back());
    older.leaveAll();
  });
  save();
  world.sessions.clear();  // so that clients notice it at once
}

Session& GameServers::accept(Socket socket, Stage stage) {
  Session& session = world.sessions.emplace_back(std::move(socket), stage, keyOf(stage, m_settings));
  session.connection.delay = m_delay;
  return session;
}

void GameServers::run() {
  for (Session& session : world.sessions) serve(session);
  logFailure([&] { removeEnded(); });
  logFailure([&] { world.runTimers(); });
  if (Clock::now() >= m_nextTick) {
    // Counted from now, so ticks missed during a long pause aren't made up.
    m_nextTick = Clock::now() + World::kTick;
    logFailure([&] { tick(); });
  }
  if (world.mustSave) save();
}

Clock::time_point GameServers::nextWork() const {
  return world.timers.empty() ? m_nextTick : std::min(m_nextTick, world.timers.begin()->first);
}

// Each file by itself. What can't be written is tried again at the next interval.
void GameServers::save() {
  // Cleared before writing, so that a request made meanwhile isn't lost.
  world.mustSave = false;
  const bool newer = logFailure([&] { world.save(); }), isOlderSaved = logFailure([&] { older.save(); });
  // Warns here only when saving goes from working to failing; `tick` repeats the warning while the
  // failure lasts.
  const bool wasSaved = std::exchange(m_isSaved, newer && isOlderSaved);
  if (wasSaved && !m_isSaved) tellUnsaved();
}

void GameServers::tellUnsaved() {
  constexpr char kWarning[] =
      "Máy chủ không lưu được dữ liệu, có thể ổ đĩa đã đầy. Những gì vừa đạt được có thể bị mất!";
  for (Player& player : world.players) notice(player, kWarning);
  for (OlderPlayer& player : older.players) tellOlder(player, kWarning);
}

void GameServers::tick() {
  // Converts an interval to ticks: at 100 ms a tick, 15 s would mean every 150th. No interval may
  // be shorter than a tick, or this would divide by zero.
  const auto every = [&](auto interval) { return m_ticks % (interval / World::kTick) == 0; };
  ++m_ticks;
  // After a failure, saving is tried again even when nobody is connected.
  if (every(kSaveInterval) && (!world.sessions.empty() || !m_isSaved)) world.saveSoon();
  if (every(kWarningInterval) && !m_isSaved) tellUnsaved();
  events::tick(world);
  events::older::tick(older);
  if (every(1s)) {
    for (Player& player : world.players) events::everySecond(player);
    for (OlderPlayer& player : older.players) events::older::everySecond(player);
  }
}

void GameServers::removeEnded() {
  for (Session& session : world.sessions) {
    // A connection that is still closing gets past this too: its player leaves now, while the
    // session stays in the list until the socket is gone.
    if (session.connection.isOpen()) continue;
    if (!session.player && !session.olderPlayer) continue;
    if (session.player) world.leave(*session.player);
    if (session.olderPlayer) older.leave(*session.olderPlayer);
    world.saveSoon();
  }
  world.sessions.remove_if([](const Session& session) { return session.connection.hasEnded(); });
}

void GameServers::serve(Session& session) {
  session.connection.exchange();
  const bool succeeded = logFailure([&] {
    for (std::string message; !(message = session.take()).empty();)
      handleMessage(world, session, Message(message.data(), message.size()), faults);
  });
  // A message that throws costs only its own session the connection, and output already queued
  // still goes out.
  if (!succeeded) session.connection.close();
}

}  // namespace realm
