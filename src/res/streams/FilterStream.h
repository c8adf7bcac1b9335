#pragma once
// Streams that wrap another stream. They neither own nor close it.
#include "res/streams/Stream.h"

class FilterStream : public Stream {
 public:
  bool hasCapability(Capability c) const override;
  uint32_t getPosition() const override;
  bool setPosition(uint32_t) override;
  uint32_t getSize() override;
  bool _read(void* buffer, uint32_t count) override;
  bool _write(const void*, uint32_t) override { return false; }

  virtual bool attachStream(Stream*) = 0;
  virtual void detachStream() = 0;
  virtual Stream* getStream() const = 0;
};

// A view of a range of another stream. It preserves the other stream's position, so several views can be read
// alternately.
class ResizeFilterStream : public FilterStream {
 public:
  ~ResizeFilterStream() override { ResizeFilterStream::detachStream(); }

  bool setStreamOffset(uint32_t offset, uint32_t size);  // false if the range is not completely inside

  bool attachStream(Stream*) override;
  void detachStream() override;
  Stream* getStream() const override { return m_inner; }
  bool hasCapability(Capability c) const override { return m_inner && m_inner->hasCapability(c); }
  uint32_t getPosition() const override { return m_position; }
  bool setPosition(uint32_t) override;  // also false at the end of the range
  uint32_t getSize() override { return m_size; }
  bool _read(void* buffer, uint32_t count) override;  // a short read at the end still succeeds
  uint8_t* getBuffer() override;

 private:
  Stream* m_inner = nullptr;
  uint32_t m_offset = 0, m_size = 0, m_position = 0;
};
