/*
 * Buffers reads and writes on a File, one block at a time. The buffer holds the file's bytes from
 * m_startPos to m_endPos, with m_curPos as the stream's position; when it is empty, the file's own
 * position counts. Changed bytes are marked dirty and must pass through flush before the buffer is
 * cleared or refilled. Transfers that reach the end of a block bypass the buffer once the held
 * bytes are dealt with.
 */
#include "res/streams/FileStream.h"

#include <algorithm>

FileStream::~FileStream() { FileStream::close(); }

bool FileStream::open(const std::string& path, int mode, uint32_t bufferSize) {
  close();
  // A buffer of the requested size is reused; size 0 makes the stream unbuffered.
  if (bufferSize && (!m_buffer || bufferSize != m_bufferSize)) {
    m_own.assign(bufferSize, 0);
    m_buffer = m_own.data();
  }
  m_bufferSize = bufferSize;
  clearBuffer();

  constexpr uint32_t kCapabilities[] = {CapRead | CapPosition, CapWrite | CapPosition,
                                        CapRead | CapWrite | CapPosition, CapWrite | CapPosition};
  const bool opened = m_file.open(path, mode) == File::Ok;
  // File can open with an unknown mode, so the range check also protects the array index.
  m_capabilities = opened && mode >= 0 && mode < 4 ? kCapabilities[mode] : 0;
  setStatus();
  return opened;
}

void FileStream::close() {
  if (status == StreamClosed) return;
  // Must come before the file closes, or dirty bytes would be lost. Its result is not reported.
  flush();
  m_file.close();
  init();
}

void FileStream::init() {
  status = StreamClosed;
  m_capabilities = 0;
  clearBuffer();
}

void FileStream::clearBuffer() {
  m_startPos = kEmpty;
  m_curPos = m_endPos = 0;
  m_dirty = m_atEnd = false;
}

void FileStream::setStatus() { status = static_cast<Status>(m_file.getStatus()); }

FileStream::Block FileStream::calcBlockBounds(uint32_t position) const {
  const uint32_t head = calcBlockHead(position);
  return {head, head + m_bufferSize - 1};
}

bool FileStream::flush() {
  if (!m_dirty) return true;
  const auto start = static_cast<uint32_t>(m_startPos);
  // After a read the file stands behind the held bytes, so it has to go back before they are
  // rewritten.
  if (m_file.getPosition() != start && m_file.setPosition(start) != File::Ok) return setStatus(), false;
  // A byte sits at its file position modulo the buffer size: with 1024 bytes, positions 1500 to
  // 1599 are written from offset 476.
  const File::Status written = m_file.write(m_buffer + start % m_bufferSize, m_endPos - start + 1);
  status = static_cast<Status>(written);
  if (written == File::EOS) m_atEnd = true;
  if (written != File::Ok && written != File::EOS) return false;
  // Stays dirty on failure, so the bytes are kept for another attempt.
  m_dirty = false;
  return true;
}

void FileStream::setBuf(uint8_t* buffer, uint32_t size) {
  // Taken before the buffer is dropped: the file may be ahead of what the caller has consumed and
  // is moved back to this position.
  const uint32_t position = getPosition();
  flush();
  if (holdsBytes()) m_file.setPosition(position);
  clearBuffer();
  m_own = std::vector<uint8_t>();
  // Only the pointer is kept, so the caller's buffer must outlive its use here.
  m_buffer = buffer;
  m_bufferSize = buffer ? size : 0;
}

bool FileStream::fillBuffer(uint32_t position) {
  if (!m_bufferSize) return false;
  // Discards the held bytes, so the caller must have flushed them.
  clearBuffer();
  if (m_file.getPosition() != position && m_file.setPosition(position) != File::Ok) return setStatus(), false;
  // Reads up to the end of the block, not a full buffer: for a block from 1024 to 2047, position
  // 1500 asks for 548 bytes.
  const uint32_t wanted = calcBlockBounds(position).last - position + 1;
  uint32_t got = 0;
  const File::Status read = m_file.read(m_buffer + position % m_bufferSize, wanted, &got);
  status = static_cast<Status>(read);
  if (!got) return false;
  status = StreamOk;
  m_startPos = m_curPos = position;
  m_endPos = position + got - 1;
  // A short read means the file ended, which spares the next read a futile attempt.
  m_atEnd = got < wanted;
  return true;
}

uint32_t FileStream::getPosition() const { return holdsBytes() ? m_curPos : m_file.getPosition(); }

bool FileStream::setPosition(uint32_t position) {
  // Within the held bytes only the cursor moves, and dirty data can wait.
  if (holdsBytes() && position >= m_startPos && position <= m_endPos) {
    m_curPos = position;
    status = StreamOk;
    return true;
  }
  if (!flush()) return false;
  clearBuffer();
  m_file.setPosition(position);
  setStatus();
  m_atEnd = status == StreamEOS;
  return status == StreamOk || status == StreamEOS;
}

uint32_t FileStream::getSize() {
  const uint32_t size = m_file.getSize();
  // Dirty bytes may reach past the file's end: with 100 bytes on disk and m_endPos at 149, the
  // size is 150.
  return m_dirty ? std::max(size, m_endPos + 1) : size;
}

bool FileStream::readDirectly(uint8_t* to, uint32_t count, bool gotSome) {
  clearBuffer();
  uint32_t got = 0;
  const File::Status read = m_file.read(to, count, &got);
  status = static_cast<Status>(read);
  m_atEnd = got < count;
  // If earlier bytes were already delivered, reaching the end is no error in the status, yet the
  // result is still false because the request wasn't filled.
  if (read == File::EOS && gotSome) status = StreamOk;
  return got == count;
}

bool FileStream::_read(void* buffer, uint32_t count) {
  if (!hasCapability(CapRead)) return status = StreamIllegalCall, false;
  // After EOS or an error, reads fail until the status is reset, for example by setPosition. A
  // request for zero bytes also returns false.
  if (!count || status != StreamOk) return false;
  if (!m_bufferSize) return m_file.read(buffer, count) == File::Ok;

  auto* to = static_cast<uint8_t*>(buffer);
  uint32_t left = count;
  const auto takeHeld = [&] {
    const uint32_t taken = std::min(left, m_endPos + 1 - m_curPos);
    std::copy_n(m_buffer + m_curPos % m_bufferSize, taken, to);
    m_curPos += taken, to += taken, left -= taken;
  };
  if (holdsBytes()) {
    takeHeld();
    if (!left) return true;
    // clearBuffer resets this flag, but the check below still needs it.
    const bool atEnd = m_atEnd;
    if (!flush()) return false;
    clearBuffer();
    m_atEnd = atEnd;
  }
  if (m_atEnd) return status = StreamEOS, false;

  const uint32_t position = m_file.getPosition();
  // In a block ending at 2047, position 1500 has 548 bytes left; a request for 548 or more would
  // use up the buffer at once, so it goes straight to the destination.
  if (left > calcBlockBounds(position).last - position) return readDirectly(to, left, left < count);
  if (!fillBuffer(position)) return false;
  takeHeld();
  return !left;
}

bool FileStream::_write(const void* buffer, uint32_t count) {
  if (!hasCapability(CapWrite)) return status = StreamIllegalCall, false;
  // EOS is accepted, since writing at the end extends the file.
  if (status != StreamOk && status != StreamEOS) return false;
  if (!count) return true;
  if (!m_bufferSize) return m_file.write(buffer, count) == File::Ok;

  const auto* from = static_cast<const uint8_t*>(buffer);
  uint32_t left = count;
  const auto keep = [&](uint32_t taken) {
    std::copy_n(from, taken, m_buffer + m_curPos % m_bufferSize);
    m_curPos += taken, from += taken, left -= taken;
    // Overwriting bytes in the middle must not shorten the held range.
    m_endPos = std::max(m_endPos, m_curPos - 1);
    m_dirty = true;
  };
  if (holdsBytes()) {
    // Counts room up to the block's end, not just to the last held byte, so consecutive small
    // writes gather in one block.
    const uint32_t space = calcBlockBounds(static_cast<uint32_t>(m_startPos)).last + 1 - m_curPos;
    // With no room left, keep is skipped so that a clean buffer isn't marked dirty.
    if (const uint32_t taken = std::min(left, space)) keep(taken);
    if (!left) return true;
    if (!flush()) return false;
    clearBuffer();
  }

  const uint32_t position = m_file.getPosition();
  if (left > calcBlockBounds(position).last - position) {
    status = static_cast<Status>(m_file.write(from, left));
    return status == StreamOk || status == StreamEOS;
  }
  // Set before keep, which places bytes by m_curPos and extends m_endPos: 100 bytes at 1500 give
  // an end of 1599.
  m_startPos = m_curPos = m_endPos = position;
  keep(left);
  return true;
}
