#pragma once
#include "engine/engine.h"

// The animated ring under the selected entity.
class ZELTargetRing {
 public:
  static void attachTo(Node*);  // null takes it off
};

// Reads "magic/target.ab": a color picture and an alpha picture of one size. Nothing if it is damaged.
std::optional<engine::Pixels> decodeTargetRingFile(Bytes);
