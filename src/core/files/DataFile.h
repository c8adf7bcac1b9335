#pragma once
#include <optional>
#include <string>

// Reads a whole data file through KPakFile. Returns nullopt if it is missing or can't be read completely.
std::optional<std::string> readDataFile(const char* name, int lookupKind = 0);
