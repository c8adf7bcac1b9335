#pragma once
#include "engine/engine.h"

// The first scene of the older login.
class Klogin_f : public Layer {
 public:
  static Scene* scene();
};
