/*
 * Reads and writes the options in the store under their keys, and converts between the camera's
 * percentage and its zoom. load copies four options into PlayerOptions; a later set doesn't touch
 * that copy, so it needs another load or its own update.
 */
#include "model/PlayerOptions.h"

#include "core/Singleton.h"
#include "engine/base.h"

namespace option {
namespace {

constexpr char kCameraScaleKey[] = "opt_camera_scale";
constexpr char kDistanceKey[] = "opt_distance";

}  // namespace

bool Flag::get() const { return app().store.flag(key, defaultValue); }
void Flag::set(bool value) const { app().store.setFlag(key, value); }
int Percent::get() const { return app().store.number(key, defaultValue); }
void Percent::set(int value) const { app().store.setNumber(key, value); }

float cameraScale() { return app().store.real(kCameraScaleKey, 1); }

// Stores both forms together so that they agree; cameraScale reads only the zoom.
void setCameraPercent(int percent) {
  app().store.setNumber(kDistanceKey, percent);
  app().store.setReal(kCameraScaleKey, zoomForPercent(percent));
}

// 0 gives 0.5, 40 gives 0.7 and 100 gives 1.
float zoomForPercent(int percent) { return std::fma(static_cast<float>(percent) / 100, 0.5f, 0.5f); }

// Undoes zoomForPercent, rounded and limited to 0 to 100: 0.7 gives 40, and 1.2 gives 140, cut to
// 100.
int percentForZoom(float zoom) {
  const float percent = (zoom - 0.5f) * 200;
  return percent > 0 ? static_cast<int>(std::lround(std::min(percent, 100.f))) : 0;
}

}  // namespace option

void PlayerOptions::load() {
  _musicVolume = static_cast<float>(option::kMusicVolume.get()) / 100;
  _soundVolume = static_cast<float>(option::kEffectVolume.get()) / 100;
  _openSound = option::kOpenSound.get();
  _showMonsterName = option::kShowMonsterName.get();
}

PlayerOptions& playerOptions() { return singleton<PlayerOptions>(); }
