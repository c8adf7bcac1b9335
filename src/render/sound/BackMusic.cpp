/*
 * Plays one looping track at a time and fades from the previous one to it. A request runs through
 * play, a search on a worker thread, preload and startCrossFade; update then moves both volumes.
 * m_pending carries the wanted name through these steps, and a result is dropped if the name has
 * changed meanwhile.
 */
#include "render/sound/BackMusic.h"

#include <chrono>
#include <future>

#include "core/files/Paths.h"
#include "engine/base/Async.h"
#include "render/sound/SoundFiles.h"

namespace {

constexpr float kFadeSeconds = 1;
constexpr float kStepSeconds = 0.05f;
constexpr float kRetrySeconds = 30;
constexpr float kInaudible = 0.001f;

float audible(float volume) { return volume < kInaudible ? 0 : volume; }

// The running searches. They use the app's services, so they belong to its overlay node, which waits for them
// when the app ends.
struct Searches : Ref {
  std::vector<std::future<void>> running;
};

std::vector<std::future<void>>& runningSearches() {
  constexpr char kName[] = "musicSearches";
  Node& overlay = app().scenes.overlay();
  if (!overlay.attached<Searches>(kName)) overlay.attach(kName, new Searches);
  return overlay.attached<Searches>(kName)->running;
}

}  // namespace

void BackMusic::play(const std::string& name) {
  // Going back to the playing track only cancels a change under way. A repeated request for the
  // pending name does nothing, so play may be called often.
  if (name == m_current && m_track != kNoTrack) {
    m_pending.clear();
  } else if (name != m_pending) {
    m_pending = name;
    search(name);
  }
}

void BackMusic::search(const std::string& name) {
  m_secondsToRetry = 0;
  // Drops the finished futures, or the list would grow with each search.
  std::erase_if(runningSearches(), [](const std::future<void>& search) {
    return search.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
  });
  // The weak pointer lets the music be destroyed during a search, while files is shared and stays
  // alive. findMusic stands in the capture of the inner lambda, so it runs on the worker and not
  // in the function given to later.
  auto work = [self = weak_from_this(), files = m_files, name, storage = std::string(m_SDcardDirPath)] {
    app().later([self, name, file = files->findMusic(name, storage)] {
      if (const auto music = self.lock()) music->preload(name, file);
    });
  };
  runningSearches().push_back(engine::runAsync(std::move(work)));
}

void BackMusic::waitForSearches() { runningSearches().clear(); }

void BackMusic::preload(const std::string& name, const std::string& file) {
  if (name != m_pending) return;
  if (file.empty()) return m_pending.clear();
  app().audio.preload(file, [self = weak_from_this(), name, file](bool ok) {
    const auto music = self.lock();
    if (!music || name != music->m_pending) return;
    if (!ok) {  // without a sound device, nothing can be decoded
      // The name stays pending, so update can search for it again after 30 s.
      music->m_secondsToRetry = kRetrySeconds;
      return;
    }
    music->m_pending.clear();
    music->startCrossFade(name, file);
  });
}

void BackMusic::startCrossFade(const std::string& name, const std::string& file) {
  // At most two tracks sound at once: one that is still fading out is cut off, and the current one
  // fades from the volume it has reached.
  app().audio.stop(m_fadingTrack);
  m_fadingTrack = m_track;
  m_fadingStartVolume = m_volume;
  m_current = name;
  m_track = app().audio.play(file, true, 0);
  app().audio.unload(file);  // its samples are large; they now go when the track stops
  m_volume = 0;
  m_fadingIn = true;
  m_fadeSeconds = 0;
}

void BackMusic::stop() {
  app().audio.stop(std::exchange(m_track, kNoTrack));
  app().audio.stop(std::exchange(m_fadingTrack, kNoTrack));
  m_current.clear();
  m_pending.clear();
  m_fadingIn = false;
}

void BackMusic::setVolume(float volume) {
  if (std::exchange(m_volume, volume) != volume) app().audio.setVolume(m_track, volume);
}

void BackMusic::setTargetVolume(float volume) {
  if (!m_fadingIn) setVolume(volume);
}

void BackMusic::update(float dt, float targetVolume) {
  if (m_secondsToRetry > 0 && !m_pending.empty()) {
    m_secondsToRetry -= dt;
    if (m_secondsToRetry <= 0) search(m_pending);
  }
  m_secondsSinceStep += dt;
  // Limits the calls to the audio engine: at 50 frames a second, the volumes change every third
  // frame.
  const bool stepDue = m_secondsSinceStep >= kStepSeconds;
  if (stepDue) m_secondsSinceStep = 0;
  if (m_fadingIn) m_fadeSeconds += dt;
  const float progress = m_fadeSeconds / kFadeSeconds;
  if (progress >= 1) m_fadingIn = false;

  // The old track never goes above the target. A quarter through the fade, one that began at 0.8
  // would be at 0.6, but a target of 0.5 holds it at 0.5.
  if (m_fadingTrack != kNoTrack) {
    if (targetVolume <= 0 || !m_fadingIn)
      app().audio.stop(std::exchange(m_fadingTrack, kNoTrack));
    else if (stepDue)
      app().audio.setVolume(m_fadingTrack,
                            audible(std::min(targetVolume, (1 - progress) * m_fadingStartVolume)));
  }
  // Without a fade the target applies at once and doesn't wait for a step.
  if (!m_fadingIn)
    setVolume(targetVolume);
  else if (stepDue)
    setVolume(audible(targetVolume * progress));
}
