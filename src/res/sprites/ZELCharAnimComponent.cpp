/*
 * Turns elapsed time into frame changes on a sprite. attachTo schedules update, which calls step
 * to move the index and show to display it. Since the fields are public, show checks the index
 * before using it.
 */
#include "res/sprites/ZELCharAnimComponent.h"

#include <cmath>

bool ZELCharAnimComponent::init() {
  elapsedMs = 0;
  index = 0;
  pingPong = holdLast = reverse = false;
  return true;
}

void ZELCharAnimComponent::attachTo(Sprite* sprite) {
  m_owner = sprite;
  sprite->attach(kName, this);
  sprite->tasks().every(0, "CharAnimCompUpdate",
                        [self = RefPtr<ZELCharAnimComponent>(this)](float dt) { self->update(dt); });
}

void ZELCharAnimComponent::update(float dt) {
  if (frames.empty() || !(frameDurationMs > 0)) return;
  elapsedMs += dt * 1000;
  // At 100 ms per frame, 450 ms becomes 150: one step, with 50 ms left over.
  if (elapsedMs > 4 * frameDurationMs)  // don't catch up after a stall
    elapsedMs = frameDurationMs + std::fmod(elapsedMs, frameDurationMs);
  while (elapsedMs > frameDurationMs) {
    elapsedMs -= frameDurationMs;
    step();
    show();
  }
}

void ZELCharAnimComponent::step() {
  const auto count = static_cast<int32_t>(frames.size());
  // With a single frame, count - 2 below would be -1.
  const bool bounces = pingPong && count >= 2;
  if (reverse) {
    if (--index >= 0) return;
    index = bounces ? 1 : 0;
    reverse = false;
  } else {
    if (++index < count) return;
    // Four bouncing frames run 0 1 2 3 2 1 0 1; bouncing takes precedence over holdLast.
    index = bounces ? count - 2 : holdLast ? count - 1 : 0;
    reverse = bounces;
  }
}

void ZELCharAnimComponent::show() {
  if (m_owner && index >= 0 && index < static_cast<int32_t>(frames.size()))
    m_owner->setFrame(frames[static_cast<size_t>(index)]);
}
