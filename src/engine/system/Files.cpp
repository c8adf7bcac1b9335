/*
 * Turns names into paths and reads or writes whole files there. Reading goes through fullPath,
 * which tries one root after another, and then to the pack reader; changes go through target,
 * which yields a single path. Both let places split the name and Folders match its letter case. A
 * save is written to a second file under a lock and then renamed over the old one. The search
 * paths, the pack reader and the set of logged names are shared between threads under one lock,
 * which isn't held during file access.
 */
#include "engine/system/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <mutex>
#include <set>

#include "engine/base/Log.h"
#include "engine/system/Folders.h"
#include "engine/system/PropertyList.h"
#include "engine/system/SafeFiles.h"

namespace engine {
namespace {

// Absolute, without "." and "..", and with a final slash: places compares prefixes, and the slash
// keeps "/data/game2/x" from counting as part of "/data/game/".
std::string folderName(const std::string& path) {
  std::string name = std::filesystem::absolute(path).lexically_normal().string();
  if (!name.ends_with('/')) name += '/';
  return name;
}

// Folders puts a slash before each component, so a root must not bring its own; "/" becomes "".
std::string withoutSlash(std::string folder) {
  while (folder.ends_with('/')) folder.pop_back();
  return folder;
}

bool isFolder(const std::string& path) {
  struct stat about;
  return stat(path.c_str(), &about) == 0 && S_ISDIR(about.st_mode);
}

std::optional<std::vector<uint8_t>> readWhole(const std::string& path) {
  // O_NONBLOCK keeps the opening of a pipe from waiting for a writer; the check for a regular file
  // then refuses it.
  const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC | O_NONBLOCK);
  if (file < 0) return std::nullopt;
  struct stat about;
  bool whole = fstat(file, &about) == 0 && S_ISREG(about.st_mode);
  // An empty file gives an empty vector, not null.
  std::vector<uint8_t> bytes(whole ? static_cast<size_t>(about.st_size) : 0);
  size_t done = 0;
  while (whole && done < bytes.size()) {
    const ssize_t got = ::read(file, bytes.data() + done, bytes.size() - done);
    if (got < 0 && errno == EINTR) continue;
    // A read of 0 bytes before the expected size means that the file has shrunk; the result is
    // then null, not a part.
    whole = got > 0;
    if (whole) done += static_cast<size_t>(got);
  }
  close(file);
  if (!whole) return std::nullopt;
  return bytes;
}

// Opens and locks the file for writing, or returns -1. The previous writer may have renamed it meanwhile.
int openLocked(const std::string& path) {
  while (true) {
    // Not truncated here, because another writer may still hold the lock and be filling this file;
    // write empties it once the lock is its own.
    const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_NOFOLLOW | O_CLOEXEC, 0600);
    if (file < 0) return -1;
    struct stat opened{}, named{};
    while (flock(file, LOCK_EX) != 0 && errno == EINTR) {
    }
    // After the wait, the name may belong to another file or to none, while this handle leads to
    // the file that the previous writer has just put in place. Writing to it would damage that
    // finished save, so the inodes must agree, or the loop opens the name anew.
    if (fstat(file, &opened) == 0 && stat(path.c_str(), &named) == 0 && opened.st_ino == named.st_ino)
      return file;
    close(file);
  }
}

// One call may take only a part, so the span shrinks by what was written until it is empty. The
// final fsync matters to write, which renames only what has reached the disk.
bool writeWhole(int file, Bytes bytes) {
  while (!bytes.empty()) {
    const ssize_t put = ::write(file, bytes.data(), bytes.size());
    if (put < 0 && errno == EINTR) continue;
    if (put <= 0) return false;
    bytes = bytes.subspan(static_cast<size_t>(put));
  }
  return fsync(file) == 0;
}

std::string parentOf(const std::string& path) { return path.substr(0, path.rfind('/')); }

void syncFolder(const std::string& folder) {  // a rename survives a power cut only if its folder is synced
  const int open = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (open < 0) return;
  fsync(open);
  close(open);
}

}  // namespace

// The lock guards searchPaths, packReader and broken. The two folder names stay as the constructor
// sets them, and folders has a lock of its own.
struct Files::Inside {
  std::string packaged, writable;
  Folders folders;
  mutable std::mutex lock;
  std::vector<std::string> searchPaths;
  std::function<std::optional<std::vector<uint8_t>>(const std::string&)> packReader;
  std::set<std::string> broken;  // already logged

  struct Place {
    std::string root;
    std::vector<std::string> parts;
  };
  // The candidate locations of a name. A path that starts in one of our folders can't leave it with "..".
  std::vector<Place> places(const std::string& name, std::vector<std::string> roots) const {
    // With the writable folder "/data/", the name "/data/a/../b.png" becomes root "/data" and the
    // part "b.png", while "/data/../x" gives no place, since ".." is resolved only below the root.
    // Another absolute path gets the root "" and all its components. For absolute names the roots
    // passed in are replaced.
    const bool absolute = isAbsolute(name);
    std::string below = name;
    if (absolute) {
      roots = {""};
      for (const std::string& own : {writable, packaged}) {
        if (!name.starts_with(own)) continue;
        roots = {own};
        below = name.substr(own.size());
        break;
      }
    }
    const auto parts = componentsOf(below);
    std::vector<Place> all;
    // An absolute name without components is one of the roots itself and is allowed; a relative
    // one, such as "" or ".", names nothing.
    if (parts && (absolute || !parts->empty()))
      for (const std::string& root : roots) all.push_back({withoutSlash(root), *parts});
    return all;
  }
  std::string target(const std::string& name) {  // the path to write to; "": not allowed
    const auto place = places(name, {writable});
    // An existing file keeps its spelling: saving "save.dat" replaces a "Save.DAT" that is there
    // and doesn't put a second file beside it.
    return place.empty() ? "" : folders.place(place[0].root, place[0].parts);
  }
};

Files::Files(const std::string& packagedFolder, const std::string& writableFolder)
    : m_inside(std::make_unique<Inside>()) {
  m_inside->packaged = folderName(packagedFolder);
  m_inside->writable = folderName(writableFolder);
  // Until setSearchPaths is called, a file in the writable folder thus hides a packaged one of the
  // same name.
  m_inside->searchPaths = {m_inside->writable};
  std::error_code problem;
  std::filesystem::create_directories(m_inside->writable, problem);
  if (problem)
    logLine(LogLevel::Error, "Files", "can't make " + m_inside->writable + ": " + problem.message());
  using std::filesystem::perms;  // the player's files are nobody else's business
  std::filesystem::permissions(m_inside->writable, perms::group_all | perms::others_all,
                               std::filesystem::perm_options::remove, problem);
}

Files::~Files() = default;

std::string Files::packagedFolder() const { return m_inside->packaged; }
std::string Files::writableFolder() const { return m_inside->writable; }
bool Files::isAbsolute(const std::string& name) { return name.starts_with('/'); }

// Returns a copy, so that callers can go through the paths without holding the lock.
std::vector<std::string> Files::searchPaths() const {
  std::lock_guard guard(m_inside->lock);
  return m_inside->searchPaths;
}

void Files::setSearchPaths(const std::vector<std::string>& paths) {
  std::vector<std::string> kept;
  for (const std::string& path : paths) {
    // Relative paths lie below the packaged folder. As folderName evens out the spelling, "res"
    // and "res/" count as one, and the first position is kept.
    const std::string folder = folderName(isAbsolute(path) ? path : m_inside->packaged + path);
    if (std::find(kept.begin(), kept.end(), folder) == kept.end()) kept.push_back(folder);
  }
  std::lock_guard guard(m_inside->lock);
  m_inside->searchPaths = std::move(kept);
}

std::string Files::fullPath(const std::string& name) const {
  // Noted before the name is split, because the components no longer show a final slash. Such a
  // name matches folders only, and its result ends in a slash too.
  const bool asFolder = name.ends_with('/') || name.ends_with('\\');
  std::vector<std::string> roots = searchPaths();
  // Last, so that each search path can replace a packaged file.
  roots.push_back(m_inside->packaged);
  for (const auto& place : m_inside->places(name, roots)) {
    const std::string found = m_inside->folders.find(place.root, place.parts);
    if (found.empty() || (asFolder && !isFolder(found))) continue;
    return asFolder ? found + "/" : found;
  }
  return {};
}

bool Files::exists(const std::string& name) const { return !fullPath(name).empty(); }

std::optional<std::vector<uint8_t>> Files::read(const std::string& name) const {
  const std::string path = fullPath(name);
  // A path that exists but can't be read whole, such as a folder, still leaves the pack reader its
  // turn.
  if (!path.empty())
    if (auto bytes = readWhole(path)) return bytes;
  std::unique_lock guard(m_inside->lock);
  const auto packReader = m_inside->packReader;  // a copy: it calls back into this class for loose files
  // The mutex isn't recursive: a reader that calls back into searchPaths would block for good if
  // it were still held.
  guard.unlock();
  return packReader ? packReader(name) : std::nullopt;
}

std::string Files::readText(const std::string& name) const {
  const auto bytes = read(name);
  return bytes ? std::string(textOf(*bytes)) : "";
}

std::map<std::string, std::string> Files::readDictionary(const std::string& plist) const {
  std::map<std::string, std::string> texts;
  const auto bytes = read(plist);
  if (!bytes) return texts;
  const auto list = readPropertyList(*bytes);
  if (!list) {
    std::lock_guard guard(m_inside->lock);
    // The insertion succeeds only the first time, so each broken name is logged once however often
    // it is read.
    if (m_inside->broken.insert(plist).second)
      logLine(LogLevel::Error, "Files", plist + " is no property list");
    return texts;
  }
  for (const auto& [key, value] : list->entries)
    if (value.items.empty() && value.entries.empty()) texts[key] = value.text;
  return texts;
}

bool Files::write(const std::string& name, Bytes bytes) {
  const std::string path = m_inside->target(name);
  // A file can't be renamed over a folder, so this is refused before anything is created.
  if (path.empty() || isFolder(path)) return false;
  std::error_code ignored;
  // The added slash turns the empty parent of a path such as "/x" into the root folder.
  std::filesystem::create_directories(parentOf(path) + "/", ignored);
  // A fixed name, so that the next save reuses the file that a killed program left behind.
  const std::string temporary = path + ".saving";
  const int file = openLocked(temporary);
  if (file < 0) return false;
  // The order matters: the new content is complete and synced before the rename, so the real name
  // leads to either the old file or the new one, not to a half-written one.
  const bool saved =
      ftruncate(file, 0) == 0 && writeWhole(file, bytes) && std::rename(temporary.c_str(), path.c_str()) == 0;
  // Kept now, because unlink and close may change errno before it is logged.
  const int problem = errno;
  // Removed while the lock is still held. After close, a waiting writer could already own the file
  // of this name and would lose it.
  if (!saved) unlink(temporary.c_str());
  close(file);
  if (saved) {
    syncFolder(parentOf(path));
    return true;
  }
  logLine(LogLevel::Error, "Files", "can't write " + path + ": " + std::strerror(problem));
  return false;
}

bool Files::makeFolder(const std::string& name) {
  const std::string path = m_inside->target(name);
  std::error_code ignored;
  if (!path.empty()) std::filesystem::create_directories(path, ignored);
  // The folder itself is checked, because create_directories also returns false when the folder
  // was there before.
  return !path.empty() && isFolder(path);
}

bool Files::remove(const std::string& name) {
  const std::string path = m_inside->target(name);
  // Deletes a file or an empty folder; a folder with content stays and gives false.
  return !path.empty() && std::remove(path.c_str()) == 0;
}

bool Files::rename(const std::string& from, const std::string& to) {
  const std::string source = m_inside->target(from), target = m_inside->target(to);
  // Replaces an existing target file, but doesn't make missing parent folders.
  return !source.empty() && !target.empty() && std::rename(source.c_str(), target.c_str()) == 0;
}

std::vector<std::string> Files::list(const std::string& folder) const {
  std::vector<std::string> names;
  std::error_code problem;
  const std::string path = fullPath(folder);
  if (path.empty()) return names;
  // Lists only the first folder that fullPath finds; folders of the same name under other roots
  // aren't merged in. An error on the way ends the loop and keeps the names gathered so far.
  for (std::filesystem::directory_iterator entry(path, problem), end; !problem && entry != end;
       entry.increment(problem))
    names.push_back(entry->path().filename().string());
  std::sort(names.begin(), names.end());
  return names;
}

void Files::setPackReader(std::function<std::optional<std::vector<uint8_t>>(const std::string&)> reader) {
  std::lock_guard guard(m_inside->lock);
  m_inside->packReader = std::move(reader);
}

}  // namespace engine
