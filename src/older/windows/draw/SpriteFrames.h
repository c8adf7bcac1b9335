#pragma once
// The frames of ".spr" files that are drawn directly. Finding one again costs a look into a table; one that
// wasn't drawn for 5 seconds is let go. Main thread.
#include <cstdint>
#include <unordered_map>

#include "core/Global.h"
#include "core/packs/Kgetinidata.h"
#include "core/text/SharedText.h"

struct SpriteFrame {
  RefPtr<Texture> texture;
  SPRFRAMSINFO info{};      // of the sprite and this frame
  bool isLava = false;      // an animated ground that only the ground's own drawing shows
  RefPtr<Texture> blurred;  // a copy of its own for the blur, see `blurredCopy`
  uint32_t lastUse = 0;     // IR_GetCurrentTime()
};

class SpriteFrames {
 public:
  // Null if the sprite or the frame is missing. Valid until `dropUnused`. For `kind`, see
  // KPakList::pGetFilePath.
  SpriteFrame* find(const SharedText& path, int frame, int kind = 0);
  // A material takes a texture off the engine's shared pages, which would slow down its normal use.
  static Texture* blurredCopy(SpriteFrame&, const SharedText& path, int frame);
  void dropUnused();  // about once a second

 private:
  // Missing ones too, so that they aren't looked for again.
  std::unordered_map<uint64_t, SpriteFrame> m_frames;
};

inline Global<SpriteFrames> spriteFrames;
