#pragma once
// Helpers shared by the source files of ZELPakManager.
#include "res/sprites/ZELPakManager.h"
#include "res/streams/FileHelpers.h"

// A frame that places the texture in a larger, untrimmed canvas, with `corner` measured from the top left. If
// the canvas has no size, the frame is just the texture.
Frame* trimmedFrame(Texture*, Vec2 corner, Size canvas);

Vec2 pictureOrigin(Bytes file);  // the origin in a TGA header; zero for other formats

std::string groupKeyOf(const stResourceLocation&);
std::string hitboxKeyOf(const stResourceLocation&, int32_t frame);

// The name that picture sequences use: the part after "data/", without the extension.
std::string sequenceName(const std::string& resource);

class Stopwatch {
 public:
  uint64_t micros() const { return static_cast<uint64_t>(app().clock.steadyMicros() - m_start); }
  uint64_t ms() const { return micros() / 1000; }

 private:
  int64_t m_start = app().clock.steadyMicros();
};
