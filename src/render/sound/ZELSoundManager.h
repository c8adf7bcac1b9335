#pragma once
// Plays all music and sound effects. Main thread only.
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/engine.h"
#include "render/sound/SoundTables.h"

class BackMusic;
class SoundFiles;

// The folder of a sound that a figure makes.
enum class ZELSoundEnum { Magic, Character, Male, Female, Npc, Ground, Item, Scene };

class ZELSoundManager {
 public:
  using SceneSoundInfo = ::SceneSoundInfo;
  static constexpr int kNoSound = -1;  // the audio id of a sound that doesn't play

  static ZELSoundManager* getInstance();
  ZELSoundManager();
  ~ZELSoundManager();

  void init();  // once; called automatically when needed
  void installUIClickSound();
  void update(float dt);  // advances the music fades; every scene with music calls it each frame
  static bool isSoundEnabled();

  // ---- Effects at a map position. They get quieter beyond their range from `listenerPos`.
  // The names "" and "null" play nothing.
  Vec2 listenerPos;
  int playSoundAt(const std::string& path, Vec2 position, float factor, bool loop, float rangePixels);
  void playCharacterSound(ZELSoundEnum kind, const std::string& name, Vec2 position);
  void playMagicSound(const std::string& name, Vec2 position);
  void playItemSoundAt(const std::string& name, Vec2 position);
  int playSceneSound(const std::string& name, Vec2 position, bool loop, float rangePixels);
  void moveSceneSound(int audioId, Vec2 position, float rangePixels);  // as the listener walks
  void stopSound(int audioId);

  // ---- Effects without a position. The number 0 plays nothing.
  int playSound2D(const std::string& path, float factor);
  void playItemSound(unsigned number);
  void playUISound(unsigned number);
  void playUISound2(unsigned number);
  void playWeatherSound(const std::string& fileName);

  // ---- Music
  void loadMapMusicInfo(const std::string& mapName);
  void playMapBackMusic(int zoneId);            // the zone's music, else the map's, else silence
  void playBackMusic(const std::string& name);  // ".mp3" is added to a name without a dot; "": silence
  void stopBackMusic();
  void refreshVolume();              // after the music volume or the sound switch changed
  void setMusicDucked(bool ducked);  // silences the music from the next `update` on
  float currentMusicTargetVolume() const;
  void waitForMusicSearch();  // for tests: until the background search has posted its result

  // ---- Tables, loaded on first use. Null: no such entry.
  int getButtonClickSound() { return soundIni().buttonClick; }
  int getItemAirSound() { return soundIni().itemAir; }
  int getMoneySound() { return soundIni().money; }
  const SceneSoundInfo* getSceneSoundInfo(int id);
  const GroundSoundInfo* getGroundMusic(int tileType);
  const ZELAniSound* getAniSound(unsigned characterType, int index);  // index: the action + 1

  // The real file of a sound in the packs; "" if there is none.
  std::string resolveSoundFile(const std::string& packPath);

  // Nothing calls this.
  int getItemTakeUpSound() { return soundIni().itemTakeUp; }

 private:
  float volumeAt(Vec2 position, float factor, float rangePixels) const;
  const SoundIni& soundIni();
  void loadSoundIni();
  void loadMapAddinSoundInfo();
  void loadTileTypeTable();
  void playNumbered(const char* folder, unsigned number);

  bool m_initialized = false;
  bool m_ducked = false;
  int m_soundIniAttemptsLeft;
  int m_sceneSoundAttemptsLeft;
  SoundIni m_soundIni;
  std::unordered_map<int, SceneSoundInfo> m_sceneSounds;
  std::optional<std::unordered_map<int, GroundSoundInfo>> m_groundSounds;
  std::unordered_map<unsigned, std::vector<ZELAniSound>> m_animationSounds;
  MapMusic m_mapMusic;
  std::shared_ptr<SoundFiles> m_files;
  std::shared_ptr<BackMusic> m_music;
};
