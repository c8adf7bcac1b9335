#pragma once
// A web server of the test's own on this machine, with a certificate made for it.
#define CPPHTTPLIB_OPENSSL_SUPPORT
#define CPPHTTPLIB_ZLIB_SUPPORT
#define CPPHTTPLIB_BROTLI_SUPPORT
#include <httplib.h>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <memory>
#include <string>
#include <thread>

namespace engine {

class Certificate {
 public:
  explicit Certificate(const std::string& host = "127.0.0.1")
      : m_key(EVP_EC_gen("P-256")), m_x509(X509_new()) {
    ASN1_INTEGER_set(X509_get_serialNumber(m_x509), 1);
    X509_set_version(m_x509, X509_VERSION_3);
    X509_gmtime_adj(X509_getm_notBefore(m_x509), -3600);
    X509_gmtime_adj(X509_getm_notAfter(m_x509), 3600);
    X509_set_pubkey(m_x509, m_key);
    X509_NAME* name = X509_get_subject_name(m_x509);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("test"), -1,
                               -1, 0);
    X509_set_issuer_name(m_x509, name);
    add(NID_subject_alt_name, "IP:" + host);
    add(NID_basic_constraints, "CA:TRUE");
    X509_sign(m_x509, m_key, EVP_sha256());
  }
  ~Certificate() {
    X509_free(m_x509);
    EVP_PKEY_free(m_key);
  }
  Certificate(const Certificate&) = delete;
  X509* x509() const { return m_x509; }
  EVP_PKEY* key() const { return m_key; }
  std::string text() const {
    BIO* memory = BIO_new(BIO_s_mem());
    PEM_write_bio_X509(memory, m_x509);
    char* letters = nullptr;
    const long size = BIO_get_mem_data(memory, &letters);
    std::string text(letters, static_cast<size_t>(size));
    BIO_free(memory);
    return text;
  }

 private:
  void add(int kind, const std::string& value) {
    X509_EXTENSION* extension = X509V3_EXT_conf_nid(nullptr, nullptr, kind, value.c_str());
    X509_add_ext(m_x509, extension, -1);
    X509_EXTENSION_free(extension);
  }
  EVP_PKEY* m_key;
  X509* m_x509;
};

// Give it its answers with server().Get(...) and the like, then start().
class TlsServer {
 public:
  explicit TlsServer(const std::string& host = "127.0.0.1")
      : m_certificate(host), m_server(m_certificate.x509(), m_certificate.key()) {
    m_server.set_tcp_nodelay(true);
    m_server.set_keep_alive_timeout(1);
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
  Certificate m_certificate;
  httplib::SSLServer m_server;
  std::thread m_thread;
  int m_port = 0;
};

}  // namespace engine
