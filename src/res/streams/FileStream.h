#pragma once
// A buffered file stream. The buffer always holds part of one block, and blocks begin at multiples of the
// buffer size. A write that reaches the last byte of a block is flushed at once.
#include <string>
#include <vector>

#include "res/streams/File.h"
#include "res/streams/Stream.h"

class FileStream : public Stream {
 public:
  enum AccessMode { ModeRead, ModeWrite, ModeReadWrite, ModeAppend };

  FileStream() = default;
  FileStream(const std::string& path, int mode, uint32_t bufferSize) { open(path, mode, bufferSize); }
  ~FileStream() override;

  bool open(const std::string& path, int mode, uint32_t bufferSize);  // size 0: unbuffered
  void close() override;
  bool flush();
  void setBuf(uint8_t* buffer, uint32_t size);  // the caller keeps ownership
  bool fillBuffer(uint32_t position);
  void clearBuffer();  // discards unwritten data
  void init();
  void setStatus();

  struct Block {
    uint32_t first, last;
  };
  uint32_t calcBlockHead(uint32_t position) const { return position - position % m_bufferSize; }
  Block calcBlockBounds(uint32_t position) const;

  bool hasCapability(Capability c) const override { return m_capabilities & c; }
  uint32_t getPosition() const override;
  bool setPosition(uint32_t) override;
  uint32_t getSize() override;
  bool _read(void* buffer, uint32_t count) override;
  bool _write(const void* buffer, uint32_t count) override;

 private:
  static constexpr int64_t kEmpty = -1;
  bool holdsBytes() const { return m_startPos != kEmpty; }
  bool readDirectly(uint8_t* to, uint32_t count, bool gotSome);

  File m_file;
  uint32_t m_capabilities = 0;
  std::vector<uint8_t> m_own;
  uint8_t* m_buffer = nullptr;
  uint32_t m_bufferSize = 0;
  int64_t m_startPos = kEmpty;  // of the first byte held
  uint32_t m_curPos = 0;        // at most one past the last byte held
  uint32_t m_endPos = 0;        // of the last byte held
  bool m_dirty = false;
  bool m_atEnd = false;  // the last read reached the end of the file
};
