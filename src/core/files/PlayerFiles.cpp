#include "core/files/PlayerFiles.h"

#include <algorithm>
#include <string_view>

#include "engine/system/SafeFiles.h"

namespace {

// Files and folders, in small letters. "*" stands for the characters between the two parts.
constexpr std::string_view kPlayersFiles[] = {
    "accinfo.ini",         // last login, chosen server, skills on the keys
    "settings.txt",        // engine::Store
    "mb.tag",              // the installation is complete
    "update.lock",         // locked by the client that updates this folder
    "update.part",         // the file that the update has begun to fetch
    "voice",               // recordings
    "voicecache",          // clips by their ids
    "vq50ai/setting.ini",  // display options
    "vq50ai/autoset",      // automatic fighting, by character
    "vq50ai/*_pos.txt",    // recorded routes
    "index_and_rank_datatmp.ini",
    "regvqpath.log",
    "vqpath.log",
};

// Also what lies below the file's name, and its temporary file: either would keep the file from being saved.
bool isOrBlocks(std::string_view name, std::string_view file) {
  if (const size_t star = file.find('*'); star != std::string_view::npos) {
    if (!name.starts_with(file.substr(0, star))) return false;
    const size_t end = name.find(file.substr(star + 1), star);
    if (end == std::string_view::npos) return false;
    name.remove_prefix(end);
    file.remove_prefix(star + 1);
  }
  if (!name.starts_with(file)) return false;
  name.remove_prefix(file.size());
  return name.empty() || name[0] == '/' || name.starts_with(".new") || name.starts_with(".saving");
}

}  // namespace

bool isPlayersFile(const std::string& name) {
  std::string path;
  for (const std::string& part : engine::componentsOf(name).value_or(std::vector<std::string>()))
    path += (path.empty() ? "" : "/") + part;
  for (char& c : path)
    if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
  return std::ranges::any_of(kPlayersFiles, [&](std::string_view file) { return isOrBlocks(path, file); });
}
