/*
 * Reads the XML property list that says where each piece lies in an atlas picture. A dictionary
 * there is a flat row of keys, each followed by its value, so lookups find the key and take the
 * next element. The helpers accept null, and what is missing becomes an empty text, 0 or false
 * instead of an error. The format number decides which keys describe a piece.
 */
#include "engine/picture/Atlas.h"

#include <tinyxml2.h>

#include <array>
#include <cstdlib>
#include <cstring>

namespace engine {
namespace {

using Element = tinyxml2::XMLElement;

// What stands beside a key of a dictionary; null when there is none.
const Element* valueOf(const Element* dictionary, const char* key) {
  // Accepting null lets lookups be nested without checks between them.
  if (!dictionary) return nullptr;
  for (const Element* one = dictionary->FirstChildElement("key"); one; one = one->NextSiblingElement("key"))
    if (one->GetText() && !std::strcmp(one->GetText(), key)) return one->NextSiblingElement();
  return nullptr;
}

std::string textOf(const Element* value) { return value && value->GetText() ? value->GetText() : ""; }

// A missing value reads as 0. The bound also turns infinity into 0 and keeps the format number
// within the range of an int.
float numberOf(const Element* value) {
  const float number = std::strtof(textOf(value).c_str(), nullptr);
  return std::abs(number) < 1e6f ? number : 0;  // also what is no number
}

// "{{1,2},{3,4}}": the numbers in their order.
template <size_t count>
std::array<float, count> numbersOf(const Element* value) {
  std::array<float, count> numbers{};
  const std::string text = textOf(value);
  const char* at = text.c_str();
  for (float& number : numbers) {
    // Skips braces and commas up to the next number. In "{{1,2},{3,4}}" the first step passes "{{"
    // and strtof stops at ",2". When the text ends early, the remaining numbers are 0.
    at += std::strcspn(at, "+-.0123456789");
    char* end = nullptr;
    number = std::strtof(at, &end);
    if (!(std::abs(number) < 1e6f)) number = 0;
    at = end;
  }
  return numbers;
}

// Booleans in a property list are told by the element's name; they have no text.
bool isTrue(const Element* value) { return value && !std::strcmp(value->Name(), "true"); }

Atlas::Piece readPiece(const Element* entry, int format) {
  Atlas::Piece piece;
  // Formats 0 and 1 keep each number under a key of its own. Later ones keep groups as text, and
  // format 3 uses other names for them.
  if (format <= 1) {
    const auto number = [&](const char* key) { return numberOf(valueOf(entry, key)); };
    piece.pixels = {number("x"), number("y"), number("width"), number("height")};
    piece.offset = {number("offsetX"), number("offsetY")};
    piece.whole = {std::abs(number("originalWidth")), std::abs(number("originalHeight"))};
    return piece;
  }
  const bool third = format == 3;
  const auto pixels = numbersOf<4>(valueOf(entry, third ? "textureRect" : "frame"));
  const auto offset = numbersOf<2>(valueOf(entry, third ? "spriteOffset" : "offset"));
  const auto whole = numbersOf<2>(valueOf(entry, third ? "spriteSourceSize" : "sourceSize"));
  piece.pixels = {pixels[0], pixels[1], pixels[2], pixels[3]};
  piece.offset = {offset[0], offset[1]};
  piece.whole = {whole[0], whole[1]};
  piece.turned = isTrue(valueOf(entry, third ? "textureRotated" : "rotated"));
  return piece;
}

}  // namespace

std::optional<Atlas> readAtlas(Bytes propertyList) {
  tinyxml2::XMLDocument document;
  const std::string_view text = engine::textOf(propertyList);
  if (document.Parse(text.data(), text.size()) != tinyxml2::XML_SUCCESS) return std::nullopt;
  const Element* list = document.FirstChildElement("plist");
  const Element* top = list ? list->FirstChildElement("dict") : nullptr;
  const Element* frames = valueOf(top, "frames");
  if (!frames || std::strcmp(frames->Name(), "dict")) return std::nullopt;
  const Element* about = valueOf(top, "metadata");
  // Without metadata this gives 0, so such a list is read as format 0.
  const int format = static_cast<int>(numberOf(valueOf(about, "format")));
  if (format < 0 || format > 3) return std::nullopt;

  Atlas atlas;
  atlas.picture = textOf(valueOf(about, "textureFileName"));
  for (const Element* key = frames->FirstChildElement("key"); key; key = key->NextSiblingElement("key")) {
    const Element* entry = key->NextSiblingElement();
    // An odd entry is skipped and doesn't spoil the others.
    if (!entry || std::strcmp(entry->Name(), "dict")) continue;
    Atlas::Piece piece = readPiece(entry, format);
    piece.name = textOf(key);
    if (piece.name.empty() || piece.pixels.empty()) continue;
    atlas.pieces.push_back(piece);
    // Aliases are further names for the same rectangle. Each becomes a full piece of its own that
    // differs only in its name, so a search by name needs no special case.
    const Element* aliases = format == 3 ? valueOf(entry, "aliases") : nullptr;
    const Element* alias = aliases ? aliases->FirstChildElement("string") : nullptr;
    for (; alias; alias = alias->NextSiblingElement("string")) {
      piece.name = textOf(alias);
      if (!piece.name.empty()) atlas.pieces.push_back(piece);
    }
  }
  return atlas;
}

}  // namespace engine
