#pragma once
// What every data file is read through. One thread at a time uses a stream. Nothing throws: an operation
// answers whether it worked, `status` says why not.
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
  // Entries of packs also succeed when their end cuts a read short: compare with getSize first.
  virtual bool _read(void* buffer, uint32_t count) = 0;
  virtual bool _write(const void* buffer, uint32_t count) = 0;
  virtual ~Stream() = default;
  virtual void close() {}
  virtual uint8_t* getBuffer() { return nullptr; }     // all bytes, if they are in memory
  virtual uint8_t* detachBuffer() { return nullptr; }  // the same to keep, and to end with delete[]

  static const char* getStatusString(uint32_t status);

  Status status = StreamClosed;
};
