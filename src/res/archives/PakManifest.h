#pragma once
// The list of existing pack archives, which avoids searching for missing ones. A pack name is lower case,
// without "data/" and ".pak"; a name with a slash is an archive in a subfolder of the data folder. While the
// list is empty, every archive may be tried. Any thread.
#include <mutex>
#include <set>
#include <string>
#include <vector>

class PakManifest {
 public:
  static PakManifest& getInstance();

  void initDefault();  // at startup: loads the saved list and scans the data folders
  void setIniPath(const std::string& path);
  bool loadFromIni(const std::string& path);  // adds its names; false if it has none
  bool save() const;
  void setFromFileList(const std::vector<std::string>& fileNames, bool replace);
  int scanDir(const std::string& folder);  // with its direct subfolders; both return the number of new names
  int rescanDataDirs();

  bool isReady() const;
  size_t size() const;
  bool hasPack(const std::string& name) const;
  bool canTryPack(const std::string& name, bool allowOne) const;  // allowOne: also accept NAME1.pak

  static std::string normalizePackName(const std::string& name);
  static std::string normalizeFileName(const std::string& fileName);  // empty: not a pack archive

 private:
  int add(const std::vector<std::string>& names);  // returns the number of new names

  mutable std::mutex m_mutex;
  std::set<std::string> m_names;
  std::string m_iniPath;
};
