#include "engine/backend/sound/Mp4.h"

#include <algorithm>

#include "engine/backend/sound/Numbers.h"

namespace engine {
namespace {

constexpr size_t kEntryHead = 28;  // bytes of a sample description before its child boxes

struct Box {
  std::string_view kind;
  Bytes inside;
};

// Takes the next box off `rest`. Returns a box without a kind at the end, or if the box is truncated.
Box nextBox(Bytes& rest) {
  if (rest.size() < 8) return {};
  uint64_t size = bigNumber(rest, 0, 4);
  const size_t head = size == 1 ? 16 : 8;
  if (size == 1) size = bigNumber(rest, 8, 8);
  if (size == 0) size = rest.size();  // to the end of the file
  if (size < head || size > rest.size()) return {};
  const Box box{textOf(rest.subspan(4, 4)), rest.subspan(head, size - head)};
  rest = rest.subspan(size);
  return box;
}

Bytes find(Bytes in, std::string_view kind) {
  for (Box box = nextBox(in); !box.kind.empty(); box = nextBox(in))
    if (box.kind == kind) return box.inside;
  return {};
}

// The contents of the next descriptor, if it has this tag.
Bytes describedBy(Bytes bytes, uint8_t mark) {
  if (bytes.empty() || bytes[0] != mark) return {};
  size_t at = 1, size = 0;
  for (bool more = true; more && at < 5; ++at) {
    const auto part = static_cast<uint32_t>(bigNumber(bytes, at, 1));
    size = size << 7 | (part & 127);
    more = part & 128;
  }
  if (at > bytes.size()) return {};
  return bytes.subspan(at, std::min(size, bytes.size() - at));
}

Bytes skip(Bytes bytes, size_t count) { return bytes.subspan(std::min(count, bytes.size())); }

Bytes decoderConfig(Bytes entry) {
  const Bytes stream = describedBy(skip(find(skip(entry, kEntryHead), "esds"), 4), 3);
  return describedBy(skip(describedBy(skip(stream, 3), 4), 13), 5);
}

// Locates each packet from three tables: chunk offsets, packet sizes and packets per chunk.
std::vector<Bytes> packetsOf(Bytes file, Bytes table) {
  std::vector<Bytes> packets;
  const Bytes sizes = find(table, "stsz"), runs = find(table, "stsc");
  Bytes places = find(table, "stco");
  const size_t width = places.empty() ? 8 : 4;
  if (places.empty()) places = find(table, "co64");
  const uint64_t everySize = bigNumber(sizes, 4, 4), count = bigNumber(sizes, 8, 4);
  const size_t chunks = std::min<size_t>(bigNumber(places, 4, 4), skip(places, 8).size() / width);
  size_t run = 0, whole = 0;
  for (size_t chunk = 0; chunk < chunks; ++chunk) {
    while (8 + (run + 2) * 12 <= runs.size() && bigNumber(runs, 8 + (run + 1) * 12, 4) <= chunk + 1) ++run;
    uint64_t place = bigNumber(places, 8 + chunk * width, width);
    for (uint64_t left = bigNumber(runs, 12 + run * 12, 4); left > 0 && packets.size() < count; --left) {
      const uint64_t size = everySize ? everySize : bigNumber(sizes, 12 + packets.size() * 4, 4);
      // Overlapping packets could add up to far more bytes than the file has.
      if (size == 0 || place > file.size() || size > file.size() - place || size > file.size() - whole)
        return packets;
      packets.push_back(file.subspan(place, size));
      place += size;
      whole += size;
    }
  }
  return packets;
}

}  // namespace

std::optional<Mp4Sound> readMp4(Bytes file) {
  if (!matchesAt(file, 4, "ftyp")) return std::nullopt;
  Bytes tracks = find(file, "moov");
  for (Box track = nextBox(tracks); !track.kind.empty(); track = nextBox(tracks)) {
    if (track.kind != "trak") continue;
    const Bytes table = find(find(find(track.inside, "mdia"), "minf"), "stbl");
    const Bytes entry = find(skip(find(table, "stsd"), 8), "mp4a");
    const Bytes config = decoderConfig(entry);
    if (config.empty()) continue;
    Mp4Sound sound{config, static_cast<uint32_t>(bigNumber(entry, 24, 2)), packetsOf(file, table)};
    if (!sound.packets.empty()) return sound;
  }
  return std::nullopt;
}

}  // namespace engine
