#pragma once
// Reads an entry of our own pack format that is deflated, enciphered or both. Cut or damaged data doesn't
// refuse it: what is missing reads as zeros and the status stays StreamIOError.
#include "res/archives/PackCipher.h"
#include "res/archives/ZipSubRStream.h"

class PackSubRStream : public ZipSubRStream {
 public:
  PackSubRStream(uint32_t entryFlags, bool wholeEntry, const PackKeys& keys)
      : ZipSubRStream(wholeEntry), m_flags(entryFlags), m_keys(keys) {}

  bool attachStream(Stream*) override;
  uint32_t fillBuffer(uint32_t count) override;
  bool _read(void* buffer, uint32_t count) override;
  uint8_t* getBuffer() override;  // null for what was enciphered
  uint8_t* detachBuffer() override;

 private:
  bool enciphered() const;
  bool deflated() const;
  bool readBlocks(uint8_t* to, uint32_t count);

  const uint32_t m_flags;
  const PackKeys& m_keys;  // the archive's
  uint32_t m_blockStart = 0, m_blockLength = 0;
  bool m_damaged = false;
};
