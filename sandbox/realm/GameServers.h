#pragma once
#include "core/settings/Settings.h"
#include "sandbox/realm/World.h"
#include "sandbox/realm/older/OlderWorld.h"

namespace realm {

// The login servers, gateways and game servers of both games, without threads and listening sockets of their
// own. `Realm` runs them for real clients; a simulation runs them on its clock.
class GameServers {
 public:
  // `data` is laid out as build/data/; the accounts are kept in `home`.
  GameServers(const fs::path& data, const fs::path& home);
  void start();  // once the ports of both worlds are set
  void stop();   // ends the game and saves it

  Session& accept(Socket, Stage);
  void run();                                       // everything that has arrived or is due
  Clock::time_point nextWork() const;               // of what doesn't wait for a client
  std::string execute(const std::string& command);  // see README.md; throws if there is no such command

  World world;
  OlderWorld older;
  FaultInjector faults;

 private:
  void serve(Session&);
  void removeEnded();
  void tick();
  void save();
  void tellUnsaved();
  int count(const std::string& what);  // Commands.cpp

  const Settings m_settings;
  Clock::duration m_delay{};  // of what clients get
  Clock::time_point m_nextTick;
  uint64_t m_ticks = 0;
  bool m_isSaved = true;  // false: the last attempt has failed
};

// Returns false if the function threw.
bool logFailure(const std::function<void()>&);

}  // namespace realm
