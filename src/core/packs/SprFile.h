#pragma once
// The ".spr" sprite format of the older runtime. Frames are run-length encoded palette colors, with one alpha
// per run. In memory the header is followed by the palette, the frame table and the frames. If a pack stores
// a sprite frame by frame, the pack's own table follows the palette and frames are loaded on demand.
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
  uint16_t pack;     // in memory only: the source pack; kSprNoPack: a loose file
  uint16_t blend;    // 1 and 2: alpha is limited by the color's brightness
  uint32_t element;  // in memory only: its index in the pack
  uint32_t reserved;
};
struct SprFrameEntry {
  uint32_t offset;  // from the end of the table
  uint32_t length;  // 0: no frame
};
struct SprFrame {  // followed by the runs
  uint16_t width, height;
  uint16_t offsetX, offsetY;
};
#pragma pack(pop)
static_assert(sizeof(SprHeader) == 32 && sizeof(SprFrameEntry) == 8 && sizeof(SprFrame) == 8);

constexpr uint16_t kSprNoPack = 0xFFFF;
constexpr size_t kSprMostColors = 256;

// Returns null on failure. `frameTable` is null for sprites that are loaded frame by frame. For `kind`, see
// KPakList::pGetFilePath.
SprHeader* SprGetHeader(const char* name, SprFrameEntry*& frameTable, int kind = 0);
SprFrame* SprGetFrame(const SprHeader*, int frame, uint32_t& length);  // for frame-by-frame sprites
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

// Returns the frame table of a file of `size` bytes, with every frame clamped to the file. Null if invalid.
SprFrameEntry* sprFrameTable(SprHeader* file, size_t size);

// Returns nullopt if the frame is empty or too large for a texture. Pixels outside its runs are transparent.
std::optional<engine::Pixels> decodeSprFrame(const SprHeader&, const SprFrame*, uint32_t length,
                                             bool limitAlpha);

// Always returns null: this packed picture format is no longer used.
uint8_t* get_jpg_image(const char* name, uint32_t& size);
void release_image(uint8_t* content);
