#pragma once
// A temporary folder that is the storage folder while this object lives.
#include "core/files/Paths.h"
#include "tests/engine/system/Folder.h"

class StorageFolder : public engine::Folder {
 public:
  StorageFolder() { m_SDcardDirPath = path(); }
  ~StorageFolder() { m_SDcardDirPath.clear(); }
};
