/*
 * Builds an X.509 certificate in memory around a new P-256 key. The constructor fills in the
 * fields and signs them last. Afterwards the object lends out its key and certificate, which it
 * frees itself, or gives the certificate as PEM text.
 */
#pragma once
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <string>

namespace realm {

// A new self-signed certificate for one address. Its key is never written to a file.
class Certificate {
 public:
  explicit Certificate(const std::string& host = "127.0.0.1")
      : m_key(EVP_EC_gen("P-256")), m_x509(X509_new()) {
    constexpr long kDay = 24 * 3600;
    ASN1_INTEGER_set(X509_get_serialNumber(m_x509), 1);
    X509_set_version(m_x509, X509_VERSION_3);
    // Starts a day in the past, so a client whose clock is some hours behind still finds it valid.
    X509_gmtime_adj(X509_getm_notBefore(m_x509), -kDay);
    X509_gmtime_adj(X509_getm_notAfter(m_x509), 365 * kDay);
    X509_set_pubkey(m_x509, m_key);
    X509_NAME* name = X509_get_subject_name(m_x509);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("sandbox"),
                               -1, -1, 0);
    X509_set_issuer_name(m_x509, name);
    add(NID_subject_alt_name, "IP:" + host);
    add(NID_basic_constraints, "CA:TRUE");
    // The signature covers the fields and extensions above, so a change to them after this line
    // would make it invalid.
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
    // Copies the letters, which belong to the BIO and are gone after BIO_free().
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

}  // namespace realm
