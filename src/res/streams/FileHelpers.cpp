/*
 * Resolves relative paths to places on the device and performs simple file operations there.
 * Lookups go through findLooseFile, which tries the storage folder and then the engine's search
 * paths. Deleting, touching and renaming go through placeForWriting, which avoids the packaged
 * folder for relative paths and yields a path even if no file exists yet.
 */
#include "res/streams/FileHelpers.h"

#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>

#include "core/files/Paths.h"
#include "engine/base.h"
#include "engine/system/SafeFiles.h"

namespace {
engine::Files& files() { return engine::app().files; }

// The file's path in the storage folder, or "" if it isn't there.
std::string inStorage(const std::string& path) { return getActualPathCaseInsensitive(m_SDcardDirPath, path); }
}  // namespace

std::string getActualPathCaseInsensitive(const std::string& base, const std::string& relative) {
  if (base.empty() || relative.empty()) return "";
  const std::string path = engine::pathBelow(base, relative);
  // With an error code, exists reports failure as false instead of throwing.
  std::error_code error;
  return std::filesystem::exists(path, error) ? path : "";
}

std::string findLooseFile(const std::string& path) {
  std::string found = engine::Files::isAbsolute(path) ? "" : inStorage(path);
  if (found.empty()) found = files().fullPath(path);
  std::error_code error;
  // A directory counts as not found, so callers can open the result as a file.
  return std::filesystem::is_directory(found, error) ? "" : found;
}

std::string placeForWriting(const std::string& path) {
  std::string name = forwardslashed(path);
  if (engine::Files::isAbsolute(name)) return name;
  if (std::string found = inStorage(name); !found.empty()) return found;
  std::string found = files().fullPath(name);
  // A search result inside the packaged folder is passed over, so the write goes to a separate
  // file in the storage folder, or in the writable folder if no storage path is set.
  if (!found.empty() && !found.starts_with(files().packagedFolder())) return found;
  return engine::pathBelow(m_SDcardDirPath.empty() ? files().writableFolder() : m_SDcardDirPath, name);
}

bool IsFileExist(const std::string& path) { return !findLooseFile(path).empty(); }

char* forwardslash(char* text) {
  for (; *text; ++text)
    if (*text == '\\') *text = '/';
  // Points at the terminating null, not at the start of the text.
  return text;
}

char* backslash(char* text) {
  for (; *text; ++text)
    if (*text == '/') *text = '\\';
  return text;
}

void forwardslash(std::string& text) { std::replace(text.begin(), text.end(), '\\', '/'); }
void backslash(std::string& text) { std::replace(text.begin(), text.end(), '/', '\\'); }

std::string forwardslashed(std::string text) {
  forwardslash(text);
  return text;
}

std::string backslashed(std::string text) {
  backslash(text);
  return text;
}

// Deletes the file placeForWriting selects; if there is none, unlink fails and the result is
// false.
bool dFileDelete(const std::string& path) { return unlink(placeForWriting(path).c_str()) == 0; }
bool MyDeleteFile(const std::string& path) { return dFileDelete(path); }

bool dFileTouch(const std::string& path) {
  // Append mode creates a missing file but keeps the contents of an existing one.
  return engine::openOrdinaryFile(placeForWriting(path), "ab") != nullptr;
}

bool UpdateFile(const std::string& from, const std::string& to) {
  // Renaming is atomic, so the old file is kept on failure.
  return std::rename(placeForWriting(from).c_str(), placeForWriting(to).c_str()) == 0;
}

void GetDirInfo(const std::string&, std::vector<std::string>*, int*, int) {}
