/*
 * Keeps loaded sprites in one vector sorted by id, so a lookup is a binary search and an insertion
 * must go exactly where the search ended. GetImage and the parameter queries share getImage, which
 * loads a missing sprite and counts accesses once the cache is larger than the balance size.
 * Enough counted accesses start CheckBalance, which drops what was not used since the sweep
 * before. The sprites are owned by the entries through smart pointers, so moving entries leaves
 * returned pointers intact, but erasing entries does not.
 */
#include "core/packs/KImageStore2.h"

#include <algorithm>
#include <utility>

KImageStore2 m_ImageStore;

namespace {
constexpr int kStep = 128;     // entries
constexpr int kNeighbors = 8;  // how far from a hint to look first
constexpr int kNeverSwept = 1024;
}  // namespace

bool KImageStore2::Init() {
  Free();
  ExpandSpace();
  return true;
}

void KImageStore2::Free() {
  const KAutoCriticalSection lock(m_lock);
  m_images.clear();
  m_uses = 0;
}

// Reserving from the capacity, not the count, makes each call add room for at least 128 more
// entries.
void KImageStore2::ExpandSpace() { m_images.reserve(m_images.capacity() + kStep); }

void KImageStore2::SetBalanceParam(int size, int interval) {
  m_balanceSize = size;
  m_balanceInterval = interval;
}

uint32_t KImageStore2::ImageNameToId(const char* name) {
  if (!name || !*name) return 0;
  uint64_t id = 0;
  for (; *name; ++name) {
    // Only ASCII letters are lowered. Bytes from 0x80 up count as negative numbers, which changes
    // the hash, so the signed cast must stay. "A" and "a" both give 0xEDCBAFF7.
    const auto byte = static_cast<int8_t>(*name >= 'A' && *name <= 'Z' ? *name + 32 : *name);
    id = (id + static_cast<uint64_t>(int64_t{byte})) % 0x8000000B * 0xFFFFFFEF;
  }
  return static_cast<uint32_t>(id) ^ 305419896;
}

// If the id is present, it lies within low..high throughout. A miss returns ~low, which is
// negative even for index 0; an empty cache gives -1.
int KImageStore2::FindImage(uint32_t id, int hint) const {
  int low = 0, high = count() - 1;
  int at = hint >= 0 && hint <= high ? hint : count() / 2;
  for (bool first = true; low <= high; first = false) {
    const uint32_t here = m_images[at].id;
    if (here == id) return at;
    (here < id ? low : high) = here < id ? at + 1 : at - 1;
    // After a near miss the target is probably close, so the second probe is 8 entries from the
    // hint. With hint 100 of 1,000 and a larger id, it looks at 108 and then halves either
    // 101..107 or 109..999.
    if (first && high - low >= kNeighbors)
      at = here < id ? at + kNeighbors : at - kNeighbors;
    else
      at = low + (high - low) / 2;
  }
  return ~low;
}

const SprFrame* KImageStore2::GetSprFrame(Image& image, int frame, uint32_t& length) {
  length = 0;
  if (!image.header || frame < 0 || frame >= image.header->frames) return nullptr;
  if (image.table) {
    const SprFrameEntry& entry = image.table[frame];
    length = entry.length;
    // Frame offsets count from the end of the table, where the frame data starts.
    const auto* frames = reinterpret_cast<const uint8_t*>(image.table + image.header->frames);
    return length > 0 ? reinterpret_cast<const SprFrame*>(frames + entry.offset) : nullptr;
  }
  LoadedFrame& loaded = image.frames[frame];
  // Loaded at the first request and then kept; after a failed load the next request tries again.
  if (!loaded.data) loaded.data.reset(::SprGetFrame(image.header.get(), frame, loaded.length));
  loaded.used = true;
  length = loaded.length;
  return loaded.data.get();
}

bool KImageStore2::LoadImage(const char* name, Image& image, int frame, ImageFrame& out, int packKind) {
  if (image.kind != kSprite) return false;
  image.header.reset(SprGetHeader(name, image.table, packKind));
  if (!image.header) return false;
  // Without a table the frames are fetched singly, so each gets an empty slot here.
  if (!image.table) image.frames.resize(image.header->frames);
  out.table = image.table;
  out.data = GetSprFrame(image, frame, out.length);
  return out.data != nullptr;
}

const SprHeader* KImageStore2::GetImage(const char* name, uint32_t& id, int& hint, int frame, int kind,
                                        ImageFrame& out, int packKind) {
  const KAutoCriticalSection lock(m_lock);
  return getImage(name, id, hint, frame, kind, out, packKind);
}

// The caller must hold m_lock. A non-null result guarantees that out.data is set too, which
// callers rely on.
const SprHeader* KImageStore2::getImage(const char* name, uint32_t& id, int& hint, int frame, int kind,
                                        ImageFrame& out, int packKind) {
  out = {};
  if (!name) return nullptr;
  if (id == 0) id = ImageNameToId(name);
  if (id == 0) return nullptr;
  hint = FindImage(id, hint);
  if (hint >= 0) {
    Image& image = m_images[hint];
    if (image.kind == kind && kind == kSprite && image.header) {
      out.table = image.table;
      out.data = GetSprFrame(image, frame, out.length);
    }
    image.used = true;
    // Read the header before countUse(), because a sweep may shift or erase entries and leave
    // `image` dangling. The sprite and frame were just marked used, so they survive that sweep.
    const SprHeader* header = out.data ? image.header.get() : nullptr;
    if (count() > m_balanceSize) countUse();
    return header;
  }

  Image image;
  image.id = id;
  image.kind = kind;
  // A sprite whose requested frame can't be loaded is not cached.
  if (!LoadImage(name, image, frame, out, packKind)) return nullptr;
  const SprHeader* header = image.header.get();
  // Taken before the insertion, so that hits and loads count under the same condition: with a size
  // of 384, from 385 sprites on.
  const bool wasFull = count() >= m_balanceSize;
  if (m_images.size() == m_images.capacity()) ExpandSpace();
  // `hint` is the complement of the insertion index here; inserting there keeps the ids sorted.
  m_images.insert(m_images.begin() + ~hint, std::move(image));
  if (wasFull) countUse();
  return header;
}

void KImageStore2::countUse() {
  // With an interval of 384, the 385th counted access sweeps.
  if (++m_uses > m_balanceInterval) CheckBalance();
}

void KImageStore2::FreeImageObject(Image& image, int frame) {
  if (frame == -1) {
    image.frames.clear();
    // The table lies inside the header's memory, so it must not outlive it.
    image.table = nullptr;
    image.header.reset();
  } else if (frame >= 0 && frame < static_cast<int>(image.frames.size())) {
    image.frames[frame] = {};
  }
}

// An entry survives if it was used since the last sweep, and then has its mark cleared, so it must
// be used again before the next one. Frames loaded singly are treated the same way within a
// surviving sprite.
void KImageStore2::CheckBalance() {
  // Reset even when the cache is too small to sweep, so the next attempt is a full interval away.
  m_uses = 0;
  if (count() < kNeverSwept) return;
  std::erase_if(m_images, [](const Image& image) { return !image.keep && !image.used; });
  for (Image& image : m_images) {
    if (image.keep) continue;
    image.used = false;
    for (int frame = 0; frame < static_cast<int>(image.frames.size()); ++frame)
      if (!std::exchange(image.frames[frame].used, false)) FreeImageObject(image, frame);
  }
}

// Neither inserts nor sweeps, so a header from GetImage stays valid while the caller walks through
// the frames.
const SprFrame* KImageStore2::GetSprFrameData(const char* name, uint32_t& id, int& hint, int frame,
                                              uint32_t& length) {
  const KAutoCriticalSection lock(m_lock);
  length = 0;
  if (id == 0) id = ImageNameToId(name);
  if (id == 0) return nullptr;
  hint = FindImage(id, hint);
  return hint >= 0 ? GetSprFrame(m_images[hint], frame, length) : nullptr;
}

int KImageStore2::GetImageParam(const char* name, int kind, KImageParam* out, int packKind) {
  const KAutoCriticalSection lock(m_lock);
  uint32_t id = ImageNameToId(name);
  if (id == 0) return 0;
  int place = FindImage(id, -1);
  const SprHeader* header = nullptr;
  SprHeaderPtr alone;  // of a sprite whose first frame is empty
  if (place >= 0) {
    header = m_images[place].kind == kind ? m_images[place].header.get() : nullptr;
  } else {
    ImageFrame frame;
    header = getImage(name, id, place, 0, kind, frame, packKind);
    // getImage also fails when just frame 0 is missing. The header is then read by itself, without
    // caching, and freed on return.
    if (!header && kind == kSprite) {
      SprFrameEntry* table = nullptr;
      alone.reset(SprGetHeader(name, table, packKind));
      header = alone.get();
    }
  }
  if (!header) return 0;
  if (out)
    *out = {static_cast<int16_t>(header->frames),    static_cast<int16_t>(header->interval),
            static_cast<int16_t>(header->width),     static_cast<int16_t>(header->height),
            static_cast<int16_t>(header->centerX),   static_cast<int16_t>(header->centerY),
            static_cast<int16_t>(header->directions)};
  return 1;
}

bool KImageStore2::GetImageFrameParam(const char* name, int kind, int, int offset[2], int size[2],
                                      int packKind) {
  const KAutoCriticalSection lock(m_lock);
  uint32_t id = 0;
  int hint = -1;
  ImageFrame frame;
  if (!getImage(name, id, hint, 0, kind, frame, packKind)) return false;
  offset[0] = frame.data->offsetX;
  offset[1] = frame.data->offsetY;
  size[0] = frame.data->width;
  size[1] = frame.data->height;
  return true;
}

void KImageStore2::FreeImage(const char* name) {
  const KAutoCriticalSection lock(m_lock);
  // A null or empty name gives id 0, which no entry has because getImage refuses it.
  const int place = FindImage(ImageNameToId(name), -1);
  if (place < 0) return;
  FreeImageObject(m_images[place], -1);
  m_images.erase(m_images.begin() + place);
}
