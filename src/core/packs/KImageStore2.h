#pragma once
// A cache of recently used sprites. Returned pointers stay valid until the next call that may load or free a
// sprite. Any thread.
#include <cstdint>
#include <vector>

#include "core/KCriticalSection.h"
#include "core/packs/SprFile.h"

struct KImageParam {
  int16_t frames, interval, width, height, centerX, centerY, directions;
};

struct ImageFrame {
  const SprFrame* data = nullptr;
  uint32_t length = 0;
  const SprFrameEntry* table = nullptr;  // null: the sprite is loaded frame by frame
};

class KImageStore2 {
 public:
  static constexpr int kSprite = 1;  // the only image kind

  bool Init();
  void Free();

  // Loads the sprite if it is not cached. If `id` is 0, it is computed from the name. `hint` is the index to
  // try first and receives the index found. Returns null if the frame doesn't exist.
  const SprHeader* GetImage(const char* name, uint32_t& id, int& hint, int frame, int kind, ImageFrame& out,
                            int packKind = 0);
  // Only works for a cached sprite.
  const SprFrame* GetSprFrameData(const char* name, uint32_t& id, int& hint, int frame, uint32_t& length);
  int GetImageParam(const char* name, int kind, KImageParam* out, int packKind = 0);
  bool GetImageFrameParam(const char* name, int kind, int unused, int offset[2], int size[2],
                          int packKind = 0);
  void FreeImage(const char* name);
  int SaveImage(const char*) { return 0; }  // sprites are never written

  // With more than `size` sprites cached, and at least 1,024, unused ones are evicted every `interval`
  // accesses.
  void SetBalanceParam(int size, int interval);
  void ExpandSpace();
  int count() const { return static_cast<int>(m_images.size()); }

  static uint32_t ImageNameToId(const char* name);  // case-insensitive; 0 for an empty name

 private:
  struct LoadedFrame {
    bool used = false;
    uint32_t length = 0;
    SprFramePtr data;
  };
  struct Image {
    uint32_t id = 0;
    bool keep = false, used = true;
    int kind = kSprite;
    SprHeaderPtr header;
    SprFrameEntry* table = nullptr;
    std::vector<LoadedFrame> frames;  // for a sprite that is loaded frame by frame
  };

  const SprHeader* getImage(const char* name, uint32_t& id, int& hint, int frame, int kind, ImageFrame& out,
                            int packKind);
  bool LoadImage(const char* name, Image& image, int frame, ImageFrame& out, int packKind);
  int FindImage(uint32_t id, int hint) const;  // if missing: the complement of the insertion index
  static const SprFrame* GetSprFrame(Image& image, int frame, uint32_t& length);
  static void FreeImageObject(Image& image, int frame);  // -1: the whole sprite
  void CheckBalance();
  void countUse();

  KCriticalSection m_lock;
  std::vector<Image> m_images;  // by id
  int m_uses = 0, m_balanceSize = 384, m_balanceInterval = 384;
};

extern KImageStore2 m_ImageStore;
