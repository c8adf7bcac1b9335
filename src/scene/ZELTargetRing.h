#pragma once
#include "engine/engine.h"

// The animated ring under the selected entity.
class ZELTargetRing {
 public:
  static void attachTo(Node*);  // null takes it off
};
