/*
 * Builds two binary formats in memory. The sprite functions turn pixels into runs and join header,
 * palette, frame table and frames into one string. The pack writer compresses content as it is
 * added, keeps it under an id made from its path, and lays out the whole pack when its bytes are
 * asked for. A finished sprite can go in as one block or frame by frame; the latter reads back the
 * layout that the sprite functions write.
 */
#pragma once
// Writes older packs, "PACK", and sprites, ".spr".
#include <ucl/ucl.h>

#include <cstdint>
#include <cstring>
#include <map>
#include <string>
#include <vector>

#include "core/files/Paths.h"
#include "core/packs/SprFile.h"

// Copies the record's raw memory, padding included, so it suits plain data without pointers. An
// array is taken by reference and copied whole, which the pack's head and index records rely on.
template <class T>
std::string recordBytes(const T& record) {
  return {reinterpret_cast<const char*>(&record), sizeof record};
}

struct SprPicture {
  uint16_t width, height, offsetX, offsetY;
  std::string runs;
};

inline SprHeader sprHeader(uint16_t width, uint16_t height) {
  SprHeader header{};
  std::memcpy(header.signature, "SPR", 4);
  header.width = width;
  header.height = height;
  return header;
}

// Encodes pixels, each a palette color with an alpha, as runs.
inline std::string sprRuns(const std::string& colors, const std::string& alphas) {
  std::string runs;
  // Each run is a length byte, an alpha byte and, unless the alpha is 0, the colors. Alphas 255,
  // 255, 0, 0, 0 with colors 7, 8 and three more give 2, 255, 7, 8 and then 3, 0. The length must
  // fit a byte, so 300 equal alphas become runs of 255 and 45. There must be an alpha for each
  // color.
  for (size_t start = 0, end = 0; start < colors.size(); start = end) {
    while (end < colors.size() && end - start < 255 && alphas[end] == alphas[start]) ++end;
    runs += {static_cast<char>(end - start), alphas[start]};
    if (alphas[start]) runs += colors.substr(start, end - start);
  }
  return runs;
}

// Palette: red, green and blue of each color. The header's counts are derived from it and the pictures.
inline std::string sprFile(SprHeader header, const std::string& palette,
                           const std::vector<SprPicture>& pictures) {
  header.frames = static_cast<uint16_t>(pictures.size());
  header.colors = static_cast<uint16_t>(palette.size() / 3);
  std::string table, frames;
  for (const SprPicture& picture : pictures) {
    const SprFrame frame{picture.width, picture.height, picture.offsetX, picture.offsetY};
    // The length includes the frame's own header, while the offset counts from the first frame and
    // not from the start of the file.
    const auto length = static_cast<uint32_t>(sizeof frame + picture.runs.size());
    table += recordBytes(SprFrameEntry{static_cast<uint32_t>(frames.size()), length});
    frames += recordBytes(frame) + picture.runs;
  }
  return recordBytes(header) + palette + table + frames;
}

class OldPackWriter {
 public:
  enum Method { Plain = 0, Nrv2b = 0x01, Nrv2d = 0x03, Nrv2e = 0x04 };

  void add(const std::string& path, const std::string& content, int method = Plain) {  // path: "\spr\a.spr"
    put(path, compress(content, method), content.size(), method);
  }

  // Stores each frame separately, plain or compressed.
  void addByFrame(const std::string& path, const std::string& sprite, int method) {
    // The sprite must hold header, palette, frame table and frames in that order. Records are
    // copied out with memcpy because a string's bytes needn't be aligned for them.
    SprHeader header;
    std::memcpy(&header, sprite.data(), sizeof header);
    const size_t tableStart = sprPaletteEnd(header),
                 framesStart = tableStart + header.frames * sizeof(SprFrameEntry);
    std::string table, frames;
    for (size_t i = 0; i < header.frames; ++i) {
      SprFrameEntry entry;
      std::memcpy(&entry, sprite.data() + tableStart + i * sizeof entry, sizeof entry);
      const std::string stored = compress(sprite.substr(framesStart + entry.offset, entry.length), method);
      // The new entry is the stored size and the original length, without an offset, so a frame's
      // place is the sum of the stored sizes before it.
      table += recordBytes(static_cast<uint32_t>(stored.size()));
      // A plain frame is marked by its length negated in 32 bits: 100 is written as 0xFFFFFF9C.
      table += recordBytes(method == Plain ? 0 - entry.length : uint32_t{entry.length});
      frames += stored;
    }
    // Header and palette stay uncompressed in front. The size given is that of the whole original
    // sprite, and 0x10 marks storage by frame: with Nrv2d the method becomes 0x13.
    put(path, sprite.substr(0, tableStart) + table + frames, sprite.size(), 0x10 | method);
  }

  std::string bytes() const {
    std::string index, data;
    // The map is ordered by id, so the index comes out in ascending order of ids.
    for (const auto& [id, element] : m_elements) {
      const auto stored = static_cast<uint32_t>(element.stored.size());
      // Data begins at byte 32, behind the head. The last number shares its bits: the method takes
      // the top byte, so a stored size has to stay below 2^24 bytes.
      const uint32_t record[] = {id, static_cast<uint32_t>(32 + data.size()), element.size,
                                 stored | element.method << 24};
      index += recordBytes(record);
      data += element.stored;
    }
    // The head is 32 bytes: 4 of signature, 12 of numbers and 16 zeros. The index follows the
    // data, so its offset is known only after the loop.
    const uint32_t head[] = {static_cast<uint32_t>(m_elements.size()),
                             static_cast<uint32_t>(32 + data.size()), 32};
    return "PACK" + recordBytes(head) + std::string(16, '\0') + data + index;
  }

 private:
  struct Element {
    std::string stored;
    uint32_t size, method;
  };

  void put(const std::string& path, const std::string& stored, size_t size, int method) {
    // Elements are kept by id alone, so adding a path again replaces what was there.
    m_elements[g_FileName2Id(path.c_str())] = {stored, static_cast<uint32_t>(size),
                                               static_cast<uint32_t>(method)};
  }

  static std::string compress(const std::string& content, int method) {
    if (method == Plain) return content;
    auto* encoder = ucl_nrv2b_99_compress;
    if (method == Nrv2d || method == 0x30) encoder = ucl_nrv2d_99_compress;
    if (method == Nrv2e || method == 0x40) encoder = ucl_nrv2e_99_compress;
    // Data that can't be compressed grows a little, so the buffer leaves room for it: 800 bytes
    // get 1156. It is cut to the real size afterwards.
    std::string packed(content.size() + content.size() / 8 + 256, '\0');
    ucl_uint size = 0;
    encoder(reinterpret_cast<const uint8_t*>(content.data()), static_cast<ucl_uint>(content.size()),
            reinterpret_cast<uint8_t*>(packed.data()), &size, nullptr, 5, nullptr, nullptr);
    packed.resize(size);
    return packed;
  }

  std::map<uint32_t, Element> m_elements;
};
