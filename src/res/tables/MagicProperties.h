#pragma once
// The records of skill effects, character states and animated models, as stored in the data files.
#include <cstddef>
#include <cstdint>

#include "core/text/FixedText.h"

#pragma pack(push, 1)

struct MagicDataPropertyLayout {  // one effect: "datas/magic/*.pro"
  FixedText<40> name;             // only the first 15 characters are compared
  uint32_t placeKind;
  uint8_t reserved44[4];
  int32_t followMode, moveKind;
  int32_t lifeFromServer;
  int32_t lifeMs;  // also the time until the impact
  int32_t speed;   // distance per second
  float acceleration;
  int32_t depthKind;
  FixedText<16> angle;
  uint8_t reserved92[16];
  FixedText<16> arcOffset, arcPeak;
  uint8_t reserved140[40];
  FixedText<16> explosionMagic, explosionMagicAlt;
  struct Spawner {  // child effects that this one spawns
    FixedText<16> magic;
    int32_t pattern;
    int32_t kind;  // 4: at the impact
    int32_t intervalMs;
    int32_t useEffectSpeed;
    FixedText<16> params;
  } spawners[4];
  int32_t attackKind;
  uint8_t reserved408[56];
  int32_t characterEffect;
  FixedText<16> sprite;  // "null", a number, or group and frame with a slash between
  int32_t baseFrame;
  uint8_t reserved488[4];
  int32_t directionCount;
  int32_t animEndMode;
  uint8_t reserved500[12];
  int32_t frameDelayMs;
  int32_t blendKind;
  uint8_t reserved520[4];
  int32_t depthBias;
  uint8_t reserved528[4];
  FixedText<16> sound;
  int32_t soundMode, soundTimeMs;
  uint8_t reserved556[284];
  struct FrameEvent {
    int32_t action, trigger, magicId;
    uint8_t reserved12[16];
    int32_t param;
    uint8_t reserved32[4];
  } frameEvents[2];

  // Other effects begin at the caster, and those that don't travel either stay there.
  bool startsAtTarget() const { return placeKind == 1 || placeKind == 5 || placeKind == 8; }
  bool travelsToTarget() const { return moveKind == 2 || moveKind == 3 || moveKind == 6; }
};
static_assert(sizeof(MagicDataPropertyLayout) == 912 && offsetof(MagicDataPropertyLayout, moveKind) == 52 &&
              offsetof(MagicDataPropertyLayout, explosionMagic) == 180 &&
              offsetof(MagicDataPropertyLayout, spawners) == 212 &&
              offsetof(MagicDataPropertyLayout, attackKind) == 404 &&
              offsetof(MagicDataPropertyLayout, sprite) == 468 &&
              offsetof(MagicDataPropertyLayout, frameDelayMs) == 512 &&
              offsetof(MagicDataPropertyLayout, sound) == 532 &&
              offsetof(MagicDataPropertyLayout, frameEvents) == 840);

struct CharacterStateBase_t {  // a buff or debuff: "characterstatebase.tbl"
  uint32_t id;
  uint8_t reserved4[32];
  uint32_t effects[4];  // magic ids; 0 and 0xFFFFFFFF: none
  uint32_t skillId;     // whose icon the state shows
  uint8_t reserved56[516];
};
static_assert(sizeof(CharacterStateBase_t) == 572);

struct CharacterAction {
  struct Event {
    static constexpr int32_t kFootstep = 2;
    int32_t kind;
    uint8_t reserved4[24];
    int32_t frame;
    uint8_t reserved32[4];
  };

  uint8_t reserved0[16];
  int32_t priority;
  uint8_t reserved20[20];
  int32_t stepLength;
  uint8_t reserved44[4];
  FixedText<16> sound;  // "null" or empty: none
  int32_t soundFrame;   // 0: at the start
  uint8_t reserved68[16];
  int32_t animationGroup;  // negative: none
  uint8_t reserved88[4];
  int32_t directionCount;  // 0 counts as 8
  uint32_t playMode;       // 7: forward, then backward
  uint8_t reserved100[12];
  int32_t frameMs;
  uint8_t reserved116[12];
  Event events[2];
};
static_assert(sizeof(CharacterAction) == 200);

struct CharacterDataProperty {  // a model's actions: "datas/character/*.pro"
  static constexpr uint32_t kFromFile = 16384;

  int32_t count;  // as stored in the file
  CharacterAction actions[81];
  uint8_t rest[180];
  uint16_t usable;  // the number of actions actually present
  uint16_t reserved;

  const CharacterAction* action(int index) const {  // an entity's action a has index a + 1; null: none
    return index >= 0 && index < usable ? &actions[index] : nullptr;
  }
};
static_assert(sizeof(CharacterDataProperty) == 16388 && offsetof(CharacterDataProperty, usable) == 16384);

#pragma pack(pop)
