#pragma once
// Writes a raw deflate stream to the inner stream. Detaching it completes the stream.
#include <zlib.h>

#include <vector>

#include "res/streams/FilterStream.h"

class ZipSubWStream : public FilterStream {
 public:
  static constexpr uint32_t csm_bufferSize = 2097152;
  static constexpr uint32_t csm_streamCaps = CapWrite;

  ~ZipSubWStream() override { ZipSubWStream::detachStream(); }

  bool attachStream(Stream*) override;
  void detachStream() override;
  Stream* getStream() const override { return m_inner; }

  bool hasCapability(Capability c) const override { return csm_streamCaps & c; }
  uint32_t getPosition() const override { return m_position; }  // uncompressed bytes written so far
  bool setPosition(uint32_t) override { return false; }
  uint32_t getSize() override { return 0; }
  bool _read(void*, uint32_t) override { return status = StreamIllegalCall, false; }
  bool _write(const void* data, uint32_t count) override;

 private:
  bool deflateInput(int flush);  // until zlib produces no more output

  Stream* m_inner = nullptr;
  z_stream m_deflater{};
  std::vector<uint8_t> m_output;
  uint32_t m_position = 0;
};
