#include "engine/backend/sound/SdlAudio.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <cmath>
#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <optional>
#include <set>
#include <thread>

#include "engine/backend/sound/Mixer.h"
#include "engine/backend/sound/Samples.h"
#include "engine/base/App.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/system/Files.h"

namespace engine {
namespace {

constexpr int kVoices = 24;
constexpr int64_t kRetryMs = 3000, kLongestRetryMs = 60000;  // between attempts to open the device
// Limits for decoding synchronously, in a few milliseconds: file size and decoded size in bytes. Both are
// needed because a small file can hold minutes of speech.
constexpr size_t kShortFile = 100'000, kShortSound = 5 * kSoundRate * 4;
// Cache limit for decoded sounds, without those playing. A minute of music has 10 MB.
constexpr size_t kMostKept = 8u << 20;
constexpr int64_t kSameMomentMs = 30;

using SamplesPtr = std::shared_ptr<const Samples>;

class SdlAudio;
std::atomic<SdlAudio*> g_audio = nullptr;  // the mixer's callback gets only a channel number

class SdlAudio : public Audio {
 public:
  ~SdlAudio() override { SdlAudio::close(); }

  void close() override {
    if (m_ending) return;
    SDL_DelEventWatch(&SdlAudio::watch, this);
    g_audio = nullptr;
    if (isOpen()) Mix_HaltChannel(-1);
    {
      std::lock_guard guard(m_lock);
      m_ending = true;
      m_wake.notify_all();
    }
    if (m_worker.joinable()) m_worker.join();
    m_mixer.reset();  // its thread may still be reporting the end of a sound
    m_alive = nullptr;
    for (Voice& voice : m_voices) release(voice);
    m_loading.clear();
    m_kept.clear();
  }

  int play(const std::string& path, bool loop, float volume) override {
    auto free = std::ranges::find_if(m_voices, [](const Voice& voice) { return voice.id == kFree; });
    if (free == m_voices.end() && loop)  // music is asked for only once, so a short sound ends early
      free = std::ranges::find_if(m_voices, [](const Voice& voice) { return !voice.loop; });
    const bool canWait = loop && !m_ending;  // until there is a device
    if ((!open() && !canWait) || free == m_voices.end()) return -1;
    SamplesPtr samples = known(path);
    if (!samples) {
      const auto file = app().files.read(path);
      if (!file) return refuse(path);
      bool isLong = file->size() > kShortFile;
      if (!isLong)
        samples = Samples::decode(*file, [&](size_t bytes) { return isLong = bytes > kShortSound; });
      if (!samples && !isLong) return refuse(path);
      if (samples) keep(path, samples);
    }
    if (Voice* const same = samples && !loop ? justBegun(*samples) : nullptr) {
      if (volume > same->volume) setVolume(same->id, volume);
      return same->id;
    }
    if (free->id != kFree) cutShort(*free);
    const int id = m_next++;
    free->id = id;
    free->loop = loop;
    free->volume = volume;
    free->askedMs = app().clock.steadyMs();
    if (samples) return start(*free, std::move(samples)) ? id : -1;
    load(path, [this, id](const SamplesPtr& loaded) {
      Voice* voice = find(id);
      if (voice && (!loaded || !start(*voice, loaded))) finish(id);
    });
    return id;
  }

  void stop(int id) override {
    if (Voice* voice = find(id)) release(*voice);
  }

  void setVolume(int id, float volume) override {
    Voice* voice = find(id);
    if (!voice) return;
    voice->volume = volume;
    if (voice->samples) applyVolume(*voice);
  }

  void whenFinished(int id, std::function<void()> call) override {
    if (Voice* voice = find(id)) voice->finished = std::move(call);
  }

  void preload(const std::string& path, std::function<void(bool)> done) override {
    const auto answer = [done = std::move(done)](const SamplesPtr& samples) {
      if (done) done(samples != nullptr);
    };
    if (open() && !known(path)) return load(path, answer);
    later([answer, samples = known(path)] { answer(samples); });
  }

  void unload(const std::string& path) override { m_kept.erase(path); }

 private:
  static constexpr int kFree = -1;
  struct Voice {
    std::atomic<int> id = kFree;
    bool loop = false;
    float volume = 1;
    int64_t askedMs = 0;
    SamplesPtr samples = nullptr;  // null while loading
    std::function<void()> finished = {};
  };
  struct Kept {
    SamplesPtr samples;
    uint64_t used;
  };
  using Loaded = std::function<void(const SamplesPtr&)>;

  bool open() {
    if (m_ending) return false;
    if (isOpen()) return true;
    const int64_t now = app().clock.steadyMs();
    if (m_mixer && now < m_retryAt) return false;
    m_retryAt = now + m_retryMs;
    m_retryMs = std::min(2 * m_retryMs, kLongestRetryMs);  // many computers have no sound
    if (!m_mixer) SDL_AddEventWatch(&SdlAudio::watch, this);
    m_mixer.reset();
    m_mixer.emplace(kVoices);
    if (!isOpen()) return false;
    m_retryMs = kRetryMs;
    g_audio = this;
    Mix_ChannelFinished(&SdlAudio::ended);
    for (const Voice& voice : m_voices)
      if (voice.samples) begin(voice);
    return true;
  }

  // The sound server has gone, or the device was unplugged. What plays in a loop goes on with the next
  // device.
  void lost() {
    if (m_ending || !isOpen()) return;
    g_audio = nullptr;  // these sounds haven't come to their end
    m_mixer->close();
    std::vector<int> cut;
    for (const Voice& voice : m_voices)
      if (voice.samples && !voice.loop) cut.push_back(voice.id);
    for (const int id : cut) finish(id);
    m_retryAt = 0;
    open();
  }

  // On the thread that noticed it.
  static int watch(void* self, SDL_Event* event) {
    if (event->type != SDL_AUDIODEVICEREMOVED) return 0;
    const bool isInUse = event->adevice.which != 0 && !event->adevice.iscapture;
    auto* const audio = static_cast<SdlAudio*>(self);
    if (isInUse) audio->later([audio] { audio->lost(); });
    return 0;
  }

  int refuse(const std::string& path) {
    if (m_refused.insert(path).second) logLine(LogLevel::Info, "Audio", "can't play " + path);
    return -1;
  }

  Voice* find(int id) {
    if (id < 0) return nullptr;
    const auto found =
        std::find_if(m_voices.begin(), m_voices.end(), [id](const Voice& voice) { return voice.id == id; });
    return found == m_voices.end() ? nullptr : &*found;
  }
  // The blows of a skill that hits a crowd sound all at once. Added up, they would be distorted and leave no
  // voice for anything else.
  Voice* justBegun(const Samples& samples) {
    const int64_t from = app().clock.steadyMs() - kSameMomentMs;
    const auto found = std::ranges::find_if(m_voices, [&](const Voice& voice) {
      return !voice.loop && voice.samples.get() == &samples && voice.askedMs >= from;
    });
    return found == m_voices.end() ? nullptr : &*found;
  }
  int channel(const Voice& voice) const { return static_cast<int>(&voice - m_voices.data()); }

  bool isOpen() const { return m_mixer && m_mixer->isOpen(); }

  void applyVolume(const Voice& voice) {
    if (!isOpen()) return;
    Mix_Volume(channel(voice),
               static_cast<int>(std::lround(std::clamp(voice.volume, 0.f, 1.f) * MIX_MAX_VOLUME)));
  }

  bool start(Voice& voice, SamplesPtr samples) {
    voice.samples = std::move(samples);
    if (!isOpen() && voice.loop) return true;  // `open` begins it
    if (begin(voice)) return true;
    release(voice);
    return false;
  }

  bool begin(const Voice& voice) {
    applyVolume(voice);
    return isOpen() && Mix_PlayChannel(channel(voice), voice.samples->chunk(), voice.loop ? -1 : 0) >= 0;
  }

  void release(Voice& voice) {
    voice.id = kFree;  // first, so that the stop isn't reported as a natural end
    if (voice.samples && isOpen()) Mix_HaltChannel(channel(voice));
    voice.samples = nullptr;
    voice.finished = nullptr;
    trim();
  }

  void cutShort(Voice& voice) {
    later([call = std::move(voice.finished)] {
      if (call) call();
    });
    release(voice);
  }

  void finish(int id) {
    Voice* voice = find(id);
    if (!voice) return;  // stopped in the meantime
    const auto call = std::move(voice->finished);
    release(*voice);
    if (call) call();
  }

  // On the mixer's thread, or inside the call that stops a voice.
  static void ended(int channel) {
    SdlAudio* const self = g_audio;
    const int id = self ? self->m_voices[static_cast<size_t>(channel)].id.load() : kFree;
    if (id != kFree) self->later([self, id] { self->finish(id); });
  }

  void later(std::function<void()> call) {
    app().later([call = std::move(call), alive = std::weak_ptr<int>(m_alive)] {
      if (!alive.expired()) call();
    });
  }

  SamplesPtr known(const std::string& path) {
    const auto found = m_kept.find(path);
    if (found == m_kept.end()) return nullptr;
    found->second.used = ++m_uses;
    return found->second.samples;
  }

  void keep(const std::string& path, const SamplesPtr& samples) {
    m_kept[path] = {samples, ++m_uses};
    trim();
  }

  // Evicts the least recently used sounds. The newest one stays, because it may be music that is about to
  // play.
  void trim() {
    const auto mayGo = [this](const Kept& kept) {
      return kept.samples.use_count() == 1 && kept.used != m_uses;
    };
    size_t all = 0;
    for (const auto& [path, kept] : m_kept) all += mayGo(kept) ? kept.samples->bytes() : 0;
    while (all > kMostKept) {
      auto oldest = m_kept.end();
      for (auto kept = m_kept.begin(); kept != m_kept.end(); ++kept)
        if (mayGo(kept->second) && (oldest == m_kept.end() || kept->second.used < oldest->second.used))
          oldest = kept;
      all -= oldest->second.samples->bytes();
      m_kept.erase(oldest);
    }
  }

  // Decodes on the worker thread. Further requests for the same file wait for the same result.
  void load(const std::string& path, Loaded done) {
    auto& waiting = m_loading[path];
    waiting.push_back(std::move(done));
    if (waiting.size() > 1) return;
    std::lock_guard guard(m_lock);
    m_paths.push_back(path);
    if (!m_worker.joinable()) m_worker = std::thread([this] { work(); });
    m_wake.notify_all();
  }

  void work() {
    std::unique_lock guard(m_lock);
    while (true) {
      m_wake.wait(guard, [this] { return m_ending || !m_paths.empty(); });
      if (m_ending) return;
      const std::string path = std::move(m_paths.front());
      m_paths.pop_front();
      guard.unlock();
      const auto file = app().files.read(path);
      SamplesPtr samples =
          file ? Samples::decode(*file, [this](size_t) { return m_ending.load(); }) : nullptr;
      later([this, path, samples] { loaded(path, samples); });
      samples = nullptr;
      guard.lock();
    }
  }

  void loaded(const std::string& path, const SamplesPtr& samples) {
    if (samples)
      keep(path, samples);
    else
      refuse(path);
    const auto node = m_loading.extract(path);
    for (const Loaded& done : node.mapped()) done(samples);
  }

  std::optional<Mixer> m_mixer;  // destroyed last
  std::array<Voice, kVoices> m_voices;
  std::map<std::string, Kept> m_kept;
  std::map<std::string, std::vector<Loaded>> m_loading;
  std::set<std::string> m_refused;  // already logged
  std::shared_ptr<int> m_alive = std::make_shared<int>();
  uint64_t m_uses = 0;
  int64_t m_retryAt = 0, m_retryMs = kRetryMs;
  int m_next = 0;

  std::mutex m_lock;
  std::condition_variable m_wake;
  std::deque<std::string> m_paths;
  std::atomic<bool> m_ending = false;
  std::thread m_worker;
};

}  // namespace

std::unique_ptr<Audio> makeAudio() { return std::make_unique<SdlAudio>(); }

}  // namespace engine
