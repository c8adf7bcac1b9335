#pragma once
// Reads a raw deflate stream from the inner stream's current position. Whole entries are unpacked at once
// when the inner stream is attached and then read from memory; otherwise data is unpacked as it is read.
#include <zlib.h>

#include <memory>
#include <vector>

#include "res/streams/FilterStream.h"

class ZipSubRStream : public FilterStream {
 public:
  static constexpr uint32_t csm_inputBufferSize = 4096;
  static constexpr uint32_t csm_streamCaps = CapRead | CapPosition;
  // Far larger than any data file. An entry that claims more is rejected before memory is allocated.
  static constexpr uint32_t kLargestEntry = 256u << 20;

  explicit ZipSubRStream(bool wholeEntry) : m_whole(wholeEntry) {}
  ~ZipSubRStream() override { ZipSubRStream::detachStream(); }

  void setUncompressedSize(uint32_t size) { m_size = size; }  // before attaching

  // The entry's packed size, if known. It avoids reading past the end of small entries.
  void setPackedSize(uint32_t size) { m_firstBlock = (size + 7) & ~7u; }  // whole cipher blocks

  bool attachStream(Stream*) override;
  void detachStream() override;
  Stream* getStream() const override { return m_inner; }
  virtual uint32_t fillBuffer(uint32_t count);  // reads the inner stream's next bytes into the input block

  bool hasCapability(Capability c) const override { return csm_streamCaps & c; }
  uint32_t getPosition() const override { return m_position; }
  bool setPosition(uint32_t) override;
  uint32_t getSize() override { return m_size; }
  bool _read(void* buffer, uint32_t count) override;
  uint8_t* getBuffer() override { return m_entry.get(); }
  uint8_t* detachBuffer() override;

 protected:
  void begin(Stream* inner);
  bool plausible() const;                // could the rest of the inner stream hold this entry?
  void startInflating();                 // for streaming reads
  bool inflateWhole(uint32_t capacity);  // zero-fills what can't be unpacked
  void dropInput() { m_input = std::vector<uint8_t>(); }  // also frees its memory
  bool inflateSome(uint8_t* to, uint32_t count);
  bool readEntry(void* buffer, uint32_t count);

  const bool m_whole;
  Stream* m_inner = nullptr;
  uint32_t m_size = 0;
  uint32_t m_firstBlock = csm_inputBufferSize;
  std::vector<uint8_t> m_input;
  std::unique_ptr<uint8_t[]> m_entry;
  uint32_t m_innerSize = 0;
  uint32_t m_start = 0;       // of the data in the inner stream
  uint32_t m_readOffset = 0;  // of the next input
  uint32_t m_position = 0;    // in the unpacked data

 private:
  uint32_t inflateInto(z_stream&, uint8_t* to, uint32_t count);

  z_stream m_inflater{};
  bool m_inflating = false;
};
