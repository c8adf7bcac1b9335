#pragma once
// Reads a raw deflate stream that begins where the inner stream stands. Whole entries are unpacked at once
// when the inner stream is attached and then read from memory; otherwise unpacking goes along with reading.
#include <zlib.h>

#include <memory>
#include <vector>

#include "res/streams/FilterStream.h"

class ZipSubRStream : public FilterStream {
 public:
  static constexpr uint32_t csm_inputBufferSize = 4096;
  static constexpr uint32_t csm_streamCaps = CapRead | CapPosition;
  // No data file is near this size. An entry that claims more is refused before memory is asked for.
  static constexpr uint32_t kLargestEntry = 256u << 20;

  explicit ZipSubRStream(bool wholeEntry) : m_whole(wholeEntry) {}
  ~ZipSubRStream() override { ZipSubRStream::detachStream(); }

  void setUncompressedSize(uint32_t size) { m_size = size; }  // before attaching

  // How much the entry takes packed, if known: small ones are then read without what follows them.
  void setPackedSize(uint32_t size) { m_firstBlock = (size + 7) & ~7u; }  // whole cipher blocks

  bool attachStream(Stream*) override;
  void detachStream() override;
  Stream* getStream() const override { return m_inner; }
  virtual uint32_t fillBuffer(uint32_t count);  // the next bytes of the inner stream into the input block

  bool hasCapability(Capability c) const override { return csm_streamCaps & c; }
  uint32_t getPosition() const override { return m_position; }
  bool setPosition(uint32_t) override;
  uint32_t getSize() override { return m_size; }
  bool _read(void* buffer, uint32_t count) override;
  uint8_t* getBuffer() override { return m_entry.get(); }
  uint8_t* detachBuffer() override;

 protected:
  void begin(Stream* inner);
  bool plausible() const;            // could the rest of the inner stream hold this entry?
  void startInflating();             // for reading along
  bool inflateWhole(uint32_t room);  // what couldn't be unpacked is zero
  void dropInput() { m_input = std::vector<uint8_t>(); }  // with its memory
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
  uint32_t m_readOffset = 0;  // of what comes next
  uint32_t m_position = 0;    // in the unpacked data

 private:
  uint32_t inflateInto(z_stream&, uint8_t* to, uint32_t count);

  z_stream m_inflater{};
  bool m_inflating = false;
};
