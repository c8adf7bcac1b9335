/*
 * Compresses written data into a buffer and passes that on when it is full or the deflate stream
 * ends. Writing and detaching both run deflateInput(), the latter with Z_FINISH, so the inner
 * stream may get its bytes only at detaching and must live until then.
 */
#include "res/unused/ZipSubWStream.h"

bool ZipSubWStream::attachStream(Stream* inner) {
  detachStream();
  m_output.resize(csm_bufferSize);
  m_deflater = {};
  if (deflateInit2(&m_deflater, Z_DEFAULT_COMPRESSION, Z_DEFLATED, -15, 9, Z_DEFAULT_STRATEGY) != Z_OK)
    return status = StreamIOError, false;
  m_deflater.next_out = m_output.data();
  m_deflater.avail_out = csm_bufferSize;
  // Set only after zlib is ready, so that detachStream() has nothing to finish after a failed
  // attach.
  m_inner = inner;
  status = StreamOk;
  return true;
}

bool ZipSubWStream::deflateInput(int flush) {
  for (;;) {
    const int result = deflate(&m_deflater, flush);
    const uint32_t ready = csm_bufferSize - m_deflater.avail_out;
    const bool full = !m_deflater.avail_out, ended = result == Z_STREAM_END;
    if (full || ended) {
      if (ready && !m_inner->_write(m_output.data(), ready)) return status = StreamIOError, false;
      m_deflater.next_out = m_output.data();
      m_deflater.avail_out = csm_bufferSize;
    }
    // Without a flush, space left in the buffer means that zlib has taken all the input; a full
    // buffer may have more behind it, so the loop goes round again.
    if (ended || (flush == Z_NO_FLUSH && !full)) return true;
    if (result != Z_OK && result != Z_BUF_ERROR) return status = StreamIOError, false;
  }
}

bool ZipSubWStream::_write(const void* data, uint32_t count) {
  if (!count) return true;
  if (status == StreamClosed || !m_inner) return false;
  m_deflater.next_in = static_cast<Bytef*>(const_cast<void*>(data));
  m_deflater.avail_in = count;
  if (!deflateInput(Z_NO_FLUSH)) return false;
  m_position += count;
  return true;
}

void ZipSubWStream::detachStream() {
  if (m_inner) {
    m_deflater.avail_in = 0;
    deflateInput(Z_FINISH);
    deflateEnd(&m_deflater);
  }
  m_inner = nullptr;
  m_output = std::vector<uint8_t>();
  m_position = 0;
  status = StreamClosed;
}
