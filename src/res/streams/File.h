#pragma once
// A file on the device. A relative path is searched in the storage folder (in any letter case), then in the
// engine's search paths, and for reading also in the packaged files and the packs.
#include <cstdint>
#include <string>
#include <vector>

#include "engine/system/SafeFiles.h"

class File {
 public:
  enum Status : uint32_t { Ok, IOError, EOS, IllegalCall, Closed };  // numbered as Stream::Status
  enum AccessMode { ModeRead, ModeWrite, ModeReadWrite, ModeAppend };
  enum Capability : uint32_t { CapRead = 1, CapWrite = 2 };

  Status open(const std::string& path, int mode, int flag = 0);  // the flag is ignored
  void close();

  Status read(void* buffer, uint32_t count, uint32_t* done = nullptr);
  Status write(const void* buffer, uint32_t count, uint32_t* done = nullptr);
  Status flush();
  Status setPosition(int64_t position, bool absolute = true);
  uint32_t getPosition() const;
  uint32_t getSize() const;

  Status getStatus() const { return m_status; }
  Status setStatus(Status status) { return m_status = status; }
  Status setStatus() const { return m_status; }
  bool hasCapability(Capability c) const { return m_capabilities & c; }

 private:
  enum class Last { Neither, Read, Write };
  bool switchTo(Last);  // stdio requires a seek between reading and writing

  engine::FileHandle m_handle;
  std::vector<uint8_t> m_copy;  // contents that the engine supplied
  bool m_hasCopy = false;
  uint32_t m_copyPosition = 0;
  Status m_status = Closed;
  uint32_t m_capabilities = 0;
  Last m_last = Last::Neither;
};
