#pragma once
#include <atomic>
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Text.h"

namespace engine {

inline constexpr size_t kMostInMemory = 64u << 20;

struct HttpRequest {
  std::string url, method = "GET", tag = {};  // http and https only
  std::vector<std::string> headers = {};      // "Name: value"
  std::vector<uint8_t> body = {};
  int64_t from = 0;                                           // resume at this byte
  float seconds = 60, connectSeconds = 15, idleSeconds = 30;  // 0: no limit
  // Called where the transfer runs: with fetch the caller's thread, with send one of Http's own.
  std::function<bool(Bytes)> sink = {};  // takes the body of a good answer in pieces; false: stop
  size_t mostInMemory = kMostInMemory;   // a longer body without a sink fails
  std::function<void(int64_t now, int64_t total)> progress = {};  // total 0: unknown yet
  const std::atomic<bool>* stop = nullptr;  // once true, the transfer fails within a second
};

struct HttpReply {
  bool ok = false;                 // status 200 to 299, and whole
  int status = 0;                  // 0: no answer, or a broken one
  int64_t length = -1;             // as announced; −1: not
  std::vector<uint8_t> body = {};  // without a sink; at most mostInMemory
  std::string tag = {};
};

// Certificates are always checked. Several requests run at once and finish in any order, possibly after the
// caller is gone: callbacks capture a WeakPtr.
class Http {
 public:
  virtual ~Http() = default;
  virtual void send(HttpRequest, std::function<void(const HttpReply&)>) = 0;  // calls back on the main thread
  virtual HttpReply fetch(const HttpRequest&) = 0;                            // blocks: for worker threads
  virtual void trust(const std::string& certificateFile) = 0;                 // beside the system's

  // At the program's end: cancels running requests without callbacks, and refuses new ones.
  virtual void close() = 0;
};

}  // namespace engine
