#pragma once
// Reads a data file for the older runtime, from an older pack or from a loose file. Not thread-safe.
#include <cstddef>
#include <cstdint>

#include "core/files/KFile.h"
#include "core/packs/XPackElemFileRef.h"

class KPakFile {
 public:
  KPakFile() = default;

  bool Open(const char* name, int kind = 0);  // for `kind`, see KPakList::pGetFilePath
  void Close();
  size_t Read(void* buffer, size_t length);  // the bytes read
  uint32_t Size();
  int Tell() const;                       // -1 when closed
  uint32_t Seek(int offset, int whence);  // SEEK_SET, SEEK_CUR, SEEK_END; the new position
  bool IsFileInPak() const { return m_element.pack >= 0; }
  bool Save(const char*) { return false; }  // data files are never written

 private:
  bool openElement(const char* name, int kind);

  KFile m_file;
  XPackElemFileRef m_element;
};

void g_SetPakFileMode(int mode);  // 0: loose files first; otherwise packs first (the default)
