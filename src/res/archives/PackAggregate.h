#pragma once
// The index of an archive in our own pack format:
//
//   header   "XPAK", version (8, 9 or 12), entry count, size of the index, flags
//   entries  each a header of 16 bytes (reserved, flags, unpacked size, reserved) and its data
//   index    a record per entry: reserved, offset after the archive header, length with the entry's header,
//            reserved, extra, name with its NUL
//
// All numbers take four bytes, little-endian.
#include <cstdint>
#include <string>
#include <vector>

#include "res/archives/PackCipher.h"

class Stream;

class PackAggregate {
 public:
  static constexpr uint32_t kHeaderSize = 20, kEntryHeaderSize = 16;
  static constexpr uint32_t kEnciphered = 6;  // archive flags: index and entry headers
  static constexpr uint32_t kEntryDeflated = 1, kEntryEnciphered = 2;  // entry flags

  struct stFileBaseInfo {
    std::string name;
    uint32_t offset;  // from the file's start
    uint32_t storedLength;
    uint32_t extra;
  };
  struct stFileDetailInfo {
    uint32_t dataOffset, uncompressedSize, reserved, flags;
  };

  // Without keys, encrypted content can't be read.
  explicit PackAggregate(const PackKeys* keys = nullptr) : m_keys(keys) {}

  bool openAggregate(const std::string& path);
  void closeAggregate();
  bool refreshAggregate();

  // Reads one entry's header. `index` and `version` are ignored.
  bool getFileInfo(uint32_t index, Stream&, uint32_t version, uint32_t flags, uint32_t offset,
                   stFileDetailInfo*) const;

  const std::vector<stFileBaseInfo>& files() const { return m_files; }
  int lostRecords() const { return m_lostRecords; }  // counted in the header but missing from the index
  uint32_t flags() const { return m_flags; }
  uint32_t version() const { return m_version; }

  static const char* GetDefaultPassword();

  // Does nothing: the client does not build archives.
  static int resortFilePack(const std::string&, std::vector<std::string>*) { return 0; }
  static int getFileInfo(const std::string&, std::vector<std::string>*) { return 0; }
  template <class... Arguments>
  static int MakePackDir(const Arguments&...) {
    return 0;
  }

 private:
  bool readIndex(Stream&);

  std::string m_path;
  std::vector<stFileBaseInfo> m_files;
  int m_lostRecords = 0;
  uint32_t m_flags = 0, m_version = 0;
  const PackKeys* m_keys;
};
