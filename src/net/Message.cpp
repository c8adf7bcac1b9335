#include "net/Message.h"

#include <mutex>
#include <set>

#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace {

constexpr size_t kMostPadding = 7;

}  // namespace

std::string_view textIn(std::string_view field) {
  const std::string_view text = field.substr(0, field.find('\0'));
  // A letter has at most four bytes, so a torn one begins at one of the last three.
  for (size_t back = 1; back <= std::min<size_t>(3, text.size()); ++back) {
    const auto byte = static_cast<uint8_t>(text[text.size() - back]);
    if ((byte & 0xC0) == 0x80) continue;
    const size_t length = byte >= 0xF0 ? 4 : byte >= 0xE0 ? 3 : byte >= 0xC0 ? 2 : 1;
    return length > back ? text.substr(0, text.size() - back) : text;
  }
  return text;
}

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
