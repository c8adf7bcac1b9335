/*
 * Turns saved values into text and back. encoded serializes the values that have been used and
 * packs them with encode; decode undoes the packing when saved first needs a value, and keepUnread
 * sets aside text that doesn't fit the type.
 */
#include "sandbox/realm/StateStore.h"

#include <charconv>

#include "engine/base/Log.h"
#include "sandbox/realm/Bytes.h"

namespace realm {
namespace {

// The text is hexadecimal. Records are mostly zeros, so a zero byte is followed by the length of its run.
constexpr size_t kLongestRun = 255;

// The bytes 5 0 0 0 7 become 05 00 03 07. A run of 300 zeros is split into 00 ff 00 2d, since a
// length must fit in one byte.
std::string encode(std::string_view bytes) {
  std::string packed;
  for (size_t at = 0; at < bytes.size();) {
    packed += bytes[at];
    const size_t run = std::min({bytes.find_first_not_of('\0', at), bytes.size(), at + kLongestRun}) - at;
    if (run > 0) packed += static_cast<char>(run);
    at += std::max<size_t>(run, 1);
  }
  return hex(packed);
}

}  // namespace

std::string StateStore::decode(const std::string& text) {
  std::string bytes;
  bool isRunLength = false;
  for (size_t at = 0; at + 2 <= text.size(); at += 2) {
    uint8_t byte = 0;
    std::from_chars(&text[at], &text[at + 2], byte, 16);
    if (isRunLength) {
      bytes.append(byte, '\0');
    } else if (byte != 0) {
      bytes += static_cast<char>(byte);
    }
    isRunLength = !isRunLength && byte == 0;
  }
  return bytes;
}

std::string StateStore::keepUnread(const std::string& name, const std::string& text) {
  const std::string kept = name + ".unread";
  engine::logLine(engine::LogLevel::Error, "realm",
                  (owner.empty() ? "the world" : owner) + ": the saved value \"" + name +
                      "\" can't be read. It is exchanged with what \"" + kept + "\" holds, or begins anew.");
  // Inserting into a std::map moves no other entry, so the slot that saved refers to stays valid.
  return std::exchange(m_saved[kept].text, text);
}

std::map<std::string, std::string> StateStore::encoded() const {
  std::map<std::string, std::string> texts;
  for (const auto& [name, slot] : m_saved) {
    std::string bytes;
    if (slot.value) slot.write(bytes, slot.value.get());
    // A value not used since it was restored goes back as the text it came in.
    texts[name] = slot.value ? encode(bytes) : slot.text;
  }
  return texts;
}

}  // namespace realm
