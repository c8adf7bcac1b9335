/*
 * Finds paths whose letter case may differ from that on disk. find first tries the exact spelling
 * with a single stat; only if that fails does search go down step by step, asking alike for the
 * spellings in each folder. place builds on find for paths that exist only in part. The lock is
 * held only within alike, so search can call itself freely.
 */
#include "engine/system/Folders.h"

#include <dirent.h>
#include <sys/stat.h>

#include <algorithm>
#include <ctime>

namespace engine {
namespace {

constexpr int64_t kSecond = 1'000'000'000;

bool isThere(const std::string& path) {
  struct stat about;
  return stat(path.c_str(), &about) == 0;
}

std::string smallLetters(std::string name) {
  for (char& c : name)
    if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
  return name;
}

int64_t nanoseconds(const timespec& time) { return time.tv_sec * kSecond + time.tv_nsec; }

}  // namespace

std::vector<std::string> Folders::alike(const std::string& folder, const std::string& name) {
  struct stat about;
  if (stat(folder.c_str(), &about) != 0 || !S_ISDIR(about.st_mode)) return {};
  const int64_t changed = nanoseconds(about.st_mtim);
  std::lock_guard guard(m_lock);
  Listing& listing = m_listings[folder];
  // Adding, removing or renaming an entry changes the folder's modification time, so an equal time
  // means that the listing still holds.
  if (listing.changed != changed) {
    // Also resets the time to 0, so that a listing that couldn't be read, or is too fresh, is read
    // again at the next call.
    listing = {};
    DIR* open = opendir(folder.c_str());
    if (!open) return {};
    while (const dirent* entry = readdir(open))
      listing.names[smallLetters(entry->d_name)].push_back(entry->d_name);
    closedir(open);
    // readdir has no fixed order; sorting makes the choice between "Art" and "ART" the same
    // everywhere.
    for (auto& [key, names] : listing.names) std::sort(names.begin(), names.end());
    // Timestamps are coarse: a folder that has just changed may change again with the same timestamp.
    timespec now;
    clock_gettime(CLOCK_REALTIME, &now);
    // A folder changed at 10.2 s and read at 10.9 s is not remembered yet; read again at 11.3 s,
    // it is.
    if (nanoseconds(now) - changed > kSecond) listing.changed = changed;
  }
  const auto found = listing.names.find(smallLetters(name));
  return found == listing.names.end() ? std::vector<std::string>{} : found->second;
}

// Goes back when a branch ends: if "art" lacks the file but "Art" has it, the second is tried as
// well.
std::string Folders::search(const std::string& path, const std::vector<std::string>& parts, size_t next) {
  if (next == parts.size()) return path;
  const std::string folder = path + "/";
  if (isThere(folder + parts[next])) {
    std::string found = search(folder + parts[next], parts, next + 1);
    if (!found.empty()) return found;
  }
  for (const std::string& name : alike(folder, parts[next])) {
    if (name == parts[next]) continue;
    std::string found = search(folder + name, parts, next + 1);
    if (!found.empty()) return found;
  }
  return {};
}

std::string Folders::find(const std::string& root, const std::vector<std::string>& parts) {
  std::string exact = root;
  for (const std::string& part : parts) exact += "/" + part;
  return isThere(exact) ? exact : search(root, parts, 0);
}

std::string Folders::place(const std::string& root, const std::vector<std::string>& parts) {
  std::vector<std::string> known = parts;
  // Drops components from the end until the rest exists. With only "saves" on disk,
  // "Saves/a/b.dat" gives "saves/a/b.dat".
  while (!known.empty()) {
    std::string found = find(root, known);
    if (!found.empty()) {
      for (size_t i = known.size(); i < parts.size(); ++i) found += "/" + parts[i];
      return found;
    }
    known.pop_back();
  }
  std::string path = root;
  for (const std::string& part : parts) path += "/" + part;
  return path;
}

}  // namespace engine
