#pragma once
#include "older/world/looks/KNpcRes.h"

// The body as the Vietnamese edition draws it. All characters have this one.
class KNpcResVN : public KNpcRes {
 public:
  KNpcResVN();
  ~KNpcResVN() override;
  void Draw(int npcIndex, int dir64, int frameCount, int currentFrame, int screenCoordinates) override;
};
