/*
 * Decodes the frames of a file that starts with "QDMV" into RGBA pictures. The header points
 * either to a table of frame records or to a table of animation groups, which have their own
 * records. Decoder goes through the records and picks run-length, tiled or DXT decoding for each
 * one. Sizes and offsets come from the file, so tables are checked with holds() before they are
 * read, and one memory budget covers all frames of a request.
 */
#include "res/sprites/Grp.h"

#include <algorithm>
#include <cstring>
#include <new>

#include "res/streams/LittleEndian.h"

namespace {

constexpr size_t kHeader = 16, kRecord = 20, kGroupEntry = 8, kGroupHeader = 36;
constexpr int kLargestSide = 4096, kCell = 256;
constexpr size_t kUnusedBlock = 1024;  // before the table of a tiled picture

enum Encoding { Runs = 0, Dxt = 4, TiledRuns = 12 };
constexpr int kA4R4G4B4 = 5, kDxt1 = 8;

// Records may claim more pixels than fit in memory: the budget of one request, and the cost of each frame and
// tile.
constexpr size_t kMostBytes = size_t{256} << 20, kFrameCost = 1024, kTileCost = kCell * kCell;

struct Head {
  bool animations;
  uint32_t count;
  size_t table;
};

// A nonzero word at 6 means plain frames, with the table offset at 8 and the count at 12. For
// animations the two fields trade places.
Head headOf(Bytes file) {
  const uint32_t first = word32(&file[8]), second = word32(&file[12]);
  return word16(&file[6]) ? Head{false, second, first} : Head{true, first, second};
}

// Dividing the space that is left, instead of multiplying the count, avoids overflow. The first
// test keeps the subtraction from wrapping. `size` must not be zero.
bool holds(Bytes file, size_t at, uint64_t count, size_t size) {
  return at <= file.size() && count <= (file.size() - at) / size;
}

// Rounds up, so a length of 257 takes two cells.
int cells(int length) { return (length + kCell - 1) / kCell; }

uint32_t colorOf(uint16_t c, bool fourBits) {  // its bytes are red, green, blue, alpha
  const auto packed = [](uint32_t r, uint32_t g, uint32_t b, uint32_t a) {
    return r | g << 8 | b << 16 | a << 24;
  };
  // Multiplying by 17 scales all four channels at once: 15 * 17 = 255 still fits in a byte, so
  // nothing carries into the next channel.
  if (fourBits) return packed(c >> 8 & 15, c >> 4 & 15, c & 15, c >> 12) * 17;
  const auto five = [](uint32_t v) { return (v & 31) * 255 / 31; };
  return packed(five(c >> 10), five(c >> 5), five(c), c & 0x8000 ? 255 : 0);
}

// Pixels of a part of the picture, filled row by row.
class Part {
 public:
  // Keeps a pointer into the picture's memory, so `rgba` must have its final size before a Part is
  // made.
  Part(engine::Pixels& picture, int x, int y, int width, int height)
      : m_row(picture.rgba.data() + (static_cast<size_t>(y) * picture.width + x) * 4),
        m_stride(static_cast<size_t>(picture.width) * 4),
        m_width(width),
        m_rows(height) {}
  bool full() const { return m_rows == 0; }

  // color(i) returns the i-th of the next pixels.
  template <class Color>
  void put(int count, Color color) {
    // A run may cross row ends, so it is written in pieces that stop at the part's right edge.
    // Whatever goes beyond the last row is dropped.
    for (int done = 0; done < count && !full();) {
      const int run = std::min(count - done, m_width - m_column);
      for (int i = 0; i < run; ++i) {
        const uint32_t pixel = color(done + i);
        std::memcpy(m_row + (m_column + i) * 4, &pixel, 4);
      }
      done += run;
      m_column += run;
      // Ending inside a row means that the run is used up; the next call goes on from this column.
      if (m_column < m_width) return;
      m_column = 0;
      m_row += m_stride;
      --m_rows;
    }
  }

 private:
  uint8_t* m_row;
  size_t m_stride;
  int m_width, m_rows, m_column = 0;
};

void decodeRuns(Bytes data, bool fourBits, Part part) {
  while (data.size() >= 4 && !part.full()) {
    const uint16_t control = word16(data.data());
    const uint8_t* colors = data.data() + 2;
    // The low 15 bits are the count minus one, so 0x8003 stands for four pixels of the colour that
    // follows.
    const int count = (control & 0x7fff) + 1;
    if (control & 0x8000) {
      part.put(count, [same = colorOf(word16(colors), fourBits)](int) { return same; });
      data = data.subspan(4);
    } else {
      // A run cut off by the end of the data gives only the pixels that are there. Limiting the
      // size to 0x8000 first keeps the cast to int in range.
      const int there = std::min(count, static_cast<int>(std::min<size_t>((data.size() - 2) / 2, 0x8000)));
      part.put(there, [=](int i) { return colorOf(word16(colors + i * 2), fourBits); });
      data = data.subspan(2 + static_cast<size_t>(there) * 2);
    }
  }
}

void decodeTiledRuns(Bytes data, bool fourBits, engine::Pixels& picture) {
  const int columns = cells(picture.width), rows = cells(picture.height);
  if (!holds(data, kUnusedBlock, static_cast<uint64_t>(columns) * rows, 4)) return;
  for (int row = 0; row < rows; ++row) {
    for (int column = 0; column < columns; ++column) {
      // Offsets count from the start of `data`, unused block included, unlike those of DXT tiles,
      // which count from the end of their table.
      const uint32_t offset = word32(&data[kUnusedBlock + static_cast<size_t>(row * columns + column) * 4]);
      if (offset >= data.size()) continue;
      const int x = column * kCell, y = row * kCell;
      // Tiles at the edges are narrower, and their runs wrap at that width: a picture 600 pixels
      // wide has tiles of 256, 256 and 88.
      decodeRuns(data.subspan(offset), fourBits,
                 {picture, x, y, std::min(picture.width - x, kCell), std::min(picture.height - y, kCell)});
    }
  }
}

class Decoder {
 public:
  explicit Decoder(bool animations) { result.animations = animations; }

  // Decodes consecutive records, whose data follows them. Returns false to stop reading this file.
  bool decode(Bytes records, size_t count, int32_t selector) {
    // The caller must have checked that `count` records fit. Data offsets count from the end of
    // the last record, even if only one is selected.
    const Bytes data = records.subspan(count * kRecord);
    for (size_t i = 0; i < count; ++i) {
      if (selector != -1 && i != static_cast<size_t>(selector)) continue;
      if (!decode(&records[i * kRecord], data)) return false;
    }
    return true;
  }

  GrpFrames result;

 private:
  bool decode(const uint8_t* record, Bytes data) {
    const int encoding = record[0], format = record[1];
    // An empty frame becomes at least one pixel wide and high, so that it still has a picture.
    const int width = std::max<int>(word16(record + 12), 1), height = std::max<int>(word16(record + 14), 1);
    const size_t offset = std::min<size_t>(word32(record + 16), data.size());
    const bool isEmpty = word16(record + 12) == 0 || word16(record + 14) == 0;  // it needs no data
    const bool sound = width <= kLargestSide && height <= kLargestSide && (isEmpty || offset < data.size());
    const size_t pixels = sound ? static_cast<size_t>(width) * height : 0;
    const size_t tiles = sound && encoding == Dxt ? cells(width) * cells(height) : 0;
    // Charged before anything is allocated. A run-length frame of 4096 by 4096 costs 64 MiB plus
    // 1024 bytes, so three fit in the budget and a fourth stops the decoding.
    const size_t cost = kFrameCost + pixels * 4 + tiles * kTileCost;
    if (cost > m_left) return false;
    m_left -= cost;

    // Added before the checks below, so a bad record still takes up its index as a frame without a
    // picture.
    GrpFrame& frame = result.frames.emplace_back();
    engine::Pixels picture{.width = width, .height = height, .bitsPerPixel = 32, .alpha = true};
    if (!sound || !clear(picture, pixels)) return true;
    const Bytes own = data.subspan(offset);
    if (encoding == Dxt) {
      decodeDxtTiles(own, width, height, format == kDxt1 ? DxtFormat::Dxt1 : DxtFormat::Dxt3,
                     picture.rgba.data());
    } else if (encoding == (result.animations ? TiledRuns : Runs)) {
      const bool fourBits = format == kA4R4G4B4;
      if (result.animations) {
        decodeTiledRuns(own, fourBits, picture);
      } else {
        decodeRuns(own, fourBits, {picture, 0, 0, width, height});
      }
    }
    const float x = word16(record + 8), y = word16(record + 10);
    frame.rect = {x, y, static_cast<float>(width), static_cast<float>(height)};
    frame.offset = {x, y};
    frame.canvas = {static_cast<float>(word16(record + 4)), static_cast<float>(word16(record + 6))};
    frame.picture = std::move(picture);
    return true;
  }

  // Returns false if memory runs out, which costs only this frame its picture.
  static bool clear(engine::Pixels& picture, size_t pixels) {
    try {
      picture.rgba.resize(pixels * 4);
      return true;
    } catch (const std::bad_alloc&) {
      return false;
    }
  }

  // Shared by all groups of a request, since one Decoder handles them all.
  size_t m_left = kMostBytes;
};

}  // namespace

bool isGrp(Bytes file) { return file.size() >= kHeader && !std::memcmp(file.data(), "QDMV", 4); }

// For plain frames this is the header's count, not checked against the file size. For animations
// it is the number of groups whose second table word isn't zero.
std::optional<uint32_t> countGrpFrames(Bytes file) {
  if (!isGrp(file)) return std::nullopt;
  const Head head = headOf(file);
  if (!head.animations) return head.count;
  if (!holds(file, head.table, head.count, kGroupEntry)) return std::nullopt;
  uint32_t count = 0;
  for (uint32_t i = 0; i < head.count; ++i)
    if (word32(&file[head.table + i * kGroupEntry + 4])) ++count;
  return count;
}

std::optional<GrpFrames> decodeGrpFrames(Bytes file, int32_t selector) {
  if (!isGrp(file)) return std::nullopt;
  const Head head = headOf(file);
  Decoder decoder(head.animations);
  // A table that doesn't fit gives an empty result, while nullopt is kept for files of another
  // type.
  if (!holds(file, head.table, head.count, head.animations ? kGroupEntry : kRecord)) return decoder.result;
  if (!head.animations) {
    decoder.decode(file.subspan(head.table), head.count, selector);
    return std::move(decoder.result);
  }
  for (uint32_t i = 0; i < head.count; ++i) {
    // For animations the selector picks a group by its table index, empty entries included, and
    // all frames of that group are decoded.
    if (selector != -1 && i != static_cast<uint32_t>(selector)) continue;
    const uint8_t* entry = &file[head.table + i * kGroupEntry];
    const size_t at = word32(entry);
    if (!word32(entry + 4) || !holds(file, at, 1, kGroupHeader)) continue;
    const uint8_t* group = &file[at];
    const size_t count = word16(group + 20), others = word16(group + 22);
    decoder.result.delayMs = word32(group + 24);
    // If the two counts differ, `others` words stand between the group header and the records:
    // with 5 records and 3 others, they start 36 + 12 = 48 bytes into the group.
    const size_t table = at + kGroupHeader + (others != count ? others * 4 : 0);
    if (count && holds(file, table, count, kRecord) && !decoder.decode(file.subspan(table), count, -1)) break;
  }
  return std::move(decoder.result);
}
