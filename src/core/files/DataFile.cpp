/*
 * Sizes the buffer from the opened file and treats a short read as failure, so callers never get
 * partial contents.
 */
#include "core/files/DataFile.h"

#include "core/packs/KPakFile.h"

std::optional<std::string> readDataFile(const char* name, int lookupKind) {
  KPakFile file;
  if (!file.Open(name, lookupKind)) return std::nullopt;
  std::string bytes(file.Size(), '\0');
  if (file.Read(bytes.data(), bytes.size()) != bytes.size()) return std::nullopt;
  return bytes;
}
