#pragma once
// Sprite groups, the ".grp" files: trimmed frames, either as one list or as several animations. Any thread.
#include <cstdint>
#include <optional>
#include <vector>

#include "engine/engine.h"

struct GrpFrame {
  std::optional<engine::Pixels> picture;  // nullopt: the frame is unreadable and all fields below are 0
  Rect rect;                              // of the picture in the canvas, from its top left
  Vec2 offset;                            // the top-left corner of `rect`
  Size canvas;                            // of the untrimmed frame
};

struct GrpFrames {
  std::vector<GrpFrame> frames;
  uint32_t delayMs = 0;     // of the last chosen animation; 0 in a list of frames
  bool animations = false;  // true: the file holds animations, not a list of frames
};

bool isGrp(Bytes file);

// Decodes the frame or animation with that number (-1: all). Returns nullopt if the file is not a sprite
// group.
std::optional<GrpFrames> decodeGrpFrames(Bytes file, int32_t selector);

// Counts the frames or animations. Returns nullopt if the file is not a sprite group or its table is
// truncated.
std::optional<uint32_t> countGrpFrames(Bytes file);

// A picture in compressed tiles of 256 × 256; `data` extends to the end of the file.
enum class DxtFormat { Dxt1, Dxt3 };
void decodeDxtTiles(Bytes data, int width, int height, DxtFormat, uint8_t* rgba);
