#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Text.h"

namespace engine {

// Names take "/" and "\" alike; exact letter case first, then any (only A to Z are folded). Looked for in the
// search paths, then the packaged files, then by the pack reader. Any thread.
class Files {
 public:
  // Packaged files came with the program and are only read.
  Files(const std::string& packagedFolder, const std::string& writableFolder);
  ~Files();
  std::vector<std::string> searchPaths() const;
  void setSearchPaths(const std::vector<std::string>&);
  std::string packagedFolder() const;  // both end in "/"
  std::string writableFolder() const;
  std::string fullPath(const std::string& name) const;  // of a loose file or folder; "": none
  bool exists(const std::string& name) const;           // loose files and folders only, as fullPath
  static bool isAbsolute(const std::string& name);
  std::optional<std::vector<uint8_t>> read(const std::string& name) const;
  std::string readText(const std::string& name) const;  // "" when missing
  std::map<std::string, std::string> readDictionary(const std::string& plist) const;
  bool write(const std::string& path, Bytes);  // whole or not at all; relative: writable folder
  bool makeFolder(const std::string& path);    // with its parents
  bool remove(const std::string& path);
  bool rename(const std::string& from, const std::string& to);
  std::vector<std::string> list(const std::string& folder) const;  // names alone, sorted
  void setPackReader(std::function<std::optional<std::vector<uint8_t>>(const std::string&)>);

 private:
  struct Inside;
  std::unique_ptr<Inside> m_inside;
};

}  // namespace engine
