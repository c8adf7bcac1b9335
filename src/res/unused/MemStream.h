#pragma once
// A stream over a fixed memory buffer; writing never goes past its end.
#include "res/streams/Stream.h"

class MemStream : public Stream {
 public:
  // An owned buffer is freed with delete[].
  MemStream(uint32_t size, uint8_t* buffer, bool canRead, bool canWrite, bool ownsBuffer);
  ~MemStream() override;

  bool hasCapability(Capability c) const override { return status != StreamClosed && m_capabilities & c; }
  uint32_t getPosition() const override { return m_position; }
  bool setPosition(uint32_t) override;
  uint32_t getSize() override { return m_size; }
  bool _read(void* buffer, uint32_t count) override;
  bool _write(const void* buffer, uint32_t count) override;
  uint8_t* getBuffer() override { return m_buffer; }

 private:
  uint32_t m_size;
  uint8_t* m_buffer;
  bool m_ownsBuffer;
  uint32_t m_capabilities;
  uint32_t m_position = 0;
};
