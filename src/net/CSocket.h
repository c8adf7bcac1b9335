#pragma once
#include <netinet/in.h>
#include <sys/socket.h>

#include <cstdint>
#include <string>

// Owns one socket descriptor; -1: none.
class CSocket {
 public:
  struct InternetAddress : sockaddr_in {
    InternetAddress(uint32_t address, uint16_t port);  // both in host byte order
    InternetAddress(const std::string& dottedAddress, uint16_t port);
  };

  CSocket() = default;
  explicit CSocket(int descriptor) : m_nDescriptor(descriptor) {}
  ~CSocket() { AbortiveClose(); }
  CSocket(const CSocket&) = delete;
  CSocket& operator=(const CSocket&) = delete;

  int Get() const { return m_nDescriptor; }
  void Attach(int descriptor);  // closes the current one like AbortiveClose
  int Detatch();                // the caller closes it
  void AbortiveClose();         // the peer sees a reset
  void Close();
  bool Shutdown(int how);
  bool Listen(int backlog);
  bool Bind(const sockaddr_in&);
  bool Bind(const sockaddr*, socklen_t);
  bool Connect(const sockaddr_in&);
  bool Connect(const sockaddr*, socklen_t);  // closes it when that fails
  bool Connect_(const std::string& host, uint16_t port);

 private:
  int m_nDescriptor = -1;
};
