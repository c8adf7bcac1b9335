/*
 * Packs named files into an archive held in memory and turns plain structs into table files. Each
 * add() deflates or enciphers one file as asked and keeps the stored bytes; archive() then lays
 * out a header, the entries and last the index, whose offsets count from the first entry. As
 * archive() changes nothing in the writer, it can be called again after further adds.
 */
#pragma once
// Writes what the client reads: archives in our own pack format, and table files.
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>
#include <vector>

#include "res/archives/PackAggregate.h"
#include "res/archives/PackCipher.h"
#include "sandbox/data/Writing.h"

class PackWriter {
 public:
  enum Entry : uint32_t { Plain = 0, Deflated = 1, Enciphered = 2 };

  PackWriter& add(const std::string& name, std::string_view bytes, uint32_t entryFlags = Plain) {
    // Deflating has to come before enciphering, since enciphered bytes hardly shrink.
    Bytes data = entryFlags & Deflated ? writing::rawDeflate(bytes) : Bytes(bytes.begin(), bytes.end());
    if (entryFlags & Enciphered) encipher(data, EncryptData);
    m_files.push_back({name, entryFlags, static_cast<uint32_t>(bytes.size()), std::move(data)});
    return *this;
  }

  // With `enciphered`, the index and the entries' headers are enciphered too.
  std::vector<uint8_t> archive(bool enciphered = false, uint32_t version = 9) const {
    Bytes entries, index;
    for (const File& file : m_files) {
      Bytes header;
      // Four fields of four bytes: the 16 that the index adds to each entry's length. Being two
      // whole blocks, the header keeps this size when enciphered.
      writing::putEach(header, 4, 0, file.flags, file.size, 0);
      if (enciphered) encipher(header, EncryptData);
      writing::putEach(index, 4, 0, entries.size(), 16 + file.data.size(), 0, 0);
      index.insert(index.end(), file.name.c_str(), file.name.c_str() + file.name.size() + 1);
      writing::append(entries, header);
      writing::append(entries, file.data);
    }
    // Enciphering pads the index, so it must happen before index.size() goes into the archive's
    // header.
    if (enciphered) encipher(index, EncryptHeaderData);

    Bytes archive{'X', 'P', 'A', 'K'};
    writing::putEach(archive, 4, version, m_files.size(), index.size(), enciphered ? 6 : 0);
    writing::append(archive, entries);
    writing::append(archive, index);
    return archive;
  }

 private:
  using Bytes = std::vector<uint8_t>;
  struct File {
    std::string name;
    uint32_t flags, size;
    Bytes data;  // as it is stored
  };

  // Padded to whole blocks: a shorter last block couldn't be decrypted.
  static void encipher(Bytes& bytes, decltype(EncryptData) cipher) {
    PackKeys k;
    PasswordToDesKey(PackAggregate::GetDefaultPassword(), k.key1, k.key2, k.key3);
    // Rounds up to a multiple of 8: 13 bytes become 16, while 16 and 0 stay as they are.
    bytes.resize((bytes.size() + 7) & ~size_t{7});
    cipher(bytes.data(), static_cast<uint32_t>(bytes.size()), k.key1, k.key2, k.key3);
  }

  std::vector<File> m_files;
};

// The row count, then the rows.
template <class Row>
std::vector<uint8_t> tableFile(const std::vector<Row>& rows) {
  const auto count = static_cast<uint32_t>(rows.size());
  std::vector<uint8_t> file(sizeof count + rows.size() * sizeof(Row));
  std::memcpy(file.data(), &count, sizeof count);
  // The data() of an empty vector may be null, which memcpy must not get even for zero bytes.
  if (count) std::memcpy(file.data() + sizeof count, rows.data(), rows.size() * sizeof(Row));
  return file;
}
