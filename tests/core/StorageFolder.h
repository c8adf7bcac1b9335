#pragma once
// A folder of the test's own that is the storage folder while the object lives.
#include "core/files/Paths.h"
#include "tests/engine/system/Folder.h"

class StorageFolder : public engine::Folder {
 public:
  StorageFolder() { m_SDcardDirPath = path(); }
  ~StorageFolder() { m_SDcardDirPath.clear(); }
};
