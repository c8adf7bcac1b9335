// ZELPakManager: the texture of a location, and its metadata.
#include <charconv>

#include "res/sprites/PakFrames.h"

namespace {

// The answer of getHitbox if neither a picture nor a group frame is found.
constexpr Rect kBoxOfMissing{0, 0, 1024, 768};

void appendNumber(std::string& text, int32_t number) {
  // The longest number, "-2147483648", has 11 characters, so the conversion can't run out of
  // space.
  char digits[12];
  text += '|';
  text.append(digits, std::to_chars(digits, digits + sizeof digits, number).ptr);
}

// Reuses one string, so that finding a cached texture doesn't allocate.
const std::string& makeLookupKey(const std::string& name, int32_t group, int32_t frame) {
  // The key looks like "body|3|12". The next call on the same thread overwrites it, so a caller
  // that goes on working must copy it.
  thread_local std::string key;
  key = name;
  appendNumber(key, group);
  appendNumber(key, frame);
  return key;
}
const std::string& makeLookupKey(const stResourceLocation& location) {
  return makeLookupKey(location.name, location.effectiveGroup(), location.effectiveFrame());
}

}  // namespace

Texture* ZELPakManager::getTexture(const stResourceLocation& location, Rect* rect, Size* size) {
  const std::string& lookup = makeLookupKey(location);
  // The order runs from cheap to costly: the resolved key, the missing keys, textures the engine
  // already has, and only then files.
  if (Texture* known = knownTexture(lookup, rect, size)) return known;
  if (missingKeys.contains(lookup)) return nullptr;

  // `lookup` refers to the shared string, so the key is copied before other methods are called.
  const std::string key = lookup, groupKey = groupKeyOf(location);
  if (missingKeys.contains(groupKey)) return nullptr;
  if (Texture* decoded = decodedTexture(location, key, rect, size)) return decoded;

  const Loaded group = loadGroup(location, "TEX");
  if (!group.textures.empty()) {
    const FrameMeta& meta = frameMetaCache[key] = {group.rects[0], group.sizes[0]};
    if (rect) *rect = meta.rect;
    if (size) *size = meta.canvasSize;
    // An unreadable first frame has a null texture. It is returned as such, with its metadata set
    // but no resolved key, and singlePicture isn't tried.
    if (group.textures[0]) resolvedKeys[key] = group.textureKeys[0];
    return group.textures[0];
  }
  if (!isMapResourceName(location)) {
    if (Texture* single = singlePicture(location, key)) return single;
  } else if (!group.fileExists) {
    // An existing file without this frame blocks only the frame's key, not the group.
    missingKeys.insert(groupKey);
  }
  missingKeys.insert(key);
  return nullptr;
}

Texture* ZELPakManager::knownTexture(const std::string& key, Rect* rect, Size* size) {
  const auto resolved = resolvedKeys.find(key);
  if (resolved == resolvedKeys.end()) return nullptr;
  Texture* const texture = app().pictures.texture(resolved->second);
  if (!texture) {
    resolvedKeys.erase(resolved);  // the engine has dropped it
    return nullptr;
  }
  if (rect || size) {
    const auto meta = frameMetaCache.find(key);
    // The texture is there but its trim is not. Null makes getTexture go on to loadGroup, which
    // supplies both.
    if (meta == frameMetaCache.end()) return nullptr;
    if (rect) *rect = meta->second.rect;
    if (size) *size = meta->second.canvasSize;
  }
  texture->setSmooth(false);
  return texture;
}

// Finds a texture that was loaded for an animation or another location. Its trim is then unknown.
Texture* ZELPakManager::decodedTexture(const stResourceLocation& location, const std::string& key, Rect* rect,
                                       Size* size) {
  const std::string frame = "_" + std::to_string(location.effectiveFrame());
  // Frame 4 is searched as "_a4_f0", the first picture of animation 4, and as "_4", the fourth
  // entry counted from 0 in a list.
  const std::string animation = "_a" + frame.substr(1) + "_f0";
  for (const std::string& path : getPossiblePaths(location)) {
    // If all animations of a file were read at once, their pictures are numbered consecutively.
    const bool counted = grpMetaCache.contains(backslashed(path) + "#-1");
    for (const std::string& end : {animation, frame}) {
      if (counted && end == frame) continue;
      if (!app().pictures.texture(path + end)) continue;
      // Gives up although the texture exists, so that getTexture loads the group and learns the
      // trim.
      if ((rect || size) && !frameMetaCache.contains(key)) return nullptr;
      resolvedKeys[key] = path + end;
      return knownTexture(key, rect, size);
    }
  }
  return nullptr;
}

// Loads from the packs, else from the engine's files.
Texture* ZELPakManager::singlePicture(const stResourceLocation& location, const std::string& key) {
  std::vector<std::string> paths = getPossiblePaths(location);
  std::erase_if(paths, [](const std::string& path) { return path.find(".tga") == std::string::npos; });
  const auto keep = [&](Texture* texture, const std::string& path) {
    if (!texture) return false;
    texture->setSmooth(false);
    resolvedKeys[key] = path;
    // Adds empty metadata unless there is some already. Without an entry, knownTexture would
    // refuse this texture whenever a rectangle or size is wanted.
    frameMetaCache.try_emplace(key);
    return true;
  };
  // All paths are tried in the packs before the first loose file, so a picture in a pack wins even
  // if its path comes later.
  for (const std::string& path : paths)
    if (Texture* texture = loadTextureFromPak(path); keep(texture, path)) return texture;
  for (const std::string& path : paths) {
    const std::string loose = forwardslashed(path);
    Texture* texture = app().pictures.texture(loose);
    if (!texture)
      if (const auto bytes = app().files.read(loose)) texture = app().pictures.add(loose, Bytes(*bytes));
    if (keep(texture, loose)) return texture;
  }
  return nullptr;
}

std::string ZELPakManager::debugResolvedTextureKey(const stResourceLocation& location) const {
  const auto known = resolvedKeys.find(makeLookupKey(location));
  return known == resolvedKeys.end() ? "" : known->second;
}

Sprite* ZELPakManager::createSprite(const stResourceLocation& location, bool trimmed) {
  Rect rect;
  Size canvas;
  // Untrimmed, or for a single picture without metadata, the canvas stays empty and trimmedFrame
  // uses the whole texture.
  Texture* texture = trimmed ? getTexture(location, &rect, &canvas) : getTexture(location);
  return texture ? Sprite::create(trimmedFrame(texture, {rect.x, rect.y}, canvas)) : nullptr;
}

// ---- Offsets and boxes

Vec2 ZELPakManager::getTextureOffset(const stResourceLocation& location) {
  if (isMapResourceName(location)) return {};
  const std::string path = getTexturePath(location);
  if (const auto known = offsetCache.find(path); known != offsetCache.end()) return known->second;
  const auto bytes = app().files.read(forwardslashed(path));
  // This failure isn't cached, so the file is looked for again at the next call.
  if (!bytes || bytes->size() < 18) return {};
  return offsetCache[path] = pictureOrigin(*bytes);
}

Vec2 ZELPakManager::getFrameOffset(const stResourceLocation& location) {
  // offsetCache also holds origins under texture paths and keys. The prefix keeps the combined
  // result apart from them.
  const std::string key = "frmoff|" + makeLookupKey(location);
  if (const auto known = offsetCache.find(key); known != offsetCache.end()) return known->second;
  Vec2 offset = getTextureOffset(location);
  // A zero origin counts as none, so the offset in the group is used instead. The result is cached
  // even if it is still zero.
  if (offset == Vec2{}) {
    // loadGroup sets decodeTag, so passing the current one leaves it as it is.
    const Loaded group = loadGroup(location, decodeTag);
    if (!group.offsets.empty()) offset = group.offsets[0];
  }
  return offsetCache[key] = offset;
}

Rect ZELPakManager::getHitbox(const stResourceLocation& location) {
  const std::string key = hitboxKeyOf(location, location.effectiveFrame());
  if (const auto known = hitboxCache.find(key); known != hitboxCache.end()) return known->second;
  Rect box = kBoxOfMissing;
  // Passing the box makes loadTextureFromPak compute the visible part even for a texture that is
  // already loaded.
  if (!loadTextureFromPak(getTexturePath(location), &box)) {
    // Its frame may have been decoded under another name of the same pack.
    const Loaded group = loadGroup(location, "TEX");
    if (!group.textures.empty() && group.textures[0]) box = group.rects[0];
  }
  // The default box is cached too, so a missing picture is searched for only once.
  return hitboxCache[key] = box;
}
