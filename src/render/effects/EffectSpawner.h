#pragma once
// Creates the children of one magic effect: at its start, while it lives, at frames of its animation, and
// when it explodes.
#include <string>
#include <vector>

#include "render/effects/TailGenerator.h"
#include "res/tables/MagicProperties.h"

class ZELMagicEffect;

class EffectSpawner {
 public:
  explicit EffectSpawner(ZELMagicEffect& effect) : m_effect(effect) {}

  void setup(const MagicDataPropertyLayout&);  // after the effect has its life and position
  void fireStartSpawns();                      // only the first call does anything
  void runGenerators(float dt);
  void checkFrameEvents(int previousFrame, int frame, int frameCount);
  void createExplosionMagic();
  void spawnByGeometry(int pattern, std::string_view params, int magicId, float speed);

 private:
  void fire(const stTailGenerator&);

  ZELMagicEffect& m_effect;
  std::vector<stTailGenerator> m_startSpawns, m_tailGenerators, m_explosionSpawns;
  std::vector<MagicDataPropertyLayout::FrameEvent> m_frameEvents;
  std::string m_explosionMagic;
};
