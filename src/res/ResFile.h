#pragma once
// The entry point to the client's data files. A path such as "datas/tables/npcbase.tbl" may have any letter
// case and either kind of slash. It is looked up in the archives of its first folder ("data/datas.pak",
// "datas1.pak", "datas2.pak", ...), in the packs "datas" and "data", and then as a loose file below "data".
// Any thread; a stream must stay on the thread that opened it.
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "res/streams/Stream.h"

Stream* OpenResFile(const std::string& path);  // null: there is no such file
void CloseResFile(Stream*);

struct CloseRes {
  void operator()(Stream* stream) const { CloseResFile(stream); }
};
using ResFile = std::unique_ptr<Stream, CloseRes>;

std::optional<std::vector<uint8_t>> readResFile(const std::string& path);  // opens, reads all, closes

bool IsExistResFile(const std::string& path);
bool GetResFileOffset(const std::string& path, uint32_t* offset, int unused = 0);

bool PreloadPack(const std::string& name, bool allowOne);  // allowOne: also accept NAME1.pak
void ResetFailedPackCache();  // call after new archives arrive, so that they are found

bool InitFilePackHelper();    // lets the engine's files read from packs, too
void UninitFilePackHelper();  // closes all archives, except those that open streams use

// Call after archives or loose files were replaced: the next lookup reloads everything.
void ForgetAllPacks();

// For tools: lists the contents of an archive. A filter selects the names.
struct stFileInfo {
  std::string name;  // without the pack's folder
  uint32_t offset = 0, length = 0, extra = 0;
};
using NameFilter = std::function<bool(const std::string&)>;
bool searchFileInPack(const std::string& packName, std::vector<stFileInfo>& list,
                      stFileInfo* attributes = nullptr, const NameFilter& = nullptr);
bool searchFileInPack(const std::string& packName, std::vector<std::string>& names,
                      const NameFilter& = nullptr);
bool searchFileInPack(const std::string& packName, std::set<std::string>& names, const NameFilter& = nullptr);
std::string dumpDatasPakFiles();
inline void dumpPack(const std::string&) {}
inline void DebugDumpPackFiles(const std::string&) {}

std::string GetFileNameTitle(const std::string& path);  // the name without folders and extension
