// Replies of the web service.
#include <cstddef>
#include <cstdint>

#include "login/WebReply.h"

// Runs both reply parsers on arbitrary bytes and traps if a returned server list holds a server
// with an empty ip.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* bytes, size_t length) {
  const std::string_view reply(reinterpret_cast<const char*>(bytes), length);
  forcedUpdate(reply, 100, length % 2 == 0);
  if (const auto servers = serverList(reply))
    for (const ServerInfo& server : *servers)
      if (server.ip.empty()) __builtin_trap();
  return 0;
}
