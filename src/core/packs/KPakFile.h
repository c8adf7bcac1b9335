#pragma once
// How the older runtime reads any data file: an element of an older pack or a loose file, whichever is there.
// One thread at a time.
#include <cstddef>
#include <cstdint>

#include "core/files/KFile.h"
#include "core/packs/XPackElemFileRef.h"

class KPakFile {
 public:
  KPakFile() = default;

  bool Open(const char* name, int kind = 0);  // `kind` as of KPakList::pGetFilePath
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

void g_SetPakFileMode(int mode);  // 0: loose files first; else packs first, as at the start
