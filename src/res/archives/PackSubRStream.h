#pragma once
// Reads an entry of our own pack format that is deflated, encrypted or both. Truncated or damaged data is
// accepted: the missing part reads as zeros and the status stays StreamIOError.
#include "res/archives/PackCipher.h"
#include "res/archives/ZipSubRStream.h"

class PackSubRStream : public ZipSubRStream {
 public:
  PackSubRStream(uint32_t entryFlags, bool wholeEntry, const PackKeys& keys)
      : ZipSubRStream(wholeEntry), m_flags(entryFlags), m_keys(keys) {}

  bool attachStream(Stream*) override;
  uint32_t fillBuffer(uint32_t count) override;
  bool _read(void* buffer, uint32_t count) override;
  uint8_t* getBuffer() override;  // null for encrypted entries
  uint8_t* detachBuffer() override;

 private:
  bool enciphered() const;
  bool deflated() const;
  bool readBlocks(uint8_t* to, uint32_t count);

  const uint32_t m_flags;
  const PackKeys& m_keys;  // owned by the archive
  uint32_t m_blockStart = 0, m_blockLength = 0;
  bool m_damaged = false;
};
