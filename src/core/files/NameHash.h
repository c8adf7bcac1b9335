#pragma once
#include <string>

#include "core/files/Paths.h"

// The hash that identifies scripts, packed files, characters and guilds by their names. Its established name,
// `g_CheckFileExist`, says something else.
inline uint32_t nameHash(const char* name) { return g_CheckFileExist(name); }
inline uint32_t nameHash(const std::string& name) { return g_CheckFileExist(name.c_str()); }
