#pragma once
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "scene/paths/GridPoint.h"

struct stMapAddinData;

// The sounds of a map: those placed on its cells, and the music of its zones. Times are of the steady clock.
class SceneSounds {
 public:
  void rebuildEmitters(std::span<const stMapAddinData>);
  void updateEmitters(GridPoint listener, int gameHour, int64_t nowMs);
  void stopAll();

  // True four times a second.
  bool emittersAreDue(float dt);

  // The music changes once the player has stayed in another zone for two seconds.
  void updateMusic(int zone, int64_t nowMs);
  void forgetMusicZone() { m_musicZone.reset(); }

 private:
  struct SceneSoundEmitter {
    GridPoint cell;
    int soundId = 0;
    int64_t nextPlayMs = 0;
    int audioId = -1;  // of a running loop
  };
  static void silence(SceneSoundEmitter&);
  static void followLoop(SceneSoundEmitter&, int gameHour);
  void play(SceneSoundEmitter&, int gameHour, int64_t nowMs);

  std::vector<SceneSoundEmitter> m_soundEmitters;
  float m_ambientElapsed = 0;
  std::optional<int> m_musicZone, m_pendingMusicZone;
  int64_t m_pendingMusicZoneSinceMs = 0;
};
