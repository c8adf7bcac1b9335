#pragma once
#include <deque>
#include <mutex>
#include <optional>
#include <random>
#include <string>

namespace realm {

// The newest voice clips, in memory. Any thread.
class VoiceClips {
 public:
  static constexpr size_t kMaxBytes = size_t{200} * 1024;

  std::string add(std::string bytes) {  // returns the id
    const std::lock_guard lock(m_mutex);
    if (m_clips.size() >= kMaxClips) m_clips.pop_front();
    // Random, because clients cache clips by id over a restart of the realm.
    return m_clips.emplace_back(Clip{"c" + std::to_string(m_random()), std::move(bytes)}).id;
  }

  std::optional<std::string> find(const std::string& id) {
    const std::lock_guard lock(m_mutex);
    for (const Clip& clip : m_clips)
      if (clip.id == id) return clip.bytes;
    return std::nullopt;
  }

 private:
  static constexpr size_t kMaxClips = 100;
  struct Clip {
    std::string id, bytes;
  };

  std::mutex m_mutex;
  std::deque<Clip> m_clips;
  std::mt19937_64 m_random{std::random_device()()};
};

}  // namespace realm
