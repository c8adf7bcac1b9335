/*
 * Looks for files in the packs and on disk, and copies pack elements out to disk. `copied`
 * remembers the targets already handled in this run, so their content is compared only once.
 */
#include <set>
#include <string>

#include "core/Global.h"
#include "core/packs/KPakList.h"
#include "core/text/Translate.h"
#include "engine/base.h"
#include "engine/system/SafeFiles.h"

namespace {
Global<std::set<std::string>> copied;  // in this run
}  // namespace

bool g_FileExists(const char* name, int kind) {
  if (!name || !*name) return false;
  XPackElemFileRef ref;
  return (g_pPakList && g_pPakList->pGetFilePath(name, ref, kind)) || engine::app().files.exists(name);
}

void g_StrCopy(const char* folder, const char* name, int kind) {
  if (!name || !folder || !*folder || !g_pPakList) return;
  const std::string target = engine::pathBelow(folder, convertText(name, "gb2312", "utf-8"));
  XPackElemFileRef ref;
  engine::Files& files = engine::app().files;
  // insert() succeeds only for a target new to this run, which goes on to the comparison. Later
  // calls stop here unless the copy has been deleted.
  if (target.empty() || (!copied->insert(target).second && files.exists(target)) ||
      !g_pPakList->pGetFilePath(name, ref, kind))
    return;
  const auto content = g_pPakList->ReadElemFile(ref);
  // An identical copy is left untouched.
  if (content && files.read(target) != content)
    files.write(target, *content);  // an update may have changed it
}
