// ZELPakManager: the parts of characters, mounts and pets.
#include <algorithm>
#include <array>

#include "res/ResFile.h"
#include "res/sprites/PakFrames.h"
#include "res/sprites/ZELCharAnimComponent.h"

namespace {

using Frames = std::vector<RefPtr<Frame>>;

// Each direction is an animation of its own. buildCharacter uses the same keys to store the other
// directions ahead of their first request.
std::string keyOf(const stResourceLocation& location, int direction) {
  return textf("char_%s_%03d_%05d_d%d", location.name.c_str(), location.effectiveGroup(),
               location.effectiveFrame(), direction);
}

bool isWorn(const std::string& name) {
  for (const char* part : {"body", "hair", "weapon", "weaponr", "weaponl"})
    if (name == part) return true;
  return name.starts_with("pattern/");
}

// Worn items always have 8 directions; other resources only if they have many frames.
size_t framesPerDirection(const std::string& name, size_t count, int directionCount) {
  // A directionCount of 1 or more wins over the guess. Otherwise 40 frames of "magic" make 8
  // directions of 5, while 24 frames of another unworn resource stay one direction. With fewer
  // frames than directions, each direction gets them all. The result is at least 1 even for no
  // frames, because buildCharacter divides by it.
  size_t directions = 1;
  if (directionCount >= 1) {
    directions = static_cast<size_t>(directionCount);
  } else if (isWorn(name) || (count >= (name == "magic" ? 16 : 32) && count % 8 == 0)) {
    directions = 8;
  }
  return std::max<size_t>(count < directions ? count : count / directions, 1);
}

struct Range {
  size_t begin, end;
};

// A direction beyond the frames falls back to the first: with 40 frames of 5 each, direction 3
// gives 15 to 20 (end excluded), but direction 9 would begin at 45 and gives 0 to 5. The end is
// cut to the count, so the range suits `part` even for an empty list.
Range rangeOf(int direction, size_t each, size_t count) {
  const size_t wanted = direction > 0 ? each * static_cast<size_t>(direction) : 0;
  const size_t begin = wanted < count ? wanted : 0;
  return {begin, std::min(begin + each, count)};
}

template <class T>
std::vector<T> part(const std::vector<T>& all, Range range) {
  return {all.begin() + static_cast<ptrdiff_t>(range.begin), all.begin() + static_cast<ptrdiff_t>(range.end)};
}

Frame* frameAt(Texture* texture, Vec2 offset) {
  return Frame::create(texture, {0, 0, texture->size().width, texture->size().height}, offset);
}

struct Entry {
  std::string path;
  Vec2 origin;
};

// Only lists the pictures; just those of one direction will be loaded.
std::vector<Entry> listPictures(const stResourceLocation& location) {
  const std::string name = "data\\" + sequenceName(location.name);
  const int group = location.effectiveGroup(), frame = location.effectiveFrame();
  std::vector<Entry> entries;
  const auto add = [&](const std::string& path) {
    const ResFile file(OpenResFile(backslashed(path)));
    if (!file) return false;
    // The 18 bytes of a TGA header are enough for the origin. A shorter file is still listed, with
    // a zero origin, so that it counts when the pictures are split into directions.
    std::array<uint8_t, 18> head;
    const bool whole = file->getSize() >= head.size() && file->_read(head.data(), head.size());
    entries.push_back({path, whole ? pictureOrigin(head) : Vec2{}});
    return true;
  };
  const auto four = [&](int number) { return textf("%s\\%04d\\%04d.tga", name.c_str(), group, number); };
  // Numbers run from 0 to the first one without a file. Only if 0 itself is missing is the picture
  // with the frame's own number tried.
  for (int i = 0;; ++i) {
    if (add(four(i)) || add(textf("%s\\%03d\\%05d\\%05d.tga", name.c_str(), group, frame, i))) continue;
    if (i == 0 && !add(four(frame))) add(textf("%s\\%03d\\%05d.tga", name.c_str(), group, frame));
    return entries;
  }
}

Sprite* createStepped(Frames frames, float delay, bool pingPong) {
  // Needs at least one frame, and must read it before the list is moved into the component.
  Sprite* sprite = Sprite::create(frames[0].get());
  auto* component = make<ZELCharAnimComponent>();
  component->frames = std::move(frames);
  component->frameDurationMs = delay * 1000;
  component->pingPong = pingPong;
  component->attachTo(sprite);
  return sprite;
}

}  // namespace

Sprite* ZELPakManager::createCharAnimationSprite(const stResourceLocation& location, float delay,
                                                 int direction, int directionCount, bool pingPong) {
  const std::string key = keyOf(location, direction);
  if (missingKeys.contains(key)) return nullptr;
  // The delay and `pingPong` belong to the component of each sprite, so they needn't be part of
  // the key.
  if (const Animation* known = app().pictures.animation(key)) {
    ++charAnimHits;
    return createStepped(known->frames(), delay, pingPong);
  }
  noteAnimMiss(key);
  const Stopwatch watch;
  Frames frames = buildCharacter(location, delay, direction, directionCount);
  Sprite* sprite = nullptr;
  if (frames.empty()) {
    missingKeys.insert(key);
  } else {
    // Passes a copy, because the sprite takes over the list in the next step.
    keepAnimation(key, frames, delay);
    sprite = createStepped(std::move(frames), delay, pingPong);
  }
  charBuildMicros += static_cast<uint32_t>(watch.micros());
  ++charBuildCount;
  return sprite;
}

// Returns the frames of one direction. The others are cached for when the character turns.
Frames ZELPakManager::buildCharacter(const stResourceLocation& location, float delay, int direction,
                                     int directionCount) {
  const Loaded group = loadGroup(location, "CHAR");
  if (group.textures.empty()) {
    const std::vector<Entry> entries = listPictures(location);
    const size_t each = framesPerDirection(location.name, entries.size(), directionCount);
    Frames frames;
    // The list is split before loading, so a picture that fails to load shortens its own direction
    // but doesn't shift the others.
    for (const Entry& entry : part(entries, rangeOf(direction, each, entries.size())))
      if (Texture* texture = loadTextureFromPak(entry.path)) frames.push_back(frameAt(texture, entry.origin));
    return frames;
  }

  Frames frames;
  for (size_t i = 0; i < group.textures.size(); ++i) {
    Texture* const texture = group.textures[i];
    if (!texture) continue;
    const Size canvas = group.sizes[i];
    // Without a canvas there is nothing to centre on, so the offset is then passed on unchanged.
    const bool trimmed = canvas.width > 0 && canvas.height > 0;
    frames.push_back(trimmed ? trimmedFrame(texture, group.offsets[i], canvas)
                             : frameAt(texture, group.offsets[i]));
  }
  const size_t count = frames.size(), each = framesPerDirection(location.name, count, directionCount);
  // With 40 frames of 5 each, this visits directions 0 to 7. The requested one is left to
  // createCharAnimationSprite, and those already cached keep their animation.
  for (int other = 0; static_cast<size_t>(other) < count / each; ++other) {
    const std::string key = keyOf(location, other);
    if (other != direction && !app().pictures.animation(key))
      keepAnimation(key, part(frames, rangeOf(other, each, count)), delay);
  }
  return part(frames, rangeOf(direction, each, count));
}
