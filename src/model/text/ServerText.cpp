/*
 * Reduces marked-up text to plain text in steps whose order decides the result.
 * sanitizeServerText() decodes entities first, then turns line tags into line breaks, and removes
 * control sequences and the remaining tags last, so "&lt;n&gt;" ends up as a line break.
 * withoutTags() removes the tags before it decodes, so a "<" written as an entity stays in the
 * text.
 */
#include "model/text/ServerText.h"

#include <algorithm>
#include <charconv>
#include <optional>
#include <string_view>

#include "engine/base.h"

namespace {

struct Replacement {
  std::string_view from, to;
};

// "&amp;" comes last, so "&amp;lt;" becomes the text "&lt;" and isn't decoded further in the same
// call.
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
    // Matching the end of the result, not of the source, catches tags that close up: in "</</n>n>"
    // removing the inner one leaves "</", and "n>" then completes another.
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
  // Refuses empty digits, trailing characters, a number beyond 32 bits and 0; the caller then
  // leaves the entity as written.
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
    // Larger values vanish together with their entity. "&#x41;" has its ";" at 5, so "x41" is read
    // as 65 and adds "A".
    if (*value <= 0xFFFF) engine::appendLetter(result, *value);
    text.remove_prefix(end + 1);
  }
  return result;
}

std::string withoutControls(std::string_view text) {
  std::string result;
  for (size_t at = 0; at < text.size(); ++at) {
    if (text[at] == kControlByte) {
      // With the loop's own step this passes five bytes; a sequence cut short simply ends the
      // loop.
      at += kControlArgumentBytes;
    } else {
      result += text[at];
    }
  }
  return result;
}

std::string withoutMarkup(std::string_view text) {
  std::string result;
  for (;;) {
    const size_t open = findAnyTag(text, 0), close = text.find('>', open);
    result.append(text.substr(0, open));
    // A tag that is never closed takes the rest of the text with it: "a<b" gives "a".
    if (close == std::string_view::npos) return result;
    text.remove_prefix(close + 1);
  }
}

}  // namespace

size_t findAnyTag(std::string_view text, size_t from) {
  for (size_t at = text.find('<', from); at != std::string_view::npos; at = text.find('<', at + 1)) {
    // A "<" at the very end counts as text, like those in "1 < 2" and "<3".
    const char next = at + 1 < text.size() ? text[at + 1] : ' ';
    if (next == '/' || (next >= 'a' && next <= 'z') || (next >= 'A' && next <= 'Z')) return at;
  }
  return std::string_view::npos;
}

std::string withEntities(std::string_view text) {
  std::string result(text);
  if (text.find('&') == std::string_view::npos) return result;
  for (const Replacement& entity : kEntities) result = replaceRepeatedly(result, entity);
  // Runs after the named entities, so "&amp;#60;" also turns into "<".
  return decodeNumericEntities(result);
}

std::string withoutTags(std::string_view text) { return withEntities(withoutMarkup(text)); }

std::string sanitizeServerText(std::string text) {
  text = withEntities(text);
  // Has to precede withoutMarkup(), which would drop these tags without leaving a line break.
  for (const Replacement& tag : kTags) text = replaceRepeatedly(text, tag);
  // Controls go before the markup, as their argument bytes may happen to be "<" or ">".
  return withoutMarkup(withoutControls(text));
}

std::string noticeText(const std::string& text) {
  std::string result = sanitizeServerText(text);
  // Done after the decoding, so brackets that came as entities are replaced too.
  std::ranges::replace(result, '[', '(');
  std::ranges::replace(result, ']', ')');
  return result;
}
