#pragma once
// The list of data files that the update service publishes.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/engine.h"

struct FileInfo {
  std::string Name;  // relative to the data folder, with "/"
  std::string MD5;   // 32 lower-case hexadecimal digits
};

struct UpdateList {
  std::vector<FileInfo> files;
  std::string address;  // the base address of the files; "": same as the list

  // Returns nullopt if the list is invalid or a path leads outside the data folder. Leaves out the player's
  // own files.
  static std::optional<UpdateList> read(Bytes);
  std::vector<std::string> names() const;
};
