/*
 * Derives the folders from the running program's path and the environment, without creating them.
 * Failed file queries don't throw, since their error codes are ignored.
 */
#include "engine/backend/sdl/Places.h"

#include <cstdlib>
#include <filesystem>

namespace engine::sdl {
namespace {

std::string setting(const char* name) {
  const char* value = std::getenv(name);
  return value ? value : "";
}

}  // namespace

Places findPlaces() {
  namespace fs = std::filesystem;
  std::error_code ignored;
  const fs::path program = fs::read_symlink("/proc/self/exe", ignored);
  Places places{.program = program.filename().string()};

  fs::path packaged = setting("PACKAGED_DATA");
  if (packaged.empty()) {
    packaged = program.parent_path() / "data";
    // For /opt/bin/game, this is /opt/share/game, tried after /opt/bin/data. If neither is a
    // folder, the path beside the program stays.
    const fs::path shared = program.parent_path().parent_path() / "share" / places.program;
    if (!fs::is_directory(packaged, ignored) && fs::is_directory(shared, ignored)) packaged = shared;
  }
  places.packaged = fs::absolute(packaged, ignored).string() + "/";

  fs::path kept = setting("XDG_DATA_HOME");
  // A relative $XDG_DATA_HOME is treated like an unset one.
  if (!kept.is_absolute()) kept = fs::path(setting("HOME")) / ".local/share";
  places.writable = (kept / places.program).string() + "/";
  return places;
}

}  // namespace engine::sdl
