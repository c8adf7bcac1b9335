#pragma once
// Sprite groups, the ".grp" files: trimmed frames, either as one list or as several animations. Any thread.
#include <cstdint>
#include <optional>
#include <vector>

#include "engine/engine.h"

struct GrpFrame {
  std::optional<engine::Pixels> picture;  // none: the frame can't be read, all below is 0
  Rect rect;                              // of the picture in the canvas, from its top left
  Vec2 offset;                            // that corner again
  Size canvas;                            // of the untrimmed frame
};

struct GrpFrames {
  std::vector<GrpFrame> frames;
  uint32_t delayMs = 0;     // of the last chosen animation; 0 in a list of frames
  bool animations = false;  // how the file is laid out
};

bool isGrp(Bytes file);

// The frame or animation of that number, -1: all. Nothing: no sprite group.
std::optional<GrpFrames> decodeGrpFrames(Bytes file, int32_t selector);

// How many frames or animations there are. Nothing: no sprite group, or one whose table is cut off.
std::optional<uint32_t> countGrpFrames(Bytes file);

// A picture in compressed tiles of 256 × 256; `data` reaches to the end of the file.
enum class DxtFormat { Dxt1, Dxt3 };
void decodeDxtTiles(Bytes data, int width, int height, DxtFormat, uint8_t* rgba);
