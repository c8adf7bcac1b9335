/*
 * Keeps loaded sprite frames by file, frame number and kind, so each is loaded on its first
 * request and reused until it has gone unused for 5 seconds. find() also renews the time that
 * dropUnused() checks.
 */
#include "older/windows/draw/SpriteFrames.h"

#include "core/packs/KImageStore2.h"
#include "older/world/shell/FrameClock.h"
#include "res/Names.h"

namespace {

constexpr uint32_t kKeptMs = 5000;
constexpr std::string_view kLava = "\\游戏资源\\地图动画\\熔岩\\10160.spr";

void load(SpriteFrame& entry, const SharedText& path, int frame, int kind) {
  const std::string name = lowered(path.text());
  int width = 0, height = 0, frames = 0;
  entry.texture = _getinidata.findinidata_one(name.c_str(), frame, width, height, frames, &entry.info, kind);
  // At once: after the first drawing it would take the frame off the engine's shared pages.
  if (entry.texture) entry.texture->setSmooth(false);
  entry.isLava = name.find(kLava) != std::string::npos;
}

}  // namespace

SpriteFrame* SpriteFrames::find(const SharedText& path, int frame, int kind) {
  if (path.empty() || frame < 0 || frame > 0xFFFF) return nullptr;
  // File, frame and kind share one number: file 3, frame 2, kind 1 gives 3 << 32 | 2 << 16 | 1.
  // This is why frames above 0xFFFF are refused.
  const uint64_t key =
      uint64_t{path.fileId()} << 32 | static_cast<uint64_t>(frame) << 16 | static_cast<uint16_t>(kind);
  const auto [found, isNew] = m_frames.try_emplace(key);
  SpriteFrame& entry = found->second;
  if (isNew) load(entry, path, frame, kind);
  entry.lastUse = IR_GetCurrentTime();
  // A failed load stays as an entry without a texture, so repeated requests don't load it again.
  return entry.texture ? &entry : nullptr;
}

Texture* SpriteFrames::blurredCopy(SpriteFrame& entry, const SharedText& path, int frame) {
  // Made at the first request and then kept in the entry. After a failure nothing is stored, so
  // the next call tries again.
  if (entry.blurred) return entry.blurred;
  uint32_t id = 0;
  int hint = -1;
  ImageFrame image;
  const SprHeader* const header =
      m_ImageStore.GetImage(lowered(path.text()).c_str(), id, hint, frame, KImageStore2::kSprite, image);
  if (!header) return nullptr;
  if (auto pixels = decodeSprFrame(*header, image.data, image.length, false))
    entry.blurred = Texture::create(std::move(*pixels));
  return entry.blurred;
}

void SpriteFrames::dropUnused() {
  std::erase_if(m_frames, [now = IR_GetCurrentTime()](const auto& entry) {
    return now - entry.second.lastUse > kKeptMs;
  });
}
