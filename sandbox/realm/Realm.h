#pragma once
#include <atomic>
#include <istream>
#include <list>
#include <thread>

#include "core/settings/Settings.h"
#include "sandbox/realm/Web.h"
#include "sandbox/realm/World.h"

namespace realm {

// All servers of the sandbox. They run from its construction, which throws when they can't, until it goes.
class Realm {
 public:
  struct Options {
    fs::path data;            // laid out as build/data/
    fs::path home;            // its own; made when missing
    bool fixedPorts = false;  // those that client.ini and remembered servers name; else free ones
  };
  explicit Realm(const Options&);
  ~Realm();

  fs::path packaged() const { return m_options.home / "packaged"; }  // $PACKAGED_DATA of its clients
  uint16_t webPort() const { return m_web.port(); }
  uint16_t loginPort() const { return m_login.port(); }

 private:
  void furnishHome();
  void trust(const std::string& certificate) const;
  void run();
  void waitForWork() const;
  void admitClients();
  void serve(Session&);
  void serve(Line& control);

  // Orders.cpp
  std::string obey(const std::string& order);
  void orderDeed(const std::string& step, std::istream& words);
  int count(const std::string& what);

  const Options m_options;
  const std::string m_clientFile;
  const Settings m_settings;
  Mischief m_mischief;
  Door m_login, m_resting, m_gateway{0}, m_control{0};
  Web m_web;
  World m_world;
  std::list<Line> m_controls;
  std::atomic<bool> m_ending = false;
  std::thread m_thread;
};

// Gives an order, as README.md lists them, to the realm that runs in that home, and waits until it holds.
// Answers "ok" or a count; throws when there is no realm or it doesn't understand.
std::string tell(const fs::path& home, const std::string& order);

}  // namespace realm
