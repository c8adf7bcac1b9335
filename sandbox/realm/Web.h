#pragma once
#include <atomic>
#include <map>
#include <memory>
#include <mutex>
#include <thread>

#include "sandbox/realm/Bytes.h"
#include "sandbox/realm/Certificate.h"
#include "sandbox/realm/FaultInjector.h"
#include "sandbox/realm/PlayerShops.h"
#include "sandbox/realm/VoiceClips.h"

namespace httplib {
class SSLServer;
struct Request;
struct Response;
}  // namespace httplib

namespace realm {

// The update service, the web API and the voice service, over HTTPS, on threads of their own.
class Web {
 public:
  struct Options {
    fs::path data;
    uint16_t port;                        // 0: a free one
    uint16_t loginPort, maintenancePort;  // for the server list
    fs::path ownUpdate = {};              // more files for the update, which the realm writes itself
  };
  Web(Options, FaultInjector&);
  ~Web();  // waits for clients that are still connected

  uint16_t port() const { return m_options.port; }
  std::string certificate() const { return m_certificate.text(); }
  static bool isStep(const std::string&);

  std::atomic<bool> changed = false;      // the files of "changed/" replace those of "update/"
  std::atomic<bool> maintenance = false;  // of all servers
  std::atomic<bool> forcedUpdate = false;

 private:
  using Files = std::map<std::string, fs::path>;  // by the names that clients know
  static Files filesIn(const fs::path& folder);
  void addVoiceService();
  void addPlayerShops();
  Files updateFiles() const;
  std::string updateList(bool leadsOutside);
  std::string digestOf(const fs::path&);
  void sendFile(const httplib::Request&, httplib::Response&, const std::string& step, const Files&);
  Fault reach(const std::string& step, const httplib::Request&);
  void reply(const httplib::Request&, httplib::Response&, const Fault&, std::string body);
  void pause(int milliseconds) const;

  Options m_options;
  FaultInjector& m_faults;
  Certificate m_certificate;
  VoiceClips m_clips;
  PlayerShops m_playerShops;
  struct Digest {
    fs::file_time_type written;
    std::string text;
  };
  std::map<fs::path, Digest> m_digests;
  std::mutex m_digestsLock;
  std::unique_ptr<httplib::SSLServer> m_server;
  std::atomic<bool> m_stopping = false;
  std::thread m_thread;
};

}  // namespace realm
