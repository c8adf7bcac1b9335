/*
 * Collects an archive in two byte vectors: add() appends an entry's local header and data to one
 * and its directory record to the other, and archive() joins them and adds the end record. A
 * directory record holds the offset of its entry, so it is written before the entry itself is
 * appended. archive() works on a copy, and more entries may be added after it.
 */
#pragma once
// Writes ZIP archives. All entries have the same date, so that the output is reproducible.
#include <zlib.h>

#include <string>
#include <string_view>
#include <vector>

#include "res/archives/ZipRecords.h"
#include "sandbox/data/Writing.h"

class ZipWriter {
 public:
  ZipWriter& add(const std::string& name, std::string_view bytes, bool deflated) {
    // A ZIP date is the years since 1980, then four bits of month and five of day: month 1 and day
    // 1 give 0x21.
    constexpr int kVersion = 20, kFirstOfJanuary1980 = 0x21;
    const Bytes data = deflated ? writing::rawDeflate(bytes) : Bytes(bytes.begin(), bytes.end());
    Bytes about;  // the fields shared by the local header and the directory
    writing::putEach(about, 2, kVersion, 0, deflated ? Z_DEFLATED : 0, 0, kFirstOfJanuary1980);
    // The checksum is that of the unpacked bytes, even if the entry is deflated.
    writing::putEach(about, 4, crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()),
                     data.size(), bytes.size());
    writing::putEach(about, 2, name.size(), 0);

    writing::put(m_directory, ZipDirFileHeader::csm_dirFileHeaderSig, 4);
    writing::put(m_directory, kVersion, 2);
    writing::append(m_directory, about);
    writing::putEach(m_directory, 2, 0, 0, 0);
    writing::putEach(m_directory, 4, 0, m_entries.size());
    writing::append(m_directory, name);

    writing::put(m_entries, ZipLocalFileHeader::csm_localFileHeaderSig, 4);
    writing::append(m_entries, about);
    writing::append(m_entries, name);
    writing::append(m_entries, data);
    ++m_count;
    return *this;
  }

  std::vector<uint8_t> archive() const {
    Bytes archive = m_entries;
    writing::append(archive, m_directory);
    writing::putEach(archive, 4, ZipEOCDRecord::csm_eocdRecordSig, 0);
    writing::putEach(archive, 2, m_count, m_count);
    writing::putEach(archive, 4, m_directory.size(), m_entries.size());
    writing::put(archive, 0, 2);
    return archive;
  }

 private:
  using Bytes = std::vector<uint8_t>;
  Bytes m_entries, m_directory;
  int m_count = 0;
};
