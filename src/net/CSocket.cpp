/*
 * Wraps one IPv4 socket descriptor, where -1 means none. The socket calls report failure through
 * their result.
 */
#include "net/CSocket.h"

#include <arpa/inet.h>
#include <unistd.h>

#include <utility>

CSocket::InternetAddress::InternetAddress(uint32_t address, uint16_t port) : sockaddr_in{} {
  sin_family = AF_INET;
  sin_port = htons(port);
  sin_addr.s_addr = htonl(address);
}

// inet_addr parses only numeric addresses and returns network byte order, which ntohl undoes
// because the other constructor converts again. Bad text is logged, and the address stays
// INADDR_NONE.
CSocket::InternetAddress::InternetAddress(const std::string& dottedAddress, uint16_t port)
    : InternetAddress(ntohl(inet_addr(dottedAddress.c_str())), port) {
  if (sin_addr.s_addr == INADDR_NONE)
    logLine(LogLevel::Error, "net", "not an IPv4 address: " + dottedAddress);
}

void CSocket::Attach(int descriptor) {
  // Closes the descriptor held so far, which would otherwise leak.
  AbortiveClose();
  m_nDescriptor = descriptor;
}

int CSocket::Detatch() { return std::exchange(m_nDescriptor, -1); }

void CSocket::AbortiveClose() {
  if (m_nDescriptor == -1) return;
  // Lingering for 0 seconds makes close drop unsent data and reset the connection instead of
  // ending it in the normal way.
  const linger reset{1, 0};
  setsockopt(m_nDescriptor, SOL_SOCKET, SO_LINGER, &reset, sizeof reset);
  Close();
}

// Clears the descriptor at once, because the system soon reuses its number.
void CSocket::Close() {
  if (m_nDescriptor != -1) close(Detatch());
}

bool CSocket::Shutdown(int how) { return shutdown(m_nDescriptor, how) == 0; }
bool CSocket::Listen(int backlog) { return listen(m_nDescriptor, backlog) == 0; }
bool CSocket::Bind(const sockaddr_in& address) {
  return Bind(reinterpret_cast<const sockaddr*>(&address), sizeof address);
}
bool CSocket::Bind(const sockaddr* address, socklen_t length) {
  return bind(m_nDescriptor, address, length) == 0;
}
bool CSocket::Connect(const sockaddr_in& address) {
  return connect(m_nDescriptor, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0;
}
bool CSocket::Connect(const sockaddr* address, socklen_t length) {
  if (connect(m_nDescriptor, address, length) == 0) return true;
  // Only this overload closes the socket on failure; the one for sockaddr_in, which Connect_ uses,
  // leaves it open.
  Close();
  return false;
}
bool CSocket::Connect_(const std::string& host, uint16_t port) {
  return Connect(InternetAddress(host, port));
}
