#pragma once
// An older pack file (signature "PACK"). Elements are plain or compressed and are indexed by the id of their
// path. Reading is thread-safe; opening and closing are not.
#include <cstddef>
#include <cstdint>
#include <optional>
#include <vector>

#include "core/packs/SprFile.h"
#include "core/packs/XPackElemFileRef.h"

class XPackFile {
 public:
  XPackFile() = default;
  ~XPackFile() { Close(); }
  XPackFile(const XPackFile&) = delete;
  XPackFile& operator=(const XPackFile&) = delete;

  bool Open(const char* path, int packIndex);  // a full path
  void Close();

  bool XFindElemFile(uint32_t id, XPackElemFileRef& ref) const;
  int XFindElemFileA(uint32_t id) const;  // the element's index; -1: none
  uint32_t GetElemId(int index) const;    // 0: no such index
  int elements() const { return static_cast<int>(m_index.size()); }

  // Reads from the current position of `ref`.
  uint32_t XElemFileRead(XPackElemFileRef& ref, void* out, uint32_t length) const;
  std::optional<std::vector<uint8_t>> ReadElemFile(int index) const;
  bool ExtractRead(void* out, uint32_t size, int method, uint32_t offset, uint32_t storedSize) const;
  bool RawRead(void* out, uint32_t offset, size_t length) const;
  bool DirectRead(void* out, uint32_t offset, size_t length) const { return RawRead(out, offset, length); }

  // Like SprGetHeader and SprGetFrame; release the results in the same way.
  SprHeader* GetSprHeader(const XPackElemFileRef& ref, SprFrameEntry*& frameTable) const;
  SprFrame* GetSprFrame(const SprHeader* header, int frame, uint32_t& size) const;

  // The memory limit for cached unpacked elements, shared by all packs.
  static void SetElemCacheBudget(size_t bytes);
  static size_t GetElemCacheBudget();
  static size_t GetElemCacheBytes();
  static void ClearElemCache();

 private:
  struct Entry {
    uint32_t id, offset;
    int32_t size;
    uint32_t stored;  // size in the low 24 bits, method and flags above

    uint32_t storedSize() const { return stored & 0xFFFFFF; }
    int method() const { return static_cast<int>(stored >> 24); }
    int32_t contentSize() const;  // 0 if the size is implausibly large
  };
  static_assert(sizeof(Entry) == 16);

  const Entry* entry(int index) const;
  bool isStoredByFrame(const Entry&) const;

  int m_file = -1;
  int64_t m_size = 0;
  int m_pack = -1;
  std::vector<Entry> m_index;
};
