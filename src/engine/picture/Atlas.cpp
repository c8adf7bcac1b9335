/*
 * Turns a sheet's property list into an Atlas. readAtlas takes the format number from the
 * metadata, and readPiece uses it to choose the keys of a frame entry. Numbers pass through
 * numbersOf, so damaged ones become 0 instead of stopping the reading; a list that can't be
 * parsed, has no frames or has a format outside 0 to 3 gives nullopt.
 */
#include "engine/picture/Atlas.h"

#include <array>
#include <cstdlib>
#include <cstring>

#include "engine/system/PropertyList.h"

namespace engine {
namespace {

// Reads the numbers of "{{1,2},{3,4}}" in order. Missing or invalid ones are 0.
template <size_t count>
std::array<float, count> numbersOf(const std::string& text) {
  std::array<float, count> numbers{};
  const char* at = text.c_str();
  for (float& number : numbers) {
    at += std::strcspn(at, "+-.0123456789");
    char* end = nullptr;
    number = std::strtof(at, &end);
    // Written this way round, the test also turns NaN into 0. The limit keeps the format number
    // within what an int can hold.
    if (!(std::abs(number) < 1e6f)) number = 0;
    at = end;
  }
  return numbers;
}

Atlas::Piece readPiece(const PropertyList& entry, int format) {
  Atlas::Piece piece;
  // These formats keep each number under its own key and leave `turned` false; the later ones pack
  // several numbers into one text.
  if (format <= 1) {
    const auto number = [&](const char* key) { return numbersOf<1>(entry.textOf(key))[0]; };
    piece.pixels = {number("x"), number("y"), number("width"), number("height")};
    piece.offset = {number("offsetX"), number("offsetY")};
    piece.whole = {std::abs(number("originalWidth")), std::abs(number("originalHeight"))};
    return piece;
  }
  const bool third = format == 3;
  const auto pixels = numbersOf<4>(entry.textOf(third ? "textureRect" : "frame"));
  const auto offset = numbersOf<2>(entry.textOf(third ? "spriteOffset" : "offset"));
  const auto whole = numbersOf<2>(entry.textOf(third ? "spriteSourceSize" : "sourceSize"));
  piece.pixels = {pixels[0], pixels[1], pixels[2], pixels[3]};
  piece.offset = {offset[0], offset[1]};
  piece.whole = {whole[0], whole[1]};
  piece.turned = entry.textOf(third ? "textureRotated" : "rotated") == "true";
  return piece;
}

}  // namespace

std::optional<Atlas> readAtlas(Bytes propertyList) {
  const auto top = readPropertyList(propertyList);
  const PropertyList* frames = top ? top->find("frames") : nullptr;
  if (!top || !frames) return std::nullopt;
  const PropertyList* about = top->find("metadata");
  const int format = about ? static_cast<int>(numbersOf<1>(about->textOf("format"))[0]) : 0;
  if (format < 0 || format > 3) return std::nullopt;

  Atlas atlas;
  if (about) atlas.picture = about->textOf("textureFileName");
  for (const auto& [name, entry] : frames->entries) {
    Atlas::Piece piece = readPiece(entry, format);
    // An entry with an empty rectangle is dropped along with its aliases.
    if (piece.pixels.empty()) continue;
    // An alias becomes a full copy of the piece under another name; empty names are left out.
    const auto addAs = [&](const std::string& known) {
      piece.name = known;
      if (!known.empty()) atlas.pieces.push_back(piece);
    };
    addAs(name);
    if (const PropertyList* aliases = entry.find("aliases"))
      for (const PropertyList& alias : aliases->items) addAs(alias.text);
  }
  return atlas;
}

}  // namespace engine
