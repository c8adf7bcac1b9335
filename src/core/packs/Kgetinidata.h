#pragma once
// Textures for the older windows: sprite frames, and PNG or JPEG pictures from the older packs. Each is
// created once and kept in the engine's picture cache. Paths must be lower case. Main thread.
#include <cstdint>

#include "engine/engine.h"

struct SPRFRAMSINFO {
  int16_t frames;
  uint16_t width, height, centerX, centerY;
  uint16_t frameWidth, frameHeight;
  uint16_t offsetX, offsetY;  // the frame's position in the sprite, from the top left
  uint16_t interval;          // milliseconds per frame
  int16_t blend;              // 1 requests alpha limited by brightness; reset to 0 by the call
  int16_t option;             // for the caller's use
  uint32_t id;
};

class Kgetinidata {
 public:
  virtual ~Kgetinidata() = default;

  // These return null if the picture doesn't exist. For `kind`, see KPakList::pGetFilePath.
  engine::Texture* findinidata_one(const char* path, int frame, int& width, int& height, int& frames,
                                   SPRFRAMSINFO* info = nullptr, int kind = 0);
  // Caches all frames of a sprite under the key "%u-%d" (g_FileName2Id, frame) and returns the first.
  engine::Texture* findinidata_new(const char* path, int unused, int& width, int& height, int& frames,
                                   int kind = 0);
  engine::Texture* getpicPath(const char* path, int kind = 0);  // only from packs

  static int GetLen(int size) { return size + size / 10 + 1024; }  // worst-case size of a packed block
};

extern Kgetinidata _getinidata;
