#pragma once
// Writes what the client reads: archives in our own pack format, and table files. Knows nothing of tests.
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>
#include <vector>

class PackWriter {
 public:
  enum Entry : uint32_t { Plain = 0, Deflated = 1, Enciphered = 2 };

  PackWriter& add(const std::string& name, std::string_view bytes, uint32_t entryFlags = Plain);

  // With `enciphered`, the index and the entries' headers are enciphered too.
  std::vector<uint8_t> archive(bool enciphered = false, uint32_t version = 9) const;

 private:
  struct File {
    std::string name;
    uint32_t flags, size;
    std::vector<uint8_t> data;  // as it is stored
  };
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
