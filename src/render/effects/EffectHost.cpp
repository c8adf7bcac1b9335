/*
 * Gives callers access to the EffectHost that the singleton helper supplies.
 */
#include "render/effects/EffectHost.h"

#include "core/Singleton.h"

EffectHost& EffectHost::get() { return singleton<EffectHost>(); }
