#pragma once
#include <cstdint>
#include <vector>

#include "engine/engine.h"

// Steps the frames of a character's part. It is attached to the part's sprite as "CharAnimComp"; entities
// read and set its fields to follow steps, keep parts together and hold the last frame.
class ZELCharAnimComponent : public Ref {
 public:
  static constexpr char kName[] = "CharAnimComp";

  bool init();
  void attachTo(Sprite*);  // steps with each frame from now on
  void update(float dt);   // seconds
  void show();             // the frame that `index` tells

  std::vector<RefPtr<Frame>> frames;
  float elapsedMs = 0;
  float frameDurationMs = 0;  // 0: stands still
  int32_t index = 0;
  bool pingPong = false;
  bool holdLast = false;  // stops at the end
  bool reverse = false;   // on the way back

 private:
  void step();
  WeakPtr<Sprite> m_owner;
};
