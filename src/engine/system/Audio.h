#pragma once
#include <functional>
#include <string>

namespace engine {

// Plays WAV, MP3, Ogg and AAC files, whatever their names; 24 at once, music included. Short sounds stay
// decoded. Long ones begin when they are decoded in the background; one that proves broken then counts as
// finished. Callbacks come on the main thread.
class Audio {
 public:
  virtual ~Audio() = default;
  virtual int play(const std::string& path, bool loop = false, float volume = 1) = 0;  // −1: refused
  virtual void stop(int id) = 0;
  virtual void setVolume(int id, float) = 0;                     // −1 and ended ids: ignored
  virtual void whenFinished(int id, std::function<void()>) = 0;  // natural end only
  virtual void preload(const std::string& path, std::function<void(bool ok)>) = 0;
  virtual void unload(const std::string& path) = 0;

  // At the program's end: stops all sounds and callbacks, and refuses new ones.
  virtual void close() = 0;
};

}  // namespace engine
