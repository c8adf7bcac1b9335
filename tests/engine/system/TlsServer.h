#pragma once
// A local HTTPS server for tests, with a generated certificate.
#define CPPHTTPLIB_OPENSSL_SUPPORT
#define CPPHTTPLIB_ZLIB_SUPPORT
#define CPPHTTPLIB_BROTLI_SUPPORT
#include <httplib.h>

#include <memory>
#include <string>
#include <thread>

#include "sandbox/realm/Certificate.h"

namespace engine {

// Add handlers with server().Get(...) and the like, then call start().
class TlsServer {
 public:
// Debian 12's library has no other constructor for a certificate in memory; later ones deprecate it.
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wdeprecated-declarations"
  explicit TlsServer(const std::string& host = "127.0.0.1")
      : m_certificate(host), m_server(m_certificate.x509(), m_certificate.key()) {
#pragma GCC diagnostic pop
    m_server.set_tcp_nodelay(true);
    // Allows slow clients, without letting idle connections delay stop().
    m_server.set_read_timeout(60);
    m_server.set_keep_alive_timeout(60);
    m_server.set_keep_alive_max_count(1);
  }
  ~TlsServer() {
    m_server.stop();
    if (m_thread.joinable()) m_thread.join();
  }
  httplib::SSLServer& server() { return m_server; }
  std::string certificate() const { return m_certificate.text(); }
  void start() {
    m_port = m_server.bind_to_any_port("127.0.0.1");
    m_thread = std::thread([this] { m_server.listen_after_bind(); });
    while (!m_server.is_running()) std::this_thread::yield();  // else stop() does nothing
  }
  std::string url(const std::string& path) const {
    return "https://127.0.0.1:" + std::to_string(m_port) + path;
  }

 private:
  realm::Certificate m_certificate;
  httplib::SSLServer m_server;
  std::thread m_thread;
  int m_port = 0;
};

}  // namespace engine
