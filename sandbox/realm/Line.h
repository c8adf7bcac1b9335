#pragma once
#include <chrono>
#include <deque>
#include <string>

#include "sandbox/realm/Socket.h"

namespace realm {

using Clock = std::chrono::steady_clock;

// A connection that never waits: what has come lies in `received`, what is to go waits for its time.
class Line {
 public:
  explicit Line(Socket socket) : m_socket(std::move(socket)) {}

  void write(std::string bytes, Clock::time_point due = {});  // behind all that still waits
  void close() { m_closing = true; }                          // once all has gone
  bool isOpen() const { return m_socket && !m_closing; }
  bool hasEnded() const { return !m_socket; }

  int descriptor() const { return m_socket.descriptor(); }
  Clock::time_point nextWrite() const;  // max(): nothing waits
  void exchange();                      // reads what is there, writes what is due

  std::string received;

 private:
  struct Piece {
    std::string bytes;
    Clock::time_point due;
  };
  Socket m_socket;
  std::deque<Piece> m_waiting;
  bool m_closing = false;
};

}  // namespace realm
