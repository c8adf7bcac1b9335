/*
 * Cuts talk text into plain parts and item parts, in the order in which they appear. parseTalk
 * puts in the player's name, then goes from one object tag to the next: the text before a tag
 * passes through linesOf, which drops markup and makes line breaks, and the tag's attributes
 * become an item. The results own their strings and don't refer to the input.
 */
#include "gui/windows/npc/TalkText.h"

#include <algorithm>
#include <cstdlib>
#include <optional>

#include "model/text/ServerText.h"

namespace {

constexpr size_t npos = std::string_view::npos;

std::string withPlayerName(std::string_view text, std::string_view name) {
  constexpr std::string_view kMarker = "(GetName)";
  std::string result;
  // The search goes on behind the marker in the input, so an inserted name isn't searched itself.
  for (size_t at; (at = text.find(kMarker)) != npos; text.remove_prefix(at + kMarker.size()))
    result.append(text.substr(0, at)).append(name);
  return result.append(text);
}

// What follows `key`: in quotes of either kind, or up to the next double quote.
std::optional<std::string> attribute(std::string_view tag, std::string_view key) {
  const size_t at = tag.find(key);
  if (at == npos) return std::nullopt;
  tag.remove_prefix(at + key.size());
  // An unquoted value may take in more than itself: in "id=5 group=1" the value of id is "5
  // group=1", from which strtol still reads 5.
  const char quote = tag.starts_with('\'') ? '\'' : '"';
  if (tag.starts_with(quote)) tag.remove_prefix(1);
  return std::string(tag.substr(0, tag.find(quote)));
}

// Text behind a paragraph or break begins a new line.
std::string linesOf(std::string_view text) {
  std::string lines;
  bool isBroken = false;
  for (;;) {
    const size_t open = findAnyTag(text, 0), close = text.find('>', open);
    std::string_view shown = text.substr(0, close == npos ? npos : open);
    if (isBroken)  // the text may have line breaks of its own there
      shown.remove_prefix(std::min(shown.find_first_not_of(" \t\r\n"), shown.size()));
    // isBroken lasts until something visible follows, so "a</p><br>b" becomes two lines without an
    // empty one between, and no break stands at the start or end.
    if (isBroken && !lines.empty() && !shown.empty()) lines += '\n';
    isBroken = isBroken && shown.empty();
    lines += withEntities(shown);
    if (close == npos) return lines;
    const std::string_view tag = text.substr(open, close + 1 - open);
    isBroken |= tag == "</p>" || tag == "<br>" || tag == "<br/>";
    text.remove_prefix(close + 1);
  }
}

int numberAttribute(std::string_view tag, std::string_view key, int absent) {
  const std::optional<std::string> value = attribute(tag, key);
  return value ? static_cast<int>(std::strtol(value->c_str(), nullptr, 10)) : absent;
}

}  // namespace

std::vector<TalkPart> parseTalk(std::string_view text, std::string_view playerName) {
  constexpr std::string_view kStart = "<object", kEnd = "</object>";
  const std::string named = withPlayerName(text, playerName);
  text = named;
  const size_t lastEnd = text.rfind(kEnd);

  std::vector<TalkPart> parts;
  for (size_t at = 0;;) {
    const size_t open = text.find(kStart, at), close = text.find('>', open);
    if (std::string plain = linesOf(text.substr(at, open - at)); !plain.empty())
      parts.push_back({std::move(plain)});
    // Without a further object tag `open` is npos, and so is a search that starts there. One test
    // thus covers the end of the text and an unclosed tag.
    if (close == npos) return parts;

    const std::string_view tag = text.substr(open, close - open);
    TalkPart item{.isItem = true,
                  .objectId = numberAttribute(tag, "id=", 0),
                  .onClick = attribute(tag, "OnClick=").value_or(""),
                  .group = numberAttribute(tag, "group=", -1)};
    at = close + 1;
    // Once this holds, the search for the closing tag can't fail. Otherwise the item has no text,
    // and what follows its tag is read as plain talk.
    if (lastEnd != npos && lastEnd >= at) {
      const size_t end = text.find(kEnd, at);
      item.text = withoutTags(text.substr(at, end - at));
      at = end + kEnd.size();
    }
    parts.push_back(std::move(item));
  }
}

// Groups don't nest, since the first bracket of the matching kind ends one: "a(b(c)d)e" becomes
// "ad)e". A group that isn't closed takes the rest of the label with it.
std::string withoutBracketGroups(std::string_view label) {
  std::string result;
  for (;;) {
    const size_t open = label.find_first_of("({");
    result.append(label.substr(0, open));
    if (open == npos) return result;
    const size_t close = label.find(label[open] == '(' ? ')' : '}', open);
    if (close == npos) return result;
    label.remove_prefix(close + 1);
  }
}
