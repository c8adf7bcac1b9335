#include "model/text/ServerText.h"

#include <algorithm>
#include <charconv>
#include <optional>
#include <string_view>

#include "engine/engine.h"

namespace {

struct Replacement {
  std::string_view from, to;
};

constexpr Replacement kEntities[] = {
    {"&lt;", "<"}, {"&gt;", ">"}, {"&quot;", "\""}, {"&apos;", "'"}, {"&amp;", "&"}};
constexpr Replacement kTags[] = {{"<n>", "\n"}, {"</n>", ""}, {"<p>", "\n"}, {"</p>", ""}};
constexpr size_t kMaxEntityBytes = 11;  // from "&" to ";"
constexpr char kControlByte = '\x02';
constexpr size_t kControlArgumentBytes = 4;

// Also replaces occurrences that a replacement forms. `to` is shorter than `from`.
std::string replaceRepeatedly(std::string_view text, const Replacement& replacement) {
  std::string result;
  for (const char c : text) {
    result += c;
    while (result.ends_with(replacement.from))
      result.replace(result.size() - replacement.from.size(), replacement.from.size(), replacement.to);
  }
  return result;
}

// The value between "&#" and ";".
std::optional<uint32_t> entityValue(std::string_view digits) {
  int base = 10;
  if (digits.starts_with('x') || digits.starts_with('X')) {
    base = 16;
    digits.remove_prefix(1);
  }
  uint32_t value = 0;
  const char* const end = digits.data() + digits.size();
  const auto [stop, error] = std::from_chars(digits.data(), end, value, base);
  if (error != std::errc() || stop != end || value == 0) return {};
  return value;
}

std::string decodeNumericEntities(std::string_view text) {
  std::string result;
  while (!text.empty()) {
    const size_t end =
        text.starts_with("&#") ? text.substr(0, kMaxEntityBytes).find(';') : std::string_view::npos;
    const auto value = end != std::string_view::npos ? entityValue(text.substr(2, end - 2)) : std::nullopt;
    if (!value) {
      result += text.front();
      text.remove_prefix(1);
      continue;
    }
    if (*value <= 0xFFFF) engine::appendLetter(result, *value);
    text.remove_prefix(end + 1);
  }
  return result;
}

std::string dropControlsAndMarkup(std::string_view text) {
  std::string result;
  bool inTag = false;
  for (size_t at = 0; at < text.size(); ++at) {
    const char c = text[at];
    if (c == kControlByte)
      at += kControlArgumentBytes;
    else if (c == '<')
      inTag = true;
    else if (c == '>' && inTag)
      inTag = false;
    else if (!inTag)
      result += c;
  }
  return result;
}

}  // namespace

std::string sanitizeServerText(std::string text) {
  for (const Replacement& entity : kEntities) text = replaceRepeatedly(text, entity);
  text = decodeNumericEntities(text);
  for (const Replacement& tag : kTags) text = replaceRepeatedly(text, tag);
  return dropControlsAndMarkup(text);
}

std::string noticeText(const std::string& text) {
  std::string result = sanitizeServerText(text);
  std::ranges::replace(result, '[', '(');
  std::ranges::replace(result, ']', ')');
  return result;
}
