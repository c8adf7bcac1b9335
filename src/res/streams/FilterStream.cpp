/*
 * Forwards stream calls to a wrapped stream and builds on that a window of its bytes with a
 * position of its own. Attaching opens the window over the whole inner stream, setStreamOffset
 * narrows it, and _read moves the inner stream to the window's position, reads, and moves it back.
 */
#include "res/streams/FilterStream.h"

#include <algorithm>

bool FilterStream::hasCapability(Capability c) const { return getStream() && getStream()->hasCapability(c); }
uint32_t FilterStream::getPosition() const { return getStream() ? getStream()->getPosition() : 0; }
bool FilterStream::setPosition(uint32_t p) { return getStream() && getStream()->setPosition(p); }
uint32_t FilterStream::getSize() { return getStream() ? getStream()->getSize() : 0; }

bool FilterStream::_read(void* buffer, uint32_t count) {
  if (!getStream()) return false;
  const bool read = getStream()->_read(buffer, count);
  status = getStream()->status;
  return read;
}

bool ResizeFilterStream::attachStream(Stream* inner) {
  m_inner = inner;
  m_offset = m_position = 0;
  m_size = inner->getSize();
  status = StreamEOS;
  return true;
}

void ResizeFilterStream::detachStream() {
  m_inner = nullptr;
  m_offset = m_position = 0;
  status = StreamClosed;
}

bool ResizeFilterStream::setStreamOffset(uint32_t offset, uint32_t size) {
  const uint32_t whole = m_inner ? m_inner->getSize() : 0;
  // Checking the offset first keeps the subtraction from wrapping. Of 100 bytes, offset 90 admits
  // size 10 but not 11; offset 100 fails even with size 0.
  if (offset >= whole || size > whole - offset) return false;
  m_offset = offset;
  m_size = size;
  m_position = 0;
  status = size ? StreamOk : StreamEOS;
  return true;
}

bool ResizeFilterStream::setPosition(uint32_t position) {
  if (!m_inner) return false;
  m_position = std::min(position, m_size);
  return position < m_size;
}

uint8_t* ResizeFilterStream::getBuffer() {
  uint8_t* whole = m_inner ? m_inner->getBuffer() : nullptr;
  return whole ? whole + m_offset : nullptr;
}

bool ResizeFilterStream::_read(void* buffer, uint32_t count) {
  if (!count) return true;
  if (status == StreamClosed) return false;
  const uint32_t before = m_inner->getPosition();
  if (!m_inner->setPosition(m_offset + m_position)) return false;
  // m_position never exceeds m_size, so this can't wrap: with size 10 and position 8, a request
  // for 5 becomes 2.
  count = std::min(count, m_size - m_position);
  if (!count) {
    m_inner->setPosition(before);
    return status = StreamEOS, false;
  }
  const bool read = m_inner->_read(buffer, count);
  status = m_inner->status;
  m_position += count;
  m_inner->setPosition(before);
  return read;
}
