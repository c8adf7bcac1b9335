/*
 * Moves bytes between the caller and a fixed buffer, from one position that reads and writes
 * share. That position never passes the size, so the count of bytes left can't wrap, and a
 * transfer that doesn't fit moves what it can and returns false.
 */
#include "res/unused/MemStream.h"

#include <algorithm>

MemStream::MemStream(uint32_t size, uint8_t* buffer, bool canRead, bool canWrite, bool ownsBuffer)
    : m_size(size),
      m_buffer(buffer),
      m_ownsBuffer(ownsBuffer),
      m_capabilities(CapPosition | (canRead ? uint32_t{CapRead} : 0) | (canWrite ? uint32_t{CapWrite} : 0)) {
  status = StreamOk;
}

MemStream::~MemStream() {
  if (m_ownsBuffer) delete[] m_buffer;
  status = StreamClosed;
}

// With a size of 10, position 10 gives StreamEOS but returns true; 12 stops at 10, gives
// StreamUnknownError and returns false.
bool MemStream::setPosition(uint32_t position) {
  m_position = std::min(position, m_size);
  status = position > m_size ? StreamUnknownError : position == m_size ? StreamEOS : StreamOk;
  return position <= m_size;
}

bool MemStream::_read(void* buffer, uint32_t count) {
  if (!count) return true;
  if (!hasCapability(CapRead)) return status = StreamIllegalCall, false;
  const uint32_t taken = std::min(count, m_size - m_position);
  std::copy_n(m_buffer + m_position, taken, static_cast<uint8_t*>(buffer));
  m_position += taken;
  status = taken < count ? StreamEOS : StreamOk;
  return taken == count;
}

bool MemStream::_write(const void* buffer, uint32_t count) {
  if (!count) return true;
  if (!hasCapability(CapWrite)) return status = StreamIllegalCall, false;
  const uint32_t taken = std::min(count, m_size - m_position);
  std::copy_n(static_cast<const uint8_t*>(buffer), taken, m_buffer + m_position);
  m_position += taken;
  // Unlike a read, a write that exactly reaches the end already sets StreamEOS, though it returns
  // true.
  status = m_position == m_size ? StreamEOS : StreamOk;
  return taken == count;
}
