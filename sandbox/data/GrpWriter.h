/*
 * Builds the bytes of a sprite group in memory. frame() trims and encodes its picture at once with
 * one of three encoders, which all end in runsOf, and file() only lays out the stored results.
 * Frames join the latest animation, or a plain list as long as there is none, and file() writes
 * that plain list only if animation() was never called. So animation() must come before the frames
 * it should hold.
 */
#pragma once
// Writes sprite groups: GrpWriter().frame(icon).frame(other).file() is a list of frames, and
// GrpWriter().animation(80).frame(first).frame(second).file() a list of animations. Transparent borders are
// trimmed and their size is recorded, as the client expects.
#include <algorithm>
#include <array>
#include <cstdint>
#include <cstdlib>
#include <vector>

#include "engine/engine.h"
#include "sandbox/data/Writing.h"

// How a frame is stored. Lists take plain runs and DXT, animations tiled runs and DXT.
struct GrpKind {
  // Both bytes go into the record of the frame, and frame() chooses by them: encoding 4 gives DXT,
  // 12 tiled runs and others plain runs. Format 8 means DXT1, and 5 means four bits per channel.
  uint8_t encoding, format;
};
inline constexpr GrpKind kRuns5551{0, 0}, kRuns4444{0, 5}, kDxt1{4, 8}, kDxt3{4, 9}, kTiledRuns5551{12, 0},
    kTiledRuns4444{12, 5};

class GrpWriter {
 public:
  // Starts an animation, which gets the following frames. Without frames it is an empty slot.
  GrpWriter& animation(uint32_t delayMs, uint16_t unusedEntries = 0) {
    m_animations.push_back({delayMs, unusedEntries, {}});
    return *this;
  }

  struct Canvas {  // for a picture that is already trimmed
    int x, y, width, height;
  };

  GrpWriter& frame(const engine::Pixels& whole, GrpKind kind = kDxt3) {
    return frame(whole, kind, {0, 0, whole.width, whole.height});
  }

  GrpWriter& frame(const engine::Pixels& picture, GrpKind kind, Canvas canvas) {
    const Part part = visiblePart(picture);
    Bytes record{kind.encoding, kind.format, 0, 0};
    // If the visible columns are 10 to 29 of a picture 64 wide, the record says canvas width 64,
    // left 10 and width 20.
    writing::putEach(record, 2, canvas.width, canvas.height, canvas.x + part.x, canvas.y + part.y, part.width,
                     part.height);
    auto& frames = m_animations.empty() ? m_frames : m_animations.back().frames;
    frames.push_back({record, kind.encoding == 4 ? dxtTiles(part, kind.format == 8)
                              : kind.encoding == 12
                                  ? tiledRuns(part, kind.format == 5)
                                  : runs(part, 0, 0, part.width, part.height, kind.format == 5)});
    return *this;
  }

  std::vector<uint8_t> file() const {
    Bytes file{'Q', 'D', 'M', 'V', 0, 0};
    if (m_animations.empty()) {
      writing::put(file, 1, 2);
      writing::put(file, 16, 4);
      writing::put(file, m_frames.size(), 4);
      writing::append(file, packed(m_frames));
      return file;
    }
    writing::put(file, 0, 2);
    writing::put(file, m_animations.size(), 4);
    writing::put(file, 16, 4);
    Bytes groups;
    for (const Group& group : m_animations) {
      const size_t start = groups.size();
      if (!group.frames.empty()) {
        groups.resize(start + 20);
        writing::put(groups, group.frames.size(), 2);
        // Unused entries replace the count of frames here and add 4 zero bytes each behind the
        // group's header of 36 bytes.
        writing::put(groups, group.unusedEntries ? group.unusedEntries : group.frames.size(), 2);
        writing::put(groups, group.delayMs, 4);
        groups.resize(start + 36 + size_t{4} * group.unusedEntries);
        writing::append(groups, packed(group.frames));
      }
      // Starts count from the beginning of the file, past its header of 16 bytes and 8 bytes for
      // each animation: with two animations the first group is at 32. An empty slot has size 0.
      writing::put(file, 16 + m_animations.size() * 8 + start, 4);
      writing::put(file, groups.size() - start, 4);
    }
    writing::append(file, groups);
    return file;
  }

 private:
  using Bytes = std::vector<uint8_t>;
  using Color = std::array<uint8_t, 4>;
  struct Stored {
    Bytes record, data;  // the record lacks the data offset
  };
  struct Group {
    uint32_t delayMs;
    uint16_t unusedEntries;
    std::vector<Stored> frames;
  };
  struct Part {
    const engine::Pixels& whole;
    int x, y, width, height;
    // Blocks that reach past the part repeat its last column or row: with width 5, column 7 reads
    // column 4. Negative values are not clamped.
    Color at(int column, int row) const {  // clamped to the edges
      const int left = std::min(x + std::min(column, width - 1), whole.width - 1);
      const int top = std::min(y + std::min(row, height - 1), whole.height - 1);
      const uint8_t* rgba = &whole.rgba[(static_cast<size_t>(top) * static_cast<size_t>(whole.width) +
                                         static_cast<size_t>(left)) *
                                        4];
      return {rgba[0], rgba[1], rgba[2], rgba[3]};
    }
  };

  // Offsets count from the end of the records, so if the first frame has 100 bytes of data, the
  // second starts at 100.
  static Bytes packed(const std::vector<Stored>& frames) {
    Bytes records, data;
    for (const Stored& frame : frames) {
      writing::append(records, frame.record);
      writing::put(records, data.size(), 4);
      writing::append(data, frame.data);
    }
    writing::append(records, data);
    return records;
  }

  // right and bottom lie one past the last visible pixel. right stays 0 only if nothing is
  // visible. The result is then one pixel in the corner, so a part never has width 0, but the
  // picture itself needs at least one pixel.
  static Part visiblePart(const engine::Pixels& whole) {
    int left = whole.width, top = whole.height, right = 0, bottom = 0;
    const Part all{whole, 0, 0, whole.width, whole.height};
    for (int y = 0; y < whole.height; ++y) {
      for (int x = 0; x < whole.width; ++x) {
        if (!all.at(x, y)[3]) continue;
        left = std::min(left, x);
        top = std::min(top, y);
        right = std::max(right, x + 1);
        bottom = std::max(bottom, y + 1);
      }
    }
    return right ? Part{whole, left, top, right - left, bottom - top} : Part{whole, 0, 0, 1, 1};
  }

  // ---- Runs of 16-bit colors

  static uint16_t word(const Color& c, bool fourBits) {
    // Adding 127 rounds to the nearest step. Opaque red becomes 0xFC00 with one bit of alpha and
    // 0xFF00 with four.
    const auto bits = [](int value, int most) { return (value * most + 127) / 255; };
    if (fourBits)
      return static_cast<uint16_t>(bits(c[3], 15) << 12 | bits(c[0], 15) << 8 | bits(c[1], 15) << 4 |
                                   bits(c[2], 15));
    return static_cast<uint16_t>((c[3] >= 128) << 15 | bits(c[0], 31) << 10 | bits(c[1], 31) << 5 |
                                 bits(c[2], 31));
  }

  static Bytes runs(const Part& part, int x, int y, int width, int height, bool fourBits) {
    std::vector<uint16_t> colors(static_cast<size_t>(width) * height);
    for (int i = 0; i < width * height; ++i)
      colors[i] = word(part.at(x + i % width, y + i / width), fourBits);
    // The length less one has to fit in the 15 bits below the flag, so a run holds at most 0x8000
    // colors.
    return runsOf(colors, 0x8000, 2);
  }

  static Bytes tiledRuns(const Part& part, bool fourBits) {
    Bytes table(1024), cells;
    const int columns = (part.width + 255) / 256, rows = (part.height + 255) / 256;
    // Tile offsets count from the start of this frame's data, with the 1024 zero bytes and the
    // table included. A part of 300 by 200 has two tiles, the first at 1032.
    const size_t start = table.size() + static_cast<size_t>(columns * rows) * 4;
    for (int row = 0; row < rows; ++row) {
      for (int column = 0; column < columns; ++column) {
        writing::put(table, start + cells.size(), 4);
        const int x = column * 256, y = row * 256;
        writing::append(
            cells, runs(part, x, y, std::min(part.width - x, 256), std::min(part.height - y, 256), fourBits));
      }
    }
    writing::append(table, cells);
    return table;
  }

  // Each run is a control word, then the values. If its highest bit is set, one value is repeated.
  template <class Word>
  static Bytes runsOf(const std::vector<Word>& words, size_t same, int size) {
    Bytes out;
    // Counts equal values from here on. The flag for repeated values is also the greatest length
    // of a run.
    const auto alike = [&](size_t at) {
      size_t end = at + 1;
      while (end < words.size() && words[end] == words[at] && end - at < same) ++end;
      return end - at;
    };
    for (size_t at = 0; at < words.size();) {
      size_t length = alike(at);
      if (length > 1) {
        // Five bytes of 7 become 0x84 0x07.
        writing::put(out, same | (length - 1), size);
        writing::put(out, words[at], size);
      } else {
        while (at + length < words.size() && length < same && alike(at + length) < 3) ++length;
        // Single values are gathered until at least three equal ones follow, since a pair would
        // save nothing as a run of its own: 1 2 2 3 becomes 03 01 02 02 03.
        writing::put(out, length - 1, size);
        for (size_t i = 0; i < length; ++i) writing::put(out, words[at + i], size);
      }
      at += length;
    }
    return out;
  }

  // ---- Compressed tiles

  static Bytes dxtTiles(const Part& part, bool dxt1) {
    Bytes table, data;
    for (int y = 0; y < part.height; y += 256) {
      for (int x = 0; x < part.width; x += 256) {
        const int width = std::min(part.width - x, 256), height = std::min(part.height - y, 256);
        // Unlike in tiledRuns, offsets count from behind the table, which has 12 bytes for each
        // tile.
        writing::put(table, data.size(), 4);
        writing::putEach(table, 2, 0, 0, width, height);
        Bytes blocks;
        for (int row = 0; row < height; row += 4)
          for (int column = 0; column < width; column += 4) putBlock(blocks, part, x + column, y + row, dxt1);
        writing::append(data, runsOf(blocks, 0x80, 1));
      }
    }
    writing::append(table, data);
    return table;
  }

  // Interpolates between the brightest and the darkest color of the block.
  static void putBlock(Bytes& to, const Part& part, int x, int y, bool dxt1) {
    std::array<Color, 16> pixels;
    for (int i = 0; i < 16; ++i) pixels[static_cast<size_t>(i)] = part.at(x + i % 4, y + i / 4);
    const auto clear = [](const Color& c) { return c[3] < 128; };
    // DXT3 stores alpha separately, so only DXT1 needs a transparent index.
    const bool holes = dxt1 && std::any_of(pixels.begin(), pixels.end(), clear);

    const auto word565 = [](const Color& c) {
      return (c[0] * 31 + 127) / 255 << 11 | (c[1] * 63 + 127) / 255 << 5 | (c[2] * 31 + 127) / 255;
    };
    // Clear pixels get -1, so that their hidden color does not become an end of the scale unless
    // the whole block is clear.
    const auto light = [&](const Color& c) { return clear(c) ? -1 : c[0] * 3 + c[1] * 6 + c[2]; };
    Color bright = pixels[0], dark = pixels[0];
    for (const Color& c : pixels) {
      if (light(c) > light(bright)) bright = c;
      if (light(c) >= 0 && (light(dark) < 0 || light(c) < light(dark))) dark = c;
    }
    int first = word565(bright), second = word565(dark);
    // DXT1 decoders take first > second as four colors, and anything else as three colors with
    // index 3 transparent. The order is therefore made to match holes, and the colors change
    // places along with their words to keep the palette in step.
    if ((first > second) == holes) {
      std::swap(first, second);
      std::swap(bright, dark);
    }
    const auto between = [&](int parts, int all) {
      Color c{};
      for (size_t i = 0; i < 3; ++i)
        c[i] = static_cast<uint8_t>((bright[i] * parts + dark[i] * (all - parts)) / all);
      return c;
    };
    // The position in the palette is the index that is stored. Equal ends without holes get no
    // further colors, because in DXT1 equal words would make index 3 transparent.
    std::vector<Color> palette{bright, dark};
    if (holes)
      palette.push_back(between(1, 2));
    else if (first != second)
      palette.insert(palette.end(), {between(2, 3), between(1, 3)});
    const auto distance = [](const Color& a, const Color& b) {
      return std::abs(a[0] - b[0]) + std::abs(a[1] - b[1]) + std::abs(a[2] - b[2]);
    };
    uint64_t alphas = 0, indices = 0;
    for (size_t i = 0; i < 16; ++i) {
      const Color& c = pixels[i];
      // Pixel 0 takes the lowest bits. An alpha of 255 becomes 15, and 128 becomes 8.
      alphas |= static_cast<uint64_t>((c[3] + 8) / 17) << 4 * i;
      size_t best = 0;
      for (size_t k = 1; k < palette.size(); ++k)
        if (distance(c, palette[k]) < distance(c, palette[best])) best = k;
      indices |= uint64_t{holes && clear(c) ? 3 : best} << 2 * i;
    }
    if (!dxt1) writing::put(to, alphas, 8);
    writing::put(to, first, 2);
    writing::put(to, second, 2);
    writing::put(to, indices, 4);
  }

  std::vector<Stored> m_frames;
  std::vector<Group> m_animations;
};
