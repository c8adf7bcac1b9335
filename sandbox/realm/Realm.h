#pragma once
#include <atomic>
#include <list>
#include <thread>

#include "sandbox/realm/GameServers.h"
#include "sandbox/realm/Web.h"

namespace realm {

// All servers of the sandbox. They run as long as the object lives. The constructor throws if they can't
// start.
class Realm {
 public:
  struct Options {
    fs::path data;            // laid out as build/data/
    fs::path home;            // the realm's own files; created if missing
    bool fixedPorts = false;  // those that client.ini and remembered servers name; else free ones
  };
  explicit Realm(const Options&);
  ~Realm() { stop(); }
  void stop();  // ends the game and saves it; clients may still be connected to the web

  fs::path packaged() const { return m_options.home / "packaged"; }  // $PACKAGED_DATA of its clients
  uint16_t webPort() const { return m_web.port(); }
  uint16_t loginPort() const { return m_login.port(); }
  std::array<uint8_t, 4> olderAddress() const { return m_olderLogin.address(); }  // the port is fixed

 private:
  void prepareHome();
  void trust(const std::string& certificate) const;
  void run();
  void waitForWork() const;
  void acceptClients();
  void serve(Connection& control);
  std::string execute(const std::string& line);

  const Options m_options;
  const std::string m_clientFile;
  const Settings m_settings;
  GameServers m_servers;
  Listener m_login, m_maintenanceLogin, m_gateway{0}, m_control{0};
  Listener m_olderHold, m_olderLogin, m_olderGame;
  Web m_web;
  std::list<Connection> m_controls;
  std::atomic<bool> m_stopping = false;
  std::thread m_thread;
};

// Sends a command (see README.md) to the realm that runs in that home, and waits until it has been executed.
// Returns "ok" or the requested value. Throws if there is no realm or the command fails.
std::string tell(const fs::path& home, const std::string& command);

}  // namespace realm
