/*
 * Reads deflated data from a position in another stream, in one of two ways. In whole mode,
 * attachStream unpacks everything into m_entry, and reads are then mere copies. Otherwise an
 * inflater of its own unpacks as much as each read asks for. Both ways draw their input from
 * fillBuffer, which derived classes can override to transform it.
 */
#include "res/archives/ZipSubRStream.h"

#include <algorithm>

namespace {
// A negative window size tells zlib to expect raw deflate data without a header or checksum, as
// ZIP stores it.
constexpr int kRawDeflate = -15;
constexpr uint64_t kMostPacked = 1040;  // deflate's maximum compression ratio is 1032

// Setting up an inflater costs more than unpacking a small entry, so each thread keeps one.
struct KeptInflater {
  z_stream state{};
  bool ready = inflateInit2(&state, kRawDeflate) == Z_OK;
  ~KeptInflater() {
    if (ready) inflateEnd(&state);
  }
};
}  // namespace

void ZipSubRStream::begin(Stream* inner) {
  m_inner = inner;
  m_innerSize = inner->getSize();
  m_start = m_readOffset = inner->getPosition();
  m_position = 0;
  m_entry.reset();
  status = StreamOk;
}

bool ZipSubRStream::plausible() const {
  const uint64_t left = m_innerSize > m_start ? m_innerSize - m_start : 0;
  // Rejects a claimed size that the remaining input could never produce, before memory is
  // allocated for it. The product is computed in 64 bits, so it can't overflow.
  return m_size <= kLargestEntry && m_size <= left * kMostPacked + 7;
}

bool ZipSubRStream::attachStream(Stream* inner) {
  detachStream();
  begin(inner);
  if (!m_whole) return startInflating(), status == StreamOk;
  if (!plausible()) return status = StreamIOError, false;
  return inflateWhole(m_size);
}

void ZipSubRStream::detachStream() {
  if (m_inflating) inflateEnd(&m_inflater);
  m_inflating = false;
  m_inflater = {};
  dropInput();
  m_entry.reset();
  m_inner = nullptr;
  m_position = 0;
  status = StreamClosed;
}

uint8_t* ZipSubRStream::detachBuffer() {
  // The buffer is released first, since detachStream would free it. The caller then owns the
  // array; it is null if the entry wasn't unpacked whole.
  uint8_t* entry = m_entry.release();
  detachStream();
  return entry;
}

uint32_t ZipSubRStream::fillBuffer(uint32_t count) {
  count = std::min(count, m_innerSize > m_readOffset ? m_innerSize - m_readOffset : 0);
  if (m_input.size() < count) m_input.resize(count);
  // Other readers may share the inner stream and move it, so its position is compared with our own
  // before each read.
  if (!count || (m_inner->getPosition() != m_readOffset && !m_inner->setPosition(m_readOffset)) ||
      !m_inner->_read(m_input.data(), count))
    return 0;
  m_readOffset += count;
  return count;
}

void ZipSubRStream::startInflating() {
  m_inflating = inflateInit2(&m_inflater, kRawDeflate) == Z_OK;
  status = m_inflating ? StreamOk : StreamIOError;
}

// Returns the number of bytes produced. If that is less than `count`, the status gives the reason.
uint32_t ZipSubRStream::inflateInto(z_stream& z, uint8_t* to, uint32_t count) {
  z.next_out = to;
  z.avail_out = count;
  while (z.avail_out) {
    if (!z.avail_in) {
      // The first fill takes m_firstBlock bytes, kept between 8 and the buffer size; later ones
      // ask for a full buffer.
      const bool first = m_readOffset == m_start;
      z.avail_in =
          fillBuffer(first ? std::clamp(m_firstBlock, 8u, csm_inputBufferSize) : csm_inputBufferSize);
      z.next_in = m_input.data();
    }
    // With no input left, inflate soon reports an error instead of Z_OK, so truncated data ends
    // the loop.
    const int result = inflate(&z, Z_SYNC_FLUSH);
    // Full output is checked before the result, so an entry that ends exactly here counts as a
    // success.
    if (!z.avail_out) break;
    if (result == Z_STREAM_END) {
      status = StreamEOS;
      return count - z.avail_out;
    }
    if (result != Z_OK) {
      status = StreamIOError;
      return count - z.avail_out;
    }
  }
  status = StreamOk;
  return count;
}

bool ZipSubRStream::inflateWhole(uint32_t capacity) {
  thread_local KeptInflater kept;
  if (!kept.ready) return status = StreamIOError, false;
  m_entry = std::make_unique_for_overwrite<uint8_t[]>(capacity);
  // The kept inflater still holds the state of the previous entry, and avail_in must be 0 so that
  // the first round fetches new input.
  inflateReset(&kept.state);
  kept.state.avail_in = 0;
  const uint32_t got = inflateInto(kept.state, m_entry.get(), m_size);
  // The array was allocated uninitialized, so both the missing part and any padding up to the
  // capacity are cleared here.
  std::fill(m_entry.get() + got, m_entry.get() + capacity, uint8_t{0});
  dropInput();
  return got == m_size;
}

bool ZipSubRStream::inflateSome(uint8_t* to, uint32_t count) {
  if (!m_inflating) return false;
  const uint32_t got = inflateInto(m_inflater, to, count);
  m_position += got;
  return got == count;
}

bool ZipSubRStream::readEntry(void* buffer, uint32_t count) {
  // A read past the end is shortened but still succeeds: with 4 bytes left, a request for 10
  // copies 4 and sets StreamEOS.
  const uint32_t taken = std::min(count, m_size - m_position);
  std::copy_n(m_entry.get() + m_position, taken, static_cast<uint8_t*>(buffer));
  m_position += taken;
  status = m_position == m_size ? StreamEOS : StreamOk;
  return true;
}

bool ZipSubRStream::_read(void* buffer, uint32_t count) {
  if (!count) return true;
  if (status == StreamClosed) return false;
  return m_entry ? readEntry(buffer, count) : inflateSome(static_cast<uint8_t*>(buffer), count);
}

bool ZipSubRStream::setPosition(uint32_t position) {
  if (!m_inner) return false;
  if (m_entry) {
    // Moving to the exact end is carried out but returns false; a position beyond it changes only
    // the status.
    if (position <= m_size) m_position = position;
    status = position < m_size ? StreamOk : StreamEOS;
    return position < m_size;
  }
  // An inflater can't run backwards, so an earlier position means starting again from the first
  // byte. The locals are needed because detachStream clears m_inner.
  if (position < m_position || !position) {
    Stream* inner = m_inner;
    const uint32_t start = m_start;
    detachStream();
    if (!inner->setPosition(start) || !attachStream(inner)) return false;
  }
  uint8_t skipped[4096];
  // Going forward means unpacking and discarding: from 0 to 10000 takes reads of 4096, 4096 and
  // 1808 bytes. A read without progress ends the loop, which would otherwise never finish on
  // damaged data.
  while (m_position < position) {
    const uint32_t before = m_position;
    _read(skipped, std::min<uint32_t>(position - m_position, sizeof skipped));
    if (m_position == before) return false;
  }
  return true;
}
