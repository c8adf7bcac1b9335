/*
 * Queues output and moves bytes through a socket: `write` adds pieces, `nextWrite` tells when
 * `exchange` has work, and `exchange` reads, sends what is due and finally lets go of the socket.
 */
#include "sandbox/realm/Connection.h"

#include <zlib.h>

namespace realm {

void Connection::write(std::string bytes, Clock::time_point due) {
  if (!isOpen() || bytes.empty()) return;
  m_waiting.push_back({std::move(bytes), std::max(due, Clock::now() + delay)});
  ++m_written;
}

Clock::time_point Connection::nextWrite() const {
  if (!m_waiting.empty()) return m_waiting.front().due;
  // A closing connection with nothing left to send is due at once, since only `exchange` can end
  // it.
  return m_closing ? Clock::time_point{} : Clock::time_point::max();
}

void Connection::exchange() {
  const size_t known = received.size();
  bool alive = m_socket.read(received);
  addToChecksum(std::string_view(received).substr(known));
  while (alive && !m_waiting.empty() && m_waiting.front().due <= Clock::now()) {
    addToChecksum(m_waiting.front().bytes);
    alive = m_socket.write(m_waiting.front().bytes);
    // Bytes left over mean that the socket took only a part; they stay in front for the next call,
    // which keeps the order.
    if (!m_waiting.front().bytes.empty()) break;
    m_waiting.pop_front();
  }
  if (m_closing) received.clear();
  if (!alive || (m_closing && m_waiting.empty())) m_socket = Socket();
}

void Connection::addToChecksum(std::string_view bytes) const {
  if (!checksum) return;
  const auto* const first = reinterpret_cast<const Bytef*>(bytes.data());
  *checksum = static_cast<uint32_t>(crc32_z(*checksum, first, bytes.size()));
}

}  // namespace realm
