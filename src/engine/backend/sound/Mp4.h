#pragma once
#include <optional>
#include <vector>

#include "engine/base/Text.h"

namespace engine {

// The first AAC track of an MP4 file (".m4a"). All spans point into the file.
struct Mp4Sound {
  Bytes config;   // for the decoder
  uint32_t rate;  // samples per second; 0: unknown
  std::vector<Bytes> packets;
};

std::optional<Mp4Sound> readMp4(Bytes file);

}  // namespace engine
