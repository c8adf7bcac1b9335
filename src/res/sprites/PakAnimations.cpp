// ZELPakManager: animations and their cache.
#include <algorithm>
#include <cmath>

#include "res/sprites/PakFrames.h"

namespace {

// These limits count entries of singleFrameCache, not frames of animations, whose limit the caller
// of trimAnimationCache passes in.
constexpr size_t kSingleFrames = 1200, kSingleFramesLowMemory = 300;
constexpr uint32_t kObjectDelayMs = 100;

using Frames = std::vector<RefPtr<Frame>>;

// Cuts a strip of square pictures into animation frames.
Frames cutStrip(Texture* texture) {
  const int width = static_cast<int>(texture->size().width),
            height = static_cast<int>(texture->size().height);
  Frames frames;
  // A strip is wider than high, and its width is a multiple of its height. A 256 × 64 texture
  // gives four frames at x = 0, 64, 128 and 192, while 64 × 64 and 100 × 64 give none. The height
  // is tested first, so that the remainder never divides by zero.
  if (height <= 0 || height >= width || width % height) return frames;
  for (int x = 0; x < width; x += height) {
    const float side = static_cast<float>(height);
    frames.push_back(Frame::create(texture, {static_cast<float>(x), 0, side, side}));
  }
  return frames;
}

// The last frame of these two interface groups is not part of their animation.
bool hasUnusedLastFrame(const stResourceLocation& location) {
  const int group = location.effectiveGroup();
  if (group != 3 && group != 49) return false;
  for (const char* name : {"interfaces1.gl", "interfaces.gl", "interfaces1", "interfaces"})
    if (location.name == name) return true;
  return false;
}

// Certain default delays of callers are replaced by the file's own.
float chosenDelay(float delay, uint32_t fileDelayMs) {
  // Only delays within a millisecond of 0.15 s or 0.25 s give way, and only to a file delay from
  // 30 to 500 ms. With 80 ms in the file, 0.15 becomes 0.08 but 0.2 stays 0.2. A file delay of 0
  // leaves the caller's value in place.
  const bool usual = std::abs(delay - 0.15f) <= 0.001f || std::abs(delay - 0.25f) <= 0.001f;
  return usual && fileDelayMs >= 30 && fileDelayMs <= 500 ? static_cast<float>(fileDelayMs) / 1000 : delay;
}

// All sprites of one animation show the same frame, whenever they were created, because the clock selects it.
class SyncedSprite : public Sprite {
 public:
  bool init(Animation* animation) {
    m_animation = animation;
    const float delay = animation->secondsPerFrame() > 0 ? animation->secondsPerFrame() : 0.1f;
    // At least 1 ms, because update divides by this value.
    m_frameMs = std::max<int64_t>(std::lround(delay * 1000), 1);
    // Picks a frame at once, so that the sprite doesn't have to wait for its first update.
    update(0);
    startUpdates();
    return true;
  }
  void update(float) override {
    const auto& frames = m_animation->frames();
    // At 1250 ms with 100 ms per frame and five frames, this is 12 % 5, so frame 2. The list must
    // not be empty, which createSyncedAnimSprite ensures.
    setFrame(frames[static_cast<size_t>(app().clock.steadyMs() / m_frameMs) % frames.size()].get());
  }

 private:
  // The sprite holds its own reference, so it can go on after forgetAnimation has dropped the
  // animation from the cache.
  RefPtr<Animation> m_animation;
  int64_t m_frameMs = 1;
};

Sprite* createSyncedAnimSprite(Animation* animation) {
  return animation->frames().size() < 2 ? nullptr : make<SyncedSprite>(animation);
}

// The animation needs at least one frame, which serves as the picture before playing starts.
Sprite* createRunningSprite(Animation* animation) {
  Sprite* sprite = Sprite::create(animation->frames()[0].get());
  sprite->play(animation);
  return sprite;
}

}  // namespace

Frames ZELPakManager::groupFrames(const Loaded& group) {
  Frames frames;
  // Loaded keeps a null texture for an unreadable frame, so that its lists share their indices.
  // Such frames are left out here, so the result can be shorter than the group.
  for (size_t i = 0; i < group.textures.size(); ++i)
    if (Texture* texture = group.textures[i])
      frames.push_back(trimmedFrame(texture, {group.rects[i].x, group.rects[i].y}, group.sizes[i]));
  return frames;
}

Sprite* ZELPakManager::createAnimationSprite(const stResourceLocation& location, float delay, int* frameCount,
                                             int directionCount, int direction) {
  const auto reportCount = [&](size_t count) {
    if (frameCount) *frameCount = static_cast<int>(count);
  };
  // Set first, so that the returns with nullptr below leave a count of 0.
  reportCount(0);
  if (directionCount < 1) directionCount = 1;
  // The direction is corrected before the key is built, so that an invalid one shares the cache
  // entry of direction 0.
  if (direction < 0 || direction >= directionCount) direction = 0;
  const std::string groupKey = groupKeyOf(location);
  if (missingKeys.contains(groupKey)) return nullptr;
  std::string key =
      textf("anim_%s_%03d_%05d", location.name.c_str(), location.effectiveGroup(), location.effectiveFrame());
  // The cached animation holds only the frames of one direction, so direction and count must be
  // part of its key, as in "_d2/8".
  if (directionCount > 1) key += textf("_d%d/%d", direction, directionCount);
  if (missingKeys.contains(key)) return nullptr;

  // Animations of several frames live in the engine's pictures, single frames in singleFrameCache.
  // A hit plays with the delay the animation was built with, and `delay` is ignored.
  if (Animation* known = app().pictures.animation(key)) {
    animUses[key].stamp = ++animClock;
    reportCount(known->frames().size());
    return createRunningSprite(known);
  }
  if (const auto known = singleFrameCache.find(key); known != singleFrameCache.end()) {
    known->second.stamp = ++animClock;
    reportCount(1);
    return Sprite::create(known->second.frame.get());
  }

  uint32_t fileDelayMs = 0;
  Frames frames = animationFrames(location, groupKey, fileDelayMs);
  if (frames.empty()) {
    missingKeys.insert(key);
    return nullptr;
  }
  // Must come before the split by direction, or the extra frame would count towards the frames of
  // each direction.
  if (frames.size() > 1 && hasUnusedLastFrame(location)) frames.pop_back();
  // With 40 frames and 8 directions, each has 5, and direction 2 gets frames 10 to 14. A remainder
  // is dropped: of 42 frames the last two are not used. With fewer frames than directions the
  // whole list is kept.
  if (const size_t parts = static_cast<size_t>(directionCount); parts > 1 && frames.size() >= parts) {
    const size_t each = frames.size() / parts, first = each * static_cast<size_t>(direction);
    frames = Frames(frames.begin() + static_cast<ptrdiff_t>(first),
                    frames.begin() + static_cast<ptrdiff_t>(first + each));
  }
  reportCount(frames.size());
  if (frames.size() == 1) {
    singleFrameCache[key] = {frames[0], ++animClock};
    return Sprite::create(frames[0].get());
  }
  return createRunningSprite(keepAnimation(key, std::move(frames), chosenDelay(delay, fileDelayMs)));
}

// From a sprite group, a sequence of pictures, or one picture that is a strip.
Frames ZELPakManager::animationFrames(const stResourceLocation& location, const std::string& groupKey,
                                      uint32_t& delayMs) {
  const Loaded group = loadGroup(location, "ANIM");
  delayMs = group.delayMs;
  Frames frames = groupFrames(group);
  // This asks for entries, not for readable ones: a group whose frames are all unreadable gives an
  // empty result without a search for pictures.
  if (group.textures.empty()) {
    if (isMapResourceName(location)) {
      // The group key blocks all frames of the group, so it is set only if no file was found at
      // all.
      if (!group.fileExists) missingKeys.insert(groupKey);
      return frames;
    }
    const std::vector<Picture> pictures = pictureSequence(location);
    Size canvas;
    for (const Picture& picture : pictures) {
      const Size size = picture.texture->size();
      // The smallest canvas that holds all pictures at their offsets keeps them aligned. Widths of
      // 30 at x = 5 and 20 at x = 25 give max(35, 45) = 45.
      canvas = {std::max(canvas.width, picture.offset.x + size.width),
                std::max(canvas.height, picture.offset.y + size.height)};
    }
    for (const Picture& picture : pictures)
      frames.push_back(trimmedFrame(picture.texture, picture.offset, canvas));
  }
  if (frames.size() == 1)
    if (Frames strip = cutStrip(frames[0]->texture()); !strip.empty()) return strip;
  return frames;
}

std::vector<ZELPakManager::Picture> ZELPakManager::pictureSequence(const stResourceLocation& location) {
  const std::string name = "data\\" + sequenceName(location.name);
  const int group = location.effectiveGroup(), frame = location.effectiveFrame();
  std::vector<Picture> pictures;
  const auto load = [&](const std::string& path) {
    Texture* texture = loadTextureFromPak(path);
    if (texture) pictures.push_back({texture, offsetCache[path]});
    return texture != nullptr;
  };
  const auto four = [&](int number) { return textf("%s\\%04d\\%04d.tga", name.c_str(), group, number); };
  const auto five = [&](int number) { return textf("%s\\%03d\\%05d.tga", name.c_str(), group, number); };
  // For group 3 and frame 12, number 0 is tried as "0003\0000.tga", "003\00012\00000.tga" and
  // "003\00000.tga". The first number without a picture ends the sequence. If that is 0, the frame
  // number itself is tried, which gives one picture at most.
  for (int i = 0;; ++i) {
    if (load(four(i)) || load(textf("%s\\%03d\\%05d\\%05d.tga", name.c_str(), group, frame, i)) ||
        load(five(i)))
      continue;
    if (i == 0 && !load(four(frame))) load(five(frame));
    return pictures;
  }
}

Sprite* ZELPakManager::createMapObjectSprite(const stResourceLocation& location) {
  const std::string key = textf("mapobj_%s_%03d_%05d", location.name.c_str(), location.effectiveGroup(),
                                location.effectiveFrame());
  // missingMapObjKeys is separate because a resource with fewer than two frames fails only here;
  // createAnimationSprite can still show it.
  if (missingKeys.contains(groupKeyOf(location)) || missingMapObjKeys.contains(key)) return nullptr;
  if (Animation* known = app().pictures.animation(key)) {
    animUses[key].stamp = ++animClock;
    if (Sprite* sprite = createSyncedAnimSprite(known)) return sprite;
    forgetAnimation(key);
  }

  const Loaded group = loadGroup(location, "MAPOBJ", true);
  Frames frames = groupFrames(group);
  if (frames.size() < 2) {
    missingMapObjKeys.insert(key);
    return nullptr;
  }
  const uint32_t delayMs = group.delayMs ? group.delayMs : kObjectDelayMs;
  return createSyncedAnimSprite(keepAnimation(key, std::move(frames), static_cast<float>(delayMs) / 1000));
}

// ---- The cache

Animation* ZELPakManager::keepAnimation(const std::string& key, Frames frames, float delay) {
  // An old count under the same key is taken off, so replacing 8 frames by 12 adds 4. The new size
  // must be read before `frames` is moved away.
  AnimUse& use = animUses[key];
  animFramesTotal += frames.size() - use.frames;
  use = {++animClock, frames.size()};
  Animation* animation = Animation::create(std::move(frames), delay);
  app().pictures.add(key, animation);
  return animation;
}

void ZELPakManager::forgetAnimation(const std::string& key) {
  app().pictures.dropAnimation(key);
  const auto use = animUses.find(key);
  if (use == animUses.end()) return;
  animFramesTotal -= use->second.frames;
  animUses.erase(use);
}

namespace {

// The keys, least recently used first.
template <class Uses>
std::vector<std::string> byAge(const Uses& uses) {
  // The keys are copied, so that the callers can erase cache entries while they loop over the
  // result.
  std::vector<std::pair<uint64_t, std::string>> all;
  all.reserve(uses.size());
  for (const auto& [key, use] : uses) all.emplace_back(use.stamp, key);
  std::sort(all.begin(), all.end());
  std::vector<std::string> keys;
  keys.reserve(all.size());
  for (auto& [stamp, key] : all) keys.push_back(std::move(key));
  return keys;
}

}  // namespace

// Animations go whole, oldest first, so the total can end below the limit. With a limit of 100, a
// total of 130 and oldest entries of 20 and 15 frames, it falls to 110 and then 95.
void ZELPakManager::trimAnimationCache(uint64_t maxFrames) {
  if (animFramesTotal <= maxFrames) return;
  for (const std::string& key : byAge(animUses)) {
    if (animFramesTotal <= maxFrames) break;
    forgetAnimation(key);
  }
  trimSingleFrameCache(s_lowMemoryMode ? kSingleFramesLowMemory : kSingleFrames);
}

void ZELPakManager::trimSingleFrameCache(size_t maxEntries) {
  if (singleFrameCache.size() <= maxEntries) return;
  for (const std::string& key : byAge(singleFrameCache)) {
    if (singleFrameCache.size() <= maxEntries) break;
    singleFrameCache.erase(key);
  }
}
