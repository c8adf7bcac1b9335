#pragma once
// The base class for reading data files. Not thread-safe. Nothing throws: an operation returns whether it
// succeeded, and `status` gives the reason for a failure.
#include <cstdint>

class Stream {
 public:
  enum Status : uint32_t {
    StreamOk,
    StreamIOError,
    StreamEOS,
    StreamIllegalCall,
    StreamClosed,
    StreamUnknownError
  };
  enum Capability : uint32_t { CapWrite = 1, CapRead = 2, CapPosition = 4 };

  Stream() = default;
  Stream(const Stream&) = delete;
  Stream& operator=(const Stream&) = delete;

  virtual bool hasCapability(Capability) const = 0;
  virtual uint32_t getPosition() const = 0;
  virtual bool setPosition(uint32_t) = 0;
  virtual uint32_t getSize() = 0;
  // For pack entries, a short read at the end also succeeds: check getSize first.
  virtual bool _read(void* buffer, uint32_t count) = 0;
  virtual bool _write(const void* buffer, uint32_t count) = 0;
  virtual ~Stream() = default;
  virtual void close() {}
  virtual uint8_t* getBuffer() { return nullptr; }     // all bytes, if they are in memory
  virtual uint8_t* detachBuffer() { return nullptr; }  // the same, but the caller must delete[] it

  static const char* getStatusString(uint32_t status);

  Status status = StreamClosed;
};
