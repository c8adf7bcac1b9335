#pragma once
// Writes what the client reads: archives in our own pack format, and table files.
#include <zlib.h>

#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>
#include <vector>

#include "res/PackAggregate.h"
#include "res/PackCipher.h"

class PackWriter {
 public:
  enum Entry : uint32_t { Plain = 0, Deflated = 1, Enciphered = 2 };

  PackWriter& add(const std::string& name, std::string_view bytes, uint32_t entryFlags = Plain) {
    Bytes data = entryFlags & Deflated ? rawDeflate(bytes) : Bytes(bytes.begin(), bytes.end());
    if (entryFlags & Enciphered) encipher(data, EncryptData);
    m_files.push_back({name, entryFlags, static_cast<uint32_t>(bytes.size()), std::move(data)});
    return *this;
  }

  // With `enciphered`, the index and the entries' headers are enciphered too.
  std::vector<uint8_t> archive(bool enciphered = false, uint32_t version = 9) const {
    Bytes entries, index;
    for (const File& file : m_files) {
      Bytes header;
      put(header, {0, file.flags, file.size, 0});
      if (enciphered) encipher(header, EncryptData);
      put(index,
          {0, static_cast<uint32_t>(entries.size()), static_cast<uint32_t>(16 + file.data.size()), 0, 0});
      index.insert(index.end(), file.name.c_str(), file.name.c_str() + file.name.size() + 1);
      entries.insert(entries.end(), header.begin(), header.end());
      entries.insert(entries.end(), file.data.begin(), file.data.end());
    }
    if (enciphered) encipher(index, EncryptHeaderData);

    Bytes archive{'X', 'P', 'A', 'K'};
    put(archive, {version, static_cast<uint32_t>(m_files.size()), static_cast<uint32_t>(index.size()),
                  enciphered ? 6u : 0u});
    archive.insert(archive.end(), entries.begin(), entries.end());
    archive.insert(archive.end(), index.begin(), index.end());
    return archive;
  }

 private:
  using Bytes = std::vector<uint8_t>;
  struct File {
    std::string name;
    uint32_t flags, size;
    Bytes data;  // as it is stored
  };

  static void put(Bytes& to, std::initializer_list<uint32_t> words) {
    for (uint32_t word : words)
      for (int i = 0; i < 4; ++i) to.push_back(static_cast<uint8_t>(word >> i * 8));
  }

  static Bytes rawDeflate(std::string_view bytes) {
    z_stream z{};
    deflateInit2(&z, Z_BEST_COMPRESSION, Z_DEFLATED, -15, 9, Z_DEFAULT_STRATEGY);
    Bytes out(deflateBound(&z, bytes.size()));
    z.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    z.avail_in = static_cast<uInt>(bytes.size());
    z.next_out = out.data();
    z.avail_out = static_cast<uInt>(out.size());
    deflate(&z, Z_FINISH);
    out.resize(z.total_out);
    deflateEnd(&z);
    return out;
  }

  // Filled up to whole blocks: a shorter last one couldn't be restored.
  static void encipher(Bytes& bytes, decltype(EncryptData) cipher) {
    PackKeys k;
    PasswordToDesKey(PackAggregate::GetDefaultPassword(), k.key1, k.key2, k.key3);
    bytes.resize((bytes.size() + 7) & ~size_t{7});
    cipher(bytes.data(), static_cast<uint32_t>(bytes.size()), k.key1, k.key2, k.key3);
  }

  std::vector<File> m_files;
};

// The rows' count and the rows.
template <class Row>
std::vector<uint8_t> tableFile(const std::vector<Row>& rows) {
  const auto count = static_cast<uint32_t>(rows.size());
  std::vector<uint8_t> file(sizeof count + rows.size() * sizeof(Row));
  std::memcpy(file.data(), &count, sizeof count);
  if (count) std::memcpy(file.data() + sizeof count, rows.data(), rows.size() * sizeof(Row));
  return file;
}
