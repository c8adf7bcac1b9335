/*
 * Keeps the loaded scripts and finds them by the hash of their path or by the Lua state in which
 * they run. Paths come from a folder's "script.txt" or from a search through its files, are put in
 * lower case and go through loadScript, which adds to both containers. Loading a path again makes
 * its id lead to the new script, while the old one lives on until ClearAllScript.
 */
#include "older/world/scripts/KScriptSet.h"

#include <algorithm>
#include <filesystem>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "core/Global.h"
#include "core/files/NameHash.h"
#include "core/files/Paths.h"
#include "core/settings/KTabFile.h"
#include "core/text/Strings.h"
#include "older/world/scripts/GameScriptFuns.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr size_t kMostScripts = 5000, kLongestName = 255;

struct ScriptSet {
  // Replaced ones stay until all are cleared: they may be running.
  std::vector<std::unique_ptr<KLuaScript>> scripts;
  // Owns nothing: the pointers lead into `scripts` and stay good when that vector grows, because
  // the scripts themselves don't move.
  std::unordered_map<uint32_t, KLuaScript*> byId;
};
// The scripts that the client's own windows need are there from the start.
Global<ScriptSet> g_ScriptSet{[](ScriptSet&) { g_IniScriptEngine("\\Ui", 0, 0); }};

std::string lower(std::string text) {
  g_StrLower(text.data());
  return text;
}

bool loadScript(const std::string& path) {
  // Replaced scripts count towards the limit too, since they are still in the vector.
  if (path.empty() || g_ScriptSet->scripts.size() >= kMostScripts) return false;
  // After the message loading goes on; only the name given to the script is cut.
  if (path.size() > kLongestName) showBox("path is to long ", "script");
  auto script = std::make_unique<KLuaScript>();
  if (!script->InitForData()) return false;
  for (const auto& functions : {kDialogFunctions, kValueFunctions, kPlayerFunctions})
    script->RegisterFunctions(functions.data(), static_cast<int>(functions.size()));
  script->SetScriptName(path.substr(0, kLongestName).c_str());
  if (!script->Load(path.c_str(), 0)) return false;
  // Entered only after Load has succeeded, so a failure leaves an earlier script with this id in
  // place. It must come before the move, which empties `script`.
  g_ScriptSet->byId[nameHash(path)] = script.get();
  g_ScriptSet->scripts.push_back(std::move(script));
  return true;
}

}  // namespace

unsigned g_IniScriptEngine(const char* folder, int loadAllFiles, int clearFirst) {
  if (clearFirst) ClearAllScript();
  if (loadAllFiles) LoadScriptInDirectory(folder, "");
  KTabFile list;
  list.Load((std::string(folder) + "\\script.txt").c_str());
  for (int row = 1; row <= list.GetHeight(); ++row) {
    char name[128] = "";
    list.GetString(row, 1, "", name, sizeof name);
    const std::string path = lower(name);
    // The name is already in lower case, so ".LUA" in the list is found as well.
    if (path.find(".lua") != std::string::npos) loadScript(path);
  }
  return static_cast<unsigned>(g_ScriptSet->scripts.size());
}

int LoadScriptInDirectory(const char* path, const char* subFolder) {
  namespace fs = std::filesystem;
  std::string folder = std::string(path) + "\\" + subFolder;
  std::error_code error;
  const fs::path root = placeOnDisk(g_GetFullPath(""));
  std::string relative = folder;
  std::replace(relative.begin(), relative.end(), '\\', '/');
  const fs::path start = placeOnDisk(g_GetFullPath(relative));
  std::vector<std::string> files;
  for (const auto& entry : fs::recursive_directory_iterator(start, error))
    if (entry.is_regular_file(error)) files.push_back(entry.path().lexically_relative(root).string());
  // A folder that can't be opened ends here, before anything is loaded.
  if (error) return 0;
  std::sort(files.begin(), files.end());  // the same order on every system
  for (std::string& file : files) {
    file = "\\" + lower(file);
    std::replace(file.begin(), file.end(), '/', '\\');
    if (file.ends_with(".lua") && !loadScript(file)) std::printf("Script %s not loaded\n", file.c_str());
  }
  return 1;
}

KLuaScript* g_GetScript(uint32_t id) {
  const auto found = g_ScriptSet->byId.find(id);
  return found == g_ScriptSet->byId.end() ? nullptr : found->second;
}
KLuaScript* g_GetScript(const char* name) { return g_GetScript(nameHash(name)); }

KLuaScript* g_GetScript(const lua_State* state) {
  // Looks through the owned scripts and not byId, so a replaced one that still runs is found too.
  const auto found = std::ranges::find(g_ScriptSet->scripts, state, &KLuaScript::state);
  return found == g_ScriptSet->scripts.end() ? nullptr : found->get();
}

// Only the id is forgotten; the script stays in memory.
void UnLoadScript(uint32_t id) { g_ScriptSet->byId.erase(id); }

unsigned ReLoadScript(const char* path) {
  const std::string name = lower(path);
  // The id goes first, so if loading fails, it finds nothing instead of the old script.
  UnLoadScript(nameHash(name));
  loadScript(name);
  return static_cast<unsigned>(g_ScriptSet->scripts.size());
}

unsigned ReLoadAllScript() { return g_IniScriptEngine("\\script", 1, 1); }

// Destroys all scripts, those of the windows included. Pointers from g_GetScript are invalid
// afterwards, and no script may be running.
void ClearAllScript() { *g_ScriptSet = {}; }
