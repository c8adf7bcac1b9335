#pragma once
// The open older packs, in the order of their settings file. For duplicate ids, the first pack wins.
#include <cstdint>
#include <memory>
#include <optional>
#include <unordered_map>
#include <vector>

#include "core/packs/XPackFile.h"

class KPakList {
 public:
  KPakList();  // makes this the global list (g_pPakList)
  ~KPakList();
  KPakList(const KPakList&) = delete;
  KPakList& operator=(const KPakList&) = delete;

  int Open(const char* settingsFile, int unused = 0);  // returns the number of open packs
  void Close();
  void BuildIdMap();

  bool pFindElemFileA(uint32_t id, XPackElemFileRef& ref) const;
  bool pFindElemFile(const char* name, XPackElemFileRef& ref) const;
  // `kind` selects the encodings of the name to try. 0: as given, GB2312, then UTF-8; 1: GB2312 only; 2:
  // UTF-8 only; others: as given.
  bool pGetFilePath(const char* name, XPackElemFileRef& ref, int kind = 0) const;
  static uint32_t FileNameToId(const char* name);  // not the id that the packs use

  uint32_t ElemFileRead(XPackElemFileRef& ref, void* out, uint32_t length) const;
  // Reads the whole element.
  std::optional<std::vector<uint8_t>> ReadElemFile(const XPackElemFileRef& ref) const;
  SprHeader* GetSprHeader(const XPackElemFileRef& ref, SprFrameEntry*& frameTable) const;
  SprFrame* GetSprFrame(int pack, const SprHeader* header, int frame, uint32_t& size) const;

 private:
  struct Place {
    int32_t pack, element;
  };
  const XPackFile* pack(int index) const;

  std::vector<std::unique_ptr<XPackFile>> m_packs;
  std::unordered_map<uint32_t, Place> m_places;
};

extern KPakList* g_pPakList;  // null: there are no packs

bool g_FileExists(const char* name, int kind = 0);
// Extracts an element to disk for code that needs a real file, such as a music player. A copy of an earlier
// run is replaced if it differs.
void g_StrCopy(const char* folder, const char* name, int kind = 0);
