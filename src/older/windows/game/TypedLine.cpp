/*
 * Finds out to whom a chat line is addressed and prepares the text to be sent. textToSend() strips
 * tags and control codes before it puts in the linked item, whose own tags would be lost
 * otherwise. The length is checked last, so that the link and the ending count too.
 */
#include "older/windows/game/TypedLine.h"

#include <algorithm>
#include <cctype>

#include "engine/base/Text.h"
#include "older/world/shell/ClientValues.h"

namespace {

constexpr size_t kLongestName = 63;

// Tags of the server's own texts.
constexpr std::string_view kTags[] = {"color", "bclr", "pic", "link", "enter"};

bool beginsTag(std::string_view text) {
  // Five letters are enough, as no tag is longer; "<COLOR=red>" gives "color".
  std::string word(text.substr(1, 5));
  std::ranges::transform(word, word.begin(), [](unsigned char c) { return std::tolower(c); });
  return std::ranges::any_of(kTags, [&](std::string_view tag) { return word.starts_with(tag); });
}

std::string cleaned(std::string_view text) {
  std::string clean;
  while (!text.empty()) {
    if (text[0] == '<' && beginsTag(text)) {
      const size_t end = text.find('>');
      // A tag that is never closed takes the rest of the text with it.
      text.remove_prefix(end == text.npos ? text.size() : end + 1);
      continue;
    }
    const char32_t letter = engine::nextLetter(text);
    if (letter >= ' ' && letter != 0x7F) engine::appendLetter(clean, letter);
  }
  return clean;
}

}  // namespace

TypedLine readTypedLine(std::string_view typed) {
  TypedLine line{.text = std::string(typed)};
  if (typed.empty() || (typed[0] != '/' && typed[0] != '&')) return line;
  const size_t end = typed.find(": ", 1);
  // In "/Ann: hi" the colon is at 4, so the name has 3 letters and the text starts at 6. Without
  // ": " the rest is all name.
  line.name = engine::cutText(typed.substr(1, end == typed.npos ? end : end - 1), kLongestName);
  line.text = end == typed.npos ? "" : typed.substr(end + 2);
  if (line.name.empty()) return line;
  line.to = typed[0] == '/' ? TypedLine::Player : TypedLine::Channel;
  line.isAddressed = end != typed.npos;
  return line;
}

std::string replaceMessage(const std::string& text, const std::string& mark, const std::string& replacement) {
  const size_t at = text.find(mark);
  return at == std::string::npos ? text : text.substr(0, at) + replacement;
}

std::string textToSend(std::string_view typed, const KItemLink_Bak& item, std::string_view ending) {
  std::string text = cleaned(typed);
  size_t open = std::string::npos;
  if (item.id) open = text.find("<" + item.name + ">");  // ">_<" may stand before it
  // The last byte is left out, so a single "<" at the very end is not replaced.
  if (item.id && open == std::string::npos) open = text.substr(0, text.size() - !text.empty()).find('<');
  if (open != std::string::npos) {
    const size_t end = text.find('>', open);
    text.replace(open, end == std::string::npos ? 1 : end + 1 - open,
                 engine::textf("<c=%d><%s><c>", item.value, item.name.c_str()));
  }
  text += ending;
  return text.size() > kMostSent ? "" : text;
}
