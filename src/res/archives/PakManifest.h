#pragma once
// The pack archives that really exist, so that none is looked for in vain. A pack name is lower case, without
// "data/" and ".pak"; with a slash it names an archive in a folder of the data folder. While the list is
// empty every archive may be tried. Any thread.
#include <mutex>
#include <set>
#include <string>
#include <vector>

class PakManifest {
 public:
  static PakManifest& getInstance();

  void initDefault();  // at start: the saved list and what lies in the data folders
  void setIniPath(const std::string& path);
  bool loadFromIni(const std::string& path);  // adds; false when it names nothing
  bool save() const;
  void setFromFileList(const std::vector<std::string>& fileNames, bool replace);
  int scanDir(const std::string& folder);  // with the folders in it; both answer how many names are new
  int rescanDataDirs();

  bool isReady() const;
  size_t size() const;
  bool hasPack(const std::string& name) const;
  bool canTryPack(const std::string& name, bool allowOne) const;  // allowOne: NAME1.pak will do as well

  static std::string normalizePackName(const std::string& name);
  static std::string normalizeFileName(const std::string& fileName);  // empty: not a pack archive

 private:
  int add(const std::vector<std::string>& names);  // answers how many are new

  mutable std::mutex m_mutex;
  std::set<std::string> m_names;
  std::string m_iniPath;
};
