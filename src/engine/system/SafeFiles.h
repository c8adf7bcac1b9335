#pragma once
// Names that come from data, scripts, updates or servers become paths, and open files, only through these
// functions. Any thread.
#include <cstdio>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace engine {

// The components of a name ("/" and "\" alike) with "." and ".." resolved; null if it leaves its folder.
std::optional<std::vector<std::string>> componentsOf(const std::string& name);

// The path of a name below `folder`, with the letter case that it has on disk; what isn't there yet keeps the
// letters given. "" if the name leaves the folder.
std::string pathBelow(const std::string& folder, const std::string& name);

struct CloseFile {
  void operator()(std::FILE* file) const { std::fclose(file); }
};
using FileHandle = std::unique_ptr<std::FILE, CloseFile>;

// Like fopen, but null for folders, devices and pipes: reading those may never end. New files are readable
// only for the player.
FileHandle openOrdinaryFile(const std::string& path, const char* mode);

}  // namespace engine
