#pragma once
#include <cstdint>
#include <map>
#include <mutex>
#include <string>
#include <unordered_map>
#include <vector>

namespace engine {

// Finds names in any letter case. What a folder holds is remembered until the folder changes. Any thread.
class Folders {
 public:
  // `parts` below `root` as they stand on disk: the exact letter case first at each step, then any.
  // "": nothing there.
  std::string find(const std::string& root, const std::vector<std::string>& parts);
  // The same, but what isn't there yet keeps the letters given.
  std::string place(const std::string& root, const std::vector<std::string>& parts);

 private:
  struct Listing {
    int64_t changed = 0;
    std::unordered_map<std::string, std::vector<std::string>> names;  // keyed by the lower-case name
  };
  std::string search(const std::string& path, const std::vector<std::string>& parts, size_t next);
  std::vector<std::string> alike(const std::string& folder, const std::string& name);

  std::mutex m_lock;
  std::map<std::string, Listing> m_listings;
};

}  // namespace engine
