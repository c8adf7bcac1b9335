#pragma once
// What clients read to find the login servers.
#include <array>
#include <cstdint>
#include <string>

namespace realm {

struct LoginServers {
  uint16_t port, maintenancePort;
  bool maintenance = false;   // of all servers
  bool forcedUpdate = false;  // demands a newer program
};
std::string serverList(const LoginServers&);

// The older client reads it among the files of its update, and always connects to the same port.
inline constexpr char kOlderServerList[] = "update10/Fsqarnivox.ini";
std::string olderServerList(const std::array<uint8_t, 4>& address);

}  // namespace realm
