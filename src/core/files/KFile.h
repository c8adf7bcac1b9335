#pragma once
// A file on disk; see Paths.h for how names are resolved. Opening a file closes the previous one.
#include <cstddef>
#include <cstdint>
#include <cstdio>
#include <string>
#include <string_view>

#include "engine/system/SafeFiles.h"

class KFile {
 public:
  KFile() = default;
  ~KFile() { Close(); }
  KFile(const KFile&) = delete;
  KFile& operator=(const KFile&) = delete;

  bool Open(const char* name);    // for reading
  bool Create(const char* name);  // an empty file, for writing and reading
  bool Append(const char* name);
  void Close();

  size_t Read(void* buffer, size_t n);  // Read and Write return the number of bytes transferred
  size_t Write(const void* buffer, size_t n);
  // `origin` is SEEK_SET, SEEK_CUR or SEEK_END. Returns the new position, or 0xFFFFFFFF when closed.
  uint32_t Seek(int offset, int origin);
  int Tell() const;  // -1 when closed
  uint32_t Size();

 private:
  bool open(const char* name, const char* mode);

  engine::FileHandle m_file;
  uint32_t m_size = 0;  // 0: not yet measured
  uint32_t m_position = 0;
};

std::string diskPath(const std::string& name);  // where KFile looks for a name

// Writes one of the player's files (see PlayerFiles.h) atomically: if the disk is full or the program
// crashes, the old file is kept.
bool saveWhole(const std::string& name, std::string_view bytes);
bool takeSaveFailure();  // whether one has failed since the last call, so that the player can be told
