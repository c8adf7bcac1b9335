#include "gui/settings/ZELGuiSettings.h"

#include "engine/engine.h"

void ZELGuiSettings::applyScreenLockSetting() { app().device.keepScreenOn(!option::kAutoLock.get()); }
