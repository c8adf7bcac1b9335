#pragma once
#include <functional>
#include <string>

namespace engine {

class Audio {
 public:
  virtual ~Audio() = default;
  virtual int play(const std::string& path, bool loop = false, float volume = 1) = 0;  // −1: refused
  virtual void stop(int id) = 0;
  virtual void setVolume(int id, float) = 0;                     // −1 and ended ids: ignored
  virtual void whenFinished(int id, std::function<void()>) = 0;  // natural end only; main thread
  virtual void preload(const std::string& path, std::function<void(bool ok)>) = 0;
  virtual void unload(const std::string& path) = 0;
};

}  // namespace engine
