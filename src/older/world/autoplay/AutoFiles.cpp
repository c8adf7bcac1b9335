#include "older/world/autoplay/AutoFiles.h"

#include <algorithm>
#include <ctime>

#include "core/files/Paths.h"
#include "core/settings/KTabFile.h"
#include "engine/base/App.h"
#include "engine/system/Files.h"

namespace {

std::string stored(const char* name) {
  std::string path = name;
  std::ranges::replace(path, '\\', '/');
  return m_SDcardDirPath + (path.starts_with("/") ? path.substr(1) : path);
}

engine::Files& files() { return engine::app().files; }

}  // namespace

std::string InitAuto(const char* settingsFile) {
  std::string folder = creatAutoPlayDir("vq50ai/autoset");
  CreateFolder(settingsFile);
  if (!isFileExist(settingsFile)) copyData("vq50ai/autobasic.ini", settingsFile);
  for (const char* list : {"vq50ai/itemName.txt", "vq50ai/itemUseName.txt", "vq50ai/itemDontNeedName.txt",
                           "vq50ai/itemSellName.txt", "vq50ai/teamAvoidName.txt", "vq50ai/itemNameAttr.txt"})
    if (!isFileExist(list)) copyData(list, list);
  return folder;
}

std::string creatAutoPlayDir(const char* folder) {
  std::string path = stored(folder);
  files().makeFolder(path);
  return path;
}

int CreateFolder(const char* file) {
  const std::string path = stored(file);
  files().makeFolder(path.substr(0, path.find_last_of('/')));
  return 1;
}

bool isFileExist(const char* name, bool createIfMissing) {
  if (!name) return false;
  if (files().exists(stored(name))) return true;
  return createIfMissing && KTabFile().CreatFile(name);
}

void copyData(const char* packaged, const char* target) {
  if (const auto bytes = files().read(packaged)) files().write(stored(target), *bytes);
}

int DelFile(const char* name) {
  files().remove(stored(name));
  return 1;
}

std::vector<std::string> split_str(std::string_view text, std::string_view separator) {
  std::vector<std::string> pieces;
  for (size_t end; !separator.empty() && (end = text.find(separator)) != std::string_view::npos;
       text.remove_prefix(end + separator.size()))
    pieces.emplace_back(text.substr(0, end));
  pieces.emplace_back(text);
  return pieces;
}

int ZRT_GetCurSec() {
  const std::time_t now = std::time(nullptr);
  std::tm local{};
  localtime_r(&now, &local);
  return (local.tm_year + 1900) * 1'000'000 + (local.tm_mon + 1) * 10'000 + local.tm_mday * 100 +
         local.tm_hour;
}
