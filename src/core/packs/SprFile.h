#pragma once
// Sprites of the older runtime, ".spr": frames of runs of palette colours, each run with an alpha of its own.
// A header that was read is followed by its palette, then by the frame table and the frames; sprites that a
// pack stores frame by frame have the pack's own table there and bring each frame on request.
#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>

namespace engine {
struct Pixels;
}

#pragma pack(push, 1)
struct SprHeader {
  char signature[4];  // "SPR" and a zero byte
  uint16_t width, height;
  uint16_t centerX, centerY;
  uint16_t frames, colors, directions;
  uint16_t interval;
  uint16_t pack;     // in memory: where it was read from; kSprNoPack: a loose file
  uint16_t blend;    // 1 and 2: alpha is limited by the colour's brightness
  uint32_t element;  // in memory: its place in the pack
  uint32_t reserved;
};
struct SprFrameEntry {
  uint32_t offset;  // from the end of the table
  uint32_t length;  // 0: no frame
};
struct SprFrame {  // and the runs
  uint16_t width, height;
  uint16_t offsetX, offsetY;
};
#pragma pack(pop)
static_assert(sizeof(SprHeader) == 32 && sizeof(SprFrameEntry) == 8 && sizeof(SprFrame) == 8);

constexpr uint16_t kSprNoPack = 0xFFFF;
constexpr size_t kSprMostColors = 256;

// Null on any failure. `frameTable` is null for sprites that come frame by frame. `kind` as of
// KPakList::pGetFilePath.
SprHeader* SprGetHeader(const char* name, SprFrameEntry*& frameTable, int kind = 0);
SprFrame* SprGetFrame(const SprHeader*, int frame, uint32_t& length);  // of such a sprite
void SprReleaseHeader(SprHeader*);
void SprReleaseFrame(SprFrame*);

struct SprRelease {
  void operator()(SprHeader* header) const { SprReleaseHeader(header); }
  void operator()(SprFrame* frame) const { SprReleaseFrame(frame); }
};
using SprHeaderPtr = std::unique_ptr<SprHeader, SprRelease>;
using SprFramePtr = std::unique_ptr<SprFrame, SprRelease>;

bool isSprHeader(const SprHeader&);
inline size_t sprPaletteEnd(const SprHeader& header) { return sizeof(SprHeader) + 3 * size_t{header.colors}; }

// The frame table of a whole file of `size` bytes, every frame cut to what lies inside; null: no such file.
SprFrameEntry* sprFrameTable(SprHeader* file, size_t size);

// Nothing when the frame has no size or more pixels than any texture. What its runs leave out is transparent.
std::optional<engine::Pixels> decodeSprFrame(const SprHeader&, const SprFrame*, uint32_t length,
                                             bool limitAlpha);

// Always null: nobody packs pictures that way any more.
uint8_t* get_jpg_image(const char* name, uint32_t& size);
void release_image(uint8_t* content);
