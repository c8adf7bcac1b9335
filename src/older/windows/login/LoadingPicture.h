#pragma once
#include "engine/engine.h"

// The picture with its bar that the player sees until the game stands. It takes all touches.
class LoadingPicture : public Layer {
 public:
  bool init();
  void setPercent(int percent);

 private:
  Label* m_percent = nullptr;
  engine::Gauge* m_bar = nullptr;
};
