#pragma once
// A file mapped into memory, read only. All streams over one path share one mapping, on any thread.
#include <string>

#include "res/streams/Stream.h"

class MemMapFileStream : public Stream {
 public:
  MemMapFileStream() = default;
  explicit MemMapFileStream(const std::string& path, int flag = 0) { open(path, flag); }
  ~MemMapFileStream() override { MemMapFileStream::close(); }

  bool open(const std::string& path, int flag = 0);  // the flag is ignored
  void close() override;

  bool hasCapability(Capability c) const override { return c == CapRead || c == CapPosition; }
  uint32_t getPosition() const override { return m_position; }
  bool setPosition(uint32_t) override;
  uint32_t getSize() override;
  bool _read(void* buffer, uint32_t count) override;
  bool _write(const void*, uint32_t) override { return status = StreamIllegalCall, false; }
  uint8_t* getBuffer() override;

 private:
  struct Mapping* m_mapping = nullptr;
  uint32_t m_position = 0;
};
