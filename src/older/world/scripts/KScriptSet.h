#pragma once
// The scripts that the older world runs, found by the id of their file name in lower case.
#include <cstdint>
#include <string_view>

#include "core/script/KLuaScript.h"

// Loads the scripts that "script.txt" in the folder lists; all of its ".lua" files too if loadAllFiles is
// set. Returns how many scripts were loaded since the last clearing.
unsigned g_IniScriptEngine(const char* folder, int loadAllFiles, int clearFirst);
int LoadScriptInDirectory(const char* path, const char* subFolder);
KLuaScript* g_GetScript(uint32_t id);  // null: not loaded
KLuaScript* g_GetScript(const char* name);
KLuaScript* g_GetScript(const lua_State*);  // the script that runs in it
void ClearAllScript();

// Nothing calls these.
void UnLoadScript(uint32_t id);
unsigned ReLoadScript(const char* path);
unsigned ReLoadAllScript();
