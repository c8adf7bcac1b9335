/*
 * Keeps a set of normalized archive names, gathered from the saved list, from file lists passed in
 * and from scans of the data folders. Every source is normalized the same way before it reaches
 * the set, so lookups are plain comparisons. The mutex guards the set and the path of the list;
 * file access happens outside it, on copies. It isn't recursive, so a method must release it
 * before calling another one that locks.
 */
#include "res/archives/PakManifest.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <memory>

#include "core/text/Trim.h"
#include "engine/base.h"
#include "engine/system/SafeFiles.h"
#include "res/Names.h"
#include "res/streams/FileHelpers.h"

namespace {
constexpr char kIniName[] = "data/paklist.ini";
constexpr std::string_view kExtension = ".pak", kPrefix = "data/";

std::string plainName(std::string_view name) {
  return forwardslashed(lowered(std::string(trimBlanks(name))));
}

// A name made only of slashes becomes empty, because erase then gets npos as its count.
std::string withoutSlashes(std::string name) { return name.erase(0, name.find_first_not_of('/')); }

bool isPack(const std::string& name) { return name.size() > kExtension.size() && name.ends_with(kExtension); }

struct Line {
  std::string text;     // trimmed
  std::string section;  // lower case, with its brackets
};

// A file that can't be opened gives no lines. A section's heading carries its own section, and
// lines before the first heading have an empty one.
std::vector<Line> readLines(const std::string& path) {
  const engine::FileHandle file = engine::openOrdinaryFile(path, "r");
  std::vector<Line> lines;
  std::string section;
  char piece[1024];
  while (file && std::fgets(piece, sizeof piece, file.get())) {
    const std::string text(trimBlanks(piece));
    if (text.starts_with('[')) section = lowered(text);
    lines.push_back({text, section});
  }
  return lines;
}

// The older client keeps settings of its own in the same file.
std::string foreignSections(const std::string& path) {
  std::string kept;
  // Keeps the headings and non-blank lines of other sections, and puts a blank line before each
  // heading. Our own two sections are left out because save writes them anew.
  for (const Line& line : readLines(path))
    if (!line.section.empty() && line.section != "[paks]" && line.section != "[paklist]" &&
        !line.text.empty())
      kept += (line.text.starts_with('[') ? "\n" : "") + line.text + "\n";
  return kept;
}

std::vector<std::string> dataFolders() {
  const engine::Files& files = engine::app().files;
  std::vector<std::string> folders{files.writableFolder() + "data", files.packagedFolder() + "data"};
  for (const std::string& path : files.searchPaths())
    folders.push_back(path + (path.ends_with('/') || path.ends_with('\\') ? "data" : "/data"));
  return folders;
}

std::vector<std::string> packNames(const std::vector<std::string>& fileNames) {
  std::vector<std::string> names;
  for (const std::string& file : fileNames)
    if (std::string name = PakManifest::normalizeFileName(file); !name.empty())
      names.push_back(std::move(name));
  return names;
}
}  // namespace

PakManifest& PakManifest::getInstance() {
  static PakManifest instance;
  return instance;
}

// Accepts names with or without the extension: "Data\Maps.PAK" becomes "data/maps.pak", then
// "data/maps", then "maps".
std::string PakManifest::normalizePackName(const std::string& name) {
  std::string plain = plainName(name);
  if (isPack(plain)) plain.resize(plain.size() - kExtension.size());
  if (plain.size() > kPrefix.size() && plain.starts_with(kPrefix)) plain.erase(0, kPrefix.size());
  return withoutSlashes(std::move(plain));
}

std::string PakManifest::normalizeFileName(const std::string& fileName) {
  std::string plain = plainName(fileName);
  if (!isPack(plain)) return "";
  plain.resize(plain.size() - kExtension.size());
  // Unlike in normalizePackName, the prefix goes even if nothing follows it, so "data/.pak"
  // becomes empty and packNames drops it.
  if (plain.starts_with(kPrefix)) plain.erase(0, kPrefix.size());
  return withoutSlashes(std::move(plain));
}

void PakManifest::setIniPath(const std::string& path) {
  const std::lock_guard lock(m_mutex);
  m_iniPath = path;
}

int PakManifest::add(const std::vector<std::string>& names) {
  const std::lock_guard lock(m_mutex);
  int added = 0;
  for (const std::string& name : names) added += m_names.insert(name).second;
  return added;
}

bool PakManifest::loadFromIni(const std::string& path) {
  if (path.empty()) return false;
  std::vector<std::string> names;
  for (const Line& line : readLines(path)) {
    if (line.section != "[paks]" || line.text.empty() || line.text.find_first_of("#;[") == 0) continue;
    // The value after the equals sign is ignored, so "maps=1" and a bare "maps" both add "maps".
    std::string name = normalizePackName(line.text.substr(0, line.text.find('=')));
    if (!name.empty()) names.push_back(std::move(name));
  }
  if (names.empty()) return false;
  // add takes the mutex itself, so the lock for the path may only start after it.
  add(names);
  const std::lock_guard lock(m_mutex);
  if (m_iniPath.empty()) m_iniPath = path;
  return true;
}

bool PakManifest::save() const {
  std::string path, names;
  size_t count = 0;
  {
    const std::lock_guard lock(m_mutex);
    path = m_iniPath;
    count = m_names.size();
    for (const std::string& name : m_names) names += name + "=1\n";
  }
  // An empty list is not saved, which keeps an existing file from being overwritten with nothing.
  if (path.empty() || !count) return false;
  // foreignSections reads the old file while the text is being built, so this must be complete
  // before the write replaces that file.
  const std::string text =
      "; Danh sach archive .pak co that, sinh tu install.xml/update.xml + quet thu muc data.\n"
      "; He thong chi mo dung nhung archive co ten o day, khong do mu nua.\n"
      "; Xoa file nay -> lan chay sau client tu tai lai install.xml de dung lai.\n"
      "[PakList]\nCount=" +
      std::to_string(count) + "\n\n[Paks]\n" + names + foreignSections(path);
  return engine::app().files.write(path, engine::bytesOf(text));
}

void PakManifest::setFromFileList(const std::vector<std::string>& fileNames, bool replace) {
  const std::vector<std::string> names = packNames(fileNames);
  // A file list without archives changes nothing, even with replace set.
  if (names.empty()) return;
  const std::lock_guard lock(m_mutex);
  // Clearing and refilling under one lock matters: a thread that saw the list empty in between
  // would be allowed to try every archive.
  if (replace) m_names.clear();
  m_names.insert(names.begin(), names.end());
}

int PakManifest::scanDir(const std::string& folder) {
  namespace fs = std::filesystem;
  std::string root = folder;
  while (root.ends_with('/') || root.ends_with('\\')) root.pop_back();
  if (root.empty()) return 0;

  std::vector<std::string> names;
  // With an empty prefix, folders are returned instead of being added to the names. The second
  // round passes a prefix, so the scan goes no deeper than one level.
  const auto list = [&names](const fs::path& path, const std::string& prefix) {
    std::vector<std::string> folders;
    std::error_code error, unknown;
    // The error codes replace exceptions. A missing or unreadable folder just ends the loop, and
    // the names found so far are kept.
    for (fs::directory_iterator entry(path, error), last; !error && entry != last; entry.increment(error)) {
      const std::string name = entry->path().filename();
      if (prefix.empty() && entry->is_directory(unknown))
        folders.push_back(name);
      else
        names.push_back(prefix + name);
    }
    return folders;
  };
  // An archive "a.pak" in the subfolder "maps" is listed as "maps/a.pak" and ends up as "maps/a".
  for (const std::string& inner : list(root, "")) list(fs::path(root) / inner, inner + "/");
  return add(packNames(names));
}

int PakManifest::rescanDataDirs() {
  std::string iniPath;
  {
    const std::lock_guard lock(m_mutex);
    iniPath = m_iniPath;
  }
  const size_t slash = iniPath.find_last_of("/\\");
  // The folder of the saved list is scanned too, if its path has one: "data/paklist.ini" gives
  // "data". Folders scanned twice do no harm, because add counts only new names.
  int added = slash == std::string::npos ? 0 : scanDir(iniPath.substr(0, slash));
  for (const std::string& folder : dataFolders()) added += scanDir(folder);
  return added;
}

void PakManifest::initDefault() {
  const engine::Files& files = engine::app().files;
  std::string path;
  {
    const std::lock_guard lock(m_mutex);
    path = m_iniPath;
  }
  // If the chosen file doesn't exist yet, the names are loaded from the default place, but a path
  // that was already set stays the target of save.
  if (path.empty() || !files.exists(path)) {
    path = files.fullPath(kIniName);
    if (path.empty()) path = files.writableFolder() + kIniName;
  }
  loadFromIni(path);
  {
    const std::lock_guard lock(m_mutex);
    // loadFromIni sets the path only when it finds names, so save would otherwise have no target
    // after a first start.
    if (m_iniPath.empty()) m_iniPath = path;
  }
  rescanDataDirs();
}

bool PakManifest::isReady() const {
  const std::lock_guard lock(m_mutex);
  return !m_names.empty();
}

size_t PakManifest::size() const {
  const std::lock_guard lock(m_mutex);
  return m_names.size();
}

bool PakManifest::hasPack(const std::string& name) const {
  const std::string plain = normalizePackName(name);
  const std::lock_guard lock(m_mutex);
  return !plain.empty() && m_names.contains(plain);
}

bool PakManifest::canTryPack(const std::string& name, bool allowOne) const {
  const std::string plain = normalizePackName(name);
  const std::lock_guard lock(m_mutex);
  // An empty name or an empty list answers yes here, whereas hasPack answers no to both.
  return plain.empty() || m_names.empty() || m_names.contains(plain) ||
         (allowOne && m_names.contains(plain + "1"));
}
