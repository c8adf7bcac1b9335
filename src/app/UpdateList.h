#pragma once
// What the update service says the data consists of.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/engine.h"

struct FileInfo {
  std::string Name;  // below the data's folder, with "/"
  std::string MD5;   // 32 small hexadecimal digits
};

struct UpdateList {
  std::vector<FileInfo> files;
  std::string address;  // where the files are; "": beside the list

  // Null: no such list, or one of its files would lie outside the folder.
  static std::optional<UpdateList> read(Bytes);
  std::vector<std::string> names() const;
};
