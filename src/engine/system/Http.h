#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Text.h"

namespace engine {

struct HttpRequest {
  std::string url, method = "GET", tag = {};
  std::vector<std::string> headers = {};  // "Name: value"
  std::vector<uint8_t> body = {};
  int64_t from = 0;                                           // resume at this byte
  float seconds = 60, connectSeconds = 15, idleSeconds = 30;  // 0: no limit
  std::function<bool(Bytes)> sink = {};                       // takes the body in pieces; false: stop
  std::function<void(int64_t now, int64_t total)> progress = {};
};

struct HttpReply {
  bool ok = false;  // status 200 to 299
  int status = 0;   // 0: no answer
  int64_t length = -1;
  std::vector<uint8_t> body = {};
  std::string tag = {};
};

// Certificates are always checked.
class Http {
 public:
  virtual ~Http() = default;
  virtual void send(HttpRequest, std::function<void(const HttpReply&)>) = 0;  // answers on the main thread
  virtual HttpReply fetch(const HttpRequest&) = 0;                            // blocks: for worker threads
  virtual void trust(const std::string& certificateFile) = 0;                 // beside the system's
};

}  // namespace engine
