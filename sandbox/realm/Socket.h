#pragma once
// Sockets, all of them on loopback.
#include <array>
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
  static Socket to(uint16_t port);  // a blocking socket; false if the connection is refused

  explicit operator bool() const { return m_descriptor >= 0; }
  int descriptor() const { return m_descriptor; }
  bool read(std::string& bytes) const;   // appends the available input; false if the connection has ended
  bool write(std::string& bytes) const;  // removes the bytes that were sent; false likewise

 private:
  int m_descriptor;
};

// A listening port.
class Listener {
 public:
  // Closed: connecting fails at once. Stalled: the backlog is full, so connecting hangs.
  enum State { Open, Closed, Stalled };

  // Port 0: a free one. The last number of the address 127.0.0.N is that of this machine's loopback network.
  explicit Listener(uint16_t port, uint8_t host = 1);
  uint16_t port() const { return m_port; }
  std::array<uint8_t, 4> address() const { return {127, 0, 0, m_host}; }
  int descriptor() const { return m_state == Open ? m_socket.descriptor() : -1; }
  Socket accept() const;  // a non-blocking socket; false if no client is waiting
  void set(State);

 private:
  void bind();

  uint16_t m_port;
  uint8_t m_host;
  State m_state = Open;
  Socket m_socket;
  std::vector<Socket> m_queue;  // fills the backlog while stalled
};

}  // namespace realm
