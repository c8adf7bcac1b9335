/*
 * Plays the server with blocking socket calls, one connection at a time. The constructor listens,
 * so a client can connect before accept() is called on the same thread; accept() then takes that
 * connection for send() and receive(). Receiving deciphers according to reads, but send() passes
 * bytes on as they are: to use writes, a test puts its frames through enciphered() first.
 */
#pragma once
// The server's end of a loopback connection, with byte-level control for tests.
#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <utility>

#include "sandbox/realm/Wire.h"

class Peer {
 public:
  enum Cipher { kPlain, kRc5, kDes };
  struct Frame {
    uint32_t header;
    std::string body;  // with its padding
  };

  Peer();  // listens
  ~Peer();
  Peer(const Peer&) = delete;
  Peer& operator=(const Peer&) = delete;

  uint16_t port() const { return m_port; }
  void accept();                       // accepts the next connection and closes the previous one
  void hangUp();                       // closes it
  void refuse();                       // stops listening
  void send(const std::string& wire);  // sends all of it, ignoring errors
  std::optional<Frame> receive();      // nullopt: the client has closed, or is silent for 5 s

  static std::string frame(const std::string& message, uint32_t flags = 0) {
    return wire::frame(message, flags);
  }
  static std::string deflated(const std::string& message) { return wire::deflated(message); }
  std::string enciphered(std::string frames) const;

  static constexpr uint32_t kCompressed = wire::kCompressed;
  Cipher reads = kPlain, writes = kPlain;
  std::array<uint8_t, 16> rc5Key{};
  std::array<uint8_t, 8> desKey{};

 private:
  std::string take(size_t length);
  std::string deciphered(std::string blocks) const;
  int m_listening = -1, m_connected = -1;
  uint16_t m_port = 0;
};

inline Peer::Peer() : m_listening(socket(AF_INET, SOCK_STREAM, 0)) {
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t length = sizeof address;
  // Port 0 lets the system pick a free one, which getsockname then tells. If bind fails, port()
  // stays 0.
  if (bind(m_listening, reinterpret_cast<sockaddr*>(&address), length) != 0) return;
  listen(m_listening, 16);
  getsockname(m_listening, reinterpret_cast<sockaddr*>(&address), &length);
  m_port = ntohs(address.sin_port);
}

inline Peer::~Peer() {
  hangUp();
  refuse();
}

inline void Peer::accept() {
  hangUp();
  m_connected = ::accept(m_listening, nullptr, nullptr);
  const timeval longest{5, 0};
  setsockopt(m_connected, SOL_SOCKET, SO_RCVTIMEO, &longest, sizeof longest);
}

inline void Peer::hangUp() {
  // The member is -1 before close() runs, so a second call does nothing.
  if (m_connected != -1) close(std::exchange(m_connected, -1));
}

inline void Peer::refuse() {
  if (m_listening != -1) close(std::exchange(m_listening, -1));
}

inline void Peer::send(const std::string& wire) {
  for (size_t sent = 0; sent < wire.size();) {
    // One call may take only part of the bytes. Without MSG_NOSIGNAL, writing to a closed
    // connection would raise SIGPIPE and end the test program.
    const ssize_t step = ::send(m_connected, wire.data() + sent, wire.size() - sent, MSG_NOSIGNAL);
    if (step <= 0) return;
    sent += static_cast<size_t>(step);
  }
}

inline std::string Peer::take(size_t length) {
  std::string bytes(length, '\0');
  // MSG_WAITALL waits for the whole length; a shorter result means the end, an error or the time
  // limit.
  const ssize_t got = length ? recv(m_connected, bytes.data(), length, MSG_WAITALL) : 0;
  bytes.resize(got > 0 ? static_cast<size_t>(got) : 0);
  return bytes;
}

inline std::optional<Peer::Frame> Peer::receive() {
  // The length is readable only after a whole cipher block of 8 bytes is deciphered, and no padded
  // frame is shorter.
  std::string bytes = take(8);
  if (bytes.size() < 8) return {};
  bytes = deciphered(bytes);
  const uint32_t header = wire::word(bytes, 0);
  // Header and body without the 8 bytes already read: a body of 12 leaves 8, a body of 4 leaves
  // none.
  const size_t rest = (header & 0xFFFFFF) + 4 - 8;
  const std::string more = take(rest);
  if (more.size() != rest) return {};
  // The first 4 bytes of the body came in the header's block.
  return Frame{header, bytes.substr(4) + deciphered(more)};
}

inline std::string Peer::enciphered(std::string frames) const {
  if (writes == kRc5) return wire::rc5(rc5Key, std::move(frames), true);
  if (writes == kDes) return wire::des(desKey, std::move(frames), true);
  return frames;
}

inline std::string Peer::deciphered(std::string blocks) const {
  if (reads == kRc5) return wire::rc5(rc5Key, std::move(blocks), false);
  if (reads == kDes) return wire::des(desKey, std::move(blocks), false);
  return blocks;
}
