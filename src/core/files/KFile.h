#pragma once
// A file on disk, named as Paths.h tells. One at a time: opening closes what was open.
#include <cstddef>
#include <cstdint>
#include <cstdio>
#include <string>
#include <string_view>

class KFile {
 public:
  KFile() = default;
  ~KFile() { Close(); }
  KFile(const KFile&) = delete;
  KFile& operator=(const KFile&) = delete;

  bool Open(const char* name);    // to read
  bool Create(const char* name);  // empty, to write and read
  bool Append(const char* name);
  void Close();

  size_t Read(void* buffer, size_t n);  // both answer how many bytes were done
  size_t Write(const void* buffer, size_t n);
  // From SEEK_SET, SEEK_CUR or SEEK_END; the new position, 0xFFFFFFFF when closed.
  uint32_t Seek(int offset, int origin);
  int Tell() const;  // -1 when closed
  uint32_t Size();

 private:
  bool open(const char* name, const char* mode);

  std::FILE* m_file = nullptr;
  uint32_t m_size = 0;  // 0: not yet measured
  uint32_t m_position = 0;
};

std::string diskPath(const std::string& name);  // where KFile looks for a name

// The whole file or none of it: when the disk is full or the program dies, the old file stays.
bool saveWhole(const std::string& name, std::string_view bytes);
