#pragma once
#include <cstdint>
#include <vector>

#include "engine/engine.h"

// Animates one part of a character. It is attached to the part's sprite as "CharAnimComp". Entities read and
// set its fields to match footsteps, synchronize parts and hold the last frame.
class ZELCharAnimComponent : public Ref {
 public:
  static constexpr char kName[] = "CharAnimComp";

  bool init();
  void attachTo(Sprite*);  // starts updating every frame
  void update(float dt);   // seconds
  void show();             // shows the frame at `index`

  std::vector<RefPtr<Frame>> frames;
  float elapsedMs = 0;
  float frameDurationMs = 0;  // 0: not animated
  int32_t index = 0;
  bool pingPong = false;
  bool holdLast = false;  // stops at the end
  bool reverse = false;   // currently playing backward

 private:
  void step();
  WeakPtr<Sprite> m_owner;
};
