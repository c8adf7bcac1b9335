#pragma once
#include <deque>
#include <string>

#include "sandbox/realm/Clock.h"
#include "sandbox/realm/Socket.h"

namespace realm {

// A non-blocking connection with an input buffer (`received`) and a queue of output.
class Connection {
 public:
  explicit Connection(Socket socket) : m_socket(std::move(socket)) {}

  void write(std::string bytes, Clock::time_point due = {});  // sent in order, not before `due`
  void close() { m_closing = true; }                          // after the queue has been sent
  bool isOpen() const { return m_socket && !m_closing; }
  bool hasEnded() const { return !m_socket; }

  int descriptor() const { return m_socket.descriptor(); }
  Clock::time_point nextWrite() const;  // max() if the queue is empty
  // Since the beginning: how many pieces `write` has got, and how many of them are out.
  size_t written() const { return m_written; }
  size_t sent() const { return m_written - m_waiting.size(); }
  void exchange();  // reads available input and writes the output that is due

  std::string received;
  Clock::duration delay{};       // of everything that is written from now on
  uint32_t* checksum = nullptr;  // of the bytes in both directions, if set

 private:
  struct Piece {
    std::string bytes;
    Clock::time_point due;
  };
  void addToChecksum(std::string_view bytes) const;

  Socket m_socket;
  std::deque<Piece> m_waiting;
  size_t m_written = 0;
  bool m_closing = false;
};

}  // namespace realm
