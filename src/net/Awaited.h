#pragma once
#include <cstdint>
#include <optional>

// A request whose answer is still to come. The server answers in order, so an answer is missing only when a
// ping that was sent later has come back. Until then the line is just slow. Main thread.
class Awaited {
 public:
  void start();                      // right after the request has gone out
  void stop() { m_sentMs.reset(); }  // its answer is here
  bool isOpen() const;               // it may still come: don't ask again, and conclude nothing

  // All answers to what was sent before then have been handled, or were lost with their connection.
  static void reached(int64_t sentMs);

 private:
  std::optional<int64_t> m_sentMs;
};
