#pragma once
#include <optional>
#include <string>

// All bytes of a data file, through KPakFile; nothing when there is none.
std::optional<std::string> readDataFile(const char* name, int lookupKind = 0);
