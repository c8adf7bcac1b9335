// ZELPakManager: from files to textures.
#include <algorithm>

#include "res/ResFile.h"
#include "res/sprites/Grp.h"
#include "res/sprites/PakFrames.h"
#include "res/streams/LittleEndian.h"

namespace {

// The budget for the undecoded files in fileCache: 64 MiB, or 40 MiB in low memory mode.
constexpr uint64_t kKeptBytes = uint64_t{64} << 20, kKeptBytesLowMemory = uint64_t{40} << 20;
constexpr uint8_t kVisibleAlpha = 10;  // fainter pixels count as transparent

// Null passes through, so a failed upload can be wrapped directly.
Texture* sharp(Texture* texture) {
  if (texture) texture->setSmooth(false);
  return texture;
}

}  // namespace

Vec2 pictureOrigin(Bytes file) {
  const std::string_view text = engine::textOf(file);
  // PNG and JPEG files have other data where a TGA header holds its origin, at bytes 8 to 11.
  if (file.size() < 18 || text.starts_with("\x89PNG") || text.starts_with("\xff\xd8")) return {};
  return {static_cast<float>(numberAt<int16_t>(&file[8])), static_cast<float>(numberAt<int16_t>(&file[10]))};
}

Frame* trimmedFrame(Texture* texture, Vec2 corner, Size canvas) {
  if (!texture || canvas.width <= 0 || canvas.height <= 0) return Frame::create(texture);
  const Size size = texture->size();
  // Converts a corner measured downwards from the top left into the distance between the two
  // centres, with y upwards. A 20 × 10 picture at (30, 20) in a 100 × 80 canvas gives x = 30 + 10
  // - 50 = -10 and y = 40 - 20 - 5 = 15.
  const Vec2 offset{corner.x + size.width / 2 - canvas.width / 2,
                    canvas.height / 2 - corner.y - size.height / 2};
  return Frame::create(texture, {0, 0, size.width, size.height}, offset, canvas);
}

// ---- Sprite groups

std::vector<Texture*> ZELPakManager::loadGRPFromPak(const std::string& path, std::vector<Rect>* rects,
                                                    int32_t selector, std::vector<Size>* sizes,
                                                    std::vector<Vec2>* offsets, uint32_t* delayMs) {
  // The results are appended, so what the caller's lists already hold stays. The delay is written
  // only if the group has entries.
  Loaded group = loadGroup(path, selector);
  const auto append = [](auto* to, const auto& from) {
    if (to) to->insert(to->end(), from.begin(), from.end());
  };
  append(rects, group.rects);
  append(sizes, group.sizes);
  append(offsets, group.offsets);
  if (delayMs && !group.textures.empty()) *delayMs = group.delayMs;
  return std::move(group.textures);
}

ZELPakManager::Loaded ZELPakManager::loadGroup(const std::string& path, int32_t selector) {
  const std::lock_guard guard(lock);
  // The request has backslashes, so both spellings of a path share one result. The texture keys
  // made in `decode` use the path as it was given.
  const std::string file = backslashed(path), request = file + "#" + std::to_string(selector);
  Loaded loaded;
  if (failedGrpKeys.contains(request)) return loaded;
  loaded.fileExists = true;
  if (recall(request, loaded)) return loaded;

  // The pointer leads into fileCache, and a later call of groupFile may evict that entry, so the
  // bytes must be decoded before then.
  const std::vector<uint8_t>* bytes = groupFile(file, true);
  const Stopwatch watch;
  auto frames = bytes ? decodeGrpFrames(*bytes, selector) : std::nullopt;
  if (!frames) {
    if (bytes) logLine(LogLevel::Error, "res", "damaged sprite group: " + request);
    // Missing and damaged files are both remembered and not tried again, but only a damaged one is
    // logged.
    failedGrpKeys.insert(request);
    loaded.fileExists = false;
    return loaded;
  }
  // The file exists but has nothing for this selector. fileExists stays true, so that callers
  // don't mark the whole group as missing.
  if (frames->frames.empty()) return loaded;
  decode(path, selector, std::move(*frames), loaded);
  grpMetaCache[request] = loaded;
  const uint64_t ms = watch.ms();
  decodeMs += ms;
  noteDecode(request, ms);
  ++decodeCount;
  return loaded;
}

// Reuses an earlier result, if the engine still has all of its textures.
bool ZELPakManager::recall(const std::string& request, Loaded& loaded) {
  const auto known = grpMetaCache.find(request);
  if (known == grpMetaCache.end()) return false;
  std::vector<Texture*> textures;
  for (const std::string& key : known->second.textureKeys) {
    textures.push_back(key.empty() ? nullptr : app().pictures.texture(key));
    // An empty key stands for an unreadable frame and is no reason to decode again. Any other key
    // without a texture makes the whole entry stale.
    if (key.empty() || textures.back()) continue;
    // The loop runs over this entry, so it must be left right after the erase.
    grpMetaCache.erase(known);
    ++grpMetaStale;
    return false;
  }
  static_cast<GrpMeta&>(loaded) = known->second;
  loaded.textures = std::move(textures);
  ++grpMetaHits;
  return true;
}

void ZELPakManager::decode(const std::string& path, int32_t selector, GrpFrames&& group, Loaded& loaded) {
  engine::Pictures& pictures = app().pictures;
  for (size_t i = 0; i < group.frames.size(); ++i) {
    const GrpFrame& frame = group.frames[i];
    std::string key = path;
    // Animation 2 gives "_a2_f0", "_a2_f1" and so on. Frame 5 of a list gives "_5", and a selector
    // of -1 numbers all pictures from "_0". decodedTexture builds the same endings and must change
    // together with these.
    if (group.animations && selector != -1)
      key += "_a" + std::to_string(selector) + "_f" + std::to_string(i);
    else
      key += "_" + std::to_string(selector == -1 ? i : static_cast<size_t>(selector));

    Texture* texture = frame.picture ? pictures.texture(key) : nullptr;
    if (frame.picture && !texture) {
      const Stopwatch watch;
      texture = pictures.add(key, *frame.picture);
      uploadMs += watch.ms();
      ++uploadCount;
    }
    if (texture) offsetCache[key] = frame.offset;
    // An unreadable frame also gets an entry in each list, so that one index fits them all.
    loaded.textures.push_back(sharp(texture));
    loaded.textureKeys.push_back(texture ? key : "");
    loaded.rects.push_back(frame.rect);
    loaded.sizes.push_back(frame.canvas);
    loaded.offsets.push_back(frame.offset);
  }
  loaded.delayMs = group.delayMs;
}

// Returns the bytes of a sprite group, cached for its next frame, or null if there is none. Of any other file
// only the header is read, because "data/NAME.pak" can be a whole archive.
const std::vector<uint8_t>* ZELPakManager::groupFile(const std::string& path, bool counted) {
  if (const auto known = fileCache.find(path); known != fileCache.end()) {
    known->second.stamp = ++fileCacheClock;
    if (counted) ++fileCacheHits;
    return &known->second.bytes;
  }
  const Stopwatch watch;
  const ResFile file(OpenResFile(path));
  std::vector<uint8_t> bytes(16);
  const uint32_t head = static_cast<uint32_t>(bytes.size()), size = file ? file->getSize() : 0;
  // A file shorter than the 16 bytes of the header is refused as well.
  if (size < head || !file->_read(bytes.data(), head) || !isGrp(bytes)) return nullptr;
  bytes.resize(size);
  // Continues where the first read stopped; resize has kept the 16 bytes already read.
  if (size > head && !file->_read(bytes.data() + head, size - head)) return nullptr;
  if (counted) {
    ++fileReads;
    fileReadBytes += size;
    fileReadMs += watch.ms();
  }

  const uint64_t budget = s_lowMemoryMode ? kKeptBytesLowMemory : kKeptBytes;
  // Makes room before the new file is added, so that the returned entry can't be the one evicted.
  // With a budget of 64 MiB and a new file of 10, the oldest go until at most 54 are left. A file
  // above the budget empties the cache and is kept all the same.
  while (fileCacheBytes + size > budget && !fileCache.empty()) {
    const auto oldest =
        std::min_element(fileCache.begin(), fileCache.end(),
                         [](const auto& a, const auto& b) { return a.second.stamp < b.second.stamp; });
    fileCacheBytes -= oldest->second.bytes.size();
    fileCache.erase(oldest);
  }
  fileCacheBytes += size;
  return &(fileCache[path] = {std::move(bytes), ++fileCacheClock}).bytes;
}

ZELPakManager::Loaded ZELPakManager::loadGroup(const stResourceLocation& location, const char* tag,
                                               bool onlyGrp) {
  decodeTag = tag;
  Loaded group;
  bool exists = false;
  const int32_t selector = location.effectiveFrame();
  for (const std::string& path : getPossiblePaths(location)) {
    if (onlyGrp && path.find(".grp") == std::string::npos) continue;
    // Each try replaces `group` and its fileExists, so `exists` collects whether any of the paths
    // had a file.
    group = loadGroup(path, selector);
    exists |= group.fileExists;
    if (!group.textures.empty()) break;
  }
  group.fileExists = exists;
  // A hitbox belongs to the requested frame; an animation uses that of its first picture.
  const size_t boxes = selector == -1 ? group.textures.size() : std::min<size_t>(group.textures.size(), 1);
  for (size_t i = 0; i < boxes; ++i)
    if (group.textures[i])
      hitboxCache[hitboxKeyOf(location, selector == -1 ? static_cast<int32_t>(i) : selector)] =
          group.rects[i];
  return group;
}

int ZELPakManager::getGroupAnimCount(const stResourceLocation& location) {
  const std::lock_guard guard(lock);
  const std::string key = location.name + "|" + std::to_string(location.effectiveGroup());
  if (const auto known = groupAnimCounts.find(key); known != groupAnimCounts.end()) return known->second;
  std::optional<uint32_t> count;
  for (const std::string& path : getPossiblePaths(location)) {
    // A file with a truncated table gives no count, so the next path is tried.
    if (const auto* bytes = groupFile(backslashed(path), false)) count = countGrpFrames(*bytes);
    if (count) break;
  }
  // A failure is cached as 0. The cap keeps a huge count from turning negative in the cast.
  return groupAnimCounts[key] = static_cast<int>(std::min<uint32_t>(count.value_or(0), INT32_MAX));
}

// ---- Single pictures

Texture* ZELPakManager::loadTextureFromPak(const std::string& path, Rect* rect, Size*) {
  if (path.empty()) return nullptr;
  Texture* const known = app().pictures.texture(path);
  if (known) {
    known->setSmooth(false);
    // Without `rect` a known texture needs no file. With it, the file is decoded again, because
    // the visible part is computed from the pixels.
    if (!rect) return known;
    *rect = {0, 0, known->size().width, known->size().height};  // the default if the file has no origin
  }

  const std::string name = backslashed(path);
  // A failure from here up to decoding returns `known`. For a new picture that is null and `rect`
  // stays untouched, which getHitbox relies on for its default box.
  if (missingTgaPaths.contains(name)) return known;
  const ResFile file(OpenResFile(name));
  if (!file) {
    missingTgaPaths.insert(name);
    lastError = "File not found in pak: " + path;
    return known;
  }
  std::vector<uint8_t> bytes;
  try {
    bytes.resize(file->getSize());
  } catch (const std::bad_alloc&) {
    lastError = "Failed to allocate memory for pak file data";
    return known;
  }
  if (!bytes.empty() && !file->_read(bytes.data(), static_cast<uint32_t>(bytes.size()))) {
    lastError = "Failed to read file data from pak";
    return known;
  }
  // Stored under the unchanged path, where pictureSequence looks it up after loading.
  offsetCache[path] = pictureOrigin(bytes);
  const auto pixels = engine::decodePicture(bytes);
  if (!pixels) {
    lastError = "Failed to parse image data from pak";
    return known;
  }
  if (rect) *rect = calculateNonTransparentRect(&*pixels);
  return known ? known : sharp(app().pictures.add(path, *pixels));
}

Rect ZELPakManager::calculateNonTransparentRect(const engine::Pixels* picture) {
  if (!picture || picture->rgba.empty()) return {};
  const int width = picture->width, height = picture->height;
  if (!picture->alpha || picture->bitsPerPixel < 32)
    return {0, 0, static_cast<float>(width), static_cast<float>(height)};
  // The limits start inverted, so that the first visible pixel sets all four. If there is none,
  // `right` stays -1 and the result is empty.
  int left = width, right = -1, top = height, bottom = -1;
  const uint8_t* alpha = picture->rgba.data() + 3;
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x, alpha += 4) {
      if (*alpha <= kVisibleAlpha) continue;
      left = std::min(left, x);
      right = std::max(right, x);
      top = std::min(top, y);
      bottom = y;
    }
  }
  if (right < 0) return {};
  // Both edges are included: columns 3 to 7 have a width of 5.
  return {static_cast<float>(left), static_cast<float>(top), static_cast<float>(right - left + 1),
          static_cast<float>(bottom - top + 1)};
}
