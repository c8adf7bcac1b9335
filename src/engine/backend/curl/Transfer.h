/*
 * Owns what curl needs for one request: the handle, the header list, the certificates and the
 * received body. The order of use is construct, check ready(), perform, finish(), and release() if
 * the handle is to be used again.
 */
#pragma once
#include <curl/curl.h>

#include <atomic>
#include <memory>

#include "engine/system/Http.h"

namespace engine {

struct CurlDeleter {
  void operator()(CURL* handle) const { curl_easy_cleanup(handle); }
  void operator()(curl_slist* list) const { curl_slist_free_all(list); }
};
using CurlHandle = std::unique_ptr<CURL, CurlDeleter>;

// One running request. The request must outlive it.
class Transfer {
 public:
  Transfer(CurlHandle, const HttpRequest&, std::shared_ptr<const std::string> certificates,
           const std::atomic<bool>& ending);
  // curl holds pointers to this object, so it can't be copied or moved.
  Transfer(const Transfer&) = delete;
  CURL* handle() const { return m_handle.get(); }
  bool ready() const { return m_ready; }  // false: such a request can't be sent
  HttpReply finish(CURLcode);
  CurlHandle release();

 private:
  template <class T>
  void set(CURLoption option, T value) {
    // Once false it stays false, so options can be set in a row and checked once at the end.
    m_ready &= curl_easy_setopt(m_handle.get(), option, value) == CURLE_OK;
  }
  void setBody();
  void setHeaders();
  bool take(Bytes);
  static size_t write(char* bytes, size_t one, size_t count, void* self);
  static int report(void* self, curl_off_t total, curl_off_t now, curl_off_t upTotal, curl_off_t upNow);

  CurlHandle m_handle;
  const HttpRequest& m_request;
  std::shared_ptr<const std::string> m_certificates;
  // Belongs to the service that made the transfer and may change on another thread while this one
  // runs.
  const std::atomic<bool>& m_ending;
  // curl refers to the list without copying it, so it is kept for the whole transfer.
  std::unique_ptr<curl_slist, CurlDeleter> m_headers;
  std::vector<uint8_t> m_body;
  bool m_ready = true;
};

}  // namespace engine
