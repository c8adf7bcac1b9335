#pragma once
#include <string>

#include "engine/engine.h"

// Particle files name their textures by an index into this table.
inline constexpr int g_zelParticleTexNameNum = 49;
extern const char* const g_zelParticleTexName[g_zelParticleTexNameNum];

// "datas\particle\NAME.tga". Null when it can't be had; such a name is not tried again.
Texture* ZELLoadParticleTexture(const std::string& name);
