/*
 * Loads sprites from packs or loose files and decodes their frames to RGBA. A loose sprite is read
 * whole, as header, palette, frame table and frame data in one block, and sprFrameTable makes its
 * table fit the block before use. A packed sprite records its pack's index in the header, which is
 * how SprGetFrame later finds the right pack. Headers and frames are released with free(), so they
 * must come from malloc().
 */
#include "core/packs/SprFile.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <cstring>

#include "core/packs/KPakFile.h"
#include "core/packs/KPakList.h"
#include "engine/engine.h"

namespace {

constexpr size_t kMostPixels = 4096 * 4096;

SprHeaderPtr readLooseFile(const char* name, SprFrameEntry*& frameTable) {
  KPakFile file;
  SprHeader start;
  // The start is checked before memory for the whole file is allocated.
  if (!file.Open(name) || file.Read(&start, sizeof start) != sizeof start || !isSprHeader(start))
    return nullptr;
  const size_t size = file.Size();  // of a file above 4 GB, only the lower 32 bits
  if (size < sizeof start) return nullptr;
  const size_t rest = size - sizeof start;
  SprHeaderPtr header(static_cast<SprHeader*>(std::malloc(size)));
  if (!header) return nullptr;
  *header = start;
  if (file.Read(header.get() + 1, rest) != rest) return nullptr;
  frameTable = sprFrameTable(header.get(), size);
  if (!frameTable) return nullptr;
  // The file's own bytes filled this field; the mark replaces them so that SprGetFrame asks no
  // pack for frames.
  header->pack = kSprNoPack;
  return header;
}

}  // namespace

SprHeader* SprGetHeader(const char* name, SprFrameEntry*& frameTable, int kind) {
  frameTable = nullptr;
  if (!name || !*name) return nullptr;
  XPackElemFileRef element;
  // Loose files are tried only if no pack has the name; an element that fails to load gives null.
  if (!g_pPakList || !g_pPakList->pGetFilePath(name, element, kind))
    return readLooseFile(name, frameTable).release();
  SprHeader* header = g_pPakList->GetSprHeader(element, frameTable);
  if (header) header->pack = static_cast<uint16_t>(element.pack);
  return header;
}

SprFrame* SprGetFrame(const SprHeader* header, int frame, uint32_t& length) {
  length = 0;
  if (!header || header->pack >= 0x8000 || !g_pPakList) return nullptr;
  return g_pPakList->GetSprFrame(header->pack, header, frame, length);
}

void SprReleaseHeader(SprHeader* header) { std::free(header); }
void SprReleaseFrame(SprFrame* frame) { std::free(frame); }

bool isSprHeader(const SprHeader& header) {
  // Four bytes include the zero after "SPR". The color limit bounds the palette size that
  // sprPaletteEnd works with.
  return std::memcmp(header.signature, "SPR", 4) == 0 && header.colors <= kSprMostColors;
}

SprFrameEntry* sprFrameTable(SprHeader* file, size_t size) {
  if (size < sizeof(SprHeader) || !isSprHeader(*file)) return nullptr;
  const size_t start = sprPaletteEnd(*file), framesStart = start + file->frames * sizeof(SprFrameEntry);
  // The entire table must lie inside the file before the loop touches it.
  if (framesStart > size) return nullptr;
  const size_t available = size - framesStart;
  auto* table = reinterpret_cast<SprFrameEntry*>(reinterpret_cast<uint8_t*>(file) + start);
  for (SprFrameEntry* entry = table; entry < table + file->frames; ++entry) {
    // Cuts each entry to the bytes really there. With 1,000 available, offset 900 and length 200
    // become length 100, and offset 1,200 leaves 0.
    const size_t left = available - std::min<size_t>(entry->offset, available);
    entry->length = static_cast<uint32_t>(std::min<size_t>(entry->length, left));
    // Too short for a frame header; KImageStore2 treats length 0 as a missing frame.
    if (entry->length < sizeof(SprFrame)) entry->length = 0;
  }
  return table;
}

std::optional<engine::Pixels> decodeSprFrame(const SprHeader& header, const SprFrame* frame, uint32_t length,
                                             bool limitAlpha) {
  if (!frame || length < sizeof(SprFrame)) return {};
  const size_t count = size_t{frame->width} * frame->height;
  // Checked before the allocation, which takes 4 bytes a pixel and so at most 64 MiB.
  if (count == 0 || count > kMostPixels) return {};

  struct Color {
    uint8_t red, green, blue;
  };
  std::array<Color, kSprMostColors> palette{};  // indices without a color are black
  // The palette directly follows the header in memory, so `header` must be the loaded block and
  // not a copy of the struct.
  std::memcpy(palette.data(), &header + 1, std::min<size_t>(header.colors, kSprMostColors) * sizeof(Color));

  // The buffer starts as zeros, so skipped pixels and those missing from truncated data are
  // transparent.
  engine::Pixels pixels{frame->width, frame->height, 32, true, std::vector<uint8_t>(count * 4)};
  uint8_t* out = pixels.rgba.data();
  const uint8_t* const end = out + pixels.rgba.size();
  const auto* in = reinterpret_cast<const uint8_t*>(frame + 1);
  const uint8_t* const inEnd = in + length - sizeof(SprFrame);
  while (inEnd - in >= 2 && out < end) {
    // Data is pairs of run length and alpha, followed by one palette index per pixel unless alpha
    // is 0. So 3, 255, 5, 6, 7 draws three opaque pixels, and 2, 0 skips two. Runs are cut to the
    // pixels left and may cross rows.
    const auto run = std::min<ptrdiff_t>(in[0], (end - out) / 4);
    const int runAlpha = in[1];
    in += 2;
    if (runAlpha == 0) {
      out += run * 4;
      continue;
    }
    // The second limit is the input left, so a run cut off by the end of the data stops there.
    for (const uint8_t* const stop = in + std::min(run, inEnd - in); in < stop; ++in, out += 4) {
      const Color color = palette[*in];
      if (!limitAlpha) {
        out[0] = color.red, out[1] = color.green, out[2] = color.blue,
        out[3] = static_cast<uint8_t>(runAlpha);
        continue;
      }
      // Alpha is at most the brightest channel, and the color is multiplied by it. With (200, 100,
      // 0) and run alpha 255, alpha is 200 and the color becomes (157, 78, 0).
      const int alpha = std::min<int>(runAlpha, std::max({color.red, color.green, color.blue}));
      const auto dimmed = [alpha](int part) { return static_cast<uint8_t>((alpha * part + 127) / 255); };
      out[0] = dimmed(color.red), out[1] = dimmed(color.green), out[2] = dimmed(color.blue);
      out[3] = static_cast<uint8_t>(alpha);
    }
  }
  return pixels;
}

uint8_t* get_jpg_image(const char*, uint32_t& size) {
  size = 0;
  return nullptr;
}

void release_image(uint8_t* content) { std::free(content); }
