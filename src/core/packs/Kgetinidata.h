#pragma once
// Pictures of the older windows as textures: frames of sprites, and PNG or JPEG pictures out of the older
// packs. Each is made once and stays among the engine's pictures. Paths are expected in small letters. Main
// thread.
#include <cstdint>

#include "engine/engine.h"

struct SPRFRAMSINFO {
  int16_t frames;
  uint16_t width, height, centerX, centerY;
  uint16_t frameWidth, frameHeight;
  uint16_t offsetX, offsetY;  // where the frame lies in the sprite, from its top left
  uint16_t interval;          // milliseconds a frame
  int16_t blend;              // 1 asks for alpha limited by brightness; 0 after the call
  int16_t option;             // the caller's
  uint32_t id;
};

class Kgetinidata {
 public:
  virtual ~Kgetinidata() = default;

  // Each returns null when there is no such picture. `kind` as of KPakList::pGetFilePath.
  engine::Texture* findinidata_one(const char* path, int frame, int& width, int& height, int& frames,
                                   SPRFRAMSINFO* info = nullptr, int kind = 0);
  // All frames of a sprite, under "%u-%d" of g_FileName2Id and the frame; answers the first.
  engine::Texture* findinidata_new(const char* path, int unused, int& width, int& height, int& frames,
                                   int kind = 0);
  engine::Texture* getpicPath(const char* path, int kind = 0);  // only from packs

  static int GetLen(int size) { return size + size / 10 + 1024; }  // room for a packed block
};

extern Kgetinidata _getinidata;
