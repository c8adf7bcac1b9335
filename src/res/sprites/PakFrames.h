#pragma once
// What the files of ZELPakManager share.
#include "res/sprites/ZELPakManager.h"
#include "res/streams/FileHelpers.h"

// The texture as the part of a larger, untrimmed picture that starts at this corner, counted from the top
// left. Without a size of that: the texture alone.
Frame* trimmedFrame(Texture*, Vec2 corner, Size canvas);

Vec2 pictureOrigin(Bytes file);  // where a TGA says that it belongs; others don't say

std::string groupKeyOf(const stResourceLocation&);
std::string hitboxKeyOf(const stResourceLocation&, int32_t frame);

// The name as sequences of pictures have it: what follows "data/", without extension.
std::string sequenceName(const std::string& resource);

class Stopwatch {
 public:
  uint64_t micros() const { return static_cast<uint64_t>(app().clock.steadyMicros() - m_start); }
  uint64_t ms() const { return micros() / 1000; }

 private:
  int64_t m_start = app().clock.steadyMicros();
};
