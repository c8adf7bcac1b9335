/*
 * Stores the size of the view and lets go of the place on ClosePlace; Breathe does nothing.
 */
#include "world/map/KScenePlaceC.h"

struct KScenePlaceC::Place {};

KScenePlaceC::KScenePlaceC() = default;
KScenePlaceC::~KScenePlaceC() = default;

void KScenePlaceC::SetRepresentAreaSize(int width, int height) {
  m_width = width;
  m_height = height;
}

void KScenePlaceC::ClosePlace() { m_place.reset(); }

void KScenePlaceC::Breathe() {}
