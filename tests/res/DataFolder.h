/*
 * Sets up the global state that resource lookups depend on, takes it down again, and offers
 * helpers to write files and read resources. The storage path and the loaded packs are shared by
 * the whole process, so they are reset at both ends, and two such objects must not overlap.
 */
#pragma once
// A client with a fresh storage folder and no loaded packs.
#include <filesystem>
#include <fstream>
#include <string>
#include <string_view>

#include "core/files/Paths.h"
#include "core/settings/Settings.h"
#include "engine/base/App.h"
#include "engine/system/Files.h"
#include "engine/test/TestApp.h"
#include "res/ResFile.h"
#include "res/archives/PakManifest.h"

class DataFolder {
 public:
  // The app has to exist before the body runs, as path() asks it for its folder.
  explicit DataFolder(engine::Size screen = {1072.36f, 603.2f}) : app(screen) {
    Settings settings;
    settings.packPassword = "12345678abcdef";
    setSettings(settings);
    m_SDcardDirPath = path("");
    ForgetAllPacks();
    InitFilePackHelper();
  }
  ~DataFolder() {
    ForgetAllPacks();
    m_SDcardDirPath.clear();
  }

  std::string path(const std::string& name) const { return engine::app().files.writableFolder() + name; }

  template <class Bytes>
  std::string write(const std::string& name, const Bytes& bytes) const {
    // Creates missing folders and replaces an existing file. The elements have to be single bytes,
    // as size() is taken as the length.
    std::filesystem::create_directories(std::filesystem::path(path(name)).parent_path());
    std::ofstream(path(name), std::ios::binary)
        .write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
    return path(name);
  }
  // Ends at the first zero byte, unlike the template.
  std::string write(const std::string& name, const char* text) const {
    return write(name, std::string_view(text));
  }

  engine::TestApp app;
};

// The whole stream from its start; "(null)" for none.
inline std::string contentsOf(Stream* stream) {
  if (!stream) return "(null)";
  std::string text(stream->getSize(), '\0');
  if (!text.empty() && !stream->_read(text.data(), static_cast<uint32_t>(text.size()))) return "(unreadable)";
  return text;
}

inline std::string contentsOf(const std::string& resource) {
  const ResFile file(OpenResFile(resource));
  return contentsOf(file.get());
}
