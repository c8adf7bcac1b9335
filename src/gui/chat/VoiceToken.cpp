/*
 * Writes and reads the token that stands for a voice clip in a chat line: "[v:ab12:7]" is clip
 * ab12, 7 seconds long. A text counts as a clip if the token fills it entirely, the id passes
 * isClipId() and the length is within kMaxSeconds.
 */
#include <algorithm>
#include <charconv>
#include <climits>

#include "engine/engine.h"
#include "gui/chat/ZELVoiceMessage.h"

namespace {

constexpr std::string_view kStart = "[v:";
constexpr size_t kMinTokenBytes = 8, kMaxTokenBytes = 63, kMaxIdBytes = 32;

bool isDigit(char c) { return c >= '0' && c <= '9'; }

bool isIdLetter(char c) {
  return isDigit(c) || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_' || c == '-';
}

}  // namespace

// The permitted letters exclude ':' and ']', so an id can't disturb the token around it.
bool ZELVoiceMessage::isClipId(std::string_view id) {
  return !id.empty() && id.size() <= kMaxIdBytes && std::ranges::all_of(id, isIdLetter);
}

std::string ZELVoiceMessage::makeToken(const std::string& id, int seconds) {
  return textf("[v:%s:%d]", id.c_str(), seconds).substr(0, kMaxTokenBytes);
}

bool ZELVoiceMessage::parseToken(const std::string& text, std::string& id, int& seconds) {
  if (text.size() < kMinTokenBytes || !text.starts_with(kStart) || text.back() != ']') return false;
  const std::string_view inside =
      std::string_view(text).substr(kStart.size(), text.size() - kStart.size() - 1);
  const size_t colon = inside.rfind(':');
  if (colon == std::string_view::npos) return false;
  const std::string_view name = inside.substr(0, colon), digits = inside.substr(colon + 1);
  if (!isClipId(name)) return false;
  if (digits.empty() || !std::ranges::all_of(digits, isDigit)) return false;
  id = name;
  // With digits alone, the one possible error is overflow, which leaves `seconds` unset. INT_MAX
  // then fails the limit below.
  if (std::from_chars(digits.data(), digits.data() + digits.size(), seconds).ec != std::errc())
    seconds = INT_MAX;
  return seconds <= kMaxSeconds;
}

std::string ZELVoiceMessage::tokenPlainText(int seconds) { return textf("[Tin thoại %d giây]", seconds); }
