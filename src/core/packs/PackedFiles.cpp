#include <string>

#include "core/files/Paths.h"
#include "core/packs/KPakList.h"
#include "core/text/Translate.h"
#include "engine/engine.h"

bool g_FileExists(const char* name, int kind) {
  if (!name || !*name) return false;
  XPackElemFileRef ref;
  return (g_pPakList && g_pPakList->pGetFilePath(name, ref, kind)) || engine::app().files.exists(name);
}

void g_StrCopy(const char* folder, const char* name, int kind) {
  if (!name || !folder || !*folder || !g_pPakList) return;
  std::string relative = convertText(name, "gb2312", "utf-8");
  const std::string target = folder + relative;
  XPackElemFileRef ref;
  if (g_isFileExist(target.c_str()) || !g_pPakList->pGetFilePath(name, ref, kind)) return;
  const auto content = g_pPakList->ReadElemFile(ref);
  if (!content) return;
  __CreateFolder(folder, relative.data());
  engine::app().files.write(placeOnDisk(target), *content);
}
