#pragma once
// Pings, and the order to leave the game.
#include "protocol/older/OlderMessage.h"

#pragma pack(push, 1)
struct ServerPing {  // server → client
  static constexpr ToClient kId{143};
  uint8_t id;
  uint32_t serverTime;
};
struct ServerPingAnswer {  // client → server
  static constexpr ToServer kId{122};
  uint8_t id;
  uint32_t serverTime;  // as received
  uint32_t clientTime;  // milliseconds
};
struct ClientPingAnswer {  // server → client
  static constexpr ToClient kId{174};
  uint8_t id;
  uint32_t clientTime;  // as received
};
struct KickedOut {  // server → client
  static constexpr ToClient kId{212};
  uint8_t id;
  uint8_t leaves;  // 0: ignore it
};
#pragma pack(pop)
static_assert(sizeof(ServerPing) == 5 && sizeof(ServerPingAnswer) == 9 && sizeof(ClientPingAnswer) == 5 &&
              sizeof(KickedOut) == 2);
