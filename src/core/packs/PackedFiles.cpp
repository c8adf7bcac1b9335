#include <string>

#include "core/packs/KPakList.h"
#include "core/text/Translate.h"
#include "engine/engine.h"
#include "engine/system/SafeFiles.h"

bool g_FileExists(const char* name, int kind) {
  if (!name || !*name) return false;
  XPackElemFileRef ref;
  return (g_pPakList && g_pPakList->pGetFilePath(name, ref, kind)) || engine::app().files.exists(name);
}

void g_StrCopy(const char* folder, const char* name, int kind) {
  if (!name || !folder || !*folder || !g_pPakList) return;
  const std::string target = engine::pathBelow(folder, convertText(name, "gb2312", "utf-8"));
  XPackElemFileRef ref;
  if (target.empty() || engine::app().files.exists(target) || !g_pPakList->pGetFilePath(name, ref, kind))
    return;
  if (const auto content = g_pPakList->ReadElemFile(ref)) engine::app().files.write(target, *content);
}
