#pragma once
#include <array>
#include <string>
#include <vector>

#include "core/Global.h"

// Which music belongs to which map and fight, from "\settings\music\". The older client only keeps these
// settings: nothing plays them.
class KMapMusic {
 public:
  static constexpr size_t kStages = 32, kMapsOfStage = 64, kMusicOfStage = 16;
  struct Slot {
    std::string File;
    int Volume = 100;
    int StartTime = 0, EndTime = 172799;
  };
  struct MapRecord {
    int MapId = 0;
    std::array<Slot, 4> Slots;
  };
  struct Stage {
    std::vector<int> Maps;
    std::vector<std::string> Music;
  };
  enum Mode { Stopped = 0, NamedByScript = 2 };

  KMapMusic() { Init(); }
  void Init();
  void LoadSetFile();
  void Release();
  void SetGameVolume(float volume);  // 0 to 100
  void Start(int, int, int) {}
  void Stop() { Playing = Stopped; }

  Mode Playing = Stopped;
  int CurrentMap = -1;
  float GameVolume = 100, WeatherVolume = 100;
  std::string CurrentMusic;
  std::string MusicFolder;  // into which music is copied: the storage folder
  std::vector<MapRecord> MapMusic;
  std::vector<Stage> FightStages;
  bool FightMusicLoaded = false;

  // Nothing calls these.
  void SetWeatherVolume(float volume) { WeatherVolume = volume; }
  void Play(int, int, int) {}
  void ScriptPlay(const char* file);
  bool CreateFolder(const std::string& path) const;  // below MusicFolder, for the file of that path
  // Copies a piece of music out of the older packs.
  bool downLoadAllMapmusic(const char* file, int lookupKind);
};
inline Global<KMapMusic> g_MapMusic;
