/*
 * Turns raw fuzzer input into a file, loads it as a pack and reads from the start and the middle
 * of its entries.
 */
#pragma once
// Opens every entry of an archive that holds these bytes.
#include <algorithm>
#include <cstdint>
#include <vector>

#include "res/DataFolder.h"
#include "res/archives/PackArchive.h"

inline void openEverything(const uint8_t* bytes, size_t size) {
  static DataFolder data;
  const std::string path = data.write("fuzzed", std::string_view(reinterpret_cast<const char*>(bytes), size));
  const auto pack = loadPackIndex(path);
  if (!pack) return;
  // Limits on the entries and on the bytes read keep an input that claims huge numbers from taking
  // too much time or memory.
  int left = 100;
  for (auto& [key, entry] : pack->entries) {
    if (!left--) break;
    const ResFile stream(openPackEntry(pack, entry));
    if (!stream) continue;
    std::vector<uint8_t> piece(std::min<uint32_t>(stream->getSize(), 10000));
    stream->_read(piece.data(), static_cast<uint32_t>(piece.size()));
    stream->setPosition(stream->getSize() / 2);
    stream->_read(piece.data(), static_cast<uint32_t>(piece.size()));
  }
}
