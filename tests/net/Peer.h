#pragma once
// The servers' end of a connection, on loopback. Its framing and ciphers are written apart from the client's,
// so that a mistake in one of them shows.
#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>
#include <zlib.h>

#include <array>
#include <bit>
#include <cstdint>
#include <optional>
#include <string>
#include <utility>

#define OPENSSL_SUPPRESS_DEPRECATED
#include <openssl/des.h>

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
  void accept();                       // the next connection; a former one is closed
  void hangUp();                       // closes it
  void refuse();                       // listens no more
  void send(const std::string& wire);  // all of it, whatever becomes of it
  std::optional<Frame> receive();      // nothing: the client has closed, or is silent for 5 s

  static std::string frame(const std::string& message, uint32_t flags = 0);
  static std::string deflated(const std::string& message);  // for the body of a frame with kCompressed
  std::string enciphered(std::string frames) const;

  static constexpr uint32_t kCompressed = 0x40000000;
  Cipher reads = kPlain, writes = kPlain;
  std::array<uint8_t, 16> rc5Key{};
  std::array<uint8_t, 8> desKey{};

 private:
  std::string take(size_t length);
  std::string deciphered(std::string blocks) const;
  int m_listening = -1, m_connected = -1;
  uint16_t m_port = 0;
};

namespace wire {

inline uint32_t word(const std::string& bytes, size_t at) {
  uint32_t value = 0;
  for (size_t i = 0; i < 4; ++i) value |= uint32_t{static_cast<uint8_t>(bytes[at + i])} << (8 * i);
  return value;
}

inline void put(std::string& bytes, size_t at, uint32_t value) {
  for (size_t i = 0; i < 4; ++i) bytes[at + i] = static_cast<char>(value >> (8 * i));
}

// RC5-32/12/16, as its paper puts it.
inline std::string rc5(const std::array<uint8_t, 16>& key, std::string bytes, bool encipher) {
  constexpr int kRounds = 12, kTable = 2 * (kRounds + 1), kWords = 4;
  std::array<uint32_t, kWords> l{};
  for (int i = 15; i >= 0; --i) l[i / 4] = (l[i / 4] << 8) + key[i];
  std::array<uint32_t, kTable> s{0xB7E15163};
  for (int i = 1; i < kTable; ++i) s[i] = s[i - 1] + 0x9E3779B9;
  uint32_t a = 0, b = 0;
  for (int i = 0, j = 0, k = 0; k < 3 * kTable; ++k, i = (i + 1) % kTable, j = (j + 1) % kWords) {
    a = s[i] = std::rotl(s[i] + a + b, 3);
    b = l[j] = std::rotl(l[j] + a + b, static_cast<int>((a + b) % 32));
  }
  for (size_t at = 0; at < bytes.size(); at += 8) {
    a = word(bytes, at);
    b = word(bytes, at + 4);
    if (encipher) {
      a += s[0];
      b += s[1];
      for (int i = 1; i <= kRounds; ++i) {
        a = std::rotl(a ^ b, static_cast<int>(b % 32)) + s[2 * i];
        b = std::rotl(b ^ a, static_cast<int>(a % 32)) + s[2 * i + 1];
      }
    } else {
      for (int i = kRounds; i > 0; --i) {
        b = std::rotr(b - s[2 * i + 1], static_cast<int>(a % 32)) ^ a;
        a = std::rotr(a - s[2 * i], static_cast<int>(b % 32)) ^ b;
      }
      b -= s[1];
      a -= s[0];
    }
    put(bytes, at, a);
    put(bytes, at + 4, b);
  }
  return bytes;
}

inline std::string des(std::array<uint8_t, 8> key, std::string bytes, bool encipher) {
  DES_key_schedule schedule;
  DES_set_key_unchecked(reinterpret_cast<const_DES_cblock*>(key.data()), &schedule);
  for (size_t at = 0; at < bytes.size(); at += 8) {
    auto* block = reinterpret_cast<DES_cblock*>(&bytes[at]);
    DES_ecb_encrypt(block, block, &schedule, encipher ? DES_ENCRYPT : DES_DECRYPT);
  }
  return bytes;
}

}  // namespace wire

inline Peer::Peer() : m_listening(socket(AF_INET, SOCK_STREAM, 0)) {
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t length = sizeof address;
  bind(m_listening, reinterpret_cast<sockaddr*>(&address), length);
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
  if (m_connected != -1) close(std::exchange(m_connected, -1));
}

inline void Peer::refuse() {
  if (m_listening != -1) close(std::exchange(m_listening, -1));
}

inline void Peer::send(const std::string& wire) {
  for (size_t sent = 0; sent < wire.size();) {
    const ssize_t step = ::send(m_connected, wire.data() + sent, wire.size() - sent, MSG_NOSIGNAL);
    if (step <= 0) return;
    sent += static_cast<size_t>(step);
  }
}

inline std::string Peer::take(size_t length) {
  std::string bytes(length, '\0');
  const ssize_t got = length ? recv(m_connected, bytes.data(), length, MSG_WAITALL) : 0;
  bytes.resize(got > 0 ? static_cast<size_t>(got) : 0);
  return bytes;
}

inline std::optional<Peer::Frame> Peer::receive() {
  std::string bytes = take(8);
  if (bytes.size() < 8) return {};
  bytes = deciphered(bytes);
  const uint32_t header = wire::word(bytes, 0);
  const size_t rest = (header & 0xFFFFFF) + 4 - 8;
  const std::string more = take(rest);
  if (more.size() != rest) return {};
  return Frame{header, bytes.substr(4) + deciphered(more)};
}

inline std::string Peer::frame(const std::string& message, uint32_t flags) {
  std::string bytes = std::string(4, '\0') + message;
  while (bytes.size() % 8 != 0) bytes += '\0';
  wire::put(bytes, 0, static_cast<uint32_t>(bytes.size() - 4) | flags);
  return bytes;
}

inline std::string Peer::deflated(const std::string& message) {
  std::string bytes(compressBound(message.size()), '\0');
  uLongf length = bytes.size();
  compress(reinterpret_cast<Bytef*>(bytes.data()), &length, reinterpret_cast<const Bytef*>(message.data()),
           message.size());
  bytes.resize(length);
  return bytes;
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
