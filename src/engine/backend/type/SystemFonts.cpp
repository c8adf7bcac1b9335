/*
 * Finds installed fonts by file name in a map that the first lookup fills from the usual font
 * folders. Both the map's keys and the requested names are put in lower case. The folders are read
 * once, so a font installed later stays unknown to this object.
 */
#include "engine/backend/type/SystemFonts.h"

#include <cstdlib>
#include <filesystem>
#include <vector>

namespace engine {
namespace {

namespace fs = std::filesystem;

std::string lower(std::string name) {
  for (char& c : name)
    if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
  return name;
}

}  // namespace

void SystemFonts::look() {
  m_looked = true;
  std::vector<fs::path> folders = {"/usr/share/fonts", "/usr/local/share/fonts", "/system/fonts"};
  if (const char* home = std::getenv("HOME")) folders.push_back(fs::path(home) / ".local/share/fonts");
  for (const auto& folder : folders) {
    std::error_code error;
    const auto options = fs::directory_options::skip_permission_denied;
    // A folder that doesn't exist sets the error and is skipped instead of throwing.
    for (fs::recursive_directory_iterator file(folder, options, error), end; !error && file != end;
         file.increment(error)) {
      const std::string kind = lower(file->path().extension().string());
      // emplace keeps an existing entry, so of two files with the same name the one from the
      // earlier folder wins.
      if (kind == ".ttf" || kind == ".ttc" || kind == ".otf")
        m_paths.emplace(lower(file->path().filename().string()), file->path().string());
    }
  }
}

std::string SystemFonts::path(const std::string& file) {
  if (!m_looked) look();
  const auto found = m_paths.find(lower(file));
  return found == m_paths.end() ? "" : found->second;
}

std::string SystemFonts::firstOf(std::initializer_list<const char*> files) {
  for (const char* file : files)
    if (std::string found = path(file); !found.empty()) return found;
  return "";
}

}  // namespace engine
