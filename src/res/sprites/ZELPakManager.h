#pragma once
// Creates and caches textures, sprites and animations for resource locations. A missing resource returns null
// or zero and is remembered as missing until the program ends. Main thread only.
#include <cstdint>
#include <mutex>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/engine.h"
#include "res/sprites/ResourceLocation.h"

struct GrpFrames;

class ZELPakManager {
 public:
  static ZELPakManager* getInstance();
  static void destroyInstance();  // the next getInstance creates a new one

  // ---- Still pictures
  // `size` receives the size of the untrimmed picture, and `rect` the part of it that the texture covers.
  Texture* getTexture(const stResourceLocation&, Rect* rect = nullptr, Size* size = nullptr);
  // If `trimmed`, the sprite has the size of the untrimmed picture, with the texture at its original
  // position.
  Sprite* createSprite(const stResourceLocation&, bool trimmed = false);
  Vec2 getTextureOffset(const stResourceLocation&);  // of a single picture
  Vec2 getFrameOffset(const stResourceLocation&);    // of a single picture, else of the frame in its group
  Rect getHitbox(const stResourceLocation&);         // the non-transparent area, from the top left
  std::string debugResolvedTextureKey(const stResourceLocation&) const;

  // ---- Animations, which run for ever
  // With directions, the group's frames are divided into that many equal parts.
  Sprite* createAnimationSprite(const stResourceLocation&, float delay, int* frameCount = nullptr,
                                int directionCount = 1, int direction = 0);
  Sprite* createMapObjectSprite(const stResourceLocation&);  // sprites of one kind animate in sync
  int getGroupAnimCount(const stResourceLocation&);
  // The sprite has a ZELCharAnimComponent. If the direction count is below 1, it is derived from the name.
  Sprite* createCharAnimationSprite(const stResourceLocation&, float delay, int direction, int directionCount,
                                    bool pingPong);
  // Evicts the least recently used animations until at most this many frames are cached.
  void trimAnimationCache(uint64_t maxFrames);
  void trimSingleFrameCache(size_t maxEntries);

  // ---- Files
  static std::string getTexturePath(const stResourceLocation&);
  static std::vector<std::string> getPossiblePaths(const stResourceLocation&);  // in the order to try
  // Loads a sprite group's frame or animation with that number (-1: all). An unreadable frame yields a null
  // entry. Rectangles, sizes and offsets are appended to the lists.
  std::vector<Texture*> loadGRPFromPak(const std::string& path, std::vector<Rect>* rects, int32_t selector,
                                       std::vector<Size>* sizes = nullptr,
                                       std::vector<Vec2>* offsets = nullptr, uint32_t* delayMs = nullptr);
  Texture* loadTextureFromPak(const std::string& path, Rect* rect = nullptr, Size* size = nullptr);
  static Rect calculateNonTransparentRect(const engine::Pixels*);

  // ---- Figures that the scenes watch
  void noteDecode(const std::string& key, uint64_t ms);
  void noteAnimMiss(const std::string& key);
  std::string takeTopDecoders(size_t count);  // one log line with the slowest; resets the counters

  // The time per frame for building characters, set by the game scene. Check it before rebuilding one.
  uint32_t charBuildBudgetMs = 0;  // 0: no limit
  uint32_t charBuildMicros = 0, charBuildCount = 0;

  uint64_t fileReads = 0, fileReadBytes = 0, fileReadMs = 0, fileCacheHits = 0;
  uint64_t decodeCount = 0, decodeMs = 0;
  uint64_t uploadCount = 0, uploadMs = 0;
  uint64_t grpMetaHits = 0, grpMetaStale = 0;
  uint64_t charAnimHits = 0, animMissCount = 0;
  std::vector<std::string> animMissSamples;  // the first three
  std::unordered_map<std::string, uint32_t> animMissesByKey;
  uint64_t animFramesTotal = 0;  // frames in cached animations; decreases when a trim evicts any
  std::string lastError;         // of loadTextureFromPak

  static bool s_lowMemoryMode;

 private:
  struct GrpMeta {  // the result of one sprite group request; all lists have the same length
    std::vector<std::string> textureKeys;  // "": the frame can't be read
    std::vector<Rect> rects;
    std::vector<Size> sizes;
    std::vector<Vec2> offsets;
    uint32_t delayMs = 0;
  };
  struct FrameMeta {
    Rect rect;
    Size canvasSize;
  };
  struct PakFileEntry {
    std::vector<uint8_t> bytes;
    uint64_t stamp = 0;
  };
  struct AnimUse {
    uint64_t stamp = 0, frames = 0;
  };
  struct SingleFrameUse {
    RefPtr<Frame> frame;
    uint64_t stamp = 0;
  };
  struct Loaded : GrpMeta {
    std::vector<Texture*> textures;
    bool fileExists = false;  // true even if the requested frame is missing
  };
  template <class T>
  using Map = std::unordered_map<std::string, T>;
  using Keys = std::unordered_set<std::string>;

  // Sprite groups
  Loaded loadGroup(const std::string& path, int32_t selector);
  // Loads from the first path that has it.
  Loaded loadGroup(const stResourceLocation&, const char* tag, bool onlyGrp = false);
  const std::vector<uint8_t>* groupFile(const std::string& path, bool counted);
  bool recall(const std::string& request, Loaded&);
  void decode(const std::string& path, int32_t selector, GrpFrames&&, Loaded&);

  // Still pictures
  Texture* knownTexture(const std::string& key, Rect*, Size*);
  Texture* decodedTexture(const stResourceLocation&, const std::string& key, Rect*, Size*);
  Texture* singlePicture(const stResourceLocation&, const std::string& key);

  // Animations
  struct Picture {
    Texture* texture;
    Vec2 offset;
  };
  std::vector<Picture> pictureSequence(const stResourceLocation&);
  std::vector<RefPtr<Frame>> animationFrames(const stResourceLocation&, const std::string& groupKey,
                                             uint32_t& delayMs);
  static std::vector<RefPtr<Frame>> groupFrames(const Loaded&);
  Animation* keepAnimation(const std::string& key, std::vector<RefPtr<Frame>>, float delay);
  void forgetAnimation(const std::string& key);
  std::vector<RefPtr<Frame>> buildCharacter(const stResourceLocation&, float delay, int direction,
                                            int directionCount);

  std::mutex lock;  // held while sprite groups are read and decoded
  Map<PakFileEntry> fileCache;
  uint64_t fileCacheBytes = 0, fileCacheClock = 0;
  Map<GrpMeta> grpMetaCache;  // by path "#" selector
  Map<int> groupAnimCounts;
  Keys failedGrpKeys, missingTgaPaths, missingMapObjKeys, missingKeys;

  Map<std::string> resolvedKeys;  // location → the engine's key of its texture
  Map<FrameMeta> frameMetaCache;
  Map<Rect> hitboxCache;
  Map<Vec2> offsetCache;

  Map<AnimUse> animUses;  // usage of our animations in the engine's cache
  Map<SingleFrameUse> singleFrameCache;
  uint64_t animClock = 0;

  struct DecodeStats {
    uint64_t count = 0, ms = 0;
  };
  const char* decodeTag = "?";  // names the current requester, for statistics
  Map<DecodeStats> decodeStatsByKey, decodeStatsByTag;
};
