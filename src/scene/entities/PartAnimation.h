#pragma once
#include "res/sprites/ZELCharAnimComponent.h"

// What plays the frames of a figure's part; null without a part or without frames.
inline ZELCharAnimComponent* animationOf(const Sprite* part) {
  static const std::string name = ZELCharAnimComponent::kName;
  auto* animation = part ? part->attached<ZELCharAnimComponent>(name) : nullptr;
  return animation && !animation->frames.empty() ? animation : nullptr;
}

inline int frameCountOf(const ZELCharAnimComponent& animation) {
  return static_cast<int>(animation.frames.size());
}

inline float cycleMsOf(const ZELCharAnimComponent& animation) {
  return animation.frameDurationMs * static_cast<float>(animation.frames.size());
}
