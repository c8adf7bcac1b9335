/*
 * Resolves names as text before they touch the disk, and opens only regular files. pathBelow
 * splits a name with componentsOf and lets one shared Folders, which remembers listings between
 * calls, match the letter case.
 */
#include "engine/system/SafeFiles.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <string_view>

#include "engine/system/Folders.h"

namespace engine {

std::optional<std::vector<std::string>> componentsOf(const std::string& name) {
  // System calls would end the path at this character and so open another name than the one
  // checked.
  if (name.find('\0') != std::string::npos) return std::nullopt;
  std::vector<std::string> parts;
  for (size_t at = 0; at < name.size();) {
    const size_t end = std::min(name.find_first_of("/\\", at), name.size());
    const std::string part = name.substr(at, end - at);
    at = end + 1;
    if (part.empty() || part == ".") continue;
    if (part != "..") {
      parts.push_back(part);
    } else if (parts.empty()) {
      // "a/./b/../c" gives "a" and "c", but "a/../../b" fails here at its second "..".
      return std::nullopt;
    } else {
      parts.pop_back();
    }
  }
  return parts;
}

std::string pathBelow(const std::string& folder, const std::string& name) {
  static Folders folders;
  const auto parts = componentsOf(name);
  if (!parts) return "";
  // Final slashes are cut, since place adds its own; "/" becomes "".
  return folders.place(folder.substr(0, folder.find_last_not_of('/') + 1), *parts);
}

FileHandle openOrdinaryFile(const std::string& path, const char* mode) {
  const std::string_view letters = mode;
  const bool both = letters.find('+') != std::string_view::npos;
  int flags = O_CLOEXEC | O_NONBLOCK;  // without it, opening a pipe would wait for its other end
  if (letters.starts_with('r'))
    flags |= both ? O_RDWR : O_RDONLY;
  else
    flags |= O_CREAT | (both ? O_RDWR : O_WRONLY) | (letters.starts_with('a') ? O_APPEND : O_TRUNC);
  const int file = open(path.c_str(), flags, S_IRUSR | S_IWUSR);
  if (file < 0) return nullptr;
  struct stat about;
  // Checks the opened file, not its path, which could lead elsewhere by now.
  FileHandle opened(fstat(file, &about) == 0 && S_ISREG(about.st_mode) ? fdopen(file, mode) : nullptr);
  // Once fdopen succeeds, the FILE owns the descriptor; it is closed by hand only otherwise.
  if (!opened) close(file);
  return opened;
}

}  // namespace engine
