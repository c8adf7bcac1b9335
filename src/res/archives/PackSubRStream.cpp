/*
 * Adds decryption and tolerance of damage to the inflating stream. The base class fetches its
 * packed input through the virtual fillBuffer, so decrypting there is enough for the inflater to
 * see plain deflate data. Entries that aren't deflated bypass the inflater: they are copied whole
 * when attached, or read block by block.
 */
#include "res/archives/PackSubRStream.h"

#include <algorithm>

#include "res/archives/PackAggregate.h"

bool PackSubRStream::enciphered() const { return m_flags & PackAggregate::kEntryEnciphered; }
bool PackSubRStream::deflated() const { return m_flags & PackAggregate::kEntryDeflated; }

bool PackSubRStream::attachStream(Stream* inner) {
  detachStream();
  begin(inner);
  m_blockStart = m_blockLength = 0;
  m_damaged = false;
  if (!m_whole) {
    if (deflated()) startInflating();
    return status == StreamOk;
  }
  if (!plausible()) return status = StreamIOError, false;

  // Decryption needs whole blocks, so the size is rounded up to a multiple of 8: 13 becomes 16.
  const uint32_t capacity = enciphered() ? (m_size + 7) & ~7u : m_size;
  if (deflated()) {
    m_damaged = !inflateWhole(capacity);
  } else {
    const uint32_t got = fillBuffer(capacity);
    // make_unique clears the array, so bytes that the file lacks stay zero.
    m_entry = std::make_unique<uint8_t[]>(capacity);
    std::copy_n(m_input.data(), got, m_entry.get());
    m_damaged = got < m_size;
    dropInput();
  }
  status = m_damaged ? StreamIOError : StreamOk;
  return true;
}

uint32_t PackSubRStream::fillBuffer(uint32_t count) {
  count = ZipSubRStream::fillBuffer(count);
  if (enciphered()) DecryptData(m_input.data(), count, m_keys.key1, m_keys.key2, m_keys.key3);
  return m_blockLength = count;
}

bool PackSubRStream::_read(void* buffer, uint32_t count) {
  if (!m_entry && !deflated()) return readBlocks(static_cast<uint8_t*>(buffer), count);
  const bool read = ZipSubRStream::_read(buffer, count);
  // The base class sets the status anew on each read, which would hide the damage found when
  // attaching.
  if (m_damaged && status != StreamClosed) status = StreamIOError;
  return read;
}

bool PackSubRStream::readBlocks(uint8_t* to, uint32_t count) {
  if (!count) return true;
  if (status == StreamClosed) return false;
  while (count) {
    if (m_position >= m_blockStart + m_blockLength) {
      m_blockStart = m_position;
      fillBuffer(csm_inputBufferSize);
    }
    const uint32_t taken = std::min({count, m_blockStart + m_blockLength - m_position, m_size - m_position});
    if (!taken) return true;
    std::copy_n(m_input.data() + (m_position - m_blockStart), taken, to);
    m_position += taken, to += taken, count -= taken;
    // A read that ends exactly at the entry's end succeeds. One that crosses it delivers the
    // remaining bytes and returns false.
    if (m_position == m_size) return !count;
  }
  return true;
}

uint8_t* PackSubRStream::getBuffer() { return enciphered() ? nullptr : ZipSubRStream::getBuffer(); }
uint8_t* PackSubRStream::detachBuffer() { return enciphered() ? nullptr : ZipSubRStream::detachBuffer(); }
