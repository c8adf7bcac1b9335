#pragma once
// The records of a ZIP archive. A failed read leaves the stream position unchanged.
#include <cstdint>
#include <string>

class Stream;

struct ZipEOCDRecord {  // the end of the central directory
  static constexpr uint32_t csm_eocdRecordSig = 0x06054B50;
  static constexpr uint32_t kSize = 22;

  uint16_t disk = 0, directoryDisk = 0;
  uint16_t recordsHere = 0, records = 0;
  uint32_t directorySize = 0, directoryOffset = 0;
  uint16_t commentLength = 0;

  bool readFromStream(Stream&);  // leaves the stream after the comment
};

struct ZipDirFileHeader {
  static constexpr uint32_t csm_dirFileHeaderSig = 0x02014B50;
  static constexpr uint32_t kSize = 46;

  uint32_t signature = 0;
  uint16_t versionMadeBy = 0, versionNeeded = 0, flags = 0, method = 0, time = 0, date = 0;
  uint32_t crc = 0, compressedSize = 0, uncompressedSize = 0;
  uint16_t nameLength = 0, extraLength = 0, commentLength = 0, disk = 0, internalAttributes = 0;
  uint32_t externalAttributes = 0, localHeaderOffset = 0;
  std::string name;

  void parse(const uint8_t* fixed);  // everything but the name; does not check the signature
  uint32_t wholeSize() const { return kSize + nameLength + extraLength + commentLength; }
  bool readFromStream(Stream&);  // leaves the stream after the record
};

struct ZipLocalFileHeader {
  static constexpr uint32_t csm_localFileHeaderSig = 0x04034B50;
  static constexpr uint32_t kSize = 30;

  uint16_t versionNeeded = 0, flags = 0, method = 0, time = 0, date = 0;
  uint32_t crc = 0, compressedSize = 0, uncompressedSize = 0;
  uint16_t nameLength = 0, extraLength = 0;
  std::string name;

  bool readFromStream(Stream&);  // leaves the stream at the entry's data
};
