#pragma once
// Sockets, all of them on loopback.
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

namespace realm {

constexpr char kHost[] = "127.0.0.1";

[[noreturn]] void throwTaken(uint16_t port);

class Socket {
 public:
  explicit Socket(int descriptor = -1) : m_descriptor(descriptor) {}
  Socket(Socket&& other) noexcept : m_descriptor(std::exchange(other.m_descriptor, -1)) {}
  Socket& operator=(Socket other) noexcept {
    std::swap(m_descriptor, other.m_descriptor);
    return *this;
  }
  ~Socket();
  static Socket to(uint16_t port);  // one that waits when it reads and writes; false: nobody is there

  explicit operator bool() const { return m_descriptor >= 0; }
  int descriptor() const { return m_descriptor; }
  bool read(std::string& bytes) const;   // appends what has come; false: the line has ended
  bool write(std::string& bytes) const;  // removes what has gone; false likewise

 private:
  int m_descriptor;
};

// A port on which clients arrive.
class Door {
 public:
  enum State {
    Open,
    Shut,
    Jammed
  };  // Shut: connecting fails at once. Jammed: its queue is full, so it hangs.

  explicit Door(uint16_t port);  // 0: a free one
  uint16_t port() const { return m_port; }
  int descriptor() const { return m_state == Open ? m_socket.descriptor() : -1; }
  Socket accept() const;  // one that never waits; false: nobody has come
  void set(State);

 private:
  void bind();

  uint16_t m_port;
  State m_state = Open;
  Socket m_socket;
  std::vector<Socket> m_queue;  // what jams it
};

}  // namespace realm
