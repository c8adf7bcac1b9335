#pragma once
// One spawner of a magic effect: what it spawns, and when.
#include <string>
#include <vector>

#include "engine/engine.h"

enum class SpawnTiming : int32_t {
  Unused = 0,
  BeforeEnd = 1,   // once, `interval` before the end
  AfterStart = 2,  // once, `interval` after the start
  AtStart = 3,
  AtExplosion = 4,
  FirstStep = 5,  // once, if the life is limited
  EveryInterval = 6,
  RandomMoment = 7,  // once
  EveryTimer = 8,    // like EveryInterval, but also without a time limit
  RandomlyOften = 9,
  EveryDistance = 10,       // `interval` counts pixels
  EveryOtherInterval = 11,  // by chance
  Schedule = 12,            // `params` lists the pauses in milliseconds
};

struct stTailGenerator {
  static constexpr float kUnlimited = 999999;  // the remaining life of an effect without time limit

  // One step; true when it fires now. Not for AtStart and AtExplosion.
  bool runGenerator(float remaining, float dt, bool lifeIsLimited, Vec2 position);

  int magicId = 0;
  SpawnTiming kind = SpawnTiming::Unused;
  int pattern = 0;
  std::string params;
  bool useEffectSpeed = false;
  float interval = 0;       // seconds
  float lastRemaining = 0;  // at first the effect's life
  Vec2 lastPos;
  float timer = 0;
  int fireCount = 0;
  std::vector<int> schedule;
};
