/*
 * Wraps loopback TCP sockets in owning objects and lets a listening port open, close or stall
 * while it keeps its number. A Listener's constructor and later changes of state go through set,
 * which has bind make a fresh socket and then decides whether to listen. A port that can't be had
 * throws; a failed connection comes back as false or an empty Socket.
 */
#include "sandbox/realm/Socket.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <stdexcept>

namespace realm {
namespace {

struct Address {
  explicit Address(uint16_t port, uint8_t host = 1)
      : place{AF_INET, htons(port), {htonl(INADDR_LOOPBACK - 1 + host)}} {}
  sockaddr* any() { return reinterpret_cast<sockaddr*>(&place); }
  sockaddr_in place;
  socklen_t size = sizeof place;
};

Socket newSocket(int flags) { return Socket(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC | flags, 0)); }

void switchOn(const Socket& socket, int level, int option) {
  const int on = 1;
  setsockopt(socket.descriptor(), level, option, &on, sizeof on);
}

bool connectTo(const Socket& socket, uint16_t port, uint8_t host = 1) {
  Address address(port, host);
  return connect(socket.descriptor(), address.any(), address.size) == 0;
}

bool isTemporaryError() { return errno == EAGAIN || errno == EINTR; }

}  // namespace

void throwTaken(uint16_t port) {
  throw std::runtime_error("Port " + std::to_string(port) +
                           " of this machine is taken, perhaps by another realm: end that first.");
}

Socket::~Socket() {
  if (*this) close(m_descriptor);
}

Socket Socket::to(uint16_t port) {
  Socket socket = newSocket(0);
  return connectTo(socket, port) ? std::move(socket) : Socket();
}

bool Socket::read(std::string& bytes) const {
  char block[16384];
  const ssize_t got = recv(m_descriptor, block, sizeof block, 0);
  if (got > 0) bytes.append(block, static_cast<size_t>(got));
  // Zero means that the peer has ended the connection. A non-blocking socket without input yet
  // still counts as alive.
  return got > 0 || (got < 0 && isTemporaryError());
}

bool Socket::write(std::string& bytes) const {
  // Without the flag, writing to a peer that has gone would raise SIGPIPE and end the process.
  const ssize_t gone = send(m_descriptor, bytes.data(), bytes.size(), MSG_NOSIGNAL);
  if (gone > 0) bytes.erase(0, static_cast<size_t>(gone));
  return gone >= 0 || isTemporaryError();
}

Listener::Listener(uint16_t port, uint8_t host) : m_port(port), m_host(host) { set(Open); }

void Listener::bind() {
  // The assignment closes the previous socket, which frees the port before it is bound again.
  m_socket = newSocket(SOCK_NONBLOCK);
  switchOn(m_socket, SOL_SOCKET, SO_REUSEADDR);
  Address address(m_port, m_host);
  if (::bind(m_socket.descriptor(), address.any(), address.size) != 0) throwTaken(m_port);
  getsockname(m_socket.descriptor(), address.any(), &address.size);
  m_port = ntohs(address.place.sin_port);
}

// A closed listener keeps its port, so that it can open again.
void Listener::set(State state) {
  if (m_socket && state == m_state) return;
  m_state = state;
  m_queue.clear();
  bind();
  if (state != Closed && listen(m_socket.descriptor(), state == Open ? SOMAXCONN : 0) != 0)
    throwTaken(m_port);
  // These connections are never accepted, so they use up the smallest backlog. Being non-blocking,
  // the surplus ones don't hang here.
  while (state == Stalled && m_queue.size() < 4)
    connectTo(m_queue.emplace_back(newSocket(SOCK_NONBLOCK)), m_port, m_host);
}

Socket Listener::accept() const {
  Socket socket(accept4(descriptor(), nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC));
  if (socket) switchOn(socket, IPPROTO_TCP, TCP_NODELAY);
  return socket;
}

}  // namespace realm
