/*
 * Answers each question about an NPC type from a short list of numbers, with a default for types
 * that are not listed.
 */
#include "scene/entities/NpcTypes.h"

#include <algorithm>
#include <initializer_list>

namespace {

bool isOneOf(int type, std::initializer_list<int> types) {
  return std::ranges::find(types, type) != types.end();
}

}  // namespace

bool npcTypeAlwaysShowsName(int type) {
  return isOneOf(type, {6, 7, 8, 15, 16, 17, 19, 20, 22, 23, 24, 25, 30});
}

bool npcTypeShowsLevel(int type) {
  // The exceptions are listed here, so an unknown type or -1 shows its level; the same goes for
  // blocking the path and the death animation.
  return !isOneOf(type, {6, 7, 8, 15, 16, 17, 19, 20, 21, 22, 23, 24, 25, 32});
}

bool isFunctionNpcType(int type) { return isOneOf(type, {6, 7, 15, 16, 19, 20, 24, 25, 30}); }

bool isGatheredNpcType(int type) { return isOneOf(type, {21, 32}); }

bool npcTypeBlocksPath(int type) { return !isOneOf(type, {23, 29, 30}); }

bool npcTypeHasDeathAnimation(int type) {
  return !isOneOf(type, {4, 6, 7, 8, 10, 15, 16, 17, 19, 20, 21, 22, 23, 24, 25, 29, 30, 32});
}

// No type is in two lists, so the order of the checks doesn't matter. Unlisted types are white.
engine::Color3B npcTypeNameColor(int type) {
  if (isOneOf(type, {2, 3, 8})) return {0, 245, 10};
  if (isOneOf(type, {4, 15})) return {255, 140, 0};
  if (isOneOf(type, {5, 20, 33})) return {255, 0, 0};
  if (isOneOf(type, {6, 7})) return {255, 250, 150};
  if (isOneOf(type, {19, 21})) return {0, 255, 0};
  if (isOneOf(type, {24, 31})) return {110, 3, 178};
  return engine::kWhite;
}
