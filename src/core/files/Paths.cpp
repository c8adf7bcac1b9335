/*
 * Resolves names with either kind of slash to full paths below one root folder. g_SetRootPath and
 * g_SetFilePath set the root and the current folder, which are plain globals without a lock;
 * g_GetFullPath joins a name to them. placeOnDisk is the step before disk access and gives "" for
 * a path that isn't below the root. The other functions edit paths in the caller's buffer or turn
 * names into 32-bit ids.
 */
#include "core/files/Paths.h"

#include <sys/stat.h>

#include <cstdio>
#include <vector>

#include "core/text/Strings.h"
#include "engine/base.h"
#include "engine/system/SafeFiles.h"

std::string m_SDcardDirPath;
std::string g_CurrentFolder = "/";
int _clientRunVer = 2;

namespace {

std::string g_RootFolder = "/Android/data/com.qarnivox.replease";

std::string textOf(const char* text) { return text ? text : ""; }
bool isSeparator(char c) { return c == '/' || c == '\\'; }
bool startsAtRoot(const std::string& name) { return !name.empty() && isSeparator(name[0]); }
bool hasDrive(const std::string& name) { return name.size() > 1 && name[1] == ':'; }

void toSlashes(std::string& text) { std::replace(text.begin(), text.end(), '\\', '/'); }

std::string rootFolder() {  // without a trailing separator
  // g_RootFolder counts only while m_SDcardDirPath is empty.
  std::string root = m_SDcardDirPath.empty() ? g_RootFolder : m_SDcardDirPath;
  if (!root.empty() && isSeparator(root.back())) root.pop_back();
  return root;
}

void removeTwoPoints(std::string& text) {
  for (size_t at; (at = text.find("/../")) != std::string::npos;) {
    const size_t before = at == 0 ? std::string::npos : text.find_last_of("/\\", at - 1);
    const size_t from = before == std::string::npos ? 0 : before;
    // Removes the folder before the dots along with them but keeps the last slash: "a/b/../c"
    // becomes "a/c". With no separator before that folder, the cut starts at the beginning, so
    // "a/../b" becomes "/b".
    text.erase(from, at + 3 - from);
  }
}

void removeOnePoint(std::string& text) {
  // Leaves the second slash in place so that it can begin the next match: "a/././b" becomes
  // "a/./b", then "a/b".
  for (size_t at; (at = text.find("/./")) != std::string::npos;) text.erase(at, 2);
}

void removeAllPoints(std::string& text) {
  removeTwoPoints(text);
  removeOnePoint(text);
}

int inPlace(char* text, int length, void (*change)(std::string&)) {
  if (!text || length <= 0) return 0;
  std::string changed(text, strnlen(text, static_cast<size_t>(length)));
  const size_t before = changed.size();
  change(changed);
  // Writes back only a shorter text, so the result and its terminator fit where the old text was.
  // The return value is `length` less the removed bytes: "a/b/../c" with length 8 gives 3.
  if (changed.size() < before) std::memcpy(text, changed.c_str(), changed.size() + 1);
  return length - static_cast<int>(before - changed.size());
}

// Position of the last separator after the first byte.
size_t lastSeparator(const std::string& path) {
  const size_t at = path.find_last_of("/\\");
  return at == 0 ? std::string::npos : at;
}

class NameId {
 public:
  void add(int value, size_t position) {
    m_id += static_cast<uint32_t>(value) * static_cast<uint32_t>(position);
    // One subtraction is enough, because twice this number exceeds 32 bits. For the name "a", 97 *
    // 1 stays 97, the multiplication wraps to 0xFFFFF98F, and get returns 0xEDCBAFF7.
    if (m_id >= 0x8000000B) m_id -= 0x8000000B;
    m_id *= 0xFFFFFFEF;
  }
  uint32_t get() const { return m_id ^ 305'419'896; }

 private:
  uint32_t m_id = 0;
};

// Whether plain char is signed depends on the platform; the ids must not.
int signedByte(char c) { return static_cast<int8_t>(c); }

}  // namespace

void g_SetRootPath(const char* path, int) {
  if (!path && m_SDcardDirPath.empty()) m_SDcardDirPath = engine::app().files.writableFolder();
  g_RootFolder = path ? path : m_SDcardDirPath;
}

void g_GetRootPath(TextBuffer out) { out.set(rootFolder(), kPathBufferSize); }

void g_SetFilePath(const char* folder) {
  std::string path = textOf(folder);
  if (startsAtRoot(path)) path.erase(0, 1);
  if (!path.empty() && !isSeparator(path.back())) path += '/';
  // Done after the final slash is added, so that a folder ending in "/.." is resolved too.
  removeAllPoints(path);
  toSlashes(path);
  g_CurrentFolder = path;
}

void g_GetFilePath(TextBuffer out) { out.set(g_CurrentFolder, kPathBufferSize); }

std::string g_GetFullPath(const std::string& name) {
  if (hasDrive(name)) return name;
  if (startsAtRoot(name)) return rootFolder() + name;
  if (hasDrive(g_CurrentFolder)) return g_CurrentFolder + name;
  const bool here = name.size() > 1 && name[0] == '.' && isSeparator(name[1]);
  // With root "/data" and current folder "settings/", the name "./a.txt" gives
  // "/data/settings/a.txt".
  return rootFolder() + (startsAtRoot(g_CurrentFolder) ? "" : "/") + g_CurrentFolder +
         name.substr(here ? 2 : 0);
}

void g_GetFullPath(TextBuffer out, const char* name) {
  out.set(g_GetFullPath(textOf(name)), kPathBufferSize);
}

void g_GetHalfPath(TextBuffer out, const char* name) {
  const std::string path = textOf(name);
  out.set(startsAtRoot(path) ? path : "/" + g_CurrentFolder + path, kPathBufferSize);
}

void g_GetPackPath(TextBuffer out, const char* name) {
  // `out` is also an input: for a name without a leading separator it must already hold the folder
  // to put in front, including its final separator.
  std::string path = textOf(name);
  if (startsAtRoot(path))
    path.erase(0, 1);
  else
    path.insert(0, out.view(kPathBufferSize));
  removeAllPoints(path);
  g_StrLower(path.data());
  out.set(path, kPathBufferSize);
}

void g_UnitePathAndName(const char* folder, const char* name, TextBuffer out) {
  if (!folder || !name) return;
  out.set(std::string(folder) + '\\' + (name[0] == '\\' ? name + 1 : name), kPathBufferSize);
}

void g_ChangeFileExt(TextBuffer name, const char* extension) {
  const std::string whole(name.view(kPathBufferSize));
  // Without a dot in the name, find returns npos and the whole name is kept. `extension` is passed
  // without its dot.
  name.set(whole.substr(0, whole.find('.')) + "." + textOf(extension), kPathBufferSize);
}

void ChangeFileName(TextBuffer path, const char* name) {
  const std::string whole(path.view(kPathBufferSize));
  const size_t at = whole.rfind('\\');
  path.set((at == std::string::npos || at == 0 ? "" : whole.substr(0, at + 1)) + textOf(name),
           kPathBufferSize);
}

void g_ExtractFilePath(TextBuffer out, const char* path) {
  const std::string whole = textOf(path);
  const size_t at = lastSeparator(whole);
  // A path under five bytes, or without a separator after the first byte, leaves `out` as it was,
  // so callers need to set it beforehand.
  if (whole.size() >= 5 && at != std::string::npos) out.set(whole.substr(0, at), kPathBufferSize);
}

void g_ExtractFileName(TextBuffer out, const char* path) {
  const std::string whole = textOf(path);
  if (whole.size() < 5) return;
  const size_t at = lastSeparator(whole);
  out.set(at == std::string::npos ? whole : whole.substr(at + 1), kPathBufferSize);
}

int RemoveTwoPointPath(char* text, int length) { return inPlace(text, length, removeTwoPoints); }
int RemoveOnePointPath(char* text, int length) { return inPlace(text, length, removeOnePoint); }
int RemoveAllPointPath(char* text, int length) { return inPlace(text, length, removeAllPoints); }

uint32_t g_FileName2Id(const char* name) {
  if (!name) return 0xFFFFFFFF;
  NameId id;
  for (size_t i = 0; name[i]; ++i) id.add(signedByte(name[i]), i + 1);
  return id.get();
}

uint32_t g_CheckFileExist(const char* name) {
  if (!name || _clientRunVer == 2) return g_FileName2Id(name);
  NameId id;
  for (size_t i = 0; name[i]; ++i) {
    // A byte from 0x80 up starts a pair, and both of its bytes are lowered by 256: 0xB0 counts as
    // -80 - 256 = -336. Names of plain ASCII get the same id as from g_FileName2Id; for others the
    // id depends on _clientRunVer.
    const bool pair = signedByte(name[i]) < 0;
    id.add(signedByte(name[i]) - (pair ? 256 : 0), i + 1);
    if (!pair || !name[i + 1]) continue;
    ++i;
    id.add(signedByte(name[i]) - 256, i + 1);
  }
  return id.get();
}

// Data names can't leave the root, nor can what scripts and packs make of them.
std::string placeOnDisk(std::string path) {
  const std::string root = rootFolder();
  // The separator check keeps "/data2/x" from counting as below "/data". The root itself, without
  // anything after it, gives "" too.
  const bool isBelow = path.starts_with(root) && path.size() > root.size() && isSeparator(path[root.size()]);
  return isBelow ? engine::pathBelow(root, path.substr(root.size())) : "";
}

bool g_isFileExist(const char* path) {
  return path && engine::openOrdinaryFile(placeOnDisk(path), "r") != nullptr;
}

bool __replaceNmae(char* text, int) {
  for (char* c = text; c && *c; ++c)
    if (*c == '\\') *c = '/';
  return text != nullptr;
}

int __CreateFolder(const char* base, char* relative) {
  if (!relative || textOf(base).empty()) return 0;
  __replaceNmae(relative);
  const std::string path = relative;
  // Creates one folder per slash, parents first: "a/b/c.txt" makes "a" and "a/b", but nothing for
  // the last part. A folder that already exists just makes mkdir fail, which is ignored. `base` is
  // joined without a separator, so one of the two has to supply it.
  for (size_t at = 0; (at = path.find('/', at)) != std::string::npos; ++at)
    mkdir(placeOnDisk(base + path.substr(0, at)).c_str(), S_IRWXU);
  return 1;
}
