/*
 * Turns the names of sounds into paths of playable files. resolve unpacks a sound and remembers
 * the answer under m_mutex; findMusic tries loose files first and falls back on resolve for packed
 * music.
 */
#include "render/sound/SoundFiles.h"

#include <algorithm>

#include "engine/engine.h"
#include "engine/system/SafeFiles.h"
#include "res/ResFile.h"

namespace {

// Doesn't wait until the disk has it, as `Files::write` does: the game would stand still meanwhile.
bool write(const std::string& path, const std::vector<uint8_t>& bytes) {
  // Written under another name, so that a copy cut short never stands under the real one.
  const std::string unfinished = path + ".part";
  engine::FileHandle file = engine::openOrdinaryFile(unfinished, "wb");
  const bool whole = file && std::fwrite(bytes.data(), 1, bytes.size(), file.get()) == bytes.size() &&
                     std::fflush(file.get()) == 0;
  // The file is closed first, since Windows doesn't normally rename an open one.
  file = nullptr;
  return whole && app().files.rename(unfinished, path);
}

std::string extract(const std::string& packPath) {
  std::string flatName = packPath;
  std::ranges::replace_if(flatName, [](char c) { return c == '\\' || c == '/'; }, '_');
  std::string file = SoundFiles::cacheFolder() + flatName;
  const auto bytes = readResFile(packPath), copy = app().files.read(file);
  if (!bytes || bytes->empty()) return copy && !copy->empty() ? file : "";
  // An update may have changed it. The packed one can be played, too, but is unpacked each time.
  return bytes == copy || write(file, *bytes) ? file : packPath;
}

}  // namespace

std::string SoundFiles::cacheFolder() { return app().files.writableFolder() + "sndcache/"; }

std::string SoundFiles::resolve(const std::string& packPath) {
  {
    // The lock is released before extract, so its file work doesn't hold up other threads.
    const std::lock_guard lock(m_mutex);
    if (const auto found = m_resolved.find(packPath); found != m_resolved.end()) return found->second;
  }
  std::string file = extract(packPath);
  const std::lock_guard lock(m_mutex);
  // An empty answer is kept as well, so a missing sound isn't searched for again.
  return m_resolved[packPath] = std::move(file);
}

std::string SoundFiles::findMusic(const std::string& name, const std::string& storageFolder) {
  std::vector<std::string> folders{"data/music/"};
  // storageFolder is put directly before the other names, so it must end with a separator.
  if (!storageFolder.empty())
    folders.insert(folders.end(), {storageFolder + "data/music/", storageFolder + "music/", storageFolder});
  folders.emplace_back("music/");
  for (const std::string& folder : folders)
    if (std::string file = app().files.fullPath(folder + name); !file.empty()) return file;
  for (const char* folder : {"music\\", "data\\music\\"})
    if (std::string file = resolve(folder + name); !file.empty()) return file;
  return "";
}
