#pragma once
// Readers of the sound tables. A broken file gives an empty table.
#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

// "datas/sound.ini"
struct SoundIni {
  int buttonClick = 0, itemTakeUp = 0, itemAir = 0, money = 0;
  float sceneFactor = 1, circumstanceFactor = 1, uiFactor = 1, musicFactor = 1;
};

// An ambient sound of "MapAddinInfo.xml".
struct SceneSoundInfo {
  int minInterval = 0, maxInterval = 0;    // milliseconds
  int file = 0;                            // the sound's number
  std::vector<std::pair<int, int>> hours;  // first and last game hour; none: always
};

// The footsteps on one tile type: `count` sounds numbered from `first`.
struct GroundSoundInfo {
  int walkFirst = 0, walkCount = 0, runFirst = 0, runCount = 0;
};

// The sounds of one action of a model.
struct ZELAniSound {
  std::string soundName;                 // "null" or empty: none
  int playFrame = 0;                     // 0 or less: when the action begins
  int stepFrame1 = -1, stepFrame2 = -1;  // -1: none
};

struct MapMusic {
  std::string music;
  std::unordered_map<int, std::string> zones;
};

SoundIni parseSoundIni(std::string_view text);
std::unordered_map<int, SceneSoundInfo> parseSceneSounds(std::string_view xml);
std::unordered_map<int, GroundSoundInfo> parseGroundSounds(std::string_view xml);
std::unordered_map<int, GroundSoundInfo> builtInGroundSounds();
std::vector<ZELAniSound> parseAnimationSounds(std::string_view modelFile);
MapMusic parseMapMusic(std::string_view xml, const std::string& mapName);
