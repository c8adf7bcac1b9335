#pragma once
#include <optional>
#include <string>

// All bytes of a data file, through KPakFile; nothing when there is none, or it can't be read to its end.
std::optional<std::string> readDataFile(const char* name, int lookupKind = 0);
