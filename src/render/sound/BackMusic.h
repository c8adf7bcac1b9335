#pragma once
#include <memory>
#include <string>

#include "engine/engine.h"

class SoundFiles;

// The background music: finds a track on a worker thread, preloads it and cross-fades to it. Main thread.
class BackMusic : public std::enable_shared_from_this<BackMusic> {
 public:
  explicit BackMusic(std::shared_ptr<SoundFiles> files) : m_files(std::move(files)) {}

  void play(const std::string& name);
  void stop();
  void setTargetVolume(float volume);  // applied at once unless a track is fading in
  void update(float dt, float targetVolume);
  static void waitForSearches();  // for tests

 private:
  static constexpr int kNoTrack = -1;

  void search(const std::string& name);
  void preload(const std::string& name, const std::string& file);
  void startCrossFade(const std::string& name, const std::string& file);
  void setVolume(float volume);

  std::shared_ptr<SoundFiles> m_files;
  std::string m_current;
  std::string m_pending;       // being searched or preloaded; results for other names are dropped
  float m_secondsToRetry = 0;  // 0: the pending one hasn't failed
  int m_track = kNoTrack;
  float m_volume = 0;
  bool m_fadingIn = false;
  int m_fadingTrack = kNoTrack;
  float m_fadingStartVolume = 0;
  float m_fadeSeconds = 0;  // since both fades began
  float m_secondsSinceStep = 0;
};
