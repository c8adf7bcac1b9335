#pragma once
// Logging in to the older game. The account server sends the character list, then a game server's address
// with a ticket. Texts may be unterminated and are in the server's code page.
#include <array>
#include <cstdint>
#include <cstring>
#include <string_view>

#include "protocol/older/OlderMessage.h"

using GameServerTicket = std::array<uint8_t, 16>;

#pragma pack(push, 1)
struct AccountLogin {  // client → account server
  static constexpr ToServer kId{65};
  uint8_t id;
  uint16_t length;
  uint32_t type;  // bits 16 to 23: 5
  uint8_t filler[4];
  char account[32];
  char password[33];  // its MD5, 32 upper-case hexadecimal digits
  uint8_t moreFiller[59];
  int32_t server;
  int32_t serverValue;
  uint32_t version;  // 1
};

struct AccountReply {  // account server → client
  static constexpr ToClient kId{65};
  uint8_t id;
  uint16_t length;
  uint32_t result;  // bits 16 to 23: 5
  uint8_t unused[100];
  int32_t leftTime, vipType, extraPoints;
  uint8_t moreUnused[24];
  uint32_t version;  // 1
};

struct RoleList {  // account server → client; RoleEntry follow
  static constexpr ToClient kId{55};
  uint8_t id;
  uint8_t unused[13];
  int8_t count;
};
struct RoleEntry {
  char name[64];
  uint16_t kind;
  uint8_t level;
};

struct RoleChoice {  // client → account server
  static constexpr ToServer kId{108};
  uint8_t id;
  char name[64];
};

struct GameServerNotice {  // account server → client
  static constexpr ToClient kId{52};
  uint8_t id;
  GameServerTicket ticket;
  char role[64];
  char account[96];
  uint8_t assigned;
  uint8_t address[4];
  uint16_t port;  // if no server was assigned: the reason
};

struct GameServerLogin {  // client → game server
  static constexpr ToServer kId{66};
  uint8_t id;
  GameServerTicket ticket;
};

struct GameServerSwitch {  // game server → client: log in there with this ticket
  static constexpr ToClient kId{53};
  uint8_t id;
  GameServerTicket ticket;
  uint8_t address[4];
  uint16_t port;
};
#pragma pack(pop)
static_assert(sizeof(AccountLogin) == 147 && sizeof(AccountReply) == 147);
static_assert(sizeof(RoleList) == 15 && sizeof(RoleEntry) == 67 && sizeof(RoleChoice) == 65);
static_assert(sizeof(GameServerNotice) == 184 && sizeof(GameServerLogin) == 17 &&
              sizeof(GameServerSwitch) == 23);

template <size_t N>
std::string_view rawText(const char (&bytes)[N]) {
  return {bytes, strnlen(bytes, N)};
}
