#pragma once
// The directory of a ZIP archive. Supported: one disk, stored or deflated files, no data after the end
// record.
#include <cstdint>
#include <string>
#include <vector>

class Stream;
struct ZipDirFileHeader;

class ZipAggregate {
 public:
  struct FileEntry {
    std::string name;
    uint32_t localHeaderOffset;
    uint32_t uncompressedSize;
    uint32_t compressedSize;
    uint32_t deflated;  // 1, or 0 when stored
  };

  bool openAggregate(const std::string& path);
  bool refreshAggregate();
  void closeAggregate();
  void destroyZipDirectory() { m_entries.clear(); }

  bool createZipDirectory(Stream&);
  void enterZipDirRecord(const ZipDirFileHeader&);  // skips folders and other compression methods

  const std::vector<FileEntry>& entries() const { return m_entries; }

 private:
  std::string m_path;
  std::vector<FileEntry> m_entries;
};
