#include "net/Message.h"

#include <mutex>
#include <set>

#include "engine/engine.h"

namespace {

constexpr size_t kMostPadding = 7;

}  // namespace

std::string_view Message::text(size_t offset, size_t width) const {
  if (offset >= size()) return {};
  return textIn(engine::textOf(m_bytes).substr(offset, width));
}

void Message::logRest(size_t bytesRead) const {
  if (size() <= bytesRead + kMostPadding) return;
  static std::mutex lock;
  static std::set<std::pair<uint8_t, uint8_t>> known;
  {
    const std::lock_guard guard(lock);
    if (!known.insert({command(), parameter()}).second) return;
  }
  engine::logLine(
      engine::LogLevel::Info, "ZEL_DEBUG",
      engine::textf("Message %u, %u: %zu bytes, %zu read", command(), parameter(), size(), bytesRead));
}
