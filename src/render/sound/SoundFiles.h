#pragma once
#include <mutex>
#include <string>
#include <unordered_map>

// The audio engine plays only real files, so each sound is extracted from the packs into a cache folder. A
// copy of an earlier run is replaced if it differs. Any thread.
class SoundFiles {
 public:
  static std::string cacheFolder();

  // Both return "" if there is no such sound.
  std::string resolve(const std::string& packPath);
  std::string findMusic(const std::string& name, const std::string& storageFolder);

 private:
  std::mutex m_mutex;
  std::unordered_map<std::string, std::string> m_resolved;
};
